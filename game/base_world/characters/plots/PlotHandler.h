#pragma once

#include "game/base_world/characters/plots/PlotInfo.h"

namespace zyrutils {
class StateMachine;
}

namespace bworld {

// Offers one step to both machines of a person, and tells when both are done with it. A machine that can't take it, or
// that is missing, is done at once.
class PlotHandler {
public:
    PlotHandler(zyrutils::StateMachine* pose, zyrutils::StateMachine* action) : _pose(pose), _action(action) {}

    // The handler needn't live until then.
    void doPlot(const stPotInfo& step, const std::function<void()>& done) const;

private:
    zyrutils::StateMachine *_pose, *_action;
};

}   // namespace bworld
