#pragma once

#include "samples/compiler/Source.h"
#include "samples/compiler/media/Emoji.h"
#include "samples/compiler/media/Shapes.h"

#include <optional>
#include <string>
#include <vector>

namespace samples {

// How one picture of the game is made: an emoji or a shape, what it stands on, and what lies over it.
//
//   {"emoji": "⭐", "size": [72, 72], "shadow": true}
//
// `size` is the picture's size in pixels. `plate` puts a round tile behind the emoji.
// `tint` colours it as glass does; `grey` leaves a riddle, the rough form of the thing; `dark` is how it looks
// in the second row of a shelf. `shadow` is the soft one that everything in the game throws downwards.
//
// `over` lists more layers, each a recipe with `at`, its middle counted from the lower left corner (default:
// the middle), and `scale` and `opacity`. With nothing below them they are cut out of a larger whole.
struct Recipe {
    struct Layer;

    Place place;
    char32_t emoji = 0;   // 0: none
    std::string shape;    // "": none
    int width = 0, height = 0;
    Color fill;
    std::optional<Color> tint, plate;
    bool grey = false, dark = false, shadow = false;
    bool asks = false;   // with a question mark, but not beyond its outline: the dark picture has to cover it
    std::vector<Layer> over;
};

struct Recipe::Layer {
    Recipe recipe;
    double x = 0, y = 0, scale = 1, opacity = 1;
};

// What recipes are drawn with.
struct Workshop {
    Emoji emoji;
    Shapes shapes;
};

// Throws a SourceError for everything that `drawRecipe` couldn't draw.
Recipe readRecipe(const Value& source, const Workshop& workshop);
char32_t readEmoji(const Value& source, const Workshop& workshop);

Picture drawRecipe(const Recipe& recipe, const Workshop& workshop);

}   // namespace samples
