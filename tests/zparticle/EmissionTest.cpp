#include "tests/zparticle/Effect.h"

#include <gmock/gmock.h>

using namespace ZRP;
using engine::Vec2;
using testing::ElementsAre;

TEST(Emission, spreadsAnEvenStreamOverFrames) {
    Effect effect;
    effect.system->settings.emission.data.burstCount = 0;
    setConstant(effect.system->settings.emission.data.rate, 10);
    effect.show();
    std::vector<int> counts;
    for (int i = 0; i < 8; ++i) {
        effect.run(0.025f);
        counts.push_back(effect.system->GetParticleCount());
    }
    EXPECT_THAT(counts, ElementsAre(0, 0, 0, 1, 1, 1, 1, 2));
    effect.run(2.3f, 0.1f);   // in four steps each
    EXPECT_EQ(effect.system->GetParticleCount(), 25);
}

TEST(Emission, firesEachBurstOnceInACycle) {
    struct Case {
        const char* what;
        float time;
        bool looping;
        float until;
        int count;
    };
    for (const Case& c : {Case{"at the start", 0, true, 0.9f, 20},
                          {"again at the next start", 0, true, 1.1f, 40},
                          {"where two steps meet", 0.5f, true, 0.9f, 20},
                          {"a hair before a step ends", 0.49995f, true, 0.9f, 20},
                          {"at the very end", 1, true, 1.9f, 20},
                          {"never again without a loop", 0, false, 3, 20},
                          {"not before the start", -1, true, 0.9f, 0}}) {
        SCOPED_TRACE(c.what);
        Effect effect;
        effect.system->settings.system.lengthInSec = 1;
        effect.system->settings.system.looping = c.looping;
        effect.system->settings.emission.data.burstTimes[0] = c.time;
        effect.system->settings.emission.data.burstCounts[0] = 20;
        effect.show();
        effect.run(c.until);
        EXPECT_EQ(effect.system->GetParticleCount(), c.count);
    }
}

TEST(Emission, waitsForTheStartDelayAndEndsWithTheLastParticle) {
    Effect effect;
    effect.system->settings.system.startDelay = 0.5f;
    effect.system->settings.system.lengthInSec = 0.2f;
    effect.system->settings.system.looping = false;
    setConstant(effect.system->settings.initial.startLifetime, 0.3f);
    effect.show();
    effect.run(0.5f, 0.1f);
    EXPECT_EQ(effect.system->GetParticleCount(), 0);
    effect.run(0.2f, 0.1f);
    EXPECT_EQ(effect.system->GetParticleCount(), 1);
    EXPECT_EQ(ParticleSystemManager::getInstance()->count(), 1);
    effect.run(0.4f, 0.1f);
    EXPECT_FALSE(effect.system->IsPlaying());
    EXPECT_EQ(ParticleSystemManager::getInstance()->count(), 0);
}

TEST(Emission, neverExceedsItsRoom) {
    Effect effect;
    effect.system->settings.initial.maxNumParticles = 12;
    effect.system->settings.emission.data.burstCounts[0] = 9;
    setConstant(effect.system->settings.emission.data.rate, 40);
    effect.show();
    effect.run(1);
    EXPECT_EQ(effect.system->GetParticleCount(), 12);
    effect.system->settings.initial.maxNumParticles = -5;
    effect.run(0.1f);
    EXPECT_EQ(effect.system->GetParticleCount(), 0);
}

TEST(Emission, leavesATrailWhereTheNodeWent) {
    Effect effect;
    ParticleSystemModules& settings = effect.system->settings;
    settings.system.moveWithTransform = false;
    settings.emission.data.type = ParticleSystemEmissionData::kByDistance;
    setConstant(settings.emission.data.rate, 2);
    effect.show();
    effect.run(0.1f);
    EXPECT_EQ(effect.system->GetParticleCount(), 0);
    effect.system->setPosition(10, 0);
    effect.run(0.025f);
    ASSERT_EQ(effect.system->GetParticleCount(), 20);
    float low = 100, high = -100;
    for (const Vec3 p : effect.particles().position) low = std::min(low, p.x), high = std::max(high, p.x);
    EXPECT_NEAR(low, 0.5f, 0.01f);
    EXPECT_NEAR(high, 10, 0.01f);
}

TEST(Emission, beginsWhereTheNodeIsByThen) {
    Effect effect;
    effect.system->settings.system.moveWithTransform = effect.system->settings.system.playOnAwake = false;
    effect.show();
    effect.run(0.1f);
    effect.system->setPosition(100, 0);
    effect.system->Play();
    effect.run(0.1f, 0.1f);   // in four steps
    ASSERT_EQ(effect.system->GetParticleCount(), 1);
    EXPECT_EQ(effect.particles().position[0], Vec3(100, 0, 0));
}

