#pragma once

#include "engine/app/Application.h"

namespace testscene {

// Opens the test scene in place of the game.
class TestApplication : public engine::Application {
public:
    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override {}
    void applicationWillEnterForeground() override {}
};

}   // namespace testscene
