/*
 * Passes what a block's tree asks for on to the block; while no block is set, the calls do
 * nothing.
 */
#include "game/base_world/behaviors/AssetAgent.h"

#include "game/base_world/blocks/Block.h"

namespace bworld {

void AssetAgent::forwardToObject(const std::string& eventName, kAssetTouchEvent event, const Location* location) {
    if (_block) _block->forwardToObject(eventName, event, location);
}

void AssetAgent::setAcceptTouchType(const std::vector<std::string>& touchTypes) {
    if (_block) _block->setAcceptTouch(touchTypes);
}

const behaviac::ClassLayer& AssetAgent::GetHierarchyInfo() const {
    // The base is named outright, so that its own version runs and not this override again.
    static const behaviac::ClassLayer layer{"AssetAgent", &Agent::GetHierarchyInfo()};
    return layer;
}

}   // namespace bworld
