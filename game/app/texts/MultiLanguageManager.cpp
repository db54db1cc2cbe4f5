#include "game/app/texts/MultiLanguageManager.h"

#include "engine/files/Files.h"

using engine::Language;

namespace {

const char* fileOf(Language language) {
    switch (language) {
    case Language::chinese: return "story_lan_chinese.plist";
    case Language::french: return "story_lan_french.plist";
    case Language::italian: return "story_lan_italian.plist";
    case Language::german: return "story_lan_german.plist";
    case Language::spanish: return "story_lan_spanish.plist";
    case Language::russian: return "story_lan_russian.plist";
    case Language::korean: return "story_lan_korean.plist";
    case Language::japanese: return "story_lan_japanese.plist";
    case Language::portuguese: return "story_lan_portuguese.plist";
    case Language::arabic: return "story_lan_arabic.plist";
    default: return "story_lan_english.plist";
    }
}

}   // namespace

void MultiLanguageManager::initContentMap() {
    initContentMap(engine::device().getLanguage());
}

void MultiLanguageManager::initContentMap(Language language) {
    const auto [entry, isNew] = _texts.try_emplace(language);
    if (!isNew) return;
    for (const auto& [key, text] : engine::plist::read(fileOf(language))) entry->second[key] = text.toText();
}

const MultiLanguageManager::Texts& MultiLanguageManager::getContentMap(Language language) {
    initContentMap(language);
    return _texts[language];
}

std::string MultiLanguageManager::getContent(const std::string& key) const {
    return getContent(engine::device().getLanguage(), key);
}

std::string MultiLanguageManager::getContent(Language language, const std::string& key) const {
    const auto texts = _texts.find(language);
    if (texts == _texts.end()) return "";
    const auto text = texts->second.find(key);
    return text == texts->second.end() ? "" : text->second;
}
