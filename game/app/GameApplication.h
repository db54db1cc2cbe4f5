#pragma once

#include "engine/app/Application.h"

#include <memory>

class GameLauncher;

// The game as the platform starts it.
class GameApplication : public engine::Application {
public:
    GameApplication();
    ~GameApplication() override;

    bool applicationDidFinishLaunching() override;
    // The game stands still while it can't be seen.
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;

private:
    std::unique_ptr<GameLauncher> _launcher;
};
