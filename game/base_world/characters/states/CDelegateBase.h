#pragma once

#include "game/base_world/characters/Character.h"
#include "game/base_world/characters/Ctl4ChaAnimation.h"
#include "game/zyr_utils/machines/StateDelegate.h"

namespace bworld {

// What all states of a person's machines share: the parameters of the event that leaves one are kept for the next,
// apart for the poses and the actions. A step of a story is done when its state's idle phase is.
class CDelegateBase : public zyrutils::StateDelegate {
public:
    using State = zyrutils::State;
    using Actions = std::vector<zyrutils::_StateActInfo>;
    using Callback = zyrutils::Callback;

    void beforeSwitch(State* state, const Actions& actions, zyrutils::_StateActInfo event, Callback done) override;

protected:
    virtual bool isPoseDelegate() const { return false; }

    Character& character() { return *static_cast<Character*>(getUserObject()); }
    Ctl4ChaAnimation& figure() { return *character().getCtl4Animation(); }
    const PlotParams& params();   // of the event that led here

    // For the figure's callbacks: ends the phase then, if the machine is still there.
    AnimCallback thenGoOn(State* state, const Actions& actions, Callback done);
};

// The state that the pose machine starts in, and the base of all other poses.
class CDelegate4Init : public CDelegateBase {
protected:
    bool isPoseDelegate() const override { return true; }
};

}   // namespace bworld
