#include "tests/zparticle/Effect.h"

#include <gtest/gtest.h>

#include <functional>

using namespace ZRP;
using engine::Mat4;
using engine::Quad;
using engine::Vec2;

namespace {

void expectNear(Vec3 seen, Vec3 wanted) {
    EXPECT_NEAR(seen.x, wanted.x, 0.01f);
    EXPECT_NEAR(seen.y, wanted.y, 0.01f);
    EXPECT_NEAR(seen.z, wanted.z, 0.01f);
}

}   // namespace

// One particle that was born a while ago, and what a second does to it.
TEST(MotionModules, moveAParticle) {
    struct Case {
        const char* what;
        std::function<void(ParticleSystemModules&)> configure;
        Vec3 velocity;   // it has before
        Vec3 way, velocityAfter;
    };
    for (const Case& c : {
             Case{"nothing", [](auto&) {}, {4, 0, 0}, {4, 0, 0}, {4, 0, 0}},
             {"gravity", [](auto& s) { s.initial.gravityModifier = 1; }, {}, {0, -4.9f - 0.1225f, 0}, {0, -9.8f, 0}},
             {"drift",
              [](auto& s) {
                  s.velocity.enabled = true;
                  setConstant(s.velocity.x, 2);
                  setConstant(s.velocity.y, 0);
                  setConstant(s.velocity.z, 0);
              },
              {0, 1, 0},
              {2, 1, 0},
              {0, 1, 0}},
             {"force",
              [](auto& s) {
                  s.force.enabled = true;
                  setConstant(s.force.x, 0);
                  setConstant(s.force.y, 8);
                  setConstant(s.force.z, 0);
              },
              {},
              {0, 4.1f, 0},
              {0, 8, 0}},
             {"speed limit",
              [](auto& s) {
                  s.clampVelocity.enabled = true;
                  setConstant(s.clampVelocity.magnitude, 3);
                  setConstant(s.clampVelocity.drag, 0);
              },
              {0, 5, 0},
              {0, 3, 0},
              {0, 3, 0}},
             {"limits by axis",
              [](auto& s) {
                  s.clampVelocity.enabled = s.clampVelocity.separateAxis = true;
                  setConstant(s.clampVelocity.drag, 0);
              },
              {-4, 0.5f, 2},
              {-1, 0.5f, 1},
              {-1, 0.5f, 1}},
             {"drag to a stop",
              [](auto& s) {
                  s.clampVelocity.enabled = true;
                  s.clampVelocity.dampen = 0;
                  setConstant(s.clampVelocity.drag, 2);
              },
              {1, 0, 0},
              {0.2375f, 0, 0},
              {0, 0, 0}},
         }) {
        SCOPED_TRACE(c.what);
        Effect effect;
        effect.show();
        effect.run(0.1f);
        ASSERT_EQ(effect.system->GetParticleCount(), 1);
        const Vec3 before = effect.particles().position[0];
        effect.particles().velocity[0] = c.velocity;
        c.configure(effect.system->settings);
        effect.run(1);
        expectNear(effect.particles().position[0] - before, c.way);
        expectNear(effect.particles().velocity[0], c.velocityAfter);
    }
}

TEST(MotionModules, turnWithTheNodeOrNot) {
    for (const bool particlesInWorld : {false, true})
        for (const bool forceInWorld : {false, true}) {
            SCOPED_TRACE(testing::Message() << particlesInWorld << forceInWorld);
            Effect effect;
            ParticleSystemModules& settings = effect.system->settings;
            settings.system.moveWithTransform = !particlesInWorld;
            settings.force.enabled = true;
            settings.force.inWorldSpace = forceInWorld;
            setConstant(settings.force.x, 1);
            setConstant(settings.force.y, 0);
            setConstant(settings.force.z, 0);
            effect.system->setRotation(-90);   // its right is the world's up
            effect.show();
            effect.run(1.025f);
            const Vec3 right(1, 0, 0), up(0, 1, 0), down(0, -1, 0);
            expectNear(effect.particles().velocity[0], particlesInWorld == forceInWorld ? right
                                                       : particlesInWorld               ? up
                                                                                        : down);
        }
}

