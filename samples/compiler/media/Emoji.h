#pragma once

#include "samples/compiler/media/Picture.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace samples {

// The pictures of a colour font: fruit, toys and faces for the whole game.
class Emoji {
public:
    explicit Emoji(const std::string& fontFile);
    ~Emoji();

    // In the font's own size, 136 x 128. Empty when the font has no picture for it. Any thread.
    Picture draw(char32_t character) const;

private:
    struct Font;
    std::unique_ptr<Font> _font;
};

// The characters of a text, without the marks that only ask for the coloured form of the one before.
std::vector<char32_t> emojiIn(std::string_view text);

}   // namespace samples
