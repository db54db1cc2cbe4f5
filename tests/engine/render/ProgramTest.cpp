/*
 * Checks shader programs, their states and materials by the colour in the middle of one white
 * sprite. The fixture writes shader and material files into a temporary package, opens a 20 by 20
 * window on it and adds the sprite. A test then changes the sprite's program state or material and
 * calls `seen`, which draws a new picture. As the texture is white, the colour seen comes from the
 * uniforms, the sprite's colour or the params texture.
 */
#include "engine/render/Program.h"

#include "engine/base/Log.h"
#include "engine/render/Material.h"
#include "engine/sprites/Sprite.h"
#include "engine/textures/Texture.h"
#include "tests/support/Pictures.h"
#include "tests/support/Screen.h"
#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr const char* kTint = R"(varying vec2 v_uv0;
uniform sampler2D u_texture;
uniform float u_red;
uniform vec4 u_rest;
void main() {
    gl_FragColor = texture2D(u_texture, v_uv0) * vec4(u_red, u_rest.gba);
}
)";

constexpr const char* kMaterial = R"(uniform float u_red, u_blue;
void main() {
    gl_FragColor = vec4(u_red, 0, u_blue, 1);
}
)";

constexpr const char* kParams = R"(varying vec2 v_uv0;
uniform sampler2D u_params;
uniform vec4 u_paramsRect;
void main() {
    gl_FragColor = texture2D(u_params, u_paramsRect.xy + v_uv0 * u_paramsRect.zw);
}
)";

std::string materialOf(const std::string& fragment) {
    // The value of `u_red` comes with the file, so a test has to give only `u_blue`. With
    // params.fsh the same value names a uniform that the shader doesn't declare, and the material
    // is expected to load and draw all the same.
    return R"({"techniques":[{"passes":[{"fragment":")" + fragment + R"(","blend":[1,0],"floats":{"u_red":1}}]}]})";
}

// One white sprite that fills a small window.
class ProgramTest : public testing::Test {
protected:
    ProgramTest() : screen(options()) {
        sprite = Sprite::fromTexture(Texture::fromImage(pictures::fromLetters({"w"}, 20)));
        sprite->setPosition(10, 10);
        screen.scene->add(sprite);
    }

    StartOptions options() const {
        package.write("looks/tint.fsh", kMaterial);
        package.write("looks/params.fsh", kParams);
        package.write("looks/tint.mat", materialOf("tint.fsh"));
        package.write("looks/params.mat", materialOf("params.fsh"));
        package.write("looks/torn.mat", materialOf("none.fsh"));
        StartOptions options = Screen::options(20, 20);
        options.assets = package.path();
        return options;
    }

    Color3 seen() {
        // The middle of the 20 by 20 picture is pixel 10 * 20 + 10 = 210, which starts at byte
        // 840.
        const uint8_t* middle = &screen.look()->getPixels()[(10 * 20 + 10) * 4];
        return {middle[0], middle[1], middle[2]};
    }

    // Has to stay above `screen`: members are built in the order of their declaration, and
    // `options` writes into this folder while `screen` is being built.
    TempFolder package;
    Screen screen;
    Sprite* sprite;
};

}   // namespace

TEST_F(ProgramTest, readsTheLastValuesWhenItDraws) {
    Program* program = programs().build("", kTint);
    ASSERT_TRUE(program->isBuilt());
    ProgramState* state = ProgramState::shared(program);
    EXPECT_EQ(ProgramState::shared(program), state);
    sprite->setProgramState(state);
    // The shader takes only green, blue and alpha from `u_rest`, so its first number has no effect
    // and red is up to `u_red` alone: 0 gives green, 1 gives yellow.
    state->setVec4("u_rest", {0, 1, 0, 1});
    state->setFloat("u_red", 0);
    EXPECT_EQ(seen(), Color3(0, 255, 0));
    state->setFloat("u_red", 1);
    EXPECT_EQ(seen(), Color3(255, 255, 0));
    sprite->setProgramState(nullptr);
    EXPECT_EQ(seen(), Color3(255, 255, 255));
}

TEST_F(ProgramTest, drawsPlainlyWhenItsTextsAreBroken) {
    std::vector<std::string> lines;
    const LogSink old = setLogSink([&](const std::string& line) { lines.push_back(line); });
    Program* program = programs().build("", "void main() { gl_FragColor = no_such_thing; }");
    // The old sink returns before the first assertion, because a failing ASSERT leaves the test at
    // once and the other sink writes to the local `lines`.
    setLogSink(old);
    EXPECT_FALSE(program->isBuilt());
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_NE(lines[0].find("no_such_thing"), std::string::npos) << lines[0];
    // A program that failed to build is still an object that can be registered, found and worn;
    // the sprite is then drawn in its own colour. Only a missing file gives no program at all.
    programs().put("broken", program);
    EXPECT_EQ(programs().find("broken"), program);
    sprite->setProgramState(ProgramState::create(program));
    sprite->setColor({255, 0, 0});
    EXPECT_EQ(seen(), Color3(255, 0, 0));
    EXPECT_EQ(programs().buildFromFiles("", "missing.fsh"), nullptr);
}

TEST_F(ProgramTest, wearsAMaterialWhileItIsSwitchedOn) {
    sprite->setMaterial("looks/tint.mat", {{"u_blue", 1}});
    ASSERT_TRUE(sprite->getMaterial());
    EXPECT_EQ(seen(), Color3(255, 0, 255));
    sprite->setMaterialEnable(false);
    EXPECT_EQ(seen(), Color3(255, 255, 255));

    // A second picture, of which the frame shows the green half.
    Texture* texture = Texture::fromImage(pictures::fromLetters({"rg"}, 10));
    sprite->setMaterialEnable(true);
    sprite->setMaterial("looks/params.mat");
    // The letters are 10 pixels wide each, so a frame that starts at x = 10 holds only the green
    // one. The shader maps the sprite's 0 to 1 into `u_paramsRect`; without that step the red half
    // would show as well.
    sprite->setParamsTexture(SpriteFrame::create(texture, {10, 0, 10, 10}));
    EXPECT_EQ(seen(), Color3(0, 255, 0));
    // Three ways to fail: no such file, a material whose shader file is missing, and a file that
    // isn't JSON.
    for (const char* broken : {"looks/none.mat", "looks/torn.mat", "looks/tint.fsh"})
        EXPECT_EQ(Material::fromFile(broken), nullptr) << broken;
}
