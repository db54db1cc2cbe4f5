#pragma once

#include "engine/nodes/Node.h"
#include "engine/render/Renderer.h"
#include "engine/textures/Holders.h"
#include "engine/textures/SpriteFrame.h"

#include <string>

namespace engine {

// A picture that grows without stretching its corners.
class NineSlice : public Node, public BlendHolder {
public:
    static NineSlice* create();
    static NineSlice* fromFile(const std::string& file);   // null when missing, as are those below
    static NineSlice* fromFrame(const std::string& name);
    static NineSlice* fromFrame(SpriteFrame* frame);
    NineSlice();
    bool init() override;

    virtual void setSpriteFrame(SpriteFrame* frame);
    void setSpriteFrame(const std::string& name);
    void setTexture(Texture* texture);
    SpriteFrame* getSpriteFrame() const { return _frame; }
    void reset();   // draws nothing from now on

    void setPreferredSize(Size size);
    Size getPreferredSize() const { return getContentSize(); }
    void setContentSize(Size size) override;

    // Of the picture's edges; 0 = a third.
    void setInsets(float left, float top, float right, float bottom);
    void setInsetLeft(float inset) { setInsets(inset, _insets[1], _insets[2], _insets[3]); }
    void setInsetTop(float inset) { setInsets(_insets[0], inset, _insets[2], _insets[3]); }
    void setInsetRight(float inset) { setInsets(_insets[0], _insets[1], inset, _insets[3]); }
    void setInsetBottom(float inset) { setInsets(_insets[0], _insets[1], _insets[2], inset); }
    float getInsetLeft() const { return _insets[0]; }
    float getInsetTop() const { return _insets[1]; }
    float getInsetRight() const { return _insets[2]; }
    float getInsetBottom() const { return _insets[3]; }

    BlendFunc getBlendFunc() const override { return _blend; }
    void setBlendFunc(BlendFunc blend) override;
    void draw(Renderer& renderer, const Mat4& transform, uint32_t flags) override;

protected:
    void onLookChanged() override { _dirty = true; }

private:
    void updateQuads();

    RefPtr<SpriteFrame> _frame;
    float _insets[4] = {0, 0, 0, 0};
    BlendFunc _blend = BlendFunc::premultiplied();
    bool _dirty = true, _sized = false;   // a size that was asked for outlives the picture's
    Quad _quads[9];
    int _quadCount = 0;
};

}   // namespace engine
