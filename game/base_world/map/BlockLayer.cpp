#include "game/base_world/map/BlockLayer.h"

#include "engine/app/Stage.h"
#include "engine/base/Single.h"
#include "engine/events/Touch.h"
#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/Listeners.h"
#include "game/base_world/WorldNames.h"
#include "game/base_world/areas/ObjectAreaMgr.h"
#include "game/base_world/blocks/Block.h"
#include "game/base_world/map/BlockNodeDisplayMgr.h"
#include "game/base_world/map/BlockZorderMgr.h"
#include "game/base_world/nodes/BlockNode.h"
#include "game/base_world/objects/ObjectSys.h"
#include "game/base_world/tables/ObjectMap.h"
#include "game/base_world/touches/AssetTouchMgr.h"

#include <algorithm>

namespace bworld {

using engine::Single;
using engine::Touch;
using engine::TouchEvent;
using engine::Vec2;

namespace {

constexpr float kGreatestZoom = 10;   // for the cameras of stories; fingers have the delegate's limits
constexpr int kPicturesInAFrame = 24;
constexpr int kAboveAllAreas = 1'000'000;   // the z of those who stand in none

BlockLayer* current = nullptr;

BaseWorldDelegate* worldDelegate() {
    const BaseWorldSys* world = Single<BaseWorldSys>::peek();
    return world ? world->getBaseWorldDelegate() : nullptr;
}

// The objects leave the current map, which then is none any more.
void closeCurrent() {
    if (!current) return;
    if (ObjectSys* objects = Single<ObjectSys>::peek()) objects->invalidAllObjectOnBlockLayerExit();
    current = nullptr;
}

}   // namespace

BlockLayer* BlockLayer::create() {
    return engine::createRef<BlockLayer>();
}

BlockLayer* BlockLayer::getInstance() {
    return current;
}

BlockLayer::BlockLayer() {
    closeCurrent();
    current = this;
}

BlockLayer::~BlockLayer() {
    if (current == this) closeCurrent();
    AssetTouchMgr* gestures = Single<AssetTouchMgr>::peek();
    if (gestures && gestures->getDelegate() == this) gestures->setDelegate(nullptr);
}

bool BlockLayer::init() {
    Node* map = Node::create();
    map->setContentSize(ObjectMap::getInstance()->getMapSize());
    if (!ScrollView::init(engine::stage().getVisibleSize(), map)) return false;
    setName("map");
    setBounceable(false);
    setClipping(false);
    setZoomLimits(0, kGreatestZoom);
    setFocusArea(ObjectMap::getInstance()->getFocusArea());

    layFloor();
    BaseWorldSys::getInstance()->checkResDownload();
    _registerTouchEvent();
    ObjectSys::getInstance()->activateAllObjectOnBlockLayerEnter();
    return true;
}

Vec2 BlockLayer::getUnzoomedOffset() const {
    const Vec2 middle = getViewSize().toVec() / 2;
    return middle - (middle - getContentOffset()) / getZoom();
}

// Who walks in an area is drawn above its carpets.
void BlockLayer::layFloor() {
    const ObjectMap* map = ObjectMap::getInstance();
    _floor = engine::RefPtr<zyrutils::MapRhombusGrid>::adopt(new zyrutils::MapRhombusGrid);
    if (map->getRhombusGridSize() != engine::Size())
        _floor->initialize(map->getMapSize(), map->getRhombusGridSize(), true);

    const auto carpets = map->getObjectLayers().find(names::kCarpetLayer);
    int highest = 0;
    for (const auto& [name, area] : map->getObjectAreas()) {
        highest = std::max(highest, area.zorder);
        if (carpets != map->getObjectLayers().end())
            _floor->addArea(area.grids, area.zorder + carpets->second.zorderEnd + 1);
    }
    _floor->setDefaultZOrder(kAboveAllAreas + highest);
}

// --- The nodes of blocks ---

bool BlockLayer::addBlockNode(const std::string& blockName, BlockNode* node) {
    if (!_blockNodes.try_emplace(blockName, node).second) return false;
    node->setMap(this);
    if (Block* block = node->getBlockHolder()) _floor->itemAdded(block);
    BlockNodeDisplayMgr::getInstance()->addBlockNode(node);
    tellEach(_observers, [&](BlockLayerObserver& observer) { observer.onAddBlockNode(blockName); });
    return true;
}

void BlockLayer::removeBlockNode(const std::string& blockName) {
    if (const auto found = _blockNodes.find(blockName); found != _blockNodes.end()) {
        const engine::RefPtr<BlockNode> node = std::move(found->second);
        _blockNodes.erase(found);
        if (BlockNodeDisplayMgr* display = Single<BlockNodeDisplayMgr>::peek()) display->removeBlockNode(node);
        if (Block* block = node->getBlockHolder()) {
            block->resetBlockNode();
            _floor->itemRemoved(block);
        }
        node->setMap(nullptr);
        node->removeSelf();
    }
    tellEach(_observers, [&](BlockLayerObserver& observer) { observer.onRemoveBlockNode(blockName); });
}

BlockNode* BlockLayer::getBlockNode(const std::string& blockName) const {
    const auto found = _blockNodes.find(blockName);
    return found == _blockNodes.end() ? nullptr : found->second.get();
}

bool BlockLayer::mayMakePicture() {
    return _picturesMade++ < kPicturesInAFrame;
}

// --- Touches ---

// The container is asked before the view and swallows nothing: gestures and scrolling see the same fingers.
void BlockLayer::_registerTouchEvent() {
    engine::TouchListener* listener = engine::TouchListener::create(getContainer(), false);
    listener->began = [this](Touch* touch, TouchEvent* event) {
        if (BlockLayerTouchDelegate* delegate = touchDelegate()) delegate->onTouchBegan(touch, event);
        return true;
    };
    listener->moved = [this](Touch* touch, TouchEvent* event) {
        if (BlockLayerTouchDelegate* delegate = touchDelegate()) delegate->onTouchMove(touch, event);
    };
    listener->ended = [this](Touch* touch, TouchEvent* event) {
        if (BlockLayerTouchDelegate* delegate = touchDelegate()) delegate->onTouchEnd(touch, event);
    };
    listener->cancelled = [this](Touch*, TouchEvent*) {
        if (BlockLayerTouchDelegate* delegate = touchDelegate()) delegate->onTouchesLost();
    };
}

BlockLayerTouchDelegate* BlockLayer::touchDelegate() const {
    return _touchDelegate.value_or(Single<AssetTouchMgr>::peek());
}

AssetTouchReceiver* BlockLayer::getAssetTouchReceiver(const std::string& detectName, Vec2 position) {
    for (BlockNode* node :
         BlockNodeDisplayMgr::getInstance()->getTouchedBlockNodes(getContainer()->toLocal(position))) {
        if (node->getBlockHolder()->isAcceptTouch(detectName)) return node->getBlockHolder();
    }
    return nullptr;
}

// --- On stage ---

void BlockLayer::onEnter() {
    MapScrollView::onEnter();
    BaseWorldDelegate* delegate = worldDelegate();
    if (_savedZoom == 0) _savedZoom = delegate ? delegate->getMapDefaultScale() : 1;
    setZoom(_savedZoom);
    BlockNodeDisplayMgr::getInstance()->updateWindow(getContentOffset(), getZoom());
    ObjectAreaMgr::getInstance()->calculateAllAreaRect();
    addObserver(BlockZorderMgr::getInstance());
    // Last: a story that begins with the map finds its camera in place.
    if (delegate) delegate->mapOnEnter();
}

void BlockLayer::onExit() {
    _savedZoom = limitedZoom(getZoom());   // it may leave in the middle of a pinch
    if (BlockLayerTouchDelegate* fingers = touchDelegate()) fingers->onTouchesLost();
    if (BaseWorldDelegate* delegate = worldDelegate()) delegate->mapOnExit();
    MapScrollView::onExit();
    removeObserver(Single<BlockZorderMgr>::peek());
}

void BlockLayer::update(float seconds) {
    MapScrollView::update(seconds);
    _picturesMade = 0;
    if (current == this) BlockNodeDisplayMgr::getInstance()->updateWindow(getContentOffset(), getZoom());
}

}   // namespace bworld
