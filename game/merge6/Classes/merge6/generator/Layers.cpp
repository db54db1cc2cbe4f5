// How deep a level is, which slots stay empty, and which groups each layer begins, continues and completes.

#include "engine/time/Random.h"
#include "game/merge6/Classes/merge6/generator/Shuffle.h"
#include "game/merge6/Classes/merge6/generator/Slots.h"
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"

#include <algorithm>
#include <cmath>
#include <numeric>

using namespace merge6;

namespace {

// Sub-shelves of a conveyor are numbered place * 10000 + sub, so the second one at place 3 is
// 30002. Plain shelves use the bare place, and the two can't meet while there are fewer than 10000
// places.
constexpr int kConveyorIndex = 10000;

int draw(int low, int high) {
    return engine::random().uniform(low, high);
}

// Up to `count` different ones; fewer when there aren't as many.
std::vector<int> pick(std::vector<int> items, int count) {
    // items is a copy that shrinks with each draw, so the caller's list stays whole and no entry
    // is picked twice.
    std::vector<int> picked;
    while (count-- > 0 && !items.empty()) picked.push_back(takeAny(items));
    return picked;
}

}   // namespace

// Builds stackLimit empty layers from levelSlotPosType, which must be filled by then. The sizes
// are taken from the front layer alone, as addLayer gives each layer the same shelves.
void merge6TilesGen::initStackContainer(std::vector<int>& shelvesForBlanks) {
    levelStackTilesMap.clear();
    levelStackTilesLockMap.clear();
    levelStackContainerIndexMap.clear();
    levelEveryStackMaxSlot = levelEveryStackMaxContainer = levelMaxContainer = 0;
    for (int layer = 1; layer <= merge6Config::getInstance()->stackLimit; ++layer) addLayer();
    if (levelStackTilesMap.empty()) return;
    const auto& front = levelStackTilesMap.begin()->second;
    levelEveryStackMaxContainer = int(front.size());
    for (const auto& [index, slots] : front) {
        levelEveryStackMaxSlot += int(slots.size());
        // putBlanks may write to the second slot, so shelves with a single slot are left out.
        if (slots.size() > 1) shelvesForBlanks.push_back(index);
    }
}

void merge6TilesGen::addLayer() {
    // The new number is the size plus one, which keeps the layers numbered from 1 without gaps.
    auto& layer = levelStackTilesMap[int(levelStackTilesMap.size()) + 1];
    const auto number = [this](int index) {
        // The running number goes on from layer to layer. With a plain shelf at place 1 and a
        // conveyor at place 2, the first layer gives 1 to index 1, 2 to 20000 and 3 to 20001.
        levelStackContainerIndexMap.emplace(int(levelStackContainerIndexMap.size()) + 1, index);
    };
    for (int place = 1; place <= int(levelSlotPosType.size()); ++place) {
        const int type = levelSlotPosType[place - 1].type;
        if (shelfType::isConveyor(type)) {
            // The conveyor itself gets a number but no slots; only its sub-shelves hold goods.
            number(place * kConveyorIndex);
            for (int sub = 1; sub <= kSubShelfCount; ++sub) {
                number(place * kConveyorIndex + sub);
                layer[place * kConveyorIndex + sub].assign(size_t(kSubShelfSlots), kFree);
            }
        } else {
            number(place);
            layer[place].assign(size_t(shelfType::slotsOf(type)), kFree);
        }
    }
    levelMaxContainer += int(layer.size());
}

int merge6TilesGen::getStackMaxBlank(int n) const {
    // Two thirds of the front slots, rounded down, are the upper limit: with 40 slots, 30 becomes
    // 26 and 14 stays 14.
    return std::min(n, int(levelEveryStackMaxSlot * 2 / 3.0));
}

int merge6TilesGen::countHiddenBlanks() const {
    const merge6Config& config = *merge6Config::getInstance();
    // The settings are in tenths. With 33 slots a draw of 2 gives 6.6, cut to 6 blanks.
    const auto share = float(draw(config.blankCountMin, config.blankCountMax) / 10.0);
    return int(float(levelEveryStackMaxSlot) * share);
}

