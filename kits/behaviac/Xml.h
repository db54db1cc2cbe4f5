#pragma once

#include <string>
#include <utility>
#include <vector>

namespace behaviac {

struct XmlElement {
    std::string name;
    int line = 0;
    std::vector<std::pair<std::string, std::string>> attributes;
    std::vector<XmlElement> children;

    // Null when the attribute is missing.
    const std::string* find(std::string_view attribute) const;
};

// What could be read of a text. After an error that is all that came before it.
struct XmlText {
    std::vector<XmlElement> roots;   // at most one
    std::string error;               // in the parser's words
    int errorLine = 0;
};

XmlText parseXml(const std::string& text);

}   // namespace behaviac
