#pragma once

#include "engine/base/Single.h"

#include <string>
#include <vector>

namespace m3::lock {
inline constexpr char kFirstStart[] = "INPUT_CONTROL_GAME_FIRST_START";
inline constexpr char kMoveLimit[] = "INPUT_CONTROL_GAME_LOSE_MOVELIMIT";
inline constexpr char kWin[] = "INPUT_CONTROL_GAME_WIN";
inline constexpr char kReroll[] = "INPUT_CONTROL_REROLL";
inline constexpr char kLoseByReroll[] = "INPUT_CONTROL_GAME_LOSE_REROLL";
inline constexpr char kTutorial[] = "INPUT_CONTROL_TUTORIAL";
}   // namespace m3::lock

// Whether the player may touch the board: only while nobody holds a lock. A key is held once, however often it is
// taken.
class CtlGameInput : public engine::Singleton<CtlGameInput> {
public:
    void init() { _locks.clear(); }
    void exit() { _locks.clear(); }

    void enableInput(bool enable, const std::string& key);
    bool canInput() const { return _locks.empty(); }

private:
    std::vector<std::string> _locks;
};
