#pragma once

#include <functional>

namespace zyrutils {
class ZUVorbelLayer;
}

// The time until the next mini-game opens, on an icon or a cell. The scene's script runs only when the text changes.
namespace minigame::countdown {

// Takes the place of one that runs there. `ended` is called when the wait is over.
void start(zyrutils::ZUVorbelLayer* layer, std::function<void()> ended);
void stop(zyrutils::ZUVorbelLayer* layer);

}   // namespace minigame::countdown
