#pragma once

#include <string>

namespace match3 {

enum kM3GameEndType { kM3GameWon = 0, kM3GameLost = 1, kM3GameQuit = 2 };

// What the match-3 game wants of the game around it.
class Match3GameDelegate {
public:
    virtual void m3GameOnStart() = 0;
    virtual void m3GameOnResurge() = 0;                         // never called
    virtual void m3GameOnEnd(const kM3GameEndType& type) = 0;   // never called
    virtual void m3GameOnExit() = 0;
    virtual int getPropNum(const std::string& name) = 0;   // "星星" are the stars
    virtual void addPropNum(const std::string& name, const int& delta) = 0;
    virtual int getMaxLevel() = 0;
    virtual void setMaxLevel(const int& level) = 0;
    virtual int getInitMoveLimitChangedCnt() = 0;   // moves more than a level says, below 0 fewer
    virtual ~Match3GameDelegate() = default;
};

}   // namespace match3
