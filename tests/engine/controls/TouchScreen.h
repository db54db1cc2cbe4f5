/*
 * Sets up a running stage without graphics for control tests and turns short scripts into touches.
 * The runner is declared before the scene, so it is built first and outlives the scene. put()
 * places a node and runs a frame, so that the node is on the stage before a script touches it.
 */
#pragma once

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/nodes/Scene.h"

#include <sstream>
#include <string>

namespace engine {

// An empty screen of 400 × 400 points to put controls on and touch them.
struct TouchScreen {
    Runner runner;
    RefPtr<Scene> scene;

    TouchScreen() : runner(options()), scene(Scene::create()) {
        stage().run(scene);
        runner.step();
    }

    static StartOptions options() {
        StartOptions options;
        options.graphics = false;
        options.width = options.height = 400;
        options.seed = 1;
        return options;
    }

    template <class T> T* put(T* node, Vec2 position = {}) {
        node->setPosition(position);
        scene->add(node);
        runner.step();
        return node;
    }

    // "down 50 50, move 60 60, up": finger 0, a frame after each. "wait 0.5" lets time pass; "down2" is finger 1.
    void play(const std::string& script) {
        std::istringstream steps(script);
        // Remembers where each finger was, so that "up" needs no coordinates. The places last for
        // one script: a later play() starts without them.
        Vec2 places[3];
        for (std::string step; std::getline(steps, step, ',');) {
            std::istringstream words(step);
            std::string what;
            float x = 0, y = 0;
            words >> what >> x >> y;
            // A trailing 2 picks the second finger and is cut off, so "move2" goes on as "move".
            // Steps without numbers leave x and y at 0.
            const int finger = what.back() == '2' ? 1 : 0;
            if (finger) what.pop_back();
            if (what == "wait")
                runner.run(x);
            else if (what == "down")
                runner.touchDown(finger, places[finger] = Vec2(x, y));
            else if (what == "move")
                runner.touchMove(finger, places[finger] = Vec2(x, y));
            else if (what == "up")
                runner.touchUp(finger, places[finger]);
            else if (what == "cancel")
                runner.touchCancel(finger);
            else
                throw std::invalid_argument(step);
            runner.step();
        }
    }
};

}   // namespace engine
