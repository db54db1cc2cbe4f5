#include "game/app/levels/Levels.h"
#include "engine/app/Stage.h"
#include "game/app/delegates/Match3GameDelegateImpl.h"
#include "game/app/delegates/MiniGame2DelegateImpl.h"
#include "game/minigames/MiniGame2System.h"
#include "game/start/Start.h"
#include "tests/app/AppTest.h"
#include "tests/support/ChangedAssets.h"

using namespace engine;
using Kind = Levels::Kind;
using Opening = Levels::Opening;

namespace {

class LevelsTest : public AppTest {
protected:
    void showMap() {
        start();
        start::scenes();
        stage().run(map = Scene::create());
        runner->step();
    }
    static Levels& levels() { return *Levels::getInstance(); }

    Scene* map = nullptr;   // the stage's
};

TEST_F(LevelsTest, opensOneAtATimeWhoeverAsks) {
    struct Case {
        Kind kind;
        std::function<Opening()> open;
    };
    const Case cases[] = {
        {Kind::home, [] { return levels().openHomeLevel(); }},
        {Kind::storyRound1, [] { return levels().openStoryLevel({.kind = ministory2::StoryCfg::kRound1}); }},
        {Kind::storyRound2, [] { return levels().openStoryLevel({.kind = ministory2::StoryCfg::kRound2}); }},
        {Kind::miniGame, [this] { return levels().openMiniGameLevel(1001, map, {}); }},
        {Kind::replay, [] { return levels().showReplay(""); }},
    };
    showMap();
    for (const Case& first : cases) {
        SCOPED_TRACE(int(first.kind));
        ASSERT_EQ(first.open(), Opening::done);
        runner->run(0.2f);
        for (const Case& second : cases) EXPECT_EQ(second.open(), Opening::busy);
        EXPECT_EQ(levels().running(), first.kind);

        // However it goes away.
        stage().pop();
        map->clear();
        runner->run(0.1f);
        EXPECT_FALSE(levels().isBusy());
    }

    Match3GameDelegateImpl::getInstance()->m3GameOnStart();
    EXPECT_EQ(levels().openHomeLevel(), Opening::busy);
    Match3GameDelegateImpl::getInstance()->m3GameOnExit();
    EXPECT_EQ(levels().openHomeLevel(), Opening::done);
}

TEST_F(LevelsTest, aStoryWhoseLevelCannotBeReadLetsThePlayerGoHome) {
    const ChangedAssets changed(ASSETS);
    changed.cut("总控.zyream");
    assets = changed.path();
    showMap();
    auto* stories = ministory2::MiniGame2System::getInstance();
    stories->setMiniGame2Delegate(MiniGame2DelegateImpl::getInstance());
    Scene* scene = Scene::create();
    stage().push(scene);
    stories->startEntryMiniStory(scene);
    for (int i = 0; i < 70; ++i) runner->step(0.1f);
    EXPECT_EQ(stage().scene(), map);
    EXPECT_FALSE(stories->isMiniStoryAllFinished());
}

}   // namespace
