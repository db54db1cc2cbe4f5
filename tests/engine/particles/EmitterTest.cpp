/*
 * Checks particle emitters from the effects file to the finished quads: reading settings, finding
 * pictures, throwing out and losing particles, placing, colouring and drawing into a batch. Probe
 * opens the emitter's inner state, and put() adds one with simple settings to the scene. Time
 * passes in two ways: update() moves a single emitter by a given step, while the Runner moves the
 * whole stage. updateWithNoTime() brings the quads up to date without a step, so the effect of a
 * setting can be read at once.
 */
#include "engine/app/EngineConfig.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/files/Codec.h"
#include "engine/files/Files.h"
#include "engine/images/Decoders.h"
#include "engine/images/Image.h"
#include "engine/nodes/Scene.h"
#include "engine/particles/EmitterBatch.h"
#include "engine/particles/QuadEmitter.h"
#include "engine/textures/Textures.h"
#include "tests/support/Pictures.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

#include <cmath>
#include <limits>

using namespace engine;
using ::testing::ElementsAre;

namespace {

// An emitter whose particles can be looked at.
class Probe : public QuadEmitter {
public:
    static Probe* create(int room) { return createRef<Probe>(room); }
    static Probe* create(const Dict& dictionary) { return createRef<Probe>(dictionary); }
    using QuadEmitter::_countFactor;
    using QuadEmitter::_frame;
    using QuadEmitter::_particleCount;
    using QuadEmitter::_particles;
    using QuadEmitter::_quads;
    using QuadEmitter::_yFlip;
    using QuadEmitter::addParticles;

    // Opposite corners average to the middle however the quad is turned, and also when it has
    // shrunk to a point for want of a texture.
    Vec2 middle(const Quad& q) const { return (q.topLeft.position.xy() + q.bottomRight.position.xy()) / 2; }
};

std::string packedPicture() {
    // Four white pixels as a PNG, deflated and then put into base64. The emitter has to undo these
    // steps from the last to the first.
    return codec::toBase64(codec::deflate(images::encodePng(Bytes(16, 255), 2, 2, true), true));
}

class EmitterTest : public ::testing::Test {
protected:
    EmitterTest() {
        // Lets the tests name the files they write by their paths inside the folder.
        files().addSearchPath(folder.path());
        stage().run(scene);
        runner.step();
    }
    // Eight particles a second, each for a second.
    Probe* put(int room = 50) {
        Probe* emitter = Probe::create(room);
        emitter->setDuration(Emitter::kEndless);
        emitter->setLife(1);
        emitter->setEmissionRate(8);
        emitter->setStartSize(10);
        // The size stays the same for life, so a test can predict it at any age.
        emitter->setEndSize(Emitter::kAsAtStart);
        scene->add(emitter);
        return emitter;
    }

    // Members are made in this order and go in reverse: the scene is created once the Runner
    // exists, and the folder outlasts the Runner.
    TempFolder folder;
    Runner runner{{.graphics = false, .seed = 7}};
    Scene* scene = Scene::create();
};

}   // namespace

TEST_F(EmitterTest, readsWhatEffectsFilesSay) {
    struct Case {
        const char* what;
        Dict file;
        std::function<float(const Probe&)> value;
        float wanted;
    };
    const auto startRadius = [](const Probe& e) { return e.getStartRadius(); };
    // With a configName, 10.7 becomes 10: cut, not rounded. A file without a rate gets room over
    // life, 100 / 2 = 50. Room ends at 16384, however much a file asks for.
    for (const Case& c : std::vector<Case>{
             {"gravity unless told", {{"speed", 12.5f}}, [](const Probe& e) { return e.getSpeed(); }, 12.5f},
             {"numbers as texts", {{"angle", "90"}}, [](const Probe& e) { return e.getAngle(); }, 90},
             {"radius", {{"emitterType", 1}, {"maxRadius", 10.7f}}, startRadius, 10.7f},
             {"one editor's whole radius",
              {{"emitterType", 1}, {"maxRadius", 10.7f}, {"configName", "x"}},
              startRadius,
              10},
             {"rate from room and life",
              {{"maxParticles", 100}, {"particleLifespan", 2}},
              [](const Probe& e) { return e.getEmissionRate(); },
              50},
             {"too much room",
              {{"maxParticles", 2000000000}},
              [](const Probe& e) { return float(e.getTotalParticles()); },
              16384},
             {"upright", {}, [](const Probe& e) { return float(e._yFlip); }, 1},
             {"mirrored", {{"yCoordFlipped", -1}}, [](const Probe& e) { return float(e._yFlip); }, -1},
         }) {
        SCOPED_TRACE(c.what);
        const Probe* emitter = Probe::create(c.file);
        ASSERT_TRUE(emitter);
        EXPECT_FLOAT_EQ(c.value(*emitter), c.wanted);
    }
    // A type the emitter doesn't know gives null, not an emitter with default settings.
    EXPECT_FALSE(Probe::create(Dict{{"emitterType", 2}}));
}

