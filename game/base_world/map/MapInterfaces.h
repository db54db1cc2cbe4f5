#pragma once

#include "engine/math/Vec.h"
#include "game/base_world/behaviors/TouchValues.h"

#include <string>

namespace engine {
class Touch;
class TouchEvent;
}   // namespace engine

// How the map, the gestures, the blocks and the people hear of each other. Places are world points.
namespace bworld {

// Hears every finger on the map, whether or not the map scrolls with it.
class BlockLayerTouchDelegate {
public:
    virtual ~BlockLayerTouchDelegate() = default;
    virtual void onTouchBegan(engine::Touch* touch, engine::TouchEvent* event) = 0;
    virtual void onTouchMove(engine::Touch* touch, engine::TouchEvent* event) = 0;
    virtual void onTouchEnd(engine::Touch* touch, engine::TouchEvent* event) = 0;
    // The fingers that are down will get no end: the system has taken one, or the map has left the stage.
    virtual void onTouchesLost() {}
};

class BlockLayerObserver {
public:
    virtual ~BlockLayerObserver() = default;
    virtual void onAddBlockNode(const std::string& blockName) = 0;
    virtual void onRemoveBlockNode(const std::string& blockName) = 0;   // also for a name that wasn't there
};

// Hears that somebody may now stand in front of or behind something new.
class BlockZorderObserver {
public:
    virtual ~BlockZorderObserver() = default;
    virtual void onBlockZorderChanged() = 0;
};

// What a gesture can land on.
class AssetTouchReceiver {
public:
    virtual ~AssetTouchReceiver() = default;
    virtual void receiveAssetTouchEvent(const std::string& detectName, kAssetTouchEvent event,
                                        engine::Vec2 position) = 0;
};

class AssetTouchMgrDelegate {
public:
    virtual ~AssetTouchMgrDelegate() = default;
    // The front-most one at that place that accepts gestures of that name; null when there is none.
    virtual AssetTouchReceiver* getAssetTouchReceiver(const std::string& detectName, engine::Vec2 position) = 0;
};

}   // namespace bworld
