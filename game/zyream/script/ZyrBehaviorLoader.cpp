/*
 * Collects three functions per kind of agent and plays them back when the tree kit loads or
 * unloads. The loader hands itself to AgentMeta once, inside the first getInstance().
 */
#include "game/zyream/script/ZyrBehaviorLoader.h"

#include <algorithm>

namespace behaviac {

// Lives as long as the process, like the descriptions that the kit has from it.
ZyrBehaviorLoader* ZyrBehaviorLoader::getInstance() {
    static ZyrBehaviorLoader* const loader = [] {
        auto* made = new ZyrBehaviorLoader;
        AgentMeta::SetBehaviorLoader(made);
        return made;
    }();
    return loader;
}

void ZyrBehaviorLoader::addAgentMeta(Function create, Function registerTypes, Function unregisterTypes) {
    // The `create` pointer alone identifies a kind, so adding it again changes nothing.
    if (std::ranges::count(_kinds, create, &Kind::create)) return;
    _kinds.push_back({create, registerTypes, unregisterTypes});
    // Once load() has gone through the list, a newcomer must be described and registered here.
    if (!_isLoaded) return;
    create();
    registerTypes();
}

bool ZyrBehaviorLoader::load() {
    AgentMeta::describe<Agent>("behaviac::Agent", 24743406);
    // Every known kind is described before the first one is registered.
    for (const Kind& kind : _kinds) kind.create();
    AgentMeta::Register<Agent>("behaviac::Agent");
    for (const Kind& kind : _kinds) kind.registerTypes();
    _isLoaded = true;
    return true;
}

bool ZyrBehaviorLoader::unLoad() {
    AgentMeta::RemoveTypeCreator("behaviac::Agent");
    AgentMeta::RemoveTypeCreator("vector<behaviac::Agent>");
    for (const Kind& kind : _kinds) kind.unregisterTypes();
    _isLoaded = false;
    return true;
}

}   // namespace behaviac
