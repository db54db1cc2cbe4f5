#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace zyream {

// The way of timelines to the game's sound, which is built on top of them: the audio facade plugs itself in when it
// starts. Before that timelines are silent.
struct SoundPort {
    using Parameters = std::vector<std::pair<std::string, float>>;

    // `force`: also while the same event still plays.
    std::function<void(const std::string& event, bool force)> postEvent;
    std::function<void(const std::string& bankFile, const std::string& event, const Parameters& parameters, bool force)>
        postEventByBnk;
    std::function<bool()> isSFXEnable;   // whether the player wants to hear effects
    std::function<bool()> isBGMEnable;   // … and music

    static SoundPort& plug();
};

}   // namespace zyream
