/*
 * Hands the calls for playing, stopping and plot lists to one `StoryPlayer`, which holds the state
 * of the run. Vorbel delegates go to the `ModuleController` instead, where template animations
 * look them up. Faking a story uses no player object, and the object lists are read straight from
 * the story file and kept by story.
 */
#include "game/base_story/Classes/Module/BaseStorySystem.h"

#include "game/base_story/Classes/Module/ModuleController.h"
#include "game/base_story/Classes/Module/data/StoryFile.h"
#include "game/base_story/Classes/Module/player/StoryPlayer.h"

namespace base_story {

BaseStorySystem::BaseStorySystem() : _storyPlayer(std::make_unique<StoryPlayer>()) {}
// Defined here because the header only declares `StoryPlayer`, and `unique_ptr` needs the whole
// type to delete it.
BaseStorySystem::~BaseStorySystem() = default;

void BaseStorySystem::registerVorbelDelegate(const std::string& name, VorbelDelegate delegate) {
    ModuleController::getInstance()->vorbelDelegates.add(name, std::move(delegate));
}

bool BaseStorySystem::playStory(const std::string& story, Callback onSuccess, Callback onFail) {
    return _storyPlayer->play(story, std::move(onSuccess), std::move(onFail));
}

void BaseStorySystem::stopStory() {
    _storyPlayer->stop();
}

void BaseStorySystem::forceStopStory() {
    _storyPlayer->forceStop();
}

bool BaseStorySystem::isPlaying() const {
    return _storyPlayer->isPlaying();
}

std::vector<std::string> BaseStorySystem::getFinishedPlots() const {
    return _storyPlayer->getPlots(PlotPlayer::State::finished);
}

std::vector<std::string> BaseStorySystem::getRunningPlots() const {
    return _storyPlayer->getPlots(PlotPlayer::State::running);
}

std::vector<std::string> BaseStorySystem::getWaitingPlots() const {
    return _storyPlayer->getPlots(PlotPlayer::State::waiting);
}

void BaseStorySystem::fakePlayStory(const std::string& story) {
    StoryPlayer::fakePlay(story);
}

std::vector<std::string> BaseStorySystem::getObjectList(const std::string& story) {
    if (const auto known = _objectLists->find(story); known != _objectLists->end()) return known->second;
    const auto plots = readStory(story);
    if (!plots) return {};   // not kept: the file may come with a download

    // The entry is made after a successful reading, so a story without objects is remembered as an
    // empty list. Plots with other data than `ObjectData` add nothing.
    std::vector<std::string>& objects = (*_objectLists)[story];
    for (const PlotConfig& plot : *plots)
        if (const auto* data = std::get_if<ObjectData>(&plot.customData)) objects.push_back(data->objectName);
    return objects;
}

}   // namespace base_story
