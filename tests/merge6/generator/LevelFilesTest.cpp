#include "engine/files/Settings.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"
#include "game/merge6/Classes/merge6/state/PlayRecords.h"
#include "game/merge6/Classes/merge6/state/Round1.h"
#include "tests/merge6/generator/Dealer.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct LevelFiles : Dealer {
    // Reads a level without dealing it.
    void read(int level, const std::string& file = "") {
        gen->cleanData();
        gen->levelid = level;
        gen->readLevelFile(file, level);
    }
};

TEST_F(LevelFiles, areChosenByNumberAndSwitches) {
    // The number of groups tells the files apart.
    int groups = 0;
    for (const char* name : {"level0007", "easy_level0007", "level0150", "mini_level0007", "level0030", "4level0039",
                             "level0039", "level0040", "6level0003", "level0003", "level0006"})
        assets.write(name + std::string(".json"),
                     levelFile({1, 1, 1}, {{"goodsCount", ++groups}, {"limitTimeSec", 9}}));
    restart();
    struct Case {
        const char* what;
        bool merge6Config::*on;
        int level, groups;
        GameType type = kHomeLevel;
    };
    for (const Case& c : {
             Case{"plain", nullptr, 7, 1},
             Case{"easy", &merge6Config::levelSourceFlag, 7, 2},
             Case{"no easy one there", &merge6Config::levelSourceFlag, 39, 7},
             Case{"easy ones end", &merge6Config::levelSourceFlag, 150, 3},
             Case{"mini game", nullptr, 7, 4, kMiniGameLevel},
             Case{"mini games end", nullptr, 30, 5, kMiniGameLevel},
             Case{"other files", &merge6Config::altLevelFilesOn, 39, 6},
             Case{"not in their list", &merge6Config::altLevelFilesOn, 40, 8},
             Case{"first levels", &merge6Config::firstLevelFilesOn, 3, 9},
             Case{"without them", nullptr, 3, 10},
         }) {
        SCOPED_TRACE(c.what);
        if (c.on) config->*c.on = true;
        merge6::levelState().type = c.type;
        read(c.level);
        EXPECT_EQ(gen->levelMaxTilesType, c.groups);
        if (c.on) config->*c.on = false;
    }

    // Above the last numbered level any other one is played, under its own number, and the same at each attempt.
    config->maxLevelId = 7;
    std::set<int> repeated;
    for (int level = 400; level < 420; ++level) {
        read(level);
        const int first = gen->levelMaxTilesType;
        repeated.insert(first);
        read(level);
        EXPECT_EQ(gen->levelMaxTilesType, first);
        EXPECT_EQ(gen->getLevelID(), level);
    }
    EXPECT_EQ(repeated, (std::set{1, 11}));
}

TEST_F(LevelFiles, tellShelvesAndNumbers) {
    saves.write("map.json", R"({"layers":[{"data":[0,1,2,3],
        "properties":[{"name":"limitTimeSec","value":90},{"name":"goodsCount","value":4},{"name":"goodsCount","value":5},
        {"name":"chainCount","value":2},{"name":"colorsCount","value":"2,,5"},{"name":"else","value":1}]}]})");
    read(6, saves / "map.json");
    EXPECT_THAT(gen->getSlotPosType(), ElementsAre((merge6::ShelfPlace{2, 129, 1}), (merge6::ShelfPlace{3, 129, 2})));
    EXPECT_EQ(gen->getLevelOverTime(), 90);
    EXPECT_EQ(gen->levelMaxTilesType, 5);
    EXPECT_EQ(gen->level_lockedCount, 2);
    EXPECT_THAT(gen->level_colorsCount, ElementsAre(0, 2, 5));

    std::string cells = "0";
    for (int i = 1; i < 125; ++i) cells += ",1";
    saves.write("far.json",
                R"({"layers":[{"data":[)" + cells + R"(,3],"properties":[{"name":"goodsCount","value":5}]}]})");
    read(6, saves / "far.json");
    EXPECT_THAT(gen->getSlotPosType(), ElementsAre((merge6::ShelfPlace{5, 127, 2})));
}

TEST_F(LevelFiles, mayBeOneListOfAllLevels) {
    assets.write("merge6levelData.json", R"([{"levelid":3,"goodsCount":7,"emptyCount":2,"limitTimeSec":50,
        "levelPosData":[[0,20,1],[1,2],[20,20,5,9]]},{"levelid":4,"goodsCount":7,"limitTimeSec":50}])");
    restart();
    read(3, "merge6levelData.json");
    EXPECT_THAT(gen->getSlotPosType(), ElementsAre((merge6::ShelfPlace{0, 20, 1}), (merge6::ShelfPlace{20, 20, 5})));
    EXPECT_EQ(gen->levelMaxTilesType, 7);
    EXPECT_THAT(gen->level_colorsCount, ElementsAre(0));
    for (const int level : {4, 5}) {   // without shelves, not in the list
        read(level, "merge6levelData.json");
        EXPECT_EQ(gen->getSlotPosType().size(), 10u);
        EXPECT_EQ(gen->getLevelOverTime(), 360);
        EXPECT_EQ(gen->levelMaxTilesType, 32);
    }
}

