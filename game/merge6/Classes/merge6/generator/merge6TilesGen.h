#pragma once

#include "engine/base/Json.h"
#include "engine/base/Single.h"
#include "game/merge6/Classes/merge6/config/Constants.h"
#include "game/merge6/Classes/merge6/config/merge6Config.h"
#include "game/merge6/Classes/merge6/generator/Places.h"

#include <map>
#include <optional>
#include <random>
#include <string>
#include <utility>
#include <vector>

// Deals a level: which goods lie where on which shelf, layer behind layer, and which goods and shelves are special.
// While the level is played it answers the board's questions and deals again for the items.
//
// Every group of goods lies in the layers exactly `kClearCount` times, and no goods lie behind an empty layer of their
// shelf, however odd the level file is.
//
// - Layers count from 1, the front.
// - A slot holds a group (above 0), stays empty (0), or is free (-1, which looks empty).
// - A shelf has two numbers. The board counts the shelves that it makes, conveyors before their sub-shelves, from 1.
//   The layers know shelves by index: place in the level file + 1, times 10000 for a conveyor, whose sub-shelves
//   follow it by 1 to 5. Functions take the board's number unless they say "index".
class merge6TilesGen : public engine::Singleton<merge6TilesGen> {
public:
    // --- A level: cleanData, then initData, or initDataForPlayScreen(0) when a recorded one is shown ---
    void cleanData();
    // Does nothing while a recorded level is shown. Without a file name the level's number chooses the file.
    void initData(int level, const std::string& fileName);

    // --- The operation record: 0 = as dealt, n = after the n-th refresh ---
    void setsDataForPlayScreen(int n);
    void initDataForPlayScreen(int n);
    // Swaps {layer, shelf index, layer, shelf index}, as a recorded game did.
    void runStepExchangeSlotTiles(const std::vector<int>& step);

    // --- Questions of the board ---
    int getLevelID() const { return levelid; }
    int getLevelOverTime() const { return levelOverTime; }   // seconds
    const std::vector<merge6::ShelfPlace>& getSlotPosType() const { return levelSlotPosType; }
    bool hasGoals() const;   // a round-1 level that ends when they are collected
    int getNowLevelMaxStack() const { return levelMaxStack; }
    int getTypeIdByGroup(int group) const;           // the picture; 0 for an unknown group
    int getContainerIndexByCount(int shelf) const;   // 0 for a shelf that the level didn't begin with
    // The groups on a shelf's layer, or on the one behind it. Has at least as many entries as the shelf has slots.
    // Asking for the third layer or a deeper one may first swap it with that of another shelf, once.
    std::vector<int> getNextTilesArr(int layer, int shelf, bool next);

    // A key remembers the goods number that asked last.
    merge6::merge6TileFeature getTileFeatureType(int layer, int shelf, int slot, int goods);
    bool isTileUnknownGoods(int layer, int shelf, int slot) const;
    bool isTileLockedGoods(int layer, int shelf, int slot) const;
    std::pair<bool, int> isTileContainerKeyGoods(int layer, int shelf, int slot) const;   // with the key's place
    merge6::merge6ContainerFeature getContainerFeature(int shelf) const;
    bool isContainerCountDown(int shelf) const;
    bool isContainerGlassShelf(int shelf) const;
    bool isContainerLockedShelf(int shelf) const;

    // A key goods left the board; or, with 0, a locked shelf has opened without one: spends the next key and answers
    // its goods number, 0 if there is none.
    int setContainerKeyHaveUse(int goods);
    bool getContainerKeyHaveUse(int goods) const;

