#pragma once

#include "game/match3/Classes/M3Types.h"

#include <array>

// The birds of a nest, in the order in which they are placed.
inline constexpr std::array CANDY30_BIRD_COLORS_3{kColorRed, kColorGreen, kColorYellow};
inline constexpr std::array CANDY30_BIRD_COLORS_4{kColorGreen, kColorRed, kColorPurple, kColorYellow};
inline constexpr std::array CANDY30_BIRD_COLORS_5{kColorBlue, kColorGreen, kColorRed, kColorPurple, kColorYellow};

// Where they sit: [number of birds - 1][bird].
inline constexpr engine::Vec2 CANDY30_BIRD_POS[5][5] = {
    {{45, 15}},
    {{19, 15}, {71, 15}},
    {{45, 50}, {17, 12}, {73, 10}},
    {{55, 55}, {0, 32}, {87, 20}, {35, 12}},
    {{25, 65}, {65, 65}, {0, 23}, {85, 23}, {45, 15}},
};