TEST(RotationModules, addTheirSpeeds) {
    Effect effect;
    ParticleSystemModules& settings = effect.system->settings;
    setConstant(settings.initial.startRotation, 0);
    settings.rotation.enabled = settings.rotationBySpeed.enabled = true;
    setConstant(settings.rotation.curve, 90);
    setConstant(settings.rotationBySpeed.curve, 30);
    effect.show();
    effect.run(0.5f);
    const float before = effect.particles().rotation[0];
    effect.run(1);
    EXPECT_NEAR(effect.particles().rotation[0] - before, 120, 0.1f);
}

TEST(ShapeModule, putsParticlesWhereTheShapeIs) {
    struct Case {
        const char* what;
        ParticleSystemShapeType type;
        float thickness;
        std::function<bool(Vec3 place, Vec3 direction)> holds;
    };
    const auto flat = [](Vec3 v) { return v.xy().length(); };
    const auto is = [](float a, float b) { return std::abs(a - b) < 0.001f; };
    using enum ParticleSystemShapeType;
    for (const Case& c : {
             Case{"ball", Sphere, 1, [](Vec3 p, Vec3) { return p.length() <= 10.001f; }},
             {"its surface", Sphere, 0, [&](Vec3 p, Vec3) { return is(p.length(), 10); }},
             {"half a shell", HemisphereShell, 1, [&](Vec3 p, Vec3) { return is(p.length(), 10) && p.z >= 0; }},
             {"cone", Cone, 1, [&](Vec3 p, Vec3 d) { return flat(p) <= 10 && p.z == 0 && d.z > 0.9f; }},
             {"rim", ConeShell, 1, [&](Vec3 p, Vec3 d) { return is(flat(p), 10) && is(d.z, 0.90631f); }},
             {"box", Box, 1, [](Vec3 p, Vec3 d) { return std::abs(p.x) <= 2 && std::abs(p.y) <= 0.5f && d.z == 1; }},
             {"point", None, 1, [](Vec3 p, Vec3 d) { return p == Vec3() && d == Vec3(0, 0, 1); }},
             {"unknown", ParticleSystemShapeType(99), 1, [](Vec3 p, Vec3) { return p == Vec3(); }},
             {"circle", Circle, 0, [&](Vec3 p, Vec3 d) { return is(flat(p), 10) && d.z == 0; }},
             {"too thick", Circle, 5, [](Vec3 p, Vec3) { return p.length() <= 10.001f; }},
         }) {
        SCOPED_TRACE(c.what);
        Effect effect;
        ShapeModule& shape = effect.system->settings.shape;
        shape.enabled = true;
        shape.type = int(c.type);
        shape.radius = 10;
        shape.radiusThickness = c.thickness;
        shape.boxX = 4;
        setConstant(effect.system->settings.initial.startSpeed, 1);
        effect.system->settings.emission.data.burstCounts[0] = 200;
        effect.show();
        effect.run(0.025f);
        ASSERT_EQ(effect.system->GetParticleCount(), 200);
        for (size_t i = 0; i < 200; ++i)
            ASSERT_TRUE(c.holds(effect.particles().position[i], effect.particles().velocity[i])) << i;
    }
}

TEST(ShapeModule, spreadsABurstEvenly) {
    Effect effect;
    ShapeModule& shape = effect.system->settings.shape;
    shape.enabled = shape.burstSpread = true;
    shape.type = int(ParticleSystemShapeType::Circle);
    shape.spreadSpaceThickness = 0;
    effect.system->settings.emission.data.burstCounts[0] = 4;
    setConstant(effect.system->settings.initial.startSpeed, 1);
    effect.show();
    effect.run(0.025f);
    const auto& ways = effect.particles().velocity;
    ASSERT_EQ(ways.size(), 4u);
    for (size_t i = 1; i < 4; ++i) EXPECT_NEAR(ways[i].dot(ways[i - 1]), 0, 1e-5f);
}

namespace {

// The quad of the only particle, which is 10 wide and 1 s old.
Quad quadOf(Effect& effect) {
    setConstant(effect.system->settings.initial.startSize, 10);
    setConstant(effect.system->settings.initial.startRotation, 0);
    if (!effect.system->isOnStage()) effect.show();
    effect.run(1.025f);
    Quad quad;
    EXPECT_EQ(ParticleSystemRenderer().Render(*effect.system, &quad, Mat4()), 1);
    return quad;
}
float widthOf(const Quad& quad) {
    return (quad.topRight.position - quad.topLeft.position).length();
}

}   // namespace

