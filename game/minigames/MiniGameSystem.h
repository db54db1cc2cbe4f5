#pragma once

#include "game/minigames/MiniGameDelegate.h"

namespace minigame {

// The scripted scenes that open one after another beside the home map.
class MiniGameSystem {
public:
    static MiniGameSystem* getInstance();

    void setMiniGameDelegate(MiniGameDelegate* delegate) { _delegate = delegate; }   // not ours

    void showMiniGameIcon(engine::Node* parent);
    // False when the first scene isn't the one to play.
    bool showMiniGameBoardWithFirstScene(engine::Node* parent);

private:
    MiniGameDelegate* _delegate = nullptr;
};

}   // namespace minigame