void merge6TilesGen::randomPutBlankInContainer(const std::vector<int>& shelves, bool fresh) {
    for (const auto& [layer, slots] : levelStackTilesMap) {
        int count = fresh && layer == 1 ? levelFirstStackBlankNum : countHiddenBlanks();
        // The front asks for at least one blank even when the level or the draw says 0.
        if (layer == 1) count = std::max(1, count);
        putBlanks(layer, count, shelves);
    }
    // putBlanks uses the first slots of a shelf, and this spreads the blanks over all of them. The
    // slots should hold no goods yet.
    std::mt19937 engine = getMerge6_URBG();
    for (auto& [layer, all] : levelStackTilesMap)
        for (auto& [index, slots] : all) shuffle(slots, engine);
}

// At most two on each shelf, at its first slots.
void merge6TilesGen::putBlanks(int layer, int count, const std::vector<int>& shelves) {
    auto& all = levelStackTilesMap[layer];
    // Two separate draws, so a shelf can be in both and then gets its second blank beside the
    // first. A count of 7 asks for 3 shelves and then 4. With only 5 shelves a count of 14 gives
    // 10 blanks, not 14.
    const std::vector<int> once = pick(shelves, count / 2), again = pick(shelves, count - count / 2);
    for (const int index : once) all[index][0] = kBlank;
    for (const int index : again) {
        std::vector<int>& slots = all[index];
        slots[slots[0] == kBlank ? 1 : 0] = kBlank;
    }
}

// From here on levelTempAllTilesArr holds, for each group, the goods still to be dealt. Each deal
// takes off what it really placed, and dealRest puts down the remainder. Without counts a fresh
// level gets every group whole.
void merge6TilesGen::calculateMaxStackAndTiles(const std::map<int, int>& counts, bool fresh) {
    const bool whole = fresh && counts.empty();
    levelTempAllTilesArr.assign(size_t(levelMaxTilesType) + 1, whole ? kClearCount : 0);
    // Groups start at 1. Entry 0 stays 0 so that the searches through the array never answer with
    // it.
    levelTempAllTilesArr[0] = 0;
    for (const auto& [group, count] : counts)
        if (group >= 1 && group <= levelMaxTilesType) levelTempAllTilesArr[group] = count;

    settleDepth(std::accumulate(levelTempAllTilesArr.begin(), levelTempAllTilesArr.end(), 0));
    levelEveryStackRemoveTilesType.clear();
    for (int layer = 1; layer <= levelMaxStack; ++layer) {
        int groups = 0;
        // Only the deepest layer is measured, as it may be too small for a drawn number of whole
        // groups. With room for four groups or fewer it gets just as many as fit.
        const int room = layer == levelMaxStack ? getLevelStackNullCount(layer) : 0;
        if (layer == 1 && fresh) {
            groups = levelEveryStackMaxSlot < 37 ? 4 : 5;
        } else if (layer < levelMaxStack || room > 4 * kClearCount) {
            groups = draw(2, 4);
        } else {
            groups = room / kClearCount;
        }
        levelEveryStackRemoveTilesType.push_back(groups);
    }

    // Shared by all layers and only moving up, so no group is dealt as a whole twice.
    int nextWhole = 1;
    for (int layer = 1; layer <= levelMaxStack; ++layer) {
        if (layer == 1 && fresh) {
            dealFrontLayer(nextWhole);
        } else {
            dealHiddenLayer(layer, nextWhole);
        }
    }
    dealRest();
}

// As many layers as the goods need, beyond the limit if they must.
void merge6TilesGen::settleDepth(int goods) {
    // Notes for each layer how many goods it can take. With 30 free slots in each layer and 50
    // goods, the entries are 30 and 20 and the depth is 2.
    levelEveryStackKeepTilesType.clear();
    for (levelMaxStack = 1;; ++levelMaxStack) {
        if (levelMaxStack > int(levelStackTilesMap.size())) {
            addLayer();
            std::vector<int> shelves;
            for (const auto& [index, slots] : levelStackTilesMap[levelMaxStack])
                if (slots.size() > 1) shelves.push_back(index);
            // Layers beyond the limit were not there when the blanks were put, so they get theirs
            // here, before their room is counted.
            putBlanks(levelMaxStack, countHiddenBlanks(), shelves);
            std::mt19937 engine = getMerge6_URBG();
            for (auto& [index, slots] : levelStackTilesMap[levelMaxStack]) shuffle(slots, engine);
        }
        const int room = getLevelStackNullCount(levelMaxStack);
        levelEveryStackKeepTilesType.push_back(std::min(room, goods));
        goods -= room;
        // A layer without any free slot also ends the search; otherwise layers would be added
        // without end.
        if (goods <= 0 || !room) return;
    }
}

