#include "game/merge6/Classes/merge6/config/GoodsTables.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"
#include "tests/merge6/generator/Dealer.h"

using testing::AnyOf;
using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

using Layer = std::map<int, std::vector<int>>;

struct Dealing : Dealer {
    // Layers written down by hand, ordinary shelves from 1 on.
    void lay(const std::vector<std::vector<std::vector<int>>>& layers) {
        gen->cleanData();
        for (size_t shelf = 0; shelf < layers[0].size(); ++shelf) gen->levelSlotPosType.push_back({0, 0, 1});
        std::vector<int> unused;
        gen->initStackContainer(unused);
        gen->levelMaxStack = int(layers.size());
        for (size_t layer = 0; layer < layers.size(); ++layer)
            for (size_t shelf = 0; shelf < layers[layer].size(); ++shelf)
                for (const int group : gen->levelStackTilesMap[int(layer) + 1][int(shelf) + 1] = layers[layer][shelf])
                    gen->levelMaxTilesType = std::max(gen->levelMaxTilesType, group);
    }
    const std::vector<int>& at(int layer, int index) { return gen->levelStackTilesMap[layer][index]; }

    int count(int layer, int value) {
        int found = 0;
        for (const auto& [index, slots] : gen->levelStackTilesMap[layer])
            found += int(std::ranges::count(slots, value));
        return found;
    }
};

TEST_F(Dealing, numbersShelvesAsTheBoardDoes) {
    gen->levelSlotPosType = {{0, 0, 1}, {0, 0, 2}, {0, 0, 4}, {0, 0, 6}};
    std::vector<int> forBlanks;
    gen->initStackContainer(forBlanks);
    EXPECT_THAT(forBlanks, ElementsAre(1, 4, 20001, 20002, 20003, 20004, 20005));
    EXPECT_EQ(gen->levelEveryStackMaxSlot, 24);
    EXPECT_EQ(gen->levelEveryStackMaxContainer, 8);
    EXPECT_EQ(gen->levelMaxContainer, 64);
    std::vector<int> indexes;
    for (int shelf = 1; shelf <= 10; ++shelf) indexes.push_back(gen->getContainerIndexByCount(shelf));
    // The tenth is one that an item adds: the map goes on with the first shelf of the second layer.
    EXPECT_THAT(indexes, ElementsAre(1, 20000, 20001, 20002, 20003, 20004, 20005, 3, 4, 0));
    EXPECT_EQ(gen->levelStackContainerIndexMap[10], 1);
}

TEST_F(Dealing, fillsTheFrontWithWholeGroupsPairsAndOneSingle) {
    gen->levelSlotPosType.assign(12, {0, 0, 1});
    gen->levelMaxTilesType = 30;
    for (int i = 0; i < 20; ++i) {
        std::vector<int> shelves;
        gen->initStackContainer(shelves);
        gen->levelFirstStackBlankNum = gen->getStackMaxBlank(5);
        gen->randomPutBlankInContainer(shelves, true);
        gen->calculateMaxStackAndTiles({}, true);
        EXPECT_EQ(count(1, 0), 5);
        std::map<int, int> sizes;   // of groups in front, by how many goods they have there
        for (int group = 1; group <= 30; ++group) ++sizes[count(1, group)];
        EXPECT_EQ(sizes, (std::map<int, int>{{0, 16}, {1, 1}, {2, 9}, {3, 4}}));
    }
    EXPECT_EQ(gen->getStackMaxBlank(50), 24);   // two thirds
}

