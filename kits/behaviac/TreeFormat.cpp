/*
 * Checks the elements of a tree file against a table of the attributes they may have, and collects
 * what is wrong in Mistakes. refuseElement() and checkAttributes() also set the line for the
 * mistakes that follow; findOperator() relies on it.
 */
#include "kits/behaviac/TreeFormat.h"

namespace behaviac {

namespace {

struct Shape {
    std::string_view element;
    std::vector<std::string_view> needed;
    std::vector<std::string_view> optional;
    Names operators;
    Names parameters;
};

const Shape kShapes[] = {
    {"tree", {"agent"}, {}, {}, {}},
    {"local", {"name", "type"}, {"value"}, {}, {}},
    {"on", {"event"}, {}, {}, {}},
    {"call", {"name"}, {}, {}, kParameters},
    {"set", {"var", "to"}, {}, kComputations, kParameters},
    {"test", {"var"}, {}, kComparisons, kParameters},
    {"if", {"var"}, {}, kComparisons, kParameters},
    {"else", {}, {}, {}, {}},
    {"wait", {}, {"seconds", "frames", "until"}, kComparisons, kParameters},
};

}   // namespace

void refuseElement(const XmlElement& element, Mistakes& mistakes) {
    const bool isKnown = std::ranges::find(kShapes, element.name, &Shape::element) != std::end(kShapes);
    mistakes.line = element.line;
    const std::string tag = "<" + element.name + ">";
    mistakes.add(isKnown ? tag + " is in the wrong place" : "no element is called " + tag);
}

bool checkAttributes(const XmlElement& element, Mistakes& mistakes) {
    mistakes.line = element.line;
    // The element must be in kShapes: the result of the search is used without a check. Callers
    // sort out unknown names first.
    const Shape& shape = *std::ranges::find(kShapes, element.name, &Shape::element);
    const std::string tag = "<" + element.name + ">";
    for (const auto& [name, value] : element.attributes) {
        const auto has = [&name = name](const auto& names) { return std::ranges::find(names, name) != names.end(); };
        if (has(shape.needed) || has(shape.optional) || has(shape.operators) || has(shape.parameters)) continue;
        mistakes.add(tag + " has no attribute \"" + name + "\"");
    }
    // An unknown attribute is told as a mistake but doesn't make the element incomplete; only a
    // missing needed one does, because readers use those without a null check.
    bool isComplete = true;
    for (const std::string_view name : shape.needed) {
        if (element.find(name)) continue;
        mistakes.add(tag + " needs \"" + std::string(name) + "\"");
        isComplete = false;
    }
    return isComplete;
}

std::optional<GivenOperator> findOperator(const XmlElement& element, Names operators, Mistakes& mistakes) {
    std::optional<GivenOperator> found;
    // A reference, not a copy: the distance from the start of kOperatorNames gives the operator's
    // type. The first of kComparisons, for example, gives 4. So `operators` must be a part of that
    // array, and EOperatorType must keep its order.
    for (const char* const& name : operators) {
        const std::string* text = element.find(name);
        if (text && found) mistakes.add("<" + element.name + "> has one operator too many: \"" + name + "\"");
        if (text) found = {static_cast<EOperatorType>(&name - kOperatorNames.data()), text};
    }
    return found;
}

}   // namespace behaviac
