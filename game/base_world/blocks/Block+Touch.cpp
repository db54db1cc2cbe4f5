#include "engine/base/Log.h"
#include "game/base_world/WorldNames.h"
#include "game/base_world/behaviors/AssetAgent.h"
#include "game/base_world/blocks/Block.h"
#include "game/base_world/objects/BaseObject.h"

#include <algorithm>

namespace bworld {

using engine::Vec2;

namespace {

// Its lower and left edges belong to it, the others to its neighbours.
bool isInside(Vec2 point, const Polygon& polygon) {
    bool isInside = false;
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Vec2 from = polygon[i], to = polygon[(i + 1) % polygon.size()];
        if (point.y < std::min(from.y, to.y) || point.y >= std::max(from.y, to.y)) continue;
        const double x = double(point.y - from.y) * double(to.x - from.x) / double(to.y - from.y) + double(from.x);
        if (x > double(point.x)) isInside = !isInside;
    }
    return isInside;
}

}   // namespace

bool Block::hasTouchedByPoint(Vec2 mapPos) const {
    if (!_holder->isShow() || !_holder->isInVisibleGroup() || !isAreaReady()) return false;
    return std::ranges::any_of(getClickArea(),
                               [&](const Polygon& polygon) { return isInside(mapPos - _position, polygon); });
}

bool Block::isAcceptTouch(const std::string& touchType) const {
    return std::ranges::find(_acceptedTouches, touchType) != _acceptedTouches.end();
}

// A tree that is still busy with the last gesture only sees the new values.
void Block::receiveAssetTouchEvent(const std::string& touchType, kAssetTouchEvent event, Vec2 position) {
    if (!_agent) return;
    _touchLocation = {position.x, position.y};
    _agent->actionType = touchType;
    _agent->assetTouchEvent = event;
    _agent->touchPos = &_touchLocation;
    if (!_agent->isRunning()) _agent->runBehaviacTree();
}

void Block::forwardToObject(const std::string& eventName, kAssetTouchEvent event, const Location* location) {
    const Location place = location ? *location : Location();
    const BaseObject::Params params{{names::kTouchX, engine::Value(place.x).toText()},
                                    {names::kTouchY, engine::Value(place.y).toText()},
                                    {names::kTouchEvent, std::to_string(int(event))}};
    _holder->handleEvent(eventName, params, {});
}

// Without a tree the block is seen, but takes no touches.
void Block::startAgent() {
    if (_agent && _agent->isRunning()) return;
    const auto tree = _info.getBehaviorTreeNames().find(names::kBaseTree);
    if (tree == _info.getBehaviorTreeNames().end())
        return engine::log("world: the block \"%s\" names no tree", _name.c_str());
    _agent = createAgentWithTree<AssetAgent>(tree->second);
    if (!_agent) return;
    _agent->setBlock(this);
    _agent->actionType = "init";
    _agent->runBehaviacTree();
}

}   // namespace bworld
