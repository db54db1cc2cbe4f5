#pragma once

#include "engine/nodes/Node.h"

// Turns candies into the specials that the player has brought along, see M3GVar::_boostCandyFreeArray.
// It does so as soon as it is on stage, starts the board, whether it found a candy for each or not, and leaves.
class IG_BoostCandyEfx : public engine::Node {
public:
    static IG_BoostCandyEfx* create();
    void onEnter() override;
};
