/*
 * Builds the home's map and joins its parts: the block layer carries the ground and the
 * characters, and the touch manager hands it taps and long presses. The block layer is made first,
 * since the offset, the ground and the gestures are all set on it. The offset is read from the
 * player's data at the start and written back when the layer leaves the scene. The ground and the
 * characters are held weakly, so keeping them here doesn't keep them alive.
 */
#include "game/building/map/BuildMapLayer.h"

#include "game/base_world/characters/Character.h"
#include "game/base_world/map/BlockLayer.h"
#include "game/base_world/tables/ObjectMap.h"
#include "game/base_world/touches/AssetTouchMgr.h"
#include "game/building/BuildingSys.h"
#include "game/building/map/BlockGroundLayer.h"
#include "game/building/saves/UserData.h"

#include <cmath>

using namespace engine;

namespace building {

namespace {

constexpr int kGroundZ = -1;
constexpr int kNewcomerZ = 100'000'000;   // until the first step on the floor
constexpr int kTap = 0, kLongPress = 1;

BuildMapLayer* newest = nullptr;

// A saved offset of exactly (0, 0) counts as none and gives way to the app's own start. So does
// one with a NaN or an infinity in it.
Vec2 firstOffset() {
    const Vec2 saved = UserData::getInstance()->getMapOffset();
    if (saved != Vec2() && std::isfinite(saved.x) && std::isfinite(saved.y)) return saved;
    BuildingDelegate* app = BuildingSys::getInstance()->getBuildingDelegate();
    return app ? app->getMapInitOffset() : Vec2();
}

}   // namespace

BuildMapLayer* BuildMapLayer::create() {
    return createRef<BuildMapLayer>();
}

BuildMapLayer* BuildMapLayer::getInstance() {
    return newest;
}

void BuildMapLayer::destoryInstance() {
    if (!newest) return;
    bworld::AssetTouchMgr::destroyInstance();
    // The pointer is cleared before the layer leaves. If leaving destroys the layer, its
    // destructor then finds that it isn't the newest and doesn't take down the touch manager a
    // second time.
    std::exchange(newest, nullptr)->leave();
}

bool BuildMapLayer::init() {
    if (!Layer::init()) return false;
    _blockLayer = bworld::BlockLayer::create();
    if (!_blockLayer) return false;
    newest = this;
    add(_blockLayer);
    _blockLayer->setContentOffset(firstOffset(), false);
    _createMapTerrain();
    listenToGestures();
    return true;
}

BuildMapLayer::~BuildMapLayer() {
    // A layer that a newer one has replaced must leave the pointer and the touch manager alone.
    if (newest != this) return;
    newest = nullptr;
    bworld::AssetTouchMgr::destroyInstance();
}

void BuildMapLayer::_createMapTerrain() {
    _mapTerrain = BlockGroundLayer::create(bworld::ObjectMap::getInstance()->getMapSize());
    if (_mapTerrain) _blockLayer->add(_mapTerrain, kGroundZ);
}

void BuildMapLayer::listenToGestures() {
    bworld::AssetTouchMgr* gestures = bworld::AssetTouchMgr::getInstance();
    gestures->addAssetTouchDetect("asset_touch_single_click", kTap);
    gestures->addAssetTouchDetect("asset_touch_long_press", kLongPress);
    gestures->setDelegate(_blockLayer);
}

void BuildMapLayer::addCharacter(const std::string& id, Node* node) {
    if (!node) return;
    _blockLayer->add(node, kNewcomerZ);
    if (auto* person = dynamic_cast<bworld::Character*>(node))
        person->setMapRhombusGrid(_blockLayer->getMapRhombusGrid());
    // A second node with the same id takes over the entry.
    _characters[id] = node;
}

Node* BuildMapLayer::getCharacter(const std::string& id) const {
    const auto found = _characters.find(id);
    return found == _characters.end() ? nullptr : found->second.get();
}

void BuildMapLayer::setMapTerrainVisible(bool visible) {
    if (_mapTerrain) _mapTerrain->setVisible(visible);
}

void BuildMapLayer::onExit() {
    Layer::onExit();
    UserData::getInstance()->setMapOffset(_blockLayer->getUnzoomedOffset());
}

}   // namespace building
