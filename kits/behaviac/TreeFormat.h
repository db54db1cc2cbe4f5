#pragma once

#include "kits/behaviac/ValueType.h"
#include "kits/behaviac/Xml.h"

#include <optional>
#include <span>

namespace behaviac {

// The mistakes of one file, told the way compilers do, so that editors jump to them.
struct Mistakes {
    void add(const std::string& what) { lines.push_back(file + ":" + std::to_string(line) + ": " + what); }

    std::string file;
    int line = 0;   // of the element that is being read
    std::vector<std::string> lines;
};

using Names = std::span<const char* const>;
inline constexpr Names kComputations = Names(kOperatorNames).first(4);
inline constexpr Names kComparisons = Names(kOperatorNames).subspan(4);
inline constexpr std::array kParameters = {"p0", "p1", "p2", "p3", "p4", "p5", "p6", "p7"};

// Says that an element doesn't belong where it stands, or nowhere.
void refuseElement(const XmlElement& element, Mistakes& mistakes);

// Begins with an element. False when it lacks an attribute that it can't do without.
bool checkAttributes(const XmlElement& element, Mistakes& mistakes);

struct GivenOperator {
    EOperatorType type;
    const std::string* text;   // its operand
};

// The one operator that the element has, if any.
std::optional<GivenOperator> findOperator(const XmlElement& element, Names operators, Mistakes& mistakes);

}   // namespace behaviac