TEST_F(Dealing, putsGoodsTogetherInPairs) {
    const std::vector<std::vector<int>> goods{{4, 7, 9}, {0, 4, 7}, {0, 0, 4}, {-1, -1, -1}};
    const auto pairsOf = [this](int layer) {
        std::vector<int> pairs;
        for (const auto& [index, slots] : gen->levelStackTilesMap[layer])
            for (const int group : {4, 7})
                if (std::ranges::count(slots, group) >= 2) pairs.push_back(index);
        return pairs;
    };
    config->exchangePairsFirst = 1;
    for (int i = 0; i < 20; ++i) {
        lay({goods});
        gen->exchangeTilesPosInStackCountPair(true);
        EXPECT_EQ(std::vector(at(1, 1).begin(), at(1, 1).begin() + 2), std::vector({4, 4}));
        EXPECT_EQ(at(1, 2)[0], 0);
        EXPECT_EQ(countGoods(), (std::map<int, int>{{4, 3}, {7, 2}, {9, 1}}));
        lay({goods});
        gen->exchangeTilesPosInStackPutPair();
        EXPECT_THAT(pairsOf(1), Contains(1));
        EXPECT_THAT(pairsOf(1), Contains(2));
        EXPECT_EQ(at(1, 4), std::vector({-1, -1, -1}));
        lay({goods});
        gen->exchangeTilesPosInStackRandom();
        EXPECT_EQ(countGoods(), (std::map<int, int>{{4, 3}, {7, 2}, {9, 1}}));
    }

    config->lastStacksExchangeLimit = 1;
    lay({goods, goods, {{1, 1, 2}, {2, 5, 5}, {6, 8, -1}, {-1, -1, -1}}});
    gen->exchangeTilesPosInLast2StackCountPair();
    EXPECT_EQ(std::vector(at(3, 1).begin(), at(3, 1).begin() + 2), std::vector({1, 1}));
    EXPECT_EQ(count(2, -1), 0);   // the others come as far forward as they can
    EXPECT_EQ(count(3, -1), 7);
}

TEST_F(Dealing, breaksUpWhatWouldClearByItself) {
    lay({{{5, 5, 5}, {1, 2, 0}}, {{1, 1, 2}, {-1, -1, -1}}});
    gen->checkFullRemoveTiles();
    EXPECT_EQ(at(1, 1), std::vector({0, 5, 5}));
    EXPECT_EQ(at(2, 2), std::vector({5, 0, 0}));

    // Groups 1 and 2 look the same.
    config->sameGoodsPassOn = true;
    lay({{{2, 1, 2}, {3, 4, 0}}, {{-1, -1, -1}, {3, 3, 4}}});
    gen->levelChangeToSameGroupIDArr = {{2, 1}};
    gen->checkFullRemoveTiles();
    EXPECT_EQ(at(1, 1), std::vector({2, 0, 2}));
    EXPECT_EQ(at(2, 1), std::vector({1, 0, 0}));
}

TEST_F(Dealing, givesPicturesByTheSettings) {
    gen->levelMaxTilesType = 20;
    gen->changeSameTilesByCount();
    EXPECT_THAT(gen->levelChangeToSameGroupIDArr,
                testing::ElementsAreArray<merge6::LookAlike>({{2, 1}, {4, 3}, {6, 5}, {8, 7}, {10, 9}}));
    const auto types = [this] {
        gen->createNewMapOfGroupAndType();
        std::multiset<int> types;
        for (const auto& [group, type] : gen->levelTilesGroupAndTypeMap) types.insert(type);
        return types;
    };
    const auto plain = types();
    EXPECT_EQ(std::set(plain.begin(), plain.end()).size(), 20u);
    EXPECT_EQ(*plain.rbegin(), 20);
    config->typeOrderOn = true;
    EXPECT_THAT(types(), Contains(68));   // seventh in the order
    config->typeOrderOn = false;

    for (const bool ordered : {true, false}) {
        config->typeOrderOn = ordered;
        gen->levelMaxTilesType = 100;   // more than there are pictures
        const auto all = types();
        EXPECT_EQ(std::set(all.begin(), all.end()).size(), 93u);
        EXPECT_EQ(*all.rbegin(), 93);
    }
    gen->levelMaxTilesType = 20;

    merge6::levelState().type = kStoryRound1Level;
    gen->levelid = 8;
    for (const int mode : {1, 2, 3}) {
        config->goalTypeMode = mode;
        EXPECT_EQ(types().count(2007), 2u) << mode;
    }
    merge6::levelState().type = kHomeLevel;

    config->sameGoodsPassOn = true;
    gen->createNewMapOfGroupAndType();
    EXPECT_EQ(gen->getTypeIdByGroup(2), gen->getTypeIdByGroup(1));
    EXPECT_EQ(gen->levelChangeToSameGroupIDArr[0].newType, gen->getTypeIdByGroup(1));
    config->sameGoodsPassOn = false;

    config->typeListOn = true;
    gen->levelMaxTilesType = 30;
    for (int group = 1; group <= 25; ++group) gen->levelUnknownGoodsGroupIDArr.push_back({1, 1, 1, group});
    EXPECT_THAT(types(), SizeIs(30));   // with more unknown goods than the list has pictures
    EXPECT_THAT(merge6::kTypePickList, Contains(gen->getTypeIdByGroup(1)));
}

