/*
 * Sets up boards drawn as text, with blanks between pieces and slashes between rows, and checks
 * what special pieces do to them. Most tests swap or hit a piece and compare the board that
 * remains with a picture or a map of hits. Two others stop the clock midway, to see how fast a
 * line advances and whether an effect that is removed frees its cells. The last one plays nothing
 * and only asks findXTarget where it would aim.
 */
#include "game/match3/Classes/effects/x/XTargets.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "tests/match3/DrawnBoard.h"

#include <gtest/gtest.h>

#include <set>

namespace {

// Nine by seven fires, which tell whether they were hit, round one or two pieces at (3, 3) and (4, 3).
std::string amongFires(const std::string& left, const std::string& middle) {
    // The cell (4, 3) is the centre, with four columns and three rows on each side, so a shape up
    // to that reach isn't cut off.
    std::string drawing;
    for (int row = 0; row < 7; ++row) {
        for (int column = 0; column < 9; ++column)
            drawing += (row == 3 && column == 4 ? middle : row == 3 && column == 3 ? left : "29:3") + " ";
        drawing += "/";
    }
    return drawing;
}

// x: a fire that was hit, or no fire.
std::string hits() {
    // Whatever isn't an unhurt fire counts as x, so the cells of the swapped pieces are marked
    // too.
    std::string map;
    for (int row = 0; row < 7; ++row) {
        for (int column = 0; column < 9; ++column)
            map += DrawnBoard::wordAt({float(column), float(row)}) == "29:3" ? '.' : 'x';
        map += row < 6 ? " " : "";
    }
    return map;
}

}   // namespace

TEST(Effects, hitTheirShapes) {
    struct Case {
        const char *left, *middle, *shape;   // without a left one the middle one is hit, else that is swiped onto it
    };
    // A bomb reaches two steps, counted across plus down, and two bombs reach three: the middle
    // row goes from 5 to 7 cells. For two lines, the extra marks in column 3 lie above and below
    // the cell that the left piece came from.
    const Case cases[] = {
        {nullptr, "R-", "......... ......... ......... xxxxxxxxx ......... ......... ........."},
        {nullptr, "R|", "....x.... ....x.... ....x.... ....x.... ....x.... ....x.... ....x...."},
        {nullptr, "R*", "......... ....x.... ...xxx... ..xxxxx.. ...xxx... ....x.... ........."},
        {"R-", "G-", "....x.... ....x.... ...xx.... xxxxxxxxx ...xx.... ....x.... ....x...."},
        {"R*", "G-", "......... ......... xxxxxxxxx xxxxxxxxx xxxxxxxxx ......... ........."},
        {"R|", "G*", "...xxx... ...xxx... ...xxx... ...xxx... ...xxx... ...xxx... ...xxx..."},
        {"R*", "G*", "....x.... ...xxx... ..xxxxx.. .xxxxxxx. ..xxxxx.. ...xxx... ....x...."},
        {"@", "@", "xxxxxxxxx xxxxxxxxx xxxxxxxxx xxxxxxxxx xxxxxxxxx xxxxxxxxx xxxxxxxxx"},
    };
    // The shapes must be the same with and without artwork, so the outcome may not hang on the
    // animations.
    for (const DrawnBoard::Art art : {DrawnBoard::Art::none, DrawnBoard::Art::samples}) {
        DrawnBoard board(art);
        for (const Case& c : cases) {
            SCOPED_TRACE(std::string(c.left ? c.left : "") + c.middle);
            board.start(amongFires(c.left ? c.left : "29:3", c.middle));
            ASSERT_TRUE(c.left ? board.swap({3, 3}, {4, 3}) : board.hit({4, 3}));
            EXPECT_EQ(hits(), c.shape);
        }
    }
}

TEST(Effects, clearWhatTheyReach) {
    struct Case {
        const char *what, *before, *after;   // the first two are swapped
    };
    // A dot is a cell that was emptied, while _ stays as drawn. In the first case the row reaches
    // B| in column 3, whose own line then takes the Y below. With "@ R*" the R in column 5 turns
    // into a bomb and takes columns 6 and 7, but B in column 8 is three steps away and stays.
    const Case cases[] = {
        {"a line sets off what it meets", "R- G- _ B| / _ _ _ Y", ". . _ . / _ _ _ ."},
        {"a rainbow takes all of its partner's colour", "@ R G R R24 B", ". . G . . B"},
        {"and what is beside them, but of a locked one only the lock", "@ R _ R 7 R!", ". . _ . . R"},
        {"a rainbow makes bombs of them", "@ R* _ _ _ R G Y B", ". . _ _ _ . . . B"},
        {"or X", "@ R^ _ R _ 26 26 G", ". . _ . _ . . G"},
        {"an X takes a striped candy along", "R^ G- _ / _ _ _ / B 26 Y", ". . _ / _ _ _ / . . ."},
        {"or a bomb", "R* G^ _ _ _ 26 B Y P", ". . _ _ _ . . . P"},
        {"two X become three", "R^ G^ _ 26 26 26 B", ". . _ . . . B"},
        {"and vanish where there is nothing to hit", "R^ G^ _ 11:1", ". . _ 11:1"},
        {"as does one with a bomb", "R^ G* _ 11:1", ". . _ 11:1"},
        {"two rainbows spare only a third", "@ @ R @ 17:2 G!", ". . . @ 17:1 G"},
    };
    DrawnBoard board(DrawnBoard::Art::samples);
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        board.start(c.before);
        ASSERT_TRUE(board.swap({0, 0}, {1, 0}));
        EXPECT_EQ(board.picture(), c.after);
    }
}

