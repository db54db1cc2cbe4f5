#include "game/match3/Classes/tables/GoalScenes.h"

namespace {

struct GoalScenes {
    int goal;
    const char *flight, *cell;   // before "_Fly" and "_Goal"; null: none
};

constexpr GoalScenes kScenes[] = {
    {0, "Candy_1_1", "Candy_1_1"},
    {1, "Candy_1_2", "Candy_1_2"},
    {2, "Candy_1_3", "Candy_1_3"},
    {3, "Candy_1_4", "Candy_1_4"},
    {4, "Candy_1_5", "Candy_1_5"},
    {5, "Candy_1_6", "Candy_1_6"},
    {kGoalBottle, nullptr, "Candy_12"},
    {kGoalPaper, "Tile_Paper", "Tile_Paper"},
    {kGoalFilbert, "Candy_11_1", "Candy_11_1"},
    {9, "Candy_11_1", nullptr},
    {10, "Candy_11_1", nullptr},
    {11, "Candy_11_1", nullptr},
    {12, "Candy_11_1", nullptr},
    {kGoalDoughnut, "Candy_7", "Candy_7"},
    {kGoalChest, "Candy_25", "Candy_25"},
    {kGoalStriped, nullptr, "Candy_HV"},
    {kGoalLock, "Tile_Lock", "Tile_Lock"},
    {kGoalRainbow, nullptr, "Candy_6"},
    {kGoalClam, "Candy_16", "Candy_16"},
    {kGoalBomb, nullptr, "Candy_5"},
    {kGoalX, nullptr, "Candy_4"},
    {kGoalIce, "Candy_17", "Candy_17"},
    {kGoalTurkey, nullptr, "Candy_20"},
    {kGoalHoney, nullptr, "Tile_Honey"},
    {kGoalHorse, nullptr, "Candy_23"},
    {kGoalMuncher, nullptr, "Candy_15"},
    {kGoalBird, nullptr, "Candy_30"},
    {kGoalReleaser, nullptr, "Candy_27"},
    {kGoalFire, "Candy_29", "Candy_29"},
    {kGoalPet, nullptr, "Tile_Pet"},
};

// The things of the mini-games' rooms, by the number of their scene.
constexpr const char* kMiniGameThings[kGoalTypes - kGoalFirstMiniGame] = {
    "1_torch",   "1_window", "1_bed",     "8_cloth", "8_window",   "8_fireplace", "8_bed",    "9_window", "9_door",
    "9_grandma", "9_lamp",   "10_window", "10_door", "10_grandma", "10_lamp",     "11_hole",  "11_boy",   "11_window",
    "11_water",  "12_bed",   "12_window", "12_door", "13_huoba",   "13_ren",      "13_dimian"};

std::array<std::string, kGoalTypes> fileNames(const char* GoalScenes::*stem, const std::string& ending) {
    std::array<std::string, kGoalTypes> names;
    for (const GoalScenes& scenes : kScenes)
        if (scenes.*stem) names[scenes.goal] = scenes.*stem + ending;
    int goal = kGoalFirstMiniGame;
    for (const char* thing : kMiniGameThings) names[goal++] = "Candy_miniGame_scene" + (thing + ending);
    return names;
}

}   // namespace

const std::array<std::string, kGoalTypes> FLY_MATCH_CCBI = fileNames(&GoalScenes::flight, "_Fly.zyream");
const std::array<std::string, kGoalTypes> GOAL_MATCH_CCBI = fileNames(&GoalScenes::cell, "_Goal.zyream");
