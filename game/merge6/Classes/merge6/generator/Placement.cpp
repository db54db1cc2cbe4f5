// Where the goods of the layers end up, and which pictures they get.

#include "engine/time/Random.h"
#include "game/merge6/Classes/merge6/config/GoodsTables.h"
#include "game/merge6/Classes/merge6/generator/Shuffle.h"
#include "game/merge6/Classes/merge6/generator/Slots.h"
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"

#include <algorithm>
#include <utility>

using namespace merge6;

namespace {

// Takes all goods out of a layer; answers how many slots had none.
int takeAll(Layer& layer, std::vector<int>& goods) {
    // Blank and free slots count alike here, since both are 0 or below. Goods are added behind
    // what the list already holds, so two calls on one list keep the first layer's goods in front.
    int empty = 0;
    for (auto& [index, slots] : layer)
        for (int& slot : slots) {
            if (slot > 0) {
                goods.push_back(slot);
            } else {
                ++empty;
            }
            slot = kFree;
        }
    return empty;
}

// Lays a level's own goods types over the shuffled ones.
void layOver(std::vector<int>& types, const std::vector<int>& own, int mode) {
    // The order matters, because createNewMapOfGroupAndType hands the types out group by group.
    // Mode 1 puts the own types at the start, mode 2 at the end in reverse: own {7, 8} over {1, 2,
    // 3, 4} makes {1, 2, 8, 7}. In other modes a place has an even chance to take the next own
    // type, so some of them may find no place.
    const size_t count = std::min(types.size(), own.size());
    if (mode == 1) {
        std::copy_n(own.begin(), count, types.begin());
    } else if (mode == 2) {
        std::copy_n(own.begin(), count, types.rbegin());
    } else {
        for (size_t i = 0, next = 0; i < types.size() && next < own.size(); ++i)
            if (engine::random().uniform(1, 100) > 50) types[i] = own[next++];
    }
}

}   // namespace

// Both last layers move forward as far as they can, and lose most of their blanks.
void merge6TilesGen::removeBlankAndPutTiles() {
    // The goods of both layers go into one list and are dealt out again, front first. Blanks are
    // counted in the front layer alone, and 30 percent, rounded down, may return: 7 empty slots
    // allow 2. As no more blanks come back than there were, all goods find a slot again.
    if (levelMaxStack < 4) return;
    Layer& front = levelStackTilesMap[levelMaxStack - 1];
    Layer& back = levelStackTilesMap[levelMaxStack];
    std::vector<int> goods;
    int blanks = int(takeAll(front, goods) * 0.3);
    takeAll(back, goods);

    auto next = goods.begin();
    for (auto& [index, slots] : front) {
        auto slot = slots.begin();
        // A shelf gets at most one blank, in its first slot. With a single slot it gets none, as
        // it would then hold nothing. Depending on the draws, some of the allowed blanks stay
        // unused.
        if (slots.size() > 1 && blanks > 0 && engine::random().uniform(1, 2) == 2) {
            *slot++ = kBlank;
            --blanks;
        }
        while (slot != slots.end() && next != goods.end()) *slot++ = *next++;
    }
    for (auto& [index, slots] : back)
        for (auto slot = slots.begin(); slot != slots.end() && next != goods.end();) *slot++ = *next++;
    if (merge6Config::getInstance()->lastStacksExchangeOn) exchangeTilesPosInLast2StackCountPair();
}

void merge6TilesGen::randomTilesPositionAndStack() {
    std::vector<int>& deck = levelTempAllTilesArr;
    deck.clear();
    for (int group = 1; group <= levelMaxTilesType; ++group) deck.insert(deck.end(), size_t(kClearCount), group);
    for (int i = 0; i < 2; ++i) {
        std::mt19937 engine = getMerge6_URBG();
        shuffle(deck, engine);
    }
    settleDepth(int(deck.size()));
    auto next = deck.begin();
    for (int layer = 1; layer <= levelMaxStack; ++layer)
        for (auto& [index, slots] : levelStackTilesMap[layer])
            for (int& slot : slots)
                if (slot != kBlank && next != deck.end()) slot = *next++;
    // Goods that found no slot stay behind in levelTempAllTilesArr, as the deck is that member
    // itself.
    deck.erase(deck.begin(), next);
}

void merge6TilesGen::changeSameTilesByCount() {
    levelChangeToSameGroupIDArr.clear();
    // The ratio is cut to a whole number of pairs: 0.25 of 10 groups gives 2, so group 2 looks
    // like 1 and group 4 like 3. The second loop condition keeps a high ratio from naming groups
    // beyond levelMaxTilesType.
    const int pairs = int(merge6Config::getInstance()->sameGoodsRatio * float(levelMaxTilesType));
    for (int i = 0; i < pairs && 2 * i + 2 <= levelMaxTilesType; ++i)
        levelChangeToSameGroupIDArr.push_back({2 * i + 2, 2 * i + 1});
}

