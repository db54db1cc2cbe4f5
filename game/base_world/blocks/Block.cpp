#include "game/base_world/blocks/Block.h"

#include "game/base_world/behaviors/AssetAgent.h"
#include "game/base_world/downloads/MapResDownloadManager.h"
#include "game/base_world/nodes/BlockNode.h"
#include "game/base_world/objects/BaseObject.h"
#include "game/base_world/touches/AssetTouchMgr.h"

namespace bworld {

std::unique_ptr<Block> Block::create(const std::string& name, const BlockInfo& info, BaseObject* holder) {
    const AssetInfo* asset = info.getAssetInfo();
    return asset ? std::make_unique<Block>(name, info, *asset, holder) : nullptr;
}

// Cells and drawing order stay as the table has them, until something changes.
Block::Block(const std::string& name, const BlockInfo& info, const AssetInfo& asset, BaseObject* holder) :
    _holder(holder), _name(name), _info(info), _asset(asset), _layerName(info.getLayerName()),
    _zOrder(info.getZorder()), _offset(info.getOffset()), _scale(info.getScaleX(), info.getScaleY()),
    _rotation(info.getRotateAngle()),
    _configBottomArea(info.getOverrideBottomArea() ? info.getBottomArea() : asset.getAreaVertices(kAssetAreaBottom)),
    _configObstacleArea(info.getOverrideObstacleArea() ? info.getObstacleArea()
                                                       : asset.getAreaVertices(kAssetAreaObstacle)),
    _occupiedGrids(info.getOccupiedGrids()), _obstacleGrids(info.getObstacleGrids()),
    _overlayGrids(info.getOverlayGrids()) {
    _updateBlockArea();
    _updateBlockPosition();
    startAgent();
}

Block::~Block() {
    _removeBlockNode();
    if (AssetTouchMgr* gestures = engine::Single<AssetTouchMgr>::peek()) gestures->forgetReceiver(this);
}

bool Block::isHandleEvent() const {
    return _holder->isHandleEvent();
}

bool Block::isAreaReady() const {
    return MapResDownloadManager::getInstance()->hasAreaRes(_holder->getAreaName());
}

}   // namespace bworld
