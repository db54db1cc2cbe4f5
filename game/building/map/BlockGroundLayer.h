#pragma once

#include "engine/sprites/Sprite.h"
#include "game/building/map/GroundPatches.h"

#include <array>
#include <vector>

namespace engine {
class Program;
}

namespace building {

// The ground under the whole home, as one sprite. Its own small picture only says how much grass, sand, path and
// flowers lie where; a shader mixes them from four pictures that repeat. Mixing is the dearest thing on the screen, so
// where only one of the four lies, that one is drawn as it is.
class BlockGroundLayer : public engine::Sprite {
public:
    // Its lower left corner is its anchor. Null, with a log line, when a picture or a shader is missing.
    static BlockGroundLayer* create(engine::Size mapSize);

    static engine::Program* getShadowProgram();   // built once; null without its files

    void draw(engine::Renderer& renderer, const engine::Mat4& transform, uint32_t flags) override;

private:
    // All patches with one cover.
    struct Spread {
        engine::RefPtr<engine::Texture> texture;
        std::vector<engine::Quad> quads;
    };

    bool setup(engine::Size mapSize);

    std::array<Spread, GroundPatch::mixed + 1> _spreads;
};

}   // namespace building
