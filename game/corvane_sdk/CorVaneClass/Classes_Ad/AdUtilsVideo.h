#pragma once

#include "engine/base/Ref.h"

#include <functional>
#include <string>

namespace ad {

// Videos that the player watches for a reward. A page names the place in the game.
class AdUtilsVideo : public engine::Ref {
public:
    bool hasVideo(const std::string& page);

    // One of the two runs: `rewarded` when the video was watched, else `closed`, at once when there is none. While
    // another video shows, neither does.
    void showVideo(const std::string& page, const std::function<void()>& rewarded, const std::function<void()>& closed);
};

}   // namespace ad
