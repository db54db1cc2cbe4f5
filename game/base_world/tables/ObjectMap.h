#pragma once

#include "engine/base/Single.h"
#include "engine/math/Rect.h"
#include "game/base_world/tables/Outlines.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace bworld {

// The lie of the land, as the object table gives it: the size of the map, its layers and its areas.
//
// Two grids lie over the map. The diamonds of the floor are for walking and for the drawing order. The big rectangles
// of the display grid find what is in the window or under a finger.
class ObjectMap : public engine::Singleton<ObjectMap> {
public:
    struct ObjectLayer {
        std::string name;
        int zorderBegin = 0, zorderEnd = 0;
    };
    struct ObjectArea {
        std::string name;
        int zorder = 0, extra = 0;
        std::vector<std::string> objects;
        // What stands in for the area while its files are missing; drawn at 1 / scale.
        std::string screenshotFile;
        float screenshotScale = 0;
        engine::Vec2 screenshotPosition;
        Cells grids;   // of the floor
        engine::Vec2 bottomGrid;
    };
    using Layers = std::map<std::string, ObjectLayer>;
    using Areas = std::map<std::string, ObjectArea>;

    void setMapSize(engine::Size size) { _mapSize = size; }
    engine::Size getMapSize() const { return _mapSize; }
    void setGridSize(engine::Size size) { _gridSize = size; }
    engine::Size getGridSize() const { return _gridSize; }   // of a display cell
    void setRhombusGridSize(engine::Size size) { _rhombusGridSize = size; }
    engine::Size getRhombusGridSize() const { return _rhombusGridSize; }
    void setInitOffset(engine::Vec2 offset) { _initOffset = offset; }
    engine::Vec2 getInitMapOffset() const { return _initOffset; }
    // The part that the middle of the view never leaves, if the table names one.
    void setFocusArea(engine::Rect area) { _focusArea = area; }
    const std::optional<engine::Rect>& getFocusArea() const { return _focusArea; }

    void setObjectLayers(Layers layers) { _layers = std::move(layers); }
    const Layers& getObjectLayers() const { return _layers; }
    void setObjectAreas(Areas areas) { _areas = std::move(areas); }
    const Areas& getObjectAreas() const { return _areas; }
    // An unknown area stays unknown.
    void addObjectToArea(const std::string& area, const std::string& object);
    void removeObjectFromArea(const std::string& area, const std::string& object);

    // The display cell at a place of the map, cut toward zero; (0,0) on a map without cells.
    engine::Vec2 getGridPos(engine::Vec2 mapPos) const;
    engine::Vec2 getMapPos(engine::Vec2 gridPos) const;   // of the cell's corner
    // The least x and the least y, each by itself.
    static engine::Vec2 getBottomGridFromArea(const Cells& grids);

private:
    engine::Size _mapSize, _gridSize, _rhombusGridSize;
    engine::Vec2 _initOffset;
    std::optional<engine::Rect> _focusArea;
    Layers _layers;
    Areas _areas;
};

}   // namespace bworld
