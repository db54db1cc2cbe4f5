#pragma once

#include <string>

namespace merge6 {

// A won level of a story or a mini-game.
struct LevelInfo {
    int level = 0;   // the story step, or the number that the host has given
    int type = 0;    // GameType
};

enum kMergeGameEndType { kMergeGameWon = 0, kMergeGameLost = 1, kMergeGameQuit = 2 };

inline constexpr const char* kStars = "星星";   // among the player's goods

// What the goods-sorting game wants of the game around it: quiet for its own music, the player's stars, and somebody
// who remembers how far the player has come.
class Merge6GameDelegate {
public:
    virtual ~Merge6GameDelegate() = default;

    // A level opens. The host stops its music.
    virtual void mergeGameOnStart() = 0;
    // A lost level of a mini-game begins anew. The loss has stopped the host's tune.
    virtual void mergeGameOnResurge() = 0;
    virtual void mergeGameOnEnd(const kMergeGameEndType&) = 0;   // never called
    // A story level is won and the story goes on. The last run's win comes at the launch, also that of a mini-game.
    virtual void mergeGameOnExit(LevelInfo info) = 0;

    // The player's goods by name, such as kStars.
    virtual int getPropNum(const std::string& name) = 0;
    virtual void addPropNum(const std::string& name, const int& delta) = 0;

    // The home level that comes next.
    virtual int getMaxLevel() = 0;
    virtual void setMaxLevel(const int& level) = 0;
};

}   // namespace merge6
