// Which goods of a layer stand together. No pass adds or takes goods, and blanks stay where they are.

#include "game/merge6/Classes/merge6/generator/Shuffle.h"
#include "game/merge6/Classes/merge6/generator/Slots.h"
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"
#include "game/merge6/Classes/merge6/state/PlayRecords.h"

#include <algorithm>
#include <utility>

using namespace merge6;

namespace {

// Appends the goods in shelf and slot order and leaves kFree in their place. Only numbers above 0
// count as goods, so blanks and slots that were free already stay as they are.
void takeGoods(Layer& layer, std::vector<int>& goods) {
    for (auto& [index, slots] : layer)
        for (int& slot : slots)
            if (slot > 0) goods.push_back(std::exchange(slot, kFree));
}

// Into the free slots, in their order. Answers the first that found none.
std::vector<int>::const_iterator putGoods(Layer& layer, std::vector<int>::const_iterator next,
                                          std::vector<int>::const_iterator end) {
    for (auto& [index, slots] : layer)
        for (int& slot : slots)
            if (slot < 0 && next != end) slot = *next++;
    return next;
}

// Each round asks for a new engine. The count runs down to 0, so times must not be negative.
void shuffleFresh(std::vector<int>& goods, int times) {
    while (times--) {
        std::mt19937 engine = merge6TilesGen::getMerge6_URBG();
        shuffle(goods, engine);
    }
}

// Goods of which two of a group can be put side by side, each group once and the lowest first.
class Pairs {
public:
    // Sorting brings equal numbers next to each other, which is what putNext compares.
    explicit Pairs(std::vector<int> goods) : _rest(std::move(goods)) { std::ranges::sort(_rest); }

    // Two slots that aren't blank are needed, because putNext takes two goods out of the list and
    // would lose one on a narrower shelf.
    static bool fits(const std::vector<int>& slots) {
        return std::ranges::count_if(slots, [](int slot) { return slot != kBlank; }) >= 2;
    }

    // False when no pair is left.
    bool putNext(std::vector<int>& slots) {
        while (_at + 1 < _rest.size() && _rest[_at] != _rest[_at + 1]) ++_at;
        if (_at + 1 >= _rest.size()) return false;
        const int group = _rest[_at];
        // Writes over the first two slots that aren't blank, whatever they hold, so the layer must
        // have been emptied by takeGoods before.
        int left = 2;
        for (int& slot : slots)
            if (slot != kBlank && left) slot = group, --left;
        // The rest of this group is then skipped, so it gets no second pair. From 3 3 3 5 5 the
        // first call puts 3 3, the second 5 5, and a single 3 is left for takeRest.
        _rest.erase(_rest.begin() + _at, _rest.begin() + _at + 2);
        while (_at < _rest.size() && _rest[_at] == group) ++_at;
        return true;
    }

    std::vector<int> takeRest() { return std::move(_rest); }

private:
    std::vector<int> _rest;   // in ascending order
    size_t _at = 0;           // groups before it have had their turn
};

}   // namespace

void merge6TilesGen::exchangeTilesPosInStack() {
    switch (merge6Config::getInstance()->exchangeMode) {
    case 2: return exchangeTilesPosInStackRandom();
    case 3: return exchangeTilesPosInStackCountPair(true);
    default: return exchangeTilesPosInStackPutPair();
    }
}

void merge6TilesGen::exchangeTilesPosInStackRandom() {
    for (int layer = 1; layer <= levelMaxStack; ++layer) {
        std::vector<int> goods;
        takeGoods(levelStackTilesMap[layer], goods);
        shuffleFresh(goods, 2);
        putGoods(levelStackTilesMap[layer], goods.begin(), goods.end());
    }
}

void merge6TilesGen::exchangeTilesPosInStackCountPair(bool first) {
    const merge6Config& config = *merge6Config::getInstance();
    for (int layer = 1; layer <= levelMaxStack; ++layer) {
        const bool isFirst = first && layer == 1;
        // With first set, the front layer has a number of its own. Otherwise the steps of easing
        // are added to the common number.
        int shelvesLeft =
            isFirst ? config.exchangePairsFirst : config.exchangePairsPerStack + playRecords().easing.getSteps();
        Layer& shelves = levelStackTilesMap[layer];
        std::vector<int> goods;
        takeGoods(shelves, goods);
        Pairs pairs(std::move(goods));
        for (auto& [index, slots] : shelves) {
            if (Pairs::fits(slots)) {
                pairs.putNext(slots);
                --shelvesLeft;   // also without a pair
            }
            // Tested after the shelf has had its turn, so even with a count of 0 the first shelf
            // gets a pair if it fits.
            if (shelvesLeft <= 0) break;
        }
        // The goods without a pair go to the slots still free, among them those left on the
        // shelves just paired.
        goods = pairs.takeRest();
        shuffleFresh(goods, 2);
        putGoods(shelves, goods.begin(), goods.end());
    }
}

void merge6TilesGen::exchangeTilesPosInStackPutPair() {
    for (int layer = 1; layer <= levelMaxStack; ++layer) {
        Layer& shelves = levelStackTilesMap[layer];
        std::vector<int> goods;
        takeGoods(shelves, goods);
        Pairs pairs(std::move(goods));
        // There is no limit here: shelves get pairs until the groups run out. A shelf that doesn't
        // fit is passed over without ending the loop.
        for (auto& [index, slots] : shelves)
            if (Pairs::fits(slots) && !pairs.putNext(slots)) break;
        goods = pairs.takeRest();
        shuffleFresh(goods, 1);
        putGoods(shelves, goods.begin(), goods.end());
    }
}

// Pools the goods of the two deepest layers, so a good may change its layer. Pairs go to the back
// first, and only pairs really put count against the limit.
void merge6TilesGen::exchangeTilesPosInLast2StackCountPair() {
    if (levelMaxStack < 2) return;
    Layer& front = levelStackTilesMap[levelMaxStack - 1];
    Layer& back = levelStackTilesMap[levelMaxStack];
    std::vector<int> goods;
    takeGoods(front, goods);
    takeGoods(back, goods);
    Pairs pairs(std::move(goods));
    int left = merge6Config::getInstance()->lastStacksExchangeLimit;
    for (Layer* layer : {&back, &front})
        for (auto& [index, slots] : *layer)
            if (left > 0 && Pairs::fits(slots) && pairs.putNext(slots)) --left;
    goods = pairs.takeRest();
    shuffleFresh(goods, 1);
    // The inner call fills the front and returns where it stopped, and the back takes the goods
    // from there on.
    putGoods(back, putGoods(front, goods.begin(), goods.end()), goods.end());
}