TEST_F(Dealing, choosesSpecialGoodsAndShelvesThatCanBeSolved) {
    saves.write("a.json", levelFile({1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 5, 2}, {{"goodsCount", 40},
                                                                           {"emptyCount", 12},
                                                                           {"limitTimeSec", 9},
                                                                           {"unknowGoodsCount", 3},
                                                                           {"chainCount", 4},
                                                                           {"countDownShelfCount", 3},
                                                                           {"glassCount", 2},
                                                                           {"lockShelfCount", 1}}));
    for (int round = 0; round < 100; ++round) {
        config->lockKeyMode = round % 3 + 1;
        config->sameGoodsPassOn = round % 2;
        deal(6, saves / "a.json");
        EXPECT_EQ(gen->levelCountDownShelfKeepCount, 2);
        std::set<int> special;
        for (const auto* shelves :
             {&gen->levelCountDownShelfContIDArr, &gen->levelGlassShelfContIDArr, &gen->levelLockedShelfContIDArr})
            special.insert(shelves->begin(), shelves->end());
        EXPECT_EQ(special.size(), 6u);
        EXPECT_LE(*special.rbegin(), 10);   // ordinary shelves only

        EXPECT_THAT(gen->levelUnknownGoodsGroupIDArr, SizeIs(3));
        ASSERT_THAT(gen->levelContainerKeyGroupIDArr, SizeIs(1));
        const merge6::SlotPlace key = gen->levelContainerKeyGroupIDArr[0];
        const int keyGroup = at(key.layer, key.index)[key.slot], locked = gen->levelLockedShelfContIDArr[0];
        for (const auto& [layer, shelves] : gen->levelStackTilesMap)
            EXPECT_THAT(shelves.at(locked), Each(testing::Ne(keyGroup)));
        if (config->sameGoodsPassOn) {
            int alike = 0;
            for (const auto& [group, type] : gen->levelTilesGroupAndTypeMap)
                alike += type == gen->getTypeIdByGroup(keyGroup);
            EXPECT_EQ(alike, 1);
        }

        // What a chained good waits for doesn't lie behind it.
        EXPECT_THAT(gen->levelLockedGoodsGroupIDArr, SizeIs(4));
        for (const auto& [place, group] : gen->levelLockedGoodsGroupIDArr) {
            EXPECT_EQ(at(place.layer, place.index)[place.slot], group);
            for (int layer = place.layer + 1; layer <= gen->levelMaxStack; ++layer)
                EXPECT_THAT(at(layer, place.index), Each(testing::Ne(group)));
        }
    }
}

TEST_F(Dealing, leavesAShelfToPlayOn) {
    gen->level_countDownShelfCount = gen->level_glassCount = 3;
    std::vector<int> forClocks{1, 2, 3}, forGlass{1, 2, 3};
    gen->choiceCountDownShelf(forClocks);
    gen->choiceGlassCountShelf(forGlass);
    EXPECT_THAT(gen->levelCountDownShelfContIDArr, SizeIs(3)) << "they open by themselves";
    EXPECT_THAT(gen->levelGlassShelfContIDArr, SizeIs(2));
}

TEST_F(Dealing, picksKeysFarApartIfWanted) {
    struct Case {
        int mode, gap;
        std::vector<int> keys;
    };
    for (const Case& c : {Case{2, 1, {3, 5}}, Case{3, 6, {3, 9}}, Case{3, 20, {3, 5}}}) {
        lay({{{1, 2, 0}, {3, 5, 8}, {9, 12, 0}}});
        gen->levelLockedShelfContIDArr = {1, 1};
        config->lockKeyMode = c.mode;
        config->lockKeyParam = c.gap;
        std::vector<int> groups{3, 5, 8, 9, 12}, keys;
        gen->choiceContainerLockKeyTile(groups);
        for (const auto& place : gen->levelContainerKeyGroupIDArr)
            keys.push_back(at(place.layer, place.index)[place.slot]);
        EXPECT_EQ(keys, c.keys);
    }
    std::vector<int> four{3, 5, 8, 9};
    gen->choiceContainerLockKeyTile(four);
    EXPECT_THAT(gen->levelLockedShelfContIDArr, IsEmpty());
}

