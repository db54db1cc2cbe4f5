/*
 * Creates particle systems of two families, one from property lists and one from JSON text, and
 * updates them without a scene and without drawing. Each family has two samples, one for each kind
 * of emitter, built on shared settings. Creation may give no system for broken input, and then
 * nothing more is done.
 */
#include "tests/broken/Particles.h"

#include "engine/files/Files.h"
#include "engine/images/Image.h"
#include "engine/textures/Textures.h"
#include "game/particles/json/QPLParticleSystemQuad.h"
#include "game/particles/plist/QPLCCParticleSystemQuad.h"
#include "tests/broken/Engine.h"

using namespace engine;

namespace {

Bytes bytesOf(const std::string& text) {
    return {text.begin(), text.end()};
}

}   // namespace

std::vector<Bytes> emitterSamples() {
    Dict emitter{{"maxParticles", 30}, {"particleLifespan", 0.5f}, {"angleVariance", 180},
                 {"duration", -1},     {"startParticleSize", 10},  {"speed", 50},
                 {"gravityy", -9.5f},  {"startColorAlpha", 1}};
    // A copy, so the plain emitter stays as it is while the ring gets its own type and radius.
    Dict ring = emitter;
    ring["emitterType"] = 1;
    ring["maxRadius"] = 20.5f;
    ring["configName"] = "ring";
    return {bytesOf(plist::write(emitter)), bytesOf(plist::write(ring))};
}

void readEmitter(ByteSpan bytes) {
    theEngine();
    auto* emitter = QPLCCParticleSystemQuad::create(plist::parse(asText(bytes)).toDict());
    // Twenty updates make one second, twice the particleLifespan of the samples, so particles die
    // during the run as well as being born.
    for (int i = 0; emitter && i < 20; ++i) emitter->update(0.05f);
}

std::vector<Bytes> effectSamples() {
    // A fragment without braces that ends in a comma; each sample opens the object before it and
    // closes it after its own keys.
    const std::string common = R"("maxParticles":30,"particleLifespan":0.5,"duration":-1,"angleVariance":180,
        "startParticleSizeWidth":9,"startParticleSizeHeight":9,"finishParticleSizeWidth":3,"positionType":0,)";
    return {bytesOf("{" + common + R"("speed":50,"maxWindX":9,"windCycle":2,"windOffset":[1,2],"frameRate":12,
                "colorAChangeLaw":[0,50,100],"explosiveness_ratio":0.5,"velocityAcc":2,"speedXOffset":[1,2,3],
                "moduleFlag":10,"mainTexture":"a","tileX":2,"tileY":2,"startFrame":1,"frameCount":3,"flipTileY":1,
                "noise_frequency":0.1,"noise_octaves":2,"noise_lacunarity":2,"noise_persistence":0.5,
                "noise_strength":3})"),
            bytesOf("{" + common + R"("emitterMode":1,"startRadius":20,"endRadius":5,"rotatePerSecond":90,
                "rotationIsDir":true,"lockAspectRatio":true,"frameRate":-1,"useRandomStartFrame":true})")};
}

void readEffect(ByteSpan bytes) {
    theEngine();
    // 64 bytes are 4 by 4 pixels of four bytes. The static reference keeps the texture for all
    // later calls.
    static const RefPtr<Texture> sheet = textures().put(Image::fromPixels(Bytes(64, 255), 4, 4), "sheet");
    QPLParticleSystem::s_mainTexturePathInEditor = "sheet";
    auto* system = QPLParticleSystemQuad::createWithJsonString(std::string(asText(bytes)));
    if (!system) return;
    system->setTexture(sheet);
    for (int i = 0; i < 20; ++i) system->update(0.05f);
    // Changes the capacity of a system that is already running, from the 30 of the samples to 50,
    // and updates once more with the new size.
    system->setTotalParticles(50);
    system->update(0.05f);
}
