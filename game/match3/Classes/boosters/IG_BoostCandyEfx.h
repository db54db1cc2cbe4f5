#pragma once

#include "engine/nodes/Node.h"

// Turns candies into the specials that the player has brought along, see M3GVar::_boostCandyFreeArray.
// It does so as soon as it is on stage, starts the board, whether it found a candy for each or not, and leaves.
// Where the level's first pieces drop in, it waits for them.
class IG_BoostCandyEfx : public engine::Node {
public:
    static IG_BoostCandyEfx* create();
    void onEnter() override;
    void update(float seconds) override;

private:
    void useBoosts();
};
