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
    m3::AttributeData data;
    TileObj* (*make)();
};

// In the order in which they are made and take hits: what covers comes before what lies under it.
inline constexpr TileObjKind kTileObjKinds[] = {
    {m3::kFilbertExit, TileObj::kFilbertCollect, TileObjKind::lies, {}, make::filbertExit},
    {m3::kPuzzle, TileObj::kPuzzle, TileObjKind::locks, {}, make::puzzleFrame},
    {m3::kCurtain, TileObj::kCurtain, TileObjKind::locks, m3::kIsCurtainTop, make::curtain},
    {m3::kLock, TileObj::kLock, TileObjKind::locks, {}, make::lock},
    {m3::kPaper, TileObj::kPaper, TileObjKind::takesHits, m3::kMorePaper, make::paper},
    {m3::kPetMask, TileObj::kPetMask, TileObjKind::takesHits, m3::kMaskLook, make::petMask},
    {m3::kPet, TileObj::kPet, TileObjKind::lies, m3::kPetLook, make::pet},
    {m3::kHorseRoad, TileObj::kHorseRoad, TileObjKind::lies, m3::kRoadDirection, make::horseRoad},
};

// The data of such an object in the level that is being built, also on a cell whose tile is still to come. -1: none.
int tileObjDataAt(LogicPos cell, TileObj::Type type);
