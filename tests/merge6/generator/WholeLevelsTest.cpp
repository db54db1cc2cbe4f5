// No level may be lost before it begins: these deal thousands, sound and odd ones.

#include "game/merge6/Classes/merge6/state/LevelState.h"
#include "game/merge6/Classes/merge6/state/PlayRecords.h"
#include "tests/merge6/generator/Dealer.h"

using engine::Json;

namespace {

struct WholeLevels : Dealer {
    static int chance(int low, int high) { return engine::random().uniform(low, high); }

    // A shelf's places on the board, with sub-shelves; conveyors themselves hold nothing.
    std::map<int, int> shelvesOnBoard() const {
        std::map<int, int> shelves;
        for (const auto& [number, index] : gen->levelStackContainerIndexMap)
            if (gen->getContainerIndexByCount(number) && gen->levelStackTilesMap.at(1).contains(index))
                shelves[number] = index;
        return shelves;
    }

    // Clears some groups as a player could have, then uses the refresh item. Answers what was cleared.
    std::set<int> playAndRefresh() {
        std::set<int> cleared;
        for (int group = 1; group <= gen->levelMaxTilesType; ++group)
            if (chance(1, 3) == 1) cleared.insert(group);
        std::map<int, int> front, shown;
        for (const auto& [number, index] : shelvesOnBoard()) {
            shown[number] = 1;
            for (const auto& [layer, shelves] : gen->levelStackTilesMap)
                for (const int group : shelves.at(index))
                    if (cleared.contains(group)) shown[number] = layer;
            for (int layer = 1; layer <= shown[number]; ++layer)
                for (const int group : gen->levelStackTilesMap[layer][index])
                    if (group > 0 && !cleared.contains(group)) ++front[group];
        }
        gen->cleanDataInitDataForItem(gen->levelid, front, {{1, chance(0, 3)}, {2, chance(0, 3)}}, {}, shown);
        return cleared;
    }
};

TEST_F(WholeLevels, areDealtFromEveryRowOfTheTable) {
    packSamples();
    for (int level = 1; level <= 360; ++level) {
        // As new players have them, quick ones and slow ones.
        merge6::playRecords() = {};
        merge6::playRecords().countAllLevelTimeAndUpload(-3,
                                                         std::array{0, 250, 300, 400, 500, 700}[size_t(level / 6 % 6)]);
        merge6::setConfigByUserGroupWithLevel(11, level, kHomeLevel);
        for (int deals = level <= 11 ? 50 : 2; deals; --deals) {
            deal(level);
            ASSERT_EQ(whatIsWrong(), "") << "level " << level;
            const auto cleared = playAndRefresh();
            ASSERT_EQ(whatIsWrong(cleared), "") << "level " << level << ", refreshed";
        }
    }
    merge6::levelState().type = kStoryRound1Level;
    for (const auto& [level, file] : std::map<int, std::string>{
             {1, "CG_level1.json"}, {26, "CG_level26.json"}, {28, "CG2_level28.json"}, {1001, "mini_level1001.json"}}) {
        deal(level, file);
        EXPECT_EQ(whatIsWrong(), "") << file;
    }
    EXPECT_THAT(log, testing::Each(testing::StartsWith("merge6 Tiles Gen start")));   // no file was missing
}

TEST_F(WholeLevels, areDealtFromOddFilesToo) {
    for (int i = 0; i < 600; ++i) {
        std::vector<int> types{1};
        for (int shelves = chance(0, 14); shelves; --shelves) types.push_back(chance(0, 7));
        const std::map<std::string, int> numbers{{"goodsCount", chance(1, chance(1, 120))},
                                                 {"emptyCount", chance(-1, 60)},
                                                 {"limitTimeSec", chance(0, 300)},
                                                 {"chainCount", chance(0, 9)},
                                                 {"glassCount", chance(0, 9)},
                                                 {"countDownShelfCount", chance(0, 9)},
                                                 {"lockShelfCount", chance(0, 9)},
                                                 {"unknowGoodsCount", chance(0, 40)}};
        config->stackMode = chance(1, 2);
        config->exchangeMode = chance(1, 3);
        config->stackLimit = chance(0, 1) ? 8 : 24;
        config->lockKeyMode = chance(1, 3);
        config->lastStacksExchangeOn = chance(0, 1);
        config->sameGoodsPassOn = chance(0, 1);
        config->typeListOn = chance(0, 1);
        config->typeOrderOn = chance(0, 1);
        saves.write("odd.json", levelFile(types, numbers));
        deal(6, saves / "odd.json");
        ASSERT_EQ(whatIsWrong(), "") << saves.read("odd.json");
        EXPECT_GT(gen->getLevelOverTime(), 0);
        const auto cleared = playAndRefresh();
        ASSERT_EQ(whatIsWrong(cleared), "") << "refreshed: " << saves.read("odd.json");
    }
}

// The board brings layers forward in the order in which the player empties shelves; on the way some change places.
TEST_F(WholeLevels, areShownAgainAsTheyWerePlayed) {
    packSamples();
    size_t exchanges = 0;
    for (int round = 0; round < 60; ++round) {
        merge6::setConfigByUserGroupWithLevel(11, 9, kHomeLevel);
        config->deepStackHigh = chance(4, 12);
        deal(9);
        const auto dealt = gen->levelStackTilesMap;
        const auto shelves = shelvesOnBoard();
        std::map<int, int> shown;
        for (int step = 0; step < 60; ++step) {
            const int shelf = std::next(shelves.begin(), chance(0, int(shelves.size()) - 1))->first;
            const int layer = ++shown[shelf];
            gen->getNextTilesArr(layer, shelf, false);
            gen->getNextTilesArr(layer, shelf, true);
            gen->shelvesSnapshot.clear();
            for (const auto& [number, index] : shelves) {
                const int front = std::max(1, shown[number]);
                gen->shelvesSnapshot.push_back({number, front, {chance(0, 14), chance(0, 14), 0}});
            }
        }
        ASSERT_EQ(whatIsWrong(), "");
        const auto played = gen->levelStackTilesMap;
        const auto cleared = playAndRefresh();
        gen->setsDataForPlayScreen(1);
        const auto refreshed = gen->levelStackTilesMap;
        const auto locked = gen->levelLockedGoodsGroupIDArr;

        const std::string text = OperationRecord::getInstance()->getDataStringDump();
        merge6::levelState().isReplay = true;
        deal(6);
        EXPECT_TRUE(gen->levelStackTilesMap.empty());   // nothing is dealt now
        OperationRecord::getInstance()->initScreenPlayjsonData(text);
        gen->initDataForPlayScreen(0);
        EXPECT_EQ(gen->getLevelID(), 9);
        EXPECT_EQ(gen->levelStackTilesMap, dealt);
        const Json operations = Json::parse(text)["m6OperationData"];
        exchanges += operations.size();
        for (const Json& operation : operations.toList()) {
            ASSERT_EQ(operation[0].toInt(), OperationRecord::kExchange);
            gen->runStepExchangeSlotTiles(
                {operation[1].toInt(), operation[2].toInt(), operation[3].toInt(), operation[4].toInt()});
        }
        EXPECT_EQ(gen->levelStackTilesMap, played);
        gen->initDataForPlayScreen(1);
        EXPECT_EQ(gen->levelStackTilesMap, refreshed);
        EXPECT_EQ(gen->levelLockedGoodsGroupIDArr, locked);
        merge6::levelState().isReplay = false;
    }
    EXPECT_GT(exchanges, 60u);
}

}   // namespace