// An empty board would be won at once, a full one or one without time lost.
TEST_F(LevelFiles, thatCannotBePlayedGiveWayToABuiltInLevel) {
    for (const std::string& text :
         {std::string("{"), std::string("[1]"), std::string("{}"), std::string(R"({"layers":[]})"),
          levelFile({}, {{"goodsCount", 5}}), levelFile({1, 1}, {{"chainCount", 5}}),
          levelFile({4, 4, 77}, {{"goodsCount", 5}})}) {
        log.clear();
        saves.write("bad.json", text);
        deal(6, saves / "bad.json");
        EXPECT_EQ(whatIsWrong(), "");
        EXPECT_EQ(gen->levelMaxTilesType, 32) << text;
        EXPECT_EQ(gen->level_lockedCount, 0);
        EXPECT_EQ(gen->getLevelOverTime(), 360);
        EXPECT_THAT(log, testing::Contains(testing::HasSubstr("bad.json holds no level")));
    }
}

TEST_F(LevelFiles, growByTheSettingsOfAGroup) {
    saves.write("a.json", levelFile({1, 1, 1}, {{"goodsCount", 20}, {"limitTimeSec", 100}}));
    struct Case {
        const char* what;
        float factor;
        bool least, fixed;
        int groups, seconds;
    };
    for (const Case& c : {
             Case{"as written", 1, false, false, 20, 100},
             Case{"by a factor", 1.2f, false, false, 24, 120},
             Case{"by ten at least", 1.2f, true, false, 30, 120},
             Case{"by more than ten", 1.6f, true, false, 32, 160},
             Case{"by just ten", 1.6f, true, true, 30, 160},
         }) {
        SCOPED_TRACE(c.what);
        config->goodsCountFactor = config->levelTimeFactor = c.factor;
        config->goodsIncreaseOn = config->timeIncreaseOn = c.least;
        config->goodsIncreaseFixed = c.fixed;
        read(6, saves / "a.json");
        EXPECT_EQ(gen->levelMaxTilesType, c.groups);
        EXPECT_EQ(gen->getLevelOverTime(), c.seconds);
    }
}

TEST_F(LevelFiles, haveGoalsInStoryRound1) {
    const auto goalOf = [this](int level) {
        merge6::levelState().type = kStoryRound1Level;
        gen->levelCollectCount = 9;
        read(level);
        return gen->levelCollectGoodsTargetMap;
    };
    EXPECT_EQ(goalOf(2), (std::map<int, int>{{2002, 13}}));
    EXPECT_EQ(gen->levelCollectCount, 0);
    EXPECT_EQ(goalOf(7), (std::map<int, int>{{2006, 4}}));
    merge6::round1::addMiniSceneLevelCounts(6);   // levels 6 and 7 share a goal
    EXPECT_EQ(goalOf(7), (std::map<int, int>{{2006, 3}}));
    EXPECT_EQ(gen->levelCollectGoodsCountMap, (std::map<int, int>{{2006, 0}}));
    for (int i = 0; i < 9; ++i) merge6::round1::addMiniSceneLevelCounts(6);
    EXPECT_EQ(goalOf(7), (std::map<int, int>{{2006, 1}}));   // never won before it begins
    EXPECT_TRUE(gen->hasGoals());
    EXPECT_THAT(goalOf(30), IsEmpty());
    EXPECT_FALSE(gen->hasGoals());
}

TEST_F(LevelFiles, areEasedForPlayersWhoKeepFailing) {
    merge6::Easing& easing = merge6::playRecords().easing;
    for (const int expected : {0, 1, 2, 3, 3}) {
        deal(8);
        EXPECT_EQ(easing.getSteps(), expected);
        for (int i = 0; i < 2; ++i) easing.noteFailure();
    }
    deal(9);
    EXPECT_EQ(easing.getSteps(), 0);
    EXPECT_EQ(easing.getFailures(), 0);
}

TEST_F(LevelFiles, neverGiveMoreTimeThanCanBeCounted) {
    saves.write("a.json", levelFile({1, 1, 1}, {{"goodsCount", 5}, {"limitTimeSec", INT_MAX}}));
    config->levelTimeFactor = 1.4f;
    config->timeIncreaseOn = true;
    read(6, saves / "a.json");
    EXPECT_GT(gen->getLevelOverTime(), 3600);
    EXPECT_LT(gen->getLevelOverTime(), INT_MAX / 2) << "helpers add their minutes to it";
}

}   // namespace
