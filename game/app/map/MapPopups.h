#pragma once

#include <functional>

// The small windows over the home map.
namespace mappopups {

void startLevel();   // no window: the home map's next level

void notEnoughStars();
void starGuide();
void exitGame();
void rate();
void playerName(const std::function<void()>& onDone);   // runs once a name is stored

}   // namespace mappopups