TEST(LookModules, changeSizeAndColourWithAgeAndSpeed) {
    struct Case {
        const char* what;
        std::function<void(ParticleSystemModules&)> configure;
        float width;
        Color4 color;
    };
    const Color4 white;
    for (const Case& c : {
             Case{"nothing", [](auto&) {}, 10, white},
             {"shrinking",
              [](auto& s) {
                  s.size.enabled = true;
                  setLine(s.size.curve, 1, 0);
              },
              5, white},
             {"no less than nothing",
              [](auto& s) {
                  s.size.enabled = true;
                  setConstant(s.size.curve, -1);
              },
              0, white},
             {"small when slow",
              [](auto& s) {
                  s.sizeBySpeed.enabled = true;
                  setLine(s.sizeBySpeed.curve, 0.5f, 1);
              },
              5, white},
             {"a range without width",
              [](auto& s) {
                  s.sizeBySpeed.enabled = true;
                  s.sizeBySpeed.range = {0, 0};
                  setLine(s.sizeBySpeed.curve, 0.5f, 1);
              },
              5, white},
             {"a tint",
              [](auto& s) {
                  s.color.enabled = true;
                  s.color.gradient.maxColor = {255, 128, 0, 255};
              },
              10,
              {255, 128, 0, 255}},
             {"fading",
              [](auto& s) {
                  s.color.enabled = true;
                  s.color.gradient.minMaxState = MinMaxGradient::Gradient;
                  const GradientNEW::ColorKey keys[] = {{{1, 1, 1}, 0}};
                  const GradientNEW::AlphaKey alphas[] = {{1, 0}, {0, 1}};
                  s.color.gradient.maxGradient.SetKeys(keys, alphas);
              },
              10,
              {255, 255, 255, 127}},
         }) {
        SCOPED_TRACE(c.what);
        Effect effect;
        setConstant(effect.system->settings.initial.startLifetime, 2);
        c.configure(effect.system->settings);
        const Quad quad = quadOf(effect);
        EXPECT_NEAR(widthOf(quad), c.width, 0.01f);
        EXPECT_EQ(quad.topLeft.color.rgb(), c.color.rgb());
        EXPECT_NEAR(quad.topLeft.color.a, c.color.a, 1);
    }
}

TEST(UVModule, showsATileOfTheSheet) {
    struct Case {
        const char* what;
        int tilesX, tilesY, row;   // row -1: over the whole sheet
        float place;
        Vec2 corner;
    };
    for (const Case& c : {Case{"the middle", 4, 4, -1, 0.5f, {0, 0.5f}},
                          {"a row further", 4, 2, -1, 0.6f, {0, 0.5f}},
                          {"in a row", 4, 2, 1, 0.5f, {0.5f, 0.5f}},
                          {"a row's first", 5, 5, 3, 0, {0, 0.6f}},
                          {"the very end of a row", 5, 5, 3, 0.9999f, {0.8f, 0.6f}},
                          {"a row that isn't there", 5, 5, 70, 0, {0, 0.8f}},
                          {"no tiles at all", 0, -3, -1, 0.7f, {0, 0}}}) {
        SCOPED_TRACE(c.what);
        Effect effect;
        UVModule& uv = effect.system->settings.uv;
        uv.enabled = true;
        uv.tilesX = c.tilesX;
        uv.tilesY = c.tilesY;
        uv.animationType = c.row < 0 ? UVModule::kWholeSheet : UVModule::kSingleRow;
        uv.rowIndex = c.row;
        uv.randomRow = false;
        setConstant(uv.frameOverTime, c.place);
        const Quad quad = quadOf(effect);
        EXPECT_NEAR(quad.topLeft.uv.x, c.corner.x, 1e-5f);
        EXPECT_NEAR(quad.topLeft.uv.y, c.corner.y, 1e-5f);
    }
}

TEST(Renderer, buildsQuadsInEachMode) {
    struct Case {
        const char* what;
        ParticleSystemRenderMode mode;
        float rotation;
        Vec3 velocity, topLeft, bottomRight;
    };
    using enum ParticleSystemRenderMode;
    for (const Case& c : {
             Case{"upright", Billboard, 0, {}, {-5, 5, 0}, {5, -5, 0}},
             {"turned clockwise", Billboard, 90, {}, {5, 5, 0}, {-5, -5, 0}},
             {"on the ground", Horizontal, -45, {}, {-5, 0, 0}, {5, 0, 0}},
             {"in the plane", Vertical, -45, {}, {5, 0, 0}, {-5, 0, 0}},
         }) {
        SCOPED_TRACE(c.what);
        Effect effect;
        effect.system->settings.renderer.m_RenderMode = int(c.mode);
        quadOf(effect);
        effect.particles().rotation[0] = c.rotation;
        Quad quad;
        ParticleSystemRenderer().Render(*effect.system, &quad, Mat4());
        expectNear(quad.topLeft.position, c.topLeft);
        expectNear(quad.bottomRight.position, c.bottomRight);
    }
}

