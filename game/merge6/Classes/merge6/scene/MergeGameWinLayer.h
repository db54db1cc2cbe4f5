#pragma once

#include "game/zyr_utils/Tarnix/TarnixBtn.h"
#include "game/zyr_utils/Tarnix/TarnixLayer.h"

#include <string>

// The panel after a won level: the player's stars, the new one, and the way back to the map. On "continue" the star
// flies to the others and the level's scene closes.
class MergeGameWinLayer : public zyrutils::TarnixLayer {
public:
    // Null when its scene file is missing.
    static MergeGameWinLayer* Layer();

    // Before it comes on stage: the player has just been given so many, and the counter doesn't show them yet.
    void initGameWin(int stars);
    void playAnimIn();
    void onContinue(zyrutils::TarnixBtn* button, int tag);

    bool onAssignZYRCustomProperty(engine::Ref*, const std::string&, const engine::Value&) override { return true; }
    void onNodeLoaded(engine::Node* node, zyream::NodeLoader* loader) override;
    void onEnter() override;

private:
    int _starCount = 0;
    bool _hasContinued = false;
};

using MergeGameWinLayerLoader = zyream::LoaderFor<MergeGameWinLayer, zyream::LayerLoader>;
