#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/CountingFigure.h"
#include "game/match3/Classes/pieces/LevelChores.h"
#include "game/match3/Classes/tiles/CellHold.h"
#include "game/match3/Classes/tiles/TileObjKinds.h"

using cells::board;

namespace {

// Hangs from its top cell over a strip of cells, and hides their pieces. Each hit on or beside any of them rolls it up
// by one cell; then it takes no hit for half a second.
class TileObjCurtain : public TileObj {
public:
    static TileObjCurtain* at(LogicPos cell);

    bool isTop() const { return _look.figure; }
    bool hangs() const { return _top; }   // false for a cell with no top above it
    void findStrip();

    bool beat() override;
    bool canMergeBase() const override { return false; }
    bool playTouchAni() override { return true; }

private:
    void initUI(int isTop) override;
    void rollUp();
    void uncover();
    void showPiece();

    static constexpr float kRolling = 0.5f;
    engine::WeakPtr<TileObjCurtain> _top;
    int _length = 0;   // of the top: the cells that it still covers
    CountingFigure _look;
};

TileObjCurtain* TileObjCurtain::at(LogicPos cell) {
    const GameTile* tile = board().getTile(cell);
    return tile ? static_cast<TileObjCurtain*>(tile->getObjCurtain()) : nullptr;
}

void TileObjCurtain::initUI(int isTop) {
    lieAt(101);
    if (isTop) _look = {shows::put(shows::figure("s_candy_14", "s_candy_14"), this), "", "-"};
}

void TileObjCurtain::findStrip() {
    for (TileObjCurtain* part = this; part && (part == this || !part->isTop());
         part = at(m3::neighbour(part->getLogicPos(), kDown))) {
        part->_top = this;
        ++_length;
    }
    _look.rest(_length, false);
}

bool TileObjCurtain::beat() {
    shows::sound("Play_sound_die_candy_14");
    if (isTop())
        rollUp();
    else if (_top)
        board().beat(_top->getLogicPos(), getFbBeatType(), false);
    return false;   // each cell's part takes itself off its tile when its turn has come
}

void TileObjCurtain::rollUp() {
    showPiece();
    tile()->holdFor(kRolling);
    _look.countDown(_length--);
    if (TileObjCurtain* lowest = at(getLogicPos() + LogicPos(0, float(_length)))) lowest->uncover();
}

void TileObjCurtain::uncover() {
    showPiece();
    once("resetState", kRolling, [this, hold = std::make_shared<CellHold>(getLogicPos())](float) {
        if (GameTile* ground = tile()) ground->reduceLockCount();
        hold->letGo();
        shows::leaveAfter(this, isTop() ? 0.8f : 0);
    });
    tile()->removeTileObj(this);
}

void TileObjCurtain::showPiece() {
    if (GameCandy* piece = board().getCandy(getLogicPos())) piece->setVisible(true);
}

}   // namespace

TileObj* make::curtain() {
    return engine::createRef<TileObjCurtain>();
}

void hangCurtains() {
    board().eachCell([](const CtlGrid& cell) {
        TileObjCurtain* curtain = TileObjCurtain::at(cell.getLogicPos());
        if (curtain && curtain->isTop()) curtain->findStrip();
    });
}

void hideCoveredPieces() {
    board().eachCell([](const CtlGrid& cell) {
        const TileObjCurtain* curtain = TileObjCurtain::at(cell.getLogicPos());
        const bool isCovered = cell.isTilePuzzle() || (curtain && curtain->hangs());
        if (isCovered && cell.getCandy()) cell.getCandy()->setVisible(false);
    });
}
