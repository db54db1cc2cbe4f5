#pragma once

#include "engine/app/Runner.h"
#include "tests/base_story/Troupe.h"

namespace base_story {

struct TheatreEngine {
    engine::Runner runner;
};

// A troupe with an engine of its own, and the game's resources.
class Theatre : public TheatreEngine, public Troupe {
public:
    explicit Theatre(bool graphics = false) :
        TheatreEngine{engine::Runner({.graphics = graphics, .assets = ASSETS, .seed = 7})} {
        runner.step();
    }
};

}   // namespace base_story
