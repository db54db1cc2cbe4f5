/*
 * Tiles the floor with diamonds and records who stands on each cell and whose picture covers it.
 * After initialize has fixed the size, itemAdded and itemRemoved keep the records in step: an
 * occupancy bit, two lists of items by cell index, and the set of cells where only crossable items
 * stand. Queries read these, and getGridZorder combines them with the areas' base orders to place
 * a node among the items around it. The debug part draws the cells as outlines.
 */
#include "game/zyr_utils/floor/MapRhombusGrid.h"

#include "engine/base/Log.h"
#include "engine/nodes/Node.h"
#include "engine/render/ShapeNode.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace zyrutils {

using engine::ColorF;
using engine::ShapeNode;
using engine::Vec2;

namespace {

// Both coordinates change by one, so x + y stays odd and each step leads from cell to cell.
constexpr Vec2 kEdgeSteps[] = {{-1, 1}, {1, 1}, {1, -1}, {-1, -1}};

// The cells behind a cell whose pictures can reach it, nearest first.
constexpr Vec2 kBehind[] = {{-1, 1}, {1, 1}, {0, 2}, {-1, 3}, {1, 3}, {0, 4},
                            {-1, 5}, {1, 5}, {0, 6}, {-1, 7}, {1, 7}, {0, 8}};

// Nodes on the floor stay this far in front of what is behind them.
constexpr int kLead = 9;

constexpr float kDebugLine = 2;
constexpr ColorF kGrey{0.65f, 0.65f, 0.65f, 1};
constexpr ColorF kBright{127, 127, 127, 100};

bool isOdd(float wholeNumber) {
    return std::fmod(wholeNumber, 2.f) != 0;
}

bool standsOn(RhombusableItem* item, Vec2 cell) {
    return std::ranges::any_of(item->getPedestalArea(), [cell](Vec2 place) { return isSameCell(place, cell); });
}

void outline(ShapeNode* node, const std::vector<Vec2>& corners, ColorF color) {
    for (size_t i = 0; i < corners.size(); ++i) node->line(corners[i], corners[(i + 1) % corners.size()], color);
}

}   // namespace

MapRhombusGrid::MapRhombusGrid() = default;
MapRhombusGrid::~MapRhombusGrid() = default;

void MapRhombusGrid::initialize(engine::Size mapSize, engine::Size gridSize, bool allowCornerStep) {
    if (!(gridSize.width > 0 && gridSize.height > 0)) {
        engine::log("floor: cells of %g x %g points", double(gridSize.width), double(gridSize.height));
        return;
    }
    _gridSize = gridSize;
    _allowCornerStep = allowCornerStep;
    // Only whole diamonds count: a map 1050 wide with cells of 100 has 10 columns.
    _cols = int(mapSize.width / gridSize.width);
    _rows = int(mapSize.height / gridSize.height);
    // Coordinates run to twice the columns and rows, which makes 4 · cols · rows indexes: 10 by 10
    // diamonds need 400 bits, and 200 / 4 gives 50 bytes.
    _occupancy.assign(size_t(2 * _cols * _rows) / 4, 0);
    _visibleIndex.reserve(size_t(_cols * _rows) / 2);
    _itemIndex.reserve(size_t(_cols * _rows) / 2);
}

// --- Places ---

Vec2 MapRhombusGrid::getGridCenter(Vec2 cell) const {
    const float x = std::trunc(cell.x), y = std::trunc(cell.y);
    if (!isOdd(x + y)) return {};
    return {float(x * 0.5 * _gridSize.width), float(y * 0.5 * _gridSize.height)};
}