TEST_F(Dealing, answersWhatTheBoardAsks) {
    lay({{{1, 2, 0}, {3, 1, 0}}, {{3, 3, 2}, {2, 1, 0}}});
    gen->levelUnknownGoodsGroupIDArr = {{1, 1, 0, 1}};
    gen->levelLockedGoodsGroupIDArr = {{1, 1, 0, 1}, {2, 1, 1, 3}};
    gen->levelContainerKeyGroupIDArr = {{1, 2, 0}, {2, 2, 0}};
    gen->levelGlassShelfContIDArr = {1};
    EXPECT_EQ(gen->getTileFeatureType(1, 1, 0, 50), merge6::kTileFeatureUnknownGoods);
    EXPECT_EQ(gen->getTileFeatureType(2, 1, 1, 51), merge6::kTileFeatureLockedGoods);
    EXPECT_EQ(gen->getTileFeatureType(1, 1, 1, 52), merge6::kTileFeatureNone);
    EXPECT_EQ(gen->getTileFeatureType(1, 2, 0, -7), merge6::kTileFeatureContainerKey);
    EXPECT_EQ(gen->getTileFeatureType(1, 2, 0, 53), merge6::kTileFeatureContainerKey);
    EXPECT_EQ(gen->getContainerFeature(1), merge6::kContainerFeatureGlass);

    EXPECT_THAT(gen->getNextTilesArr(1, 2, false), ElementsAre(3, 1, 0, 0, 0));
    EXPECT_THAT(gen->getNextTilesArr(1, 2, true), ElementsAre(2, 1, 0, 0, 0));
    EXPECT_THAT(gen->getNextTilesArr(2, 2, true), ElementsAre(0, 0, 0, 0, 0, 0));
    EXPECT_EQ(gen->levelStackTilesLockMap[3][2], 4);

    // A shelf that an item adds has nothing of the first shelf.
    EXPECT_EQ(gen->getContainerFeature(3), merge6::kContainerFeatureNone);
    EXPECT_THAT(gen->getNextTilesArr(1, 3, false), Each(0));

    // The first key is cleared, the second belongs to a shelf that a video opens.
    EXPECT_EQ(gen->setContainerKeyHaveUse(53), 53);
    EXPECT_TRUE(gen->getContainerKeyHaveUse(53));
    EXPECT_EQ(gen->getTileFeatureType(1, 2, 0, 54), merge6::kTileFeatureNone);
    EXPECT_EQ(gen->getTileFeatureType(2, 2, 0, 60), merge6::kTileFeatureContainerKey);
    EXPECT_EQ(gen->setContainerKeyHaveUse(0), 60);
    EXPECT_EQ(gen->setContainerKeyHaveUse(0), 0);
}

// The third layer of the first shelf is about to be seen; the board shows 1, 1 and 2 in front, and many or few gaps.
TEST_F(Dealing, helpsOnACrowdedBoardAndNotOnAnEmptyOne) {
    const std::vector<std::vector<int>> front{{1, 0, 0}, {1, 0, 0}, {2, 0, 0}}, deep{{5, 6, 7}, {1, 1, 2}, {2, 2, 8}};
    struct Case {
        const char* what;
        int low, high;
        std::vector<int> shown;
    };
    for (const Case& c :
         {Case{"crowded", 10, 15, {1, 1, 2}}, Case{"between", 1, 10, {2, 2, 8}}, Case{"emptying", 1, 2, {5, 6, 7}}}) {
        SCOPED_TRACE(c.what);
        lay({front, front, deep});
        OperationRecord::getInstance()->startLevelInitData();
        config->deepStackLow = c.low;
        config->deepStackHigh = c.high;
        gen->shelvesSnapshot = {{1, 1, {1, 0, 0}}, {2, 1, {1, 0, 0}}, {3, 1, {2, 0, 0}}};
        auto slots = gen->getNextTilesArr(2, 1, true);
        slots.resize(3);
        EXPECT_EQ(slots, c.shown);
        gen->getNextTilesArr(3, 1, false);   // only once
        EXPECT_EQ(at(3, 1), c.shown);
        EXPECT_EQ(OperationRecord::getInstance()->getDataStringDump().find("[4,3,1,3,") != std::string::npos,
                  c.shown != deep[0]);
    }
    lay({front, front, deep});
    gen->levelLockedGoodsGroupIDArr = {{2, 2, 0, 1}};   // holds the layers behind it
    gen->levelLockedShelfContIDArr = {3};
    gen->getNextTilesArr(3, 1, false);
    EXPECT_EQ(at(3, 1), deep[0]);
}

