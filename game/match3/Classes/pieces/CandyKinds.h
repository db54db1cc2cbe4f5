#pragma once

#include "game/match3/Classes/M3Types.h"

#include <cstdint>

class GameCandy;

// What is fixed for a type of piece: what it can do on the board, where it is drawn, what it counts for.
struct CandyKind {
    enum Can : uint8_t {
        move = 1,   // the player may swap it
        fall = 2,
        slide = 4,   // falls aslant, too
        match = 8,
        colour = 16,   // has one
        tile = 32,     // its death hits what lies under it
    };

    CANDY_TYPE type;
    uint8_t can;
    uint8_t z;        // in the candy layer
    bool beside;      // a match beside it hits it
    uint8_t xRank;    // an X that no goal guides takes rank 1 before 2 before 3, and never 0
    int16_t score;    // its own value; no level adds it up
    WIN_CANDY goal;   // kNoGoal: none, or its class tells
    GameCandy* (*make)();

    // Null for a type that isn't there.
    static const CandyKind* of(CANDY_TYPE type);
};

struct GameCandyFactory {
    // Autoreleased, in no cell and no layer. Null, with a log line, for a type that isn't there.
    // A piece that is `displayOnly` is a picture of one: the level doesn't count it.
    static GameCandy* createCandy(LogicPos cell, CANDY_TYPE type, CANDY_COLOR color, int data, bool displayOnly);
};
