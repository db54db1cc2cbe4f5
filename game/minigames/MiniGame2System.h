#pragma once

#include "engine/base/RefPtr.h"
#include "engine/base/Single.h"
#include "engine/nodes/Scene.h"
#include "game/minigames/MiniGame2Delegate.h"

#include <memory>

namespace ministory2 {

class HelpGirlR1VorbelStory;
class StoryRound;

// The three stories that a new player goes through before the home map: two with levels inside them, then a room that
// is mended with stars.
//
// Each hands over to the next, and each launch goes on where the last one stood. A story that can't be told, for a
// file or a script is missing, sends the player to the map and is tried again at the next launch.
class MiniGame2System : public engine::Singleton<MiniGame2System> {
public:
    MiniGame2System();
    ~MiniGame2System();

    void setMiniGame2Delegate(MiniGame2Delegate* delegate) { _delegate = delegate; }   // not ours
    MiniGame2Delegate* getMiniGame2Delegate() const { return _delegate; }

    bool isMiniStoryAllFinished() const;
    static void skipStories(size_t from = 0);   // this one and all behind it are over
    void preloadPictures() const;               // in the background, while there is a story to tell
    // The first that isn't over. The scene belongs to the stories from now on. Their end is told once, in a later
    // frame, while this scene is on stage.
    void startEntryMiniStory(engine::Scene* scene);
    // To the map, with nothing marked as over.
    void leaveStories();

    // --- Won levels; lost and left ones aren't told ---
    // Ends the level that a story has asked for. The number counts only when none has.
    void finishStory4Round1(int levelId);
    void finishLevel4Round2(int stars);

    HelpGirlR1VorbelStory* getHgr1StoryCtrlSystem() const;

private:
    friend class StoryRound;
    struct Stories;

    StoryRound* nextStory() const;   // null when all are over
    void handOver();

    MiniGame2Delegate* _delegate = nullptr;
    std::unique_ptr<Stories> _stories;
    engine::WeakPtr<engine::Scene> _scene;   // until the stories are left
};

}   // namespace ministory2
