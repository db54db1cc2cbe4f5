#pragma once

#include "game/minigames/scenes/MGNotifyHandler.h"

#include <memory>

namespace minigame {

// Shows one mini-game at a time, in a scene over the map's. It ends by its own script.
class MGScenePlayer {
public:
    // For the next scene, and ours from now on. Null: the usual one.
    void setNotifyHandler(MGNotifyHandler* handler);
    // False when the scene's file can't be read or has no script to begin with: the player is back at the map at once.
    bool play(int sceneId);
    bool isPlaying() const { return _notifyHandler && _notifyHandler->isSceneOpen(); }

private:
    std::shared_ptr<MGNotifyHandler> _notifyHandler;   // with the scene's layer, which may outlast it here
};

}   // namespace minigame
