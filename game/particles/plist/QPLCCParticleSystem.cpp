/*
 * Keeps the list of emitters on stage and one count factor for them all in a single shared record.
 * Entering and leaving the stage change the list. Each update copies the factor into the emitter
 * before the engine's own step, so a new factor takes effect with the next update.
 */
#include "game/particles/plist/QPLCCParticleSystem.h"

#include "engine/base/Single.h"

using namespace engine;

namespace {
struct OnStage {
    QPLCCParticleSystem::Systems systems;
    float countFactor = 1;
};

OnStage& onStage() {
    return *Single<OnStage>::get();
}
}   // namespace

QPLCCParticleSystem* QPLCCParticleSystem::create(const std::string& file) {
    return createRef<QPLCCParticleSystem>(file);
}

QPLCCParticleSystem* QPLCCParticleSystem::createWithTotalParticles(int count) {
    return createRef<QPLCCParticleSystem>(count);
}

const QPLCCParticleSystem::Systems& QPLCCParticleSystem::getAllQPLCCParticleSystems() {
    return onStage().systems;
}

void QPLCCParticleSystem::setTotalParticleCountFactor(float factor) {
    onStage().countFactor = factor;
}

void QPLCCParticleSystem::setCbOnExit(std::function<void(const std::string&, QPLCCParticleSystem*)> f) {
    // Passed on as empty, because a lambda around an empty function would look set and throw when
    // called.
    if (!f) {
        Emitter::setCbOnExit({});
        return;
    }
    Emitter::setCbOnExit([f = std::move(f)](const std::string& file, Emitter* emitter) {
        f(file, static_cast<QPLCCParticleSystem*>(emitter));
    });
}

void QPLCCParticleSystem::setVisible(bool visible) {
    // Both tests need the old state, so they come before setVisibleOnly; setting the same value
    // again neither restarts nor stops the emitter.
    if (visible && !isVisible()) startFromEmpty();
    if (!visible && isVisible()) stopSystem();
    setVisibleOnly(visible);
}

void QPLCCParticleSystem::onEnter() {
    QuadEmitter::onEnter();
    onStage().systems.push(this);
}

void QPLCCParticleSystem::onExit() {
    QuadEmitter::onExit();
    onStage().systems.erase(this);
}

void QPLCCParticleSystem::update(float seconds) {
    _countFactor = onStage().countFactor;
    QuadEmitter::update(seconds);
}
