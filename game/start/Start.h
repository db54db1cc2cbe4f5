#pragma once

namespace start {

// Sets the engine's switches as the game's scene files expect them, starts scripts, and lets scene files have particles
// and baked figures. Who calls it sees scenes as players do. A second call does no harm.
void scenes();

}   // namespace start
