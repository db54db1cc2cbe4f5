#include "game/merge6/Classes/merge6/board/merge6Container.h"

#include "engine/app/Stage.h"
#include "game/merge6/Classes/merge6/board/BoardTools.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "game/merge6/Classes/merge6/scene/TarnixLoader.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"

#include <algorithm>

using namespace engine;
using namespace board;

// What a shelf is made of, and the layers of goods on it.

namespace {

constexpr std::string_view kMoveKey = "merge6Container-subcontainer-moveanim";
constexpr float kShadowRise = 10;   // the row behind stands so much higher
constexpr float kTurnSpeed = 50;    // of a conveyor in a recorded game

// From one small shelf of a conveyor to the next. In a wide window they stand apart, for the one that leaves must come
// in again out of sight.
float conveyorPitch() {
    const float way = stage().getVisibleSize().width + merge6::kShelfWidth;
    return std::max(float(merge6::kShelfWidth), way / merge6::kSubShelfCount);
}

bool isDeletedGroup(int group) {
    const auto& deleted = dealer().levelDelGroupIDArr;
    return group > 0 && std::find(deleted.begin(), deleted.end(), group) != deleted.end();
}

}   // namespace

merge6Container* merge6Container::create() {
    return createRef<merge6Container>();
}

merge6Container::~merge6Container() = default;

void merge6Container::initType(int containerId, int containerType) {
    _containerId = containerId;
    _containerType = containerType;
    _tilsCountIn = shelfType::slotsOf(containerType);
    _tilsPoolID = 1;
    setContentSize(sizeOfType());
    if (shelfType::isConveyor(containerType)) return initSubContainers();
    _containerFeature = dealer().getContainerFeature(containerId);
    _shelves = {this};
    _tiles.resize(_tilsCountIn);
    drawNodeLineAndPic();
}

Size merge6Container::sizeOfType() const {
    const float width = merge6::kShelfWidth, height = merge6::kShelfHeight, slot = merge6::kGoodsWidth;
    switch (_containerType) {
    case shelfType::kOrdinary:
    case shelfType::kSingleSlot: return {width, height};
    case shelfType::kConveyorLeft:
    case shelfType::kConveyorRight: return {3 * width, height};
    case shelfType::kFourSlots: return {width + slot, height};
    case shelfType::kFiveSlots: return {width + 2 * slot, height};
    case shelfType::kExtra: return {width - slot, height};
    default: return {};
    }
}

// Three of the five are in sight, one waits on each side.
void merge6Container::initSubContainers() {
    for (int i = 0; i < merge6::kSubShelfCount; ++i) {
        merge6Container* shelf = create();
        shelf->initType(++dealer().levelContainerIDCounter, shelfType::kOrdinary);
        shelf->setPosition(getSubContainerPosition(i));
        add(shelf, 1);
        _shelves.push_back(shelf);
    }
    if (merge6::isReplay()) return;   // recorded paths are those of shelves at rest
    every(kMoveKey, 0, [this](float) { glide(1); });
}

void merge6Container::turnTo(const merge6Container* a, const merge6Container* b) {
    if (!isSubContainer()) return;
    const auto isAwaited = [a, b](const merge6Container* shelf) {
        const Rect place = shelf->boxInWorld();
        const bool isSeen = place.left() >= 0 && place.right() <= stage().getVisibleSize().width;
        return (shelf == a || shelf == b) && !isSeen;
    };
    cancel(kMoveKey);
    every(kMoveKey, 0, [this, isAwaited](float) {
        if (std::ranges::any_of(_shelves, isAwaited))
            glide(kTurnSpeed);
        else
            cancel(kMoveKey);
    });
}

void merge6Container::glide(float speed) {
    const float step =
        _containerType == shelfType::kConveyorLeft ? -merge6::kConveyorStep * speed : merge6::kConveyorStep * speed;
    for (merge6Container* shelf : _shelves) shelf->shift(step);
    const float width = merge6::kShelfWidth;
    merge6Container *first = _shelves.front(), *last = _shelves.back();
    if (step < 0 && toWorld({first->getPositionX() + width, 0}).x < 0) {
        first->shift(last->getPositionX() + conveyorPitch() - first->getPositionX());
        std::rotate(_shelves.begin(), _shelves.begin() + 1, _shelves.end());
    } else if (step > 0 && toWorld({last->getPositionX(), 0}).x > stage().getVisibleSize().width) {
        last->shift(first->getPositionX() - conveyorPitch() - last->getPositionX());
        std::rotate(_shelves.begin(), _shelves.end() - 1, _shelves.end());
    }
}