    // --- Items ---
    // Refresh: deals all goods that are left again, from layer 1 on. `goods`: group -> goods in front. `features`:
    // merge6TileFeature -> goods in front. `shelves`: merge6ContainerFeature -> shelves that still have it.
    // `layers`: shelf -> the layer it shows.
    void cleanDataInitDataForItem(int level, std::map<int, int> goods, std::map<int, int> features,
                                  const std::map<int, std::vector<int>>& shelves, const std::map<int, int>& layers);
    // Magic wand: all goods of these pictures take another. Answers the groups that changed.
    std::vector<int> changeTilesTypeToTypeForItem(const std::vector<int>& types, int newType);
    int getOneTilesGIDExceptInArr(const std::vector<int>& groups) const;   // any other group; -1 if there is none
    void changeTilesGroupTypeMapForItem(const std::vector<int>& groups, int group);
    merge6::merge6TileFeature getTileFeatureTypeForItem(int layer, int shelf, int slot) const;

    // --- For the board, which writes these itself ---
    int levelContainerIDCounter = 0;             // the last shelf number given
    int levelTileIDCounter = 0;                  // the last goods number given; empty slots take one too
    int levelShadowTileIDCounter = 0;            // the same for goods of the layer behind, downwards
    int levelUsingKeyTileID = 0;                 // the key goods that loses its mark next
    int levelComboSoundIndex = 0;                // 1 to 5, 0 after a combo
    int levelCountDownShelfKeepCount = 0;        // countdown shelves that still start open
    std::vector<int> levelDelGroupIDArr;         // groups that the delete item has removed
    std::map<int, int> levelRemovedGroupIDMap;   // group -> 4 once one of its goods has left its shelf
    std::map<int, int> levelCollectGoodsTargetMap, levelCollectGoodsCountMap;   // goods type -> clears wanted, done
    int levelCollectCount = 0;                                                  // clears done in round-1 levels 1 to 5
    std::vector<merge6::ShelfView> shelvesSnapshot;                             // after the last move

    // --- The level, recorded field by field under its name with "_" in front ---
    int levelid = 0;
    int levelEveryStackMaxSlot = 0, levelEveryStackMaxContainer = 0;   // slots and shelves of one layer
    int levelOverTime = 0;
    int levelMaxContainer = 0;   // shelves of all layers
    int levelFirstStackBlankNum = 0;
    int levelMaxStack = 0;
    int levelMaxTilesType = 0;   // groups
    int level_lockedCount = 0, level_coinsCount = 0, level_countDownShelfCount = 0, level_glassCount = 0;
    int level_lockShelfCount = 0, level_tntTime = 0, level_unknowGoodsCount = 0;
    std::vector<int> level_colorsCount;
    std::vector<merge6::PlacedGoods> levelUnknownGoodsGroupIDArr, levelLockedGoodsGroupIDArr;
    std::vector<int> levelCountDownShelfContIDArr, levelGlassShelfContIDArr, levelLockedShelfContIDArr;   // indexes
    std::vector<merge6::SlotPlace> levelContainerKeyGroupIDArr;   // one for each locked shelf
    std::vector<int> levelHaveUsedTileKeyIndex;                   // places in the list above
    std::vector<merge6::LookAlike> levelChangeToSameGroupIDArr;
    std::vector<merge6::ShelfPlace> levelSlotPosType;
    std::vector<int> levelEveryStackRemoveTilesType;                     // whole groups in each layer
    std::vector<int> levelEveryStackKeepTilesType;                       // goods in each layer
    std::vector<int> levelTempAllTilesArr;                               // goods still to deal, by group
    std::map<int, std::map<int, std::vector<int>>> levelStackTilesMap;   // layer -> index -> slots
    std::map<int, std::map<int, int>> levelStackTilesLockMap;            // layer -> index -> 4: never swapped again
    std::map<int, int> levelStackContainerIndexMap;                      // board's number -> index
    std::map<int, int> levelTilesGroupAndTypeMap;
    std::map<int, int> levelTilesKeyAndKeyPoolIdxMap;   // place of a key -> its goods number

    // --- Not recorded ---
    std::string levelFileName;
    engine::Json::List levelDataJsonArr;   // the levels of "merge6levelData.json", once it has been read
    // The hidden layers that may change places, what the board shows in front and behind, and how well each layer fits.
    std::map<int, std::vector<int>> levelDeepStackContainerTilesMap;
    std::vector<std::vector<int>> levelDeepStackNextTilesArr, levelDeepStackLaterTilesArr;
    std::map<int, int> levelContainerPointsMap;

