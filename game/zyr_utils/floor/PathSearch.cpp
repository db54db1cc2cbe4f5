#include "game/zyr_utils/floor/MapRhombusGrid.h"

#include <algorithm>
#include <bit>
#include <cstdint>
#include <limits>

// Ways over the floor: the cheapest one, where each step costs the same and each turn costs five steps more.
//
// Of equally cheap ways the player always sees the same one. The order in which the heap below treats equal costs
// decides it, so that order is part of the game.

namespace zyrutils {

using engine::Vec2;

namespace {

constexpr int kStepCost = 10, kTurnCost = 50;
constexpr int kMostRounds = 10000;

// Over the edges first, then over the corners.
constexpr Vec2 kSteps[] = {{-1, 1}, {1, 1}, {1, -1}, {-1, -1}, {-2, 0}, {2, 0}, {0, 2}, {0, -2}};
constexpr int kEdgeSteps = 4, kAllSteps = 8;

// A cell that has been reached, and how.
struct OpenPoint {
    Vec2 pos;
    int cost;
    int dir;      // the step that led here; -1 at the start
    int parent;   // where it came from; -1 at the start
};

// The reached points that are still to be looked at, cheapest first.
class OpenList {
public:
    bool empty() const { return _heap.empty(); }

    void push(int cost, int point) {
        size_t hole = _heap.size();
        _heap.emplace_back();
        for (; hole > 0 && _heap[(hole - 1) / 2].cost > cost; hole = (hole - 1) / 2)
            _heap[hole] = _heap[(hole - 1) / 2];
        _heap[hole] = {cost, point};
    }

    // The last entry fills the gap and sinks, below equal ones too.
    int pop() {
        const int point = _heap.front().point;
        const Entry last = _heap.back();
        _heap.pop_back();
        const size_t count = _heap.size();
        size_t hole = 0;
        for (size_t child = 1; child < count; child = 2 * hole + 1) {
            if (child + 1 < count && _heap[child + 1].cost < _heap[child].cost) ++child;
            if (_heap[child].cost > last.cost) break;
            _heap[hole] = _heap[child];
            hole = child;
        }
        if (count > 0) _heap[hole] = last;
        return point;
    }

private:
    struct Entry {
        int cost, point;
    };
    std::vector<Entry> _heap;
};

// The lowest cost at which each cell has been reached. Ways through the air leave the grid, so cells are found by
// hashing their place.
class CostTable {
public:
    CostTable() : _entries(4096) {}

    // Valid until the next call; kUnknown for a new cell.
    int& operator[](Vec2 cell) {
        if (2 * _count >= _entries.size()) grow();
        Entry& entry = find(keyOf(cell));
        if (entry.cost == kFree) {
            entry = {keyOf(cell), kUnknown};
            ++_count;
        }
        return entry.cost;
    }

private:
    static constexpr int kFree = -1, kUnknown = std::numeric_limits<int>::max();
    struct Entry {
        uint64_t key = 0;
        int cost = kFree;
    };

    static uint64_t keyOf(Vec2 cell) {
        // Adding 0 makes one of the two zeros.
        return uint64_t(std::bit_cast<uint32_t>(cell.x + 0.f)) << 32 | std::bit_cast<uint32_t>(cell.y + 0.f);
    }

    Entry& find(uint64_t key) {
        const size_t mask = _entries.size() - 1;
        size_t at = size_t((key ^ key >> 29) * 0x9E3779B97F4A7C15u >> 40) & mask;
        while (_entries[at].cost != kFree && _entries[at].key != key) at = (at + 1) & mask;
        return _entries[at];
    }

    void grow() {
        std::vector<Entry> old(_entries.size() * 2);
        old.swap(_entries);
        for (const Entry& entry : old) {
            if (entry.cost != kFree) find(entry.key) = entry;
        }
    }

    std::vector<Entry> _entries;   // a power of two
    size_t _count = 0;
};

}   // namespace

int MapRhombusGrid::findAPath(Vec2 from, Vec2 to, std::vector<RhombusPathNode>& path, bool skipStrict,
                              bool markBlockedTarget) const {
    if (isGridOccupied(to)) return markBlockedTarget ? kPathTargetBlockedMarked : kPathTargetBlocked;
    if (!skipStrict && search(from, to, path, Search::strict)) return kPathFound;
    return search(from, to, path, Search::crossing) ? kPathFound : kPathNone;
}

int MapRhombusGrid::findFlyAPath(Vec2 from, Vec2 to, std::vector<RhombusPathNode>& path) const {
    // Cells just beyond the last column and row can be flown to.
    if (to.x < 0 || to.x > float(2 * _cols) || to.y < 0 || to.y > float(2 * _rows)) return kPathTargetOutside;
    return search(from, to, path, Search::flying) ? kPathFound : kPathNone;
}

bool MapRhombusGrid::search(Vec2 from, Vec2 to, std::vector<RhombusPathNode>& path, Search kind) const {
    const auto canStep = [this, kind](Vec2 cell, bool overEdge) {
        if (overEdge && kind == Search::flying) return true;
        if (isFree(cell)) return true;
        return overEdge && kind == Search::crossing && isValid(cell) && _crossableCells.contains(indexOf(cell));
    };
    const int steps = _allowCornerStep ? kAllSteps : kEdgeSteps;

    std::vector<OpenPoint> points{{from, 0, -1, -1}};
    OpenList open;
    CostTable best;
    best[from] = 0;
    open.push(0, 0);
    for (int round = 0; round < kMostRounds && !open.empty(); ++round) {
        const int index = open.pop();
        const OpenPoint point = points[size_t(index)];
        if (best[point.pos] < point.cost) continue;   // reached more cheaply since
        if (isSameCell(point.pos, to)) {
            path.clear();
            for (int i = index; i >= 0; i = points[size_t(i)].parent) path.push_back({points[size_t(i)].pos});
            std::ranges::reverse(path);
            return true;
        }
        for (int dir = 0; dir < steps; ++dir) {
            const Vec2 next = point.pos + kSteps[dir];
            if (!canStep(next, dir < kEdgeSteps)) continue;
            const int cost = point.cost + kStepCost + (point.dir >= 0 && point.dir != dir ? kTurnCost : 0);
            int& known = best[next];
            if (cost >= known) continue;
            known = cost;
            open.push(cost, int(points.size()));
            points.push_back({next, cost, dir, index});
        }
    }
    return false;
}

}   // namespace zyrutils
