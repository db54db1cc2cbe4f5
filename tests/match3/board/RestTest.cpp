// While the player thinks, the board costs next to nothing.

#include "tests/match3/DrawnBoard.h"
#include "tests/support/Allocations.h"

#include <gtest/gtest.h>

namespace {

TEST(Match3Rest, aBoardThatShowsItsHintAsksForNoMemory) {
    DrawnBoard drawn(engine::StartOptions{.assets = ASSETS, .paintWhenAsked = true, .seed = 1});
    drawn.start("R R G R B- / Y B Y P| @ / G^ O* # P! O~");
    drawn.openInput();
    // All at once: the engine has had more under way than a resting board ever has.
    DrawnBoard::board().eachCell([](const CtlGrid& cell) { cell.getCandy()->playMoveLight(); });
    drawn.runner.run(15);   // the hint has come, and every loop has gone round
    EXPECT_EQ(allocationsIn([&] { drawn.runner.run(15); }), 0);
}

}   // namespace
