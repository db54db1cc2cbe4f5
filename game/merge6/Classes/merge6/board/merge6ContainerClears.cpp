#include "engine/events/Events.h"
#include "game/merge6/Classes/merge6/board/BoardEvents.h"
#include "game/merge6/Classes/merge6/board/BoardTools.h"
#include "game/merge6/Classes/merge6/board/merge6Container.h"
#include "game/merge6/Classes/merge6/state/PlayRecords.h"
#include "game/zyr_utils/Tarnix/SoundSwitches.h"

#include <algorithm>

using namespace engine;
using namespace board;

// Three of a kind clear; and what the items take, change and count.

namespace {

constexpr int kGroupHasLeft = 4;
constexpr int kComboSounds = 5;
constexpr int kLeavingZ = 42;

template <class T> bool has(const std::vector<T>& list, T value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

}   // namespace

merge6Container::Tiles merge6Container::takeTiles(const std::function<bool(const merge6Tile&)>& matches, size_t most) {
    Tiles taken;
    for (auto& slot : _tiles) {
        if (!slot || taken.size() >= most || !matches(*slot)) continue;
        dealer().levelRemovedGroupIDMap[slot->getGroupId()] = kGroupHasLeft;
        taken.push_back(std::exchange(slot, nullptr));
    }
    return taken;
}

void merge6Container::checkRemoveTiles() {
    for (merge6Container* shelf : _shelves) {
        const int type = shelf->_containerType;
        const bool clearsEarly = type == shelfType::kFourSlots || type == shelfType::kFiveSlots;
        if (type != shelfType::kOrdinary && !clearsEarly) continue;
        std::map<int, int> counts;
        int goods = 0;
        for (const auto& tile : shelf->_tiles)
            if (tile) ++counts[tile->getTileType()], ++goods;
        if (!clearsEarly && goods < shelf->_tilsCountIn) continue;
        const auto full = std::find_if(counts.begin(), counts.end(),
                                       [](const auto& entry) { return entry.second >= merge6::kClearCount; });
        if (full == counts.end() || full->first < 1) continue;
        shelf->_fullTilesRemove = true;
        shelf->removeTileByTypeWithAnim(full->first);
    }
}

void merge6Container::removeTileByTypeWithAnim(int tileType) {
    const Tiles taken = takeTiles([tileType](const merge6Tile& tile) { return tile.getTileType() == tileType; },
                                  size_t(merge6::kClearCount));
    for (const auto& tile : taken) spendKey(tile);
    clearWithAnim(taken);
    if (dealer().hasGoals()) countForGoal(tileType);
}

// With all that the player sees and hears of it.
void merge6Container::clearWithAnim(const Tiles& taken) {
    gotoNextTilesStack();
    int& combo = dealer().levelComboSoundIndex;
    combo = combo % kComboSounds + 1;
    merge6::playRecords().countClear();
    zyrutils::playSound(merge6::kComboSoundPrefix + std::to_string(combo) + ".mp3");
    for (const auto& tile : taken) {
        tile->setLocalZ(kLeavingZ);
        tile->playRemoveSelfAnim();
    }
    events().send(merge6::kComboCleared);
}

void merge6Container::removeTilesWithTileGroupID(int groupId) {
    for (merge6Container* shelf : _shelves) {
        const Tiles taken = shelf->takeTiles([=](const merge6Tile& tile) { return tile.getGroupId() == groupId; });
        if (!taken.empty()) shelf->clearWithAnim(taken);
    }
}

bool merge6Container::removeTiles(const std::function<bool(const merge6Tile&)>& matches) {
    for (const auto& tile : takeTiles(matches)) tile->leave();
    return gotoNextTilesStack();
}
bool merge6Container::removeTile(const merge6Tile* tile) {
    return removeTiles([tile](const merge6Tile& other) { return &other == tile; });
}
bool merge6Container::removeTile(int index) {
    return removeTile(getTilePointerByIndex(index));
}
bool merge6Container::removeTileByType(int groupId) {
    return removeTiles([groupId](const merge6Tile& tile) { return tile.getGroupId() == groupId; });
}
bool merge6Container::removeAllTiles() {
    return removeTiles([](const merge6Tile&) { return true; });
}

void merge6Container::countForGoal(int tileType) {
    if (countsAllClears()) {
        ++dealer().levelCollectCount;
    } else {
        auto& collected = dealer().levelCollectGoodsCountMap;
        const auto goal = collected.find(tileType);
        if (goal == collected.end()) return;
        ++goal->second;
    }
    events().send(merge6::kGoalProgressed);
}

bool merge6Container::isGameOver(int mode) const {
    return std::all_of(_shelves.begin(), _shelves.end(), [mode](const merge6Container* shelf) {
        if (mode > 0 && shelf->_containerType == shelfType::kSingleSlot) return true;   // takes nothing anyway
        return std::all_of(shelf->_tiles.begin(), shelf->_tiles.end(),
                           [mode](const auto& tile) { return (tile != nullptr) == (mode > 0); });
    });
}

// --- Hammer: one whole group, in front and behind ---

void merge6Container::removeTilesByUseDelItem(int groupId) {
    for (merge6Container* shelf : _shelves) {
        const auto isOfGroup = [groupId](const merge6Tile& tile) { return tile.getGroupId() == groupId; };
        Tiles taken = shelf->takeTiles(isOfGroup);
        const size_t inFront = taken.size();
        for (auto& shadow : shelf->_shadowTiles) {
            if (!shadow || !isOfGroup(*shadow)) continue;
            dealer().levelRemovedGroupIDMap[groupId] = kGroupHasLeft;
            taken.push_back(std::exchange(shadow, nullptr));
        }
        for (const auto& tile : taken) {
            shelf->spendKey(tile);
            tile->setLocalZ(kLeavingZ);
            tile->playRemoveSelfAnimItem();
        }
        if (inFront > 0) shelf->gotoNextTilesStack();
        const bool hasMoreBehind = shelf->_tilsPoolID < dealer().getNowLevelMaxStack() - 1;
        if (taken.size() > inFront && shelf->getShadowTilesCount() == 0 && hasMoreBehind) shelf->addShadowBlanks();
    }
}

std::vector<merge6Container::IntList> merge6Container::getContainerCurrentTilesInfo() const {
    std::vector<IntList> info;
    for (const merge6Container* shelf : _shelves) {
        for (const auto& tile : shelf->_tiles)
            if (tile) info.push_back({tile->getGroupId(), 1, 0});
        for (const auto& shadow : shelf->_shadowTiles)
            if (shadow) info.push_back({shadow->getGroupId(), 0, 1});
    }
    return info;
}

// --- New deal ---

void merge6Container::getTilesGroupID(std::map<int, int>& counts) const {
    for (const merge6Container* shelf : _shelves)
        for (const auto& tile : shelf->_tiles)
            if (tile) ++counts[tile->getGroupId()];
}

void merge6Container::resetContainerTilesStack() {
    for (merge6Container* shelf : _shelves) {
        for (auto& tile : shelf->_tiles)
            if (tile) std::exchange(tile, nullptr)->leave();
        shelf->clearShadows();
        shelf->_tilsPoolID = 1;
        shelf->setOnlyOneContainerOver(false);
        // With few goods left there may be no key for a locked shelf any more.
        if (!dealer().isContainerLockedShelf(shelf->_containerId))
            shelf->removeContainerFeature(merge6::kContainerFeatureLocked);
    }
}

void merge6Container::getContainerFeatureWorking(std::map<int, IntList>& shelvesByFeature) const {
    for (const merge6Container* shelf : _shelves)
        if (shelf->_containerFeature == merge6::kContainerFeatureLocked && !shelf->_featureRemoved)
            shelvesByFeature[merge6::kContainerFeatureLocked].push_back(shelf->_containerId);
}

void merge6Container::getContainerTilesFeatureWorking(std::map<int, int>& countsByFeature) const {
    for (const merge6Container* shelf : _shelves)
        for (const auto& tile : shelf->_tiles) {
            const int feature = tile ? tile->getFeatureType() : merge6::kTileFeatureNone;
            if (feature == merge6::kTileFeatureUnknownGoods || feature == merge6::kTileFeatureLockedGoods)
                ++countsByFeature[feature];
        }
}

// --- Magic wand ---

void merge6Container::getTilesTypeID(std::map<int, IntList>& groupsByType) const {
    for (const merge6Container* shelf : _shelves)
        for (const auto& tile : shelf->_tiles)
            if (tile) groupsByType[tile->getTileType()].push_back(tile->getGroupId());
}

void merge6Container::refreshTilesInfoInArrForItem(const IntList& groupIds) {
    const auto change = [&groupIds](merge6Tile* tile) {
        if (!tile || !has(groupIds, tile->getGroupId())) return false;
        const int type = dealer().getTypeIdByGroup(tile->getGroupId());
        tile->playExchangeTypeAnimItem(type);
        tile->refreshTypeInfo(type);
        return true;
    };
    for (merge6Container* shelf : _shelves) {
        for (const auto& tile : shelf->_tiles) {
            if (!change(tile)) continue;
            shelf->spendKey(tile);
            tile->removeWorkfeature();
        }
        for (const auto& shadow : shelf->_shadowTiles) change(shadow);
    }
}
