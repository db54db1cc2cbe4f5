#pragma once

#include "game/match3/Classes/M3Types.h"
#include "game/zyr_utils/Tarnix/TarnixLayer.h"

// Offers five more moves for a video, as long as its timeline runs. Only the first answer counts, whoever gives it: the
// player, the clock or the video.
class lyGameContinue : public zyrutils::TarnixLayer {
public:
    static lyGameContinue* Layer();

    void setLoseType(LOSE_TYPE why) { _loseType = why; }

    void onNodeLoaded(engine::Node* node, zyream::NodeLoader* loader) override;
    void onEnter() override;

private:
    void onRetry();
    void decide(bool goOn);

    LOSE_TYPE _loseType = kOutOfMoves;
};
