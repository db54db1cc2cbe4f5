#pragma once

#include <memory>

namespace bworld {

// An agent is never deleted: the tree kit ends it at once and frees it when no tree is inside it any more.
struct AgentEnd {
    template <class Agent> void operator()(Agent* agent) const { agent->destroy_(); }
};
template <class Agent> using OwnedAgent = std::unique_ptr<Agent, AgentEnd>;

}   // namespace bworld
