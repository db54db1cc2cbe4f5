#pragma once

#include "game/base_story/Classes/Module/data/PlotConfig.h"
#include "game/base_story/Classes/Module/player/PlotReport.h"

// What each type of plot does.
namespace base_story {

// Begins the plot's work. A plot that finds another of its kind in the way is over at once, which is no failure.
void execPlot(const PlotConfig& config, const PlotReport& report);

// Only what would be left of it afterwards, inside the call.
void fakeExecPlot(const PlotConfig& config);

}   // namespace base_story
