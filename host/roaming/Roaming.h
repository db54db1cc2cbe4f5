#pragma once

#include "host/roaming/Game.h"

namespace roaming {

// Teaches the robot two steps that look for dead ends.
//
// `finish` plays from wherever the game is to its end, by what each screen offers. It fails when nothing leads on.
// `fidget SECONDS SEED` plays like that for a while, with a Fidget's fingers in between, and now and then lets a level
// be lost. It stops in the middle of whatever it does, so a `kill` after it can meet any frame. `fidget SECONDS SEED
// win` stops earlier when a level is won, at any moment of the time in which the win is booked.
//
// Both fail when the game's audit does, or one of its doubts lasts. With PLUMVALE_DEBUG_LOG in the
// environment they tell what they touch.
void teach(robot::Robot& robot, std::shared_ptr<Game> game);

}   // namespace roaming
