/*
 * Runs particle systems in a scene without graphics and moves the time on by hand. The fixture
 * puts a scene on stage, and put() adds endless emitters to it. The tests then look at the shared
 * list of systems, the common thinning factor, hiding, the exit callback, timeline actions and
 * loading from a scene file. The factor is static, so a test that changes it has to set it back.
 */
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/files/Files.h"
#include "engine/nodes/Scene.h"
#include "game/particles/plist/QPLCCParticleSystemQuad.h"
#include "game/zyream/loaders/NodeLoaderLibrary.h"
#include "game/zyream/reader/ZYRReader.h"
#include "game/zyream/timeline/ClassicTweens.h"
#include "tests/support/TempFolder.h"
#include "tests/zyream/SceneFile.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

class SceneParticlesTest : public ::testing::Test {
protected:
    SceneParticlesTest() {
        files().addSearchPath(folder.path());
        stage().run(scene);
        runner.step();
    }
    QPLCCParticleSystemQuad* put(int room = 100) {
        auto* system = QPLCCParticleSystemQuad::createWithTotalParticles(room);
        system->setDuration(Emitter::kEndless);
        system->setLife(1);
        // At 50 a second and one second of life about 50 live at once, well below the default room
        // of 100.
        system->setEmissionRate(50);
        scene->add(system);
        return system;
    }

    TempFolder folder;
    Runner runner{{.graphics = false, .seed = 3}};
    Scene* scene = Scene::create();
};

}   // namespace

TEST_F(SceneParticlesTest, areKnownAndThinnedOutTogetherWhileOnStage) {
    QPLCCParticleSystemQuad *first = put(), *second = put();
    const auto onStage = [] {
        const auto& all = QPLCCParticleSystem::getAllQPLCCParticleSystems();
        return std::vector<Node*>(all.begin(), all.end());
    };
    EXPECT_THAT(onStage(), ::testing::ElementsAre(first, second));

    // A factor of 0.1 leaves room for 10 of 100; half a second at 50 a second would otherwise give
    // about 25.
    QPLCCParticleSystem::setTotalParticleCountFactor(0.1f);
    runner.run(0.5f);
    EXPECT_EQ(first->getParticleCount(), 10);
    EXPECT_EQ(second->getParticleCount(), 10);
    // Left at 0.1, the factor would also thin out the systems of later tests.
    QPLCCParticleSystem::setTotalParticleCountFactor(1);
    runner.run(0.5f);
    EXPECT_GT(first->getParticleCount(), 10);

    first->leave();
    EXPECT_THAT(onStage(), ::testing::ElementsAre(second));
}

TEST_F(SceneParticlesTest, stopWhenHiddenAndStartFromEmptyWhenShown) {
    QPLCCParticleSystemQuad* system = put();
    runner.run(0.5f);
    system->setVisible(false);
    EXPECT_FALSE(system->isActive());
    EXPECT_GT(system->getParticleCount(), 0) << "those that live finish their lives";
    system->setVisible(true);
    // A single frame brings at most one new particle at this rate, so a higher count would mean
    // that old ones were kept.
    runner.step();
    EXPECT_TRUE(system->isActive());
    EXPECT_LE(system->getParticleCount(), 1);
    system->setVisibleOnly(false);
    EXPECT_TRUE(system->isActive());
}

TEST_F(SceneParticlesTest, sayGoodbyeByTheNameTheyWereAskedFor) {
    folder.write("effects/boom.plist", plist::write(Dict{{"maxParticles", 5}}));
    auto* system = QPLCCParticleSystemQuad::create("effects/boom.plist");
    ASSERT_TRUE(system);
    std::string told;
    system->setCbOnExit([&](const std::string& name, QPLCCParticleSystem* gone) {
        told = name;
        EXPECT_EQ(gone, system);
    });
    scene->add(system);
    system->leave();
    EXPECT_EQ(told, "effects/boom.plist");
}

TEST_F(SceneParticlesTest, changeWithClassicTimelines) {
    QPLCCParticleSystemQuad* system = put();
    system->run(ClassicParticleSpeedTo::create(0.5f, {100, 10}));
    system->run(ClassicGravityTo::create(0.5f, {0, -50}));
    // Runs a little longer than the half second of the actions, so that they have reached their
    // exact end values.
    runner.run(0.6f);
    EXPECT_EQ(system->getSpeed(), 100);
    EXPECT_EQ(system->getSpeedVar(), 10);
    EXPECT_EQ(system->getGravity(), Vec2(0, -50));
}

TEST_F(SceneParticlesTest, comeFromSceneFiles) {
    // Has to come before the reading: it makes the class name used in the file known to the
    // loaders.
    QPLCCParticleSystemQuad::addToSceneFiles();
    SceneFile file;
    auto& node = file.add(file.root(), "QPLParticleSystem");
    file.set(node, "totalParticles", zyream::PropertyKind::Integer).set_intvalue(30);
    file.set(node, "emissionRate", zyream::PropertyKind::Float).set_floatvalue(12);
    const std::string bytes = file.bytes();

    const auto reader =
        RefPtr<zyream::ZYRReader>::adopt(new zyream::ZYRReader(zyream::NodeLoaderLibrary::getInstance()));
    const Node* root =
        reader->readNodeGraphFromData(std::make_shared<Bytes>(bytes.begin(), bytes.end()), nullptr, {100, 100});
    ASSERT_TRUE(root);
    const auto* system = dynamic_cast<QPLCCParticleSystemQuad*>(root->getChildren().front());
    ASSERT_TRUE(system);
    EXPECT_EQ(system->getTotalParticles(), 30);
    EXPECT_EQ(system->getEmissionRate(), 12);
}
