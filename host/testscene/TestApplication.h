#pragma once

#include "engine/app/Application.h"

#include <functional>
#include <utility>

namespace engine {
class Scene;
}

namespace testscene {

// Opens a single scene in place of the game.
class TestApplication : public engine::Application {
public:
    explicit TestApplication(std::function<engine::Scene*()> first) : _first(std::move(first)) {}

    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override {}
    void applicationWillEnterForeground() override {}

private:
    std::function<engine::Scene*()> _first;
};

}   // namespace testscene
