#pragma once

#include "engine/app/Device.h"
#include "engine/base/Single.h"
#include "engine/files/FileCache.h"

#include <map>
#include <string>

// The texts of stories and screens, a file for each language. Languages without one read English.
class MultiLanguageManager : public engine::Singleton<MultiLanguageManager> {
public:
    using Texts = std::map<std::string, std::string>;   // by key

    // Reads a language's texts ahead. They are read once, and anew when newer files have come.
    void initContentMap();   // the player's
    void initContentMap(engine::Language language);

    const Texts& getContentMap(engine::Language language);   // until newer files come

    // "" when there is none.
    std::string getContent(const std::string& key);   // in the player's language
    std::string getContent(engine::Language language, const std::string& key);

private:
    engine::FileCache<std::map<engine::Language, Texts>> _texts;
};
