#pragma once

#include "game/base_story/Classes/Module/data/PlotConfig.h"

#include <functional>
#include <memory>
#include <string_view>

namespace base_story {

class PlotPlayer;

// How those who do a plot's work tell the story of it. It may be copied freely, and used after the story's end.
//
// No plot waits for the dead: when the last copy goes without an end having been told (an action was halted, a window
// destroyed, a callback forgotten), the plot ends in the next frame.
class PlotReport {
public:
    PlotReport() = default;   // for a plot that nobody waits for
    PlotReport(PlotPlayer* player, size_t plot);

    void reached(std::string_view mountPoint) const;
    void ended() const { reached(kPlotEnd); }
    void failed() const;

    // `ended` as a callback.
    std::function<void()> onEnd() const {
        return [*this] { ended(); };
    }

private:
    struct Line;
    std::shared_ptr<Line> _line;
};

}   // namespace base_story
