#include "engine/app/EngineConfig.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/files/Files.h"
#include "engine/nodes/Scene.h"
#include "engine/time/Random.h"
#include "game/particles/json/QPLParticleSystemQuad.h"
#include "game/particles/json/TextureSheetAnimationModule.h"
#include "tests/support/Pictures.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

#include <functional>

using namespace engine;
using ::testing::ElementsAre;

namespace {

// A system whose particles can be looked at.
class Probe : public QPLParticleSystemQuad {
public:
    static Probe* create(Json::Object changes = {}) {
        Json::Object file = {{"maxParticles", 100},
                             {"particleLifespan", 1},
                             {"duration", -1},
                             {"startParticleSizeWidth", 10},
                             {"finishParticleSizeWidth", -1},
                             {"startParticleSizeHeight", 20},
                             {"finishParticleSizeHeight", -1},
                             {"startColorAlpha", 1},
                             {"rotationEnd", -1}};
        changes.merge(file);
        return make<Probe>(&QPLParticleSystem::initWithJsonString, Json(changes).write());
    }
    using QPLParticleSystemQuad::_more;
    using QPLParticleSystemQuad::_particles;
    using QPLParticleSystemQuad::_quads;
    using QPLParticleSystemQuad::addParticles;

    // One particle, some time later. Nothing else comes.
    Probe* after(float seconds) {
        stop();
        addParticles(1);
        for (int i = 0; i < 8; ++i) update(seconds / 8);
        return this;
    }
};

Json linear(float from, float to) {
    Json::List list;
    for (int i = 0; i <= 100; ++i) list.emplace_back(double(from + (to - from) * float(i) / 100));
    return list;
}

class JsonParticlesTest : public ::testing::Test {
protected:
    JsonParticlesTest() {
        files().addSearchPath(folder.path());
        stage().run(scene);
        runner.step();
    }
    TempFolder folder;
    Runner runner{{.graphics = false, .seed = 7}};
    Scene* scene = Scene::create();
};

}   // namespace

TEST_F(JsonParticlesTest, changeAlongTheirCurves) {
    const Json to80 = linear(0, 80);
    struct Case {
        const char* what;
        Json::Object file;
        std::function<float(const Probe&)> value;
        float wanted;   // after half of the life
    };
    const auto width = [](const Probe& p) { return p._more.width[0]; };
    const auto height = [](const Probe& p) { return p._more.height[0]; };
    const auto rotation = [](const Probe& p) { return p._particles.rotation[0]; };
    for (const Case& c : std::vector<Case>{
             {"the same size", {{"sizeWidthChangeLaw", to80}}, width, 10},
             {"wider", {{"finishParticleSizeWidth", 110}, {"sizeWidthChangeLaw", to80}}, width, 50},
             {"narrower than nothing",
              {{"finishParticleSizeWidth", -50}, {"sizeWidthChangeLaw", Json::List{200}}},
              width,
              0},
             {"a curve that is too short",
              {{"finishParticleSizeWidth", 110}, {"sizeWidthChangeLaw", Json::List{10, 20}}},
              width,
              30},
             {"no curve", {{"finishParticleSizeWidth", 110}}, width, 10},
             {"a locked shape", {{"lockAspectRatio", true}, {"startParticleSizeHeight", 15}}, height, 15},
             {"a locked shape of no width",
              {{"lockAspectRatio", true}, {"startParticleSizeWidth", 0}, {"finishParticleSizeWidth", 50}},
              height,
              0},
             {"less opaque",
              {{"colorAChangeLaw", linear(0, 100)}},
              [](const Probe& p) { return p._particles.a[0]; },
              0.5f},
             {"turned", {{"rotationEnd", 90}, {"spinChangeLaw", linear(0, 100)}}, rotation, 45},
             {"pointing where they fly", {{"rotationIsDir", true}, {"angle", 90}, {"speed", 1}}, rotation, -90},
             {"thrown", {{"speed", 100}}, [](const Probe& p) { return p._particles.x[0]; }, 50},
             {"pushed aside", {{"speedXOffset", Json::List{60}}}, [](const Probe& p) { return p._particles.x[0]; }, 30},
             {"blown by wind",
              {{"maxWindY", 80}, {"windOffset", Json::List{1}}},
              [](const Probe& p) { return p._particles.dirY[0]; },
              40},
             {"winning speed in each update",
              {{"speed", 10}, {"velocityAcc", 5}},
              [](const Probe& p) { return p._particles.dirX[0]; },
              50},
             {"circling",
              {{"emitterMode", 1}, {"startRadius", 20}, {"endRadius", -1}, {"rotatePerSecond", 180}},
              [](const Probe& p) { return p._particles.y[0]; },
              -20},
         }) {
        SCOPED_TRACE(c.what);
        Probe* probe = Probe::create(c.file);
        ASSERT_TRUE(probe);
        EXPECT_NEAR(c.value(*probe->after(0.5f)), c.wanted, 0.01);
    }
}

