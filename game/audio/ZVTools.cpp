/*
 * Cuts paths and table lines into the pieces that the sound code needs.
 */
#include "game/audio/ZVTools.h"

#include "engine/base/Text.h"
#include "engine/files/Paths.h"

#include <algorithm>
#include <iterator>

namespace zv {

std::string ZVTools::removeExtension(const std::string& path) {
    return engine::paths::withoutEnding(path);
}

std::string ZVTools::removeLastPathComponent(const std::string& path) {
    // Without a slash `rfind` gives `npos` and the whole text comes back: "a/b.bnk" becomes "a",
    // "b.bnk" stays.
    return path.substr(0, path.rfind('/'));
}

std::string ZVTools::getLastPathComponent(const std::string& path) {
    return engine::paths::fileOf(path);
}

void ZVTools::splitString(std::string& text, char separator, std::vector<std::string>& out) {
    // Without a carriage return `find` gives `npos`, and `min` keeps the full length.
    text.resize(std::min(text.size(), text.find('\r')));
    std::ranges::move(engine::split(text, {&separator, 1}, engine::EmptyPieces::drop), std::back_inserter(out));
}

}   // namespace zv
