#pragma once

namespace robot {

class Robot;

// Teaches the step `stock`, for scripts that come back to one screen again and again. It prints how many nodes, timers,
// listeners and textures live, and how much memory is in use. The first time it notes them; from then on it fails when
// they don't come back down to that. Caches fill in a first round of play, so take stock after one.
// Where pools go on filling, `stock PERCENT` allows them so many more nodes and so much more memory.
void teachStock(Robot& robot);

}   // namespace robot
