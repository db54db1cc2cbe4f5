/*
 * Keeps the lists of objects by area, and converts between places on the map and display cells.
 */
#include "game/base_world/tables/ObjectMap.h"

#include <algorithm>
#include <cmath>

namespace bworld {

using engine::Vec2;

void ObjectMap::addObjectToArea(const std::string& area, const std::string& object) {
    if (const auto found = _areas.find(area); found != _areas.end()) found->second.objects.push_back(object);
}

void ObjectMap::removeObjectFromArea(const std::string& area, const std::string& object) {
    const auto found = _areas.find(area);
    if (found == _areas.end()) return;
    std::vector<std::string>& objects = found->second.objects;
    // Takes out the first match only; a name added twice is still there once.
    if (const auto first = std::ranges::find(objects, object); first != objects.end()) objects.erase(first);
}

Vec2 ObjectMap::getGridPos(Vec2 mapPos) const {
    if (_gridSize.width <= 0 || _gridSize.height <= 0) return {};
    // With cells 100 wide, x = 250 gives 2, while -50 and 50 both give 0. Going back through
    // `getMapPos` turns that 2 into 200, the cell's corner.
    return {std::trunc(mapPos.x / _gridSize.width), std::trunc(mapPos.y / _gridSize.height)};
}

Vec2 ObjectMap::getMapPos(Vec2 gridPos) const {
    return {gridPos.x * _gridSize.width, gridPos.y * _gridSize.height};
}

// Cells (3,1) and (2,4) give (2,1), which need not be one of them.
Vec2 ObjectMap::getBottomGridFromArea(const Cells& grids) {
    if (grids.empty()) return {};
    return {std::ranges::min(grids, {}, &Vec2::x).x, std::ranges::min(grids, {}, &Vec2::y).y};
}

}   // namespace bworld
