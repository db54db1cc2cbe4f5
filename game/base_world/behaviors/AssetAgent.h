#pragma once

#include "game/base_world/behaviors/TouchValues.h"
#include "game/zyr_utils/agents/ZUBehaviacTree.h"

#include <string>
#include <vector>

namespace bworld {

class Block;

// What a block's tree can see and do. The tree runs once when the block is made, to tell which gestures it accepts, and
// then for each gesture that lands on it.
class AssetAgent : public zyrutils::ZUBehaviacTree {
public:
    void setBlock(Block* block) { _block = block; }   // the block ends its agent with itself

    void forwardToObject(const std::string& eventName, kAssetTouchEvent event, const Location* location);
    void setAcceptTouchType(const std::vector<std::string>& touchTypes);
    void event_interrupt(const std::string&) {}   // an event that trees may handle

    const behaviac::ClassLayer& GetHierarchyInfo() const override;

    std::string actionType;   // "init", or the name of the gesture
    kAssetTouchEvent assetTouchEvent = AssetTouchEvent_INVALID;
    Location* touchPos = nullptr;   // the block's

private:
    Block* _block = nullptr;
};

}   // namespace bworld
