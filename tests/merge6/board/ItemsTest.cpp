/*
 * Checks the items a player can use: what they do to a board, and how their stocks are given,
 * spent and paid for by videos. Some tests call the board directly; the others send notifications
 * to merge6Items, which reacts to a tap first and applies the item when "动画完成" arrives. A stock is
 * charged only if the item worked, so the tests let that second step come twice, too late or not
 * at all.
 */
#include "engine/files/Settings.h"
#include "game/merge6/Classes/merge6/board/merge6Items.h"
#include "tests/merge6/board/DrawnLevel.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class ItemsTest : public DrawnLevelTest {
protected:
    static constexpr const char* kTimeStock = "merge6_haveCountUseItemNumber_2_savekey";

    ItemsTest() {
        engine::settings().setInt("UserDefault_abtest_usergroup_savekey", 13);
        items.emplace(*level);
    }

    void use(const char* tap) {
        items->onNotification(tap, nullptr);
        items->onNotification("动画完成", nullptr);
    }

    // Optional, so that a test can destroy it while a video is still running. It is built on the
    // level, which the base class has made by then and which outlives it.
    std::optional<merge6Items> items;
};

TEST_F(ItemsTest, changeTheBoard) {
    struct Case {
        const char* what;
        std::function<bool(merge6Board&)> use;
        std::vector<DrawnShelf> shelves;
        const char* rows;   // 2.1 s later
    };
    // The hammer takes all three pieces of a group, also from the layer behind: in its first case
    // the third a lies in layer 2. In the next case it lies in layer 3, out of reach, and nothing
    // happens. The wand turns aab, ab. and b.. into one kind, so the first shelf becomes aaa and
    // clears.
    const Case cases[] = {
        {"a shelf",
         [](auto& b) {
             return b.useItemAddTempContainer({100, 900});
         },
         {{"ab."}},
         "ab. .."},
        {"the hammer takes a group and lets layers come forward",
         [](auto& b) { return b.useItemDelOneGroupTiles(); },
         {{"a../bcd"}, {"ab./a.."}},
         "bcd .b."},
        {"the hammer needs a whole group in reach",
         [](auto& b) { return b.useItemDelOneGroupTiles(); },
         {{"ab./c../a.."}, {"ab."}},
         "ab. ab."},
        {"the wand needs six goods",
         [](auto& b) { return b.useItemExchangeTileType(); },
         {{"aab"}, {"ab."}},
         "aab ab."},
        {"the wand makes a kind of six",
         [](auto& b) { return b.useItemExchangeTileType(); },
         {{"aab"}, {"ab."}, {"b../cde"}},
         "... aa. a.."},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        start(c.shelves);
        const std::string before = rows();
        // The item has to report success exactly when the rows are expected to change.
        EXPECT_EQ(c.use(*board), before != c.rows);
        runner.run(2.1f);
        EXPECT_EQ(rows(), c.rows);
    }
}

TEST_F(ItemsTest, theHammerCanWin) {
    start({{"aa."}, {"a.."}}, 1);   // the clock waits for it
    EXPECT_TRUE(board->useItemDelOneGroupTiles());
    EXPECT_FALSE(board->useItemAddLevelOverTime());   // one thing at a time
    runner.run(2.1f);
    EXPECT_THAT(level->told, ElementsAre("won 0"));
}

TEST_F(ItemsTest, theRefreshCanWin) {
    start({{"aa."}, {"a.."}});
    // Each refresh deals the three a anew over six slots until they meet on one shelf and clear.
    // The fixed seed of the runner makes the number of tries repeatable.
    for (int i = 0; i < 20 && rows() != "... ..."; ++i) board->useItemRefreshLevelData();
    EXPECT_THAT(level->told, ElementsAre("won 0"));
}

