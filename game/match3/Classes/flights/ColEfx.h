#pragma once

#include "engine/nodes/Node.h"
#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/pieces/Ticket.h"

class GameCandy;
class TileObj;
struct Flight;
struct Trip;

// Something collected on its way to the goal bar. The goal's cell counts it when it arrives; the win waits for that.
class ColEfx : public engine::Node {
public:
    static int getEfxCount();   // under way, of those that began since the last reset; never below 0
    static void resetEfxCount();

    // One of the three, once.
    void startFlyAnim(GameCandy* piece);
    void startFlyAnim(TileObj* object, WIN_CANDY goal);
    // Without a piece: `count` at once, 0 being 1, that look like one of this type and colour.
    void startFlyAnim(LogicPos cell, engine::Vec2 start, int goalIndex, WIN_CANDY goal, int count, CANDY_COLOR color,
                      CANDY_TYPE type);

private:
    friend struct ColEfxFactory;

    void flyFromCell(Trip trip);
    void fly(Trip trip);
    void setOut(const Flight& flight);
    int changeQueue(int change);   // of its goal; answers how long that was

    WIN_CANDY _goal = kNoGoal;
    int _goalIndex = -1;
    int _count = 1;
    Ticket _underWay;
};

struct ColEfxFactory {
    static ColEfx* create(WIN_CANDY goal);   // in the board view already; never null
};
