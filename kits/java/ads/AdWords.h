#pragma once

#include <string>

namespace javaside {

// What test ads say. Whoever knows the player's language may put in better ones.
struct AdWords {
    std::string title = "Test ad";
    std::string duringVideo = "Watch to the end for your reward";
    std::string duringBreak = "The game goes on in a moment";
    std::string close = "Close";
    std::string banner = "Test banner";
};

}   // namespace javaside
