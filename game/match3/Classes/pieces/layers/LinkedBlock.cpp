#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/CountingFigure.h"
#include "game/match3/Classes/pieces/Makers.h"

using namespace engine;
using shows::named;

namespace {

// A fixed block of several layers, tied to those of its skin beside it. When one of them goes, all go, one after the
// other, whatever layers they have left.
class GameCandy19 : public GameCandy {
public:
    int getRecordData() const override { return _data << 1 | _skin; }

private:
    void initUI() override;
    void beatSelf() override;
    void showDeadEfx() override;
    void showDeadEfxByData(int layers);
    GameCandy19* tiedAt(ZYR_DIR side) const;
    void initLianUI(ZYR_DIR side);
    void pullOthers();

    CountingFigure _body;
    Node* _links = nullptr;   // a child
    int _skin = 0;
    int _shownLayers = 0;   // what the last hit alone would have left
    bool _isPulled = false;
};

void GameCandy19::initUI() {
    _skin = _data & 1;
    _data >>= 1;
    _links = shows::put(shows::carrier(nullptr), this, {}, 1);
    _body = {shows::put(shows::figure("s_candy_19", "s_candy_19"), this, {}, 2), "", "_"};
    _body->setSkin(named(_skin));
    _body.rest(_data);
    // Blocks are made row by row, so each pair is tied once.
    if (GameCandy19* left = tiedAt(kLeft)) left->initLianUI(kRight);
    if (GameCandy19* above = tiedAt(kUp)) above->initLianUI(kDown);
}

GameCandy19* GameCandy19::tiedAt(ZYR_DIR side) const {
    auto* block = cells::piece<GameCandy19>(m3::neighbour(getLogicPos(), side));
    return block && block->_skin == _skin ? block : nullptr;
}

void GameCandy19::initLianUI(ZYR_DIR side) {
    shows::put(shows::figure("s_candy_19_1", "s_candy_19"), _links)->setRotation(side == kDown ? 90 : 0);
}

void GameCandy19::beatSelf() {
    if (_data <= 0) return;
    shows::sound("Play_sound_die_candy_19");
    _shownLayers = _data - 1;
    _data = _isPulled ? 0 : _shownLayers;
    _body.countDown(_data + 1);
    if (_data > 0) {
        holdCellFor(0.25f);
        return showDeadEfx();
    }
    die({.hide = false, .remove = false});
    once("beatBySameCady", 1 / 15.f, [this](float) { pullOthers(); });
    once("GameCandy_dead1", 0.25f, [this](float) { _links->setVisible(false); });
    once("GameCandy_dead2", 0.75f, [this](float) { removeSelf(); });
}

// Not through the board: a cell that is still busy with its last hit doesn't stop the chain.
void GameCandy19::pullOthers() {
    for (const ZYR_DIR side : m3::kDirections) {
        if (GameCandy19* block = tiedAt(side)) {
            block->_isPulled = true;
            block->beat(false);
        }
    }
}

void GameCandy19::showDeadEfx() {
    showDeadEfxByData(_shownLayers);
    if (_shownLayers != _data) once("showDeadEfx", 1 / 30.f, [this](float) { showDeadEfxByData(_data); });
}

void GameCandy19::showDeadEfxByData(int layers) {
    const std::string ofSkin = _skin == 1 ? "pt_candy19_1_0_p1" : "pt_candy19_1_0_p2";
    if (layers == 0)
        shows::burst(cells::pointOf(getLogicPos()), {"pt_candy19_1_0", ofSkin, ofSkin + "_1"});
    else if (layers <= 3)
        shows::burst(_body.figure, {}, {layers == 3 ? "pt_candy19_4_3" : "pt_candy19_3_2"});
}

}   // namespace

GameCandy* make::linked() {
    return createRef<GameCandy19>();
}
