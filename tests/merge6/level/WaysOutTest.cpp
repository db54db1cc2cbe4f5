/*
 * Leaves levels by their various exits and opens them with scene files that are cut or changed,
 * and checks that the player always lands on a usable scene with the right number of stars. Tests
 * with changed files make a ChangedAssets, alter it and pass it to relaunchWith() before they open
 * anything. A level that can't open must leave no scene, child node or busy flag behind.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConditionGameResume.h"
#include "game/merge6/Classes/merge6/scene/MergeGameWinLayer.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"
#include "game/zyr_utils/CorvaneAd/CorvaneGameOverIconAdLayer.h"
#include "tests/merge6/level/Player.h"
#include "tests/support/ChangedAssets.h"
#include "tests/zyream/SceneFile.h"

using namespace engine;
using testing::ElementsAre;
namespace notify = merge6::notify;

namespace {

// Levels whose scene files behave otherwise than ours, or are missing.
struct WaysOut : Player {
    // The path is set before kill(), so that the game that follows reads the changed files. The
    // ChangedAssets object has to stay alive while they are in use.
    void relaunchWith(const ChangedAssets& changed) {
        assets = changed.path();
        kill();
    }
};

TEST_F(WaysOut, ofAMiniGamesLevelLeadBackIntoTheMiniGame) {
    Scene* miniGame = Scene::create();
    stage().push(miniGame);
    for (const auto way : {notify::kQuit, notify::kQuitMiniGame}) {
        SCOPED_TRACE(way);
        // The function is for a win, and both ways out used here are not one, so a call to it
        // fails the test.
        ASSERT_TRUE(game().createAdMerge6Game(miniGame, 1001, [] { ADD_FAILURE() << "it was left, not won"; }));
        runner->run(0.5f);
        tell(level(), way);
        runner->run(0.1f);
        EXPECT_EQ(stage().scene(), miniGame);
        EXPECT_TRUE(miniGame->getChildren().empty());
        EXPECT_FALSE(game().isBusy());
    }
}

TEST_F(WaysOut, aRestartFromThePausePanelWorksInTheFirstSecond) {
    merge6Main* paused = openHomeLevel();
    tell(paused, notify::kPause);
    // Sent right after the pause, with no frame in between. The clock must run again in the same
    // level: 2.1 seconds later it shows 2, the tenth being there as slack.
    tell(paused, notify::kRestart);
    runner->run(2.1f);
    EXPECT_EQ(paused->getM6Board()->getLevelIngameTime(), 2);
}

TEST_F(WaysOut, theClockRestsBehindAHouseAd) {
    const merge6Board* board = openHomeLevel()->getM6Board();
    ad::AdConditionGameResume::shared()->nativeAdShowing = true;
    runner->run(2);
    EXPECT_EQ(board->getLevelIngameTime(), 0);
}

TEST_F(WaysOut, theStarIsPaidWithoutEndScriptOrPanel) {
    // One round lacks the win panel, the other the level's own function for a win. The star must
    // be paid in both.
    for (const bool hasScript : {false, true}) {
        const ChangedAssets changed(ASSETS);
        if (hasScript)
            changed.cut(merge6::scene::kWin);
        else
            ASSERT_TRUE(changed.garble(merge6::scene::kLevel, merge6::function::kWon));
        relaunchWith(changed);
        const int before = getPropNum(merge6::kStars);
        openHomeLevel()->gameOver(true, merge6Board::kWon, true);
        runner->run(1.2f);
        // Without a panel the player is back on the map by now; without the function the stage
        // still shows something else.
        EXPECT_EQ(stage().scene() == map, hasScript);
        kill();
        // Counted after kill(), so the star must have been saved and not just held in memory.
        EXPECT_EQ(getPropNum(merge6::kStars), before + 1);
    }
}

TEST_F(WaysOut, aLevelThatCannotBeReadDoesNotOpen) {
    const ChangedAssets changed(ASSETS);
    changed.cut(merge6::scene::kLevel);
    relaunchWith(changed);
    EXPECT_FALSE(game().startMerge6Game());
    EXPECT_FALSE(game().createAdMerge6Game(map, 1001, {}));
    EXPECT_FALSE(game().createMerge6GameForIntro1(map, 1, "wall.png"));
    EXPECT_FALSE(game().playRecordedGame(""));
    // Gives anything that was put off to a later frame the time to show up before the stage is
    // checked.
    runner->run(0.1f);
    EXPECT_EQ(stage().countScenes(), 1);
    EXPECT_TRUE(map->getChildren().empty());
    EXPECT_FALSE(game().isBusy() || merge6::isReplay());
}

TEST_F(WaysOut, theWinPanelMayShowOtherGames) {
    SceneFile panel("MergeGameWinLayer");
    // The panel is built with nothing but this node under its member name. The check below finds
    // it only if the loader makes a node of the right class.
    panel.member(panel.add(panel.root(), "CorvaneGameOverIconAdLayer"), "nd_corvaneAd");
    const ChangedAssets changed(ASSETS);
    changed.put(merge6::scene::kWin, panel.bytes());
    relaunchWith(changed);
    EXPECT_TRUE(MergeGameWinLayer::Layer()->getMember<zyrutils::CorvaneGameOverIconAdLayer>("nd_corvaneAd"));
}

}   // namespace