TEST_F(EmitterTest, findsItsPictureBesideItsFile) {
    const Image* pixel = Image::fromPixels(Bytes(4, 255), 1, 1);
    for (const char* key : {"effects/fire.png", "fire.png", "other/fire.png"}) textures().put(pixel, key);
    struct Case {
        const char *file, *texture, *found;
    };
    // The folder of the effects file replaces the one in the texture's name: b.plist asks for
    // other/fire.png and gets effects/fire.png. A file without a folder takes the name as it
    // stands. A picture that is found nowhere still leaves a usable emitter.
    for (const Case& c :
         {Case{"effects/a.plist", "fire.png", "effects/fire.png"},
          Case{"effects/b.plist", "other/fire.png", "effects/fire.png"},
          Case{"effects/c.plist", "effects/fire.png", "effects/fire.png"}, Case{"d.plist", "fire.png", "fire.png"},
          Case{"e.plist", "other/fire.png", "other/fire.png"}, Case{"f.plist", "none.png", "none.png"}}) {
        SCOPED_TRACE(c.file);
        folder.write(c.file, plist::write(Dict{{"maxParticles", 1}, {"textureFileName", c.texture}}));
        const QuadEmitter* emitter = QuadEmitter::create(c.file);
        ASSERT_TRUE(emitter);
        EXPECT_EQ(emitter->getTexture(), textures().find(c.found));
    }
}

TEST_F(EmitterTest, unpacksAPictureFromItsFile) {
    // Empty data only means no picture, but data that can't be unpacked gives no emitter at all.
    // Forty characters are whole groups of four, so the broken text passes as base64 and fails in
    // a later step.
    for (const auto& [what, data, works, shows] : {std::tuple{"packed", packedPicture(), true, true},
                                                   {"empty", std::string(), true, false},
                                                   {"broken", packedPicture().substr(0, 40), false, false},
                                                   {"no text", std::string("%%%"), false, false}}) {
        SCOPED_TRACE(what);
        const Probe* emitter = Probe::create(Dict{{"textureFileName", "missing.png"}, {"textureImageData", data}});
        EXPECT_EQ(emitter != nullptr, works);
        EXPECT_EQ(emitter && emitter->getTexture(), shows);
    }
}

