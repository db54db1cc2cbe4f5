#pragma once

// In the home's first chapter the game takes the player by the hand: it opens the task board by itself.
namespace firstchapter {

inline constexpr const char* kId = "r1";
inline constexpr const char* kOpeningTask = "BJuT4HmKvY10";
inline constexpr const char* kOpeningSubTask = "IoQm38iBcHG3";   // its story brings the map's buttons back by itself

}   // namespace firstchapter
