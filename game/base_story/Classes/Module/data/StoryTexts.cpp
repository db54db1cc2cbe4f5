#include "game/base_story/Classes/Module/data/StoryTexts.h"

#include "engine/base/Text.h"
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

}   // namespace

std::string getContent(const std::string& key) {
    if (!hasGame()) return key;
    const std::string& text = lookUp(key);
    if (text.find(kPlayerName) == std::string::npos) return text;
    return engine::replaceAll(text, kPlayerName, game().getPlayerName());
}

}   // namespace base_story