TEST_F(EmitterTest, emitsAsMuchAsItMay) {
    constexpr float kNone = std::numeric_limits<float>::quiet_NaN();
    struct Case {
        const char* what;
        std::function<void(Probe&)> set;
        int live;   // after half a second
    };
    // Eight a second make 4 in half a second and 2 in a quarter. Room is the ceiling for a burst
    // or an endless rate: 50, or 25 with a _countFactor of 0.5. A rate or life that is 0, negative
    // or no number leaves nothing alive instead of filling the room.
    for (const Case& c : std::vector<Case>{
             {"a stream", [](Probe&) {}, 4},
             {"a burst first", [](Probe& e) { e.setEmitFirstFrameEnabled(true); }, 50},
             {"thinned out", [](Probe& e) { e.setEmissionRate(1e4f), e._countFactor = 0.5f; }, 25},
             {"paused", [](Probe& e) { e.pauseEmissions(); }, 0},
             {"stopped", [](Probe& e) { e.stop(); }, 0},
             {"for a short time", [](Probe& e) { e.setDuration(0.25f); }, 2},
             {"a life that is no number", [](Probe& e) { e.setLife(kNone); }, 0},
             {"a rate that is no number", [](Probe& e) { e.setEmissionRate(kNone); }, 0},
             {"a rate below 0", [](Probe& e) { e.setEmissionRate(-5); }, 0},
             {"a life of 0", [](Probe& e) { e.setLife(0); }, 0},
             {"an endless rate", [](Probe& e) { e.setEmissionRate(INFINITY); }, 50},
         }) {
        SCOPED_TRACE(c.what);
        Probe* emitter = put();
        c.set(*emitter);
        // 1/64 is exact in binary, so 32 steps make half a second without rounding.
        for (int i = 0; i < 32; ++i) emitter->update(1 / 64.f);
        EXPECT_EQ(emitter->getParticleCount(), c.live);
    }
}

TEST_F(EmitterTest, losesExactlyTheDead) {
    // Each letter is a particle; capitals live on.
    for (const std::string given :
         {"A", "a", "aB", "Ab", "abC", "aBc", "Abc", "abc", "AbCdEf", "abcDEF", "ABCdef", "aBcDeF"}) {
        SCOPED_TRACE(given);
        Probe* emitter = put();
        // Keeps the update below from throwing out new particles among the marked ones.
        emitter->stop();
        emitter->addParticles(int(given.size()));
        std::string wanted, left;
        for (size_t i = 0; i < given.size(); ++i) {
            const bool lives = std::isupper(given[i]);
            emitter->_particles.timeToLive[i] = lives ? 5 : 0.01f;
            // The size serves as the particle's name: ageing doesn't change it here, and it has to
            // travel along when the particle is moved to another place in the arrays.
            emitter->_particles.size[i] = float(given[i]);
            if (lives) wanted += given[i];
        }
        // Longer than the 0.01 left to the small letters and far shorter than the 5 of the
        // capitals.
        emitter->update(0.02f);
        for (int i = 0; i < emitter->getParticleCount(); ++i) left += char(emitter->_particles.size[i]);
        // The order is left open, since closing a gap may move particles about.
        EXPECT_THAT(left, ::testing::UnorderedElementsAreArray(wanted));
    }
}

TEST_F(EmitterTest, leavesParticlesWhereTheyBelongWhenItMoves) {
    struct Case {
        const char* what;
        int type;
        Vec2 inWorld;   // of a particle thrown out at (100, 100), now that the emitter is at (130, 100), its parent at
                        // (0, 7)
    };
    // A free particle ignores both moves. A relative one follows the parent's 7 upwards but not
    // the emitter's 30 to the right, and a grouped one follows both.
    for (const Case& c : {Case{"free", Emitter::kFree, {100, 100}}, Case{"relative", Emitter::kRelative, {100, 107}},
                          Case{"grouped", Emitter::kGrouped, {130, 107}}}) {
        SCOPED_TRACE(c.what);
        Node* parent = Node::create();
        scene->add(parent);
        Probe* emitter = put();
        parent->add(emitter);
        emitter->setPosition(100, 100);
        emitter->setPositionType(c.type);
        emitter->addParticles(1);
        parent->setPosition(0, 7);
        emitter->setPosition(130, 100);
        emitter->updateWithNoTime();
        // The emitter's own quads lie in its own space, so even a free particle has to be carried
        // into the world before it is compared.
        const Vec2 seen = emitter->toWorld(emitter->middle(emitter->_quads[0]));
        EXPECT_NEAR(seen.x, c.inWorld.x, 1e-3);
        EXPECT_NEAR(seen.y, c.inWorld.y, 1e-3);
    }
}

