#pragma once

#include "game/base_world/characters/states/CDelegateBase.h"

// The states of a person's upper body.
namespace bworld {

// Has a machine with one state for each action inside, and tells it which one the event names.
class CDelegate4UpperOnetime : public CDelegateBase {
public:
    void entry(State* state, const Actions& actions, Callback done) override;
};
using CDelegate4UpperLoop = CDelegate4UpperOnetime;   // only their inner machines differ

// Plays the action that is named like its state. Done when that has ended, or something has taken its place.
class CDelegate4UpperPart : public CDelegateBase {
public:
    void idle(State* state, const Actions& actions, Callback done) override;
};

}   // namespace bworld
