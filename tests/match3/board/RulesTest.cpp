/*
 * Plays small drawn boards and compares what is left with a second drawing. A test lays a board
 * out with start, lets it run with swap, settle or runUntil, and reads it back with picture, where
 * a dot is an empty cell and an underscore a hole. The pieces, the move count, the hint and the
 * verdict on the level live in shared objects, so a test may use one DrawnBoard for many cases as
 * long as each case begins with a new start. Most of the swap and fall boards have no supply, so a
 * cleared cell stays empty unless a piece from the board falls into it.
 */
#include "game/match3/Classes/account/CtlGameLose.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/rules/CtlCandyIdel.h"
#include "game/match3/Classes/rules/CtlCandyReroll.h"
#include "game/match3/Classes/rules/CtlSpawnRate.h"
#include "game/match3/Classes/rules/MatchGroups.h"
#include "tests/match3/DrawnBoard.h"

#include <gmock/gmock.h>

namespace {

using testing::UnorderedElementsAreArray;

// Counts the moves spent, not those left, so the checks don't depend on the level's limit.
int usedMoves() {
    return CtlMoveLimit::getInstance()->getUseMoveLimit();
}

// Marks the cells whose piece may take part in a match and searches the whole board at once.
// Nothing is cleared, so the board can be asked at rest without changing it.
bool hasMatch() {
    CtlGridMap::CellSet all;
    DrawnBoard::board().eachCell([&](const CtlGrid& cell) { all[m3::indexOf(cell.getLogicPos())] = cell.canMerge(); });
    return !MatchGroup::find(all).empty();
}

// A piece can have the right letter in the picture and still stand askew or half faded. This
// compares its own position with that of its cell and makes sure that no movement or effect has
// left a trace on it.
void expectAllInPlace() {
    DrawnBoard::board().eachCell([](const CtlGrid& cell) {
        const GameCandy* candy = cell.getCandy();
        // Holes and cleared cells have no piece to look at.
        if (!candy) return;
        EXPECT_EQ(candy->getLogicPos(), cell.getLogicPos());
        EXPECT_EQ(candy->getPosition(), DrawnBoard::board().getGridPosition(cell.getLogicPos()));
        EXPECT_TRUE(candy->isVisible() && candy->getOpacity() == 255 && candy->getScale() == 1);
    });
}

TEST(Match3Rules, aSwapMakesWhatItsShapeSays) {
    struct Case {
        const char *what, *before;
        LogicPos from, to;
        const char* after;
    };
    DrawnBoard drawn;
    for (const Case& c : {
             // The new piece appears in the cell that the swap filled. In the fourth case the red
             // comes down to {2, 1}, four reds match and R| stands there. The green has gone up to
             // {2, 0}, can't fall straight onto R|, and slides aslant to {1, 1}. Where shapes
             // compete, the case tells which one wins.
             Case{"three in a row", "R R G R", {3, 0}, {2, 0}, ". . . G"},
             Case{"three in a column", "R / R / G / R", {0, 3}, {0, 2}, ". / . / . / G"},
             Case{"four across clear a column", "_ _ R _ / R R G R", {2, 0}, {2, 1}, "_ _ . _ / . G R| ."},
             Case{"four down clear a row", "R _ / R _ / G R / R _", {1, 2}, {0, 2}, ". _ / . _ / . G / R- _"},
             Case{"five make the rainbow", "_ _ R _ _ / R R G R R", {2, 0}, {2, 1}, "_ _ . _ _ / . G @ . ."},
             Case{"a square flies", "R R _ / R G R", {2, 1}, {1, 1}, ". . _ / . R^ G"},
             Case{"a corner bursts", "_ R _ _ / _ R _ _ / R G R R", {0, 2}, {1, 2}, "_ . _ _ / _ . _ _ / G R* . ."},
             Case{"so does a T", "_ R _ / _ R _ / R G R / _ R _", {1, 3}, {1, 2}, "_ . _ / _ . _ / . R* . / _ G _"},
             Case{"five win over a T",
                  "_ _ R _ _ / _ _ R _ _ / R R G R R / _ _ R _ _",
                  {2, 3},
                  {2, 2},
                  "_ _ . _ _ / _ _ . _ _ / . . @ . . / _ _ G _ _"},
             Case{"four win over a square",
                  "_ _ R _ / R R G R / _ R R _",
                  {2, 0},
                  {2, 1},
                  "_ _ . _ / . . . . / _ G R| _"},
             Case{"both pieces match", "R R G _ _ / _ _ R G G", {2, 0}, {2, 1}, ". . . _ _ / _ _ . . ."},
             Case{"a locked piece matches, and loses its lock", "R! R G R", {3, 0}, {2, 0}, "R . . G"},
             Case{"a special in a match goes off", "R- R G R B", {3, 0}, {2, 0}, ". . . . ."},
         }) {
        SCOPED_TRACE(c.what);
        drawn.start(c.before);
        drawn.runner.step();
        ASSERT_TRUE(drawn.swap(c.from, c.to));
        EXPECT_EQ(drawn.picture(), c.after);
        // One swap costs one move, no matter how many groups it clears or what it sets off.
        EXPECT_EQ(usedMoves(), 1);
        expectAllInPlace();
    }
}

TEST(Match3Rules, aSwapWithoutMatchGoesBackAndCostsNothing) {
    DrawnBoard drawn("R G B", {}, DrawnBoard::Art::samples);
    // The swap is carried out and then undone, so it still returns true; that it had no effect is
    // shown by the picture and the move count.
    ASSERT_TRUE(drawn.swap({0, 0}, {1, 0}));
    EXPECT_EQ(drawn.picture(), "R G B");
    EXPECT_EQ(usedMoves(), 0);
    expectAllInPlace();
}

// The red at {0, 0} is on its way to {0, 1} when the swap puts two reds beside that cell. The
// match must wait for it to land instead of sending the swap back.
TEST(Match3Rules, aSwapWaitsForTheThirdPieceThatStillFalls) {
    DrawnBoard drawn("R _ _ _ / . R G R");
    drawn.runner.step();
    // Makes sure that the red is still falling. Had it landed already, the swap would be an
    // ordinary three in a row and prove nothing.
    ASSERT_EQ(drawn.board().getState({0, 1}), kGridReceiving);
    ASSERT_TRUE(drawn.swap({3, 1}, {2, 1}));
    EXPECT_EQ(drawn.picture(), ". _ _ _ / . . . G");
    EXPECT_EQ(usedMoves(), 1);
}

TEST(Match3Rules, piecesFallWhereTheyCan) {
    struct Case {
        const char *what, *before, *after;
        std::vector<s_portal> portals = {};
    };
    DrawnBoard drawn;
    for (const Case& c : {
             // A portal is written as row and column of its entrance, row and column of its exit,
             // and whether it is seen. {1, 0, 0, 2, true} thus leads from the second row of column
             // 0 up to the first row of column 2.
             Case{"straight down, in their order", "R / G / . / . / B / .", ". / . / . / R / G / B"},
             Case{"not through a hole", "R / _ / .", "R / _ / ."},
             Case{"not through what stands fast", "R / # / .", "R / # / ."},
             Case{"not out of a lock", "R! / .", "R / ."},
             Case{"aslant below a blocker", "R # / G .", ". # / G R"},
             Case{"from the left first", "R # B / G . G", ". # B / G R G"},
             Case{"straight down before aslant", "# B / . .", "# . / . B"},
             Case{"through a portal, upwards", "R _ . / G _ .", ". _ R / . _ G", {{1, 0, 0, 2, true}}},
             Case{"over a gap", "R / G / _ / . / .", ". / . / _ / R / G", {{1, 0, 3, 0, false}}},
             Case{"through an unseen portal in one row", "R _ .", ". _ R", {{0, 0, 0, 2, false}}},
             Case{"not into a cell that a portal feeds",
                  "R _ # / . _ _ / . _ _",
                  ". _ # / R _ _ / . _ _",
                  {{0, 2, 2, 0, true}}},
             Case{"once round, when a portal leads above them", "R / G / . / B", ". / B / R / G", {{3, 0, 0, 0, true}}},
             Case{"then into its exit from beside it", "_ Y / R # / . _", "_ . / Y # / R _", {{2, 0, 1, 0, true}}},
             Case{"out of a circle of portals, which then stays empty",
                  ". . / R .",
                  ". . / . R",
                  {{1, 0, 0, 1, false}, {0, 1, 0, 0, true}}},
         }) {
        // A frame of 0.16 seconds covers nearly ten ordinary ones. Pieces then pass several cells
        // in one step, and must still come to rest in the same places.
        for (const float step : {1 / 60.f, 0.16f}) {
            SCOPED_TRACE(testing::Message() << c.what << ", frames of " << step);
            drawn.start(c.before, [&](s_level_cfg& level) { level.portals = c.portals; });
            // Twenty frames of the chosen length come first, since settle does not take that
            // length; it then waits for whatever is still moving.
            for (int frame = 0; frame < 20; ++frame) drawn.runner.step(step);
            ASSERT_TRUE(drawn.settle());
            EXPECT_EQ(drawn.picture(), c.after);
            expectAllInPlace();
        }
    }
}

// The portal leads from the bottom of column 0 back to its top, so pieces there could go round
// without end. The level must reach its verdict all the same, whether won or lost.
TEST(Match3Rules, aLevelEndsAlthoughAPortalLeadsAboveItsOwnSupply) {
    DrawnBoard drawn;
    for (const bool won : {true, false}) {
        drawn.start("R R G R / Y Y B Y / P P O P", [=](s_level_cfg& level) {
            // The single swap uses up the limit. With the goal of three reds it wins; without that
            // goal it leaves no moves and loses.
            level.moveLimit = 1;
            level.portals = {{2, 0, 0, 0, true}};
            if (won) level.goals = {{kGoalFirstColor, 3}};
        });
        // This only begins the swap, so that runUntil can watch for the verdict while the board is
        // still busy.
        drawn.view().playTouchMoveNormal({3, 0}, {2, 0}, false);
        EXPECT_TRUE(drawn.runUntil([=] {
            return won ? CtlWinCondition::getInstance()->isPopGameWinLy() : CtlGameLose::getInstance()->isLost();
        }));
    }
}

TEST(Match3Rules, aLessonsPiecesDropInFirstAndInOrder) {
    DrawnBoard drawn;
    s_level_cfg level = DrawnBoard::levelOf(".v / . / . / .");
    // The last number is the weight. Orange has all of it and red none, so a red on this board can
    // come only from the lesson's list.
    level.rules[RULE_NAME[0]] = {{kCandyNormal, kColorOrange, 0, 1}, {kCandyNormal, kColorRed, 0, 0}};
    // The list belongs to the cell in row 0, column 0. Its first piece falls to the bottom, so
    // from below the picture has R, then B-, and then the oranges of the ordinary rule.
    CtlLevelData::getInstance()->setLevelData(level, {{0, 0, {{kCandyNormal, kColorRed}, {kCandyHor, kColorBlue}}}});
    drawn.startLoaded();
    ASSERT_TRUE(drawn.settle());
    EXPECT_EQ(drawn.picture(), "O / O / B- / R");
}

// The rule has a weight but a type that doesn't exist. The supply must give nothing, and the board
// must still come to rest with its cells empty.
TEST(Match3Rules, aRuleThatNamesNothingLeavesTheBoardAtRest) {
    DrawnBoard drawn(".v / .", [](s_level_cfg& level) {
        level.rules[RULE_NAME[0]] = {{CANDY_TYPE(60), kNoColor, 0, 1}};
    });
    ASSERT_TRUE(drawn.settle());
    EXPECT_EQ(drawn.picture(), ". / .");
}

TEST(Match3Rules, theFirstBoardHasAMoveAndNoMatch) {
    DrawnBoard drawn;
    // The fill is drawn by lot, so one good board would say little; twenty are tried.
    for (int round = 0; round < 20; ++round) {
        drawn.start("? ? ? ? / ? ? ? ? / ? ? ? ? / ? ? ? ?");
        EXPECT_FALSE(hasMatch()) << drawn.picture();
        EXPECT_TRUE(CtlCandyIdel::getInstance()->checkHaveEffectiveCandyExchange()) << drawn.picture();
    }
    // Two cells with a hole between them can never make a match. The search for a board with a
    // move has to give up and still put an ordinary piece into both cells.
    drawn.start("? _ ?");   // no fill can have a move
    EXPECT_THAT(drawn.picture(), testing::MatchesRegex("[RYGBP] _ [RYGBP]"));
}

TEST(Match3Rules, theMostCommonColourIsFavouredOnlyOnAnEvenBoard) {
    DrawnBoard drawn;
    using Rule = CtlSpawnRate::Rule;
    const CtlSpawnRate& spawner = *CtlSpawnRate::getInstance();
    const std::function<s_drop_candy_mes(const Rule&)> draws[] = {
        [&](const Rule& rule) { return spawner.getSpawnCandyMes(rule, true); },
        [&](const Rule& rule) { return spawner.getSpawnCandyMes2(rule); }};   // three times for a new player, too
    // Both ways of drawing a piece have to show the same shares.
    for (const auto& draw : draws) {
        const auto shareOfRed = [&](const char* drawing) {
            drawn.start(drawing);
            int red = 0;
            // With 2000 draws the share strays by about 0.011, so the margin of 0.04 is more than
            // three times that. A smaller count would need a wider margin.
            for (int i = 0; i < 2000; ++i)
                red += draw({{kCandyNormal, kColorRed, 0, 1}, {kCandyNormal, kColorBlue, 0, 1}}).color == kColorRed;
            return red / 2000.0;
        };
        // One piece of each colour makes an even board: red comes in three of four draws although
        // both rules weigh the same. With two reds below, the shares return to one half.
        EXPECT_NEAR(shareOfRed("R Y G B"), 0.75, 0.04);
        EXPECT_NEAR(shareOfRed("R Y R B"), 0.5, 0.04);
        // When the weights add up to nothing, the draw returns no piece rather than the one rule
        // there is.
        EXPECT_EQ(draw({{kCandyNormal, kColorRed, 0, 0}}).type, kCandyNone);
    }
}

TEST(Match3Rules, theHintIsTheBestSwap) {
    struct Case {
        const char *what, *board;
        int priority;
        LogicPos from, to;
        size_t cells;
    };
    DrawnBoard drawn;
    // In each case from is the piece to be moved and to the cell it goes to. In "a pair before
    // five" the red at {2, 0} could complete five, but the two striped pieces beside each other
    // rank higher, so the hint names these two cells. When nothing can be done, the positions and
    // the list of cells stay empty.
    for (const Case& c : {
             Case{"three", "R R G R", m3::kTipThree, {3, 0}, {2, 0}, 3},
             Case{"the first of equal ones", "R R G R / Y Y B Y", m3::kTipThree, {3, 0}, {2, 0}, 3},
             Case{"a square before three", "Y Y B Y / R R _ _ / R G R _", m3::kTipSquare, {2, 2}, {1, 2}, 4},
             Case{"four", "_ _ R _ / R R G R", m3::kTipFourAcross, {2, 0}, {2, 1}, 4},
             Case{"a corner", "_ R _ _ / _ R _ _ / R G R R", m3::kTipCorner, {0, 2}, {1, 2}, 5},
             Case{"a T", "_ R _ / _ R _ / R G R / _ R _", m3::kTipCross, {1, 3}, {1, 2}, 5},
             Case{"five", "_ _ R _ _ / R R G R R", m3::kTipFive, {2, 0}, {2, 1}, 5},
             Case{"a pair before five", "B- G| R _ _ / R R G R R", m3::kTipTwoStriped, {1, 0}, {0, 0}, 2},
             Case{"a rainbow with the best partner", "R @ G*", m3::kTipRainbowSpecial, {2, 0}, {1, 0}, 2},
             Case{"a rainbow with a horseshoe", "@ R24", m3::kTipOtherPair, {1, 0}, {0, 0}, 0},
             Case{"no piece leaves its lock", "R R G R!", m3::kNoTip, {}, {}, 0},
             Case{"nor does one enter it", "R R G! R", m3::kNoTip, {}, {}, 0},
             Case{"specials that don't touch", "R- G B|", m3::kNoTip, {}, {}, 0},
         }) {
        SCOPED_TRACE(c.what);
        drawn.start(c.board);
        // Asks for the hint at once, without the wait that the next test measures.
        CtlCandyIdel::getInstance()->startTip();
        const s_tip_info& tip = CtlCandyIdel::getInstance()->getTip();
        EXPECT_EQ(std::tuple(tip.priority, tip.from, tip.to, tip.cells.size()),
                  std::tuple(c.priority, c.from, c.to, c.cells));
    }
}

TEST(Match3Rules, theHintComesAfterFiveSecondsAndGoesWithTheNextSwap) {
    DrawnBoard drawn("R R G R / Y B Y Y");
    drawn.openInput();
    const auto shown = [] { return CtlCandyIdel::getInstance()->getTip().priority != m3::kNoTip; };
    // 4.9 seconds and then 0.2 more lie on either side of the five seconds, which leaves room for
    // rounding in the frames.
    drawn.runner.run(4.9f);
    EXPECT_FALSE(shown());
    drawn.runner.run(0.2f);
    EXPECT_TRUE(shown());
    // This swap makes no match and will go back, but the hint has to vanish as soon as it begins;
    // no frame is run before the check.
    drawn.view().playTouchMoveNormal({0, 0}, {0, 1}, false);
    EXPECT_FALSE(shown());
}

TEST(Match3Rules, aReshuffleKeepsEveryPieceAndLeavesAMove) {
    DrawnBoard drawn;
    // Lists the pieces cell by cell, row after row, so a place in the list stands for a cell: on
    // this board of four columns, 7 is column 3 of row 1.
    const auto pieces = [] {
        std::vector<GameCandy*> all;
        DrawnBoard::board().eachCell([&](const CtlGrid& cell) { all.push_back(cell.getCandy()); });
        return all;
    };
    for (int round = 0; round < 10; ++round) {
        drawn.start("R Y G B / G B R Y! / R Y G B / G B # Y");
        const std::vector<GameCandy*> before = pieces();
        // The drawing must have no move of its own, or no reshuffle would begin.
        ASSERT_FALSE(CtlCandyIdel::getInstance()->checkHaveEffectiveCandyExchange());
        drawn.openInput();
        drawn.runner.step();
        EXPECT_FALSE(CtlGameInput::getInstance()->canInput());
        // The pointers are compared, in any order: the same pieces are moved about, none is made
        // anew or taken away.
        EXPECT_THAT(pieces(), UnorderedElementsAreArray(before));
        // Place 7 is the locked Y! and place 14 the #. Neither may change its cell.
        EXPECT_EQ(pieces()[7], before[7]);
        EXPECT_EQ(pieces()[14], before[14]);
        // After one frame the pieces already belong to their new cells, while on the screen they
        // are still travelling; input therefore stays shut until the wait below.
        EXPECT_TRUE(CtlCandyIdel::getInstance()->checkHaveEffectiveCandyExchange());

        ASSERT_TRUE(drawn.runUntil([] { return CtlGameInput::getInstance()->canInput(); }, 2));
        ASSERT_TRUE(drawn.settle());
        EXPECT_FALSE(hasMatch());
        expectAllInPlace();
    }
}

// Three pieces of different colours have no match in any order. The level is lost, and as hasVideo
// is set, it shows that no offer of more moves comes in between.
TEST(Match3Rules, aBoardThatNoReshuffleHelpsIsLostWithoutAnOffer) {
    DrawnBoard drawn("R Y G");
    drawn.hasVideo = true;
    drawn.openInput();
    EXPECT_TRUE(drawn.runUntil([] { return CtlGameLose::getInstance()->isLost(); }, 2));
    EXPECT_FALSE(CtlGameInput::getInstance()->canInput());
}

TEST(Match3Rules, aCoveredPieceThatNoEffectReachesGoesAllTheSame) {
    DrawnBoard drawn("R G");
    // The cell is set to covered by hand, with no effect on its way that would clear it. Settling
    // must clear it anyway, or the board would never come to rest.
    drawn.board().setState({0, 0}, kGridCovered);
    ASSERT_TRUE(drawn.settle());
    EXPECT_EQ(drawn.picture(), ". G");
}

}   // namespace
