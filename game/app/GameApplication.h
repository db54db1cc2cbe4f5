#pragma once

#include "engine/app/Application.h"
#include "engine/math/Rect.h"

#include <memory>

class GameLauncher;

// The game as the platform starts it.
class GameApplication : public engine::Application {
public:
    static constexpr engine::Size kDrawnFor{680, 1200};   // as all screens are
    // All of such a screen can be seen, and the window's longer side shows more than that.
    static void fitWindow();

    GameApplication();
    ~GameApplication() override;

    bool applicationDidFinishLaunching() override;
    // The game stands still while it can't be seen.
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;

private:
    std::unique_ptr<GameLauncher> _launcher;
};
