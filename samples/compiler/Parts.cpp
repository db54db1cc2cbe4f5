#include "samples/compiler/Parts.h"

namespace samples {

namespace {

constexpr int kDeepest = 20;   // a part that uses itself never ends

Value expand(const Value& node, const Value& parts, int depth) {
    Value result(node.place(), Value::Kind::Object);
    Value children(node.place(), Value::Kind::List);
    if (const Value* use = node.find("use")) {
        const Value* part = parts.isObject() ? parts.find(use->asText()) : nullptr;
        if (!part) use->fail("there is no part \"" + use->asText() + "\"");
        if (depth == kDeepest) use->fail("part \"" + use->asText() + "\" uses itself");
        result = expand(*part, parts, depth + 1);
        if (const Value* own = result.find("children")) children = *own;
    }
    for (const auto& [name, value] : node.members()) {
        if (name != "use" && name != "children") result.set(name, value);
    }
    if (const Value* own = node.find("children")) {
        for (const Value& child : own->items()) children.append(expand(child, parts, depth));
    }
    if (!children.items().empty()) result.set("children", children);
    return result;
}

}   // namespace

Value withParts(const Value& node, const Value& parts) {
    return expand(node, parts, 0);
}

}   // namespace samples
