/*
 * Turns names into fonts and keeps what was loaded. The constructor indexes the system's font
 * files once and loads the fallbacks; find then tries the fonts already known, the game's files,
 * the system index and at last the first fallback. Bitmap fonts and the glyph atlas are held
 * weakly, so they last only while something else holds them.
 */
#include "engine/text/Fonts.h"

#include "engine/app/Runner.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/text/OutlineFont.h"

#include <cctype>
#include <cstdlib>
#include <filesystem>

namespace engine {

namespace {

namespace fs = std::filesystem;

// "DejaVu Sans", "DejaVuSans.ttf" and "DejaVuSans-Regular" are one font.
std::string plainName(std::string_view name) {
    std::string plain;
    // Bytes from 0x80 on stay, so names in UTF-8 aren't emptied.
    for (const char c : name)
        if (std::isalnum(uint8_t(c)) || uint8_t(c) >= 0x80) plain += char(std::tolower(uint8_t(c)));
    // "regular" goes before "full", so both come off "Sans Full Regular"; a name that is nothing
    // but the ending stays.
    for (const std::string_view ending : {"regular", "full"})
        if (plain.size() > ending.size() && plain.ends_with(ending)) plain.resize(plain.size() - ending.size());
    return plain;
}

std::map<std::string, std::string> listSystemFonts() {
    std::vector<fs::path> folders{"/usr/share/fonts", "/usr/local/share/fonts"};
    if (const char* home = std::getenv("HOME")) {
        folders.push_back(fs::path(home) / ".local/share/fonts");
        folders.push_back(fs::path(home) / ".fonts");
    }
    std::map<std::string, std::string> found;
    for (const fs::path& folder : folders) {
        std::error_code error;
        fs::recursive_directory_iterator entry(folder, fs::directory_options::skip_permission_denied, error), end;
        // A folder that is missing or fails halfway ends just its own walk.
        for (; !error && entry != end; entry.increment(error)) {
            const std::string kind = entry->path().extension();
            // emplace keeps the first file of a name, so earlier folders win.
            if (kind == ".ttf" || kind == ".otf" || kind == ".ttc")
                found.emplace(plainName(entry->path().stem().string()), entry->path().string());
        }
    }
    return found;
}

}   // namespace

Fonts::Fonts() : _systemFiles(listSystemFonts()) {
    const Runner* runner = Runner::current();
    const std::vector<std::string> wanted = runner ? runner->options().fonts : std::vector<std::string>();
    for (const std::string& path : wanted) {
        Font* font = OutlineFont::fromDisk(path);
        if (!font) font = OutlineFont::fromFiles(path);
        if (font)
            _fallbacks.push(font);
        else
            log("fallback font %s: missing, or no font", path.c_str());
    }
    // A list in the options replaces the names below; it doesn't add to them.
    if (!wanted.empty()) return;
    for (const char* name : {"DejaVu Sans", "Droid Sans Fallback", "Nanum Square Round B"})
        if (Font* font = systemFont(name)) _fallbacks.push(font);
}

Font* Fonts::find(const std::string& nameOrFile) {
    if (Font* known = _fonts.find(nameOrFile)) return known;
    Font* font = nullptr;
    if (const std::string path = nameOrFile.empty() ? "" : files().fullPath(nameOrFile); !path.empty())
        font = OutlineFont::fromFiles(path);
    if (!font) font = systemFont(nameOrFile);
    if (font) {
        _fonts.set(nameOrFile, font);
        return font;
    }
    // exchange gives the earlier value, false the first time, so a name is logged once.
    if (!nameOrFile.empty() && !std::exchange(_reported[nameOrFile], true))
        log("font %s: missing, or no font", nameOrFile.c_str());
    return _fallbacks.empty() ? nullptr : _fallbacks.front();
}

Font* Fonts::systemFont(const std::string& name) {
    const fs::path path(name);
    const std::string kind = path.extension();
    // Only a known ending is cut off: in "Sans 2.5" the ".5" belongs to the name.
    const bool isFile = kind == ".ttf" || kind == ".otf" || kind == ".ttc";
    const auto found = _systemFiles.find(plainName(isFile ? path.stem().string() : name));
    if (found == _systemFiles.end()) return nullptr;
    // Kept by path too, so different spellings of a name share one font.
    if (Font* known = _fonts.find(found->second)) return known;
    Font* font = OutlineFont::fromDisk(found->second);
    if (font) _fonts.set(found->second, font);
    return font;
}

BitmapFont* Fonts::findBitmap(const std::string& file, Vec2 imageOffset) {
    // The offset is part of the key because fromFile moves the rectangles by it.
    auto& known = _bitmapFonts[file + toText(imageOffset)];
    if (!known) known = BitmapFont::fromFile(file, imageOffset);
    return known;
}

RefPtr<GlyphAtlas> Fonts::atlas() {
    RefPtr<GlyphAtlas> atlas(_atlas.get());
    // Texts that hold a full atlas keep it; later ones get the fresh one.
    if (!atlas || atlas->isFull()) {
        atlas = RefPtr<GlyphAtlas>::adopt(new GlyphAtlas);
        _atlas = atlas;
    }
    return atlas;
}

}   // namespace engine
