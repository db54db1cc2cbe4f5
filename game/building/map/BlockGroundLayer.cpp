#include "game/building/map/BlockGroundLayer.h"

#include "engine/base/Log.h"
#include "engine/images/Image.h"
#include "engine/render/Program.h"
#include "engine/textures/Textures.h"

using namespace engine;

namespace building {

namespace {

constexpr const char* kProgram = "map_terrain";
constexpr const char* kWeights = "map_terrain_all.png";

struct Detail {
    const char* uniform;
    const char* file;
};
constexpr Detail kDetails[] = {{"u_tex_r", "map_terrain_r.png"},
                               {"u_tex_g", "map_terrain_g.png"},
                               {"u_tex_b", "map_terrain_b.png"},
                               {"u_tex_a", "map_terrain_a.png"}};

constexpr float kRepeats = 20;   // across the map, each way
constexpr uint32_t kLinear = 0x2601, kRepeat = 0x2901;

// Its channels are numbers, not colours: alpha must not be multiplied in.
Texture* loadStraight(const char* file) {
    const bool wasPremultiplying = Image::premultiplyPng(false);
    Texture* texture = textures().addImage(file);
    Image::premultiplyPng(wasPremultiplying);
    return textures().isPlaceholder(texture) ? nullptr : texture;
}

}   // namespace

BlockGroundLayer* BlockGroundLayer::create(Size mapSize) {
    auto* ground = createRef<BlockGroundLayer>();
    if (ground->setup(mapSize)) return ground;
    log("home: the map has no ground, for one of its files is missing");
    return nullptr;
}

Program* BlockGroundLayer::getShadowProgram() {
    if (Program* known = programs().find(kProgram)) return known;
    Program* program = programs().buildFromFiles("map_terrain.vert", "map_terrain.frag");
    if (program) programs().put(kProgram, program);
    return program;
}

bool BlockGroundLayer::setup(Size mapSize) {
    Program* program = getShadowProgram();
    Texture* weights = program ? loadStraight(kWeights) : nullptr;
    if (!weights) return false;

    ProgramState* state = ProgramState::shared(program);
    for (const Detail& detail : kDetails) {
        Texture* texture = loadStraight(detail.file);
        if (!texture) return false;
        texture->setSampling(kLinear, kLinear, kRepeat, kRepeat);
        state->setTexture(detail.uniform, texture);
    }
    for (const char* uniform : {"u_repeat_1", "u_repeat_2"})
        state->setVec4(uniform, {kRepeats, kRepeats, kRepeats, kRepeats});

    setTexture(weights);
    setContentSize(mapSize);
    setAnchorPoint({0, 0});
    setProgramState(state);
    return true;
}

}   // namespace building
