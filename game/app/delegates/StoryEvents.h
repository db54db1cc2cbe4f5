#pragma once

#include <functional>
#include <string>

// What a story may ask of the screens over the map. `done` runs once; for an unknown event at once.
void responseStoryEvent(const std::string& event, const std::function<void()>& done);
