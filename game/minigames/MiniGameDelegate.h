#pragma once

#include <functional>
#include <string>

namespace engine {
class Node;
}

namespace minigame {

class MGNotifyHandler;

// What the mini-games want of the game around them: levels, quiet, and the player's goods.
class MiniGameDelegate {
public:
    virtual ~MiniGameDelegate() = default;

    virtual MGNotifyHandler* getHandler(const std::string& name) = 0;   // the caller's own; null: the usual one
    // `won` runs once, when the level is won. A lost or left level is silent.
    virtual void playMiniGameLevel(int sceneId, std::string sceneName, int level, engine::Node* parent,
                                   const std::function<void()>& won) = 0;
    virtual void exitMiniGameScene(int sceneId, int startLevel, bool finished) = 0;
    virtual void enterMiniGameScene(int sceneId) = 0;
    virtual void setMusicEnabled(bool enabled) = 0;
    virtual void setSoundEnabled(bool enabled) = 0;
    virtual void changePropNum(const std::string& name, int delta) = 0;
    virtual engine::Node* getMultiScenesBoardParentNode() = 0;   // null: the list can't open now
    virtual void boardLayerOnClosed() = 0;
};

}   // namespace minigame
