#pragma once

#include "host/robot/Robot.h"
#include "host/robot/Sight.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace roaming {

using Screen = std::vector<robot::Thing>;
using Doubts = std::vector<std::string>;

// A button that leads on, once nothing better has shown up for so many seconds.
struct Offer {
    std::string_view key;
    float hesitation = 0;
};

// What a player knows who has no script: which buttons lead on, how a level is played, and what must never happen.
class Game {
public:
    virtual ~Game() = default;

    // Of those that are due, the one is tapped that has waited longest.
    virtual std::span<const Offer> offers() const = 0;

    // False when the screen has no level that takes a move.
    virtual bool makeMove(robot::Robot& robot, const Screen& screen) = 0;
    // Brings a level to the brink of being lost, if there is one.
    virtual void dawdle(robot::Robot& robot, const Screen& screen) = 0;
    virtual bool isFinished(const Screen& screen) = 0;
    virtual bool isLevelWon() const = 0;                           // from its last move on, while its end still plays
    virtual std::vector<std::string> toys() const { return {}; }   // the keys of what answers a long press
    // Called after each frame. Throws a Failure of the robot's when stars or stories don't add up.
    virtual void audit() = 0;
    // What looks wrong now. That may be for a moment, as when one window comes while another goes, but not for long.
    virtual Doubts doubts(const Screen& screen) = 0;
};

// From the first tale to the home's last task. The levels before the first one have given no stars.
std::unique_ptr<Game> wholeGame(int firstLevel, bool skipsFirstChapter);
// Match-3 by itself, which is finished whenever a level has been played to its end.
std::unique_ptr<Game> match3Game();

// The front-most thing with this key that a finger can reach; null when there is none.
const robot::Thing* reachable(const Screen& screen, std::string_view key);
const robot::Thing* shown(const Screen& screen, std::string_view key);   // also behind a window

// Adds a doubt when more than one thing with these keys is shown: each stands for a window.
void doubtOverlaps(const Screen& screen, std::span<const std::string_view> windows, Doubts& doubts);

}   // namespace roaming
