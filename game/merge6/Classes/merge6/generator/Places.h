#pragma once

#include <vector>

// Where things are in a level. Layers count from 1, the front; slots from 0; `index` is a shelf as the layers know it.
namespace merge6 {

// In layout units.
struct ShelfPlace {
    int x = 0, y = 0, type = 0;
    bool operator==(const ShelfPlace&) const = default;
};

struct SlotPlace {
    int layer = 0, index = 0, slot = 0;
    bool operator==(const SlotPlace&) const = default;
};

struct PlacedGoods {
    SlotPlace place;
    int group = 0;
    bool operator==(const PlacedGoods&) const = default;
};

// A group that takes the picture of another.
struct LookAlike {
    int group = 0, model = 0;
    int oldType = 0, newType = 0;   // once the pictures are given
    bool operator==(const LookAlike&) const = default;
};

// A shelf as the player sees it now.
struct ShelfView {
    int shelf = 0;             // the board's number
    int layer = 0;             // the one in front
    std::vector<int> groups;   // 0 for an empty slot
};

}   // namespace merge6
