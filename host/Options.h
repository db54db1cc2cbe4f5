#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace host {

// What the person at the command line asked for.
struct Options {
    bool headless = false;
    bool atHome = false;
    bool skipStories = false;
    bool debugPanel = false;
    bool testScene = false;
    bool timeShots = false;
    bool proofread = false;
    std::string scene;    // file to open instead of the game, empty for none
    std::string replay;   // record of a sorting level to show instead of the game, empty for none
    std::string robot;    // script to play, empty for none
    std::string shots = std::filesystem::current_path();   // folder for the robot's pictures
    std::string assets;                                    // folder of the game's compiled resources
    std::string saves;                                     // folder for settings and progress
    std::string language;                                  // such as "pt-BR"
    std::string ads;   // name or file of the test ads' network; empty: as suits the run
    int width = 0;     // of the window in pixels, 0: as the screen allows
    int height = 0;
    std::optional<uint32_t> seed;
    std::optional<int> memory;   // in megabytes, of the phone that this computer plays
    std::optional<int> level;    // of the sorting game, to go on with
    enum class Items { none, withShelf, withWand } items = Items::none;
    std::optional<int> match3;   // level to open instead of the game, 0 for the next one
};

enum class Parsed { ok, helpWanted, wrong };

// Fills in the options. On `wrong` the reason has been printed.
Parsed parseOptions(const std::vector<std::string>& words, Options& options);

void printHelp(const char* program);

}   // namespace host
