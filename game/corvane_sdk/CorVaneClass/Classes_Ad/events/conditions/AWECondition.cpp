/*
 * Translates nested JSON into a tree of callable conditions. The tree is built once, when allOf()
 * or anyOf() is called, and nested "and" and "or" objects recurse through create() and
 * membersOf(). Testing an event afterwards only calls the finished members and reads no names
 * again.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/conditions/AWECondition.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/conditions/Kinds.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/OutsideData.h"

#include <algorithm>

using engine::Json;

namespace ad::event {

namespace {

AWECondition create(const std::string& name, const Json& fields) {
    if (name == "and") return allOf(fields);
    if (name == "or") return anyOf(fields);
    for (const std::span<const ConditionKind> kinds : {playerConditions(), worthConditions()}) {
        // Player kinds are searched first, so they would win if both tables had the same name.
        const auto kind = std::ranges::find(kinds, name, &ConditionKind::name);
        if (kind != kinds.end()) return kind->create(fields);
    }
    // "default" is accepted without a complaint, but it never holds either.
    if (name != "default") complain(kEventsFile, "an unknown condition never holds");
    return never;
}

std::vector<AWECondition> membersOf(const Json& conditions) {
    std::vector<AWECondition> members;
    for (const auto& [name, fields] : conditions.toObject()) members.push_back(create(name, fields));
    return members;
}

}   // namespace

AWECondition allOf(const Json& conditions) {
    if (!conditions.isObject()) {
        complain(kEventsFile, "conditions that are no object never hold");
        return never;
    }
    // An empty object always holds, as no member can fail. Members after the first failing one
    // aren't called, so a kind that moves worth leaves it alone then.
    return [members = membersOf(conditions)](const AdWorthEvent& event) {
        return std::ranges::all_of(members, [&](const AWECondition& holds) { return holds(event); });
    };
}

AWECondition anyOf(const Json& conditions) {
    // Without members this never holds, the opposite of allOf(). Members after the first that
    // holds aren't called.
    return [members = membersOf(conditions)](const AdWorthEvent& event) {
        return std::ranges::any_of(members, [&](const AWECondition& holds) { return holds(event); });
    };
}

}   // namespace ad::event
