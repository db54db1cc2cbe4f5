/*
 * Builds the XML text of a behaviour tree from top to bottom in one string. The constructor begins
 * the root element and finish ends it; between them, open and close nest elements, while step,
 * call and waitFor add elements without children. The caller must close what it opens, innermost
 * first and by the same name.
 */
#include "samples/compiler/TreeXml.h"

namespace samples {

namespace {

// Values stand in double quotes, so a single quote or a ">" can stay. A bare line break would be
// read back as a space, so it becomes a character reference.
std::string escape(std::string_view text) {
    std::string result;
    for (char c : text) {
        switch (c) {
        case '&': result += "&amp;"; break;
        case '<': result += "&lt;"; break;
        case '"': result += "&quot;"; break;
        case '\n': result += "&#10;"; break;
        default: result += c;
        }
    }
    return result;
}

}   // namespace

TreeXml::TreeXml() : _text("<tree agent=\"zyr::ZyrBehaviacTree\">\n") {}

void TreeXml::write(std::string_view element, const Attributes& attributes, std::string_view end) {
    _text.append(size_t(_depth) * 2, ' ').append("<").append(element);
    for (const auto& [name, value] : attributes)
        _text.append(" ").append(name).append("=\"").append(escape(value)).append("\"");
    _text.append(end).append("\n");
}

void TreeXml::step(std::string_view element, const Attributes& attributes) {
    write(element, attributes, "/>");
}

void TreeXml::open(std::string_view element, const Attributes& attributes) {
    write(element, attributes, ">");
    ++_depth;
}

void TreeXml::close(std::string_view element) {
    // Steps back first, so that the end tag lines up with its start tag.
    --_depth;
    _text.append(size_t(_depth) * 2, ' ').append("</").append(element).append(">\n");
}

// Numbers the parameters upwards from first: "a" and "b" become p1 and p2 from 1, but p0 and p1
// from 0.
void TreeXml::call(std::string_view method, const std::vector<std::string>& parameters, int first) {
    Attributes attributes{{"name", std::string(method)}};
    for (const std::string& parameter : parameters) attributes.emplace_back("p" + std::to_string(first++), parameter);
    step("call", attributes);
}

void TreeXml::call(std::string_view method, const std::vector<std::string>& parameters) {
    call(method, parameters, 1);
}

void TreeXml::callFromFirst(std::string_view method, const std::vector<std::string>& parameters) {
    call(method, parameters, 0);
}

void TreeXml::waitFor(std::string_view query) {
    step("wait", {{"until", std::string(query)}, {"NotEqual", "BT_RUNNING"}});
}

// Leaves _text as it is; the end of the root is only in the returned copy.
std::string TreeXml::finish() {
    return _text + "</tree>\n";
}

}   // namespace samples
