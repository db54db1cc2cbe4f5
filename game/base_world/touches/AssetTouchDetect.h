#pragma once

#include "game/base_world/behaviors/OwnedAgent.h"
#include "game/base_world/behaviors/TouchValues.h"

#include <memory>
#include <string>

namespace engine {
class Touch;
}

namespace bworld {

class AssetTouchAgent;

// Watches the fingers for one kind of gesture. Its rules are a behaviour tree.
class AssetTouchDetect {
public:
    enum kDetectType : int { kDetectSingleClick = 0, kDetectLongPress = 1 };
    enum kDetectStatus : int { kDetectIdle = -1, kDetectRunning = 0, kDetectSuccess = 1 };

    // Null when the tree can't be read.
    static std::unique_ptr<AssetTouchDetect> create(const std::string& treeName, kDetectType type);
    AssetTouchDetect();
    ~AssetTouchDetect();

    kDetectType getDetectType() const { return _type; }
    kDetectStatus getDetectStatus() const { return _status; }
    void setDetectStatus(kDetectStatus status);

    void runDetect();   // starts the tree, or ticks it

    void onTouchBegan(const engine::Touch* touch) { _setAgentData("TouchBegan", touch); }
    void onTouchMove(const engine::Touch* touch) { _setAgentData("TouchMove", touch); }
    void onTouchEnd(const engine::Touch* touch) { _setAgentData("TouchEnd", touch); }

private:
    bool init(const std::string& treeName, kDetectType type);
    void _setAgentData(const char* actionType, const engine::Touch* touch);

    kDetectType _type = kDetectSingleClick;
    kDetectStatus _status = kDetectIdle;
    Location _touchLocation;   // the agent looks at it
    OwnedAgent<AssetTouchAgent> _agent;
};

}   // namespace bworld