TEST_F(ItemsTest, newPlayersGetTwoOfEach) {
    start({{"ab."}});
    level->level = 18;
    items->resetItemButton(merge6Items::kAll);
    EXPECT_EQ(level->told.front(), "道具箱子状态 按钮可用=0 按钮解锁=0 道具数=0");
    EXPECT_FALSE(engine::settings().has(kTimeStock));

    level->told.clear();
    level->level = 20;
    // A stored 0 is a stock that was spent; only a missing entry gets the gift of two.
    engine::settings().setInt("merge6_haveCountUseItemNumber_3_savekey", 0);   // used up, not new
    items->resetItemButton(merge6Items::kAll);
    EXPECT_THAT(level->told, ElementsAre("道具箱子状态 按钮可用=1 按钮解锁=1 道具数=2",
                                         "时钟道具状态 按钮可用=1 按钮解锁=1 道具数=2",
                                         "锤子道具状态 按钮可用=0 按钮解锁=1 道具数=0",
                                         "刷新道具状态 按钮可用=1 按钮解锁=1 道具数=2"));
}

TEST_F(ItemsTest, areSpentOnlyWhenTheyWork) {
    start({{"ab."}, {"c.."}}, 100);
    items->resetItemButton(merge6Items::kAll);
    const auto tap = [&](const char* name) { items->onNotification(name, nullptr); };

    tap("时钟道具被点击了");
    tap("时钟道具被点击了");   // two quick taps
    tap("动画完成");
    tap("动画完成");
    // Two taps and two ends add 60 seconds only once, 100 + 60 = 160, and cost one of the two
    // pieces.
    EXPECT_EQ(board->getRemainingTime(), 160);
    EXPECT_EQ(items->getStock(merge6Items::kTime), 1);

    tap("时钟道具被点击了");
    // More than the 160 seconds left. The end of the animation then finds a lost level, so the
    // stock stays at 1.
    runner.run(170);   // the level is lost before the animation ends
    tap("动画完成");
    EXPECT_THAT(level->told.back(), "relive 2");
    EXPECT_EQ(items->getStock(merge6Items::kTime), 1);
    EXPECT_EQ(engine::settings().getInt(kTimeStock), 1);

    tap("锤子道具被点击了");
    EXPECT_EQ(level->told.back(), "道具不可使用提示");
}

TEST_F(ItemsTest, workAgainWhenAnAnimationNeverTellsItsEnd) {
    start({{"ab."}, {"c.."}}, 100);
    items->resetItemButton(merge6Items::kAll);
    items->onNotification("刷新道具被点击了", nullptr);
    runner.run(3.5f);
    use("时钟道具被点击了");
    EXPECT_EQ(items->getStock(merge6Items::kTime), 1);
    // The refresh whose end was never told isn't charged, and after 3.5 seconds it no longer
    // blocks the clock item.
    EXPECT_EQ(items->getStock(merge6Items::kRefresh), 2);
}

TEST_F(ItemsTest, aWatchedVideoPaysOnce) {
    start({{"ab."}});
    // Written past merge6Items, which hasn't read it. The reward has to add to the stored 4,
    // giving 5, and not to a count in memory.
    engine::settings().setInt(kTimeStock, 4);   // a level that hasn't loaded the stocks
    items->onNotification("时钟道具广告被点击了", nullptr);
    items->onNotification("锤子道具被点击了", nullptr);   // other buttons meanwhile
    items->onNotification("时钟道具广告被点击了", nullptr);
    const int before = board->getRemainingTime();
    runner.run(30);
    EXPECT_EQ(level->videos, 1);
    EXPECT_EQ(board->getRemainingTime(), before) << "the level doesn't wait for the video";
    level->reward();
    level->reward();
    EXPECT_EQ(engine::settings().getInt(kTimeStock), 5);
    EXPECT_EQ(items->getStock(merge6Items::kTime), 5);

    items->onNotification("时钟道具广告被点击了", nullptr);
    items.reset();   // the player left the level
    // The reward still has to reach the settings, although the object that asked for the video is
    // gone.
    level->reward();
    EXPECT_EQ(engine::settings().getInt(kTimeStock), 6);
}

}   // namespace
