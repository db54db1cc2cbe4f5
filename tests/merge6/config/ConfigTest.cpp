#include "engine/app/Runner.h"
#include "engine/files/Settings.h"
#include "engine/time/Clock.h"
#include "game/merge6/Classes/merge6/board/BoardTools.h"
#include "game/merge6/Classes/merge6/config/GoodsTables.h"
#include "game/merge6/Classes/merge6/config/GroupSettings.h"
#include "game/merge6/Classes/merge6/config/merge6Config.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"
#include "game/merge6/Classes/merge6/state/PlayRecords.h"
#include "game/merge6/Classes/merge6/state/Round1.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct Config : testing::Test {
    TempFolder saves;
    engine::Runner runner{{.graphics = false, .saves = saves.path()}};
    merge6Config& config = *merge6Config::getInstance();
};

TEST_F(Config, knowsTheGoodsThatALevelIsAbout) {
    EXPECT_THAT(merge6::goalTypesOf(4003), ElementsAre(1011));
    EXPECT_THAT(merge6::goalTypesOf(5), ElementsAre(2005));
    EXPECT_THAT(merge6::goalTypesOf(29), ElementsAre(2017, 2017));
    EXPECT_THAT(merge6::goalTypesOf(30), ElementsAre());
    EXPECT_STREQ(merge6::round1::getGoalIcon(29), "通用任务_目标图标_玩具球任务.png");
}

TEST_F(Config, writesTimes) {
    EXPECT_EQ(board::timeText(9), "00:09");
    EXPECT_EQ(board::timeText(600), "10:00");
    EXPECT_EQ(board::timeText(6000), "100:00");
}

TEST_F(Config, clocksTheLevelInFramesOrByTheSystem) {
    merge6::LevelClock clock;
    clock.startTimeNow();
    clock.startTimeNowBySystem();
    runner.step(0.5f);
    for (int i = 0; i < 6; ++i) runner.step(0.5f);
    EXPECT_EQ(clock.getNowTimeToStart(), 3);
    EXPECT_EQ(clock.getNowTimeToLast(), 3);
    EXPECT_EQ(clock.getOperationTimeToNow(), 3000);
    runner.step(0.25f);
    EXPECT_EQ(clock.getNowTimeToLast(), 0);
    EXPECT_EQ(clock.getOperationTimeToNow(), 250);

    engine::clock().advance(60);   // without frames
    EXPECT_EQ(clock.getNowTimeToStart(), 3);
    EXPECT_EQ(clock.getNowTimeToStartBySystem(), 63);
    EXPECT_EQ(clock.getNowTimeToLastBySystem(), 63);
    EXPECT_EQ(clock.getNowTimeToLastBySystem(), 0);
    EXPECT_EQ(clock.getOperationTimeToNowBySystem(), 63750);
    clock.startTimeNow();
    EXPECT_EQ(clock.getNowTimeToStart(), 0);
}

TEST_F(Config, remembersHowThePlayerDid) {
    merge6::PlayRecords played;
    for (const auto& [level, clears] : {std::pair{1, 9}, {3, 6}, {3, 4}}) {
        for (int i = 0; i < clears; ++i) played.countClear();
        played.setMaxComboForRecord(level);
        played.endCombo();
    }
    for (const auto& [level, seconds] : {std::pair{-3, 40}, {-12, 50}, {-7, 60}, {12, 60}})
        played.countAllLevelTimeAndUpload(level, seconds);
    played.saveLevelFinishRecord();

    merge6::PlayRecords loaded;
    loaded.loadPreSaveData();
    EXPECT_EQ(loaded.getMaxCombo(1), 0);
    EXPECT_EQ(loaded.getMaxCombo(3), 6);
    EXPECT_EQ(loaded.getAllLevelTimeCount(), 40);
    EXPECT_EQ(engine::settings().getInt("merge6_allLevelTimeRecord_2_Savekey"), 50);
    merge6::levelState().type = kMiniGameLevel;
    EXPECT_EQ(loaded.getAllLevelTimeCount(), 999999);

    EXPECT_EQ(merge6::round1::getMiniSceneLevel(), 1);
    merge6::round1::setMiniSceneLevel(35);
    EXPECT_EQ(merge6::round1::getMiniSceneLevel(), 29);
    merge6::round1::addMiniSceneLevelCounts(6);
    EXPECT_EQ(merge6::round1::getMiniSceneLevelCounts(7), 3);
}

