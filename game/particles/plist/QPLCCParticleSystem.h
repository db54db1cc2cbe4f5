#pragma once

#include "engine/base/Containers.h"
#include "engine/particles/QuadEmitter.h"

#include <functional>
#include <string>

// The emitter of the game's scene files and effects: an engine emitter that always stops when it is hidden and starts
// from empty when it is shown again. All that are on stage are known, and can be thinned out together.
//
// This one only moves its particles; QPLCCParticleSystemQuad shows them.
class QPLCCParticleSystem : public engine::QuadEmitter {
public:
    static QPLCCParticleSystem* create(const std::string& file);
    static QPLCCParticleSystem* createWithTotalParticles(int count);

    // Those that are on stage, in the order in which they came.
    using Systems = engine::RefVector<QPLCCParticleSystem>;
    static const Systems& getAllQPLCCParticleSystems();
    // The share of its room that each of them may fill; 1 at the start.
    static void setTotalParticleCountFactor(float factor);

    // Called with the file's name as it was asked for; replaces the function before.
    void setCbOnExit(std::function<void(const std::string& file, QPLCCParticleSystem* system)> f);

    void setVisible(bool visible) override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    void draw(engine::Renderer& renderer, const engine::Mat4& transform, uint32_t flags) override {}

protected:
    void updateParticleQuads() override {}
};