TEST_F(JsonParticlesTest, emitAsMuchAsTheyMay) {
    struct Case {
        const char* what;
        Json::Object file;
        int live;   // after half a second, and after one and a half
        int later;
    };
    for (const Case& c : std::vector<Case>{
             {"a stream", {}, 42, 85},
             {"a burst", {{"explosiveness_ratio", 0.5}}, 50, 0},
             {"a burst beyond the room", {{"explosiveness_ratio", 7}}, 100, 0},
             {"a short time", {{"duration", 0.25}}, 22, 0},
             {"no room", {{"maxParticles", 0}}, 0, 0},
             {"less than no room", {{"maxParticles", -5}}, 0, 0},
             {"no life", {{"particleLifespan", 0}}, 0, 0},
             {"less than no life", {{"particleLifespan", -1}}, 0, 0},
         }) {
        SCOPED_TRACE(c.what);
        Probe* probe = Probe::create(c.file);
        ASSERT_TRUE(probe);
        for (int i = 0; i < 32; ++i) probe->update(1 / 64.f);
        EXPECT_NEAR(probe->getParticleCount(), c.live, 1);
        for (int i = 0; i < 64; ++i) probe->update(1 / 64.f);
        EXPECT_NEAR(probe->getParticleCount(), c.later, 1);
    }
}

TEST_F(JsonParticlesTest, runThroughTheirFrames) {
    struct Case {
        int rate, frames;
        float seconds;
        int frame;
    };
    for (const Case& c : {Case{-1, 64, 0, 0}, Case{-1, 64, 0.015f, 1}, Case{-1, 64, 0.999f, 63}, Case{0, 64, 0.5f, 0},
                          Case{10, 4, 0.55f, 1}, Case{-10, 4, 0.55f, 3}, Case{2000000000, 4, 0.5f, 0},
                          Case{5, 0, 0.5f, 0}, Case{-1, 0, 0.5f, 0}}) {
        SCOPED_TRACE(testing::Message() << c.rate << " a second, " << c.frames << " frames, " << c.seconds << " s");
        Probe* probe = Probe::create({{"frameRate", c.rate}});
        Texture* texture = pictures::whiteTexture(64, 64);
        for (int i = 0; i < c.frames; ++i) probe->setTexture(texture);
        EXPECT_EQ(probe->getFrameCount(), c.frames);
        probe->stop();
        probe->addParticles(1);
        probe->_more.startFrame[0] = 0;   // else any
        probe->update(c.seconds);
        EXPECT_EQ(probe->_more.frame[0], c.frame);
    }
}

TEST_F(JsonParticlesTest, leaveTrailsWithoutGaps) {
    Probe* probe = Probe::create();
    scene->add(probe);
    probe->stop();
    probe->setPosition(100, 0);
    probe->addParticles(2);
    probe->setPosition(130, 0);
    probe->addParticles(3);
    const float* x = probe->_particles.startX;
    EXPECT_THAT(std::vector<float>(x, x + 5), ElementsAre(100, 100, 130, 120, 110));
}

TEST_F(JsonParticlesTest, loseExactlyTheDead) {
    Probe* probe = Probe::create();
    probe->stop();
    probe->addParticles(6);
    for (const int dead : {0, 3, 5}) probe->_particles.timeToLive[dead] = 0.01f;
    for (int i = 0; i < 6; ++i) probe->_more.z[size_t(i)] = probe->_particles.x[i] = float(i);
    probe->update(0.02f);
    ASSERT_EQ(probe->getParticleCount(), 3);
    EXPECT_THAT(std::vector<float>(probe->_particles.x, probe->_particles.x + 3),
                ::testing::UnorderedElementsAre(1, 2, 4));
    for (int i = 0; i < 3; ++i) EXPECT_EQ(probe->_more.z[size_t(i)], probe->_particles.x[i]) << "all of it moves";
}

