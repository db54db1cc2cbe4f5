#pragma once

#include "engine/base/Single.h"
#include "game/minigames/MiniGameDelegate.h"

#include <memory>
#include <string>
#include <vector>

namespace minigame {

class MGScenePlayer;

// The mini-games: small scripted stories with levels in them, which open one after another as time passes. An icon on
// the home map leads to a board of all of them, and from there into the one that can be played.
class MiniGameSystem : public engine::Singleton<MiniGameSystem> {
public:
    MiniGameSystem();
    ~MiniGameSystem();

    // Not ours. Before anything is shown.
    void setMiniGameDelegate(MiniGameDelegate* delegate) { _delegate = delegate; }
    MiniGameDelegate* getMiniGameDelegate() const { return _delegate; }

    void showMiniGameIcon(engine::Node* parent);
    // False when the first scene isn't the one to play.
    bool showMiniGameBoardWithFirstScene(engine::Node* parent);
    bool isBoardOpen() const;   // either of them; also under the mini-game that was entered from it
    // Over the map. False when there is none to play, or one is being played.
    bool enterMiniGameScene();

private:
    void _unloadUIRes();

    MiniGameDelegate* _delegate = nullptr;
    std::unique_ptr<MGScenePlayer> _scenePlayer;
};

// The pictures that the screens of the latest scene use.
std::vector<std::string> getMiniGameUIRes();

}   // namespace minigame
