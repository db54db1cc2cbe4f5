#pragma once

#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/tiles/TileObj.h"

#include <functional>

// The empty frame of one part of a puzzle. It hides its cell, and no hit gets through until the puzzle is whole.
class TileObjPuzzle : public TileObj {
public:
    static TileObjPuzzle* at(LogicPos cell);   // null where there is none

    void initLineUI();   // the seams to the frames above and on the left
    // Its part flies here from that cell. `landed` runs a moment after it has.
    void beatByCandy27(LogicPos from, std::function<void()> landed);

    bool beat() override;   // opens a frame that has its part
    bool canMergeBase() const override { return false; }
    bool playTouchAni() override { return true; }

private:
    void initUI(int) override;
    void showSeams(bool above, bool left);
    std::string shapeKey() const;

    shows::Scene* _look = nullptr;   // a child
    bool _hasPart = false;
};
