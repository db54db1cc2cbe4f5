#include "game/base_story/Classes/Module/data/StoryTexts.h"

#include "game/base_story/Classes/Module/BaseStorySystem.h"

#include <string_view>

namespace base_story {

namespace {

constexpr std::string_view kPlayerName = "@name@";

const std::string& lookUp(const std::string& key) {
    for (const engine::Language language : {engine::device().getLanguage(), engine::Language::english}) {
        const BaseStoryDelegate::Texts& texts = game().getMultiLanguageMap(language);
        if (const auto found = texts.find(key); found != texts.end()) return found->second;
    }
    return key;
}

void replacePlayerName(std::string& text) {
    size_t at = text.find(kPlayerName);
    if (at == std::string::npos) return;
    const std::string name = game().getPlayerName();
    for (; at != std::string::npos; at = text.find(kPlayerName, at + name.size()))
        text.replace(at, kPlayerName.size(), name);
}

}   // namespace

std::string getContent(const std::string& key) {
    if (!hasGame()) return key;
    std::string text = lookUp(key);
    replacePlayerName(text);
    return text;
}

}   // namespace base_story
