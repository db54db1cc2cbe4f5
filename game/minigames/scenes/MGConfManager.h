#pragma once

#include "engine/base/Single.h"

#include <string>
#include <vector>

namespace minigame {

inline constexpr int kNoScene = -1;

// A mini-game as its makers describe it.
struct MGScene {
    std::string name;
    std::string icon;                                   // on the map
    std::string completedImg, lockedImg, playableImg;   // on the board
    std::vector<std::string> uiResInGame;
    std::string fileName, notifyHandlerName;
    // It opens at the next `hour` o'clock, or else so many hours after the one before it is finished.
    bool isClock = false;
    int hour = 0;
};

// Which mini-games there are, read once from "minigame_scene_order.json" and "minigame_scene_content.json". A scene's
// id is its place in the order, from 0. One that lacks its pictures or its file is left out, with a line in the log.
class MGConfManager : public engine::Singleton<MGConfManager> {
public:
    MGConfManager();

    int getSceneNum() const { return int(_scenes.size()); }
    const MGScene& getScene(int id) const;   // an empty one for an id that doesn't exist

private:
    std::vector<MGScene> _scenes;
};

}   // namespace minigame
