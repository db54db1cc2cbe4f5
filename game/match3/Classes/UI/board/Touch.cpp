// The player's finger on the board: a swipe towards a neighbour, or a tap on a piece and then on its neighbour.

#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/account/CtlGameInput.h"
#include "game/match3/Classes/account/CtlGameLose.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/statistics/M3LevelEventStatisticalCenter.h"
#include "game/match3/Classes/tutorial/TutorialNode.h"

using namespace engine;
using cells::board;

namespace {

// Measured on each axis and not along the way: 15 across and 15 up is still a tap, 19 across is a
// swipe.
constexpr float kSwipe = 18.75f;   // points; up to here a touch is a tap
constexpr LogicPos kNoCell{-1, -1};

bool lessonAllows(LogicPos cell) {
    const TutorialNode* lesson = CtlTutorial::getInstance()->getCurrentTutorial();
    return !lesson || lesson->isTouchGuideCandy(cell);
}

}   // namespace

// Swaps still open count against the moves: with two moves left and two swaps open the answer is
// no, with one open it is yes.
bool IG_TileMap::canSwap() const {
    return !_ended && CtlGameInput::getInstance()->canInput() && !CtlGameLose::getInstance()->isPopGameLose() &&
           (M3GVar::_isMiniGame || CtlMoveLimit::getInstance()->getMoveLimit() > board().countOpenSwaps());
}

void IG_TileMap::resetSelectGrid(const CtlGrid* cell) {
    // A selection on another cell stays, and without a selection nothing matches.
    if (_selected == cell->getLogicPos()) select({});
}

void IG_TileMap::listenToTouches() {
    TouchListener* listener = TouchListener::create(_lyTouch, true);
    listener->began = [this](Touch* touch, TouchEvent*) {
        const bool onBoard = Rect({}, kSize).contains(_lyTouch->toLocal(touch));
        // `onCandyGestureBegin` comes last because it changes the selection and may start a swap.
        // When it refuses, `_finger` stays free for the next touch.
        if (_finger || !canSwap() || !onBoard || !onCandyGestureBegin(touch)) return false;
        _finger = touch;
        return true;
    };
    listener->moved = [this](Touch* touch, TouchEvent*) {
        if (canSwap()) onCandyGestureMove(touch);
    };
    listener->ended = [this](Touch*, TouchEvent*) { onCandyGestureEnd(); };
    // Unlike a normal end, this plays no touch animation.
    listener->cancelled = [this](Touch*, TouchEvent*) { _finger = nullptr; };
}

bool IG_TileMap::onCandyGestureBegin(Touch* touch) {
    _gestureDone = false;
    _touchStart = _lyTouch->toLocal(touch);
    _startCell = cellUnder(_touchStart);
    // A cell that the lesson refuses leaves an earlier selection as it was.
    if (!lessonAllows(_startCell)) return false;

    // Copied first, since the next line clears the selection. The old choice is used up whether or
    // not a swap follows.
    const std::optional<LogicPos> chosen = _selected;
    select({});
    if (chosen && board().canTouchMove(*chosen) && chosen->distance(_startCell) == 1) {
        if (!swapOrBump(*chosen, _startCell)) board().playTouchAni(_startCell);
        // The touch is spent on the second tap of a pair, so it can't go on to become a swipe.
        return false;
    }
    if (!board().canTouchMove(_startCell)) {
        board().playTouchAni(_startCell);
        return false;
    }
    select(_startCell);
    return true;
}

void IG_TileMap::onCandyGestureMove(Touch* touch) {
    // One touch makes at most one swap, and the piece may have become unable to move since it was
    // selected.
    if (_gestureDone || !_selected || !board().canTouchMove(*_selected)) return;
    const Vec2 way = _lyTouch->toLocal(touch) - _touchStart;
    const float across = std::abs(way.x), along = std::abs(way.y);
    if (across <= kSwipe && along <= kSwipe) return;

    // The longer axis wins and a tie goes to the vertical: (30, -10) is right, (-10, -25) is down,
    // (20, 20) is up.
    const ZYR_DIR dir = across > along ? (way.x > 0 ? kRight : kLeft) : (way.y > 0 ? kUp : kDown);
    const LogicPos target = m3::neighbour(_startCell, dir);
    m3::operationStatistics().addUserOperation(dir);
    // The gesture stays open after a refusal, so the same finger can still turn towards the
    // neighbour that the lesson wants.
    if (!lessonAllows(target)) return;

    _gestureDone = true;
    select({});
    if (!swapOrBump(_startCell, target)) m3::operationStatistics().addInvaildStep();
}

void IG_TileMap::onCandyGestureEnd() {
    _finger = nullptr;
    // Without a swap the touch was a tap, and its piece stays selected for a second tap on a
    // neighbour.
    if (!_gestureDone) board().playTouchAni(_startCell);
}

LogicPos IG_TileMap::cellUnder(Vec2 point) const {
    // Rows count downwards while y grows upwards, hence the minus. A point 2.4 cells right of the
    // first cell's position and 1.3 below it falls in cell (2, 1).
    const Vec2 fromFirst = (point - board().getGridPosition({})) / m3::kCellSize;
    const LogicPos cell(std::round(fromFirst.x), std::round(-fromFirst.y));
    // Tests the rectangle in use, not the single cell: a gap inside it is returned like any other
    // cell, so callers must still ask the board.
    const bool used = int(cell.x) >= _minX && int(cell.x) <= _maxX && int(cell.y) >= _minY && int(cell.y) <= _maxY;
    return used ? cell : kNoCell;
}

void IG_TileMap::select(std::optional<LogicPos> cell) {
    _selected = cell;
    if (!_selectMark) return;
    _selectMark->setVisible(cell.has_value());
    if (cell) _selectMark->setPosition(board().getGridPosition(*cell));
}

bool IG_TileMap::swapOrBump(LogicPos from, LogicPos to) {
    _targetCell = to;
    const bool possible = board().canTouchMove(to);
    if (possible)
        playTouchMoveNormal(from, to, false);
    else
        playTouchMoveToBlock(from, to);
    return possible;
}
