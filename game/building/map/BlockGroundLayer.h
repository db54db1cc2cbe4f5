#pragma once

#include "engine/sprites/Sprite.h"

namespace engine {
class Program;
}

namespace building {

// The ground under the whole home, as one sprite. Its own small picture only says how much grass, sand, path and
// flowers lie where; a shader mixes them from four pictures that repeat.
class BlockGroundLayer : public engine::Sprite {
public:
    // Its lower left corner is its anchor. Null, with a log line, when a picture or a shader is missing.
    static BlockGroundLayer* create(engine::Size mapSize);

    static engine::Program* getShadowProgram();   // built once; null without its files

private:
    bool setup(engine::Size mapSize);
};

}   // namespace building
