#include "kits/behaviac/TreeFormat.h"

#include <algorithm>

namespace behaviac {

namespace {

bool isAllowed(const Shape& shape, const std::string& attribute) {
    const auto isIt = [&](const auto& name) { return name == attribute; };
    return std::ranges::any_of(shape.needed, isIt) || std::ranges::any_of(shape.optional, isIt) ||
           std::ranges::any_of(shape.operators, [&](const NamedOperator& known) { return known.name == attribute; }) ||
           (shape.takesParameters && std::ranges::any_of(kParameters, isIt));
}

}   // namespace

const Shape* findShape(std::string_view element) {
    static const Shape shapes[] = {
        {"tree", {"agent"}, {}, {}, false},
        {"local", {"name", "type"}, {"value"}, {}, false},
        {"on", {"event"}, {}, {}, false},
        {"call", {"name"}, {}, {}, true},
        {"set", {"var", "to"}, {}, kComputations, true},
        {"test", {"var"}, {}, kComparisons, true},
        {"if", {"var"}, {}, kComparisons, true},
        {"else", {}, {}, {}, false},
        {"wait", {}, {"seconds", "frames", "until"}, kComparisons, true},
    };
    const auto* found = std::ranges::find(shapes, element, &Shape::element);
    return found == std::end(shapes) ? nullptr : found;
}

bool checkShape(const XmlElement& element, Mistakes& mistakes) {
    const Shape& shape = *findShape(element.name);
    const std::string tag = "<" + element.name + ">";
    for (const auto& [name, value] : element.attributes) {
        if (!isAllowed(shape, name)) mistakes.add(element, tag + " has no attribute \"" + name + "\"");
    }
    bool isComplete = true;
    for (const std::string_view name : shape.needed) {
        if (element.find(name)) continue;
        mistakes.add(element, tag + " needs \"" + std::string(name) + "\"");
        isComplete = false;
    }
    return isComplete;
}

std::optional<GivenOperator> findOperator(const XmlElement& element, std::span<const NamedOperator> operators,
                                          Mistakes& mistakes) {
    std::optional<GivenOperator> found;
    for (const NamedOperator& known : operators) {
        const std::string* text = element.find(known.name);
        if (text && found) {
            mistakes.add(element, "<" + element.name + "> has one operator too many: \"" + known.name + "\"");
        } else if (text) {
            found = {known.type, text};
        }
    }
    return found;
}

}   // namespace behaviac
