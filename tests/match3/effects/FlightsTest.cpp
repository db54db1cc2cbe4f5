#include "game/match3/Classes/flights/ColEfx.h"
#include "game/match3/Classes/flights/FlightPaths.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "tests/match3/DrawnBoard.h"

#include <gtest/gtest.h>

TEST(Flights, ofEveryGoalLandAndLeaveNothingBehind) {
    const std::pair<const char*, WIN_CANDY> cases[] = {
        {"R", kGoalFirstColor}, {"R=", kGoalPaper},        {"R!", kGoalLock},
        {"R|", kGoalStriped},   {"R*", kGoalBomb},         {"R^", kGoalX},
        {"7", kGoalDoughnut},   {"25:3", kGoalChest},      {"16", kGoalClam},
        {"17:1", kGoalIce},     {"20:9", kGoalTurkey},     {"27", kGoalReleaser},
        {"29:1", kGoalFire},    {"15:9 15", kGoalMuncher}, {"31:25", WIN_CANDY(kGoalTypes - 1)}};
    for (const DrawnBoard::Art art : {DrawnBoard::Art::none, DrawnBoard::Art::samples}) {
        DrawnBoard board(art);
        for (const auto& [drawing, goal] : cases) {
            SCOPED_TRACE(drawing);
            board.start(drawing, [&](s_level_cfg& level) { level.goals = {{goal, 2}}; });
            board.board().beat({0, 0}, kBeatByMatch, false);
            EXPECT_TRUE(board.runUntil([] { return ColEfx::getEfxCount() == 1; }, 1));
            EXPECT_TRUE(board.runUntil([] { return ColEfx::getEfxCount() == 0; }, 3));
            board.runner.run(2.5f);
            EXPECT_TRUE(shows::layer(shows::Layer::flights)->getChildren().empty());
        }
    }
}

TEST(Flights, canGoWithoutAPiece) {
    DrawnBoard board(
        ".",
        [](s_level_cfg& level) {
            level.goals = {{kGoalFilbert, 5}, {kGoalBomb, 5}};
        },
        DrawnBoard::Art::samples);
    for (const auto& [index, goal] : {std::pair{0, kGoalFilbert}, {1, kGoalBomb}}) {
        ColEfxFactory::create(goal)->startFlyAnim({0, 0}, {200, 100}, index, goal, 3, kColorRed, kCandyBomb);
        const engine::Node* flights = shows::layer(shows::Layer::flights);
        ASSERT_EQ(flights->getChildren().size(), 1u);
        EXPECT_EQ(flights->getChildren().front()->getPosition(), engine::Vec2(200, 100));
        board.runner.run(1.5f);
        EXPECT_EQ(ColEfx::getEfxCount(), 0);
        EXPECT_TRUE(flights->getChildren().empty());
    }
}

TEST(Flights, fromBeforeAResetDoNotCountAgainstLaterOnes) {
    DrawnBoard board("R G R", [](s_level_cfg& level) { level.goals = {{kGoalFirstColor, 5}}; });
    board.board().beat({0, 0}, kBeatByMatch, false);
    board.runner.run(0.6f);
    ColEfx::resetEfxCount();
    board.board().beat({2, 0}, kBeatByMatch, false);
    board.runner.run(0.9f);
    EXPECT_EQ(ColEfx::getEfxCount(), 1);
    board.runner.run(0.6f);
    EXPECT_EQ(ColEfx::getEfxCount(), 0);
}

TEST(Flights, getFasterTheFartherTheyGo) {
    EXPECT_FLOAT_EQ(kMuncherSpeed.secondsFor(250), 0.41666666f);
    EXPECT_FLOAT_EQ(kMuncherSpeed.secondsFor(500), 0.65384614f);
    EXPECT_FLOAT_EQ(kClamSpeed.secondsFor(1000), 0.9733894f);
}