// Goods that would clear by themselves as soon as they come forward lose one to an empty shelf at the back.
void merge6TilesGen::checkFullRemoveTiles() {
    const merge6Config& config = *merge6Config::getInstance();
    struct Full {
        int layer, index, group;
    };
    // Full shelves are gathered first and changed afterwards, so goods put down at the back are
    // not counted in the same walk.
    std::vector<Full> all;
    for (const auto& [layer, shelves] : levelStackTilesMap)
        for (const auto& [index, slots] : shelves) {
            if (int(slots.size()) < kClearCount) continue;
            std::map<int, int> counts;
            for (const int group : slots) ++counts[group];
            // Look-alikes count together here, and the sum goes to the model, the number that is
            // later searched for on the shelf. One model and two of its group make 3 of the model.
            if (config.sameGoodsPassOn) {
                for (const LookAlike& pair : levelChangeToSameGroupIDArr)
                    if (counts.contains(pair.group) && counts.contains(pair.model))
                        counts[pair.model] += std::exchange(counts[pair.group], 0);
            }
            for (const auto& [group, count] : counts)
                if (group > 0 && count >= kClearCount) all.push_back({layer, index, group});
        }

    // Capped by the number of layers in the map, so the search adds none. With 8 layers, a
    // stackLimit of 6 and a depth of 5 it ends at 6. It is fixed beforehand, as levelMaxStack may
    // grow during the search.
    const int deepest = std::min(int(levelStackTilesMap.size()), std::max(config.stackLimit, levelMaxStack));
    for (const Full& full : all) {
        std::vector<int>& slots = levelStackTilesMap[full.layer][full.index];
        const auto good = std::ranges::find(slots, full.group);
        if (good == slots.end()) continue;
        for (int layer = std::max(1, levelMaxStack - 1); layer <= deepest; ++layer) {
            Layer& shelves = levelStackTilesMap[layer];
            const auto empty = std::ranges::find_if(
                shelves, [](const auto& shelf) { return !shelf.second.empty() && !hasGoods(shelf.second); });
            levelMaxStack = std::max(levelMaxStack, layer);
            if (empty == shelves.end()) continue;
            // The shelf's free slots become blanks too, so the moved good lies there alone.
            std::ranges::fill(empty->second, kBlank);
            empty->second[0] = full.group;
            *good = kBlank;
            break;
        }
    }
}

void merge6TilesGen::createNewMapOfGroupAndType() {
    const merge6Config& config = *merge6Config::getInstance();
    // Entry 0 of the table is not used, hence one less. With 10 pictures, group 11 gets (11 - 1) %
    // 10 + 1 = 1.
    constexpr int kPictures = std::size(kGoodsTypeOrder) - 1;
    std::vector<int> types;
    for (int group = 1; group <= levelMaxTilesType; ++group) {
        const int number = (group - 1) % kPictures + 1;   // behind the last one they begin again
        types.push_back(config.typeOrderOn ? kGoodsTypeOrder[number] : number);
    }
    std::mt19937 engine = getMerge6_URBG();
    shuffle(types, engine);
    if (levelState().isSideGame()) layOver(types, goalTypesOf(levelid), config.goalTypeMode);

    levelTilesGroupAndTypeMap.clear();
    if (config.typeListOn) {
        std::vector<int> pool(std::begin(kTypePickList), std::end(kTypePickList));
        for (const PlacedGoods& unknown : levelUnknownGoodsGroupIDArr) {
            if (pool.empty()) break;   // the others look like any goods
            const int type = takeAny(pool);
            // The type leaves the common list, so that the next groups do not take this copy of
            // it. At most one type goes per hidden group, so enough are left for the groups still
            // without one.
            if (const auto same = std::ranges::find(types, type); same != types.end()) types.erase(same);
            levelTilesGroupAndTypeMap[unknown.group] = type;
        }
    }
    auto type = types.begin();
    for (int group = 1; group <= levelMaxTilesType; ++group)
        if (!levelTilesGroupAndTypeMap.contains(group)) levelTilesGroupAndTypeMap[group] = *type++;
    if (!config.sameGoodsPassOn) return;
    for (LookAlike& pair : levelChangeToSameGroupIDArr) {
        // If model 1 has type 5 and group 2 has type 17, the pair keeps 17 as oldType and 5 as
        // newType, and both groups now show 5.
        pair.newType = levelTilesGroupAndTypeMap[pair.model];
        pair.oldType = std::exchange(levelTilesGroupAndTypeMap[pair.group], pair.newType);
    }
}
