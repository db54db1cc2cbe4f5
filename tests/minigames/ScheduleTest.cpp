#include "tests/minigames/MiniGames.h"

using namespace engine;
using testing::ElementsAre;

namespace {

struct Schedule : MiniGames {
    static std::vector<int> latestUnlockingPlayable() {
        return {progress().getLatestSceneId(), progress().getUnlockingSceneId(), progress().getPlayableSceneId()};
    }
    static int64_t remaining() { return progress().scenes().getUnlockingSceneRemainingSeconds(); }
};

TEST_F(Schedule, opensOneGameAfterAnother) {
    ship({{"a", 2}, {"b", 1}, {"c", 0}});
    launch();
    EXPECT_THAT(latestUnlockingPlayable(), ElementsAre(-1, -1, -1));
    EXPECT_FALSE(games().enterMiniGameScene() || games().showMiniGameBoardWithFirstScene(map));
    engine::clock().advance(2 * kHour);
    EXPECT_THAT(latestUnlockingPlayable(), ElementsAre(0, -1, 0));

    finishGame();
    EXPECT_THAT(latestUnlockingPlayable(), ElementsAre(0, 0, -1));
    EXPECT_FALSE(games().enterMiniGameScene());
    launch({.year = 2030, .month = 2, .day = 1});   // its time comes while the game is closed
    EXPECT_THAT(latestUnlockingPlayable(), ElementsAre(1, -1, 1));

    finishGame();
    EXPECT_EQ(progress().getPlayableSceneId(), 2) << "at the first question";
    finishGame();
    EXPECT_THAT(latestUnlockingPlayable(), ElementsAre(-1, -1, -1));
    EXPECT_THAT(minigame::getMiniGameUIRes(), ElementsAre("table_ui.webp"));
}

TEST_F(Schedule, waitsForHoursOrForAnHourOfTheDay) {
    struct Case {
        const char* what;
        Game game;
        int hour, minute, second;
        int64_t wait;
    };
    for (const Case& c : {
             Case{"midnight, at the end of a month", {"b", 24, true}, 23, 30, 0, 1800},
             Case{"just before", {"b", 8, true}, 7, 59, 59, 1},
             Case{"on the dot", {"b", 8, true}, 8, 0, 0, 0},
             Case{"just after", {"b", 8, true}, 8, 0, 1, 24 * kHour - 1},
             Case{"hours", {"b", 24, false}, 23, 30, 0, 24 * kHour},
             Case{"only true is true", {"b", 8, 1}, 7, 0, 0, 8 * kHour},
             Case{"longer than 32 bits count", {"b", 1000000, false}, 7, 0, 0, 1000000ll * kHour},
         }) {
        SCOPED_TRACE(c.what);
        reinstall();
        ship({{"a"}, c.game});
        launch({.year = 2030, .month = 1, .day = 31, .hour = c.hour, .minute = c.minute, .second = c.second});
        finishGame();
        EXPECT_EQ(remaining(), c.wait);
    }
    EXPECT_EQ(minigame::formalizeSeconds(3725), "01:02:05");
    EXPECT_EQ(minigame::formalizeSeconds(100 * kHour), "100:00:00");
}

TEST_F(Schedule, countsDownNoLongerThanItsRuleSaysWhateverTheDateWas) {
    for (const Game& next : {Game{"b", 1}, Game{"b", 13, true}}) {
        reinstall();
        ship({{"a"}, next});
        launch({.year = 2031, .month = 1, .day = 31, .hour = 12});
        finishGame();
        launch();
        EXPECT_EQ(remaining(), kHour);
        engine::clock().advance(kHour);
        EXPECT_EQ(progress().getPlayableSceneId(), 1);
    }
}

TEST_F(Schedule, keepsProgressThroughUpdates) {
    struct Case {
        const char* what;
        std::vector<Game> games;
        int playable;
        std::vector<int> startLevels;
    };
    for (const Case& c : {
             Case{"one in between", {{"a"}, {"x"}, {"b"}}, 2, {3, 1, 5}},
             Case{"one at each end", {{"x"}, {"a"}, {"b"}, {"y"}}, 2, {1, 3, 5, 1}},
             Case{"swapped", {{"b"}, {"a"}}, 1, {3, 5}},
             Case{"the open one is gone", {{"a"}}, -1, {3}},
             Case{"none at all", {}, -1, {}},
         }) {
        SCOPED_TRACE(c.what);
        reinstall();
        ship({{"a"}, {"b"}});
        launch();
        finishGame();
        ASSERT_EQ(progress().getPlayableSceneId(), 1);
        progress().levels().setStartLevelId(0, 3);
        progress().levels().setStartLevelId(1, 5);

        ship(c.games);
        launch();
        EXPECT_EQ(progress().getPlayableSceneId(), c.playable);
        for (int id = 0; id < int(c.games.size()); ++id)
            EXPECT_EQ(progress().levels().getStartLevelId(id), c.startLevels[id]);
    }
}

TEST_F(Schedule, getsOverDamagedListsAndSaves) {
    ship({{"a"}});
    changeAssets().put("minigame_scene_order.json", R"(["unknown", 7, "a"])");
    startEngine();
    settings().setText("KEY_MINIGAME_START_LEVEL_ID", "{]");
    settings().setText("KEY_MINIGAME_SCENE_NAME_ID", "[3]");
    settings().setInt("KEY_MINIGAME_LAST_UNLOCK_SCENE_ID", -70);
    EXPECT_EQ(progress().getPlayableSceneId(), 0);
    EXPECT_EQ(minigame::MGConfManager::getInstance()->getScene(0).name, "a");
    EXPECT_EQ(progress().levels().getStartLevelId(0), 1);

    changeAssets().cut("minigame_scene_content.json");
    launch();
    games().showMiniGameIcon(map);
    EXPECT_TRUE(map->getChildren().empty());
}

}   // namespace
