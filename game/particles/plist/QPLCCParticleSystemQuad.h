#pragma once

#include "game/particles/plist/QPLCCParticleSystem.h"

// The game's emitter with its particles shown: one picture for all of them. "QPLParticleSystem" in scene files.
class QPLCCParticleSystemQuad : public QPLCCParticleSystem {
public:
    static QPLCCParticleSystemQuad* create();   // room for 150 particles
    static QPLCCParticleSystemQuad* create(const std::string& file);
    static QPLCCParticleSystemQuad* create(const engine::Dict& dictionary);
    static QPLCCParticleSystemQuad* createWithTotalParticles(int count);
    // From now on scene files can have them.
    static void addToSceneFiles();

    std::string getDescription() const override;

    // Cuts the particles' picture out of the present texture.
    void initTexCoordsWithRect(const engine::Rect& rect, bool turned, engine::Vec2 offset, engine::Size untrimmed);
    void updateTexCoords();   // all of it

    void draw(engine::Renderer& renderer, const engine::Mat4& transform, uint32_t flags) override {
        QuadEmitter::draw(renderer, transform, flags);
    }

protected:
    void updateParticleQuads() override { QuadEmitter::updateParticleQuads(); }
};
