// Which goods are hidden, chained or keys, and which shelves are closed at first.

#include "game/merge6/Classes/merge6/generator/Shuffle.h"
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"

#include <algorithm>
#include <set>

using namespace merge6;

namespace {

constexpr size_t kFewest = 3;   // with fewer groups or shelves to choose from, a level does without
constexpr size_t kFewestForKeys = 5;
constexpr size_t kOpenShelves = 1;   // beside those that only a clear, a key or a video opens

void removeFirst(std::vector<int>& items, int item) {
    if (const auto found = std::ranges::find(items, item); found != items.end()) items.erase(found);
}

// So many shelves at least are left over.
void takeShelves(std::vector<int>& chosen, std::vector<int>& shelves, int count, size_t left) {
    // The old choice goes even if nothing new is chosen. What is chosen leaves `shelves`, so no
    // later step can close the same shelf again. With 4 shelves, a count of 5 and one to be left,
    // 3 are taken; with 2 shelves, none.
    chosen.clear();
    if (shelves.size() < kFewest) return;
    while (count-- > 0 && shelves.size() > left) chosen.push_back(takeAny(shelves));
}

bool isPaired(const std::vector<LookAlike>& pairs, int group) {
    return std::ranges::any_of(pairs, [=](const auto& pair) { return pair.group == group || pair.model == group; });
}

}   // namespace

void merge6TilesGen::choiceSpecialContainerOrTile() {
    // Both lists shrink from step to step, which keeps the special roles apart: a group that is
    // hidden or a key is no longer there to be chained, and a shelf is closed in one way at most.
    // The order of the calls thus decides who chooses first.
    std::vector<int> groups, shelves;
    for (int group = 1; group <= levelMaxTilesType; ++group) groups.push_back(group);
    choiceUnknownGoods(groups);
    // Shelves are chosen by the front layer, where they must have exactly kClearCount slots.
    for (const auto& [index, slots] : levelStackTilesMap[1])
        if (index < 1000 && int(slots.size()) == kClearCount) shelves.push_back(index);
    choiceCountDownShelf(shelves);
    choiceGlassCountShelf(shelves);
    choiceLockedDownShelf(shelves, groups);
    choiceLockedGoods(groups);
}

std::optional<SlotPlace> merge6TilesGen::findFirstGoods(int group) const {
    // The maps are walked in rising order, so this is the place nearest the front, and there the
    // lowest shelf index and slot.
    for (const auto& [layer, shelves] : levelStackTilesMap)
        for (const auto& [index, slots] : shelves)
            if (const auto slot = std::ranges::find(slots, group); slot != slots.end())
                return SlotPlace{layer, index, int(slot - slots.begin())};
    return {};
}

void merge6TilesGen::choiceUnknownGoods(std::vector<int>& groups) {
    levelUnknownGoodsGroupIDArr.clear();
    if (groups.size() < kFewest) return;
    for (int i = 0; i < level_unknowGoodsCount && !groups.empty(); ++i) {
        // One good of the group is hidden, the one nearest the front. A group that lies nowhere
        // still uses up one of the draws.
        const int group = takeAny(groups);
        if (const auto place = findFirstGoods(group)) levelUnknownGoodsGroupIDArr.push_back({*place, group});
    }
}

void merge6TilesGen::choiceCountDownShelf(std::vector<int>& shelves) {
    takeShelves(levelCountDownShelfContIDArr, shelves, level_countDownShelfCount, 0);   // they open by themselves
    keepSomeClocksOpen();
}

void merge6TilesGen::keepSomeClocksOpen() {
    const int count = int(levelCountDownShelfContIDArr.size());
    // Half, rounded down, and one more: 1 gives 1, 4 gives 3, 5 gives 3. Without count-down
    // shelves the earlier value stays.
    if (count) levelCountDownShelfKeepCount = count / 2 + 1;
}

void merge6TilesGen::choiceGlassCountShelf(std::vector<int>& shelves) {
    takeShelves(levelGlassShelfContIDArr, shelves, level_glassCount, kOpenShelves);
}

