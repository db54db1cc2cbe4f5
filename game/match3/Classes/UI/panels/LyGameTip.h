#pragma once

#include "game/zyr_utils/Tarnix/TarnixLayer.h"

// Tells the first two goals of a level when the loading screen has opened. When it has gone, by a tap or by itself, the
// board comes in.
class LyGameTip : public zyrutils::TarnixLayer {
public:
    static LyGameTip* Layer();

    void onNodeLoaded(engine::Node* node, zyream::NodeLoader* loader) override;
    void onEnter() override;

private:
    void playAndClose(const std::string& timeline, const std::string& key);

    std::string _intro = "in1";
};
