#pragma once

#include "game/zyr_utils/Tarnix/TarnixLayer.h"

// A panel from which a level is started: its number, a play button and a close button. From the seventh level on it has
// a gift, and a hand points at the play button once that is open. The first gift must be opened before anybody can
// play.
class EggPanel : public zyrutils::TarnixLayer {
public:
    void showShouZhi();

    void onNodeLoaded(engine::Node* node, zyream::NodeLoader* loader) override;

protected:
    void playIntro(bool atOnce);

    virtual void onCloseClick() = 0;
    virtual void onPlayClick() = 0;   // not while a loading screen is up
};