// Whole groups, then pairs of further ones, then a single good: the front is full but for its blanks.
void merge6TilesGen::dealFrontLayer(int& nextWhole) {
    const int clearCount = kClearCount;
    // Finds the next group that is still whole and puts count goods of it in the front. Each kind
    // of deal has its own cursor, but groups already used are no longer whole and are passed over,
    // so a group gets either a full set, a pair or a single.
    const auto deal = [&](int& from, int count) {
        while (from <= levelMaxTilesType && levelTempAllTilesArr[from] < clearCount) ++from;
        if (from > levelMaxTilesType) return;
        levelTempAllTilesArr[from] -= insertStackMapOneByOne(1, count, from);
        ++from;
    };
    const int whole = levelEveryStackRemoveTilesType[0];
    // With kClearCount at 3, 27 goods and 4 whole groups leave 15: seven pairs and a single. The
    // result is negative when there are fewer goods than the whole groups need, and then neither
    // pairs nor a single follow.
    const int rest = levelEveryStackKeepTilesType[0] - clearCount * whole;
    int nextPair = 1, nextSingle = 1;
    for (int i = 0; i < whole; ++i) deal(nextWhole, clearCount);
    for (int i = 0; i < rest / 2; ++i) deal(nextPair, 2);
    if (rest > 0 && rest % 2) deal(nextSingle, 1);
}

// Most of what earlier layers have begun, some whole groups, and the beginnings of new ones.
void merge6TilesGen::dealHiddenLayer(int layer, int& nextWhole) {
    const merge6Config& config = *merge6Config::getInstance();
    int begun = getLevelNotFullTilesSum();
    // Holds some begun goods back for deeper layers. With 20 begun and limits of 2 and 6, between
    // 14 and 18 are dealt here.
    if (begun > config.holdBackMax) begun = draw(begun - config.holdBackMax, begun - config.holdBackMin);

    for (int i = 0; i < levelEveryStackRemoveTilesType[layer - 1]; ++i) {
        while (nextWhole <= levelMaxTilesType && levelTempAllTilesArr[nextWhole] < kClearCount) ++nextWhole;
        if (nextWhole > levelMaxTilesType) break;
        levelTempAllTilesArr[nextWhole] -= insertStackMapOneByOne(layer, kClearCount, nextWhole);
        ++nextWhole;
    }
    for (; begun > 0; --begun) {
        const int group = getTileIndexFullAndFirst()[1];
        // Stops when no goods are left or the layer is full.
        if (group < 0 || !insertStackMapOneByOne(layer, 1, group)) break;
        --levelTempAllTilesArr[group];
    }
    spreadNewGroups(layer);
}

// Half of the free slots or more get the first good of a new group each, the others the second goods of the same.
void merge6TilesGen::spreadNewGroups(int layer) {
    const int share = draw(5, 7);
    // A list made beforehand, so filling slots in the loop doesn't disturb it.
    const auto places = getLevelStackNullPosIndex(layer);
    // Rounded up: a share of 6 with 9 places gives 5.4 and so 6 new groups.
    const int limit = int(std::ceil(float(share) / 10 * float(places.size())));
    std::vector<int> begun;
    size_t nextBegun = 0;
    for (const auto& [index, slot] : places) {
        int group = -1;
        if (int(begun.size()) < limit) {
            const std::vector<int> fullAndFirst = getTileIndexFullAndFirst();
            // Taking one good makes the group incomplete, so the next call answers with another
            // one.
            group = fullAndFirst[0];
            if (group >= 0) begun.push_back(group);
            // Without a whole group left, the lowest group with any goods steps in. It isn't noted
            // as begun, so it gets no second good from the branch below.
            if (group < 0) group = fullAndFirst[1];
        } else {
            while (nextBegun < begun.size() && !levelTempAllTilesArr[begun[nextBegun]]) ++nextBegun;
            if (nextBegun < begun.size()) group = begun[nextBegun++];
        }
        // No goods are left for this slot, and it stays free.
        if (group < 0) continue;
        levelStackTilesMap[layer][index][slot] = group;
        --levelTempAllTilesArr[group];
    }
}

