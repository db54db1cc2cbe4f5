#pragma once

#include "engine/base/Ref.h"

#include <functional>
#include <string>

namespace ad {

// Full-screen ads between levels. A page names the place in the game.
class AdUtilsInterstitial : public engine::Ref {
public:
    bool isReady(const std::string& page);

    // `closed` runs exactly once: at once when nothing can be shown, else when the ad on screen is gone.
    void show(const std::string& page, const std::function<void()>& closed);
};

}   // namespace ad
