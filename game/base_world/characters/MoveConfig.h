#pragma once

#include "engine/math/Vec.h"
#include "game/base_world/characters/CharacterNames.h"

#include <algorithm>
#include <string_view>

namespace bworld {

// The ways in which a person gets about.
class MoveConfig {
public:
    enum class MOVE_TYPE { walk = 0, walk2 = 1, run = 2, run2 = 3, fly = 4 };

    static const char* GetPosFromMoveType(MOVE_TYPE type) { return of(type).pose; }
    static const char* getSpeedKey(MOVE_TYPE type) { return of(type).speedKey; }   // in the person's file
    static bool isMovePose(std::string_view name) { return std::ranges::count(kGaits, name, &Gait::pose) > 0; }

private:
    struct Gait {
        const char *pose, *speedKey;
    };
    static constexpr Gait kGaits[] = {{pose::kWalking, "walk-distance"},
                                      {pose::kWalking2, "walk-distance-2"},
                                      {pose::kRunning, "run-distance"},
                                      {pose::kRunning2, "run-distance-2"},
                                      {pose::kFlying, "walk-distance"}};
    static const Gait& of(MOVE_TYPE type) { return kGaits[size_t(type) < std::size(kGaits) ? size_t(type) : 0]; }
};

// A side to look to, and the step of cells that leads there.
struct Orientation {
    const char* name;
    engine::Vec2 step;
};
inline constexpr Orientation kOrientations[] = {{"左上", {-1, 1}}, {"左下", {-1, -1}}, {"右上", {1, 1}},
                                                {"右下", {1, -1}}, {"上", {0, 2}},     {"下", {0, -2}},
                                                {"左", {-2, 0}},   {"右", {2, 0}}};

}   // namespace bworld
