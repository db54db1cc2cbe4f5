#include "kits/behaviac/Xml.h"

#include <expat.h>

#include <memory>

namespace behaviac {

namespace {

// Trees are read by recursion, so a damaged file must not nest without end.
constexpr size_t kDeepest = 200;

// Where the parser is. A list of children grows only while none of them is open, so the pointers hold.
struct Position {
    XML_Parser parser;
    std::vector<std::vector<XmlElement>*> open;
};

void XMLCALL begin(void* data, const XML_Char* name, const XML_Char** attributes) {
    auto& position = *static_cast<Position*>(data);
    XmlElement& element = position.open.back()->emplace_back();
    element.name = name;
    element.line = static_cast<int>(XML_GetCurrentLineNumber(position.parser));
    for (; *attributes; attributes += 2) element.attributes.emplace_back(attributes[0], attributes[1]);
    position.open.push_back(&element.children);
    if (position.open.size() > kDeepest) XML_StopParser(position.parser, XML_FALSE);
}

void XMLCALL end(void* data, const XML_Char*) {
    static_cast<Position*>(data)->open.pop_back();
}

}   // namespace

const std::string* XmlElement::find(std::string_view attribute) const {
    for (const auto& [key, value] : attributes) {
        if (key == attribute) return &value;
    }
    return nullptr;
}

XmlText parseXml(const std::string& text) {
    const std::unique_ptr<XML_ParserStruct, decltype(&XML_ParserFree)> parser(XML_ParserCreate("UTF-8"),
                                                                              XML_ParserFree);
    XmlText result;
    Position position{parser.get(), {&result.roots}};
    XML_SetUserData(parser.get(), &position);
    XML_SetElementHandler(parser.get(), begin, end);
    if (XML_Parse(parser.get(), text.data(), static_cast<int>(text.size()), XML_TRUE) != XML_STATUS_OK) {
        result.error = XML_ErrorString(XML_GetErrorCode(parser.get()));
        result.errorLine = static_cast<int>(XML_GetCurrentLineNumber(parser.get()));
    }
    return result;
}

}   // namespace behaviac