// A group that isn't complete could never be cleared, so what is left goes wherever there is room, deepest layer first.
// The depth was chosen so that all goods fit.
void merge6TilesGen::dealRest() {
    for (int layer = levelMaxStack; layer >= 1; --layer)
        for (int group = 1; group <= levelMaxTilesType; ++group)
            if (int& count = levelTempAllTilesArr[group]) count -= insertStackMapOneByOne(layer, count, group);
}

// Goods come forward when those before them are gone, so none may lie behind an empty layer of their shelf.
void merge6TilesGen::closeGaps() {
    if (levelStackTilesMap.empty()) return;
    for (auto& [index, front] : levelStackTilesMap[1]) {
        // The layer this shelf's next goods belong in. With goods in layers 1, 3 and 4, layer 3 is
        // swapped into 2 and then 4 into 3. The layers must be visited from front to back for
        // this.
        int target = 1;
        for (auto& [layer, all] : levelStackTilesMap) {
            std::vector<int>& slots = all[index];
            if (!hasGoods(slots)) continue;
            if (layer != target) slots.swap(levelStackTilesMap[target][index]);
            ++target;
        }
    }
}

// Fills free slots in shelf order and returns how many it wrote, which is less than n when the
// layer runs out. Callers must subtract that result and not n.
int merge6TilesGen::insertStackMapOneByOne(int layer, int n, int value) {
    int written = 0;
    for (auto& [index, slots] : levelStackTilesMap[layer])
        for (int& slot : slots) {
            if (written >= n) return written;
            if (slot >= 0) continue;
            slot = value;
            ++written;
        }
    return written;
}

int merge6TilesGen::getLevelStackNullCount(int layer) const {
    // A lookup with find, since a layer that doesn't exist counts as having no room.
    const auto found = levelStackTilesMap.find(layer);
    if (found == levelStackTilesMap.end()) return 0;
    int count = 0;
    for (const auto& [index, slots] : found->second)
        count += int(std::ranges::count_if(slots, [](int slot) { return slot < 0; }));
    return count;
}

std::vector<std::pair<int, int>> merge6TilesGen::getLevelStackNullPosIndex(int layer) const {
    std::vector<std::pair<int, int>> places;
    const auto found = levelStackTilesMap.find(layer);
    if (found == levelStackTilesMap.end()) return places;
    for (const auto& [index, slots] : found->second)
        for (int slot = 0; slot < int(slots.size()); ++slot)
            if (slots[slot] < 0) places.emplace_back(index, slot);
    return places;
}

int merge6TilesGen::getLevelNotFullTilesSum() const {
    int sum = 0;
    for (const int count : levelTempAllTilesArr) {
        // Sums only up to the first whole group. With kClearCount at 3, the counts 0 0 1 2 3 1
        // give 3, and the last 1 is not included.
        if (count >= kClearCount) break;
        sum += count;
    }
    return sum;
}

// Answers the lowest group that is still whole, then the lowest with any goods left, each -1 if
// there is none. With kClearCount at 3, the counts 0 0 1 2 3 give 4 and 2.
std::vector<int> merge6TilesGen::getTileIndexFullAndFirst() const {
    const auto firstWith = [this](int count) {
        const auto found = std::ranges::find_if(levelTempAllTilesArr, [=](int left) { return left >= count; });
        return found == levelTempAllTilesArr.end() ? -1 : int(found - levelTempAllTilesArr.begin());
    };
    return {firstWith(kClearCount), firstWith(1)};
}
