#pragma once

#include "engine/base/Single.h"
#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/board/CtlGridMap.h"

// What comes of pieces that meet: three of a colour in a line or four in a square vanish, more make a special, and two
// specials that are swapped go off together.
class CtlCandyMerge : public engine::Singleton<CtlCandyMerge> {
public:
    // Clears all matches that these cells belong to. One with a piece that still falls goes back to the board.
    void startCheckMerge(const CtlGridMap::CellSet& cells);
    // False, and nothing has happened, when the two pieces are no pair.
    bool processSpeMerge(LogicPos first, LogicPos second);
    // Whether the piece stands in a line or square of its colour, whatever the cells are busy with.
    bool canMerge(LogicPos cell) const;

    static void reportUse(const GameCandy& special);   // it goes off

    bool isAutoMerge() const { return _autoMerge; }   // something has matched since the last swap
    void resetAutoMerge() { _autoMerge = false; }

private:
    bool _autoMerge = false;
};
