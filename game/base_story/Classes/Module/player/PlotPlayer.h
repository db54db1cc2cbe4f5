#pragma once

#include "engine/base/RefPtr.h"
#include "game/base_story/Classes/Module/data/PlotConfig.h"

#include <functional>
#include <string>
#include <vector>

namespace base_story {

// Plays one story: starts each plot when those in front of it have come far enough.
//
// A front plot has come far enough when it has reached the mount point that is awaited of it, or is over. Plots whose
// turn comes together start in the order of their ids. One that is over inside its own start frees others at once,
// before the rest of those.
class PlotPlayer : public engine::Ref {
public:
    // After `onSuccess` or `onStopped` nothing more is told.
    struct Callbacks {
        std::function<void()> onSuccess;
        std::function<void()> onFail;   // for each plot that fails, and when those that wait can never start
        std::function<void()> onStopped;
    };

    // The plots are in the order of their ids.
    PlotPlayer(std::string story, std::vector<PlotConfig> plots);

    void play(Callbacks callbacks);
    // Starts nothing more, and is stopped once nothing runs. A plot that waits out its delay runs already.
    void stop();
    // Nothing begins or is told any more. What its plots have started goes on.
    void abandon();
    // Goes through the plots in their order inside the call, and leaves only their lasting effects.
    void fakePlay();

    enum class State { waiting, running, finished };
    std::vector<std::string> getPlots(State state) const;   // their ids, ascending

private:
    friend class PlotReport;

    struct Plot {
        PlotConfig config;
        std::vector<const Plot*> fronts;   // as in the configuration; null for one that the story lacks
        std::vector<std::string> reachedMountPoints;
        State state = State::waiting;
    };

    void advance();
    bool isAllowed(const Plot& plot) const;
    std::vector<size_t> takeAllowed();
    void startInTime(size_t index);
    void start(size_t index);
    void finish(size_t index);
    void fail();
    void end(const std::function<void()>& callback);

    void onReached(size_t index, std::string_view mountPoint);
    void onFailed(size_t index);
    void onAbandoned(size_t index);

    std::string _story;
    std::vector<Plot> _plots;
    size_t _waiting = 0, _running = 0;
    bool _isStopping = false, _isOver = false;
    Callbacks _callbacks;
};

}   // namespace base_story
