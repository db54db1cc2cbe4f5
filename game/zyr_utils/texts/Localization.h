#pragma once

#include "engine/app/Device.h"
#include "engine/base/Value.h"

#include <string>

namespace zyrutils {

// A module's own texts in the player's language, such as those of a tutorial.
//
// A table is a property list for each language: NAME_english.plist. A group number behind the language picks a variant,
// NAME_english2.plist. What a language lacks comes from the English table: with the group if there is one, else
// without.
class Localization {
public:
    static Localization* instance(const std::string& name);
    explicit Localization(std::string name) : _name(std::move(name)) {}

    std::string getString(const std::string& key);            // "" when unknown
    const engine::Dict& getTable() const { return _table; }   // as it was read last
    void setGroup(int group) { _group = group; }              // before the first text is asked for

    void debugLanguage(engine::Language language) { _initLocalContent(language); }

    void _initLocalContent();   // reads the table anew
    void _initLocalContent(engine::Language language);
    std::string _getLocalFileName(const std::string& suffix) const;

private:
    std::string _name;
    int _group = 0;
    bool _loaded = false;
    engine::Dict _table;
};

}   // namespace zyrutils