void merge6TilesGen::choiceLockedDownShelf(std::vector<int>& shelves, std::vector<int>& groups) {
    // Both speak of keys by their position in the key list, so they mean nothing once the keys are
    // chosen anew.
    levelHaveUsedTileKeyIndex.clear();
    levelTilesKeyAndKeyPoolIdxMap.clear();
    takeShelves(levelLockedShelfContIDArr, shelves, level_lockShelfCount, kOpenShelves);
    if (!levelLockedShelfContIDArr.empty()) choiceContainerLockKeyTile(groups);
}

// A key never lies on a locked shelf, nor does any good of its group.
void merge6TilesGen::choiceContainerLockKeyTile(std::vector<int>& groups) {
    levelContainerKeyGroupIDArr.clear();
    if (levelLockedShelfContIDArr.empty()) return;
    // A locked shelf counts with all its layers, since its index is the same in each. A group with
    // even one good there can't give a key.
    std::set<int> dealt, locked;
    for (const auto& [layer, shelves] : levelStackTilesMap)
        for (const auto& [index, slots] : shelves) {
            const bool isLocked =
                std::ranges::find(levelLockedShelfContIDArr, index) != levelLockedShelfContIDArr.end();
            (isLocked ? locked : dealt).insert(slots.begin(), slots.end());
        }
    // Filled in rising order, which pickKeyGroups relies on.
    std::vector<int> candidates;
    for (int group = 1; group <= levelMaxTilesType; ++group)
        if (dealt.contains(group) && !locked.contains(group) && std::ranges::find(groups, group) != groups.end())
            candidates.push_back(group);
    const int count = int(levelLockedShelfContIDArr.size());
    // If keys are too scarce, the locked shelves are given up altogether, so that none stays
    // closed without a key. Six locked shelves need at least seven candidates.
    if (candidates.size() < kFewestForKeys || int(candidates.size()) <= count) {
        levelLockedShelfContIDArr.clear();
        return;
    }
    const std::vector<int> keys = pickKeyGroups(std::move(candidates), count);
    // Candidates were seen on a shelf above, so a place is found for each. One key is made per
    // locked shelf.
    for (const int key : keys) levelContainerKeyGroupIDArr.push_back(*findFirstGoods(key));
    // Groups with goods behind a lock leave the list too, so that choiceLockedGoods does not chain
    // one of them.
    std::erase_if(groups, [&](int group) { return locked.contains(group); });
    for (const int key : keys) removeFirst(groups, key);
    if (merge6Config::getInstance()->sameGoodsPassOn) keepKeysUnique(groups);
}

std::vector<int> merge6TilesGen::pickKeyGroups(std::vector<int> candidates, int count) const {
    const merge6Config& config = *merge6Config::getInstance();
    // The caller passes more candidates than keys wanted, so the list can't run out. Mode 2 takes
    // the lowest groups, mode 1 draws at random.
    if (config.lockKeyMode == 2) {
        candidates.resize(size_t(count));
        return candidates;
    }
    std::vector<int> keys;
    while (int(keys.size()) < count) {
        if (config.lockKeyMode == 1) {
            keys.push_back(takeAny(candidates));
            continue;
        }
        auto key = candidates.begin();
        // Keys are spread out: the next one is at least lockKeyParam above the last, and the
        // search starts again from the lowest when none is. From 1, 2, 4, 5, 7 with a param of 3,
        // four keys are 1, 4, 7 and 2.
        if (!keys.empty()) key = std::ranges::lower_bound(candidates, keys.back() + config.lockKeyParam);
        if (key == candidates.end()) key = candidates.begin();
        keys.push_back(*key);
        candidates.erase(key);
    }
    return keys;
}