TEST_F(Config, knowsHowQuickAPlayerIs) {
    struct Case {
        const char* what;
        std::vector<std::pair<int, int>> played;   // level as reported, seconds
        int seconds;
    };
    for (const Case& c : {
             Case{"quick at home, too", {{-1, 80}, {1, 20}, {2, 30}}, 80},
             Case{"slow at home", {{-1, 80}, {1, 100}, {3, 200}, {5, 200}}, 500},
             Case{"later levels tell nothing", {{-1, 80}, {6, 300}, {-26, 300}}, 80},
             Case{"a tale with all its levels tells enough",
                  {{-1, 60}, {-2, 60}, {-3, 60}, {-4, 60}, {-5, 60}, {1, 500}},
                  300},
         }) {
        SCOPED_TRACE(c.what);
        merge6::PlayRecords().saveLevelFinishRecord();
        for (const auto& [level, seconds] : c.played) {   // each in a launch of its own
            merge6::PlayRecords player;
            player.loadPreSaveData();
            player.countAllLevelTimeAndUpload(level, seconds);
            player.saveLevelFinishRecord();
        }
        merge6::PlayRecords player;
        player.loadPreSaveData();
        EXPECT_EQ(player.getAllLevelTimeCount(), c.seconds);
    }
}

TEST_F(Config, keepsTheGroupOfAPlayer) {
    EXPECT_EQ(ABTest().initABTest(), 11);
    EXPECT_EQ(engine::settings().getInt("UserDefault_abtest_usergroup_savekey"), 11);
    engine::settings().setInt("UserDefault_abtest_usergroup_savekey", 4);
    EXPECT_EQ(ABTest().initABTest(), 4);
}

TEST_F(Config, tunesLevelsByGroupKindAndTime) {
    struct Case {
        const char* what;
        int group, level, gameType, time;
        float goods, seconds, same;   // 0: no goods look the same
        int least, pairs, layers;
    };
    for (const Case& c : {
             Case{"first levels", 11, 3, 0, 0, 1, 1, 0, 10, 3, 8},
             Case{"second kind", 11, 8, 0, 0, 1.5f, 0.9f, 0.1f, 12, 1, 24},
             Case{"a slow player", 11, 8, 0, 700, 1.2f, 1.2f, 0.3f, 7, 3, 24},
             Case{"mini games are all of one kind", 11, 8, 1, 700, 1.2f, 1.3f, 0.4f, 5, 3, 24},
             Case{"hardest kind", 12, 29, 0, 500, 1, 1.3f, 0, 9, 3, 24},
             Case{"between the bands", 8, 9, 0, 300, 1, 1, 0, 10, 1, 24},
             Case{"thirteen is like eleven", 13, 8, 0, 0, 1.5f, 0.9f, 0.1f, 12, 1, 24},
             Case{"ten", 10, 9, 0, 500, 1.3f, 1.4f, 0.3f, 10, 3, 24},
             Case{"older groups", 4, 9, 0, 500, 1, 1, 0, 10, 1, 8},
         }) {
        SCOPED_TRACE(c.what);
        config = merge6Config();
        merge6::playRecords() = {};
        merge6::playRecords().countAllLevelTimeAndUpload(-3, c.time);
        merge6::setConfigByUserGroupWithLevel(c.group, c.level, c.gameType);
        EXPECT_EQ(config.goodsCountFactor, c.goods);
        EXPECT_EQ(config.levelTimeFactor, c.seconds);
        EXPECT_EQ(config.sameGoodsPassOn ? config.sameGoodsRatio : 0, c.same);
        EXPECT_EQ(config.goodsIncreaseMin, c.least);
        EXPECT_EQ(config.exchangePairsPerStack, c.pairs);
        EXPECT_EQ(config.stackLimit, c.layers);
        EXPECT_EQ(config.firstLevelFilesOn, c.level <= 5);
    }
}

}   // namespace
