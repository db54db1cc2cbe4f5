/*
 * Plays levels to their end and checks which calls the level gets and how often. A board reports a
 * win, a chance to go on or a loss to NotingLevel, and reliveGameStart then either carries the
 * game on or has no effect once it is over for good. The tests cover empty boards, full shelves,
 * the clock, goals and moves taken back.
 */
#include "game/merge6/Classes/merge6/state/LevelState.h"
#include "tests/merge6/board/DrawnLevel.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class EndTest : public DrawnLevelTest {};

TEST_F(EndTest, aLevelIsWonWhenNothingIsLeft) {
    start({{"a.."}, {"a.a/b.b"}, {"b.."}});
    play("1.1>2.2");
    EXPECT_THAT(level->told, IsEmpty());
    play("3.1>2.2");
    EXPECT_THAT(level->told, ElementsAre("won 0"));
    board->reliveGameStart(merge6::Relive::addTime);   // a late video doesn't open it again
    // Longer than the 300 seconds of the level, so a clock still running after the win would add a
    // second ending.
    runner.run(400);
    EXPECT_THAT(level->told, ElementsAre("won 0"));
    EXPECT_TRUE(board->isLevelOver());
}

TEST_F(EndTest, fullShelvesLoseTwiceWithAWayBackThenForGood) {
    // Moving the a to 2.3 empties the front of the first shelf, bcd comes forward, and with efa no
    // slot is free. Two such ends can be undone; the third is a loss.
    start({{"a../bcd"}, {"ef."}});
    for (int time = 0; time < 2; ++time) {
        play("1.1>2.3");
        EXPECT_EQ(rows(), "bcd efa");
        EXPECT_EQ(level->told.back(), "relive 1");
        grab(1, 1);
        moveTo(slot(2, 1));
        drop();
        EXPECT_EQ(rows(), "bcd efa");   // no touches any more
        board->reliveGameStart(merge6::Relive::takeMovesBack);
        EXPECT_EQ(rows(), "a.. ef.");
    }
    play("1.1>2.3");
    EXPECT_THAT(level->told, ElementsAre("relive 1", "relive 1", "lost 1"));
    board->reliveGameStart(merge6::Relive::takeMovesBack);
    EXPECT_EQ(rows(), "bcd efa");
}

TEST_F(EndTest, theClockRunsOutOnce) {
    start({{"a.."}, {"a.a"}}, 5);
    runner.run(2.1f);
    EXPECT_EQ(level->clock, "00:03");
    board->setGamePause(true);
    runner.run(10);
    board->setGamePause(false);
    EXPECT_EQ(board->getLevelIngameTime(), 2);

    // The winning piece is in the air when the time is up.
    grab(1, 1);
    moveTo(slot(2, 2));
    // Two of the five seconds are used and the pause didn't count, so the remaining three run out
    // here. The drop that follows comes too late and the a goes back.
    runner.run(4);
    drop();
    EXPECT_THAT(level->told, ElementsAre("relive 2"));
    EXPECT_EQ(rows(), "a.. a.a");

    board->reliveGameStart(merge6::Relive::addTime);
    EXPECT_EQ(board->getRemainingTime(), 60);
    play("1.1>2.2");
    EXPECT_THAT(level->told, ElementsAre("relive 2", "won 0"));
}

TEST_F(EndTest, theLevelMayBeginAnewAtOnce) {
    const std::vector<DrawnShelf> almostWon{{"a.."}, {"a.a"}};
    level->ended = [&] {
        level->ended = nullptr;
        start(almostWon, 2);
    };
    start(almostWon);
    play("1.1>2.2");
    // The win started the level anew from within the last drop, so the rows are as drawn again.
    EXPECT_EQ(rows(), "a.. a.a");
    level->ended = [&] { start(almostWon); };
    runner.run(3);
    EXPECT_THAT(level->told, ElementsAre("won 0", "relive 2"));
    EXPECT_FALSE(board->isLevelOver());
}

TEST_F(EndTest, goalLevelsEndWithTheGoal) {
    level->level = 7;
    merge6::levelState().type = kStoryRound1Level;
    start({{"a.."}, {"a.a/b.b"}, {"b.."}, {"cde"}});
    // Has to follow start, because draw replaces the whole dealer. Type 2 is b, and the shelf cde
    // stays full, so only the goal can win this level.
    dealer().levelCollectGoodsTargetMap = {{2, 1}};   // one clear of b
    dealer().levelCollectGoodsCountMap = {{2, 0}};
    play("1.1>2.2");
    EXPECT_THAT(level->told, IsEmpty());
    play("3.1>2.2");
    EXPECT_THAT(level->told, ElementsAre("won 0"));
    runner.run(1.1f);
    EXPECT_THAT(level->told, ElementsAre("won 0", "进度条增长动画", "进度条收集反馈"));
}

TEST_F(EndTest, stepsAreTakenBackWholly) {
    struct Case {
        const char* what;
        std::vector<DrawnShelf> shelves;
        const char *moves, *rows;
    };
    const Case cases[] = {
        {"a clear", {{"ab."}, {"a.a/cde"}, {"f.."}}, "1.1>2.2", "ab. a.a f.."},
        {"the last three moves", {{"abc"}, {"d.."}, {"e.."}}, "1.1>2.2 1.2>3.2 2.2>2.3 1.3>3.3", ".bc da. e.."},
        {"within one shelf", {{"ab."}, {"c.."}}, "1.1>1.3", "ab. c.."},
        {"from a conveyor",
         {{"a..|b..|c..|d..|e..", shelfType::kConveyorLeft}, {"f.."}},
         "3.1>7.2",
         "a.. b.. c.. d.. e.. f.."},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        start(c.shelves);
        play(c.moves);
        // Without this check, moves that did nothing would pass as moves taken back. Of the four
        // moves in the second case three are undone, and the first one stays.
        EXPECT_NE(rows(), c.rows);
        board->reliveGameStart(merge6::Relive::takeMovesBack);
        EXPECT_EQ(rows(), c.rows);
        board->reliveGameStart(merge6::Relive::takeMovesBack);   // nothing is left to take back
        EXPECT_EQ(rows(), c.rows);
    }
}

}   // namespace
