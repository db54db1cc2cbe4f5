/*
 * Keeps one text table per name and fills it from a property list when the first text is asked
 * for. instance() finds or makes the object, and getString() looks the key up in its table.
 * Language and group choose the file, with English to fall back on.
 */
#include "game/zyr_utils/texts/Localization.h"

#include "engine/base/Single.h"
#include "engine/files/Files.h"

#include <map>
#include <string_view>

namespace zyrutils {

namespace {

constexpr const char* kEnglish = "_english";

// In the order of engine::Language. Dutch and Norwegian have no tables.
constexpr const char* kSuffixes[] = {kEnglish,     "_chinese",    "_french",     "_italian",    "_german",
                                     "_spanish",   kEnglish,      "_russian",    "_korean",     "_japanese",
                                     "_hungarian", "_portuguese", "_arabic",     kEnglish,      "_polish",
                                     "_turkish",   "_ukrainian",  "_romanian",   "_bulgarian",  "_thai",
                                     "_hindi",     "_malay",      "_indonesian", "_vietnamese", "_filipino"};

struct Tables {
    std::map<std::string, Localization> byName;
};

}   // namespace

Localization* Localization::instance(const std::string& name) {
    // Later calls with the same name find the first object. A std::map doesn't move its entries,
    // so the pointer stays good while others are added.
    return &engine::Single<Tables>::get()->byName.try_emplace(name, name).first->second;
}

std::string Localization::getString(const std::string& key) {
    if (!_loaded) {
        _initLocalContent();
        _loaded = true;
    }
    const auto found = _table.find(key);
    return found == _table.end() ? "" : found->second.toText();
}

void Localization::_initLocalContent() {
    _initLocalContent(engine::device().getLanguage());
}

void Localization::_initLocalContent(engine::Language language) {
    const size_t index = size_t(language);
    const std::string suffix = index < std::size(kSuffixes) ? kSuffixes[index] : kEnglish;
    const int group = _group;
    std::string file;
    // With group 2 in French the order is _french2, _french, _english2, _english. The first file
    // that exists supplies the whole table: a key it lacks isn't sought in the next one.
    for (const auto& [language, variant] : {std::pair(suffix, group), {suffix, 0}, {kEnglish, group}, {kEnglish, 0}}) {
        _group = variant;   // stays with what was found
        // Reads _group, so the line above must come first.
        file = _getLocalFileName(language);
        if (engine::files().exists(file)) break;
    }
    _table = engine::plist::read(file);
}

std::string Localization::_getLocalFileName(const std::string& suffix) const {
    return _name + suffix + (_group != 0 ? std::to_string(_group) : "") + ".plist";
}

}   // namespace zyrutils
