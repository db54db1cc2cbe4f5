#pragma once

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/images/Image.h"
#include "engine/nodes/Scene.h"

// A small window that nobody sees, with an empty scene on it.
class Screen {
public:
    Screen(int width, int height) : Screen(options(width, height)) {}
    explicit Screen(const engine::StartOptions& options) : runner(options), scene(engine::Scene::create()) {
        engine::stage().run(scene);
    }

    // What the player would see after one more frame.
    engine::Image* look() {
        runner.step();
        return runner.picture();
    }

    static engine::StartOptions options(int width, int height) {
        engine::StartOptions options;
        options.width = width;
        options.height = height;
        return options;
    }

    engine::Runner runner;
    engine::Scene* scene;   // the stage's
};