TEST_F(JsonParticlesTest, repeatWithTheSameSeed) {
    const auto picture = [] {
        fixRandom(11);
        Probe* probe = Probe::create({{"angleVariance", 180},
                                      {"speed", 100},
                                      {"speedVariance", 50},
                                      {"moduleFlag", 8},
                                      {"noise_frequency", 0.05},
                                      {"noise_octaves", 3},
                                      {"noise_lacunarity", 2},
                                      {"noise_persistence", 0.5},
                                      {"noise_strength", 30}});
        probe->setTexture(pictures::whiteTexture(4, 4));
        for (int i = 0; i < 40; ++i) probe->update(1 / 60.f);
        std::vector<float> places;
        for (int i = 0; i < probe->getParticleCount(); ++i) places.push_back(probe->_quads[i].topLeft.position.x);
        return places;
    };
    const std::vector<float> first = picture();
    EXPECT_GT(first.size(), 40u);
    EXPECT_EQ(picture(), first);
}

TEST_F(JsonParticlesTest, cutSheetsIntoTiles) {
    Texture* texture = pictures::whiteTexture(256, 128);
    struct Case {
        const char* what;
        int columns, start, flip;
        std::vector<Vec2> corners;
    };
    for (const Case& c :
         {Case{"rows from below", 4, 5, 0, {{64, 0}, {128, 0}, {192, 0}}},
          Case{"rows from the top", 4, 5, 1, {{64, 64}, {128, 64}, {192, 64}}}, Case{"no columns", 0, 5, 0, {}}}) {
        SCOPED_TRACE(c.what);
        const Json file = Json::Object{
            {"tileX", c.columns}, {"tileY", 2}, {"startFrame", c.start}, {"frameCount", 3}, {"flipTileY", c.flip}};
        const TextureSheetAnimationModule sheet(file, texture);
        std::vector<Vec2> corners;
        for (int i = 0; i < 3; ++i)
            if (const SpriteFrame* frame = sheet.generateSpriteFrame(i)) corners.push_back(frame->getRect().origin);
        EXPECT_EQ(corners, c.corners);
    }
}

TEST_F(JsonParticlesTest, areReadOnceAndSayGoodbyeEmpty) {
    folder.write("pt_star.json", R"({"maxParticles": 30, "particleLifespan": 100, "positionType": 3, "duration": -1})");
    folder.write("broken.json", R"({"maxParticles": )");
    EXPECT_FALSE(QPLParticleSystemQuad::createWithJsonFile("broken.json"));
    EXPECT_FALSE(QPLParticleSystemQuad::createWithJsonFile("missing.json"));

    EXPECT_TRUE(QPLParticleSystemQuad::createWithJsonFile("pt_star.json"));
    folder.write("pt_star.json", "");
    auto* system = QPLParticleSystemQuad::createWithJsonFile("pt_star.json");
    ASSERT_TRUE(system);
    EXPECT_EQ(system->getPositionType(), Emitter::kFree);
    EXPECT_FLOAT_EQ(system->getEmissionRate(), 0.255f);

    std::string told;
    system->setCbOnExit([&](const std::string& name, QPLParticleSystem* gone) {
        told = name;
        EXPECT_EQ(gone->getParticleCount(), 0);
    });
    scene->add(system);
    runner.run(5);
    EXPECT_GT(system->getParticleCount(), 0);
    system->leave();
    EXPECT_EQ(told, "pt_star.json");
}

TEST_F(JsonParticlesTest, growWithTheirRoom) {
    EngineConfig::setSceneParticleUseEmitrate(true);
    Probe* probe = Probe::create({{"maxParticles", 5}});
    probe->setTexture(pictures::whiteTexture(4, 4));
    probe->setTotalParticles(500);
    probe->addParticles(500);
    probe->update(0.1f);
    EXPECT_EQ(probe->getParticleCount(), 500);
}
