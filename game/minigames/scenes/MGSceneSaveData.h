#pragma once

#include "game/minigames/scenes/MGConfManager.h"

#include <cstdint>

namespace minigame {

// For trying the schedule out: no wait is longer than ten seconds.
inline bool isDebugUnlock = false;

// How far the mini-games have opened: the last one that did, whether it is finished, and when the next one follows.
//
// Nothing runs in the background. A scene whose time has come opens when somebody asks for the remaining seconds.
class MGSceneSaveData {
public:
    static constexpr int64_t kNoWait = -1;

    explicit MGSceneSaveData(const MGConfManager& conf);   // the first launch starts the first scene's wait

    int getLastUnlockSceneId() const;   // kNoScene while the first one waits
    void setLastUnlockSceneId(int id);
    bool isLastUnlockSceneFinished() const;
    bool isWaiting() const;

    // The last scene that opened is finished, and the wait for the next one begins.
    void calNextSceneUnlockTimestamp();
    // 0 in the one call that opens the scene.
    int64_t getUnlockingSceneRemainingSeconds();

private:
    bool hasNextScene() const { return getLastUnlockSceneId() < _conf.getSceneNum() - 1; }
    void open(int id);

    const MGConfManager& _conf;
};

}   // namespace minigame