void merge6Container::shift(float way) {
    setPositionX(getPositionX() + way);
    if (_isDrag) onlyMoveContainerLockDragTile({-way, 0});
}

void merge6Container::onlyMoveContainerLockDragTile(Vec2 way) {
    for (const auto& tile : _tiles)
        if (tile && tile->getIsDrag()) tile->setPosition(tile->getPosition() + way);
}

void merge6Container::stopContainerMoveSchedule() {
    cancel(kMoveKey);
}

void merge6Container::drawNodeLineAndPic() {
    if (_tilsCountIn == 0) return;
    Sprite* background = picture("container" + std::to_string(_containerType) + ".png");
    background->setPosition(getContentSize().toVec() / 2);
    background->setScale(0.5f);
    add(background, -9999);
    addLid();
}

merge6Container* merge6Container::getSubContainerByIndex(int index) const {
    return isSubContainer() && index >= 0 && index < int(_shelves.size()) ? _shelves[index] : nullptr;
}

Vec2 merge6Container::getSubContainerPosition(int index) const {
    const int fromMiddle = std::max(index, 0) - merge6::kSubShelfCount / 2;
    return {merge6::kShelfWidth + conveyorPitch() * float(fromMiddle), 0};
}

bool merge6Container::isTileSubContIndexValid(int index) const {
    return index >= 0 && index < (isSubContainer() ? int(_shelves.size()) : _tilsCountIn);
}

bool merge6Container::isCountFullByContainerType(int count) const {
    if (_containerType < shelfType::kOrdinary || _containerType > shelfType::kFiveSlots) return false;
    return _containerType < shelfType::kFourSlots ? count == _tilsCountIn : count >= merge6::kClearCount;
}

merge6Container* merge6Container::isContainerIDInThis(int containerId) {
    if (_containerId == containerId) return this;
    for (merge6Container* shelf : _shelves)
        if (shelf->_containerId == containerId) return shelf;
    return nullptr;
}

Vec2 merge6Container::getTilePosition(int index) const {
    const int place = _containerType == shelfType::kSingleSlot ? 1 : index;   // its one slot lies in the middle
    return merge6::kSlotOrigin + Vec2(float(place * merge6::kGoodsWidth), 0);
}

// --- Layers ---

void merge6Container::createTiles() {
    for (merge6Container* shelf : _shelves) {
        if (!shelf->_needRefresh || shelf->_tiles.empty() || shelf->checkHaveTiles()) continue;
        while (!shelf->createTilesCore()) ++shelf->_tilsPoolID;
        shelf->createTilesShadow();
        shelf->checkIfOneSlotOverWarning();
    }
}

bool merge6Container::createTilesCore() {
    const IntList layer = dealer().getNextTilesArr(_tilsPoolID, _containerId, false);
    bool hasDeleted = false;
    for (int i = 0; i < std::min(_tilsCountIn, int(layer.size())); ++i) {
        const int group = layer[i];
        if (isDeletedGroup(group)) {
            hasDeleted = true;
            continue;
        }
        const int tileId = ++dealer().levelTileIDCounter;
        if (group <= 0) continue;
        merge6Tile* tile = placeTile(i, tileId, group, dealer().getTypeIdByGroup(group),
                                     dealer().getTileFeatureType(_tilsPoolID, _containerId, i, tileId));
        if (!_shadowTiles.empty()) tile->showTileAnim(false);
    }
    for (const auto& shadow : std::exchange(_shadowTiles, {}))
        if (shadow) shadow->gotoFrontAndLightup();
    return checkHaveTiles() || !hasDeleted;
}

merge6Tile* merge6Container::placeTile(int index, int tileId, int groupId, int tileType, int feature) {
    merge6Tile* tile = merge6Tile::create();
    tile->initType(tileId, groupId, tileType, feature);
    tile->setPosition(getTilePosition(index));
    add(tile, 1);
    _tiles[index] = tile;
    return tile;
}

void merge6Container::createTilesShadow() {
    clearShadows();
    if (!_needRefresh) return;
    const IntList layer = dealer().getNextTilesArr(_tilsPoolID, _containerId, true);
    for (int i = 0; i < std::min(_tilsCountIn, int(layer.size())); ++i) {
        const int group = layer[i];
        if (isDeletedGroup(group)) continue;
        const int shadowId = --dealer().levelShadowTileIDCounter;
        _shadowTiles.emplace_back();
        if (group <= 0) continue;
        merge6Tile* shadow = merge6Tile::create();
        shadow->initTypeShadow(shadowId, group, dealer().getTypeIdByGroup(group),
                               dealer().getTileFeatureType(_tilsPoolID + 1, _containerId, i, shadowId));
        shadow->setPosition(getTilePosition(i) + Vec2(0, kShadowRise));
        add(shadow, -1);
        shadow->showTileAnim(true);
        _shadowTiles.back() = shadow;
    }
    if (_shadowTiles.empty() && !layer.empty()) addShadowBlanks();
}

