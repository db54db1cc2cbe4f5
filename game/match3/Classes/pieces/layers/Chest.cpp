/*
 * Each hit takes a layer off a chest, and the last one breaks it open. The seal, read from the
 * lowest bit of the starting data, decides the look, the sounds and how it ends. Between moves,
 * one or two sealed chests on their last layer can be made to play a loop that draws the eye.
 */
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/CountingFigure.h"
#include "game/match3/Classes/pieces/LevelChores.h"
#include "game/match3/Classes/pieces/Makers.h"
#include "game/zyr_utils/tools/Chance.h"

namespace {

// Fixed, with several layers. Only one with a seal holds a treasure.
class GameCandy25 : public GameCandy {
public:
    WIN_CANDY getGoal() const override { return _hasSeal ? kGoalChest : kNoGoal; }
    // The layers sit above the seal bit, as initUI splits them: three layers with a seal give 3 <<
    // 1 | 1 = 7.
    int getRecordData() const override { return _data << 1 | _hasSeal; }

    bool isAboutToOpen() const { return _hasSeal && _data == 1; }
    void playCandy25LoopAni();

private:
    void initUI() override;
    void beatSelf() override;
    void showDeadEfx() override;
    void breakOpen();

    CountingFigure _look;
    bool _hasSeal = false;
};

void GameCandy25::initUI() {
    _hasSeal = _data & 1;
    // Data of 0 or 1 still gives one layer, so the first hit has something to take.
    _data = std::max(_data >> 1, 1);
    _look = {shows::put(shows::figure("s_candy_25", "s_candy_25"), this), _hasSeal ? "xiangzi_you" : "xiangzi_wu", "_"};
    _look.rest(_data);
}

void GameCandy25::beatSelf() {
    if (--_data == 0) return breakOpen();
    holdCellFor(0.25f);
    showDeadEfx();
    shows::sound(isAboutToOpen() ? "Play_sound_candy_25_loop" : "Play_sound_die_candy_25");
    // The count is already lowered, so the figure is told the number it had before: from 3 to 2 it
    // gets 3.
    _look.countDown(_data + 1);
}

// A treasure's flight shows the chest opening; an empty chest does that itself.
void GameCandy25::breakOpen() {
    shows::sound(_hasSeal ? "Play_sound_candy_25_open" : "Play_sound_die_candy_25");
    // A sealed chest is hidden with no delay, an empty one when its own animation has run. Either
    // way it dies 0.25 seconds after that.
    const float breaking = _hasSeal ? 0 : _look.countDown(1);
    die({.seconds = breaking + 0.25f, .hide = false});
    once("GameCandy_dead_after_dyTime", breaking, [this](float) { setVisible(false); });
}

void GameCandy25::showDeadEfx() {
    // The cases go by the layers left after the hit. A sealed chest with none left has no burst
    // here.
    if (_data == 0 && !_hasSeal) shows::burst(cells::pointOf(getLogicPos()), {"pt_candy25_1"});
    if (_data == 1) shows::burst(_look.figure, {}, {"pt_candy25_2", "pt_candy25_2_1"});
    if (_data == 2) shows::burst(_look.figure, {}, {"pt_candy25_3", "pt_candy25_3_1"});
    if (_data == 3) shows::burst(_look.figure, {}, {"pt_candy25_4"});
}

void GameCandy25::playCandy25LoopAni() {
    shows::sound("Play_sound_candy_25_loop");
    _look->resetPose();
    _look->play(0, "xiangzi_you1xunhuan", false);
}

}   // namespace

GameCandy* make::chest() {
    return engine::createRef<GameCandy25>();
}

void showOffChests() {
    std::vector<GameCandy25*> chests = cells::pieces<GameCandy25>();
    std::erase_if(chests, [](const GameCandy25* chest) { return !chest->isAboutToOpen(); });
    // With no chest about to open the count is 0, so the loop never uses an empty pick.
    const int count = std::min(zyrutils::randomInt(1, 2), int(chests.size()));
    for (int i = 0; i < count; ++i) (*cells::anyOf(chests))->playCandy25LoopAni();
}
