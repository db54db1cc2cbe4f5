/*
 * Deals the goods of a running level anew. The goods still hidden are added to the counts passed
 * in, all slots are emptied, and the layers are filled again by the same passes that build a
 * level, with fresh set to false. Unknown goods, shelf keys and locked goods are chosen afterwards
 * from the groups that remain. The last functions change the type of whole groups in
 * levelTilesGroupAndTypeMap and leave the layers alone, since slots hold group numbers.
 */
#include "engine/time/Random.h"
#include "game/merge6/Classes/merge6/generator/Slots.h"
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"

#include <algorithm>

// goods and features are copies, because the hidden goods are added to them. layers gives the
// layer shown on each shelf; counting starts with the one behind it.
void merge6TilesGen::cleanDataInitDataForItem(int level, std::map<int, int> goods, std::map<int, int> features,
                                              const std::map<int, std::vector<int>>& shelves,
                                              const std::map<int, int>& layers) {
    const merge6Config& config = *merge6Config::getInstance();
    const bool complete = config.refreshMode == 2;
    for (const auto& [shelf, shown] : layers) {
        const int index = getContainerIndexByCount(shelf);
        // The board has counted the layer in front.
        for (auto layer = levelStackTilesMap.upper_bound(shown); index && layer != levelStackTilesMap.end(); ++layer) {
            const std::vector<int>& slots = layer->second[index];
            for (int slot = 0; slot < int(slots.size()); ++slot) {
                const int group = slots[slot];
                // Free and blank slots are below 1, and groups in levelDelGroupIDArr are not to
                // come back.
                if (group < 1 || std::ranges::find(levelDelGroupIDArr, group) != levelDelGroupIDArr.end()) continue;
                ++goods[group];
                const auto feature = getTileFeatureTypeForItem(layer->first, shelf, slot);
                if (feature != merge6::kTileFeatureNone) ++features[feature];
            }
        }
    }
    // Must run before the counts are completed, or a group with nothing left would return as a
    // whole one. In refresh mode 2 a group with a single good left gets kClearCount again.
    std::erase_if(goods, [](const auto& group) { return group.first < 1 || group.second < 1; });
    if (complete)
        for (auto& [group, count] : goods) count = merge6::kClearCount;

    // Blanks are wiped as well. The counting above reads these slots, so it has to be finished by
    // now.
    for (auto& [layer, all] : levelStackTilesMap)
        for (auto& [index, slots] : all) std::ranges::fill(slots, merge6::kFree);
    startRefreshLevelStackMap(goods);
    refreshSpecialContainerOrTile(goods, features, shelves);
}

void merge6TilesGen::startRefreshLevelStackMap(const std::map<int, int>& goods) {
    std::vector<int> shelves;
    for (const auto& [index, slots] : levelStackTilesMap[1])
        if (slots.size() >= 3) shelves.push_back(index);
    // Blanks come before the goods, because the depth is worked out from the slots that are still
    // free.
    randomPutBlankInContainer(shelves, false);
    calculateMaxStackAndTiles(goods, false);
    exchangeTilesPosInStackCountPair(false);
    removeBlankAndPutTiles();
    checkFullRemoveTiles();
    // Comes last, since the passes before it can leave a shelf empty in one layer and filled in a
    // deeper one.
    closeGaps();
}

void merge6TilesGen::refreshSpecialContainerOrTile(const std::map<int, int>& goods, const std::map<int, int>& features,
                                                   const std::map<int, std::vector<int>>& shelves) {
    const auto countOf = [&](int feature) {
        const auto found = features.find(feature);
        return found == features.end() ? 0 : found->second;
    };
    std::vector<int> groups;
    for (const auto& [group, count] : goods) groups.push_back(group);

    level_unknowGoodsCount = countOf(merge6::kTileFeatureUnknownGoods);
    choiceUnknownGoods(groups);
    const auto locked = shelves.find(merge6::kContainerFeatureLocked);
    choiceLockedDownShelfForItem(locked == shelves.end() ? std::vector<int>() : locked->second, groups);
    level_lockedCount = countOf(merge6::kTileFeatureLockedGoods);
    choiceLockedGoods(groups);
}

// Shelves that are still closed stay so, and only their keys are chosen anew.
void merge6TilesGen::choiceLockedDownShelfForItem(const std::vector<int>& shelves, std::vector<int>& groups) {
    // Keys and indices from the earlier choice must not mix with the new ones.
    levelLockedShelfContIDArr.clear();
    levelContainerKeyGroupIDArr.clear();
    levelHaveUsedTileKeyIndex.clear();
    levelTilesKeyAndKeyPoolIdxMap.clear();
    level_lockShelfCount = int(shelves.size());
    for (const int shelf : shelves) levelLockedShelfContIDArr.push_back(getContainerIndexByCount(shelf));
    choiceContainerLockKeyTile(groups);
}

std::vector<int> merge6TilesGen::changeTilesTypeToTypeForItem(const std::vector<int>& types, int newType) {
    std::vector<int> changed;
    for (const int old : types)
        for (auto& [group, type] : levelTilesGroupAndTypeMap)
            if (type == old) {
                type = newType;
                changed.push_back(group);
            }
    return changed;
}

// Answers -1 when groups covers every number from 1 to levelMaxTilesType.
int merge6TilesGen::getOneTilesGIDExceptInArr(const std::vector<int>& groups) const {
    std::vector<int> others;
    for (int group = 1; group <= levelMaxTilesType; ++group)
        if (std::ranges::find(groups, group) == groups.end()) others.push_back(group);
    return others.empty() ? -1 : others[engine::random().uniform(0, int(others.size()) - 1)];
}

void merge6TilesGen::changeTilesGroupTypeMapForItem(const std::vector<int>& groups, int group) {
    // An unknown group changes nothing. Groups from the list that have no type yet are added to
    // the map.
    const auto source = levelTilesGroupAndTypeMap.find(group);
    if (source == levelTilesGroupAndTypeMap.end()) return;
    const int type = source->second;
    for (const int other : groups) levelTilesGroupAndTypeMap[other] = type;
}
