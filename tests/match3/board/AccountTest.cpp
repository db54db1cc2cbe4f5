/*
 * Plays small drawn boards until they are won or lost, and books wins, losses, lives and sounds
 * directly, each against worked numbers. Board tests start a touch or add score and then let
 * frames run; player tests need only a Match3World as host. What the player keeps is checked again
 * after its singleton is ended, so these tests also cover saving.
 */
#include "engine/base/Single.h"
#include "engine/files/Settings.h"
#include "engine/time/Clock.h"
#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/account/CtlGameLose.h"
#include "game/match3/Classes/account/CtlGameScore.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/match3/Classes/player/CtlLifeCD.h"
#include "game/match3/Classes/player/PlayerData.h"
#include "game/match3/Classes/tables/Resources.h"
#include "tests/match3/DrawnBoard.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

PlayerData& player() {
    return *PlayerData::getInstance();
}

// The next player() has to build itself from what was saved, so a value that outlives this call
// was stored and not merely held in memory.
void restartPlayer() {
    engine::Single<PlayerData>::end();
}

// Each level is drawn with 50 moves. At 100 the host's -3 gives 47, but 101 has 49: there the host
// no longer counts and one move is taken off instead, two from 1601, three from 3200, four from
// 6400.
TEST(Match3Account, movesDependOnTheLevelAndTheHost) {
    DrawnBoard drawn;
    drawn.extraMoves = -3;
    for (const auto& [level, moves] :
         {std::pair{100, 47}, {101, 49}, {1600, 49}, {1601, 48}, {3199, 48}, {3200, 47}, {6399, 47}, {6400, 46}}) {
        drawn.start("R", [id = level](s_level_cfg& drawing) { drawing.id = id; });
        EXPECT_EQ(CtlMoveLimit::getInstance()->getMoveLimit(), moves) << level;
    }
}

TEST(Match3Account, theLastGoalWinsEvenOnTheLastMove) {
    DrawnBoard drawn("R= R= G R", [](s_level_cfg& level) {
        level.moveLimit = 1;
        level.goals = {{kGoalFirstColor, 2}, {kGoalPaper, 2}};
    });
    CtlWinCondition& goals = *CtlWinCondition::getInstance();
    // This makes R R R with paper under two of them. Three reds meet a goal of two, so the count
    // has to stop at 0.
    drawn.view().playTouchMoveNormal({3, 0}, {2, 0}, false);
    ASSERT_TRUE(drawn.runUntil([&] { return goals.isPopGameWinLy(); }));
    EXPECT_THAT(goals.getConditionNumArray(), ElementsAre(0, 0));
    EXPECT_FALSE(CtlGameLose::getInstance()->isPopGameLose());
    EXPECT_THAT(player().getLast10MoveRates(), ElementsAre(0));
}

TEST(Match3Account, aStuckCellDoesNotKeepTheEndAway) {
    DrawnBoard drawn("R G / . _ / _ .", [](s_level_cfg& level) { level.moveLimit = 0; });
    // The cell is put in this state with no swap to end it, so the board doesn't come to rest. The
    // loss must come regardless, between 2.9 and 3.9 seconds.
    drawn.board().setState({1, 0}, kGridSwapping);
    drawn.runner.run(2.9f);
    EXPECT_FALSE(CtlGameLose::getInstance()->isLost());
    EXPECT_TRUE(drawn.runUntil([] { return CtlGameLose::getInstance()->isLost(); }, 1));
}

TEST(Match3Account, theLastMoveIsNotLostWhileItsRainbowStillSendsBeams) {
    std::string drawing = "@ R";
    for (int row = 0; row < 4; ++row) drawing += " / R G R G R G R G R / G R G R G R G R G";
    DrawnBoard drawn(drawing, [](s_level_cfg& level) {
        level.moveLimit = 1;
        // Each of the four row pairs holds 5 + 4 = 9 reds. With the one beside the rainbow that
        // makes 37, so the goal needs every beam.
        level.goals = {{kGoalFirstColor, 37}};
    });
    drawn.view().playTouchMoveNormal({0, 0}, {1, 0}, false);
    EXPECT_TRUE(drawn.runUntil([] { return CtlWinCondition::getInstance()->isGameWin(); }, 10));
    EXPECT_FALSE(CtlGameLose::getInstance()->isLost());
}

