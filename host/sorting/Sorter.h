#pragma once

#include "host/robot/Robot.h"

#include <functional>
#include <optional>
#include <vector>

class merge6Board;

namespace sorting {

// What a player sees of one shelf.
struct Shelf {
    int free = 0;              // slots
    bool takesGoods = true;    // in sight, not closed, and no single slot
    bool glides = false;       // on a conveyor
    std::vector<int> goods;    // the type in each slot, 0 for a free one
    std::vector<bool> fixed;   // can't be taken
    std::vector<int> behind;   // types of the faint row
};

struct Move {
    int from, slot, to;
    bool operator==(const Move&) const = default;
};

// The next drag of a patient player: three of a kind come together where most of them stand. Else the shelf that can be
// emptied with the fewest drags shows what is behind. Else a conveyor is unloaded. None when no drag helps.
std::optional<Move> nextMove(const std::vector<Shelf>& shelves);

// What plays: it drags from place to place on the screen, and lets time pass.
struct Hand {
    std::function<void(engine::Vec2 from, engine::Vec2 to)> drag;
    std::function<void(float seconds)> pass;
};

const merge6Board* boardOnScreen();   // null when no level runs

bool isWon(const merge6Board& board);   // its last goods are gone, or its goal is reached

// Plays the goods-sorting level on the screen. Answers how many drags won it; throws a Failure of the robot's when it
// is lost.
int sort(const Hand& hand);

// One drag of that. False when no level takes one now, or none is good.
bool sortOnce(robot::Robot& robot);

// Teaches the robot the step `sort`, which plays a whole level.
void teach(robot::Robot& robot);

}   // namespace sorting
