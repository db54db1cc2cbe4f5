#pragma once

#include "host/robot/Robot.h"

namespace match3host {

bool isWon();
bool hasEnded();    // the level is won, or has no moves left
bool isResting();   // its board takes a move

// One swipe as the hint or a lesson shows. False when no board takes one now.
bool swapOnce(robot::Robot& robot);
// Throws away all moves but the last, if a board rests.
void spendMoves();

// Teaches the robot the step `swap`: it waits until the board rests and swipes as the hint or a lesson shows, until the
// level is won or has no moves left. `swap COUNT` stops after so many swipes. And `spend`, which throws away all moves
// but the last: the sure way to lose.
void teach(robot::Robot& robot);

}   // namespace match3host
