#pragma once

#include "engine/app/Device.h"
#include "engine/base/Single.h"

#include <map>
#include <string>

// The texts of stories and screens, a file for each language. Languages without one read English.
class MultiLanguageManager : public engine::Singleton<MultiLanguageManager> {
public:
    using Texts = std::map<std::string, std::string>;   // by key

    // A language has texts from here on. Read once.
    void initContentMap();   // the player's
    void initContentMap(engine::Language language);

    const Texts& getContentMap(engine::Language language);   // read now, if they weren't before

    // "" when there is none.
    std::string getContent(const std::string& key) const;   // in the player's language
    std::string getContent(engine::Language language, const std::string& key) const;

private:
    std::map<engine::Language, Texts> _texts;
};
