#pragma once

#include "engine/app/WheelPinch.h"

#include <cstdint>
#include <vector>

union SDL_Event;

namespace engine {

class Runner;
class Surface;

// Brings what happens to the window to the engine: mouse, wheel, fingers, keys, text, a new size, leaving and coming
// back.
class WindowInput {
public:
    WindowInput(Runner& runner, Surface* surface);   // null: there is no window

    void poll();

private:
    void take(const SDL_Event& event);
    int finger(int64_t id, bool isNew);

    Runner& _runner;
    Surface* _surface;
    WheelPinch _wheel;
    std::vector<int64_t> _fingers;   // the system's number of each of ours, from 1 on; 0 is the mouse
    bool _mouseDown = false, _writing = false;
};

}   // namespace engine
