/*
 * Saves one particle system as JSON and as a binary stream, and loads either form back; the same
 * Transfer method serves all four ways, and the archive passed to it decides the format. When
 * reading, the bytes fill two systems, one hung below the other, which then run in a scene and are
 * turned into quads after each step.
 */
#include "tests/broken/ModuleEffects.h"

#include "engine/app/Stage.h"
#include "engine/nodes/Scene.h"
#include "game/zparticle/Transfer.h"
#include "game/zparticle/ZParticleSystem.h"
#include "tests/broken/Engine.h"

using namespace engine;
using namespace ZRP;

// An effect that uses every module.
std::vector<Bytes> moduleSamples() {
    theEngine();
    ZParticleSystem* system = ZParticleSystem::create();
    ParticleSystemModules& s = system->settings;
    for (ParticleSystemModule* module : std::initializer_list<ParticleSystemModule*>{
             &s.size, &s.rotation, &s.color, &s.uv, &s.velocity, &s.force, &s.clampVelocity, &s.sizeBySpeed,
             &s.rotationBySpeed, &s.colorBySpeed})
        module->enabled = true;
    s.system.randomSeed = 3;
    s.initial.startLifetime.scalar = 0.2f;
    s.emission.data.rate.scalar = 200;
    s.emission.data.burstCount = 2;
    // A curve, a pair of curves and a pair of gradients, so that more than plain scalars gets
    // written.
    s.size.curve.minMaxState = Curve;
    s.velocity.x.minMaxState = TwoCurves;
    s.color.gradient.minMaxState = MinMaxGradient::TwoGradients;
    JsonWrite json;
    system->Transfer(json);
    StreamedBinaryWrite stream;
    system->Transfer(stream);
    const ByteSpan text = asBytes(json.Finish());
    return {Bytes(text.begin(), text.end()), stream.bytes()};
}

void readModules(ByteSpan bytes) {
    Runner& runner = theEngine();
    ZParticleSystem *system = ZParticleSystem::create(), *child = ZParticleSystem::create();
    for (ZParticleSystem* each : {system, child}) {
        // Only the first byte decides, so a JSON text whose brace was damaged goes to the binary
        // reader, as does empty input.
        if (!bytes.empty() && bytes[0] == '{') {
            JsonRead json(Json::parse(asText(bytes)));
            each->Transfer(json);
        } else {
            StreamedBinaryRead stream(bytes);
            each->Transfer(stream);
        }
    }
    // Set after Transfer, which might otherwise load another value over it.
    child->setSubEmitterModuleEnabled(true);
    system->add(child);
    Scene* scene = Scene::create();
    scene->add(system);
    stage().run(scene);
    // Four steps make 0.2 s, the lifetime in the sample, so its first particles also reach their
    // end.
    for (int i = 0; i < 4; ++i) {
        runner.step(0.05f);
        for (ZParticleSystem* each : {system, child}) {
            // Sized anew after each step, as Render gets a bare pointer and cannot know how much
            // room there is.
            std::vector<Quad> quads(size_t(each->GetParticleCount()));
            ParticleSystemRenderer().Render(*each, quads.data(), Mat4());
        }
    }
}
