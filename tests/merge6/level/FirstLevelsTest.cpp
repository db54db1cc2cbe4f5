// The first levels are as easy as they are meant to be: a patient player wins nearly all of them at the first try.

#include "game/merge6/Classes/merge6/board/BoardTools.h"
#include "game/merge6/Classes/merge6/state/PlayRecords.h"
#include "host/sorting/Sorter.h"
#include "tests/merge6/level/Player.h"

#include <iterator>
#include <string>
#include <utility>

using namespace engine;
using board::dealer;

namespace {

struct FirstLevels : Player {
    // In few frames, unless there is a conveyor: that moves by frames, not by seconds.
    void pass(float seconds) {
        const auto isConveyor = [](const merge6::ShelfPlace& shelf) { return shelfType::isConveyor(shelf.type); };
        if (std::ranges::any_of(dealer().getSlotPosType(), isConveyor)) return runner->run(seconds);
        for (int i = 0; i < 2; ++i) runner->step(seconds / 2);
    }

    // A drag takes as long as the robot's.
    sorting::Hand hand() {
        const auto drag = [this](Vec2 from, Vec2 to) {
            runner->touchDown(0, from);
            runner->step();
            runner->touchMove(0, to);
            pass(0.5f);
            runner->touchUp(0, to);
            runner->step();
        };
        return {drag, [this](float seconds) { pass(seconds); }};
    }

    // How many drags won it at the first try; 0: lost.
    int play(int number) {
        merge6::PlayRecords().saveLevelFinishRecord();   // else all tries together would make a slow player
        settings().setInt(merge6::kHomeLevelKey, number);
        settings().setBool("merge6_haveShowRatedStarLayer_savekey", true);   // else a question lies over level 10
        openHomeLevel();
        int drags = 0;
        try {
            drags = sorting::sort(hand());
        } catch (const robot::Robot::Failure&) {
        }
        leave();
        return drags;
    }

    void leave() {
        game().setBusy(false);
        stage().pop();
        runner->step();
    }
};

TEST_F(FirstLevels, areWon) {
    constexpr int kTries = 8, kSurelyWon = 4;
    constexpr int kSlowDrag = 10;    // seconds for somebody who takes their time …
    constexpr int kSameForAll = 5;   // … and gets more of them only behind this level
    constexpr int kDrags[] = {4, 6, 12, 27, 41, 34, 38, 49, 47, 50, 54};   // about so many are meant to win a level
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
        if (number <= kSameForAll) {
            EXPECT_GE(dealer().getLevelOverTime(), kSlowDrag * drags / kTries);
        }
    }
}

TEST_F(FirstLevels, areTheSameWhateverWasPlayedBefore) {
    const auto deal = [this](int number) {
        settings().setInt(merge6::kHomeLevelKey, number);
        openHomeLevel();
        leave();
        return std::pair(dealer().levelMaxTilesType, dealer().getLevelOverTime());
    };
    const auto first = deal(1);
    ASSERT_TRUE(game().createAdMerge6Game(map, 1001, {}));
    runner->run(0.5f);
    game().onAdMerge6GameQuit();
    map->clear();
    EXPECT_EQ(deal(1), first) << "behind a mini-game";
    EXPECT_NE(deal(8), first);
    EXPECT_EQ(deal(1), first) << "behind a harder level";
}

// Behind these they repeat. With each drag a person needs some seconds to look.
TEST_F(FirstLevels, ofEveryKindAreWonInGoodTime) {
    constexpr int kSecondsForDrag = 5;
    for (int number = 12; number <= 35; ++number) {
        SCOPED_TRACE("level " + std::to_string(number));
        int drags = play(number);
        if (!drags) drags = play(number);
        EXPECT_GT(drags, 0);
        EXPECT_GE(dealer().getLevelOverTime(), drags * kSecondsForDrag);
    }
}

}   // namespace
