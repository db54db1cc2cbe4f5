#pragma once

#include "engine/base/Single.h"
#include "engine/base/Value.h"
#include "engine/files/FileCache.h"
#include "engine/text/LocalizationModel.h"

#include <string>
#include <unordered_map>

namespace zyream {

// The texts of scene files in the player's language.
//
// A table is a property list: key → language code → text. A regional code such as "pt-BR" also takes the text of "pt";
// what isn't translated is English, and what isn't in the table reads as its key.
class LocalizationMgr : public engine::Singleton<LocalizationMgr> {
public:
    LocalizationMgr() { init(); }
    void init();   // takes the player's language anew

    std::string getString(const std::string& key, const std::string& file);
    std::string getString(const engine::LocalizationModel& model);

    const std::string& getCurrentLanguageCode() const { return _language; }
    void setCurrentLanguageCode(std::string code) { _language = std::move(code); }

private:
    const engine::Dict& tableAt(const std::string& fullPath);

    engine::FileCache<std::unordered_map<std::string, engine::Dict>> _tables;   // by full path
    std::string _language;
};

}   // namespace zyream
