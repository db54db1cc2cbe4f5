#include "engine/app/Runner.h"
#include "engine/base/Text.h"
#include "engine/images/Image.h"
#include "tests/support/Golden.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

// The robot plays the whole program by each script NAME.play in this folder; the folders below hold their parts. The
// first line of a script may hold the program's options: `# options: --scene launchWelcome`.
//
// A picture that a script takes is compared with golden/SHOT.png, if there is one. When the new one is right, copy it
// there; the failed test tells both places.
namespace {

namespace fs = std::filesystem;

const fs::path kFolder = fs::path(TEST_DATA).parent_path();

std::vector<std::string> scripts() {
    std::vector<std::string> names;
    for (const auto& entry : fs::directory_iterator(kFolder))
        if (entry.path().extension() == ".play") names.push_back(entry.path().stem());
    std::sort(names.begin(), names.end());
    return names;
}

std::string optionsOf(const fs::path& script) {
    constexpr std::string_view kMark = "# options: ";
    std::string line;
    std::getline(std::ifstream(script), line);
    return line.starts_with(kMark) ? line.substr(kMark.size()) : "";
}

void play(const std::string& name, const std::string& program, const fs::path& shots,
          const std::string& language = "en") {
    const fs::path script = kFolder / (name + ".play");
    fs::remove_all(shots);
    fs::create_directories(shots);
    // Else the leak check may take a driver's memory for something else, and crash.
    const std::string command = "ASAN_OPTIONS=intercept_tls_get_addr=0 " + program +
                                " --size 204x360 --seed 1 --language " + language + " --shots '" + shots.string() +
                                "' --robot '" + script.string() + "' " + optionsOf(script);
    ASSERT_EQ(std::system(command.c_str()), 0) << command;

    engine::Runner runner({.graphics = false});
    for (const auto& shot : fs::directory_iterator(shots)) {
        const fs::path golden = kFolder / "golden" / shot.path().filename();
        if (!fs::exists(golden)) continue;
        EXPECT_TRUE(golden::same(engine::Image::fromFile(shot.path()), engine::Image::fromFile(golden)))
            << shot.path() << " doesn't look like " << golden;
    }
}

class PlayTest : public testing::TestWithParam<std::string> {};

TEST_P(PlayTest, goesWell) {
    play(GetParam(), PLUMVALE " --headless", fs::path(PLAY_SHOTS) / GetParam());
}

INSTANTIATE_TEST_SUITE_P(, PlayTest, testing::ValuesIn(scripts()),
                         [](const auto& info) { return engine::replaceAll(info.param, "-", "_"); });

// On its way all screens are tried with the words of all languages, and the game saves memory wherever it can.
TEST(Evening, goesWellFromRightToLeftOnASmallPhone) {
    play("evening", PLUMVALE " --headless --proofread --memory 2048", fs::path(PLAY_SHOTS) / "evening-in-arabic", "ar");
}

TEST(Window, showsTheSameAsNone) {
    play("testscene", "xvfb-run --auto-servernum --server-args='-screen 0 800x1300x24 -noreset' " PLUMVALE,
         fs::path(PLAY_SHOTS) / "testscene-in-a-window");
}

}   // namespace