Vec2 MapRhombusGrid::getGridPosition(Vec2 position) const {
    if (_gridSize.width <= 0) return {};
    const float halfWidth = _gridSize.width * 0.5f, halfHeight = _gridSize.height * 0.5f;
    const float x = std::trunc(position.x / halfWidth), y = std::trunc(position.y / halfHeight);
    const float restX = position.x - halfWidth * x, restY = position.y - halfHeight * y;
    // One edge of a diamond cuts each half box from corner to corner; the place lies on one side of it.
    if (isOdd(x + y)) {
        // The cells lie at the lower left and upper right corners of this half box. With diamonds
        // of 100 x 50, place (60, 10) gives x = 1, y = 0 and rests of 10 and 10; side is -40 · 15
        // + 100 = -500, so the cell is (1, 0).
        const float side = (restX - halfWidth) * (halfHeight - restY) + restX * restY;
        return side <= 0 ? Vec2(x, y) : Vec2(x + 1, y + 1);
    }
    // Here the cells lie at the other two corners. With the same diamonds, place (80, 30) leaves
    // rests of 30 and 5 from (1, 1); 5 / 30 is below 0.5, which gives (2, 1). A restX of zero
    // skips the division and takes the upper cell.
    const bool isBelow = restX != 0 && restY / restX < _gridSize.height / _gridSize.width;
    return isBelow ? Vec2(x + 1, y) : Vec2(x, y + 1);
}

std::vector<Vec2> MapRhombusGrid::getGridPointsAt(Vec2 cell) const {
    const Vec2 center = getGridCenter(cell);
    const float halfWidth = _gridSize.width * 0.5f, halfHeight = _gridSize.height * 0.5f;
    return {center - Vec2(halfWidth, 0), center + Vec2(0, halfHeight), center + Vec2(halfWidth, 0),
            center - Vec2(0, halfHeight)};
}

Vec2 MapRhombusGrid::getLastCell() const {
    // The two maxima belong to different cells: their sum is even, so the pair itself names a
    // corner.
    return {float(2 * _cols - 1), float(2 * _rows - 1)};
}

bool MapRhombusGrid::isValid(Vec2 cell) const {
    return cell.x < float(2 * _cols) && cell.y >= 0 && cell.x >= 0 && cell.y < float(2 * _rows) &&
           (int(cell.x) + int(cell.y)) % 2 != 0;
}

int MapRhombusGrid::indexOf(Vec2 cell) const {
    // Each y takes 2 · cols places: with 10 columns, cell (3, 2) becomes 43. Callers test isValid
    // first, since an x past the edge would run into the next row.
    return int(2.0 * double(cell.y * float(_cols)) + double(cell.x));
}

// --- Items ---

const std::vector<RhombusableItem*>& MapRhombusGrid::itemsAt(const Index& index, Vec2 cell) const {
    static const std::vector<RhombusableItem*> kNone;
    if (!isValid(cell)) return kNone;
    const auto found = index.find(indexOf(cell));
    return found == index.end() ? kNone : found->second;
}

void MapRhombusGrid::occupy(int index, bool occupied) {
    if (!isInside(index)) return;
    const uint8_t bit = uint8_t(1 << index % 8);
    uint8_t& byte = _occupancy[size_t(index) / 8];
    byte = uint8_t(occupied ? byte | bit : byte & ~bit);
}

bool MapRhombusGrid::isGridOccupied(Vec2 cell) const {
    // Places outside count as occupied, so a search that steps over the rim needs no check of its
    // own.
    if (!isValid(cell)) return true;
    const int index = indexOf(cell);
    return !isInside(index) || (_occupancy[size_t(index) / 8] >> index % 8 & 1) != 0;
}

void MapRhombusGrid::setGridObstacle(Vec2 cell) {
    if (isValid(cell)) occupy(indexOf(cell), true);
}

