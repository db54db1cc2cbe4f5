#pragma once

#include "samples/compiler/Source.h"
#include "samples/compiler/media/Picture.h"

#include <optional>
#include <string>
#include <string_view>

namespace samples {

// A word of the game's palette ("leaf") or "#RRGGBB", "#RRGGBBAA".
std::optional<Color> findColor(std::string_view word);
Color readColor(const Value& source);   // throws a SourceError for any other word

std::string colorText(Color color);          // "#rrggbb", or with alpha where it isn't solid
Color mix(Color a, Color b, double share);   // the alpha stays that of `a`

}   // namespace samples