TEST(Emission, leavesNoTrailOnTheWayToItsFirstPlace) {
    Effect effect;
    effect.system->settings.system.moveWithTransform = false;
    setConstant(effect.system->settings.emission.data.rate, 400);
    effect.show();
    effect.system->setPosition(100, 0);
    effect.run(0.025f);
    EXPECT_GT(effect.system->GetParticleCount(), 5);
    for (const Vec3 place : effect.particles().position) EXPECT_EQ(place, Vec3(100, 0, 0));
}

TEST(Emission, repeatsEveryParticleOfASeed) {
    const auto places = [](uint32_t seed) {
        Effect effect;
        ParticleSystemModules& settings = effect.system->settings;
        settings.system.randomSeed = seed;
        settings.shape.enabled = true;
        settings.shape.type = int(ParticleSystemShapeType::Sphere);
        settings.emission.data.burstCounts[0] = 50;
        setConstant(settings.initial.startSpeed, 30);
        effect.show();
        effect.run(0.5f);
        return effect.particles().position;
    };
    EXPECT_EQ(places(7), places(7));
    EXPECT_NE(places(7), places(8));
}

namespace {

// A child that is born of the particles of its parent, five at a time.
ZParticleSystem* addChild(ZParticleSystem* parent, ParticleSystemSubType type) {
    ZParticleSystem* child = ZParticleSystem::create();
    child->settings = parent->settings;
    child->settings.subEmitter.subEmitterType = type;
    child->settings.emission.data.burstCounts[0] = 5;
    child->settings.system.looping = false;
    child->setSubEmitterModuleEnabled(true);
    parent->add(child);
    return child;
}

}   // namespace

TEST(SubEmitters, bearSparksWhereAParticleDies) {
    Effect effect;
    effect.system->setPosition(30, 40);
    ZParticleSystem* child = addChild(effect.system, kSubEmitterDeath);
    child->settings.system.moveWithTransform = false;
    setConstant(effect.system->settings.initial.startLifetime, 0.5f);
    setConstant(effect.system->settings.initial.startSize, 3);
    child->settings.subEmitter.inheritSize = true;
    effect.show();
    effect.run(0.4f);
    EXPECT_EQ(child->GetParticleCount(), 0);
    child->Play();
    EXPECT_FALSE(child->IsPlaying()) << "it can't play on its own";
    effect.run(0.2f);
    ASSERT_EQ(child->GetParticleCount(), 5);
    EXPECT_EQ(child->GetParticles().position[0], Vec3(30, 40, 0));
    EXPECT_EQ(child->GetParticles().size[0], 3);

    child->Clear(false);
    child->settings.subEmitter.inheritLifetime = true;
    effect.system->Play();
    for (int frame = 0; frame < 24; ++frame) {
        effect.run(0.025f);
        EXPECT_EQ(child->GetParticleCount(), 0) << "the dead have no life to leave";
    }
    child->setSubEmitterModuleEnabled(false);
    child->Play();
    EXPECT_TRUE(child->IsPlaying());
}

TEST(SubEmitters, bearSparksWhereTheEffectHasMoved) {
    Effect effect;
    setConstant(effect.system->settings.initial.startLifetime, 0.1f);
    ZParticleSystem* child = addChild(effect.system, kSubEmitterDeath);
    effect.show();
    for (const float x : {100.f, 200.f}) {
        effect.run(0.05f);
        effect.system->setPosition(x, 0);
        effect.run(0.1f);
        ASSERT_EQ(child->GetParticleCount(), 5);
        EXPECT_EQ(child->GetParticles().position[0], Vec3()) << "they move along with it";
        effect.run(0.2f);
        EXPECT_FALSE(child->IsPlaying());
        effect.system->Play();
    }
}

TEST(SubEmitters, bearNothingOnTheirOwn) {
    Effect effect;
    ZParticleSystem* child = addChild(effect.system, kSubEmitterDeath);
    effect.system->setVisible(false);
    effect.show();
    effect.run(0.1f);
    EXPECT_EQ(child->GetParticleCount(), 0) << "its parent is hidden";

    effect.system->setVisible(true);
    child->settings.system.moveWithTransform = false;
    child->settings.emission.data.type = ParticleSystemEmissionData::kByDistance;
    setConstant(child->settings.emission.data.rate, 1);
    child->Emit({.amount = {1, 0}}, ParticleSystemEmitMode::Main);
    effect.run(0.1f);
    effect.system->setPosition(100, 0);
    effect.run(0.1f);
    EXPECT_EQ(child->GetParticleCount(), 1) << "only the way of its parent's particles counts";
}

TEST(SubEmitters, haveChildrenOfTheirOwn) {
    for (const float frame : {0.025f, 0.1f}) {
        SCOPED_TRACE(frame);
        Effect effect;
        ZParticleSystem* child = addChild(effect.system, kSubEmitterDeath);
        ZParticleSystem* grandchild = addChild(child, kSubEmitterBirth);
        setConstant(effect.system->settings.initial.startLifetime, 0.11f);
        effect.show();
        effect.run(0.4f, frame);
        EXPECT_EQ(child->GetParticleCount(), 5);
        EXPECT_EQ(grandchild->GetParticleCount(), 5 * 5);
    }
}