bool MapRhombusGrid::itemAdded(RhombusableItem* item) {
    const bool isCrossable = item->isCrossable();
    for (const Vec2 cell : item->getPedestalArea()) {
        if (!isValid(cell)) continue;
        const int index = indexOf(cell);
        // A cell is crossable only while everything on it is: a solid item takes it out, and a
        // crossable one puts it in only if the cell was free. That test has to come before occupy
        // sets the bit.
        if (!isCrossable) {
            _crossableCells.erase(index);
        } else if (isFree(cell)) {
            _crossableCells.insert(index);
        }
        occupy(index, true);
        _itemIndex[index].push_back(item);
    }
    for (const Vec2 cell : item->getVisibleArea()) {
        if (!isValid(cell)) continue;
        _visibleIndex[indexOf(cell)].push_back(item);
        // An item whose areas overlap is listed more than once for a cell; std::erase in
        // itemRemoved takes out all its entries.
        _itemIndex[indexOf(cell)].push_back(item);
    }
    for (const Vec2 cell : item->getWalkableArea()) {
        if (isValid(cell)) _itemIndex[indexOf(cell)].push_back(item);
    }
    return true;
}

void MapRhombusGrid::itemRemoved(RhombusableItem* item) {
    for (const Vec2 cell : item->getPedestalArea()) {
        if (!isValid(cell)) continue;
        // The item must be off the list before the cell is judged, or it would count as still
        // standing there.
        std::erase(_itemIndex[indexOf(cell)], item);
        noteWhoStandsOn(cell);
    }
    for (const Vec2 cell : item->getVisibleArea()) {
        if (!isValid(cell)) continue;
        std::erase(_visibleIndex[indexOf(cell)], item);
        std::erase(_itemIndex[indexOf(cell)], item);
    }
    for (const Vec2 cell : item->getWalkableArea()) {
        if (isValid(cell)) std::erase(_itemIndex[indexOf(cell)], item);
    }
}

void MapRhombusGrid::noteWhoStandsOn(Vec2 cell) {
    // Worked out anew from the items left: one solid item among them makes the cell uncrossable,
    // and with none left the bit is cleared.
    bool isTaken = false, isCrossable = true;
    for (RhombusableItem* item : itemsAt(_itemIndex, cell)) {
        if (!standsOn(item, cell)) continue;
        isTaken = true;
        isCrossable &= item->isCrossable();
    }
    const int index = indexOf(cell);
    occupy(index, isTaken);
    if (isTaken && isCrossable) {
        _crossableCells.insert(index);
    } else {
        _crossableCells.erase(index);
    }
}

int MapRhombusGrid::getCntInOverlay(Vec2 cell) const {
    return int(itemsAt(_visibleIndex, cell).size());
}

std::vector<std::string> MapRhombusGrid::getItemsInGrid(Vec2 cell) const {
    std::vector<std::string> names;
    for (RhombusableItem* item : itemsAt(_itemIndex, cell)) {
        if (standsOn(item, cell)) names.push_back(item->getRhombusableItemName());
    }
    return names;
}

RhombusableItem* MapRhombusGrid::getItem(const std::string& name) const {
    for (const auto& [index, items] : _itemIndex) {
        const auto found = std::ranges::find(items, name, &RhombusableItem::getRhombusableItemName);
        if (found != items.end()) return *found;
    }
    return nullptr;
}

bool MapRhombusGrid::isBehindItem(Vec2 cell, RhombusableItem* item) const {
    return std::ranges::any_of(item->getPedestalArea(),
                               [cell](Vec2 place) { return place.x == cell.x && place.y < cell.y; });
}

void MapRhombusGrid::findAdjEmptyPoses(RhombusableItem* item, Vec2, CellSet& out) const {
    if (!item) return;
    for (const Vec2 cell : item->getPedestalArea()) {
        for (const Vec2 step : kEdgeSteps) {
            // The item's own cells are occupied while it is on the grid and so drop out; the set
            // merges neighbours reached twice.
            if (isFree(cell + step)) out.insert(cell + step);
        }
    }
}

// --- Drawing order ---

void MapRhombusGrid::addArea(const std::vector<Vec2>& cells, int zOrder) {
    _areas.push_back({CellSet(cells.begin(), cells.end()), zOrder});
}

int MapRhombusGrid::getDefaultZOrder(Vec2 cell) const {
    const auto found =
        std::ranges::find_if(_areas, [cell](const RhombusArea& area) { return area.cells.contains(cell); });
    return found == _areas.end() ? _defaultZOrder : found->zOrder;
}

