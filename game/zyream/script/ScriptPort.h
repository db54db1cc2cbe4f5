#pragma once

#include <functional>
#include <string>

namespace zyream {

// The way of scripts to ads and sounds, which are built on top of them: their facades plug themselves in when they
// start and pull themselves out when they end. Without them the game is silent and behaves as with ads switched off:
// what should be shown is over at once.
struct ScriptPort {
    using Callback = std::function<void()>;

    // A page is the name of a place for ads in the game. A video may report first its reward, then its end.
    std::function<void(const std::string& page, Callback closed)> showInterstitial;
    std::function<void(const std::string& page, Callback rewarded, Callback cancelled)> showVideo;
    std::function<bool(const std::string& page)> hasVideo;

    struct Posted {
        std::string error, warning;   // empty when all is well
    };
    std::function<Posted(const std::string& bankFile, const std::string& event)> postEventByBnk;

    static ScriptPort& plug();
};

}   // namespace zyream
