#pragma once

#include "game/match3/Classes/effects/EfxCandyDie.h"
#include "game/match3/Classes/pieces/Shows.h"

// An effect that runs outwards from its cell, twelve cells a second, until each arm has left the board.
// It carries honey along, and pushes the pieces aside that it passes.
class EfxSweep : public EfxCandyDie {
public:
    void onExit() override;

protected:
    struct Shape {
        bool horizontal = false, vertical = false;
        int beside = 0;             // cells on either side of each arm that it hits, too
        bool pushesAtOnce = true;   // else a moment after the hit
    };
    static constexpr float kDustDelay = 1 / 15.f;

    void startSweep(const Shape& shape);   // lets go of its cells at the end
    shows::Scene* showLine(CANDY_TYPE stripes, CANDY_COLOR color);
    void raiseDust(shows::Scene* line, CANDY_COLOR color, float runsAfter);   // at both ends, soon after they set off
    // Where dust has been hung: it goes before the scenes return to the pool.
    engine::Node* dustHolder(shows::Scene* scene, int number);
    void clearScenes();

private:
    void step();
    void sweepAcross(LogicPos middle, LogicPos forward);
    void pushAside(LogicPos middle, LogicPos across);

    Shape _shape;
    int _reach = 0;
    engine::RefVector<engine::Node> _dustHolders;
};
