#pragma once

#include "game/zyr_utils/Tarnix/TarnixLayer.h"

// The panel after a won level: its score, and the star, which flies into the player's counter on the way back to the
// map. The star itself has been theirs since the last goal was reached.
class LyGameWin : public zyrutils::TarnixLayer {
public:
    static LyGameWin* Layer();

    void initGameWin(int stars);   // a win is worth one, whatever its score
    void playAnimIn();
    void submitScore();    // the level's end has done so
    int maxStar() const;   // of this level
    void onClose();        // to the map, without the star's flight

    void onNodeLoaded(engine::Node* node, zyream::NodeLoader* loader) override;
    void onEnter() override;

private:
    void onContinue();

    bool _leaving = false;
};
