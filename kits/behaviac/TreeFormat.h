#pragma once

#include "kits/behaviac/ValueType.h"
#include "kits/behaviac/Xml.h"

#include <array>
#include <optional>
#include <span>

// The elements of tree files, with their attributes.

namespace behaviac {

// The mistakes of one file, told the way compilers do, so that editors jump to them.
struct Mistakes {
    explicit Mistakes(std::string file) : file(std::move(file)) {}
    void add(int line, const std::string& what) { lines.push_back(file + ":" + std::to_string(line) + ": " + what); }
    void add(const XmlElement& element, const std::string& what) { add(element.line, what); }

    std::string file;
    std::vector<std::string> lines;
};

struct NamedOperator {
    const char* name;
    EOperatorType type;
};
inline constexpr NamedOperator kComparisons[] = {
    {"Equal", Equal}, {"NotEqual", NotEqual},         {"Greater", Greater},
    {"Less", Less},   {"GreaterEqual", GreaterEqual}, {"LessEqual", LessEqual}};
inline constexpr NamedOperator kComputations[] = {{"Add", Add}, {"Sub", Sub}, {"Mul", Mul}, {"Div", Div}};

inline constexpr std::array kParameters = {"p0", "p1", "p2", "p3", "p4", "p5", "p6", "p7"};

struct Shape {
    const char* element;
    std::vector<std::string_view> needed;
    std::vector<std::string_view> optional;
    std::span<const NamedOperator> operators;
    bool takesParameters;
};

// Null for an unknown element.
const Shape* findShape(std::string_view element);

// False when an attribute is missing that the element can't do without.
bool checkShape(const XmlElement& element, Mistakes& mistakes);

struct GivenOperator {
    EOperatorType type;
    const std::string* text;   // its operand
};

// The one operator that the element has, if any.
std::optional<GivenOperator> findOperator(const XmlElement& element, std::span<const NamedOperator> operators,
                                          Mistakes& mistakes);

}   // namespace behaviac
