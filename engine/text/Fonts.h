#pragma once

#include "engine/base/Containers.h"
#include "engine/base/Single.h"
#include "engine/text/BitmapFont.h"
#include "engine/text/GlyphAtlas.h"

#include <map>
#include <string>
#include <vector>

namespace engine {

// Finds fonts by what a text calls them, and keeps those that were used.
class Fonts {
public:
    Fonts();

    // A font file of the game, or the name of a system font ("DejaVu Sans"). An unknown one is logged once and gives
    // the first fallback; it may still arrive, so nothing remembers the miss. Null only on a machine without any font.
    Font* find(const std::string& nameOrFile);
    BitmapFont* findBitmap(const std::string& file, Vec2 imageOffset);   // null when missing

    // Asked in this order for characters that a font lacks; a bold one borrows them in bold.
    const RefVector<Font>& fallbacks() const { return _fallbacks; }

    // The one that texts painted now belong into.
    RefPtr<GlyphAtlas> atlas();

private:
    Font* systemFont(const std::string& name);

    RefMap<std::string, Font> _fonts;
    std::map<std::string, WeakPtr<BitmapFont>> _bitmapFonts;
    RefVector<Font> _fallbacks;
    std::map<std::string, std::string> _systemFiles;   // plain name -> path
    std::map<std::string, bool> _reported;
    WeakPtr<GlyphAtlas> _atlas;
};

inline Fonts& fonts() {
    return *Single<Fonts>::get();
}

}   // namespace engine
