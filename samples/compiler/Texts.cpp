#include "samples/compiler/Texts.h"

#include "samples/compiler/Glyphs.h"

#include <algorithm>

namespace samples {

namespace {

struct Language {
    std::string_view code;
    std::string_view name;   // in file names, as game/zyr_utils/texts/Localization.cpp looks for it
};
constexpr Language kLanguages[] = {
    {"en", "english"}, {"zh", "chinese"}, {"fr", "french"},   {"it", "italian"},    {"de", "german"}, {"es", "spanish"},
    {"ru", "russian"}, {"ko", "korean"},  {"ja", "japanese"}, {"pt", "portuguese"}, {"ar", "arabic"},
};

std::string escape(const std::string& text) {
    std::string result;
    for (char c : text) result += c == '&' ? "&amp;" : c == '<' ? "&lt;" : std::string(1, c);
    return result;
}

std::string plist(const std::string& entries) {
    return "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist version=\"1.0\"><dict>\n" + entries +
           "</dict></plist>\n";
}

std::string entry(const std::string& key, const std::string& text) {
    return "<key>" + escape(key) + "</key><string>" + escape(text) + "</string>\n";
}

}   // namespace

std::map<std::string, std::string> compileTexts(const Value& source) {
    const Glyphs glyphs;
    for (const auto& [key, texts] : source.members()) {
        texts.at("en").asText();
        for (const auto& [code, text] : texts.members()) {
            if (std::ranges::find(kLanguages, code, &Language::code) == std::end(kLanguages))
                text.fail("there is no language \"" + code + "\"");
            if (const auto sign = glyphs.firstMissingIn(text.asText()))
                text.fail("none of the game's fonts has the sign number " + std::to_string(uint32_t(*sign)));
        }
    }

    std::map<std::string, std::string> tables;
    for (const auto& [code, name] : kLanguages) {
        std::string entries;
        for (const auto& [key, texts] : source.members())
            entries += entry(key, texts.textOr(code, texts.at("en").asText()));
        for (const char* game : {"story_lan_", "m3_lan_"}) tables[game + std::string(name) + ".plist"] = plist(entries);
    }

    std::string entries;
    for (const auto& [key, texts] : source.members()) {
        entries += "<key>" + escape(key) + "</key><dict>";
        for (const auto& [code, text] : texts.members()) entries += entry(code, text.asText());
        entries += "</dict>\n";
    }
    tables["ZyrLocalization.plist"] = plist(entries);
    return tables;
}

}   // namespace samples
