#pragma once

#include "game/match3/Classes/regions/Outlines.h"

#include <vector>

// The puzzles of a level: frames that touch each other are one. Each releaser that the player clears sends a part to
// the puzzle that lacks the fewest; with its last part a puzzle opens, and its cells join the game.
class Puzzles {
public:
    static Puzzles& get();

    void findGroups();
    int getPuzzleNum() const;   // the parts still to release
    void beatPuzzle(LogicPos from, kFbBeatType how);
    void palaceAppear(LogicPos cell, float fade, float delay);
    void palaceDissapper(LogicPos cell, float fade, float delay);

private:
    struct Group {
        std::vector<LogicPos> cells, missing;
    };

    Group* nearestToWhole();   // null: all are
    void open(const std::vector<LogicPos>& cells, kFbBeatType how);

    std::vector<Group> _groups;
    Outline _ground, _rim, _flash;   // null in a level without puzzles
};
