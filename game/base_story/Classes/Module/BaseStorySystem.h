#pragma once

#include "engine/base/Single.h"
#include "engine/base/TextMap.h"
#include "engine/files/FileCache.h"
#include "game/base_story/Classes/Module/BaseStoryDelegate.h"
#include "game/base_story/Classes/Module/animations/VorbelDelegates.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace base_story {

class StoryPlayer;

// The one entry to the stories that are told in dialogues, bubbles and moves of the camera.
//
// A story is the file NAME.pb: plots, each of which does one thing and may wait for others. Stories play one at a
// time, in the order in which they were asked for.
class BaseStorySystem : public engine::Singleton<BaseStorySystem> {
public:
    using Callback = std::function<void()>;

    BaseStorySystem();
    ~BaseStorySystem();

    void setBaseStoryDelegate(BaseStoryDelegate* delegate) { _delegate = delegate; }   // null: nobody; not ours
    BaseStoryDelegate* getBaseStoryDelegate() const { return _delegate; }

    // For template animations that want more of the game than the usual delegates give. The first one of a name stays.
    void registerVorbelDelegate(const std::string& name, VorbelDelegate delegate);

    // True when the story has begun in this call. One of the callbacks runs, once, maybe inside the call; none for a
    // story that was stopped before. It fails when its file can't be read, a plot can't be done, or plots wait for
    // what will never come.
    bool playStory(const std::string& story, Callback onSuccess, Callback onFail);
    // No further plot begins; the story is over when those under way are. Inside `onFail` it means that story only.
    void stopStory();
    // The story is over at once, and the next one begins. What its plots have started goes on, and nobody hears of it.
    void forceStopStory();
    bool isPlaying() const;

    // The plots of the story that plays: their ids, ascending.
    std::vector<std::string> getFinishedPlots() const;
    std::vector<std::string> getRunningPlots() const;
    std::vector<std::string> getWaitingPlots() const;

    // Leaves the things on the map as the story would, without showing anything.
    void fakePlayStory(const std::string& story);
    // The things that the story sends events to, one entry for each such plot.
    std::vector<std::string> getObjectList(const std::string& story);

private:
    BaseStoryDelegate* _delegate = nullptr;
    std::unique_ptr<StoryPlayer> _storyPlayer;
    engine::FileCache<engine::TextMap<std::vector<std::string>>> _objectLists;   // by story
};

// For plots, which never begin without a delegate.
inline BaseStoryDelegate& game() {
    return *BaseStorySystem::getInstance()->getBaseStoryDelegate();
}

// False while the game is taken apart; what comes late asks first.
inline bool hasGame() {
    return BaseStorySystem::getInstance()->getBaseStoryDelegate();
}

}   // namespace base_story
