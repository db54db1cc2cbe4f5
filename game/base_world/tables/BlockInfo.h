#pragma once

#include "game/base_world/tables/AssetMgr.h"

#include <map>
#include <string>
#include <utility>

namespace bworld {

// What the object table says of one block: its asset, its place within the object, and the cells that it covers.
class BlockInfo {
public:
    struct Setup {
        std::string assetId, layerName;
        engine::Vec2 offset;
        int zorder = 0;
        float scaleX = 1, scaleY = 1, rotateAngle = 0;
        std::map<std::string, std::string> behaviorTreeNames;
        std::map<std::string, Cells> occupiedGrids;
        Polygons bottomArea, obstacleArea;
        Cells obstacleGrids, overlayGrids;
        bool overrideBottomArea = false, overrideObstacleArea = false;
    };
    explicit BlockInfo(Setup setup) : _setup(std::move(setup)) {}

    const std::string& getAssetId() const { return _setup.assetId; }
    // Null when the asset table has none of that id. Engine thread only.
    const AssetInfo* getAssetInfo() const { return AssetMgr::getInstance()->getAssetInfo(_setup.assetId); }
    const std::map<std::string, std::string>& getBehaviorTreeNames() const { return _setup.behaviorTreeNames; }

    const std::string& getLayerName() const { return _setup.layerName; }
    int getZorder() const { return _setup.zorder; }
    engine::Vec2 getOffset() const { return _setup.offset; }
    float getScaleX() const { return _setup.scaleX; }
    float getScaleY() const { return _setup.scaleY; }
    float getRotateAngle() const { return _setup.rotateAngle; }

    // Display cells, by behaviour.
    const std::map<std::string, Cells>& getOccupiedGrids() const { return _setup.occupiedGrids; }
    // Cells of the floor.
    const Cells& getObstacleGrids() const { return _setup.obstacleGrids; }
    const Cells& getOverlayGrids() const { return _setup.overlayGrids; }

    // Each counts, in place of the asset's, only where it overrides.
    const Polygons& getBottomArea() const { return _setup.bottomArea; }
    bool getOverrideBottomArea() const { return _setup.overrideBottomArea; }
    const Polygons& getObstacleArea() const { return _setup.obstacleArea; }
    bool getOverrideObstacleArea() const { return _setup.overrideObstacleArea; }

private:
    Setup _setup;
};

}   // namespace bworld
