#pragma once

#include <hb.h>

#include <memory>
#include <optional>
#include <string>

namespace samples {

// The signs that the game can draw: those of its own font, and of the fonts that the engine falls back on.
class Glyphs {
public:
    Glyphs();   // throws when one of the fonts isn't installed

    std::optional<char32_t> firstMissingIn(const std::string& text) const;

private:
    std::unique_ptr<hb_set_t, decltype(&hb_set_destroy)> _known;
};

}   // namespace samples
