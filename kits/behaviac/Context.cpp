/*
 * Keeps a map from names to agents that it doesn't own, in one object shared by all callers.
 * Entries leave by name, or by address through forget().
 */
#include "kits/behaviac/Context.h"

#include "kits/behaviac/Agent.h"

namespace behaviac {

Context& Context::GetContext(int) {
    static auto& context = *new Context;   // never freed: agents may still end while the program closes
    return context;
}

Agent* Context::GetInstance(const std::string& name) const {
    const auto found = _instances.find(name);
    return found == _instances.end() ? nullptr : found->second;
}

bool Context::BindInstance(const std::string& name, Agent* agent) {
    if (!agent || agent->isDestroyed()) return false;
    // emplace() leaves an existing entry alone: binding the same agent again gives true, another
    // agent false.
    return _instances.emplace(name, agent).first->second == agent;
}

void Context::UnbindInstance(const std::string& name) {
    _instances.erase(name);
}

void Context::forget(const Agent& agent) {
    std::erase_if(_instances, [&](const auto& entry) { return entry.second == &agent; });
}

}   // namespace behaviac
