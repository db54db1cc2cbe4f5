#pragma once

#include "game/match3/Classes/M3Types.h"

#include <algorithm>
#include <array>

// Any two of these combine.
inline constexpr std::array CANDY_SPE_MERGE_TYPE_ARRAY{kCandyHor, kCandyVer, kCandyX, kCandyBomb};
// What a rainbow can be swapped with, and what shines under its beams.
inline constexpr std::array CANDY_RAINBOW_MATH_ARRAY{kCandyNormal, kCandyHor,     kCandyVer,      kCandyX,
                                                     kCandyBomb,   kCandyRainbow, kCandyHorseshoe};
inline constexpr std::array RAINBOW_MATH_CANDYSHINE_ARRAY{kCandyNormal, kCandyHor,  kCandyVer,
                                                          kCandyX,      kCandyBomb, kCandyHorseshoe};
// What a reshuffle moves.
inline constexpr std::array REROLL_CANDY_TYPE_ARRAY = CANDY_RAINBOW_MATH_ARRAY;
// What gets a colour by chance where the level names none.
inline constexpr std::array HASCOLOR_CANDY_ARRAY{kCandyNormal, kCandyHor, kCandyVer, kCandyX, kCandyBomb};

inline constexpr std::array BOOST_COLOR_CHARGE_NUM{40, 60, 80, 200};
inline constexpr std::array BOOST_CANDY_BOX_ARRAY{kBoostBomb, kBoostHor, kBoostVer, kBoostX};   // what a gift may hold

namespace m3 {

template <size_t n> constexpr bool isListed(const std::array<CANDY_TYPE, n>& list, CANDY_TYPE type) {
    return std::ranges::find(list, type) != list.end();
}

}   // namespace m3
