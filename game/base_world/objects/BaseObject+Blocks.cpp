#include "game/base_world/WorldNames.h"
#include "game/base_world/blocks/Block.h"
#include "game/base_world/map/BlockNodeDisplayMgr.h"
#include "game/base_world/objects/Ask.h"
#include "game/base_world/objects/BaseObject.h"

#include <algorithm>
#include <cmath>

namespace bworld {

using engine::Vec2;

namespace {

template <class T> T valueAt(const std::map<std::string, T>& table, const std::string& key) {
    const auto found = table.find(key);
    return found == table.end() ? T() : found->second;
}

Cells cellsOf(const std::vector<Block*>& blocks, const Cells& (Block::*get)() const) {
    Cells cells;
    for (const Block* block : blocks) std::ranges::copy((block->*get)(), std::back_inserter(cells));
    return cells;
}

}   // namespace

// --- Playing ---

std::string BaseObject::getBehaviorKey(const zyrutils::_StateActInfo& act) {
    return act.type == names::kBlockAction && act.params.size() == 1 ? valueAt(act.params, names::kBehaviorParam) : "";
}

void BaseObject::runBlockBehavior(const StatePath& path, const std::string& key, const Done& done) {
    const engine::RefPtr<BaseObject> held = this;
    removeUselessBlockNodes(path);
    _lastBehaviorStateNames = path;

    // This call counts as one of the blocks, so that `done` comes after all have begun.
    const auto playing = std::make_shared<int>(1);
    const Done oneEnded = [playing, done] {
        if (--*playing == 0) zyrutils::call(done);
    };
    for (const ObjectInfo::Block& use : _objectInfo->getObjectBlocks(path)) {
        Block* block = getBlock(use.blockId);
        if (!block || !use.behaviors.contains(key)) continue;
        ++*playing;
        const float delay = std::trunc(valueAt(use.behaviorTimes, key)) / 1000;
        block->runBehavior(use.behaviors.at(key), delay, valueAt(use.behaviorHiddens, key), oneEnded);
    }
    oneEnded();
}

void BaseObject::removeUselessBlockNodes(const StatePath& path) {
    const std::vector<Block*> kept = _getBlocks(path);
    for (const auto& [name, block] : _blocks) {
        if (std::ranges::find(kept, block.get()) == kept.end()) block->_removeBlockNode();
    }
}

// --- Which blocks there are ---

Block* BaseObject::getBlock(const std::string& block) const {
    const auto found = _blocks.find(block);
    return found == _blocks.end() ? nullptr : found->second.get();
}

std::vector<Block*> BaseObject::_getBlocks(const StatePath& path) const {
    std::vector<Block*> blocks;
    for (const ObjectInfo::Block& use : _objectInfo->getObjectBlocks(path)) {
        if (Block* block = getBlock(use.blockId)) blocks.push_back(block);
    }
    return blocks;
}

std::vector<std::string> BaseObject::getAllBlockName() const {
    std::vector<std::string> names;
    for (const auto& [name, block] : _blocks) names.push_back(name);
    return names;
}

std::vector<std::string> BaseObject::getArchiveStateBlocks(const StatePath& path) const {
    std::vector<std::string> names;
    for (const ObjectInfo::Block& use : _objectInfo->getObjectBlocks(path)) names.push_back(use.blockId);
    return names;
}

Cells BaseObject::getObstacleGrids(const StatePath& path) const {
    return cellsOf(_getBlocks(path), &Block::getObstacleGrids);
}

Cells BaseObject::getOverlayGrids(const StatePath& path) const {
    return cellsOf(_getBlocks(path), &Block::getOverlayGrids);
}

// --- How it looks at rest ---

std::vector<std::string> BaseObject::getIdleBehaviors(const std::string& block) const {
    std::vector<std::string> behaviors;
    const StatePath path = _getArchiveState();
    if (path.empty()) return behaviors;
    for (const zyrutils::_StateActInfo& act : _stateMachine->getIdleActInfosByStateFullPath(path)) {
        const std::string key = getBehaviorKey(act);
        for (const ObjectInfo::Block& use : _objectInfo->getObjectBlocks(path)) {
            const std::string behavior = use.blockId == block && !key.empty() ? valueAt(use.behaviors, key) : "";
            if (!behavior.empty()) behaviors.push_back(behavior);
        }
    }
    return behaviors;
}

BlockNode* BaseObject::createCaptureBlockNode(const std::string& block) {
    const std::vector<std::string> idle = getIdleBehaviors(block);
    return idle.empty() ? nullptr : ask(getBlock(block), &Block::createCaptureBlockNode, idle.front());
}

std::string BaseObject::getBlockTextrueFileName(const std::string& block) const {
    const std::vector<std::string> idle = getIdleBehaviors(block);
    return idle.empty() ? "" : ask(getBlock(block), &Block::getTextrueFileName, idle.front());
}

std::set<std::string> BaseObject::getPreloadImages() const {
    const engine::Rect firstView = BlockNodeDisplayMgr::getInstance()->getInitDisplayGridRect();
    std::set<std::string> images;
    for (const Block* block : _getBlocks(_getArchiveState())) {
        if (std::ranges::none_of(block->getOccupiedGrids(), [&](Vec2 cell) { return firstView.contains(cell); }))
            continue;
        const std::vector<std::string> idle = getIdleBehaviors(block->getBlockName());
        if (!idle.empty())
            std::ranges::copy(block->getImagesForBehavior(idle.front()), std::inserter(images, images.end()));
    }
    return images;
}

// --- One block, by name ---

Vec2 BaseObject::getBlockPosition(const std::string& block) const {
    return ask(getBlock(block), &Block::getPosition);
}

Vec2 BaseObject::getBlockOffset(const std::string& block) const {
    return ask(getBlock(block), &Block::getBlockOffset);
}

void BaseObject::setBlockOffset(const std::string& block, Vec2 offset) {
    ask(getBlock(block), &Block::setBlockOffset, offset);
}

float BaseObject::getBlockScaleX(const std::string& block) const {
    return ask(getBlock(block), &Block::getScaleX);
}

float BaseObject::getBlockScaleY(const std::string& block) const {
    return ask(getBlock(block), &Block::getScaleY);
}

void BaseObject::setBlockScale(const std::string& block, float x, float y) {
    ask(getBlock(block), &Block::setScale, x, y);
}

void BaseObject::setBlockRotate(const std::string& block, float degrees) {
    ask(getBlock(block), &Block::setRotate, degrees);
}

std::string BaseObject::getBlockLayerName(const std::string& block) const {
    return ask(getBlock(block), &Block::getLayerName);
}

void BaseObject::setBlockLayerName(const std::string& block, const std::string& layer) {
    ask(getBlock(block), &Block::setLayerName, layer);
}

int BaseObject::getBlockZOrder(const std::string& block) const {
    return ask(getBlock(block), &Block::getBlockZOrder);
}

void BaseObject::setBlockZOrder(const std::string& block, int z) {
    ask(getBlock(block), &Block::setBlockZOrder, z);
}

void BaseObject::updateBlockZOrder(const std::string& block) {
    ask(getBlock(block), &Block::updateBlockZOrder);
}

Polygons BaseObject::getClickArea(const std::string& block) const {
    return ask(getBlock(block), &Block::getClickArea);
}

Polygons BaseObject::getOverlayArea(const std::string& block) const {
    return ask(getBlock(block), &Block::getOverlayArea);
}

Polygons BaseObject::getBottomArea(const std::string& block) const {
    return ask(getBlock(block), &Block::getBottomArea);
}

void BaseObject::setBottomArea(const std::string& block, const Polygons& polygons) {
    ask(getBlock(block), &Block::setBottomArea, polygons);
}

Polygons BaseObject::getObstacleArea(const std::string& block) const {
    return ask(getBlock(block), &Block::getObstacleArea);
}

void BaseObject::setObstacleArea(const std::string& block, const Polygons& polygons) {
    ask(getBlock(block), &Block::setObstacleArea, polygons);
}

Cells BaseObject::getOccupiedGrids(const std::string& block, const std::string& key) const {
    return ask(getBlock(block), [&](const Block& found) { return found.getOccupiedGrids(key); });
}

void BaseObject::updateOccupiedGrids(const std::string& block) {
    ask(getBlock(block), &Block::updateOccupiedGrids);
}

Cells BaseObject::getObstacleGrids(const std::string& block) const {
    return ask(getBlock(block), &Block::getObstacleGrids);
}

void BaseObject::setObstacleGrids(const std::string& block, const Cells& cells) {
    ask(getBlock(block), &Block::setObstacleGrids, cells);
}

Cells BaseObject::getOverlayGrids(const std::string& block) const {
    return ask(getBlock(block), &Block::getOverlayGrids);
}

void BaseObject::setOverlayGrids(const std::string& block, const Cells& cells) {
    ask(getBlock(block), &Block::setOverlayGrids, cells);
}

}   // namespace bworld
