#pragma once

#include <functional>

namespace zyrutils {
class BasePopup;
}

// The small windows over the home map.
namespace mappopups {

bool open(zyrutils::BasePopup* window);   // false for null, and before there is a map
void startLevel();                        // no window: the home map's next level

void notEnoughStars();
void starGuide();
void exitGame();
void rate();
void playerName(const std::function<void()>& onDone);

}   // namespace mappopups
