/*
 * Checks shelves that are shut by glass, a lock or a countdown, and what opens them: clears, a
 * key, new dealing, time or a video. The tests ask through isClosed, which really tries a move and
 * so changes the board when the shelf is open. The later rows and moves in a test have to reckon
 * with that.
 */
#include "engine/files/Files.h"
#include "game/merge6/Classes/merge6/scene/TarnixLoader.h"
#include "tests/merge6/board/DrawnLevel.h"
#include "tests/support/TempFolder.h"
#include "tests/zyream/SceneFile.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class ShelfFeaturesTest : public DrawnLevelTest {
protected:
    bool isClosed(int shelf) {   // it neither gives nor takes
        // Tries to take the shelf's first piece to slot 1.3. The answer means something only if
        // that piece exists and the first shelf has room; on an open shelf the piece stays moved.
        const std::string before = rows();
        play(std::to_string(shelf) + ".1>1.3");
        return rows() == before;
    }
};

TEST_F(ShelfFeaturesTest, glassBreaksAfterThreeClears) {
    start({{"ab."}, {"xyz", shelfType::kOrdinary, merge6::kContainerFeatureGlass}, {"a.a/b.b/c.c"}, {"c.d"}});
    EXPECT_TRUE(isClosed(2));
    play("1.1>3.2 1.2>3.2");
    EXPECT_TRUE(isClosed(2));
    // The third clear. The isClosed call after it moves the x to 1.3, which is why the rows below
    // read "..x .yz".
    play("4.1>3.2");
    EXPECT_FALSE(isClosed(2));
    EXPECT_EQ(rows(), "..x .yz ... ..d");
}

TEST_F(ShelfFeaturesTest, aClearedKeyOpensOneLock) {
    start({{"ab."},
           {"xyz", shelfType::kOrdinary, merge6::kContainerFeatureLocked},
           {"xyz", shelfType::kOrdinary, merge6::kContainerFeatureLocked},
           {"a*.a"}});
    play("1.1>4.2");
    EXPECT_TRUE(isClosed(1));   // no touches while the key flies
    runner.run(0.5f);
    EXPECT_FALSE(isClosed(2));
    EXPECT_TRUE(isClosed(3));
}

TEST_F(ShelfFeaturesTest, aLockWithoutAKeyOpensWhenGoodsAreDealtAgain) {
    start({{"ab."}, {"abc", shelfType::kOrdinary, merge6::kContainerFeatureLocked}, {"ab."}, {"cc*."}});
    // draw leaves these two alone. The drawing has three types and 4 x 3 = 12 front slots.
    dealer().levelMaxTilesType = 3;
    dealer().levelEveryStackMaxSlot = 12;
    EXPECT_TRUE(board->findContainer(2)->getContainerByFeature(merge6::kContainerFeatureLocked));
    board->useItemRefreshLevelData();
    // Three groups are too few to choose a key from.
    EXPECT_FALSE(board->findContainer(2)->getContainerByFeature(merge6::kContainerFeatureLocked));
}

TEST_F(ShelfFeaturesTest, countdownShelvesOpenAndClose) {
    const DrawnShelf countdown{"xyz", shelfType::kOrdinary, merge6::kContainerFeatureCountDown};
    start({{"ab."}, countdown, countdown, countdown, {"c../ddd"}}, 130);
    // Half of them and one more begin open, also in a recorded level.
    EXPECT_FALSE(board->findContainer(2)->isClosed() || board->findContainer(3)->isClosed());
    EXPECT_TRUE(isClosed(4));
    runner.run(30.5f);
    EXPECT_FALSE(isClosed(4));
    // Puts the x back that isClosed just took, so the next call again has a piece to move and a
    // free slot for it.
    play("1.3>4.1");
    runner.run(30);
    EXPECT_TRUE(isClosed(4));
    // About 72.5 of the 130 seconds are over, which leaves less than 60.
    runner.run(12);   // the last minute begins
    EXPECT_FALSE(isClosed(4));
}

TEST_F(ShelfFeaturesTest, aWatchedVideoOpensAShelfOnce) {
    const TempFolder folder;
    engine::files().addSearchPath(folder.path());
    // The lids are loaded by these names, and tapLid needs them as children of the shelf; without
    // them it would tap nothing.
    for (const char* lid : {"锁盒子.zyream", "玻璃消除.zyream"}) folder.write(lid, SceneFile("TarnixLoader").bytes());
    start({{"a*b."},
           {"xyz", shelfType::kOrdinary, merge6::kContainerFeatureLocked},
           {"xyz", shelfType::kOrdinary, merge6::kContainerFeatureGlass}});
    const auto tapLid = [this](int shelf, int tag) {
        for (const auto& child : board->findContainer(shelf)->getChildren())
            if (auto* lid = dynamic_cast<TarnixLoader*>(child.get())) return lid->clickCallback(lid, tag);
    };
    const merge6Tile* key = board->findContainer(1)->getTilePointerByIndex(0);
    EXPECT_TRUE(key->getIsContainerKey());
    level->hasVideo = false;
    tapLid(2, 104);
    EXPECT_EQ(level->told.back(), "道具没有广告");
    level->hasVideo = true;
    tapLid(2, 104);
    EXPECT_TRUE(isClosed(2));
    level->reward();
    // A second reward for the same video must change nothing.
    level->reward();
    EXPECT_FALSE(key->getIsContainerKey());   // no lock is left for it
    EXPECT_FALSE(isClosed(2));
    tapLid(2, 104);
    EXPECT_EQ(level->videos, 1);   // an open shelf wants none

    tapLid(3, 103);
    board->leave();   // the player leaves while the video runs
    // The fixture's reference and the level's plain pointer both go, so the reward below arrives
    // with no board held here. The test passes if that call returns quietly.
    board = nullptr;
    level->board = nullptr;
    runner.step();
    level->reward();
}

}   // namespace
