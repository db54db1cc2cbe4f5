#include "game/base_world/map/BlockNodeDisplayMgr.h"

#include "engine/app/Stage.h"
#include "game/base_world/blocks/Block.h"
#include "game/base_world/nodes/BlockNode.h"
#include "game/base_world/objects/BaseObject.h"
#include "game/base_world/tables/ObjectMap.h"

#include <algorithm>
#include <iterator>

namespace bworld {

using engine::Vec2;

namespace {

int indexOf(float coordinate) {
    constexpr float kFarthest = 1e7f;
    return int(std::clamp(coordinate, -kFarthest, kFarthest));
}

uint64_t keyOf(Vec2 cell) {
    return uint64_t(uint32_t(indexOf(cell.x))) << 32 | uint32_t(indexOf(cell.y));
}

BaseObject* objectOf(const BlockNode* node) {
    const Block* block = node->getBlockHolder();
    return block ? block->getObjectHolder() : nullptr;
}

bool isOlder(const BaseObject* a, const BaseObject* b) {
    return a->getSerial() < b->getSerial();
}

}   // namespace

bool BlockNodeDisplayMgr::Window::contains(Vec2 cell) const {
    const int column = indexOf(cell.x), row = indexOf(cell.y);
    return column >= firstColumn && column <= lastColumn && row >= firstRow && row <= lastRow;
}

// --- Filing ---

void BlockNodeDisplayMgr::addBlockNode(BlockNode* node) {
    if (const Block* block = node->getBlockHolder()) updateBlockNodeGrids(block->getOccupiedGrids(), node);
}

void BlockNodeDisplayMgr::updateBlockNodeGrids(const Cells& cells, BlockNode* node) {
    removeBlockNode(node);
    _cellsByNode[node] = cells;
    for (const Vec2 cell : cells) {
        std::vector<BlockNode*>& nodes = _nodesByCell[keyOf(cell)];
        if (nodes.empty() || nodes.back() != node) nodes.push_back(node);
    }

    BaseObject* object = objectOf(node);
    if (!object || !_window) return;
    const auto place = std::ranges::lower_bound(_shown, object, isOlder);
    if (place == _shown.end() || *place != object) {
        if (std::ranges::none_of(cells, [this](Vec2 cell) { return _window->contains(cell); })) return;
        _shown.insert(place, object);
    }
    object->setShow(true, false);
}

void BlockNodeDisplayMgr::removeBlockNode(BlockNode* node) {
    const auto found = _cellsByNode.find(node);
    if (found == _cellsByNode.end()) return;
    for (const Vec2 cell : found->second) std::erase(_nodesByCell[keyOf(cell)], node);
    _cellsByNode.erase(found);
}

void BlockNodeDisplayMgr::forgetObject(BaseObject* object) {
    std::erase(_shown, object);
}

void BlockNodeDisplayMgr::clearDataOnBlockLayerExit() {
    _nodesByCell.clear();
    _cellsByNode.clear();
    _shown.clear();
    _window.reset();
}

const std::vector<BlockNode*>& BlockNodeDisplayMgr::_getBlockNodesInGrid(Vec2 cell) const {
    static const std::vector<BlockNode*> kNone;
    const auto found = _nodesByCell.find(keyOf(cell));
    return found == _nodesByCell.end() ? kNone : found->second;
}

// --- The window ---

void BlockNodeDisplayMgr::updateWindow(Vec2 offset, float scale) {
    const Window window = lookAt(offset, scale);
    if (_window == window) return;
    _window = window;

    const std::vector<BaseObject*> inView = objectsIn(window);
    std::vector<BaseObject*> gone;
    std::ranges::set_difference(_shown, inView, std::back_inserter(gone), isOlder);
    _shown = inView;
    for (BaseObject* object : inView) object->setShow(true, false);
    for (BaseObject* object : gone) object->setShow(false, false);
}

void BlockNodeDisplayMgr::refreshDisplayBlockNodes() {
    for (const auto& [node, cells] : _cellsByNode) node->allowAnotherTry();
    for (BaseObject* object : std::vector(_shown)) object->setShow(true, false);
    std::vector<engine::RefPtr<BlockNode>> nodes;   // a picture's script may take others off the map
    for (const auto& [node, cells] : _cellsByNode) nodes.emplace_back(node);
    for (const auto& node : nodes) node->makePictureNow();
}

engine::Rect BlockNodeDisplayMgr::getInitDisplayGridRect() {
    const Window window = lookAt(ObjectMap::getInstance()->getInitMapOffset(), 1);
    return {float(window.firstColumn), float(window.firstRow), float(window.lastColumn - window.firstColumn),
            float(window.lastRow - window.firstRow)};
}

BlockNodeDisplayMgr::Window BlockNodeDisplayMgr::lookAt(Vec2 offset, float scale) {
    _displayRect = {-offset / scale, engine::stage().getVisibleSize() / scale};
    const ObjectMap* map = ObjectMap::getInstance();
    const Vec2 first = map->getGridPos(_displayRect.origin);
    const Vec2 last = map->getGridPos({_displayRect.right(), _displayRect.top()});
    return {indexOf(first.x), indexOf(last.x), indexOf(first.y), indexOf(last.y)};
}

std::vector<BaseObject*> BlockNodeDisplayMgr::objectsIn(const Window& window) const {
    std::vector<BaseObject*> objects;
    const int64_t cells = int64_t(window.lastColumn - window.firstColumn + 1) * (window.lastRow - window.firstRow + 1);
    if (cells > int64_t(_cellsByNode.size())) {
        // Seen from afar, the nodes are fewer than the cells.
        for (const auto& [node, own] : _cellsByNode) {
            if (std::ranges::any_of(own, [&](Vec2 cell) { return window.contains(cell); }))
                objects.push_back(objectOf(node));
        }
    } else {
        for (int column = window.firstColumn; column <= window.lastColumn; ++column) {
            for (int row = window.firstRow; row <= window.lastRow; ++row) {
                for (const BlockNode* node : _getBlockNodesInGrid({float(column), float(row)}))
                    objects.push_back(objectOf(node));
            }
        }
    }
    std::erase(objects, nullptr);
    std::ranges::sort(objects, isOlder);
    objects.erase(std::unique(objects.begin(), objects.end()), objects.end());
    return objects;
}

// --- Touches ---

std::vector<BlockNode*> BlockNodeDisplayMgr::getTouchedBlockNodes(Vec2 mapPos) const {
    std::vector<BlockNode*> hit;
    for (BlockNode* node : _getBlockNodesInGrid(ObjectMap::getInstance()->getGridPos(mapPos))) {
        const Block* block = node->getBlockHolder();
        if (block && node->getParent() && block->hasTouchedByPoint(mapPos)) hit.push_back(node);
    }
    std::ranges::sort(hit, [](const BlockNode* a, const BlockNode* b) { return engine::isDrawnBefore(b, a); });
    return hit;
}

}   // namespace bworld
