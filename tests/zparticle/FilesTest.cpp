#include "game/proto/SceneProperties.h"
#include "game/zparticle/Transfer.h"
#include "tests/zparticle/Effect.h"

#include <gtest/gtest.h>

using namespace ZRP;
using engine::Json;

namespace {

// A value that no setting has from the start.
SettingValue valueOf(zyream::PropertyKind kind) {
    using enum zyream::PropertyKind;
    switch (kind) {
    case Float: return 0.75f;
    case Integer:
    case IntegerLabeled: return 3;
    case FloatXY: return engine::Vec2(2, 9);
    case FloatXYZ: return engine::Vec3(1, 2, 3);
    case MinMaxCurveData: return ZRP::MinMaxCurveData{.scalar = 4};
    case MinMaxGradientData: return ZRP::MinMaxGradientData({}, {}, {1, 2, 3, 4}, {}, {});
    case EmissionData: return ZRP::EmissionData{{{0.5f, 8}}};
    case String:
    case MaterialFile: return std::string("spark_");
    default: return true;
    }
}

std::string written(ZParticleSystem* system) {
    JsonWrite json;
    system->Transfer(json);
    return json.Finish();
}

}   // namespace

TEST(SceneSettings, areKnownByTheNamesOfSceneFiles) {
    Effect effect;
    int count = 0;
    for (const zyream::SceneProperty& property : zyream::scene::kModuleParticles) {
        if (property.name == "displayFrame" || property.name == "blendFunc") continue;   // the node's own
        SCOPED_TRACE(property.name);
        ++count;
        EXPECT_TRUE(effect.system->applySetting(std::string(property.name), valueOf(property.kind)));
    }
    EXPECT_EQ(count, 107);
    const ParticleSystemModules& s = effect.system->settings;
    EXPECT_EQ(s.system.lengthInSec, 0.75f);
    EXPECT_EQ(s.system.renderScale, 0.75f);
    EXPECT_EQ(s.system.randomSeed, 3u);
    EXPECT_EQ(s.initial.startSpeed.Evaluate(0.3f, 0.5f), 4);
    EXPECT_EQ(s.initial.startColor.maxColor, Color4(1, 2, 3, 4));
    EXPECT_EQ(s.emission.data.burstCounts[0], 8);
    EXPECT_EQ(s.rotationBySpeed.range, engine::Vec2(2, 9));
    EXPECT_TRUE(s.subEmitter.inheritColor && s.subEmitter.inheritDuration);
    EXPECT_EQ(s.uv.GetFrameNamePrefix(), "spark_");
    EXPECT_EQ(effect.system->getRotation3D(), engine::Vec3(1, 2, 3));

    EXPECT_EQ(effect.system->getSizeModuleCurve().scalar, 4);
    EXPECT_EQ(effect.system->getColorModuleGradient().maxColor, Color4(1, 2, 3, 4));

    effect.system->applySetting("SubEmitterModuleInheritColor", false);
    EXPECT_FALSE(s.subEmitter.inheritColor);
    EXPECT_TRUE(effect.system->applySetting("Speed", std::string("fast"))) << "known, but no number";
    EXPECT_EQ(s.system.speed, 0.75f);
    EXPECT_FALSE(effect.system->applySetting("UseMaterialFile", true));
}

TEST(EffectFiles, holdAllThatAnEffectIs) {
    Effect from;
    ParticleSystemModules& s = from.system->settings;
    s.system.randomSeed = 4294967295u;
    s.shape.radius = 0.1f;
    s.color.gradient.minMaxState = MinMaxGradient::TwoColors;
    s.color.gradient.minColor = {1, 2, 3, 4};
    KeyframeTpl<float> step, end;
    step.outSlope = kInfinity;
    step.value = 2;
    end.time = 1;
    s.size.curve.minMaxState = Curve;
    s.size.curve.animationCurves.maxCurve.SetKeys({step, end});
    s.size.curve.animationCurves.maxCurve.SetPostInfinity(2);
    const std::string json = written(from.system);
    EXPECT_EQ(Json::parse(json)["SizeModule"]["curve"]["maxCurve"]["m_PostInfinity"].toInt(), 1);
    EXPECT_TRUE(json.ends_with("\"m_SortMode\":0}}")) << json.substr(json.size() - 40);

    const engine::RefPtr<ZParticleSystem> copy = ZParticleSystem::create(), streamed = ZParticleSystem::create();
    copy->settings.uv.SetFrameNamePrefix("mine");
    JsonRead reader(Json::parse(json));
    copy->Transfer(reader);
    EXPECT_EQ(written(copy), json);
    EXPECT_EQ(copy->settings.size.curve.Evaluate(0.9f, 0), 2) << "steps stay steps";
    EXPECT_EQ(copy->settings.uv.GetFrameNamePrefix(), "mine");

    StreamedBinaryWrite stream;
    from.system->Transfer(stream);
    StreamedBinaryRead back(stream.bytes());
    streamed->Transfer(back);
    EXPECT_TRUE(back.IsComplete());
    EXPECT_EQ(written(streamed), json);

    StreamedBinaryRead half(engine::ByteSpan(stream.bytes()).first(300));
    streamed->Transfer(half);
    EXPECT_FALSE(half.IsComplete());
}

TEST(EffectFiles, readWhatIsMissingAsNothingWithinReason) {
    Effect effect;
    JsonRead reader(Json::parse(R"({"looping":1,"InitialModule":{"maxNumParticles":-5},"ShapeModule":{"type":15},
        "EmissionModule":{"m_BurstCount":260,"rate":{"scalar":-1}}})"));
    effect.system->Transfer(reader);
    const ParticleSystemModules& s = effect.system->settings;
    EXPECT_FALSE(s.system.looping);
    EXPECT_EQ(s.system.lengthInSec, 0.1f);
    EXPECT_FALSE(s.initial.enabled);
    EXPECT_EQ(s.initial.startLifetime.scalar, 0.05f);
    EXPECT_EQ(s.initial.maxNumParticles, 0);
    EXPECT_EQ(s.shape.type, 11);
    EXPECT_EQ(s.emission.data.burstCount, 4);
    EXPECT_EQ(s.emission.data.rate.scalar, 0);
    EXPECT_EQ(s.uv.tilesX, 1);

    effect.system->settings.color.gradient.maxGradient.m_NumColorKeys = 200;
    StreamedBinaryWrite stream;
    effect.system->Transfer(stream);
    StreamedBinaryRead back(stream.bytes());
    effect.system->Transfer(back);
    EXPECT_EQ(effect.system->getColorModuleGradient().maxGradient.colorKeys.size(), 8u);
}
