/*
 * Works out where a block stands, what outlines it has, which cells it covers and in which order
 * it is drawn. The object's position, scale and rotation are joined with the block's own, and
 * updateShape carries a change through as position, outlines, cells and drawing order, since later
 * steps read the earlier ones. Outlines are kept relative to the block's position. Display cells
 * serve to file the node for showing; obstacle and overlay cells belong to the floor.
 */
#include "game/base_world/WorldNames.h"
#include "game/base_world/blocks/Block.h"
#include "game/base_world/map/BlockLayer.h"
#include "game/base_world/map/BlockNodeDisplayMgr.h"
#include "game/base_world/nodes/BlockNode.h"
#include "game/base_world/objects/BaseObject.h"
#include "game/base_world/tables/ObjectMap.h"
#include "game/proto/DrawingOrder.h"
#include "game/zyr_utils/tools/Geometry.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <ranges>

namespace bworld {

using engine::Vec2;
using zyrutils::MapRhombusGrid;

namespace {

const Cells kNoCells;

// Scaled first, then turned clockwise.
Vec2 transformed(Vec2 point, Vec2 scale, float degrees) {
    // The order matters when the two scales differ: (2, 0) with scale (3, 1) and 90 degrees
    // becomes (6, 0), then (0, -6); turned first, it would end at (0, -2).
    const Vec2 scaled(point.x * scale.x, point.y * scale.y);
    return degrees == 0 ? scaled : scaled.rotated(-engine::toRadians(degrees));
}

Polygons transformed(Polygons polygons, Vec2 scale, float degrees) {
    for (Vec2& point : std::views::join(polygons)) point = transformed(point, scale, degrees);
    return polygons;
}

// In whole points, cut toward zero. None for an outline without corners.
std::optional<engine::Rect> boxRound(const Polygons& polygons) {
    std::optional<engine::Rect> box;
    for (const Vec2 point : std::views::join(polygons)) {
        // Corners (-3.7, 2.9) and (5.2, -1.5) give a box from (-3, -1) to (5, 2).
        const engine::Rect dot(std::trunc(point.x), std::trunc(point.y), 0, 0);
        box = box ? box->united(dot) : dot;
    }
    return box;
}

// The first of those that are lowest.
std::optional<Vec2> lowestCorner(const Polygons& polygons) {
    std::optional<Vec2> lowest;
    for (const Vec2 point : std::views::join(polygons)) {
        if (!lowest || point.y < lowest->y) lowest = point;
    }
    return lowest;
}

// What lies a whole map beyond the rim is never seen, and needs no cells.
Vec2 displayCellAt(Vec2 place) {
    // On a map 1000 wide, x is held between -1000 and 2000, which also bounds the loops in
    // updateOccupiedGrids for a huge outline.
    const ObjectMap* map = ObjectMap::getInstance();
    const engine::Size size = map->getMapSize();
    return map->getGridPos(
        {std::clamp(place.x, -size.width, 2 * size.width), std::clamp(place.y, -size.height, 2 * size.height)});
}

MapRhombusGrid* currentFloor() {
    BlockLayer* map = BlockLayer::getInstance();
    return map ? map->getMapRhombusGrid() : nullptr;
}

Cells floorCellsUnder(const Polygons& polygons, Vec2 position, bool fullCell) {
    // A set, so that a cell under two of the polygons is listed once.
    zyrutils::CellSet cells;
    for (const Polygon& polygon : polygons) {
        const Cells under = zyrutils::getRhombusGridFromPolygon(-position, polygon, currentFloor(), fullCell);
        cells.insert(under.begin(), under.end());
    }
    return {cells.begin(), cells.end()};
}

Vec2 scaleWithin(const BaseObject& object, Vec2 own) {
    // place and _updateBlockArea both take their scale from here, so picture and outlines grow
    // alike: 2 for the object and 0.5 for the block make 1.
    return {object.getScaleX() * own.x, object.getScaleY() * own.y};
}

}   // namespace

// --- Place, scale and rotation ---

void Block::setBlockOffset(Vec2 offset) {
    _offset = offset;
    updateShape();
}

void Block::setScale(float x, float y) {
    if (_scale == Vec2(x, y)) return;
    _scale = {x, y};
    updateShape();
}

void Block::setRotate(float degrees) {
    _rotation = degrees;
    updateShape();
}

void Block::onObjectPositonChanged() {
    // Outlines are relative to the block, so a move leaves them as they are; display cells and
    // drawing order depend on the place and are worked out anew.
    _updateBlockPosition();
    updateOccupiedGrids();
    updateBlockZOrder();
}

void Block::onObjectScaleChanged() {
    updateShape();
}

void Block::onObjectAngleChanged() {
    updateShape();
}

void Block::updateShape() {
    _updateBlockPosition();
    _updateBlockArea();
    _updateBlockGrid();
}

// The block's own scale and rotation don't move its anchor.
void Block::_updateBlockPosition() {
    const Vec2 scale(_holder->getScaleX(), _holder->getScaleY());
    // The offset grows and turns with the object: for one at (100, 50), doubled and turned by 90
    // degrees, an offset of (10, 0) leads to (100, 30).
    _position = _holder->getPosition() + transformed(_offset, scale, _holder->getRotateAngle());
    if (_node) place(_node);
}

void Block::place(BlockNode* node) const {
    const Vec2 scale = scaleWithin(*_holder, _scale);
    node->setPosition(_position);
    node->setScale(scale.x, scale.y);
    node->setRotation(_holder->getRotateAngle() + _rotation);
    node->setLocalZ(_zOrder);
}

// --- Drawing order ---

void Block::setLayerName(const std::string& layer) {
    _layerName = layer;
    updateBlockZOrder();
}

void Block::setBlockZOrder(int z) {
    // Kept even without a node; place hands it to one that is made later.
    _zOrder = z;
    if (_node) _node->setLocalZ(z);
}

// Where the map knows no such area or layer, the order stays.
void Block::updateBlockZOrder() {
    const ObjectMap* map = ObjectMap::getInstance();
    const auto area = map->getObjectAreas().find(_holder->getAreaName());
    const auto layer = map->getObjectLayers().find(_layerName);
    const std::optional<Vec2> lowest = lowestCorner(getBottomArea());
    const MapRhombusGrid* floor = currentFloor();
    if (area == map->getObjectAreas().end() || layer == map->getObjectLayers().end() || !lowest || !floor) return;
    // The lowest corner of the bottom outline stands for the whole block. Its cell is counted from
    // the area's bottomGrid: cell (12, 9) with a bottomGrid of (10, 4) gives (2, 5).
    const Vec2 fromCorner = floor->getGridPosition(_position + *lowest) - area->second.bottomGrid;
    setBlockZOrder(drawingOrder(area->second.zorder, layer->second.zorderEnd, fromCorner.x, fromCorner.y));
}

// --- Outlines ---

void Block::setBottomArea(const Polygons& polygons) {
    _configBottomArea = polygons;
    updateShape();
}

void Block::setObstacleArea(const Polygons& polygons) {
    _configObstacleArea = polygons;
    updateShape();
}

void Block::_updateBlockArea() {
    // This starts from the outlines as configured and not from the last result, else scale and
    // rotation would add up with each update.
    const Vec2 scale = scaleWithin(*_holder, _scale);
    const float degrees = _holder->getRotateAngle() + _rotation;
    _areas[kAssetAreaClick] = transformed(_asset.getAreaVertices(kAssetAreaClick), scale, degrees);
    _areas[kAssetAreaBottom] = transformed(_configBottomArea, scale, degrees);
    _areas[kAssetAreaObstacle] = transformed(_configObstacleArea, scale, degrees);
    _areas[kAssetAreaOverlay] = transformed(_asset.getAreaVertices(kAssetAreaOverlay), scale, degrees);
}

void Block::_updateBlockGrid() {
    updateOccupiedGrids();
    updateObstacleGrids();
    updateOverlayGrids();
    updateBlockZOrder();
}

// --- Display cells ---

const Cells& Block::getOccupiedGrids(const std::string& behavior) const {
    // The behaviour's own cells come first, even when that list is empty, then the default ones,
    // then none.
    auto found = _occupiedGrids.find(behavior);
    if (found == _occupiedGrids.end()) found = _occupiedGrids.find(names::kDefaultCells);
    return found == _occupiedGrids.end() ? kNoCells : found->second;
}

void Block::setOccupiedGrids(const std::string& behavior, const Cells& cells) {
    _occupiedGrids[behavior] = cells;
    refile();
}

void Block::updateOccupiedGrids() {
    const std::optional<engine::Rect> box = boxRound(getClickArea());
    // Without a click outline the cells stay as they were.
    if (!box) return;
    const Vec2 first = displayCellAt(_position + box->origin);
    const Vec2 last = displayCellAt(_position + Vec2(box->right(), box->top()));
    Cells cells;
    // Both ends count: from (3, 5) to (4, 7) there are 2 columns of 3 rows, 6 cells. Only the
    // default entry is replaced; those of single behaviours stay.
    for (int column = int(first.x); column <= int(last.x); ++column) {
        for (int row = int(first.y); row <= int(last.y); ++row) cells.emplace_back(float(column), float(row));
    }
    setOccupiedGrids(names::kDefaultCells, cells);
}

void Block::refile() {
    if (_node) BlockNodeDisplayMgr::getInstance()->addBlockNode(_node);
}

// --- Cells of the floor ---

void Block::setObstacleGrids(const Cells& cells) {
    replaceFloorCells(_obstacleGrids, cells);
}

void Block::updateObstacleGrids() {
    // With no outline or no floor nothing is replaced, so cells given through setObstacleGrids
    // stay.
    if (!getObstacleArea().empty() && currentFloor())
        setObstacleGrids(floorCellsUnder(getObstacleArea(), _position, false));
}

void Block::setOverlayGrids(const Cells& cells) {
    replaceFloorCells(_overlayGrids, cells);
}

void Block::updateOverlayGrids() {
    if (!getOverlayArea().empty() && currentFloor())
        setOverlayGrids(floorCellsUnder(getOverlayArea(), _position, true));
}

const Cells& Block::getWalkableArea() {
    return kNoCells;
}

// The floor finds an item by its cells, so they change only while it is off the floor.
void Block::replaceFloorCells(Cells& own, const Cells& cells) {
    // A block without a node is taken to be off the floor, and its cells are only stored.
    MapRhombusGrid* floor = _node ? currentFloor() : nullptr;
    if (floor) floor->itemRemoved(this);
    own = cells;
    if (floor) floor->itemAdded(this);
}

}   // namespace bworld