TEST(Match3Account, theScoreAnnouncesEachStarOnce) {
    DrawnBoard drawn("R");
    std::vector<int> stars;
    engine::events().listen(m3::event::kStarReach, [&](int star) { stars.push_back(star); });
    CtlGameScore& score = *CtlGameScore::getInstance();
    // One short of the first target, yet getStar gives 1 already; only the event tells that a star
    // was reached.
    score.addScore(999);
    drawn.runner.run(1);
    EXPECT_EQ(score.getStar(), 1);
    EXPECT_THAT(stars, ElementsAre());
    score.addScore(1'000'000);
    drawn.runner.run(1);
    EXPECT_EQ(score.getStar(), 3);
    EXPECT_THAT(stars, ElementsAre(1, 2, 3));
}

TEST(Match3Player, easyWinsLowerTheDropRateAndLossesRaiseIt) {
    const Match3World world;
    // Three wins leave the rate at 3. Then it is multiplied by 0.85 twice, by 0.75 four times and
    // by 0.5 at the tenth win.
    for (const float expected : {3.f, 3.f, 3.f, 2.55f, 2.17f, 1.63f, 1.22f, 0.91f, 0.69f, 0.34f}) {
        player().updateLast10MoveRates(0.6f);
        EXPECT_NEAR(player().getDropRate(), expected, 0.01);
    }
    restartPlayer();
    // Goes on from the saved 0.34, times 1.5 for each of two losses; the third puts it back to 3.
    for (const float expected : {0.51f, 0.77f, 3.f}) {
        player().updateLast10MoveRates(0);
        EXPECT_NEAR(player().getDropRate(), expected, 0.01);
    }
    EXPECT_EQ(player().getLast10MoveRates().size(), 10u);
}

TEST(Match3Player, onlyTheNewestLevelBringsAStar) {
    Match3World world;
    world.maxLevel = 9999;
    player().bookWin(12);
    EXPECT_EQ(world.stars, 0);
    player().bookWin(9999);
    player().updateMaxLevel(1);
    EXPECT_EQ(std::pair(world.maxLevel, world.stars), std::pair(10000, 1));

    restartPlayer();
    EXPECT_TRUE(player().getLevelMes(12)->complete);
    EXPECT_EQ(engine::settings().getText("STORAGE_KEY_GAME_LEVEL12"),
              R"({"complete":true,"failCounter":0,"id":12,"open":true,"score":0,"star":1})");
    EXPECT_FALSE(player().getLevelMes(10001)->open);
}

TEST(Match3Player, aLostLifeStartsOneCountdown) {
    Match3World world;
    player().addLife(10);
    EXPECT_EQ(player().getLife(), 5);
    player().reduceLife(1);
    engine::clock().advance(9.5);
    // Seven from four stops at 0, and the countdown of 15 minutes keeps running: 9.5 seconds in,
    // it shows 14:50 and not 15:00.
    player().reduceLife(7);
    restartPlayer();
    EXPECT_EQ(player().getLife(), 0);
    EXPECT_EQ(CtlLifeCD::getInstance()->getCDStr(), "14:50");
    engine::clock().advance(3600);
    EXPECT_EQ(CtlLifeCD::getInstance()->getCDStr(), "00:00");
}

TEST(Match3Sound, everyListedEventExistsAndIsNotRepeatedAtOnce) {
    Match3World world(Match3World::Art::samples);
    CtlAudioMgr& audio = *CtlAudioMgr::getInstance();
    audio.preloadAduioBank();
    for (const M3ResourceGroup* group : {&M3_CORE, &M3_ALL, &M3_WIN, &M3_FAIL}) {
        for (const std::string& event : group->sounds) {
            EXPECT_TRUE(audio.playEffect(event).ok) << event;
            // Still too soon for a repeat. The same step again below gives an event that another
            // group lists too 0.12 seconds in all.
            engine::clock().advance(0.06);
            EXPECT_FALSE(audio.playEffect(event).ok);
            engine::clock().advance(0.06);
        }
    }
    audio.setSFXEnable(false);
    EXPECT_FALSE(audio.playEffect(M3_CORE.sounds[0]).ok);
}

}   // namespace
