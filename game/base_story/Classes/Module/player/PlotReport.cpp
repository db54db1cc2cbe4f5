#include "game/base_story/Classes/Module/player/PlotReport.h"

#include "game/base_story/Classes/Module/player/PlotPlayer.h"

namespace base_story {

struct PlotReport::Line {
    engine::WeakPtr<PlotPlayer> player;
    size_t plot = 0;

    ~Line() {
        if (player) player->onAbandoned(plot);
    }
};

PlotReport::PlotReport(PlotPlayer* player, size_t plot) : _line(std::make_shared<Line>()) {
    _line->player = player;
    _line->plot = plot;
}

void PlotReport::reached(std::string_view mountPoint) const {
    if (_line && _line->player) _line->player->onReached(_line->plot, mountPoint);
}

void PlotReport::failed() const {
    if (_line && _line->player) _line->player->onFailed(_line->plot);
}

}   // namespace base_story
