#include "tests/support/Pictures.h"
#include "engine/nodes/Layer.h"
#include "tests/support/Golden.h"
#include "tests/support/Screen.h"
#include "tests/zparticle/Effect.h"

using namespace ZRP;

TEST(EffectPictures, showARingTilesAndStreaks) {
    Screen screen(240, 80);
    screen.scene->add(engine::ColorLayer::create({30, 30, 70, 255}));
    const auto add = [&](float x, engine::Texture* texture) -> ParticleSystemModules& {
        ZParticleSystem* system = ZParticleSystem::create();
        system->setTexture(texture);
        system->setPosition(x, 40);
        ParticleSystemModules& settings = system->settings;
        settings.system.randomSeed = 5;
        settings.shape.type = int(ParticleSystemShapeType::Circle);
        setConstant(settings.initial.startRotation, 0);
        setConstant(settings.initial.startSize, 12);
        setConstant(settings.initial.startSpeed, 35);
        setConstant(settings.emission.data.rate, 14);
        screen.scene->add(system);
        return settings;
    };

    // Letters that turn, shrink and fade on their way out.
    ParticleSystemModules& letters = add(40, engine::Texture::fromImage(pictures::letterF(2)));
    letters.rotation.enabled = letters.size.enabled = letters.color.enabled = true;
    setConstant(letters.rotation.curve, 90);
    setLine(letters.size.curve, 1.5f, 0.5f);
    letters.color.gradient.minMaxState = MinMaxGradient::Gradient;
    const GradientNEW::ColorKey colors[] = {{{1, 1, 1}, 0}, {{1, 0.8f, 0.2f}, 1}};
    const GradientNEW::AlphaKey alphas[] = {{1, 0.5f}, {0, 1}};
    letters.color.gradient.maxGradient.SetKeys(colors, alphas);

    // Each shows red, green, blue and white in its life.
    ParticleSystemModules& tiles = add(120, engine::Texture::fromImage(pictures::fromLetters({"rg", "bw"}, 8)));
    tiles.uv.enabled = true;
    tiles.uv.tilesX = tiles.uv.tilesY = 2;
    setLine(tiles.uv.frameOverTime, 0, 0.99f);

    ParticleSystemModules& streaks = add(200, engine::Texture::fromImage(pictures::fromLetters({"ywwr"}, 4)));
    streaks.renderer.m_RenderMode = int(ParticleSystemRenderMode::Stretched);
    streaks.initial.gravityModifier = 5;

    screen.runner.run(1.2f);
    EXPECT_TRUE(looksLike("effects", screen.runner.picture()));
}