TEST(SubEmitters, beginTheirCycleAnewWhileAParticleLives) {
    Effect effect;
    ZParticleSystem* child = addChild(effect.system, kSubEmitterBirth);
    child->settings.system.looping = true;
    child->settings.system.lengthInSec = 0.5f;
    setLine(child->settings.emission.data.rate, 0, 40);
    effect.show();
    effect.run(1.9f);
    EXPECT_NEAR(child->GetParticleCount(), 4 * (5 + 10), 6);
}

TEST(SubEmitters, followLivingParticlesAfterTheirDelay) {
    for (const float delay : {0.f, 0.21f}) {
        SCOPED_TRACE(delay);
        Effect effect;
        ZParticleSystem* child = addChild(effect.system, kSubEmitterBirth);
        child->settings.system.startDelay = delay;
        child->settings.system.lengthInSec = 0.5f;
        setConstant(child->settings.emission.data.rate, 20);
        effect.show();
        effect.run(0.2f);
        EXPECT_EQ(child->GetParticleCount(), delay > 0 ? 0 : 5 + 3);
        effect.run(2);
        EXPECT_NEAR(child->GetParticleCount(), 5 + 10, 1) << "the burst once, the stream for its half second";
    }
}

TEST(SubEmitters, bearWhatTheyAreTold) {
    for (const auto mode : {ParticleSystemEmitMode::Main, ParticleSystemEmitMode::Staging}) {
        Effect effect;
        effect.system->settings.system.playOnAwake = false;
        setConstant(effect.system->settings.initial.startSpeed, 10);
        effect.show();
        effect.run(0.1f);
        effect.system->setPosition(100, 0);
        effect.system->Emit({.position = {5, 0, 0}, .velocity = {0, 1, 0}, .amount = {2, 0}, .simulateTime = 1}, mode);
        EXPECT_EQ(effect.system->GetParticleCount(), mode == ParticleSystemEmitMode::Main ? 2 : 0);
        effect.run(0.025f);
        ASSERT_EQ(effect.system->GetParticleCount(), 2);
        EXPECT_NEAR(effect.particles().position[1].x, -95, 0.01f);
        EXPECT_NEAR(effect.particles().position[1].y, 10, 0.3f) << "a second ago";
    }
}

TEST(SubEmitters, mayLeaveAtAnyTime) {
    Effect effect;
    setConstant(effect.system->settings.initial.startLifetime, 0.1f);
    addChild(effect.system, kSubEmitterDeath);
    effect.show();
    effect.run(0.05f);
    effect.runner.step(0);   // a frame without time
    effect.system->clear();
    effect.run(0.2f);
    EXPECT_EQ(effect.system->GetParticleCount(), 0);
}

TEST(Playing, stopsHiddenSystemsAndWholeTrees) {
    Effect effect;
    ZParticleSystem *child = ZParticleSystem::create(), *grandchild = ZParticleSystem::create();
    effect.system->add(child);
    child->add(grandchild);
    effect.show();
    effect.run(0.1f);
    EXPECT_EQ(ParticleSystemManager::getInstance()->count(), 3);
    grandchild->StopAndClearGroup();
    EXPECT_EQ(ParticleSystemManager::getInstance()->count(), 0);
    grandchild->PlayGroup();
    EXPECT_TRUE(effect.system->IsPlaying() && child->IsPlaying() && grandchild->IsPlaying());
    effect.run(0.1f);
    effect.system->setVisible(false);
    EXPECT_EQ(effect.system->GetParticleCount(), 0);
    effect.system->Play();
    EXPECT_FALSE(effect.system->IsPlaying());
    effect.system->setVisible(true);
    EXPECT_TRUE(grandchild->IsPlaying());
    effect.system->leave();
    EXPECT_EQ(ParticleSystemManager::getInstance()->count(), 0);
}

TEST(Playing, beginsWithItsParentWhenThatIsShown) {
    Effect effect;
    ZParticleSystem* child = ZParticleSystem::create();
    child->settings = effect.system->settings;
    effect.system->add(child);
    effect.system->setVisible(false);
    effect.show();
    effect.run(0.1f);
    effect.system->setVisible(true);
    effect.run(0.1f);
    EXPECT_EQ(child->GetParticleCount(), 1);
    EXPECT_EQ(child->GetParticles().lifetime.at(0), effect.particles().lifetime.at(0));
}

TEST(Playing, goesOnWhenItIsShownAgain) {
    Effect effect;
    effect.system->settings.system.playOnAwake = false;
    effect.show();
    effect.system->Play();
    effect.run(0.1f);
    for (const bool isVisible : {false, true}) {
        effect.system->setVisible(isVisible);
        const float left = effect.particles().lifetime.at(0);
        effect.run(0.5f);
        EXPECT_NEAR(effect.particles().lifetime.at(0), isVisible ? left - 0.5f : left, 0.01f);
    }
}
