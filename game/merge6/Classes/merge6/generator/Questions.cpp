#include "game/merge6/Classes/merge6/generator/Slots.h"
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"

#include <algorithm>

using namespace merge6;

namespace {

constexpr size_t kMostSlots = 6;

bool contains(const std::vector<int>& list, int value) {
    return std::ranges::find(list, value) != list.end();
}

bool isAt(const std::vector<int>& place, int layer, int index, int slot) {
    return place.size() >= 3 && place[0] == layer && place[1] == index && place[2] == slot;
}

bool contains(const std::vector<std::vector<int>>& places, int layer, int index, int slot) {
    return std::ranges::any_of(places, [&](const auto& place) { return isAt(place, layer, index, slot); });
}

}   // namespace

int merge6TilesGen::getTypeIdByGroup(int group) const {
    const auto found = levelTilesGroupAndTypeMap.find(group);
    return found == levelTilesGroupAndTypeMap.end() ? 0 : found->second;
}

// The map counts on through the hidden layers and names each shelf again there. A shelf that an item adds later takes
// one of those numbers, but has neither goods of its own nor the first shelf's feature.
int merge6TilesGen::getContainerIndexByCount(int shelf) const {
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
    if (layer > levelMaxStack || !index) {
        if (index) levelStackTilesLockMap[layer][index] = kSettled;
        return std::vector<int>(kMostSlots);
    }
    if (layer > 2 && !isPlayOperationRecord && merge6Config::getInstance()->stackMode != 2)
        exchangeContainerTilesForDeepStack(layer, index);
    std::vector<int> slots = levelStackTilesMap[layer][index];
    slots.resize(slots.size() + 2);
    return slots;
}

merge6Config::merge6TileFeature merge6TilesGen::getTileFeatureType(int layer, int shelf, int slot, int goods) {
    if (isTileUnknowGoods(layer, shelf, slot)) return merge6Config::kTileFeatureUnknowGoods;
    if (isTileLockedGoods(layer, shelf, slot)) return merge6Config::kTileFeatureLockedGoods;
    const auto [found, key] = isTileContainerKeyGoods(layer, shelf, slot);
    if (!found) return merge6Config::kTileFeatureNone;
    levelTilesKeyAndKeyPoolIdxMap[key] = goods;
    return merge6Config::kTileFeatureContainerKey;
}

merge6Config::merge6TileFeature merge6TilesGen::getTileFeatureTypeForItem(int layer, int shelf, int slot) const {
    if (isTileUnknowGoods(layer, shelf, slot)) return merge6Config::kTileFeatureUnknowGoods;
    return isTileLockedGoods(layer, shelf, slot) ? merge6Config::kTileFeatureLockedGoods
                                                 : merge6Config::kTileFeatureNone;
}

bool merge6TilesGen::isTileUnknowGoods(int layer, int shelf, int slot) const {
    return contains(levelUnknowGoodsGroupIDArr, layer, getContainerIndexByCount(shelf), slot);
}

bool merge6TilesGen::isTileLockedGoods(int layer, int shelf, int slot) const {
    return contains(levelLockedGoodsGroupIDArr, layer, getContainerIndexByCount(shelf), slot);
}

std::pair<bool, int> merge6TilesGen::isTileContainerKeyGoods(int layer, int shelf, int slot) const {
    const int index = getContainerIndexByCount(shelf);
    for (int key = 0; key < int(levelContainerKeyGroupIDArr.size()); ++key)
        if (isAt(levelContainerKeyGroupIDArr[key], layer, index, slot) && !contains(levelHaveUsedTileKeyIndex, key))
            return {true, key};
    return {false, -1};
}

merge6Config::merge6ContainerFeature merge6TilesGen::getContainerFeature(int shelf) const {
    if (isContainerCountDown(shelf)) return merge6Config::kContainerFeatureCountDown;
    if (isContainerGlassShelf(shelf)) return merge6Config::kContainerFeatureGlass;
    return isContainerLockedShelf(shelf) ? merge6Config::kContainerFeatureLocked : merge6Config::kContainerFeatureNone;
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
    for (int key = 0; key < int(levelContainerKeyGroupIDArr.size()); ++key) {
        if (contains(levelHaveUsedTileKeyIndex, key)) continue;
        levelHaveUsedTileKeyIndex.push_back(key);
        const auto made = levelTilesKeyAndKeyPoolIdxMap.find(key);
        return made == levelTilesKeyAndKeyPoolIdxMap.end() ? 0 : made->second;
    }
    return 0;
}

bool merge6TilesGen::getContainerKeyHaveUse(int goods) const {
    if (!goods) return true;
    const auto key = std::ranges::find(levelTilesKeyAndKeyPoolIdxMap, goods, [](const auto& e) { return e.second; });
    return key != levelTilesKeyAndKeyPoolIdxMap.end() && contains(levelHaveUsedTileKeyIndex, key->first);
}
