#pragma once

#include <functional>

// The full-screen ad at the start of the game.
class AdManager {
public:
    static AdManager* getInstance();

    bool isReadyForLaunchAd() const;
    void showLaunchAd(const std::function<void()>& closed);   // runs once, at once when there is none
};