int MapRhombusGrid::getGridZorder(Vec2 cell, bool& behind, RhombusableItem* self, bool ignoreFront) const {
    const int base = getDefaultZOrder(cell);
    behind = false;

    // Straight in front of the cell, as far as the floor is free: whatever covers it there hides the node.
    for (int i = 0; i < 4 && !ignoreFront; ++i) {
        const Vec2 place = cell - Vec2(0, float(2 * i));
        // An occupied place ends the look ahead, at i = 0 already when something stands on the
        // cell itself.
        if (isGridOccupied(place)) break;
        const RhombusableItem* front = nullptr;
        int frontZ = 0;
        for (RhombusableItem* item : itemsAt(_visibleIndex, place)) {
            if (item == self) continue;
            const int z = item->getCurZOrder();
            // Of the items covering this place, the one drawn lowest decides, so that the node
            // gets behind the others too. Those below the base order don't count, and over the
            // cell itself only those that stand in front of it in the same column do.
            if (z < base || (front && z >= frontZ) || (i == 0 && !isBehindItem(cell, item))) continue;
            front = item;
            frontZ = z;
        }
        if (!front) continue;
        behind = true;
        // A front order of 500 found at i = 2 gives 500 - 4 - 1 = 495, but never less than the
        // base.
        return std::max(frontZ - 2 * i - 1, base);
    }

    int best = base, distance = 0;
    for (const Vec2 offset : kBehind) {
        for (RhombusableItem* item : itemsAt(_itemIndex, cell + offset)) {
            // On a tie the nearer cell keeps its distance, as kBehind goes from near to far.
            if (item == self || item->getCurZOrder() <= best) continue;
            best = item->getCurZOrder();
            distance = int(offset.y);
        }
    }
    // An item of order 200 found at offset (0, 2) gives 200 + 2 + 9 = 211; with nothing above the
    // base the result is base + 9.
    return best + distance + kLead;
}

// --- For makers of maps ---

void MapRhombusGrid::makeDebugNode(int zOrder) {
    ShapeNode* node = ShapeNode::create(kDebugLine);
    _debugParent->add(node, zOrder);
    _debugNode = node;
}

void MapRhombusGrid::outlineAll(ColorF color) {
    for (int x = 0; x < 2 * _cols; ++x) {
        // Even x starts at y = 1 and odd x at y = 0, so that corners are left out.
        for (int y = 1 - x % 2; y < 2 * _rows; y += 2) drawGridWith({float(x), float(y)}, color, false);
    }
}

void MapRhombusGrid::debugGridAt(engine::Node* parent) {
    // Remembered even while drawing is off, so that refreshDebugGrid can start it later.
    _debugParent = parent;
    if (!_debugEnabled || !parent) return;
    if (!_debugNode) makeDebugNode(100000000);
    outlineAll(kGrey);
}

void MapRhombusGrid::refreshDebugGrid(bool enabled) {
    _debugEnabled = enabled;
    if (_debugNode) _debugNode->clearShapes();
    if (!enabled || !_debugParent) return;
    if (!_debugNode) makeDebugNode(100000);
    outlineAll(kBright);
}

void MapRhombusGrid::drawGridWith(Vec2 cell, ColorF color, bool solid) {
    if (!_debugEnabled || !_debugNode) return;
    if (solid) {
        _debugNode->solidPolygon(getGridPointsAt(cell), color);
    } else {
        outline(_debugNode, getGridPointsAt(cell), color);
    }
}

void MapRhombusGrid::drawGridNode(Vec2 cell, ColorF color, bool autoRemove) {
    if (!_debugParent) return;
    // A node of its own, which refreshDebugGrid doesn't clear and _debugEnabled doesn't hold back.
    ShapeNode* node = ShapeNode::create(kDebugLine);
    _debugParent->add(node, 100001);
    outline(node, getGridPointsAt(cell), color);
    if (autoRemove) node->once("SCH_DRAWNODE_RM", 20, [node](float) { node->leave(); });
}

}   // namespace zyrutils
