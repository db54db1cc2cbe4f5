#include "game/app/texts/MultiLanguageManager.h"

#include "game/zyr_utils/texts/Localization.h"

using engine::Language;

void MultiLanguageManager::initContentMap() {
    initContentMap(engine::device().getLanguage());
}

void MultiLanguageManager::initContentMap(Language language) {
    const auto [entry, isNew] = _texts->try_emplace(language);
    if (!isNew) return;
    zyrutils::Localization table("story_lan");
    table._initLocalContent(language);
    for (const auto& [key, text] : table.getTable()) entry->second[key] = text.toText();
}

const MultiLanguageManager::Texts& MultiLanguageManager::getContentMap(Language language) {
    initContentMap(language);
    return (*_texts)[language];
}

std::string MultiLanguageManager::getContent(const std::string& key) {
    return getContent(engine::device().getLanguage(), key);
}

std::string MultiLanguageManager::getContent(Language language, const std::string& key) {
    const Texts& texts = getContentMap(language);
    const auto text = texts.find(key);
    return text == texts.end() ? "" : text->second;
}
