#pragma once

#include "engine/base/Single.h"
#include "game/minigames/scenes/MGLevelSaveData.h"
#include "game/minigames/scenes/MGSceneSaveData.h"

#include <cstdint>
#include <string>

namespace minigame {

// The player's way through the mini-games. Every question first opens a scene whose time has come.
//
// When an update brings more scenes, progress follows the scenes' names to their new places.
class MGDataManager : public engine::Singleton<MGDataManager> {
public:
    enum class State { completed, playable, unlocking, locked };

    MGDataManager();

    // kNoScene when there is none.
    int getPlayableSceneId();
    int getUnlockingSceneId();   // the finished one, while its successor is waited for
    int getLatestSceneId();      // one of these two

    State getSceneState(int id);

    MGSceneSaveData& scenes() { return _sceneSaveData; }
    MGLevelSaveData& levels() { return _levelSaveData; }

private:
    void followConfiguration();

    const MGConfManager& _conf;
    MGSceneSaveData _sceneSaveData;
    MGLevelSaveData _levelSaveData;
};

// 3725 is "01:02:05".
std::string formalizeSeconds(int64_t seconds);

}   // namespace minigame
