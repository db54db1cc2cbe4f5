// While a level is played, a shelf's third layer or a deeper one may change places with that of another shelf just
// before it is seen: on a crowded board the player gets the one that fits best, on an emptying one the worst.

#include "game/merge6/Classes/merge6/generator/Slots.h"
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"

#include <algorithm>
#include <utility>

using namespace merge6;

namespace {

enum Exchange { kWorst = 1, kMiddling = 2, kBest = 3 };

}   // namespace

void merge6TilesGen::exchangeContainerTilesForDeepStack(int layer, int index) {
    const merge6Config& config = *merge6Config::getInstance();
    if (levelStackTilesLockMap[layer][index] == kSettled) return;
    levelDeepStackContainerTilesMap.clear();
    if (int(levelStackTilesMap[layer][index].size()) == kSubShelfSlots) {
        for (const auto& [other, slots] : levelStackTilesMap[layer])
            if (isDeepStackCandidate(layer, other)) levelDeepStackContainerTilesMap[other] = slots;
    }
    if (levelDeepStackContainerTilesMap.size() > 1 && levelDeepStackContainerTilesMap.contains(index)) {
        const int empty = readShelvesSnapshot(index);
        countPointsForEveryContainer();
        exchangeContainerValueByType(empty <= config.deepStackLow   ? kBest
                                     : empty > config.deepStackHigh ? kWorst
                                                                    : kMiddling,
                                     layer, index);
    }
    levelStackTilesLockMap[layer][index] = kSettled;
}

// Layers with a special good stay where they are, as do those of locked shelves and those behind a chained good.
bool merge6TilesGen::isDeepStackCandidate(int layer, int index) {
    const auto lies = [=](const SlotPlace& place) { return place.layer == layer && place.index == index; };
    const auto liesBefore = [=](const SlotPlace& place) { return place.layer <= layer && place.index == index; };
    int& state = levelStackTilesLockMap[layer][index];
    const bool eligible = state != kSettled && int(levelStackTilesMap[layer][index].size()) == kSubShelfSlots;
    const bool excluded = std::ranges::find(levelLockedShelfContIDArr, index) != levelLockedShelfContIDArr.end() ||
                          std::ranges::any_of(levelContainerKeyGroupIDArr, lies) ||
                          std::ranges::any_of(levelLockedGoodsGroupIDArr, liesBefore, &PlacedGoods::place) ||
                          std::ranges::any_of(levelUnknownGoodsGroupIDArr, lies, &PlacedGoods::place);
    if (excluded) state = kSettled;
    return eligible && !excluded;
}

int merge6TilesGen::readShelvesSnapshot(int asking) {
    levelDeepStackNextTilesArr.clear();
    levelDeepStackLaterTilesArr.clear();
    int empty = 0;
    for (const ShelfView& view : shelvesSnapshot) {
        const int index = getContainerIndexByCount(view.shelf);
        std::vector<int> front = view.groups, behind;
        if (index == asking) {
            if (view.layer <= levelMaxStack) front = levelStackTilesMap[view.layer][asking];
        } else if (index && view.layer < levelMaxStack) {
            behind = levelStackTilesMap[view.layer + 1][index];
        }
        empty += int(std::ranges::count_if(front, [](int group) { return group < 1; }));
        levelDeepStackNextTilesArr.push_back(std::move(front));
        levelDeepStackLaterTilesArr.push_back(std::move(behind));
    }
    return empty;
}

// A layer is worth most when its goods meet others of their group in front, where the player can reach them.
void merge6TilesGen::countPointsForEveryContainer() {
    const auto pointsOf = [this](int group) {
        if (group <= 0) return 2;
        int front = 0;
        for (const auto& row : levelDeepStackNextTilesArr) front += int(std::ranges::count(row, group));
        if (front >= 2) return 3;
        std::vector<size_t> rows;   // of those behind
        for (size_t row = 0; row < levelDeepStackLaterTilesArr.size(); ++row)
            rows.insert(rows.end(), size_t(std::ranges::count(levelDeepStackLaterTilesArr[row], group)), row);
        if (front + rows.size() < 2) return int(front + rows.size()) - 1;
        return front == 0 && rows[0] == rows[1] ? 2 : 1;
    };
    levelContainerPointsMap.clear();
    for (const auto& [index, slots] : levelDeepStackContainerTilesMap) {
        int& points = levelContainerPointsMap[index];
        for (const int group : slots) points += pointsOf(group);
    }
}

void merge6TilesGen::exchangeContainerValueByType(int type, int layer, int index) {
    const auto byPoints = [](const auto& a, const auto& b) { return a.second < b.second; };
    const auto best = std::ranges::max_element(levelContainerPointsMap, byPoints);
    const auto worst = std::ranges::min_element(levelContainerPointsMap, byPoints);
    const int own = levelContainerPointsMap[index];
    int partner = 0;
    if (type == kBest) {
        if (own != best->second) partner = best->first;
    } else if (type == kWorst) {
        if (own != worst->second) partner = worst->first;
    } else if (own == best->second || own == worst->second) {
        const auto middling = std::ranges::find_if(levelContainerPointsMap, [&](const auto& shelf) {
            return shelf.second != best->second && shelf.second != worst->second;
        });
        if (middling != levelContainerPointsMap.end()) partner = middling->first;
    }
    if (!partner) return;

    std::vector<int>& mine = levelStackTilesMap[layer][index];
    std::vector<int>& other = levelStackTilesMap[layer][partner];
    // Goods behind an empty layer would never come forward.
    if (hasGoods(mine) != hasGoods(other)) {
        const int gains = hasGoods(mine) ? partner : index, loses = hasGoods(mine) ? index : partner;
        if (!hasGoods(levelStackTilesMap[layer - 1][gains]) || hasGoodsBehind(layer, loses)) return;
    }
    mine.swap(other);
    OperationRecord::getInstance()->setOperationRecord(OperationRecord::kExchange, {layer, index, layer, partner});
}

bool merge6TilesGen::hasGoodsBehind(int layer, int index) const {
    for (auto next = levelStackTilesMap.upper_bound(layer); next != levelStackTilesMap.end(); ++next)
        if (const auto slots = next->second.find(index); slots != next->second.end() && hasGoods(slots->second))
            return true;
    return false;
}
