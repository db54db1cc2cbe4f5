#pragma once

#include "game/minigames/MiniGame2Delegate.h"

namespace engine {
class Scene;
}

namespace ministory2 {

// The three stories that a new player goes through before the home map.
class MiniGame2System {
public:
    static MiniGame2System* getInstance();

    void setMiniGame2Delegate(MiniGame2Delegate* delegate) { _delegate = delegate; }   // not ours

    bool isMiniStoryAllFinished();
    void startEntryMiniStory(engine::Scene* scene);   // the first that isn't over

    void finishStory4Round1(int levelId);
    void finishLevel4Round2(int stars);

private:
    MiniGame2Delegate* _delegate = nullptr;
};

}   // namespace ministory2
