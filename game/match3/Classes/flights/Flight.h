#pragma once

#include "engine/actions/Action.h"
#include "engine/nodes/Node.h"
#include "game/match3/Classes/M3Types.h"

class GameCandy;
class TileObj;

// What is collected, and where it is to go. Points are in the layer of the flights.
struct Trip {
    WIN_CANDY goal = kNoGoal;
    GameCandy* piece = nullptr;   // one of the two, or none
    TileObj* object = nullptr;
    CANDY_TYPE type = kCandyNone;   // the piece's
    CANDY_COLOR color = kNoColor;
    LogicPos cell;
    engine::Vec2 from, to;
    int earlier = 0;   // flights to this goal that are under way, of those that queue
};

// How it gets there. The carrier is in the layer of the flights, runs `way`, is counted, runs `afterwards` and leaves.
struct Flight {
    engine::RefPtr<engine::Node> carrier;
    engine::RefPtr<engine::FiniteAction> way, afterwards;
    bool queues = false;
    float wait = 0;      // before it sets out, and joins the queue
    float spacing = 0;   // and then so much longer for each one ahead of it
};

// Each goal has its own, with a piece or an object; without, all fly plainly. This starts what is seen and heard at the
// beginning.
Flight planFlight(const Trip& trip);
