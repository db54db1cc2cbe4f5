#pragma once

#include "game/zyr_utils/Tarnix/TarnixLayer.h"

enum SCENE_TYPE { kSceneOther, kSceneLevel };

// The gear of a level, and its tray: music, sound, once more, back to the map.
class LySettings : public zyrutils::TarnixLayer {
public:
    static LySettings* Layer();

    void setSceneType(SCENE_TYPE type) { _sceneType = type; }
    void setCanTouch(bool can);   // if not, the tray closes, and so does the pop-up that it has opened
    bool isOpen() const { return _isOpen; }

    void onNodeLoaded(engine::Node* node, zyream::NodeLoader* loader) override;
    void onEnter() override;

private:
    void showOrCloseClick(bool silent = false);
    void showOrCloseLy(bool silent);
    void play(const std::string& timeline);
    void onBackToMap();
    void onRetry();

    SCENE_TYPE _sceneType = kSceneOther;
    bool _isOpen = false, _canTouch = true;
};
