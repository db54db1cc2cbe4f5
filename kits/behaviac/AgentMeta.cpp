/*
 * Holds the registries that are consulted when a tree is read: value types by name, and the
 * descriptions of agents and records. Both are made at their first use, so they can be filled at
 * any time, even before main. A loader only waits here until TryStart, which Agent::Create calls,
 * runs it.
 */
#include "kits/behaviac/AgentMeta.h"

namespace behaviac {

namespace {
BehaviorLoader* waitingLoader = nullptr;
}

void TryStart() {
    // The pointer is cleared before load runs, so a loader that creates agents itself doesn't
    // start again from within.
    if (BehaviorLoader* loader = std::exchange(waitingLoader, nullptr)) loader->load();
}

void AgentMeta::SetBehaviorLoader(BehaviorLoader* loader) {
    waitingLoader = loader;
}

AgentMeta& AgentMeta::addMethod(std::string_view name, std::initializer_list<const ValueType*> parameters,
                                CMethod::Bind bind) {
    // A later method of the same name replaces the earlier one, so a class can register its own in
    // place of those that describe adds.
    _methods[std::string(name)] = {parameters, std::move(bind)};
    return *this;
}

void AgentMeta::addListMethods() {
    const auto add = [this](const char* name, ListCall method, size_t parameters) {
        // The vector is made with that many null types, which stand for any list and its item.
        // Which list it is shows only when the call is bound, from the type of the first argument.
        _methods[name] = {std::vector<const ValueType*>(parameters),
                          [method](const std::vector<Member>& given) { return given[0]->type()->call(method, given); }};
    };
    add("VectorAdd", ListCall::Add, 2);
    add("VectorRemove", ListCall::Remove, 2);
    add("VectorContains", ListCall::Contains, 2);
    add("VectorClear", ListCall::Clear, 1);
    add("VectorLength", ListCall::Length, 1);
}

bool AgentMeta::TypeNameIsRegistered(const std::string& type) {
    return findType(type) != nullptr;
}

void AgentMeta::RemoveTypeCreator(const std::string& type) {
    types().erase(type);
}

const ValueType* AgentMeta::findType(const std::string& type) {
    const auto found = types().find(type);
    return found == types().end() ? nullptr : found->second;
}

AgentMeta::Types& AgentMeta::types() {
    // The lambda fills a map of its own, because calling types() in here would enter this
    // initialisation again. Each addType makes two entries, such as "int" and "vector<int>".
    static Types all = [] {
        Types simple;
        addType<bool>(simple, "bool");
        addType<int>(simple, "int");
        addType<float>(simple, "float");
        addType<std::string>(simple, "string");
        addType<EBTStatus>(simple, "EBTStatus");
        return simple;
    }();
    return all;
}

const std::map<std::string, AgentMeta>& AgentMeta::GetAgentMetas() {
    return metas();
}

std::map<std::string, AgentMeta>& AgentMeta::metas() {
    static std::map<std::string, AgentMeta> all;
    return all;
}

const AgentMeta* AgentMeta::findClass(const std::type_info& type) {
    // Only the exact class matches, not one derived from it. If a class is described under two
    // names, the first in alphabetical order is found.
    for (const auto& [name, meta] : metas()) {
        if (*meta._class == type) return &meta;
    }
    return nullptr;
}

}   // namespace behaviac
