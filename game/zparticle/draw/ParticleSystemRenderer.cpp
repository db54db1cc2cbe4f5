#include "game/zparticle/draw/ParticleSystemRenderer.h"

#include "engine/app/Stage.h"
#include "game/zparticle/ZParticleSystem.h"
#include "game/zparticle/data/Transform.h"

#include <cmath>
#include <span>

namespace ZRP {

namespace {

using Info = ZRP_PARTICLEQUAD_VERTEX_INFO;

// By which the corners of each particle grow with its node.
Vec3 cornerScale(const ZParticleSystem& system, const Mat4& transform) {
    Vec3 scale;
    switch (system.settings.system.scalingMode) {
    case 0: transform.decompose(&scale, nullptr, nullptr); break;
    case 1: system.nodeToParent().decompose(&scale, nullptr, nullptr); break;
    case 2: scale = {1, 1, 1}; break;
    }
    return scale;
}

Vec3 times(Vec3 a, Vec3 b) {
    return {a.x * b.x, a.y * b.y, a.z * b.z};
}

void takeDepthAway(std::span<engine::Quad> quads) {
    for (engine::Quad& quad : quads) {
        for (engine::Vertex* corner : {&quad.topLeft, &quad.bottomLeft, &quad.topRight, &quad.bottomRight})
            corner->position.z = 0;
    }
}

}   // namespace

// What is the same for all particles of a render.
struct ParticleSystemRenderer::Input {
    const ParticleSystemRendererData& data;
    Mat4 toWorld;
    Vec3 scale;
    Vec3 eye;
    const Info& own;      // of the node's texture
    bool customExtents;   // it doesn't fill the square
    enum { kOwn, kTiles, kFrames } pictures = kOwn;
    int tilesX = 1, tilesY = 1;
};

int ParticleSystemRenderer::Render(ZParticleSystem& system, engine::Quad* quads, const Mat4& transform) {
    ParticleSystemParticles& particles = system.GetParticles();
    const ParticleSystemModules& settings = system.settings;
    const auto mode = ParticleSystemRenderMode(settings.renderer.m_RenderMode);
    if (particles.empty() || mode < ParticleSystemRenderMode::Billboard || mode >= ParticleSystemRenderMode::None)
        return 0;

    Input input{settings.renderer,
                transform,
                cornerScale(system, transform),
                engine::stage().getEye(),
                system.frameVertexInfo(),
                system.frameNeedsVertexInfo()};
    if (!settings.system.moveWithTransform) {
        const engine::Scene* scene = engine::stage().scene();
        input.toWorld = scene ? scene->nodeToParent() : Mat4();
    }

    Sort(input.toWorld, particles, ParticleSystemSortMode(settings.renderer.m_SortMode));
    UpdateModulesNonIncremental(system, particles, 0, _look);
    if (const int opacity = system.getDisplayedOpacity(); opacity < 255)
        for (Color4& color : _look.colors) color.a = uint8_t(color.a * opacity / 255);
    if (system.isPremultiplied())
        for (Color4& color : _look.colors) color = engine::premultiplied(color);

    if (settings.uv.enabled) {
        system.GetNumTiles(input.tilesX, input.tilesY);
        if (settings.uv.mode == UVModule::kTiles && !input.customExtents) input.pictures = Input::kTiles;
        if (settings.uv.mode == UVModule::kFrames && !_frames.empty()) input.pictures = Input::kFrames;
    }

    using enum ParticleSystemRenderMode;
    switch (mode) {
    case Billboard: GenerateParticleGeometry<Billboard>(quads, input, particles); break;
    case Stretched: GenerateParticleGeometry<Stretched>(quads, input, particles); break;
    case Horizontal: GenerateParticleGeometry<Horizontal>(quads, input, particles); break;
    default: GenerateParticleGeometry<Vertical>(quads, input, particles); break;
    }
    const size_t count = particles.array_size();
    if (settings.renderer.orthographic && system.usesMaterialFile()) takeDepthAway({quads, count});
    return int(count);
}

// Changes the order of the particles themselves: the next time they are nearly sorted.
void ParticleSystemRenderer::Sort(const Mat4& matrix, ParticleSystemParticles& particles, ParticleSystemSortMode mode,
                                  ParticleSystemParticlesTempData* look) {
    if (mode <= ParticleSystemSortMode::None || mode > ParticleSystemSortMode::OldestFirst) return;
    const size_t count = particles.array_size();
    _order.resize(count);
    for (size_t i = 0; i < count; ++i) {
        const float age = particles.startLifetime[i] - particles.lifetime[i];
        const float value = mode == ParticleSystemSortMode::ByDepth ? matrix.transformDirection(particles.position[i]).z
                            : mode == ParticleSystemSortMode::YoungestFirst ? age
                                                                            : -age;
        _order[i] = {int(within(value * 40000, -2e9f, 2e9f)), uint32_t(i)};
    }
    std::ranges::sort(_order, [](const ParticleSort& a, const ParticleSort& b) {
        return a.key != b.key ? a.key < b.key : a.index < b.index;
    });
    for (size_t i = 0; i < count; ++i) _order[_order[i].index].key = int(i);   // where each one goes
    for (size_t i = 0; i < count; ++i)
        while (_order[i].key != int(i)) {
            const size_t to = size_t(_order[i].key);
            particles.element_swap(i, to);
            if (look) look->element_swap(i, to);
            std::swap(_order[i].key, _order[to].key);
        }
}

void ParticleSystemRenderer::UpdateModulesNonIncremental(ZParticleSystem& system,
                                                         const ParticleSystemParticles& particles, size_t first,
                                                         ParticleSystemParticlesTempData& look) {
    ParticleSystemModules& settings = system.settings;
    const size_t count = particles.array_size();
    const auto take = [first](auto& to, const auto& from) {
        to.resize(first);
        to.insert(to.end(), from.begin() + long(first), from.end());
    };
    take(look.colors, particles.color);
    take(look.sizes, particles.size);
    if (settings.color.enabled) settings.color.Update(particles, look.colors, first, count);
    if (settings.colorBySpeed.enabled)
        settings.colorBySpeed.Update(settings.system, particles, look.colors, first, count);
    if (settings.size.enabled) settings.size.Update(particles, look.sizes, first, count);
    if (settings.sizeBySpeed.enabled) settings.sizeBySpeed.Update(settings.system, particles, look.sizes, first, count);
    look.sheetIndices.resize(first);
    look.sheetIndices.resize(count);   // 0 without a sheet
    if (settings.uv.enabled) {
        settings.uv.Update(particles, look.sheetIndices, first, count);
        settings.uv.RefreshFrames(_frames);
    }
}

void ParticleSystemRenderer::CalculateTotalParticleCount(unsigned& total, const ZParticleSystem& system) {
    total += unsigned(system.GetParticleCount());
}

void ParticleSystemRenderer::CombineParticleBuffersRec(int& index, ParticleSystemParticles& target,
                                                       ParticleSystemParticlesTempData& look, ZParticleSystem& system) {
    const size_t first = size_t(index);
    ParticleSystemParticles particles = system.GetParticles();
    if (system.settings.system.moveWithTransform) {
        const Mat4 toWorld = Transform::GetLocalToWorldMatrix(&system);
        for (Vec3& place : particles.position) place = toWorld.transformPoint(place);
        for (Vec3& way : particles.velocity) way = toWorld.transformDirection(way);
        for (Vec3& way : particles.animatedVelocity) way = toWorld.transformDirection(way);
    }
    target.array_resize(first);
    target.array_merge(particles);
    UpdateModulesNonIncremental(system, target, first, look);
    index = int(target.array_size());
}

template <ParticleSystemRenderMode mode>
void ParticleSystemRenderer::GenerateParticleGeometry(engine::Quad* quads, const Input& input,
                                                      const ParticleSystemParticles& particles) const {
    using enum ParticleSystemRenderMode;
    constexpr bool kFlat = mode == Horizontal || mode == Vertical;
    // A hair more than the whole part, or rounding would show a row's end where it begins.
    constexpr float kRounding = 1e-3f;
    const int tiles = input.tilesX * input.tilesY;
    const float tileWidth = 1 / float(input.tilesX), tileHeight = 1 / float(input.tilesY);
    Info tile = input.own;
    float angle = 0, c = 1, s = 0;   // many effects turn no particle, or all alike
    if (kFlat) c = s = std::sqrt(0.5f);

    for (size_t i = 0; i < particles.array_size(); ++i) {
        const Vec3 centre = input.toWorld.transformPoint(particles.position[i]);
        const float half = _look.sizes[i] / 2;

        const Info* info = &input.own;
        if (input.pictures == Input::kFrames) {
            info = &_frames[size_t(toIndex(_look.sheetIndices[i] * float(_frames.size()), int(_frames.size())))];
        } else if (input.pictures == Input::kTiles) {
            const int at = toIndex(_look.sheetIndices[i] * float(tiles) + kRounding, tiles);
            const float left = float(at % input.tilesX) * tileWidth, top = float(at / input.tilesX) * tileHeight;
            tile.topLeft = {left, top};
            tile.topRight = {left + tileWidth, top};
            tile.bottomLeft = {left, top + tileHeight};
            tile.bottomRight = {left + tileWidth, top + tileHeight};
            info = &tile;
        }

        if (mode != Stretched && particles.rotation[i] != angle) {
            angle = particles.rotation[i];
            const float turn = engine::toRadians(angle) + (kFlat ? engine::kPi / 4 : 0);
            c = std::cos(turn);
            s = std::sin(turn);
        }

        Vec3 topLeft, bottomLeft, topRight, bottomRight;
        if constexpr (mode == Billboard) {
            float left = -half, right = half, bottom = -half, top = half;
            if (input.customExtents) {
                left *= info->left;
                right *= info->right;
                bottom *= info->bottom;
                top *= info->top;
            }
            const auto corner = [&](float x, float y) {
                return centre + Vec3((x * c + y * s) * input.scale.x, (y * c - x * s) * input.scale.y, 0);
            };
            topLeft = corner(left, top);
            bottomLeft = corner(left, bottom);
            topRight = corner(right, top);
            bottomRight = corner(right, bottom);
        } else if constexpr (kFlat) {
            const Vec3 x = mode == Vertical ? Vec3(1, 0, 0) : Vec3(-1, 0, 0);
            const Vec3 y = mode == Vertical ? Vec3(0, 1, 0) : Vec3(0, 0, 1);
            const Vec3 a = times(input.scale, (x * c + y * s) * half), b = times(input.scale, (y * c - x * s) * half);
            topLeft = centre + a;
            topRight = centre + b;
            bottomRight = centre - a;
            bottomLeft = centre - b;
        } else {
            // Seen from the eye, so that the quad faces it.
            const Vec3 v = input.toWorld.transformDirection(particles.velocity[i] + particles.animatedVelocity[i]);
            const float speed = v.length();
            Vec3 head = centre - input.eye, tail = head;
            engine::Vec2 side(1, 0);
            if (speed * speed > 0.00001f) {
                tail = head - v * (input.data.m_VelocityScale + input.data.m_LengthScale * _look.sizes[i] / speed);
                side = tail.cross(head).xy().normalized();
            }
            Vec3 above = times(input.scale, Vec3(side * half)), below = above;
            if (input.customExtents) {
                above *= info->top;
                below *= info->bottom;
                const Vec3 way = head - tail;
                head = tail + way * (info->left / 2 + 0.5f);
                tail = tail + way * (0.5f - info->right / 2);
            }
            head += input.eye;
            tail += input.eye;
            topLeft = head + above;
            topRight = tail + above;
            bottomRight = tail - below;
            bottomLeft = head - below;
        }

        const Color4 color = _look.colors[i];
        quads[i] = {{topLeft, color, info->topLeft},
                    {bottomLeft, color, info->bottomLeft},
                    {topRight, color, info->topRight},
                    {bottomRight, color, info->bottomRight}};
    }
}

}   // namespace ZRP
