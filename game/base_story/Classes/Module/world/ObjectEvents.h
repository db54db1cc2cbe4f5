#pragma once

#include "game/base_story/Classes/Module/data/PlotConfig.h"
#include "game/base_story/Classes/Module/player/PlotReport.h"

// What stories do to things on the map. An event of theirs is a list of steps, looked up by the thing's state machine.
namespace base_story {

// Sends the steps one after the other and reports the mount point of each; the plot is over with the last at the
// latest. It fails for an unknown event, and at a step that the thing doesn't take.
void execObjectEvent(const ObjectData& data, const PlotReport& report);

// The first step alone, without animation.
void fakeExecObjectEvent(const ObjectData& data);

}   // namespace base_story
