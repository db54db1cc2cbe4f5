#pragma once

#include "game/particles/json/ClightSprite.h"
#include "game/particles/json/QPLParticleSystem.h"

#include <functional>
#include <string>
#include <vector>

// Shows the particles of a JSON system as pictures. Frames only ever add up, and all lie on the first one's texture.
class QPLParticleSystemQuad : public QPLParticleSystem {
public:
    static QPLParticleSystemQuad* createWithJsonFile(const std::string& file);
    static QPLParticleSystemQuad* createWithJsonString(const std::string& text);
    // Without a JSON file the particles have no size.
    static QPLParticleSystemQuad* create();
    static QPLParticleSystemQuad* create(const std::string& plist);
    static QPLParticleSystemQuad* create(const engine::Dict& dictionary);
    static QPLParticleSystemQuad* createWithTotalParticles(int count);

    bool initWithTotalParticles(int count) override;
    std::string getDescription() const override;

    // Called when it leaves the stage, with the file's name exactly as it was asked for; never for one that wasn't made
    // from a file.
    void setCbOnExit(std::function<void(const std::string& file, QPLParticleSystem* system)> f);

    // One more frame for the particles. An unknown name adds none.
    void addSpriteFrame(const std::string& name);
    void addSpriteFrame(engine::SpriteFrame* frame) { setDisplayFrame(frame); }
    void setTextureWithRect(engine::Texture* texture, const engine::Rect& rect, bool turned, engine::Vec2 offset,
                            engine::Size untrimmed) override;
    void initTexCoordsWithRect(const engine::Rect& rect, bool turned, engine::Vec2 offset, engine::Size untrimmed);
    void updateTexCoords();     // the whole texture as a frame
    void autoUpdateTexture();   // the picture that the file names
    int getFrameCount() const { return _frameCount; }

    // For the shaders that know them.
    void SetAlphaTexture(engine::Texture* texture);
    void UpdateGLProgramState();
    void onPassUnifoAndBindTex();   // how the lamp shines, right before drawing

    void draw(engine::Renderer& renderer, const engine::Mat4& transform, uint32_t flags) override;

protected:
    void updateParticleQuads() override;

private:
    std::vector<engine::ParticleFrame> _frames;
    engine::RefPtr<ClightSprite> _light;   // only for particles with a relief
    engine::DrawCall _lighting;
};
