#pragma once

#include "game/match3/Classes/M3Types.h"

// What pieces and cell objects remember for the length of a level, behind one door: how many more of a type may come,
// which of them belong together, and what they do between the player's moves.
namespace levelpieces {

// --- While the board view builds a level, in this order ---
void begin();         // the level's data are loaded, its cells still empty
void tilesStand();    // puzzles and curtains find their groups
void piecesStand();   // ice boxes are filled, munchers and boxes find their groups, outlines are drawn
void end();

// --- For the turn ---
void step();          // in each frame: the horse walks when it can
void countMove();     // once for each move: filberts come after so many
void boardRested();   // after a move: clams open and close, turkeys hop
// Something is still under way that may count for a goal or change the board, although every cell may be at rest.
bool isBusy();

// Whether a spawner may drop this type. Filberts are asked for only at their entries, where `must` means "now"; all
// types without a limit answer `may`.
enum class Spawn { no, may, must };
Spawn wants(CANDY_TYPE type);

// The outlines of honey and boxes at this cell, as the board comes and goes.
void showOutlines(LogicPos cell, bool appear, float fade, float delay);
void horseOut();                 // the bonus time begins
void showLight(LogicPos cell);   // runs along the horse's road, from here to its end

}   // namespace levelpieces
