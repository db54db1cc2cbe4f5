// The first levels are as easy as they are meant to be: a patient player wins nearly all of them at the first try.

#include "host/sorting/Sorter.h"
#include "tests/merge6/level/Player.h"

#include <iterator>
#include <string>

using namespace engine;

namespace {

struct FirstLevels : Player {
    // A drag takes as long as the robot's, in fewer frames.
    sorting::Hand hand() {
        const auto drag = [this](Vec2 from, Vec2 to) {
            runner->touchDown(0, from);
            runner->step(0.1f);
            runner->touchMove(0, to);
            runner->step(0.4f);
            runner->touchUp(0, to);
            runner->step();
        };
        return {drag, [this](float seconds) {
                    for (int i = 0; i < 4; ++i) runner->step(seconds / 4);
                }};
    }

    // How many drags won it at the first try; 0: lost.
    int play(int number) {
        settings().setInt(merge6::kHomeLevelKey, number);
        openHomeLevel();
        int drags = 0;
        try {
            drags = sorting::sort(hand());
        } catch (const robot::Robot::Failure&) {
        }
        game().setBusy(false);
        stage().pop();
        runner->step();
        return drags;
    }
};

TEST_F(FirstLevels, areWon) {
    constexpr int kTries = 8, kSurelyWon = 4;
    constexpr int kDrags[] = {4, 6, 12, 27, 41, 34, 38, 49, 47, 50, 54};   // about so many are meant to win a level
    settings().setBool("merge6_haveShowRatedStarLayer_savekey", true);     // else a question lies over level 10
    for (int number = 1; number <= int(std::size(kDrags)); ++number) {
        SCOPED_TRACE("level " + std::to_string(number));
        int lost = 0, drags = 0;
        for (int i = 0; i < kTries; ++i) {
            const int needed = play(number);
            drags += needed;
            lost += needed == 0;
        }
        EXPECT_LE(lost, number <= kSurelyWon ? 0 : 1);
        EXPECT_NEAR(drags / float(kTries), kDrags[number - 1], 0.25f * kDrags[number - 1]);
    }
}

}   // namespace
