#pragma once

#include "engine/base/Single.h"
#include "engine/files/FileCache.h"

#include <memory>
#include <set>
#include <string>

namespace bworld {

// An agent is never deleted: the tree kit ends it at once and frees it when no tree is inside it any more.
struct AgentEnd {
    template <class Agent> void operator()(Agent* agent) const { agent->destroy_(); }
};
template <class Agent> using OwnedAgent = std::unique_ptr<Agent, AgentEnd>;

struct UnreadableTrees : engine::FileCache<std::set<std::string>> {};

// Null when the tree can't be read. Thousands of things share a tree, so such a one is tried, and logged, once.
template <class Agent> OwnedAgent<Agent> createAgentWithTree(const std::string& tree) {
    std::set<std::string>& unreadable = **engine::Single<UnreadableTrees>::get();
    if (unreadable.contains(tree)) return nullptr;
    OwnedAgent<Agent> agent(Agent::template Create<Agent>());
    if (agent->loadBt(tree)) return agent;
    unreadable.insert(tree);
    return nullptr;
}

}   // namespace bworld
