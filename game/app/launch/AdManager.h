#pragma once

#include "engine/base/Single.h"

#include <functional>

// The full-screen ad at the start of the game.
class AdManager : public engine::Singleton<AdManager> {
public:
    bool isReadyForLaunchAd() const;
    void showLaunchAd(const std::function<void()>& closed);   // runs once, at once when there is none
};
