#pragma once

#include "game/base_story/Classes/Module/player/PlotPlayer.h"

#include <deque>
#include <functional>
#include <string>

namespace base_story {

// The queue of stories that were asked for, and the one that plays. BaseStorySystem tells its promises.
class StoryPlayer {
public:
    using Callback = std::function<void()>;

    bool play(const std::string& story, Callback onSuccess, Callback onFail);
    void stop();
    void forceStop();
    bool isPlaying() const { return _plotPlayer; }
    std::vector<std::string> getPlots(PlotPlayer::State state) const;

    static void fakePlay(const std::string& story);

private:
    struct Request {
        std::string story;
        Callback onSuccess, onFail;
    };

    bool playNext();
    void onSuccess();
    void onStopped();
    void leaveStory(bool whole);
    void tellFailure();

    std::deque<Request> _queue;
    Request _current;   // loses its callbacks when one of them runs
    engine::RefPtr<PlotPlayer> _plotPlayer;
    bool _isTellingFailure = false;
};

}   // namespace base_story
