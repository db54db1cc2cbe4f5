#pragma once

// The levels of story round 1, which end when their goal is collected, and how far the player has come in them.
//
// Each of the first five is a step of the story. From then on two levels share a step and its goal.
namespace merge6::round1 {

inline constexpr int kLastSingleLevel = 5, kLastLevel = 29;
inline constexpr int kFirstGoals[kLastSingleLevel] = {5, 13, 15, 20, 22};   // clears
inline constexpr int kGoalOfPairs = 12;                                     // goods; three come with each clear

int getSceneStep(int level);   // 1 to 17
int getGoal(int level);        // what the level's bar counts up to
const char* getGoalIcon(int level);

// --- Saved ---
int getMiniSceneLevel(int step = 1);   // that step's first while the player hasn't come so far
void setMiniSceneLevel(int level);
int getMiniSceneLevelCounts(int level);    // goods collected for the level's step
void addMiniSceneLevelCounts(int level);   // those of one clear

}   // namespace merge6::round1
