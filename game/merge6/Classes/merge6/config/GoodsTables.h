#pragma once

#include <vector>

// What the game knows of the types of goods, which are numbered from 1.
namespace merge6 {

// For hidden goods, where the player's group wants it so.
inline constexpr int kTypePickList[] = {3, 5, 6, 8, 10, 11, 12, 14, 16, 18, 19, 26, 28, 29, 35, 37, 38, 39, 40};

// The type of each group, likewise; entry 0 isn't used.
inline constexpr int kGoodsTypeOrder[] = {0,  1,  6,  7,  8,  11, 9,  68, 10, 5,  4,  14, 17, 46, 22, 47, 56, 76, 28,
                                          39, 71, 79, 70, 69, 3,  84, 38, 37, 18, 89, 33, 53, 73, 58, 35, 45, 66, 86,
                                          90, 23, 49, 41, 77, 20, 36, 13, 81, 30, 78, 27, 42, 74, 65, 21, 26, 19, 25,
                                          44, 59, 63, 52, 29, 64, 82, 54, 60, 61, 48, 67, 62, 34, 72, 55, 91, 93, 87,
                                          88, 40, 57, 43, 15, 16, 12, 75, 80, 51, 24, 85, 50, 2,  31, 32, 83, 92};

// The middle of a type's picture, as a part of its height.
float goodsCentreY(int type);

// The goods that a mini-game's or round-1 level is about, one entry for each group of them. Empty for other numbers.
std::vector<int> goalTypesOf(int level);

}   // namespace merge6
