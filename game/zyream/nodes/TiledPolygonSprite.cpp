#include "game/zyream/nodes/TiledPolygonSprite.h"

#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/render/Program.h"
#include "engine/sprites/FramePicture.h"
#include "game/proto/TriangleInfo.pb.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace zyream {

namespace {

constexpr const char* kProgram = "TiledPolygonSprite";
constexpr const char* kFragment = R"(precision highp float;
varying vec2 v_uv0;
uniform sampler2D u_tex_r;
uniform vec2 u_texRectOffset;
uniform vec2 u_texRectSize;
uniform vec2 u_rim;
uniform float u_turned;
void main() {
    vec2 place = clamp(fract(mix(v_uv0, v_uv0.yx, u_turned)), u_rim, 1.0 - u_rim);
    gl_FragColor = vec4(texture2D(u_tex_r, place * u_texRectSize + u_texRectOffset).rgb, 1.0);
}
)";

Program* tileProgram() {
    Program* program = programs().find(kProgram);
    if (program) return program;
    program = programs().build("", kFragment);
    programs().put(kProgram, program);
    return program;
}

bool isSound(const PrototTriangle::TriangleInfo& shape) {
    const int count = shape.vertices_size() / 2;
    return count <= 65536 && shape.indices_size() % 3 == 0 &&
           std::ranges::all_of(shape.indices(), [&](int index) { return index >= 0 && index < count; });
}

}   // namespace

void TiledPolygonSprite::setPbvertsFile(const std::string& file) {
    if (file == _file) return;
    _file = file;
    _vertices.clear();
    _indices.clear();
    const Bytes bytes = files().bytes(file);
    PrototTriangle::TriangleInfo shape;
    if (bytes.empty()) return;
    if (!shape.ParseFromArray(bytes.data(), int(bytes.size())) || !isSound(shape)) {
        log("\"%s\" holds no shape", file.c_str());
        return;
    }
    for (int i = 0; i + 1 < shape.vertices_size(); i += 2)
        _vertices.push_back({{shape.vertices(i), shape.vertices(i + 1), 0}, {}, {}});
    _indices.assign(shape.indices().begin(), shape.indices().end());
    layTiles();
}

void TiledPolygonSprite::setSpriteFrame(SpriteFrame* frame) {
    if (!frame) return;
    const engine::Size size = getContentSize();
    Sprite::setSpriteFrame(frame);
    setContentSize(size);
    if (getMaterial()) setParamsTexture(frame);
    layTiles();
}

void TiledPolygonSprite::layTiles() {
    const SpriteFrame* frame = getSpriteFrame();
    if (!frame || _vertices.empty()) return;
    _box = Rect(_vertices.front().position.xy(), {});
    for (const Vertex& vertex : _vertices) _box = _box.united(Rect(vertex.position.xy(), {}));

    const engine::Size tile = frame->logicalSize();
    if (tile.width <= 0 || tile.height <= 0) return;
    for (Vertex& vertex : _vertices)
        vertex.uv = {(vertex.position.x - _box.left()) / tile.width, (_box.top() - vertex.position.y) / tile.height};

    if (!_tiles) _tiles = ProgramState::create(tileProgram());
}

// Tells a program, also that of a material, where the tile lies in its texture.
void TiledPolygonSprite::placeTile(ProgramState& state) const {
    const FramePicture picture(*getSpriteFrame(), getSpriteFrame()->logicalSize());
    const Vec2 size = picture.across + picture.downwards;
    state.setVec2("u_texRectOffset", picture.origin);
    state.setVec2("u_texRectSize", size);
    // Nearer to its edge than half a pixel, the tile would take on the colours beside it in the sheet.
    state.setVec2("u_rim", {0.5f / std::abs(size.x * float(getTexture()->getPixelsWide())),
                            0.5f / std::abs(size.y * float(getTexture()->getPixelsHigh()))});
    state.setFloat("u_turned", getSpriteFrame()->isTurned() ? 1 : 0);
}

void TiledPolygonSprite::draw(Renderer& renderer, const Mat4& transform, uint32_t flags) {
    if (!_tiles || _indices.empty() || !renderer.canSee(transform, _box)) return;
    const Triangles triangles{_vertices.data(), _indices.data(), int(_vertices.size()), int(_indices.size())};
    const auto drawWith = [&](ProgramState& state, BlendFunc blend) {
        placeTile(state);
        DrawTriangles command;
        command.set(getGlobalZ(), getTexture(), &state, blend, triangles, transform, flags);
        renderer.add(&command);
    };
    if (!getMaterial() || !isMaterialEnable()) return drawWith(*_tiles, getBlendFunc());
    getMaterial()->updateUniformTime(stage().getDelta());
    for (const Material::Technique& technique : getMaterial()->getTechniques())
        for (const Material::Pass& pass : technique.passes) drawWith(*pass.state, pass.blend);
}

}   // namespace zyream
