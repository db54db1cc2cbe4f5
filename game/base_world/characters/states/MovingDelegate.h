#pragma once

#include "game/base_world/characters/MoveConfig.h"
#include "game/base_world/characters/states/CDelegateBase.h"

namespace bworld {

// A person walks, runs or flies to the event's cell, and there turns to its side. Done when they have arrived, at once
// when no way leads there, and when they have been stopped for the next state.
class CDelegate4Moving : public CDelegate4Init {
public:
    explicit CDelegate4Moving(MoveConfig::MOVE_TYPE type) : _type(type) {}

    void entry(State* state, const Actions& actions, Callback done) override;
    void idle(State* state, const Actions& actions, Callback done) override;
    void exit(State* state, const Actions& actions, Callback done) override;

private:
    bool setOut(engine::Vec2 target, const std::function<void(const std::string&)>& onArrived);
    void endIdle(State* state, const Actions& actions);

    MoveConfig::MOVE_TYPE _type;
    std::string _orientation;
    bool _ignoreCharacter = false, _supportOblique = false, _flashToEnd = false;
    Callback _idleDone;   // while they are on the way
};

}   // namespace bworld