// No other group may look like a key: one that does changes places with a group that has its picture for itself.
void merge6TilesGen::keepKeysUnique(std::vector<int>& groups) {
    // Keys are stored as places, so their group is read from the layers anew. That stays right
    // after an exchange, which changes numbers but moves no place.
    const auto groupAt = [this](const SlotPlace& place) {
        return levelStackTilesMap[place.layer][place.index][place.slot];
    };
    for (const SlotPlace& place : levelContainerKeyGroupIDArr) {
        const int key = groupAt(place);
        if (!isPaired(levelChangeToSameGroupIDArr, key)) continue;
        int other = 0;
        // The search goes from the back to the front and passes over paired groups and those of
        // other keys. If nothing is found, the key stays as it is.
        for (int layer = levelMaxStack; layer >= 1 && !other; --layer)
            for (const auto& [index, slots] : levelStackTilesMap[layer])
                for (const int group : slots)
                    if (!other && group > 0 && !isPaired(levelChangeToSameGroupIDArr, group) &&
                        std::ranges::find(levelContainerKeyGroupIDArr, group, groupAt) ==
                            levelContainerKeyGroupIDArr.end())
                        other = group;
        if (!other) continue;
        removeFirst(groups, other);
        removeFirst(groups, key);
        // Both numbers change in one pass. With key 2 and other 9, a 2 becomes 9 and a 9 becomes
        // 2; two passes in turn would make them all one group.
        for (auto& [layer, shelves] : levelStackTilesMap)
            for (auto& [index, slots] : shelves)
                for (int& group : slots) group = group == key ? other : group == other ? key : group;
        // The hidden good keeps its place but now has the other number. The key itself can't be
        // hidden, as hidden groups left the list before keys were chosen.
        for (PlacedGoods& unknown : levelUnknownGoodsGroupIDArr)
            if (unknown.group == other) unknown.group = key;
    }
}

// A chained good waits on its shelf until two of its kind join it, so these must never lie behind it. Neither is
// another good chained that lies on or behind its layer, else two could wait for each other.
void merge6TilesGen::choiceLockedGoods(std::vector<int>& groups) {
    const merge6Config& config = *merge6Config::getInstance();
    levelLockedGoodsGroupIDArr.clear();
    if (level_lockedCount <= 0 || groups.size() < kFewest) return;
    // A copy, since groups ruled out only because of a chain nearby should stay in `groups`.
    std::vector<int> candidates = groups;
    if (config.sameGoodsPassOn) {
        for (const LookAlike& pair : levelChangeToSameGroupIDArr)
            for (const int group : {pair.group, pair.model}) removeFirst(candidates, group);
        if (candidates.size() < kFewest) return;
    }

    // Tries the places of a group from the front and takes the first with none of the group behind
    // it on the same shelf. Shelves with fewer than kClearCount slots are passed over, as the set
    // could not come together there.
    const auto findPlace = [&](int group) -> std::optional<SlotPlace> {
        for (int layer = 1; layer <= levelMaxStack; ++layer)
            for (const auto& [index, slots] : levelStackTilesMap[layer]) {
                if (int(slots.size()) < kClearCount) continue;
                const auto slot = std::ranges::find(slots, group);
                if (slot == slots.end()) continue;
                bool behind = false;
                for (int next = layer + 1; next <= levelMaxStack; ++next)
                    behind |= std::ranges::count(levelStackTilesMap[next][index], group) > 0;
                if (!behind) return SlotPlace{layer, index, int(slot - slots.begin())};
            }
        return {};
    };
    // Every round uses up a candidate, so the loop ends even if fewer goods can be chained than
    // the level asks for.
    while (int(levelLockedGoodsGroupIDArr.size()) < level_lockedCount && !candidates.empty()) {
        const int group = takeAny(candidates);
        const auto place = findPlace(group);
        if (!place) continue;
        levelLockedGoodsGroupIDArr.push_back({*place, group});
        removeFirst(groups, group);
        // For a good chained in layer 2 of shelf 5, all groups on shelf 5 from layer 2 to the last
        // are out. Those in layer 1 may still be chosen.
        for (int layer = place->layer; layer <= levelMaxStack; ++layer)
            for (const int other : levelStackTilesMap[layer][place->index]) removeFirst(candidates, other);
    }
}