TEST_F(EmitterTest, movesByGravityOrRoundItself) {
    Probe* falling = put();
    falling->setGravity({0, -10});
    falling->setSpeed(20);
    falling->setAngle(90);
    falling->setLife(9);
    falling->stop();
    falling->addParticles(1);
    // Small steps only come near the formula, hence the wide tolerance for y. At 1 second it gives
    // 20 - 5 = 15.
    for (int i = 0; i < 100; ++i) falling->update(0.01f);
    EXPECT_NEAR(falling->_particles.x[0], 0, 0.01);
    EXPECT_NEAR(falling->_particles.y[0], 15, 0.1) << "20 t - 5 t²";

    Probe* circling = put();
    circling->setEmitterMode(Emitter::kRadius);
    circling->setStartRadius(10);
    circling->setEndRadius(30);
    circling->setRotatePerSecond(45);
    circling->setLife(4);
    circling->stop();
    circling->addParticles(1);
    // Two of its four seconds: the radius is half way from 10 to 30, so 20, and 45 degrees a
    // second make 90.
    for (int i = 0; i < 200; ++i) circling->update(0.01f);
    EXPECT_NEAR(circling->_particles.x[0], 0, 0.01);
    EXPECT_NEAR(circling->_particles.y[0], -20, 0.1) << "a quarter round, half way to the end";
}

TEST_F(EmitterTest, cutsItsQuadsLikeTheFrame) {
    Probe* emitter = put();
    emitter->setStartSize(40);
    emitter->stop();
    emitter->addParticles(1);
    const auto corners = [&] {
        emitter->updateWithNoTime();
        const Quad& q = emitter->_quads[0];
        return std::vector<float>{q.bottomLeft.position.x, q.bottomLeft.position.y, q.topRight.position.x,
                                  q.topRight.position.y};
    };
    EXPECT_THAT(corners(), ElementsAre(0, 0, 0, 0)) << "nothing to show yet";
    Texture* sheet = pictures::whiteTexture(200, 100);
    emitter->setTexture(sheet);
    // The quad is a square of the start size, although the sheet is twice as wide as it is high.
    EXPECT_THAT(corners(), ElementsAre(-20, -20, 20, 20));
    // The size of 40 stands for the untrimmed 100, a factor of 0.4. The piece of 50 becomes 20
    // wide and its offset of 25 becomes 10, so it reaches from 0 to 20.
    emitter->setTextureWithRect(sheet, {0, 0, 50, 50}, false, {25, 0}, {100, 100});
    EXPECT_THAT(corners(), ElementsAre(0, -10, 20, 10)) << "the right half's middle is left of a trimmed frame";

    // 20 wide and 60 high, stored lying on its side.
    emitter->setTextureWithRect(sheet, {100, 50, 20, 40}, true, {}, {20, 40});
    // Lying down, the rect covers 40 across and 20 along the sheet's height: 100/200 to 140/200,
    // and 50/100 to 70/100.
    EXPECT_EQ(emitter->_frame.bottomLeft, Vec2(0.5f, 0.5f));
    EXPECT_EQ(emitter->_frame.topRight, Vec2(0.7f, 0.7f));

    emitter->setTotalParticles(200);
    EXPECT_EQ(emitter->_frame.bottomLeft, Vec2(0.5f, 0.5f)) << "more room isn't another picture";
}

TEST_F(EmitterTest, mixesItsColours) {
    struct Case {
        const char* what;
        bool premultiplied;
        float alpha;
        int opacity;
        Color4 seen;
    };
    // 0.5 × 255 is 127.5, cut to 127. A premultiplied colour carries the alpha in all four
    // channels, while a straight one leaves red, green and blue at 255. The opacity of 128 then
    // fades a premultiplied colour in all channels too.
    for (const Case& c : {Case{"premultiplied", true, 0.5f, 255, {127, 127, 127, 127}},
                          Case{"straight", false, 0.5f, 255, {255, 255, 255, 127}},
                          Case{"faded", true, 1, 128, {128, 128, 128, 128}}}) {
        SCOPED_TRACE(c.what);
        Probe* emitter = put();
        emitter->setTexture(pictures::whiteTexture(2, 2, c.premultiplied));
        emitter->setStartColor({1, 1, 1, c.alpha});
        emitter->setEndColor({1, 1, 1, c.alpha});
        emitter->setOpacity(uint8_t(c.opacity));
        emitter->addParticles(1);
        emitter->updateWithNoTime();
        EXPECT_EQ(emitter->_quads[0].topLeft.color, c.seen);
        // The blending has to follow the texture's kind, or the alpha would count twice or not at
        // all.
        EXPECT_EQ(emitter->getBlendFunc(), c.premultiplied ? BlendFunc::premultiplied() : BlendFunc::straight());
    }
}

