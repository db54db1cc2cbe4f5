#pragma once

#include "game/zyr_utils/Tarnix/TarnixLayer.h"

// The panel after a won level: its score, and the star, which flies into the player's counter on the way back to the
// map. The star itself has been theirs since the last goal was reached.
class LyGameWin : public zyrutils::TarnixLayer {
public:
    static LyGameWin* Layer();

    void initGameWin(int stars);   // a win is worth one, whatever its score
    void playAnimIn();

    void onNodeLoaded(engine::Node* node, zyream::NodeLoader* loader) override;
    void onEnter() override;

private:
    void submitScore();
    void onContinue();

    bool _leaving = false;
};
