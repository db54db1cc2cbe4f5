#include "kits/behaviac/Context.h"

#include "kits/behaviac/Agent.h"

namespace behaviac {

namespace {

// Never freed: agents may still end while the program closes.
std::map<int, Context>& contexts() {
    static auto& all = *new std::map<int, Context>;
    return all;
}

}   // namespace

Context& Context::GetContext(int id) {
    return contexts()[id];
}

Agent* Context::GetInstance(const std::string& name) const {
    const auto found = _instances.find(name);
    return found == _instances.end() ? nullptr : found->second;
}

bool Context::BindInstance(const std::string& name, Agent* agent) {
    if (!agent || agent->isDestroyed()) return false;
    return _instances.emplace(name, agent).first->second == agent;
}

void Context::UnbindInstance(const std::string& name) {
    _instances.erase(name);
}

void Context::forget(const Agent& agent) {
    for (auto& [id, context] : contexts()) {
        std::erase_if(context._instances, [&](const auto& entry) { return entry.second == &agent; });
    }
}

}   // namespace behaviac