TEST_F(EmitterTest, fadesByItsColoursWhereTheSwitchIsOn) {
    EngineConfig::setParticleOpacity(true);
    Probe* emitter = put();
    emitter->setStartColor({1, 0.5f, 0, 1});
    emitter->setOpacity(51);
    EXPECT_TRUE(emitter->isBlendAdditive());
    // 51/255 is 0.2. Red, green and blue shrink by it and the alpha stays 1, as additive blending
    // fades by darker colours.
    EXPECT_EQ(emitter->getStartColor(), ColorF(0.2f, 0.1f, 0, 1));
    emitter->setOpacity(255);
    EXPECT_EQ(emitter->getBlendFunc(), BlendFunc::premultiplied());
    // The first colours come back in full, so fading must not overwrite them for good.
    EXPECT_EQ(emitter->getStartColor(), ColorF(1, 0.5f, 0, 1));
}

TEST_F(EmitterTest, startsAgainWhenItIsShown) {
    for (const bool resets : {false, true}) {
        EngineConfig::setParticleVisibleReset(resets);
        Probe* emitter = put();
        runner.run(0.5f);
        emitter->setVisible(false);
        // Hiding ends the emission only where the switch is on.
        EXPECT_EQ(emitter->isActive(), !resets);
        EXPECT_GT(emitter->getParticleCount(), 0) << "those that live finish their lives";
        emitter->setVisible(true);
        EXPECT_TRUE(emitter->isActive());
        EXPECT_EQ(emitter->getParticleCount() == 0, resets) << "none from before is drawn";
        // At 8 a second, one step is too short for a new particle, so a count of 0 shows that the
        // old ones are really gone.
        runner.step();
        EXPECT_EQ(emitter->getParticleCount() == 0, resets);
        // This way of hiding leaves the emission alone, whatever the switch says.
        emitter->setVisibleOnly(false);
        EXPECT_TRUE(emitter->isActive());
    }
}

TEST_F(EmitterTest, saysGoodbyeByTheNameItWasAskedFor) {
    folder.write("boom.plist", plist::write(Dict{{"maxParticles", 5}}));
    std::vector<std::string> goodbyes;
    const auto note = [&](const char* who) {
        // The text pointer is copied because the parameter ends with this call; the list belongs
        // to the test and outlives both callbacks' use.
        return [&, who](const std::string& name, Emitter* emitter) {
            EXPECT_TRUE(emitter->isOnStage());
            goodbyes.push_back(who + name);
        };
    };
    QuadEmitter *fromFile = QuadEmitter::create("boom.plist"), *plain = put();
    // The result tells whether a callback was already there; the later one takes its place.
    EXPECT_FALSE(fromFile->setCbOnExit(note("first ")));
    EXPECT_TRUE(fromFile->setCbOnExit(note("second ")));
    // This emitter was made without a file, and its callback stays silent when it leaves.
    plain->setCbOnExit(note("plain "));
    scene->add(fromFile);
    fromFile->leave();
    plain->leave();
    EXPECT_THAT(goodbyes, ElementsAre("second boom.plist"));
}

TEST_F(EmitterTest, goesWithItsLastParticle) {
    Probe* emitter = put();
    emitter->setAutoRemoveOnFinish(true);
    emitter->setDuration(0.3f);
    // At 8 a second the last particle within 0.3 comes at about 0.25 and lives 1 second. The
    // emitter is therefore still there at 1.1 and gone by 1.6.
    runner.run(1.1f);
    EXPECT_EQ(emitter->getParent(), scene);
    runner.run(0.5f);
    // The scene is asked here, as the emitter may no longer exist.
    EXPECT_TRUE(scene->getChildren().empty());
}

