#pragma once

#include "game/base_world/characters/states/CDelegateBase.h"

// The poses in which a person stays where they are. Each turns them to the event's side, if it names one.
namespace bworld {

// Done at once.
class CDelegate4Standing : public CDelegate4Init {
public:
    void entry(State* state, const Actions& actions, Callback done) override;
};

// Done when they begin to sit down. Who leaves it gets up.
class CDelegate4Sitting : public CDelegate4Init {
public:
    void entry(State* state, const Actions& actions, Callback done) override;
    void exit(State* state, const Actions& actions, Callback done) override;
};

// They stand idle on the event's cell, without a way there. Done when they are seen.
class CDelegate4Flash : public CDelegate4Init {
public:
    void entry(State* state, const Actions& actions, Callback done) override;
};

}   // namespace bworld
