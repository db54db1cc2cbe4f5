#pragma once

#include "engine/math/Vec.h"

namespace zyrutils {
class MapRhombusGrid;
}

// Who is drawn over whom. The floor places each person among the furniture; it can't also keep people in order who
// move about, since it only answers for the one who asks. So that is done here, for all at once.
namespace bworld::peoplesorder {

struct Depth {
    int z = 0;
    bool isBehindThing = false;   // then it must not rise
};

// For somebody on that cell, as if there were no other people.
Depth amongFurniture(zyrutils::MapRhombusGrid& floor, engine::Vec2 cell, bool isFlying);

// Gives each person's node their depth, changed just enough for the nearer of two neighbours to cover the other.
void arrangePeople();

}   // namespace bworld::peoplesorder
