#include "game/building/map/BlockGroundLayer.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/images/Image.h"
#include "engine/render/Program.h"
#include "engine/textures/Textures.h"

using namespace engine;

namespace building {

namespace {

constexpr const char* kProgram = "map_terrain";
constexpr const char* kWeights = "map_terrain_all.png";

struct Detail {
    GroundPatch::Cover cover;
    const char* uniform;
    const char* file;
};
constexpr Detail kDetails[] = {{GroundPatch::red, "u_tex_r", "map_terrain_r.png"},
                               {GroundPatch::green, "u_tex_g", "map_terrain_g.png"},
                               {GroundPatch::blue, "u_tex_b", "map_terrain_b.png"},
                               {GroundPatch::rest, "u_tex_a", "map_terrain_a.png"}};

constexpr float kRepeats = 20;   // across the map, each way
constexpr uint32_t kLinear = 0x2601, kRepeat = 0x2901;

// Its channels are numbers, not colours: alpha must not be multiplied in.
Texture* loadStraight(const char* file) {
    const bool wasPremultiplying = Image::premultiplyPng(false);
    Texture* texture = textures().addImage(file);
    Image::premultiplyPng(wasPremultiplying);
    return textures().isPlaceholder(texture) ? nullptr : texture;
}

Quad quadOf(const GroundPatch& patch, Size mapSize) {
    const float repeats = patch.cover == GroundPatch::mixed ? 1 : kRepeats;
    const auto at = [&](float x, float y) {
        return Vertex{{x * mapSize.width, (1 - y) * mapSize.height, 0}, {255, 255, 255, 255}, Vec2(x, y) * repeats};
    };
    const Vec2 from = patch.part.origin, to = from + patch.part.size.toVec();
    return {at(from.x, from.y), at(from.x, to.y), at(to.x, from.y), at(to.x, to.y)};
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

void BlockGroundLayer::draw(Renderer& renderer, const Mat4& transform, uint32_t flags) {
    for (const Spread& spread : _spreads) {
        if (spread.quads.empty()) continue;
        ProgramState* mixer = &spread == &_spreads[GroundPatch::mixed] ? getProgramState() : nullptr;
        DrawQuads command;
        command.set(getGlobalZ(), spread.texture, mixer, BlendFunc::disabled(), spread.quads.data(),
                    int(spread.quads.size()), transform, flags);
        renderer.add(&command);
    }
}

bool BlockGroundLayer::setup(Size mapSize) {
    Program* program = getShadowProgram();
    const RefPtr<Image> shares = program ? Image::decode(files().bytes(kWeights), kWeights, false) : nullptr;
    Texture* weights = Texture::fromImage(shares);
    if (!weights) return false;

    ProgramState* state = ProgramState::shared(program);
    for (const Detail& detail : kDetails) {
        Texture* texture = loadStraight(detail.file);
        if (!texture) return false;
        texture->setSampling(kLinear, kLinear, kRepeat, kRepeat);
        state->setTexture(detail.uniform, texture);
        _spreads[detail.cover].texture = texture;
    }
    for (const char* uniform : {"u_repeat_1", "u_repeat_2"})
        state->setVec4(uniform, {kRepeats, kRepeats, kRepeats, kRepeats});

    _spreads[GroundPatch::mixed].texture = weights;
    for (const GroundPatch& patch : cutIntoPatches(*shares))
        _spreads[patch.cover].quads.push_back(quadOf(patch, mapSize));

    setTexture(weights);
    setContentSize(mapSize);
    setAnchorPoint({0, 0});
    setProgramState(state);
    return true;
}

}   // namespace building