// Tells that something waits behind when its goods can't be shown.
void merge6Container::addShadowBlanks() {
    for (int i = 0; i < _tilsCountIn; ++i) {
        Sprite* blank = picture("shadowBlank.png");
        blank->setAnchorPoint({0, 0});
        stretch(blank, goodsSize());
        blank->setPosition(getTilePosition(i) + Vec2(0, kShadowRise));
        add(blank, -1);
        _shadowBlanks.emplace_back(blank);
    }
}

void merge6Container::clearShadows() {
    for (const auto& shadow : std::exchange(_shadowTiles, {}))
        if (shadow) shadow->leave();
    for (const auto& blank : std::exchange(_shadowBlanks, {})) blank->leave();
}

bool merge6Container::checkHaveTiles() const {
    return std::all_of(_shelves.begin(), _shelves.end(), [](const merge6Container* shelf) {
        return std::any_of(shelf->_tiles.begin(), shelf->_tiles.end(), [](const auto& tile) { return tile; });
    });
}

int merge6Container::getShadowTilesCount() const {
    int count = 0;
    for (const merge6Container* shelf : _shelves) {
        count += int(shelf->_shadowBlanks.size());
        for (const auto& shadow : shelf->_shadowTiles) count += shadow ? 1 : 0;
    }
    return count;
}

bool merge6Container::gotoNextTilesStack() {
    const bool hasTiles = checkHaveTiles();
    if (!hasTiles) ++_tilsPoolID;
    return hasTiles;
}

// --- The single slot that stays empty from now on ---

void merge6Container::checkIfOneSlotOverWarning() {
    if (_containerType != shelfType::kSingleSlot || checkHaveTiles() || getShadowTilesCount() > 0) return;
    setOnlyOneContainerOver(true);
}

void merge6Container::setOnlyOneContainerOver(bool on) {
    if (!on) {
        if (_warningLine) _warningLine->leave();
        _warningLine = nullptr;
    } else if (!_warningLine) {
        _warningLine = picture("warning_line.png");
        _warningLine->setPosition(getContentSize().toVec() / 2);
        _warningLine->setScale(0.5f);
        add(_warningLine, 9999);
    }
}

// --- What others keep of a shelf ---

merge6Container::Status merge6Container::getContainerCurrentStatus() const {
    Status status{{_containerId, _tilsPoolID}};
    for (const auto& tile : _tiles)
        status.push_back(
            tile ? IntList{tile->getTileId(), tile->getGroupId(), tile->getTileType(), tile->getFeatureType()}
                 : IntList());
    return status;
}

void merge6Container::setContainerCurrentStatus(const Status& status) {
    if (status.empty() || status[0].size() < 2) return;
    for (merge6Container* shelf : _shelves) {
        if (status[0][0] != shelf->_containerId) continue;
        shelf->removeAllTiles();
        shelf->_tilsPoolID = status[0][1];
        for (int i = 0; i < std::min(shelf->_tilsCountIn, int(status.size()) - 1); ++i) {
            const IntList& slot = status[i + 1];
            if (slot.size() < 4) continue;
            merge6Tile* tile = shelf->placeTile(i, slot[0], slot[1], slot[2], slot[3]);
            if (dealer().getContainerKeyHaveUse(slot[0])) tile->removeContainerKey();   // its lock stays open
        }
        shelf->createTilesShadow();
        shelf->setOnlyOneContainerOver(false);
    }
}

void merge6Container::getNowAndNextPoolIDAndTiles(std::vector<merge6::ShelfView>& list) const {
    for (const merge6Container* shelf : _shelves) {
        merge6::ShelfView& view = list.emplace_back(shelf->_containerId, shelf->_tilsPoolID);
        for (const auto& tile : shelf->_tiles) view.groups.push_back(tile ? tile->getGroupId() : 0);
    }
}

void merge6Container::getContainerIDToIndexPoolMap(std::map<int, int>& pools) const {
    for (const merge6Container* shelf : _shelves) pools[shelf->_containerId] = shelf->_tilsPoolID;
}
