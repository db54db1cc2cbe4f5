#include "tests/support/Pictures.h"
#include "engine/files/Files.h"
#include "engine/nodes/Layer.h"
#include "engine/sprites/Sprite.h"
#include "game/particles/json/QPLParticleSystemQuad.h"
#include "game/particles/polygons/LibPoly.h"
#include "tests/support/Golden.h"
#include "tests/support/Screen.h"

using namespace engine;

// Letters in a fan: they run through two pictures, grow wider, get thin, and lie in front of each other by depth.
TEST(ParticlePictures, showJsonParticles) {
    StartOptions options = Screen::options(160, 100);
    options.seed = 5;
    Screen screen(options);
    screen.scene->add(ColorLayer::create({30, 30, 70, 255}));

    Json::List ramp;
    for (int i = 0; i <= 100; ++i) ramp.emplace_back(i);
    const Json file = Json::Object{
        {"maxParticles", 16},
        {"particleLifespan", 2},
        {"duration", -1},
        {"blendFuncSource", 1},
        {"blendFuncDestination", 771},
        {"positionType", 2},
        {"angle", 90},
        {"angleVariance", 70},
        {"speed", 50},
        {"gravityy", -10},
        {"rotationIsDir", true},
        {"startParticleSizeWidth", 12},
        {"finishParticleSizeWidth", 36},
        {"sizeWidthChangeLaw", ramp},
        {"startParticleSizeHeight", 16},
        {"finishParticleSizeHeight", -1},
        {"startColorRed", 1},
        {"startColorGreen", 1},
        {"startColorBlue", 1},
        {"startColorAlpha", 1},
        {"finishColorRed", 1},
        {"finishColorGreen", 0.5},
        {"finishColorAlpha", 0.5},
        {"colorAChangeLaw", ramp},
        {"frameRate", -1},
    };
    auto* system = QPLParticleSystemQuad::createWithJsonString(file.write());
    Texture* texture = Texture::fromImage(pictures::letterF(2));
    const Size half(texture->getContentSize().width / 2, texture->getContentSize().height);
    system->setTexture(texture);
    system->setTextureWithRect(texture, Rect({0, 0}, half), false, {}, half);
    system->setPosition(80, 15);
    screen.scene->add(system);
    screen.runner.run(1.9f);
    EXPECT_TRUE(looksLike("json", screen.runner.picture()));
}

// A letter that is cut out, one that is torn apart, and one with a relief, half of which looks away from the lamp.
TEST(ParticlePictures, showJsonParticlesThroughShaders) {
    Screen screen(150, 50);
    files().addSearchPath(SAMPLES);
    screen.scene->add(ColorLayer::create({30, 30, 70, 255}));
    Texture* letter = Texture::fromImage(pictures::letterF(4));
    const auto add = [&](int shader, std::initializer_list<std::string_view> second) {
        const Json file = Json::Object{
            {"shaderType", shader},
            {"colorPower", 0.8},
            {"alphaTexture", "second"},
            {"maxParticles", 1},
            {"explosiveness_ratio", 1},
            {"duration", -1},
            {"particleLifespan", 9},
            {"blendFuncSource", 1},
            {"blendFuncDestination", 771},
            {"positionType", 2},
            {"startParticleSizeWidth", 40},
            {"finishParticleSizeWidth", -1},
            {"startParticleSizeHeight", 40},
            {"finishParticleSizeHeight", -1},
            {"rotationEnd", -1},
            {"startColorRed", 1},
            {"startColorGreen", 1},
            {"startColorBlue", 1},
            {"startColorAlpha", 1},
            {"finishColorRed", 1},
            {"finishColorGreen", 1},
            {"finishColorBlue", 1},
        };
        auto* system = QPLParticleSystemQuad::createWithJsonString(file.write());
        system->setTexture(letter);
        system->SetAlphaTexture(Texture::fromImage(pictures::fromLetters(second, 8)));
        system->setPosition(float(50 * shader - 25), 25);
        screen.scene->add(system);
    };
    add(1, {"w.", ".w"});
    add(2, {"rg", "gr"});
    add(3, {"by", "by"});
    screen.runner.run(0.1f);
    EXPECT_TRUE(looksLike("shaders", screen.runner.picture()));
}

// Left: a letter and its blur. Right: a red curtain with a hole in the shape of two boxes that touch.
TEST(ParticlePictures, showBlurAndCurtain) {
    Screen screen(160, 100);
    screen.scene->add(ColorLayer::create({240, 240, 240, 255}));
    Sprite* letter = Sprite::fromTexture(Texture::fromImage(pictures::letterF(4)));
    letter->setPosition(25, 75);
    screen.scene->add(letter);
    Sprite* blurred = LibPoly::blurSimple(letter, 4, 4, 50);
    ASSERT_TRUE(blurred);
    EXPECT_EQ(blurred->getContentSize(), letter->getContentSize());
    blurred->setPosition(25, 25);
    screen.scene->add(blurred);

    LibPoly poly;
    poly.push_back(std::vector<Rect>{{90, 20, 30, 60}, {120, 20, 30, 20}});
    Sprite* curtain = poly.createPolyBlur({200, 0, 0, 160}, false);
    Node* right = Node::create();
    right->add(curtain);
    screen.scene->add(right);
    EXPECT_TRUE(looksLike("polygons", screen.look()));
    EXPECT_FALSE(LibPoly::blurSimple(letter, 4, 4, 0)) << "no size, no picture";
}

TEST(ParticlePictures, blurLittleByLittle) {
    Screen screen(60, 60);
    Sprite* letter = Sprite::fromTexture(Texture::fromImage(pictures::letterF(4)));
    letter->setPosition(18, 18);
    screen.scene->add(letter);
    Sprite* blurred = LibPoly::blur(letter, {0, 4, 100}, {6, 4, 50}, 0.5f, false, {});
    ASSERT_TRUE(blurred);
    screen.scene->add(blurred);
    screen.runner.run(0.2f);
    EXPECT_TRUE(blurred->getProgramState());
    letter->leave();   // its last picture stays
    screen.runner.run(0.4f);
    EXPECT_FALSE(blurred->getProgramState()) << "baked in the end";
    EXPECT_EQ(blurred->getScale(), 1);
}
