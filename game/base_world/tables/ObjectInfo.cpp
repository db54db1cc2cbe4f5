/*
 * Finds the blocks that a state path shows, going from the outer state to the inner one.
 */
#include "game/base_world/tables/ObjectInfo.h"

namespace bworld {

const std::vector<ObjectInfo::Block>& ObjectInfo::getObjectBlocks(const std::vector<std::string>& statePath) const {
    // Static because callers get a reference, which must outlive the call.
    static const std::vector<Block> kNone;
    if (statePath.size() < 2) return kNone;
    const auto outer = _setup.stateMachineBlocks.find(statePath[0]);
    if (outer == _setup.stateMachineBlocks.end()) return kNone;
    const auto inner = outer->second.subStateMachineBlocks.find(statePath[1]);
    return inner == outer->second.subStateMachineBlocks.end() ? kNone : inner->second.blocks;
}

}   // namespace bworld
