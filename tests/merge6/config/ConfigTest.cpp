#include "engine/app/Runner.h"
#include "engine/files/Settings.h"
#include "game/merge6/Classes/merge6/config/GroupSettings.h"
#include "game/merge6/Classes/merge6/config/merge6Config.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct Config : testing::Test {
    TempFolder saves;
    engine::Runner runner{{.graphics = false, .saves = saves.path()}};
    merge6Config& config = *merge6Config::getInstance();
};

TEST_F(Config, keepsTablesThatFitTogether) {
    EXPECT_EQ(config.goalTypesByLevel.size(), 54u);
    EXPECT_THAT(config.goalTypesByLevel[4003], ElementsAre(1011));
    EXPECT_THAT(config.goalTypesByLevel[29], ElementsAre(2017, 2017));
    EXPECT_EQ(config.goalIconFiles.size(), 17u);
    EXPECT_EQ(config.goodsTypeOrder.size(), 94u);
    EXPECT_EQ(config.goodsCentreY.size(), 93u);
    EXPECT_EQ(config.slotsByShelfType[2], 15);
}

TEST_F(Config, writesTimesAndSplitsTexts) {
    EXPECT_EQ(config.convertTimeIntToTimeString(9), "00:09");
    EXPECT_EQ(config.convertTimeIntToTimeString(600), "10:00");
    EXPECT_EQ(config.convertTimeIntToTimeString(6000), "100:00");
    EXPECT_THAT(config.stringSplit("a,,b", ','), ElementsAre("a", "b"));
    std::string text = "aaaa";
    EXPECT_EQ(config.replace_all_2(text, "aa", "a"), 2);
    EXPECT_EQ(text, "aa");
    EXPECT_EQ(config.replace_all(text, "aa", "a"), "a");
}

TEST_F(Config, clocksTheLevelInFrames) {
    config.startTimeNow();
    runner.step(0.5f);
    for (int i = 0; i < 6; ++i) runner.step(0.5f);
    EXPECT_EQ(config.getNowTimeToStart(), 3);
    EXPECT_EQ(config.getOperationTimeToNow(), 3000);
    runner.step(0.25f);
    EXPECT_EQ(config.getOperationTimeToNow(), 250);
    config.startTimeNow();
    EXPECT_EQ(config.getNowTimeToStart(), 0);
}

TEST_F(Config, remembersHowThePlayerDid) {
    config.setMaxComboForRecord(1, 9);
    config.setMaxComboForRecord(3, 6);
    config.setMaxComboForRecord(3, 4);
    config.countAllLevelTimeAndUpload(-3, 40);
    config.countAllLevelTimeAndUpload(-12, 50);
    config.countAllLevelTimeAndUpload(-7, 60);
    config.countAllLevelTimeAndUpload(12, 60);
    config.saveLevelFinishRecord();
    config.maxComboRecord.clear();
    config.levelTimeTotal = config.levelTimeTotal2 = 0;
    config.loadPreSaveData();
    EXPECT_EQ(config.maxComboRecord, (std::map<std::string, int>{{"3", 6}}));
    EXPECT_EQ(config.getAllLevelTimeCount(false), 40);
    EXPECT_EQ(config.levelTimeTotal2, 50);
    config.miniLevelFlag = true;
    EXPECT_EQ(config.getAllLevelTimeCount(false), 999999);

    EXPECT_EQ(config.getMiniSceneLevel(), 1);
    config.setMiniSceneLevel(35);
    EXPECT_EQ(config.getMiniSceneLevel(), 29);
    config.addMiniSceneLevelCounts(6);
    EXPECT_EQ(config.getMiniSceneLevelCounts(7), 3);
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
        config.levelTimeTotal = c.time;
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
