#pragma once

#include "game/match3/Classes/pieces/GameCandy.h"

// A piece in ice. It is on no cell, but its level counts it; when the ice breaks, it is this piece that comes out.
class Frozen {
public:
    // Instead of what was in it. Shown in `holder`, if there is one. A type that isn't there leaves the ice empty.
    void freeze(const s_candy_mes& like, engine::Node* holder);
    // Into the candy layer, over that cell but not in it. Null for empty ice.
    GameCandy* thaw(LogicPos cell);

    GameCandy* get() const { return _piece; }

private:
    engine::RefPtr<GameCandy> _piece;
};
