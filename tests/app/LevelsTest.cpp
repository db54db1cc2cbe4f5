/*
 * Opens levels over a bare scene that stands for the map, without the rest of the game. The tests
 * check that a running level keeps others out until it is gone, that the tune of a mini game's
 * level follows loss, restart and the music switch, and that an unreadable story level leads back
 * to the map. showMap() has to come first, since the levels are opened over the scene it creates.
 */
#include "game/app/levels/Levels.h"
#include "engine/app/Stage.h"
#include "engine/audio/Audio.h"
#include "game/app/delegates/Match3GameDelegateImpl.h"
#include "game/app/delegates/Merge6GameDelegateImpl.h"
#include "game/app/delegates/MiniGame2DelegateImpl.h"
#include "game/app/delegates/MiniGameDelegateImpl.h"
#include "game/merge6/Classes/merge6/board/merge6Board.h"
#include "game/merge6/Classes/merge6/config/SceneNames.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"
#include "game/merge6/Classes/merge6/scene/merge6Main.h"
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
    // Starts a fresh run, prepares the scenes and puts an empty one on the stage. The step lets
    // the stage take it over before a level is opened.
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
    // Pairs a way of opening with the kind that running() must then report.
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
        // The list includes the level that is already open, so a second request for the same one
        // is refused as well.
        for (const Case& second : cases) EXPECT_EQ(second.open(), Opening::busy);
        EXPECT_EQ(levels().running(), first.kind);

        // However it goes away.
        stage().pop();
        // Popping the scene and emptying the map cover both a level with a scene of its own and
        // one placed in the map. The loop need not know which it has.
        map->clear();
        runner->run(0.1f);
        EXPECT_FALSE(levels().isBusy());
    }

    // A match-3 game reports its start and exit through its delegate, and between the two it keeps
    // other levels out.
    Match3GameDelegateImpl::getInstance()->m3GameOnStart();
    EXPECT_EQ(levels().openHomeLevel(), Opening::busy);
    Match3GameDelegateImpl::getInstance()->m3GameOnExit();
    EXPECT_EQ(levels().openHomeLevel(), Opening::done);
}

TEST_F(LevelsTest, aMiniGamesLevelHasItsTuneInEachAttempt) {
    // Plays a repeated sound as the level's tune, so that its starts and stops can be counted.
    struct : Merge6GameDelegateImpl {
        void mergeGameOnStart() override { audio().play("MergeRemoveRes_移动音效.mp3", true); }
    } host;
    const auto countSounds = [] {
        int playing = 0;
        // Asks for the ids from 0 to 99, which is enough for the few sounds of this test.
        for (int id = 0; id < 100; ++id) playing += audio().isPlaying(id);
        return playing;
    };
    showMap();
    merge6::Merge6GameSystem::getInstance()->setMerge6GameDelegate(&host);
    auto* shell = MiniGameDelegateImpl::getInstance();
    // The second tap must be refused. A second level would bring its own sounds and raise the
    // count above two.
    for (int taps = 0; taps < 2; ++taps) shell->playMiniGameLevel(0, "", 1, map, {});
    runner->run(0.5f);
    EXPECT_EQ(countSounds(), 2) << "the tune, and what the level plays as it opens";

    auto* level = static_cast<merge6Main*>(getMainLayerPointer());
    // Losing silences the level. The restart below must bring back the tune alone, without a
    // second copy of it.
    level->gameRelive(false, merge6Board::kShelvesFull);
    EXPECT_EQ(countSounds(), 0);
    level->onNotifyDevelopment({.notifyName = std::string(merge6::notify::kRestart)});
    EXPECT_EQ(countSounds(), 1);
    shell->setMusicEnabled(false);
    EXPECT_EQ(countSounds(), 0);
}

TEST_F(LevelsTest, aStoryWhoseLevelCannotBeReadLetsThePlayerGoHome) {
    const ChangedAssets changed(ASSETS);
    changed.cut("总控.zyream");
    // The changed assets have to be named before showMap(), whose start() sets up the run that
    // reads them.
    assets = changed.path();
    showMap();
    auto* stories = ministory2::MiniGame2System::getInstance();
    stories->setMiniGame2Delegate(MiniGame2DelegateImpl::getInstance());
    Scene* scene = Scene::create();
    stage().push(scene);
    stories->startEntryMiniStory(scene);
    // Seven seconds in large steps, time enough for the story to give up and leave.
    for (int i = 0; i < 70; ++i) runner->step(0.1f);
    EXPECT_EQ(stage().scene(), map);
    // The story was not told, so it must not count as finished.
    EXPECT_FALSE(stories->isMiniStoryAllFinished());
}

}   // namespace
