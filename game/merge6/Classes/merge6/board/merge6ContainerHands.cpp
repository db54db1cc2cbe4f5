#include "game/merge6/Classes/merge6/board/BoardTools.h"
#include "game/merge6/Classes/merge6/board/merge6Container.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"

#include <algorithm>

using namespace engine;
using namespace board;

// Which piece a finger picks from a shelf, and where a dragged one may land.

namespace {

constexpr float kReachOutside = 20;   // a shelf takes drops so far beyond its edges

bool hasCornerIn(const Rect& a, const Rect& b) {
    return b.contains({a.left(), a.bottom()}) || b.contains({a.right(), a.bottom()}) ||
           b.contains({a.left(), a.top()}) || b.contains({a.right(), a.top()});
}

}   // namespace

// A recorded game moves goods at closed shelves too: its player may have opened them.
bool merge6Container::refusesHands() const {
    return _isClosed && !merge6::isReplay();
}

bool merge6Container::isTouchInContainer(const Touch* touch) const {
    return std::any_of(_shelves.begin(), _shelves.end(), [&](const merge6Container* shelf) {
        return Rect({}, shelf->getContentSize()).contains(shelf->toLocal(touch));
    });
}

std::pair<merge6Container*, merge6Tile*> merge6Container::getTouchInTile(const Touch* touch) {
    if (_shelves.empty() || _shelves[0] != this) {
        for (merge6Container* shelf : _shelves) {
            if (!shelf->isTouchInContainer(touch)) continue;
            if (const auto found = shelf->getTouchInTile(touch); found.second) return found;
        }
        return {};
    }
    if (refusesHands()) return {};

    // A finger beside all goods takes the nearest, if it is near enough.
    merge6Tile* best = nullptr;
    float limit = goodsSize().height * 0.8f;
    for (int i = 0; i < int(_tiles.size()); ++i) {
        merge6Tile* tile = _tiles[i];
        if (!tile || tile->getIsLocked()) continue;
        const bool isFirst = i == 0, isLast = i == int(_tiles.size()) - 1;
        const Size extra(isFirst || isLast ? 10 : 0, 20);
        const bool isHit = tile->isPosInThisTile(touch, {isFirst ? -10.f : 0.f, -10}, extra);
        const float distance = touch->getLocation().distance(toWorld(getTilePosition(i) + goodsSize().toVec() / 2));
        if (!isHit && distance >= limit) continue;
        best = tile;
        limit = distance;
    }
    return best ? std::pair{this, best} : std::pair<merge6Container*, merge6Tile*>();
}

std::vector<merge6Drop> merge6Container::getTilePosDistanceToDrag(merge6Tile* tile, Vec2 dragPoint) {
    std::vector<merge6Drop> drops;
    for (merge6Container* shelf : _shelves) {
        const int same = shelf->isHaveSameTilesInThis(tile);
        if (!shelf->isTileMoveInThisContainer(tile, same)) continue;
        for (int i = 0; i < int(shelf->_tiles.size()); ++i) {
            if (shelf->_tiles[i] && shelf->_tiles[i] != tile) continue;
            const Vec2 centre = shelf->toWorld(shelf->getTilePosition(i) + goodsSize().toVec() / 2);
            const float distance = dragPoint.distance(centre);
            if (distance < float(merge6::kShelfWidth)) drops.push_back({distance, shelf, centre, same > 0});
        }
    }
    return drops;
}

// The more of its group a shelf holds, the farther it reaches out for a piece.
bool merge6Container::isTileMoveInThisContainer(const merge6Tile* tile, int sameCount) const {
    const Rect goods(toLocal(tile->toWorld({0, 0})), Size(goodsSize().width, 2 * tile->getCenterPointByType().y));
    const Rect shelf({}, getContentSize());
    Rect reach(shelf.origin + Vec2(10, 10), shelf.size - Size(20, 10));
    if (sameCount == 1) reach = Rect(shelf.origin + Vec2(0, 5), shelf.size);
    if (sameCount >= 2) reach = Rect(shelf.origin - Vec2(10, 0), shelf.size + Size(20, 10));
    return hasCornerIn(goods, reach) || hasCornerIn(shelf, goods);
}

int merge6Container::isHaveSameTilesInThis(const merge6Tile* tile) const {
    return int(std::count_if(_tiles.begin(), _tiles.end(), [tile](const auto& other) {
        return other && other != tile && other->getGroupId() == tile->getGroupId();
    }));
}

bool merge6Container::worldPosInContainer(Vec2 point) const {
    return std::any_of(_shelves.begin(), _shelves.end(), [point](const merge6Container* shelf) {
        const Rect reach(Vec2(-kReachOutside, -kReachOutside),
                         shelf->getContentSize() + Size(2 * kReachOutside, 2 * kReachOutside));
        return reach.contains(shelf->toLocal(point));
    });
}

int merge6Container::worldPosToTileIndex(Vec2 point) const {
    for (const merge6Container* shelf : _shelves)
        if (shelf->worldPosInContainer(point))
            return int((shelf->toLocal(point).x - merge6::kSlotOrigin.x) / goodsSize().width);
    return -1;
}

merge6Container* merge6Container::dealPutTile(merge6Tile* tile, merge6Container* fromShelf, bool useGivenPoint,
                                              Vec2 point) {
    if (!useGivenPoint) point = tile->toWorld(goodsSize().toVec() / 2);
    for (merge6Container* shelf : _shelves) {
        if (shelf->refusesHands() || shelf->_containerType == shelfType::kSingleSlot) continue;
        const int index = shelf->worldPosToTileIndex(point);
        if (index < 0 || index >= int(shelf->_tiles.size())) continue;

        const int from = fromShelf->getTileIndexByPointer(tile);
        const RefPtr<merge6Tile> held = tile;
        if (from >= 0) fromShelf->_tiles[from] = nullptr;
        if (shelf->putTileToIndex(tile, index) || shelf->putTileToBlank(tile)) {
            fromShelf->gotoNextTilesStack();
            return shelf;
        }
        if (from >= 0) fromShelf->_tiles[from] = tile;
    }
    return nullptr;
}

bool merge6Container::putTileToIndex(merge6Tile* tile, int index) {
    if (_tiles[index]) return false;
    _tiles[index] = tile;
    add(tile, 1);
    tile->setPosition(getTilePosition(index));
    return true;
}

bool merge6Container::putTileToBlank(merge6Tile* tile) {
    for (int i = 0; i < int(_tiles.size()); ++i)
        if (putTileToIndex(tile, i)) return true;
    return false;
}

int merge6Container::getTileIndexByPointer(const merge6Tile* tile) const {
    for (const merge6Container* shelf : _shelves)
        for (int i = 0; i < int(shelf->_tiles.size()); ++i)
            if (tile && shelf->_tiles[i] == tile) return i;
    return -1;
}

int merge6Container::tilePointToTileIndex(const merge6Tile* tile) const {
    return isSubContainer() ? -1 : getTileIndexByPointer(tile);
}

void merge6Container::removeTilePreMove(merge6Tile* tile) {
    const int index = tilePointToTileIndex(tile);
    if (index >= 0) std::exchange(_tiles[index], nullptr)->leave();
}

void merge6Container::putTileBackAfterMove(merge6Tile* tile, int index) {
    if (index < 0 || index >= int(_tiles.size()) || _tiles[index]) return;
    _tiles[index] = tile;
    add(tile, 1);
}

merge6Tile* merge6Container::getTilePointerByIndex(int index) const {
    return index >= 0 && index < int(_tiles.size()) ? _tiles[index].get() : nullptr;
}
