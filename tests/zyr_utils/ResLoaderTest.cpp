/*
 * Loads pictures, a sprite sheet, a shader, sounds and functions from a temporary folder, some of
 * them missing on purpose. The constructor queues the same work for each test; the tests then
 * differ in how they start the loader and whether they pause it. Asynchronous loading moves on
 * with the runner's frames, which step() counts. The recorded frame numbers show when the queued
 * functions ran.
 */
#include "game/zyr_utils/loading/ResLoader.h"

#include "engine/app/Runner.h"
#include "engine/files/Files.h"
#include "engine/render/Program.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"
#include "tests/support/Pictures.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

using namespace zyrutils;

namespace {

class ResLoaderTest : public testing::Test {
protected:
    ResLoaderTest() {
        const std::string picture = pictures::png(pictures::fromLetters({"rg", "by"}));
        assets.write("one.png", picture);
        // The folder has a dot in its name, so whoever turns the picture's path into that of its
        // .plist must change just the ending.
        assets.write("ui.new/shop.png", picture);
        assets.write("ui.new/shop.plist", engine::plist::write(engine::Dict{
                                              {"frames", engine::Dict{{"bag", engine::Dict{{"frame", "{{0,0},{1,1}}"},
                                                                                           {"offset", "{0,0}"},
                                                                                           {"rotated", false},
                                                                                           {"sourceSize", "{1,1}"}}}}},
                                              {"metadata", engine::Dict{{"textureFileName", "shop.png"}}}}));
        assets.write("red.fsh", "void main() { gl_FragColor = vec4(1.0, 0.0, 0.0, 1.0); }");
        engine::StartOptions options;
        options.width = options.height = 16;
        options.assets = assets.path();
        runner = std::make_unique<engine::Runner>(options);

        loader = ResLoader::instance("screen");
        // A missing file must not hold up the loader: it counts as done and moves the bar like the
        // others.
        loader->addImgs2Load({"one.png", "missing.png"});
        loader->addPlists2Load({"ui.new/shop.png"});
        loader->addAudios2Load({"missing.ogg", "missing too.ogg"});
        loader->addShaders2Compile({{"", "red.fsh", "red"}});
        for (const char* step : {"first", "second", "third"})
            loader->addFuncs2Load({[this, step] {
                steps.push_back(step);
                frames.push_back(frame);
            }});
    }

    void step() {
        // Counted before the frame runs, so a function queued in the constructor records the frame
        // it runs in.
        ++frame;
        runner->step();
    }
    void expectAllLoaded() {
        EXPECT_TRUE(loader->isFinished());
        EXPECT_TRUE(engine::textures().find("one.png"));
        EXPECT_TRUE(engine::spriteFrames().find("bag"));
        EXPECT_TRUE(engine::programs().find("red")->isBuilt());
        EXPECT_THAT(steps, testing::ElementsAre("first", "second", "third"));
    }

    TempFolder assets;
    std::unique_ptr<engine::Runner> runner;
    ResLoader* loader = nullptr;
    std::vector<std::string> steps;
    std::vector<int> frames;
    int frame = 0, ends = 0;
};

TEST_F(ResLoaderTest, fillsTheBar) {
    std::vector<float> bar;
    loader->startLoadAsync([&](float percent) { bar.push_back(percent); }, [&] { ++ends; });
    // A second start while the first is running is ignored; otherwise ends would reach 100 or
    // more.
    loader->startLoadAsync({}, [&] { ends += 100; });   // too late
    while (ends == 0 && frame < 100) step();
    expectAllLoaded();
    EXPECT_EQ(ends, 1);
    // Three pictures of 100, two sounds of 5, a shader of 10, three steps of 50.
    const std::vector<float> wanted{100, 200, 300, 305, 310, 320, 370, 420, 470};
    ASSERT_EQ(bar.size(), wanted.size());
    // The weights add up to 470, so the first picture brings the bar to 100 / 4.7, about 21.3
    // percent, and the last step to 100.
    for (size_t i = 0; i < bar.size(); ++i) EXPECT_FLOAT_EQ(bar[i], wanted[i] / 4.7f);
    EXPECT_LT(frames[0], frames[1]);   // one step a frame
    EXPECT_LT(frames[1], frames[2]);
}

TEST_F(ResLoaderTest, loadsEverythingOnceHoweverOftenItIsPaused) {
    const auto pauseAndGoOn = [this] {
        loader->pauseLoading();
        loader->resumeLoading();
    };
    int reports = 0;
    loader->startLoadAsync(
        [&](float) {
            ++reports;
            // Pausing inside the report catches the loader in the middle of its own work. If
            // resuming started a second run beside the first, there would be more than nine
            // reports.
            pauseAndGoOn();
        },
        [&] { ++ends; });
    while (ends == 0 && frame < 100) {
        pauseAndGoOn();
        step();
    }
    expectAllLoaded();
    EXPECT_EQ(reports, 9);

    // Frames after the end would bring out a second end call that is merely late.
    for (int i = 0; i < 5; ++i) step();
    EXPECT_EQ(ends, 1);
}

TEST_F(ResLoaderTest, waitsWhilePaused) {
    loader->startLoadAsync({}, [&] { ++ends; });
    loader->pauseLoading();
    // Twenty frames would be enough to finish, as the second loop shows, so the empty list is due
    // to the pause.
    for (int i = 0; i < 20; ++i) step();
    EXPECT_THAT(steps, testing::IsEmpty());
    loader->resumeLoading();
    for (int i = 0; i < 20; ++i) step();
    expectAllLoaded();
    EXPECT_EQ(ends, 1);
}

TEST_F(ResLoaderTest, canLoadAtOnce) {
    // No frame is run here: everything must be there when the call returns.
    loader->startLoad();
    expectAllLoaded();
}

}   // namespace
