#include "game/base_story/Classes/Module/player/StoryPlayer.h"

#include "engine/base/Log.h"
#include "engine/events/Events.h"
#include "game/base_story/Classes/Module/BaseStorySystem.h"
#include "game/base_story/Classes/Module/ModuleController.h"
#include "game/base_story/Classes/Module/StoryMessages.h"
#include "game/base_story/Classes/Module/data/StoryFile.h"

#include <utility>

using namespace engine;

namespace base_story {

namespace {

RefPtr<PlotPlayer> createStory(const std::string& story) {
    auto plots = readStory(story);
    if (!plots) {
        log("Story %s: its file is missing or damaged", story.c_str());
        return nullptr;
    }
    return RefPtr<PlotPlayer>::adopt(new PlotPlayer(story, std::move(*plots)));
}

}   // namespace

bool StoryPlayer::play(const std::string& story, Callback onSuccess, Callback onFail) {
    const bool isNext = _queue.empty();
    _queue.push_back({story, std::move(onSuccess), std::move(onFail)});
    return playNext() && isNext;
}

void StoryPlayer::stop() {
    if (!_plotPlayer) return;
    _current = {};
    _plotPlayer->stop();
}

void StoryPlayer::forceStop() {
    if (!_plotPlayer) return;
    _current = {};
    _plotPlayer->abandon();
    onStopped();
}

std::vector<std::string> StoryPlayer::getPlots(PlotPlayer::State state) const {
    return _plotPlayer ? _plotPlayer->getPlots(state) : std::vector<std::string>();
}

void StoryPlayer::fakePlay(const std::string& story) {
    if (!hasGame()) return;
    if (const RefPtr<PlotPlayer> plotPlayer = createStory(story)) plotPlayer->fakePlay();
}

bool StoryPlayer::playNext() {
    if (_plotPlayer || _isTellingFailure || _queue.empty()) return false;
    _current = std::move(_queue.front());
    _queue.pop_front();
    _plotPlayer = createStory(_current.story);
    if (!_plotPlayer) {
        tellFailure();
        return false;
    }
    const RefPtr<PlotPlayer> held = _plotPlayer;   // it may be stopped before this returns
    held->play({
        .onSuccess = [this] { onSuccess(); },
        .onFail = [this] { tellFailure(); },
        .onStopped = [this] { onStopped(); },
    });
    return true;
}

void StoryPlayer::onSuccess() {
    const Request request = std::exchange(_current, {});
    leaveStory(true);
    if (request.onSuccess) request.onSuccess();
    playNext();
}

void StoryPlayer::onStopped() {
    leaveStory(false);
    playNext();
}

// The story counts as playing until its people are free, so that none of the next one's loses its part.
void StoryPlayer::leaveStory(bool whole) {
    ModuleController& crew = *ModuleController::getInstance();
    if (whole)
        crew.storySpeed.keep();
    else
        crew.storySpeed.takeBack();
    crew.characterManager.endPlotSegments();
    events().send(message::kLeft);
    if (hasGame()) game().onStoryLeft(whole);
    _plotPlayer = nullptr;
}

// Meanwhile no other story begins: a stop from the callback can't hit it.
void StoryPlayer::tellFailure() {
    const Request request = std::exchange(_current, {});
    if (request.onFail) {
        _isTellingFailure = true;
        request.onFail();
        _isTellingFailure = false;
    }
    playNext();
}

}   // namespace base_story
