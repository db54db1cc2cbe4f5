#include "host/sorting/Sorter.h"

#include "engine/app/Stage.h"
#include "game/merge6/Classes/merge6/board/merge6Board.h"
#include "game/merge6/Classes/merge6/config/Constants.h"
#include "game/merge6/Classes/merge6/entry/UnbookedWin.h"
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"

#include <algorithm>
#include <limits>
#include <map>
#include <numeric>

namespace sorting {
namespace {

constexpr int kClear = 3;
constexpr int kMostDrags = 400;
constexpr float kSettle = 0.5f;   // seconds until a clear has gone and the next row stands
constexpr float kPatience = 45;   // within that time a shelf with a clock opens, and a conveyor comes round

int countOf(const Shelf& shelf, int type) {
    return int(std::count(shelf.goods.begin(), shelf.goods.end(), type));
}

int slotOf(const Shelf& shelf, int type) {
    for (int i = 0; i < int(shelf.goods.size()); ++i)
        if (shelf.goods[i] == type && !shelf.fixed[i]) return i;
    return -1;
}

int countGoods(const Shelf& shelf) {
    return int(shelf.goods.size()) - shelf.free;
}

bool isEmptied(const Shelf& shelf) {
    return countGoods(shelf) == 0;
}

int freePlaces(const std::vector<Shelf>& shelves) {
    return std::accumulate(shelves.begin(), shelves.end(), 0,
                           [](int sum, const Shelf& shelf) { return sum + (shelf.takesGoods ? shelf.free : 0); });
}

// Where a piece that is in the way does least harm: beside its like, else where most places are free.
int placeFor(const std::vector<Shelf>& shelves, int type, int notOn) {
    int best = -1, bestWorth = std::numeric_limits<int>::min();
    for (int i = 0; i < int(shelves.size()); ++i) {
        const Shelf& shelf = shelves[i];
        if (i == notOn || !shelf.takesGoods || shelf.free == 0) continue;
        const int worth = 10 * countOf(shelf, type) + shelf.free - (isEmptied(shelf) ? 5 : 0);
        if (worth > bestWorth) std::tie(best, bestWorth) = std::pair(i, worth);
    }
    return best;
}

std::optional<Move> moveAway(const std::vector<Shelf>& shelves, int from, int keptType) {
    const Shelf& shelf = shelves[from];
    for (int slot = 0; slot < int(shelf.goods.size()); ++slot) {
        const int type = shelf.goods[slot];
        if (type == 0 || type == keptType || shelf.fixed[slot]) continue;
        const int to = placeFor(shelves, type, from);
        if (to >= 0) return Move{from, slot, to};
    }
    return std::nullopt;
}

// How many drags bring three of a kind together on this shelf; none if that can't be done.
std::optional<int> dragsToClear(const std::vector<Shelf>& shelves, int target, int type) {
    const Shelf& shelf = shelves[target];
    if (!shelf.takesGoods || int(shelf.goods.size()) < kClear) return std::nullopt;
    const int missing = kClear - countOf(shelf, type);
    int others = 0, blockers = 0;
    for (int i = 0; i < int(shelves.size()); ++i)
        for (int slot = 0; slot < int(shelves[i].goods.size()); ++slot) {
            const bool isOfType = shelves[i].goods[slot] == type;
            if (i != target && isOfType && !shelves[i].fixed[slot]) ++others;
            if (i == target && !isOfType && shelves[i].goods[slot] && !shelves[i].fixed[slot]) ++blockers;
        }
    const int inTheWay = std::max(0, missing - shelf.free);
    if (others < missing || blockers < inTheWay || freePlaces(shelves) - shelf.free < inTheWay) return std::nullopt;
    return missing + inTheWay;
}

std::optional<Move> collectThree(const std::vector<Shelf>& shelves) {
    std::map<int, int> seen;
    for (const Shelf& shelf : shelves)
        for (const int type : shelf.goods) ++seen[type];
    int bestDrags = std::numeric_limits<int>::max(), target = -1, wanted = 0;
    for (const auto& [type, count] : seen) {
        if (type == 0 || count < kClear) continue;
        for (int i = 0; i < int(shelves.size()); ++i)
            if (const auto drags = dragsToClear(shelves, i, type); drags && *drags < bestDrags)
                std::tie(bestDrags, target, wanted) = std::tuple(*drags, i, type);
    }
    if (target < 0) return std::nullopt;
    if (shelves[target].free == 0) return moveAway(shelves, target, wanted);
    for (int from = 0; from < int(shelves.size()); ++from)
        if (const int slot = slotOf(shelves[from], wanted); from != target && slot >= 0)
            return Move{from, slot, target};
    return std::nullopt;
}

// What the row behind would bring: three of a kind are worth more than a drag or two.
int worthBehind(const std::vector<Shelf>& shelves, const Shelf& shelf) {
    int worth = 0;
    for (const int type : shelf.behind) {
        int known = int(std::count(shelf.behind.begin(), shelf.behind.end(), type));
        for (const Shelf& other : shelves) known += countOf(other, type);
        worth = std::max(worth, known >= kClear ? 3 : known - 1);
    }
    return worth;
}

std::optional<Move> uncover(const std::vector<Shelf>& shelves) {
    const int places = freePlaces(shelves);
    int best = -1, bestCost = std::numeric_limits<int>::max();
    for (int i = 0; i < int(shelves.size()); ++i) {
        const Shelf& shelf = shelves[i];
        const int goods = countGoods(shelf), own = shelf.takesGoods ? shelf.free : 0;
        const bool isStuck = std::find(shelf.fixed.begin(), shelf.fixed.end(), true) != shelf.fixed.end();
        if (goods == 0 || isStuck || shelf.behind.empty() || places - own < goods) continue;
        if (places - int(shelf.behind.size()) < 1) continue;   // the row behind would take the last place
        const int cost = 2 * goods - worthBehind(shelves, shelf);
        if (cost < bestCost) std::tie(best, bestCost) = std::pair(i, cost);
    }
    return best < 0 ? std::nullopt : moveAway(shelves, best, 0);
}

// The last goods on conveyors may never be in sight at the same time.
std::optional<Move> takeOffConveyor(std::vector<Shelf> shelves) {
    for (Shelf& shelf : shelves) shelf.takesGoods = shelf.takesGoods && !shelf.glides;
    for (int from = 0; from < int(shelves.size()); ++from) {
        if (!shelves[from].glides || !shelves[from].behind.empty()) continue;
        if (const auto move = moveAway(shelves, from, 0)) return move;
    }
    return std::nullopt;
}

// --- The board on the screen ---

struct Seen {
    std::vector<Shelf> shelves;
    std::vector<merge6Container*> containers;
};

// Those of a conveyor come and go. One counts while a finger can reach all its slots.
bool isInSight(const merge6Container& shelf) {
    constexpr float kMargin = 80;
    const float middle = shelf.toWorld(shelf.getContentSize().toVec() / 2).x;
    return middle > kMargin && middle < engine::stage().getVisibleSize().width - kMargin;
}

Seen look(const merge6Board& board) {
    Seen seen;
    for (const auto& container : board.getContainers())
        for (merge6Container* row : container->getShelves()) {
            const bool isClosed = row->isClosed() || !isInSight(*row);
            Shelf shelf;
            shelf.glides = container->isSubContainer();
            shelf.takesGoods = !isClosed && row->getContainerType() != shelfType::kSingleSlot;
            for (int i = 0; i < row->getTilesCountIn(); ++i) {
                const merge6Tile* tile = row->getTilePointerByIndex(i);
                shelf.goods.push_back(tile ? tile->getTileType() : 0);
                shelf.fixed.push_back(tile && (isClosed || tile->getIsLocked()));
                shelf.free += !tile;
            }
            for (const auto& info : row->getContainerCurrentTilesInfo())
                if (info.size() > 2 && info[2] == 1 && info[0] > 0)
                    shelf.behind.push_back(merge6TilesGen::getInstance()->getTypeIdByGroup(info[0]));
            seen.shelves.push_back(std::move(shelf));
            seen.containers.push_back(row);
        }
    return seen;
}

// A dragged piece stands on the fingertip.
void play(const Hand& hand, const Seen& seen, const Move& move) {
    const engine::Vec2 middle(merge6::kGoodsWidth / 2.f, merge6::kGoodsHeight / 2.f),
        foot(merge6::kGoodsWidth / 2.f, 0);
    const Shelf& target = seen.shelves[move.to];
    const int slot = int(std::find(target.goods.begin(), target.goods.end(), 0) - target.goods.begin());
    const merge6Container *from = seen.containers[move.from], *to = seen.containers[move.to];
    hand.drag(from->toWorld(from->getTilePosition(move.slot) + middle), to->toWorld(to->getTilePosition(slot) + foot));
}

bool dragOnce(const Hand& hand, const merge6Board& board) {
    const Seen seen = look(board);
    const auto move = board.isLevelOver() ? std::nullopt : nextMove(seen.shelves);
    if (!move) return false;
    play(hand, seen, *move);
    hand.pass(kSettle);
    return true;
}

Hand handOf(robot::Robot& robot) {
    return {[&robot](engine::Vec2 from, engine::Vec2 to) { robot.drag(from, to); },
            [&robot](float seconds) { robot.pass(seconds); }};
}

}   // namespace

const merge6Board* boardOnScreen() {
    merge6LevelRoot* level = getMainLevel();
    return level ? level->getM6Board() : nullptr;
}

bool isWon(const merge6Board& board) {
    if (!board.isLevelOver()) return false;
    return merge6::UnbookedWin::find() || std::ranges::all_of(look(board).shelves, isEmptied);
}

int sort(const Hand& hand) {
    float waited = 0;
    for (int drags = 0; drags < kMostDrags;) {
        const merge6Board* board = boardOnScreen();
        if (!board && drags > 0) return drags;   // won: the level is forgotten then
        if (board && board->isLevelOver() && !isWon(*board)) throw robot::Robot::Failure{"the level is lost"};
        if (board && dragOnce(hand, *board)) {
            ++drags;
            waited = 0;
            continue;
        }
        if (waited > kPatience) throw robot::Robot::Failure{board ? "there is no good move left" : "there is no level"};
        hand.pass(kSettle);
        waited += kSettle;
    }
    throw robot::Robot::Failure{"the level doesn't end"};
}

std::optional<Move> nextMove(const std::vector<Shelf>& shelves) {
    if (const auto move = collectThree(shelves)) return move;
    if (const auto move = uncover(shelves)) return move;
    return takeOffConveyor(shelves);
}

bool sortOnce(robot::Robot& robot) {
    const merge6Board* board = boardOnScreen();
    return board && dragOnce(handOf(robot), *board);
}

void teach(robot::Robot& robot) {
    robot.learn("sort", [](robot::Robot& player, const robot::Robot::Words&) { sort(handOf(player)); });
}

}   // namespace sorting
