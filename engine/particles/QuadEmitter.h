#pragma once

#include "engine/particles/Emitter.h"
#include "engine/particles/ParticleFrame.h"
#include "engine/render/Renderer.h"
#include "engine/textures/SpriteFrames.h"

#include <string>
#include <vector>

namespace engine {

// An emitter whose particles are pictures: each one a square of the particle's size, or what a trimmed frame leaves
// of it. All of them are drawn by one command.
class QuadEmitter : public Emitter {
public:
    static QuadEmitter* create();   // room for 150 particles
    static QuadEmitter* create(const std::string& file);
    static QuadEmitter* create(const Dict& dictionary);
    static QuadEmitter* createWithTotalParticles(int count);

    bool initWithTotalParticles(int count) override;
    std::string getDescription() const override;

    // Shows the whole texture.
    void setTexture(Texture* texture) override;
    void setTextureWithRect(Texture* texture, const Rect& rect, bool turned, Vec2 offset, Size untrimmed) override;
    // Room for more particles is made at once, fewer keep it. Those that live go in the next update.
    void setTotalParticles(int count) override;
    void setBatchNode(EmitterBatch* batch) override;

    // Remembers which frame the texture came from, and from which sheets, so that it can be fetched again after the
    // sheets were rebuilt. The given sheets are searched first; a frame that is nowhere changes nothing.
    void setParticlyKeyInfo(bool enabled, std::string frameName, SpriteFrames::Sheets sheets);
    void resetTextureByKeyInfo(const SpriteFrames::Sheets& sheets);

    void draw(Renderer& renderer, const Mat4& transform, uint32_t flags) override;

protected:
    void updateParticleQuads() override;

    // What the quads of the particles look like; an array for each attribute.
    struct Shapes {
        const float *width, *height;
        const ParticleFrame* frames;
        const int* frame = nullptr;   // of each particle; null: all have the first
        const float* z = nullptr;     // null: flat
    };
    void fillQuads(const Shapes& shapes);

    ParticleFrame _frame;       // nothing shows until a texture is set
    std::vector<Quad> _quads;   // empty in a batch, which has them then

private:
    struct KeyInfo {
        bool enabled = false;
        std::string frameName;
        SpriteFrames::Sheets sheets;
    };

    KeyInfo _keyInfo;
    DrawQuads _command;
};

}   // namespace engine
