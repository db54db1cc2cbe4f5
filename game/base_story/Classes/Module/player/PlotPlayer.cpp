#include "game/base_story/Classes/Module/player/PlotPlayer.h"

#include "engine/base/Log.h"
#include "engine/events/Events.h"
#include "engine/schedule/Scheduler.h"
#include "game/base_story/Classes/Module/BaseStorySystem.h"
#include "game/base_story/Classes/Module/StoryMessages.h"
#include "game/base_story/Classes/Module/player/Plots.h"

#include <algorithm>

using namespace engine;

namespace base_story {

PlotPlayer::PlotPlayer(std::string story, std::vector<PlotConfig> plots) :
    _story(std::move(story)), _waiting(plots.size()) {
    _plots.reserve(plots.size());
    for (PlotConfig& config : plots) _plots.push_back({std::move(config)});

    const auto idOf = [](const Plot& plot) -> const std::string& { return plot.config.plotId; };
    for (Plot& plot : _plots) {
        for (const PlotConfig::Front& front : plot.config.frontPlots) {
            const auto found = std::ranges::lower_bound(_plots, front.plotId, {}, idOf);
            plot.fronts.push_back(found != _plots.end() && idOf(*found) == front.plotId ? &*found : nullptr);
        }
    }
}

void PlotPlayer::play(Callbacks callbacks) {
    _callbacks = std::move(callbacks);
    events().send(message::kEntered);
    advance();
}

void PlotPlayer::stop() {
    _isStopping = true;
    advance();
}

void PlotPlayer::abandon() {
    _isOver = true;
    scheduler().cancelAll(this);
}

void PlotPlayer::fakePlay() {
    for (const size_t index : takeAllowed()) {
        fakeExecPlot(_plots[index].config);
        finish(index);
        fakePlay();
    }
}

std::vector<std::string> PlotPlayer::getPlots(State state) const {
    std::vector<std::string> ids;
    for (const Plot& plot : _plots)
        if (plot.state == state) ids.push_back(plot.config.plotId);
    return ids;
}

// --- Whose turn it is ---

void PlotPlayer::advance() {
    if (_isOver) return;
    const RefPtr<PlotPlayer> held(this);
    if (_isStopping) {
        if (_running == 0) end(_callbacks.onStopped);
        return;
    }
    const std::vector<size_t> allowed = takeAllowed();
    if (_running > 0) {
        for (const size_t index : allowed) startInTime(index);
    } else if (_waiting == 0) {
        end(_callbacks.onSuccess);
    } else {
        const Plot& stuck = *std::ranges::find(_plots, State::waiting, &Plot::state);
        log("Story %s: plot \"%s\" waits for what never comes", _story.c_str(), stuck.config.plotId.c_str());
        fail();
    }
}

bool PlotPlayer::isAllowed(const Plot& plot) const {
    size_t ready = 0;
    for (size_t i = 0; i < plot.fronts.size(); ++i) {
        const Plot* front = plot.fronts[i];
        if (!front || front->state == State::waiting) continue;
        const std::string& awaited = plot.config.frontPlots[i].mountPoint;
        if (front->state == State::finished || std::ranges::count(front->reachedMountPoints, awaited) > 0) ++ready;
    }
    return plot.config.execMode == PlotExecMode::maxTime ? ready == plot.fronts.size() : ready > 0;
}

// All of them run before the first one starts, so that the story can't seem to be over in between.
std::vector<size_t> PlotPlayer::takeAllowed() {
    std::vector<size_t> allowed;
    for (size_t index = 0; index < _plots.size(); ++index) {
        Plot& plot = _plots[index];
        if (plot.state != State::waiting || !isAllowed(plot)) continue;
        plot.state = State::running;
        allowed.push_back(index);
    }
    _waiting -= allowed.size();
    _running += allowed.size();
    return allowed;
}

// --- The life of a plot ---

void PlotPlayer::startInTime(size_t index) {
    if (_isOver) return;   // since those before it in this turn have begun
    const PlotConfig& config = _plots[index].config;
    if (config.delay > 0)
        scheduler().once(this, config.plotId, config.delay, [this, index](float) { start(index); });
    else
        start(index);
}

void PlotPlayer::start(size_t index) {
    if (!hasGame()) return onFailed(index);
    const RefPtr<PlotPlayer> held(this);
    const PlotConfig& config = _plots[index].config;
    execPlot(config, config.waitFinish ? PlotReport(this, index) : PlotReport());
    if (!config.waitFinish) onReached(index, kPlotEnd);
}

void PlotPlayer::finish(size_t index) {
    _plots[index].state = State::finished;
    --_running;
}

void PlotPlayer::onReached(size_t index, std::string_view mountPoint) {
    Plot& plot = _plots[index];
    if (plot.state != State::running) return;
    if (mountPoint == kPlotEnd)
        finish(index);
    else
        plot.reachedMountPoints.emplace_back(mountPoint);
    advance();
}

// A thing may refuse a step behind the one that has ended its plot: the story has failed all the same.
void PlotPlayer::onFailed(size_t index) {
    if (_isOver) return;
    log("Story %s: plot \"%s\" can't be done", _story.c_str(), _plots[index].config.plotId.c_str());
    if (_plots[index].state == State::running) finish(index);
    fail();
}

// Comes from a destructor, maybe while a whole map is taken apart: no time to start other plots.
void PlotPlayer::onAbandoned(size_t index) {
    if (_plots[index].state != State::running) return;
    scheduler().once(this, _plots[index].config.plotId, 0, [this, index](float) { onReached(index, kPlotEnd); });
}

// --- The story's end ---

// What still runs may carry the story on. Without any, it would block the next one for good.
void PlotPlayer::fail() {
    const RefPtr<PlotPlayer> held(this);
    if (_callbacks.onFail) _callbacks.onFail();
    if (_running == 0) stop();
}

void PlotPlayer::end(const std::function<void()>& callback) {
    _isOver = true;
    if (callback) callback();
}

}   // namespace base_story
