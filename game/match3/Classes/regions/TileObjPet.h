#pragma once

#include "game/match3/Classes/tiles/TileObj.h"

#include <vector>

// A creature that sleeps under a rectangle of masks, twice as long as wide, from this cell up and to the right.
// It is free when the last of them has gone.
class TileObjPet : public TileObj {
public:
    LogicPos getNewLogicPos() const { return _middle; }   // of the rectangle
    int getPetDir() const { return _lies; }               // 0 upright, 1 lying
    int getPetType() const { return _size; }              // its shorter side, 1 to 3

private:
    void initUI(int data) override;
    void maskBroke(LogicPos cell, kFbBeatType how);

    bool _lies = false;
    int _size = 1;
    LogicPos _middle;
    std::vector<LogicPos> _masks;   // those over it that are still whole
};
