/*
 * Joins the answers of two machines into one call by a shared count that starts at 2; a missing
 * machine takes its share off at once, so the other's answer brings it to 0.
 */
#include "game/base_world/characters/plots/PlotHandler.h"

#include "game/zyr_utils/machines/StateMachine.h"

#include <memory>

namespace bworld {

void PlotHandler::doPlot(const stPotInfo& step, const std::function<void()>& done) const {
    const auto report = [missing = std::make_shared<int>(2), done] {
        if (--*missing == 0) done();
    };
    for (zyrutils::StateMachine* machine : {_pose, _action}) {
        if (machine)
            machine->handleEvent(step.name, step.params, report);
        else
            report();
    }
}

}   // namespace bworld