TEST_F(Dealing, teachesWithAFixedLevel) {
    merge6::levelState().type = kStoryRound1Level;
    saves.write("a.json", levelFile({1, 1, 1}, {{"goodsCount", 9}, {"limitTimeSec", 77}}));
    for (const bool three : {false, true}) {
        config->threeStacksOn = three;
        deal(1, saves / "a.json");
        EXPECT_EQ(whatIsWrong(), "");
        EXPECT_EQ(gen->levelMaxTilesType, three ? 5 : 3);
        EXPECT_EQ(gen->getNowLevelMaxStack(), three ? 3 : 2);
        EXPECT_THAT(gen->getNextTilesArr(1, 3, false), ElementsAre(0, 1, 0, 0, 0));
        EXPECT_EQ(gen->getTypeIdByGroup(1), 2001);
    }
    deal(1, "missing.json");
    EXPECT_THAT(gen->getSlotPosType(), SizeIs(3));
}

TEST_F(Dealing, changesPicturesForTheWand) {
    gen->levelMaxTilesType = 4;
    gen->levelTilesGroupAndTypeMap = {{1, 2}, {2, 5}, {3, 2}, {4, 9}};
    EXPECT_THAT(gen->changeTilesTypeToTypeForItem({2, 9}, 5), ElementsAre(1, 3, 4));
    EXPECT_EQ(gen->getTypeIdByGroup(3), 5);
    gen->changeTilesGroupTypeMapForItem({1, 2}, 77);
    EXPECT_EQ(gen->getTypeIdByGroup(1), 5);
    EXPECT_EQ(gen->getOneTilesGIDExceptInArr({1, 2, 4}), 3);
    EXPECT_EQ(gen->getOneTilesGIDExceptInArr({1, 2, 3, 4}), -1);
    EXPECT_THAT(gen->getOneTilesGIDExceptInArr({}), AnyOf(1, 2, 3, 4));
}

TEST_F(Dealing, refreshesOnlyWhatIsLeft) {
    const auto refresh = [this](int mode) {
        lay({{{1, 1, 0}, {2, 2, 0}, {3, 0, 0}},
             {{1, 4, 5}, {2, 3, 3}, {4, 4, 5}},
             {{5, 6, 6}, {6, 0, 0}, {-1, -1, -1}}});
        gen->levelTilesGroupAndTypeMap = {{1, 1}, {2, 2}, {3, 3}, {4, 4}, {5, 5}, {6, 6}};
        config->refreshMode = mode;
        gen->levelDelGroupIDArr = {6};
        gen->levelLockedShelfContIDArr = {2, 3};
        // Group 2 has been cleared; the second shelf shows its second layer; a good of group 3 stands elsewhere.
        gen->cleanDataInitDataForItem(6, {{1, 2}, {3, 2}}, {}, {{3, {3}}}, {{1, 1}, {2, 2}, {3, 1}});
        return countGoods();
    };
    EXPECT_EQ(refresh(2), (std::map<int, int>{{1, 3}, {3, 3}, {4, 3}, {5, 3}}));
    EXPECT_EQ(refresh(1), (std::map<int, int>{{1, 3}, {3, 2}, {4, 3}, {5, 3}}));
    EXPECT_EQ(gen->level_lockShelfCount, 1);
    EXPECT_THAT(gen->levelLockedShelfContIDArr, IsEmpty());   // too few groups for a key
}

}   // namespace
