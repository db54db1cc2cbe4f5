#pragma once

#include "engine/nodes/Node.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/textures/Holders.h"
#include "engine/textures/SpriteFrame.h"

#include <string>

namespace engine {

// A picture on the stage. Its anchor is its middle, its content size the frame's logical size; another content size
// stretches the picture.
//
// Setting a frame or texture picks the blend function that fits it, but only while the one in force is one of those
// two: any other stays.
class Sprite : public Node, public TextureHolder {
public:
    static Sprite* create();                            // empty; never fails
    static Sprite* fromFile(const std::string& file);   // null when missing, as are those below
    static Sprite* fromFrame(const std::string& name);
    static Sprite* fromFrame(SpriteFrame* frame);
    static Sprite* fromName(const std::string& name);   // frame, else file
    static Sprite* fromTexture(Texture* texture);
    static Sprite* fromTexture(Texture* texture, const Rect& rect);
    Sprite();
    bool init() override;

    // Null or an unknown name changes nothing.
    virtual void setSpriteFrame(SpriteFrame* frame);
    virtual void setSpriteFrame(const std::string& name);
    SpriteFrame* getSpriteFrame() const { return _frame; }
    // Shows the whole texture; rectangle and content size become the texture's.
    void setTexture(Texture* texture) override;
    void setTexture(const std::string& file);
    Texture* getTexture() const override;
    void setTextureRect(const Rect& rect);
    Rect getTextureRect() const;

    void setFlippedX(bool flipped);
    void setFlippedY(bool flipped);
    bool isFlippedX() const { return _flipX; }
    bool isFlippedY() const { return _flipY; }

    BlendFunc getBlendFunc() const override { return _blend; }
    void setBlendFunc(BlendFunc blend) override;
    void setContentSize(Size size) override;
    void setOpacityModifyRGB(bool modify) override;
    bool isOpacityModifyRGB() const override { return _modifyRGB; }

    // A look of its own instead of the plain one.
    void setMaterial(const std::string& path, const std::map<std::string, float>& floats = {});
    void setMaterialEnable(bool enable);
    bool isMaterialEnable() const { return _materialOn; }
    // A second picture for the material, which reads "u_params" and, in texture coordinates, "u_paramsRect".
    void setParamsTexture(SpriteFrame* frame);
    Material* getMaterial() const { return _material; }

    void draw(Renderer& renderer, const Mat4& transform, uint32_t flags) override;

protected:
    void onLookChanged() override { _quadDirty = true; }
    void markQuadDirty() { _quadDirty = true; }
    // Fills the quad from frame, size, flips and colour.
    virtual void updateQuad();
    Quad& getQuad() { return _quad; }

private:
    void pickBlend();

    RefPtr<SpriteFrame> _frame;
    BlendFunc _blend = BlendFunc::premultiplied();
    bool _flipX = false, _flipY = false, _quadDirty = true, _modifyRGB = true, _materialOn = true;
    Quad _quad;
    RefPtr<Material> _material;
    RefPtr<SpriteFrame> _params;
};

}   // namespace engine
