#pragma once

#include "engine/base/Single.h"
#include "game/minigames/MiniGame2Delegate.h"

#include <functional>
#include <string>

namespace engine {
class Node;
}

// The one door to the levels of both puzzles. It knows which level runs, and opens none while another does, whoever
// asks: the map, a story or a mini-game.
class Levels : public engine::Singleton<Levels> {
public:
    enum class Kind { none, home, storyRound1, storyRound2, miniGame, replay, match3 };
    enum class Opening { done, busy, broken };   // broken: the level's scene file can't be read

    Kind running() const;   // until it is left, or its win is booked
    bool isBusy() const { return running() != Kind::none; }
    bool isReplayShown() const { return running() == Kind::replay; }

    // --- Goods sorting, in a scene of its own ---
    Opening openHomeLevel();
    Opening openStoryLevel(const ministory2::StoryCfg& level);
    Opening showReplay(const std::string& path);

    // --- Goods sorting, over a node of a mini-game ---
    Opening openMiniGameLevel(int level, engine::Node* parent, const std::function<void()>& won);
    void closeMiniGameLevel();   // if there is one

    // --- Match-3 opens its levels from its own pop-up, and tells its delegate ---
    void onMatch3Start() { _isMatch3Running = true; }
    void onMatch3Exit() { _isMatch3Running = false; }

private:
    Opening open(const std::function<bool()>& level) const;

    bool _isMatch3Running = false;
};
