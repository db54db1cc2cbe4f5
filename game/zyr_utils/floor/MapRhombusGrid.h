#pragma once

#include "engine/base/RefPtr.h"
#include "engine/math/Color.h"
#include "engine/math/Rect.h"
#include "engine/math/Vec.h"
#include "game/zyr_utils/floor/RhombusableItem.h"

#include <cmath>
#include <cstdint>
#include <set>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

namespace engine {
class Node;
class ShapeNode;
}   // namespace engine

namespace zyrutils {

// Cells from left to right, in a column from the viewer away.
struct CellOrder {
    bool operator()(engine::Vec2 a, engine::Vec2 b) const { return a.x != b.x ? a.x < b.x : a.y < b.y; }
};
using CellSet = std::set<engine::Vec2, CellOrder>;

// Cells that were computed may be a rounding apart.
inline bool isSameCell(engine::Vec2 a, engine::Vec2 b) {
    constexpr float kTolerance = 1.1920929e-7f;
    return std::fabs(a.x - b.x) < kTolerance && std::fabs(a.y - b.y) < kTolerance;
}

// One cell of a way.
struct RhombusPathNode {
    engine::Vec2 pos;
    int extra = 0;   // for its reader
};

enum RhombusPathResult {
    kPathFound = 0,
    kPathTargetBlocked = 1,
    kPathTargetOutside = 2,
    kPathNone = 3,
    kPathTargetBlockedMarked = 4,   // as asked for by `markBlockedTarget`
};

// The floor of the home map, tiled with diamonds. Items occupy its cells; characters ask it for a way round them, and
// everything that moves asks how far in front it is drawn.
//
// Cells count in halves of a diamond: cell (x, y) has its middle at (x · width / 2, y · height / 2) of the map. Only
// those with an odd x + y exist, the others are corners. Smaller y is nearer to the viewer.
class MapRhombusGrid : public engine::Ref {
public:
    MapRhombusGrid();
    ~MapRhombusGrid() override;

    // Once, before everything else.
    void initialize(engine::Size mapSize, engine::Size gridSize, bool allowCornerStep);

    // Whether ways may pass from cell to cell through a corner.
    void setAllowCornerStep(bool allow) { _allowCornerStep = allow; }
    bool isAllowCornerStep() const { return _allowCornerStep; }

    // --- Places ---
    bool isValid(engine::Vec2 cell) const;                                // inside the grid, and no corner
    engine::Vec2 getGridCenter(engine::Vec2 cell) const;                  // on the map; (0,0) for a corner
    engine::Vec2 getGridPosition(engine::Vec2 position) const;            // the cell at a place of the map
    std::vector<engine::Vec2> getGridPointsAt(engine::Vec2 cell) const;   // left, top, right, bottom
    engine::Vec2 getLastCell() const;                                     // greatest x and y; below 0 without cells
    engine::Size getGridSize() const { return _gridSize; }                // of one diamond

    // --- Items ---
    // Who adds an item takes it off again before it changes its areas or ends.
    bool itemAdded(RhombusableItem* item);
    // Frees the cells on which no other item stands: a sofa is still in the way when somebody has got up from it.
    void itemRemoved(RhombusableItem* item);
    bool isGridOccupied(engine::Vec2 cell) const;   // outside the grid too
    void setGridObstacle(engine::Vec2 cell);
    int getCntInOverlay(engine::Vec2 cell) const;   // pictures that cover the cell
    std::vector<std::string> getItemsInGrid(engine::Vec2 cell) const;
    RhombusableItem* getItem(const std::string& name) const;
    bool isBehindItem(engine::Vec2 cell, RhombusableItem* item) const;
    // Adds the free cells that share an edge with the item's.
    void findAdjEmptyPoses(RhombusableItem* item, engine::Vec2 cell, CellSet& out) const;

    // --- Drawing order ---
    void addArea(const std::vector<engine::Vec2>& cells, int zOrder);   // the first area that has a cell counts
    void setDefaultZOrder(int zOrder) { _defaultZOrder = zOrder; }
    int getDefaultZOrder(engine::Vec2 cell) const;
    // For a node that stands on the cell. `behind` tells whether an item in front of it decided.
    int getGridZorder(engine::Vec2 cell, bool& behind, RhombusableItem* self = nullptr, bool ignoreFront = false) const;

    // --- Ways ---
    // From `from` to `to`, both included, into an empty list; untouched when there is none. Straight ways are
    // preferred. When all ways are blocked, or with `skipStrict`, crossable items are no hindrance.
    int findAPath(engine::Vec2 from, engine::Vec2 to, std::vector<RhombusPathNode>& path, bool skipStrict = false,
                  bool markBlockedTarget = false) const;
    int findFlyAPath(engine::Vec2 from, engine::Vec2 to, std::vector<RhombusPathNode>& path) const;

    // --- For makers of maps: outlines of the cells ---
    void debugGridAt(engine::Node* parent);
    void refreshDebugGrid(bool enabled);
    void drawGridWith(engine::Vec2 cell, engine::ColorF color, bool solid);
    void drawGridNode(engine::Vec2 cell, engine::ColorF color, bool autoRemove);

private:
    struct RhombusArea {
        CellSet cells;
        int zOrder;
    };
    enum class Search { strict, crossing, flying };
    using Index = std::unordered_map<int, std::vector<RhombusableItem*>>;

    int indexOf(engine::Vec2 cell) const;
    bool isInside(int index) const { return index >= 0 && index < int(_occupancy.size()) * 8; }
    bool isFree(engine::Vec2 cell) const { return !isGridOccupied(cell); }
    void occupy(int index, bool occupied);
    void noteWhoStandsOn(engine::Vec2 cell);
    const std::vector<RhombusableItem*>& itemsAt(const Index& index, engine::Vec2 cell) const;
    bool search(engine::Vec2 from, engine::Vec2 to, std::vector<RhombusPathNode>& path, Search kind) const;
    void outlineAll(engine::ColorF color);
    void makeDebugNode(int zOrder);

    engine::Size _gridSize;
    int _cols = 0, _rows = 0;
    bool _allowCornerStep = false;
    Index _visibleIndex;               // by what pictures cover
    Index _itemIndex;                  // by all areas
    std::vector<uint8_t> _occupancy;   // a bit for each cell and corner, row by row
    int _defaultZOrder = 0;
    std::vector<RhombusArea> _areas;
    std::unordered_set<int> _crossableCells;
    engine::WeakPtr<engine::Node> _debugParent;
    engine::WeakPtr<engine::ShapeNode> _debugNode;
    bool _debugEnabled = false;
};

}   // namespace zyrutils