TEST(Renderer, stretchesAlongTheWay) {
    Effect effect;
    effect.system->settings.renderer.m_RenderMode = int(ParticleSystemRenderMode::Stretched);
    effect.system->settings.renderer.m_VelocityScale = 0.5f;
    EXPECT_EQ(widthOf(quadOf(effect)), 0) << "what stands still has no length";
    effect.particles().velocity[0] = {20, 0, 0};
    Quad quad;
    ParticleSystemRenderer().Render(*effect.system, &quad, Mat4());
    EXPECT_NEAR(widthOf(quad), 2 * 10 + 0.5f * 20, 0.01f);
    EXPECT_NEAR((quad.topLeft.position - quad.bottomLeft.position).length(), 10, 0.01f);
}

TEST(Renderer, fadesWithTheNode) {
    Effect effect;
    effect.system->setOpacity(102);
    EXPECT_EQ(quadOf(effect).topLeft.color, Color4(255, 255, 255, 102));
}

TEST(Renderer, sortsByAge) {
    for (const auto mode : {ParticleSystemSortMode::YoungestFirst, ParticleSystemSortMode::OldestFirst}) {
        Effect effect;
        effect.system->settings.renderer.m_SortMode = int(mode);
        setConstant(effect.system->settings.emission.data.rate, 40);
        setConstant(effect.system->settings.initial.startLifetime, 0.4f);
        effect.show();
        effect.run(1);
        std::vector<Quad> quads(size_t(effect.system->GetParticleCount()));
        ASSERT_GT(quads.size(), 10u);
        ParticleSystemRenderer().Render(*effect.system, quads.data(), Mat4());
        const std::vector<float>& left = effect.particles().lifetime;
        EXPECT_TRUE(mode == ParticleSystemSortMode::OldestFirst ? std::is_sorted(left.begin(), left.end())
                                                                : std::is_sorted(left.rbegin(), left.rend()));
    }
}

TEST(Renderer, showsAFlatPictureToAMaterialThatWantsOne) {
    Effect effect;
    quadOf(effect);
    effect.particles().position[0] = {1, 2, 30};
    for (const bool hasMaterial : {false, true}) {
        effect.system->settings.renderer.orthographic = true;
        effect.system->setUseMaterialFile(hasMaterial);
        Quad quad;
        ParticleSystemRenderer().Render(*effect.system, &quad, Mat4());
        expectNear(quad.topLeft.position, {-4, 7, hasMaterial ? 0.f : 30.f});
    }
}

TEST(Renderer, putsSeveralSystemsIntoOneRow) {
    Effect effect;
    quadOf(effect);
    effect.particles().position[0] = {1, 2, 0};
    effect.particles().velocity[0] = {3, 0, 0};
    effect.system->setPosition(100, 0);
    effect.system->setRotation(-90);   // its right is the world's up
    unsigned total = 0;
    int next = 0;
    ParticleSystemParticles all;
    ParticleSystemParticlesTempData look;
    for (const bool isLocal : {true, false}) {
        effect.system->settings.system.moveWithTransform = isLocal;
        setConstant(effect.system->settings.size.curve, isLocal ? 2 : 3);
        effect.system->settings.size.enabled = true;
        ParticleSystemRenderer::CalculateTotalParticleCount(total, *effect.system);
        ParticleSystemRenderer().CombineParticleBuffersRec(next, all, look, *effect.system);
    }
    EXPECT_EQ(next, 2);
    EXPECT_EQ(total, 2u);
    expectNear(all.position[0], {98, 1, 0});
    expectNear(all.velocity[0], {0, 3, 0});
    expectNear(all.position[1], {1, 2, 0});
    EXPECT_EQ(look.sizes, (std::vector<float>{20, 30}));
    all.lifetime = {1, 50};
    ParticleSystemRenderer().Sort({}, all, ParticleSystemSortMode::YoungestFirst, &look);
    EXPECT_EQ(look.sizes, (std::vector<float>{30, 20}));
    EXPECT_EQ(effect.system->GetParticleCount(), 1);
}