TEST(Effects, carryHoneyAlong) {
    DrawnBoard board("G R-~ B 10:3 Y / P P _ _ _");
    board.hit({1, 0});
    // The honey of the piece that is hit spreads to both neighbours, but neither 10:3 nor the Y
    // behind it gets any.
    const auto honey = cells::where([](const CtlGrid& cell) { return cell.getTile()->honeyFinish(); });
    EXPECT_EQ(honey, (std::vector<LogicPos>{{0, 0}, {1, 0}, {2, 0}}));
}

TEST(Effects, ofALineTakeATwelfthOfASecondForEachCell) {
    DrawnBoard board("R- G B Y P");
    board.board().beat({0, 0}, kBeatByMatch, false);
    // Cells fall at 0, 1 and 2 twelfths, the fourth only at 3. Stopping half a step between keeps
    // the check clear of rounding.
    board.runner.run(2.5f / 12);
    EXPECT_EQ(board.picture(), ". . . Y P");
}

TEST(Effects, giveTheirCellsBackWhenTheyAreTakenAway) {
    DrawnBoard board("@ R G R");
    // The move is started on the view, since the test must step in before the board has come to
    // rest.
    board.view().playTouchMoveNormal({0, 0}, {1, 0}, false);
    board.runner.run(0.2f);
    // Makes sure that the effect holds the cell by now, or clearing the layer would prove nothing.
    ASSERT_EQ(board.board().getState({3, 0}), kGridBeaten);
    M3GVar::_lyGame->getLyEfx()->clear();
    EXPECT_TRUE(board.settle());
}

TEST(X, aimsWhereItHelpsMost) {
    struct Case {
        const char *what, *drawing;
        WIN_CANDY goal;
        // Rows count nine cells even when the drawing is narrower, so 18 is the first cell of the
        // third row.
        std::set<int> targets;   // cell indices
    };
    // The search starts at (0, 0), and what lies there matters: with honey on it the target is B,
    // which has none, and without honey it is the blocker in column 3. The starting cell can
    // itself be the target, as in "candies last".
    const Case cases[] = {
        {"a goal before all else", "R G 26 G G*", WIN_CANDY(kGoalFirstColor + 2), {1, 3}},
        {"blockers and locks before specials", "R G* 26 B! 7", kGoalLock, {2, 3}},
        {"specials before candies, but no rainbow", "R G* @ B-", kGoalX, {1, 3}},
        {"candies last", "R 7 G24 11 29:1", kGoalLock, {0}},
        {"nothing", "@ 11 .", kGoalLock, {}},
        {"paper that a hit can reach", "R G= .= @= .!=", kGoalPaper, {1, 4}},
        {"what a filbert stands on, and closed crates", "11 9:1 9:2 / 11 R G / B R G", kGoalFilbert, {1, 18}},
        {"pearls that can be had", "16 16:1 16:3", kGoalClam, {0, 2}},
        {"gems", "17:2 18:2 18", kGoalIce, {0, 1}},
        {"sealed chests", "25:2 25:5", kGoalChest, {1}},
        {"turkeys, also hidden ones", "20:1 20:10", kGoalTurkey, {1}},
        {"fires that burn", "29 29:1", kGoalFire, {1}},
        {"a pot of honey", "R~ G 8:1", kGoalHoney, {2}},
        {"from honey to where there is none", "R~ G~ B 26~", kGoalHoney, {2}},
        {"but not without honey to bring", "R G~ B 26~", kGoalHoney, {3}},
    };
    DrawnBoard board;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        board.start(c.drawing, [&](s_level_cfg& level) { level.goals = {{c.goal, 5}}; });
        std::set<int> targets;
        // The choice among equal targets varies, so it is drawn many times. If two are equally
        // likely, 40 draws miss one with a chance of 2 in 2^40. Without a target the set stays
        // empty.
        for (int i = 0; i < 40; ++i)
            if (const auto target = findXTarget({0, 0})) targets.insert(m3::indexOf(*target));
        EXPECT_EQ(targets, c.targets);
    }
}
