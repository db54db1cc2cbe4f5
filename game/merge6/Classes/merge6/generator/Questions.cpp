/*
 * Answers questions about a level in play: which goods lie on a shelf, which of them are special,
 * which shelves are closed and which keys are spent. A question about a shelf gives the board's
 * number, which getContainerIndexByCount turns into the layers' index, or 0 for none. Special
 * goods are found by their place, not by their group. Some questions also change the level:
 * getNextTilesArr may settle or exchange a shelf, and getTileFeatureType notes the goods of a key,
 * which the two key methods at the end look up.
 */
#include "game/merge6/Classes/merge6/generator/Slots.h"
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"

#include <algorithm>

using namespace merge6;

namespace {

constexpr size_t kMostSlots = 6;

bool contains(const std::vector<int>& list, int value) {
    return std::ranges::find(list, value) != list.end();
}

// The projection compares places alone, so the group stored with a good plays no part.
bool contains(const std::vector<PlacedGoods>& goods, SlotPlace place) {
    return std::ranges::find(goods, place, &PlacedGoods::place) != goods.end();
}

}   // namespace

int merge6TilesGen::getTypeIdByGroup(int group) const {
    const auto found = levelTilesGroupAndTypeMap.find(group);
    return found == levelTilesGroupAndTypeMap.end() ? 0 : found->second;
}

// The map counts on through the hidden layers and names each shelf again there. A shelf that an item adds later takes
// one of those numbers, but has neither goods of its own nor the first shelf's feature.
int merge6TilesGen::getContainerIndexByCount(int shelf) const {
    // If shelves 1 to 6 map to 1, 2, 3, 1, 2, 3, then shelf 2 gives 2, but shelf 5 gives 0,
    // because shelf 2 has that index already. This relies on the map being walked in rising shelf
    // number.
    const auto found = levelStackContainerIndexMap.find(shelf);
    if (found == levelStackContainerIndexMap.end()) return 0;
    const auto first = levelStackContainerIndexMap.begin();
    for (auto other = first; other != found; ++other)
        if (other->second == found->second) return 0;
    return found->second;
}

std::vector<int> merge6TilesGen::getNextTilesArr(int layer, int shelf, bool next) {
    const int index = getContainerIndexByCount(shelf);
    if (next) ++layer;
    // Past the last layer, or for a shelf without an index, the answer is six zeros. A real shelf
    // is also marked as settled in that layer.
    if (layer > levelMaxStack || !index) {
        if (index) levelStackTilesLockMap[layer][index] = kSettled;
        return std::vector<int>(kMostSlots);
    }
    // This must come before the slots are copied, so that the answer shows them after the
    // exchange. A replay makes no new exchange here; runStepExchangeSlotTiles can carry out a
    // given one.
    if (layer > 2 && !isReplay() && merge6Config::getInstance()->stackMode != 2)
        exchangeContainerTilesForDeepStack(layer, index);
    std::vector<int> slots = levelStackTilesMap[layer][index];
    // Two empty slots are added at the end, so three slots become five.
    slots.resize(slots.size() + 2);
    return slots;
}

merge6TileFeature merge6TilesGen::getTileFeatureType(int layer, int shelf, int slot, int goods) {
    if (isTileUnknownGoods(layer, shelf, slot)) return kTileFeatureUnknownGoods;
    if (isTileLockedGoods(layer, shelf, slot)) return kTileFeatureLockedGoods;
    const auto [found, key] = isTileContainerKeyGoods(layer, shelf, slot);
    if (!found) return kTileFeatureNone;
    // Ties the key's position in levelContainerKeyGroupIDArr to the goods number the caller gives.
    // Without this note setContainerKeyHaveUse and getContainerKeyHaveUse can't find the key by
    // its goods.
    levelTilesKeyAndKeyPoolIdxMap[key] = goods;
    return kTileFeatureContainerKey;
}

merge6TileFeature merge6TilesGen::getTileFeatureTypeForItem(int layer, int shelf, int slot) const {
    // Unlike getTileFeatureType this notes nothing, and a key counts as having no feature.
    if (isTileUnknownGoods(layer, shelf, slot)) return kTileFeatureUnknownGoods;
    return isTileLockedGoods(layer, shelf, slot) ? kTileFeatureLockedGoods : kTileFeatureNone;
}

bool merge6TilesGen::isTileUnknownGoods(int layer, int shelf, int slot) const {
    return contains(levelUnknownGoodsGroupIDArr, {layer, getContainerIndexByCount(shelf), slot});
}

bool merge6TilesGen::isTileLockedGoods(int layer, int shelf, int slot) const {
    return contains(levelLockedGoodsGroupIDArr, {layer, getContainerIndexByCount(shelf), slot});
}

std::pair<bool, int> merge6TilesGen::isTileContainerKeyGoods(int layer, int shelf, int slot) const {
    const SlotPlace place{layer, getContainerIndexByCount(shelf), slot};
    // A key is known by its position in the list, so the list must keep its order once keys are
    // noted or used. A spent key is passed over and its place looks ordinary.
    for (int key = 0; key < int(levelContainerKeyGroupIDArr.size()); ++key)
        if (levelContainerKeyGroupIDArr[key] == place && !contains(levelHaveUsedTileKeyIndex, key)) return {true, key};
    return {false, -1};
}

merge6ContainerFeature merge6TilesGen::getContainerFeature(int shelf) const {
    if (isContainerCountDown(shelf)) return kContainerFeatureCountDown;
    if (isContainerGlassShelf(shelf)) return kContainerFeatureGlass;
    return isContainerLockedShelf(shelf) ? kContainerFeatureLocked : kContainerFeatureNone;
}

bool merge6TilesGen::isContainerCountDown(int shelf) const {
    return contains(levelCountDownShelfContIDArr, getContainerIndexByCount(shelf));
}

bool merge6TilesGen::isContainerGlassShelf(int shelf) const {
    return contains(levelGlassShelfContIDArr, getContainerIndexByCount(shelf));
}

bool merge6TilesGen::isContainerLockedShelf(int shelf) const {
    return contains(levelLockedShelfContIDArr, getContainerIndexByCount(shelf));
}

int merge6TilesGen::setContainerKeyHaveUse(int goods) {
    if (goods) {
        const auto key =
            std::ranges::find(levelTilesKeyAndKeyPoolIdxMap, goods, [](const auto& e) { return e.second; });
        if (key != levelTilesKeyAndKeyPoolIdxMap.end()) levelHaveUsedTileKeyIndex.push_back(key->first);
        return goods;
    }
    // Without goods, the first unused key in list order is spent. The answer is its goods number,
    // or 0 if getTileFeatureType has not noted that key yet; 0 also means that no key was left.
    for (int key = 0; key < int(levelContainerKeyGroupIDArr.size()); ++key) {
        if (contains(levelHaveUsedTileKeyIndex, key)) continue;
        levelHaveUsedTileKeyIndex.push_back(key);
        const auto made = levelTilesKeyAndKeyPoolIdxMap.find(key);
        return made == levelTilesKeyAndKeyPoolIdxMap.end() ? 0 : made->second;
    }
    return 0;
}

bool merge6TilesGen::getContainerKeyHaveUse(int goods) const {
    // Goods 0 count as used, while goods that were never noted as a key do not.
    if (!goods) return true;
    const auto key = std::ranges::find(levelTilesKeyAndKeyPoolIdxMap, goods, [](const auto& e) { return e.second; });
    return key != levelTilesKeyAndKeyPoolIdxMap.end() && contains(levelHaveUsedTileKeyIndex, key->first);
}
