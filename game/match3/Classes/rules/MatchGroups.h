#pragma once

#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/board/CtlGridMap.h"

#include <vector>

// Pieces of one colour: three or more in a run, or four in a square.
struct s_candyLine {
    // Of a run: those before the cell where the search began, nearest first, that cell, and those after it.
    std::vector<LogicPos> cells;
    bool isLine = true;
};

// What a group leaves behind.
struct s_merge_result {
    CANDY_TYPE type = kCandyNone;
    CANDY_COLOR color = kNoColor;
    LogicPos pos;
    bool isUserOp = false;
};

// Runs and squares that share cells, and so vanish together.
struct MatchGroup {
    std::vector<s_candyLine> lines;
    std::vector<LogicPos> cells;   // of all lines, each once

    // All groups that reach one of these cells.
    static std::vector<MatchGroup> find(const CtlGridMap::CellSet& starts);

    // The best special that its shape makes: five in a line before two runs that meet, four in a line and a square.
    // Where the shape leaves a choice, it is born in a cell that has just changed.
    s_merge_result calcMergeResult(const CtlGridMap::CellSet& starts) const;
};
