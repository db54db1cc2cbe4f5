#pragma once

#include "game/minigames/MiniGame2Delegate.h"
#include "game/zyr_utils/Tarnix/SceneSounds.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>

namespace ministory2 {

// One of the entry stories. Its scene file tells it: the scripts ask for sounds and levels, hear when a level is won,
// and say when the story is over.
//
// A level lies over the story for a while after its win. Timers and level starts therefore belong to the story's layer,
// where they wait until it is on stage again. A story ends once for each entry.
class StoryRound {
public:
    virtual ~StoryRound() = default;

    virtual bool isStoryOver() const = 0;

    // False when the scene file can't be read, or has no scripts.
    virtual bool enter(engine::Node* parent);
    // Deaf and silent from now on. What it shows stays until its parent lets it go.
    virtual void close();
    // As if it had never been entered: what it shows goes, too, and nothing is marked as over.
    void endStoryNodeDelData();

    virtual void markOver() = 0;   // it isn't told again
    void setStoryDidExitCallBack(std::function<void()> callback) { _exitCallback = std::move(callback); }

    // The scripts that tell the story; null while it isn't being told.
    void setVorbelZyrManager(zyream::VorbelZyrManager* scripts);
    zyream::VorbelZyrManager* getVorbelZyrManager() const { return _layer ? _layer->getVorbelZyrManager() : nullptr; }

    // From the wish for a level until its win, however often it is lost in between.
    bool waitsForLevel() const { return _levelManager; }
    int getWantedLevel() const { return _wantedLevel; }

protected:
    using Notification = zyrutils::VorbelNotifyData;
    using Flags = std::map<std::string, bool>;
    using Texts = std::map<std::string, std::string>;

    struct Plan {
        const char* sceneFile;
        const char* startTimer;
        const char* endTimer;
        float endDelay;   // seconds
    };
    explicit StoryRound(const Plan& plan) : _plan(plan) {}

    virtual void start() = 0;   // from where the player stands
    virtual void hear(const Notification& data) = 0;

    // A function of the scripts. Without one that the story needs to go on, the player is let out to the map.
    void show(const std::string& function, const Flags& flags = {}, const Texts& texts = {});
    void goOn(const std::string& function, const Texts& texts = {});
    void showIn(float seconds, const char* timer, const char* function);

    void startLevel(const Notification& wish, int levelId, std::string_view icon);
    void goOnAfterLevel(const std::string& function, const Texts& texts = {});   // in the file that has asked for it

    void endSoon();
    void end();   // and hands over to the next story

private:
    void openLevel(const StoryCfg& level);
    void giveUp(const std::string& missingFunction);

    Plan _plan;
    engine::WeakPtr<zyrutils::ZUVorbelLayer> _layer;   // null while the story isn't being told
    engine::RefPtr<zyream::VorbelZyrManager> _levelManager;
    int _wantedLevel = 0;
    std::function<void()> _exitCallback;
    zyrutils::SceneSounds _sounds{zyrutils::SceneSounds::StopBy::wholeText};
};

}   // namespace ministory2
