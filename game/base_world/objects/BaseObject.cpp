#include "game/base_world/objects/BaseObject.h"

#include "engine/base/Log.h"
#include "game/base_world/blocks/Block.h"
#include "game/base_world/map/BlockLayer.h"
#include "game/base_world/objects/BaseObjectExt.h"
#include "game/zyr_utils/agents/ZUBehaviacTree.h"

namespace bworld {

BaseObject::BaseObject() : _ext(std::make_unique<BaseObjectExt>(this)) {}
BaseObject::~BaseObject() = default;

void BaseObject::load(int index, std::unique_ptr<const ObjectInfo> info) {
    _objectIdx = index;
    _objectInfo = std::move(info);
    _areaName = _objectInfo->getAreaName();
    _position = _objectInfo->getPosition();
    _scaleX = _objectInfo->getScaleX();
    _scaleY = _objectInfo->getScaleY();
    _rotateAngle = _objectInfo->getRotateAngle();
    _createBlocks();
    _stateMachine = _createStateMachine(_objectInfo->getStateMachineName());
    _agent.reset(_createBehaviacTree());
}

void BaseObject::loadWhatHasCome() {
    const StatePath look = _stateMachine ? _stateMachine->getGoalStateNames() : StatePath();
    leaveMap();
    for (const auto& [name, block] : _blocks) block->startAgent();
    if (!_agent || !_agent->isRunning()) _agent.reset(_createBehaviacTree());
    _stateMachine = _createStateMachine(_objectInfo->getStateMachineName());
    if (BlockLayer::getInstance()) runFrom(look.empty() ? _getArchiveState() : completed(look));
}

void BaseObject::_createBlocks() {
    for (const auto& [name, info] : _objectInfo->getBlockPool()) {
        if (std::unique_ptr<Block> block = Block::create(name, info, this)) {
            _blocks.emplace(name, std::move(block));
        } else if (!AssetMgr::getInstance()->isEmpty()) {   // else the whole table is missing, as the log has told
            engine::log("world: the block \"%s\" has no asset \"%s\"", name.c_str(), info.getAssetId().c_str());
        }
    }
}

void BaseObject::setPosition(engine::Vec2 position) {
    _position = position;
    for (const auto& [name, block] : _blocks) block->onObjectPositonChanged();
}

void BaseObject::setScale(float x, float y) {
    _scaleX = x;
    _scaleY = y;
    for (const auto& [name, block] : _blocks) block->onObjectScaleChanged();
}

void BaseObject::setRotateAngle(float degrees) {
    _rotateAngle = degrees;
    for (const auto& [name, block] : _blocks) block->onObjectAngleChanged();
}

void BaseObject::setShow(bool show, bool remember) {
    if (remember) _isShow = show;
    if (remember || !show || (_isShow && _isInVisibleGroup)) showBlocks(show);
}

void BaseObject::setInVisibleGroup(bool visible) {
    _isInVisibleGroup = visible;
    showBlocks(visible && _isShow);
}

void BaseObject::showBlocks(bool show) {
    for (const auto& [name, block] : _blocks) block->show(show);
}

}   // namespace bworld
