#pragma once

namespace robot {

class Robot;

// From now on the step `shot` saves no picture, but paints that moment again and again, and prints one line with what a
// frame costs there:
//
//   NAME  milliseconds  those of the processor, all threads  draw calls  milliseconds of the longest frame on the way
//
// No game time passes meanwhile, so the script goes on as ever. A window doesn't wait for the screen any more.
void timeShots(Robot& robot);

}   // namespace robot