    // --- The steps of a deal, in the order in which they run ---
    void readLevelFile(const std::string& fileName, int level);
    void startGenerateMap();

    void initStackContainer(std::vector<int>& shelvesForBlanks);
    int getStackMaxBlank(int n) const;
    void randomPutBlankInContainer(const std::vector<int>& shelves, bool fresh);
    // `counts`: group -> goods to deal; empty: all groups whole.
    void calculateMaxStackAndTiles(const std::map<int, int>& counts, bool fresh);

    void exchangeTilesPosInStack();
    void exchangeTilesPosInStackRandom();
    void exchangeTilesPosInStackCountPair(bool first);
    void exchangeTilesPosInStackPutPair();
    void exchangeTilesPosInLast2StackCountPair();
    void removeBlankAndPutTiles();
    void randomTilesPositionAndStack();
    void changeSameTilesByCount();
    void checkFullRemoveTiles();

    void choiceSpecialContainerOrTile();
    void choiceUnknownGoods(std::vector<int>& groups);
    void choiceCountDownShelf(std::vector<int>& shelves);
    void keepSomeClocksOpen();
    void choiceGlassCountShelf(std::vector<int>& shelves);
    void choiceLockedDownShelf(std::vector<int>& shelves, std::vector<int>& groups);
    void choiceContainerLockKeyTile(std::vector<int>& groups);
    void choiceLockedGoods(std::vector<int>& groups);
    void createNewMapOfGroupAndType();

    // --- Small tools of the steps ---
    static std::string intToStringWith0(int value, int width);
    static std::mt19937 getMerge6_URBG();                      // a fresh one for each shuffle
    int insertStackMapOneByOne(int layer, int n, int value);   // how many found a free slot
    int getLevelStackNullCount(int layer) const;
    std::vector<std::pair<int, int>> getLevelStackNullPosIndex(int layer) const;   // {index, slot}
    int getLevelNotFullTilesSum() const;
    std::vector<int> getTileIndexFullAndFirst() const;

private:
    // Level files. False: the file holds no level that can be played.
    bool readLevel(const std::string& fileName, int level);
    bool readLevelMap(const engine::Json& map);
    bool getLevelDataByID(int level);
    bool isPlayable() const;
    void useBuiltInLayout(bool first);
    void scaleLevel();
    void setUpGoals();
    void dealFirstStoryLevel();

    // Layers
    void addLayer();
    int countHiddenBlanks() const;
    void putBlanks(int layer, int count, const std::vector<int>& shelves);
    void settleDepth(int goods);
    void dealFrontLayer(int& nextWhole);
    void dealHiddenLayer(int layer, int& nextWhole);
    void spreadNewGroups(int layer);
    void dealRest();
    void closeGaps();

    // Special goods
    std::optional<merge6::SlotPlace> findFirstGoods(int group) const;
    std::vector<int> pickKeyGroups(std::vector<int> candidates, int count) const;
    void keepKeysUnique(std::vector<int>& groups);

    // Deep layers
    void exchangeContainerTilesForDeepStack(int layer, int index);
    bool isDeepStackCandidate(int layer, int index);
    bool hasGoodsBehind(int layer, int index) const;
    int readShelvesSnapshot(int asking);   // the number of empty front slots
    void countPointsForEveryContainer();
    void exchangeContainerValueByType(int type, int layer, int index);

    // Refresh item
    void startRefreshLevelStackMap(const std::map<int, int>& goods);
    void refreshSpecialContainerOrTile(const std::map<int, int>& goods, const std::map<int, int>& features,
                                       const std::map<int, std::vector<int>>& shelves);
    void choiceLockedDownShelfForItem(const std::vector<int>& shelves, std::vector<int>& groups);
};
