#pragma once

#include "game/match3/Classes/tiles/TileObj.h"

// The classes of cell objects.
namespace make {

TileObj* lock();
TileObj* paper();
TileObj* filbertExit();
TileObj* horseRoad();
TileObj* petMask();
TileObj* pet();
TileObj* puzzleFrame();
TileObj* curtain();

}   // namespace make

// What a bit of a cell's attribute word puts on the cell.
struct TileObjKind {
    enum Role { lies, takesHits, locks };   // what locks takes hits, too

    uint32_t bit;
    TileObj::Type type;
    Role role;
    int dataShift, dataBits;   // where the word has its data
    TileObj* (*make)();

    constexpr int dataOf(uint32_t attributes) const { return int(attributes >> dataShift & ((1u << dataBits) - 1)); }
};

// In the order in which they are made and take hits: what covers comes before what lies under it.
inline constexpr TileObjKind kTileObjKinds[] = {
    {m3::kFilbertExit, TileObj::kFilbertCollect, TileObjKind::lies, 0, 0, make::filbertExit},
    {1 << 12, TileObj::kPuzzle, TileObjKind::locks, 0, 0, make::puzzleFrame},
    {1 << 13, TileObj::kCurtain, TileObjKind::locks, 25, 1, make::curtain},
    {1 << 2, TileObj::kLock, TileObjKind::locks, 0, 0, make::lock},
    {1 << 1, TileObj::kPaper, TileObjKind::takesHits, 23, 1, make::paper},
    {1 << 10, TileObj::kPetMask, TileObjKind::takesHits, 27, 2, make::petMask},
    {1 << 11, TileObj::kPet, TileObjKind::lies, 29, 3, make::pet},
    {1 << 8, TileObj::kHorseRoad, TileObjKind::lies, 29, 3, make::horseRoad},
};

// The data of such an object in the level that is being built, also on a cell whose tile is still to come. -1: none.
int tileObjDataAt(LogicPos cell, TileObj::Type type);
