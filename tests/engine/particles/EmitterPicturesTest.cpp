/*
 * Draws two emitters over a plain background, lets one second pass and compares the picture with
 * the one known as "particles". The fixed seed makes the random directions the same in each run.
 */
#include "engine/nodes/Layer.h"
#include "engine/particles/QuadEmitter.h"
#include "tests/support/Golden.h"
#include "tests/support/Pictures.h"
#include "tests/support/Screen.h"

using namespace engine;

TEST(EmitterPictures, throwOutTurnedGrowingAndGlowingParticles) {
    StartOptions options = Screen::options(160, 100);
    options.seed = 5;
    Runner runner(options);
    Scene* scene = Scene::create();
    stage().run(scene);
    scene->add(ColorLayer::create({30, 30, 70, 255}));

    // Letters that fly to all sides and point where they fly.
    QuadEmitter* letters = QuadEmitter::createWithTotalParticles(9);
    letters->setTexture(Texture::fromImage(pictures::letterF(2)));
    letters->setPosition(50, 50);
    letters->setDuration(Emitter::kEndless);
    // After the one second shown, the oldest letters are half way through life: about 19 in size,
    // with an alpha near 0.75.
    letters->setLife(2);
    // 180 to either side covers the full circle.
    letters->setAngleVar(180);
    letters->setSpeed(45);
    letters->setRotationIsDir(true);
    letters->setStartSize(8);
    letters->setEndSize(30);
    letters->setStartColor({1, 1, 1, 1});
    letters->setEndColor({1, 1, 1, 0.5f});
    // Nine a second come close to filling the room for nine, and none dies before the picture is
    // taken.
    letters->setEmissionRate(9);

    // A ring of sparks that add up.
    QuadEmitter* ring = QuadEmitter::createWithTotalParticles(40);
    ring->setTexture(Texture::fromImage(pictures::fromLetters({".w.", "www", ".w."}, 4)));
    ring->setBlendAdditive(true);
    ring->setEmitterMode(Emitter::kRadius);
    ring->setPosition(125, 50);
    ring->setDuration(Emitter::kEndless);
    ring->setLife(1);
    // With a life of 1 second, this rate brings the ring close to its 40 sparks.
    ring->setEmissionRate(40);
    ring->setAngleVar(180);
    ring->setStartRadius(25);
    ring->setEndRadius(Emitter::kAsAtStart);
    ring->setStartSize(12);
    ring->setEndSize(Emitter::kAsAtStart);
    ring->setStartColor({0.6f, 0.3f, 0.1f, 1});
    ring->setEndColor({0.6f, 0.3f, 0.1f, 1});

    for (Node* emitter : {letters, ring}) scene->add(emitter);
    runner.run(1);
    EXPECT_TRUE(looksLike("particles", runner.picture()));
}