TEST_F(EmitterTest, keepsItsRateWithMoreRoomWhereTheSwitchIsOn) {
    for (const bool keeps : {false, true}) {
        EngineConfig::setSceneParticleUseEmitrate(keeps);
        Probe* emitter = put(50);
        runner.run(0.5f);
        emitter->setTotalParticles(80);
        // With the switch off, the rate is worked out anew as room over life, 80 / 1.
        EXPECT_EQ(emitter->getEmissionRate(), keeps ? 8 : 80);
        // About four are alive at this point, so the smaller room has to bind those already thrown
        // out as well.
        emitter->setTotalParticles(2);
        runner.run(0.5f);
        EXPECT_LE(emitter->getParticleCount(), 2);
    }
}

TEST_F(EmitterTest, fetchesItsFrameAgainFromRebuiltSheets) {
    const auto frameOf = [&](const char* sheet) {
        // Both sheets hold a frame called "spark". The plist name in the metadata tells them
        // apart, and the texture shows which of them was taken.
        const Dict frames{{"frames", Dict{{"spark", Dict{{"frame", "{{0,0},{4,4}}"}, {"sourceSize", "{4,4}"}}}}},
                          {"metadata", Dict{{"format", 2}, {"plist", sheet}}}};
        Texture* texture = pictures::whiteTexture(8, 8);
        spriteFrames().addFrames(frames, texture);
        return texture;
    };
    Texture *own = frameOf("own.plist"), *given = frameOf("given.plist");
    Probe* emitter = put();
    emitter->setParticlyKeyInfo(false, "spark", {"own.plist"});
    emitter->resetTextureByKeyInfo({"given.plist"});
    EXPECT_EQ(emitter->getTexture(), nullptr) << "switched off";
    emitter->setParticlyKeyInfo(true, "spark", {"own.plist"});
    emitter->resetTextureByKeyInfo({"given.plist"});
    EXPECT_EQ(emitter->getTexture(), given);
    // The sheets passed in are searched first; the emitter's own list is what remains when they
    // don't have the frame.
    emitter->resetTextureByKeyInfo({"unknown.plist"});
    EXPECT_EQ(emitter->getTexture(), own);
    spriteFrames().removeSheet("own.plist");
    emitter->resetTextureByKeyInfo({"unknown.plist"});
    EXPECT_EQ(emitter->getTexture(), own) << "found nowhere: nothing changes";
}

TEST_F(EmitterTest, drawsIntoABatch) {
    Texture* texture = pictures::whiteTexture(4, 4);
    EmitterBatch* batch = EmitterBatch::create(texture, 20);
    scene->add(batch);
    Probe* emitter = Probe::create(5);
    emitter->setLife(1);
    emitter->setStartSize(10);
    emitter->setTexture(texture);
    // Room for 5 from index 10 on gives the emitter quads 10 to 14 of the batch's 20. Three
    // particles fill 10 to 12, and quad 9 must stay untouched.
    emitter->setAtlasIndex(10);
    emitter->setBatchNode(batch);
    emitter->setPosition(50, 0);
    batch->add(emitter);

    emitter->addParticles(3);
    emitter->updateWithNoTime();
    const Quad* quads = batch->getQuads();
    // In a batch the quad already contains the emitter's position, unlike the quads an emitter
    // keeps for itself.
    EXPECT_EQ(emitter->middle(quads[12]), Vec2(50, 0));
    EXPECT_EQ(quads[9].topLeft.position, quads[9].bottomRight.position);
    // Longer than the life of 1, so all three die in this step and their quads have to shrink to
    // points.
    emitter->update(2);
    EXPECT_EQ(quads[12].topLeft.position, quads[12].bottomRight.position) << "the dead don't stay in the batch";

    // Away from the batch, the emitter has to fill quads of its own again.
    emitter->setBatchNode(nullptr);
    emitter->addParticles(1);
    emitter->updateWithNoTime();
    EXPECT_NE(emitter->_quads[0].topLeft.position, emitter->_quads[0].bottomRight.position);
}
