#pragma once

#include "game/match3/Classes/UI/panels/EggPanel.h"

// The panel after a lost level: once more, or back to the map.
class LyGameLose : public EggPanel {
public:
    static LyGameLose* Layer();

    void onNodeLoaded(engine::Node* node, zyream::NodeLoader* loader) override;
    void onEnter() override;

private:
    void onCloseClick() override;
    void onPlayClick() override;
};
