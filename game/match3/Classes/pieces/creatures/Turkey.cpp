#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/LevelChores.h"
#include "game/match3/Classes/pieces/Makers.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/tables/Sounds.h"
#include "game/zyr_utils/tools/Chance.h"

using namespace engine;
using shows::named;
using zyrutils::randomInt;

namespace {

// A fixed bale of several layers, in which a turkey may hide. Once its bale is down to the last layer the turkey looks
// out, and after each move it hops one or two bales on. It is caught when its bale is cleared.
// Its data is the number of hits left.
class GameCandy20 : public GameCandy {
public:
    WIN_CANDY getGoal() const override { return looksOut() ? kGoalTurkey : kNoGoal; }
    bool helps(WIN_CANDY goal) const override { return goal == kGoalTurkey && _hasTurkey; }

    bool looksOut() const { return _hasTurkey && _data == 1; }
    // `cameFrom`: within one turn it goes on from there, and not back.
    void randomMove(int steps, std::optional<LogicPos> cameFrom);

private:
    static GameCandy20* freeBaleAt(LogicPos cell);

    void initUI() override;
    void beatSelf() override;
    void showDeadEfx() override { shows::playAt(getLogicPos(), "Candy_Die_20", "impact"); }
    void hopTo(LogicPos cell, int stepsLeft);
    void idle();
    void rustle(const char* animation, int sound);
    void land() { rustle(_data < 2 ? "move_3" : "move_2", 1); }

    shows::Figure* _figure = nullptr;   // a child
    bool _hasTurkey = false;
    int _lastIdle = 0;
};

void GameCandy20::initUI() {
    _hasTurkey = _data & 8;
    _data = std::max(_data & 7, 1);
    _figure = shows::put(shows::figure("s_candy_20", "s_candy_20"), this);
    _figure->setSkin(named(_data));
    _figure->setCompleted([this](Track* track) {
        if (track->getAnimationName().starts_with("normal_") || track->getAnimationName() == "move_3") idle();
    });
    idle();
}

// Of its four ways to look out, only the first may come twice in a row.
void GameCandy20::idle() {
    if (!looksOut()) {
        _figure->play(0, "normal", false);
        return;
    }
    int next = _lastIdle == 0 ? 1 : randomInt(1, 4);
    while (next != 1 && next == _lastIdle) next = randomInt(1, 4);
    _figure->play(0, named("normal_", _lastIdle = next), false);
}

void GameCandy20::rustle(const char* animation, int sound) {
    _figure->play(0, animation, false);
    shows::sound(AUDIO_CANDY_20_LIST[sound]);
}

void GameCandy20::beatSelf() {
    shows::sound(AUDIO_CANDY_20_LIST[3]);
    if (_data == 1) {
        die({.hide = false});
        _hasTurkey = false;
        return;
    }
    holdCellFor(0.25f);
    _figure->setSkin(named(--_data));
    if (looksOut()) land();
    shows::playAt(getLogicPos(), "Candy_Die_20_1", named("impact", _data));
}

GameCandy20* GameCandy20::freeBaleAt(LogicPos cell) {
    auto* bale = cells::piece<GameCandy20>(cell);
    return bale && !bale->_hasTurkey && cells::board().getState(cell) == kGridIdle ? bale : nullptr;
}

void GameCandy20::randomMove(int steps, std::optional<LogicPos> cameFrom) {
    std::vector<LogicPos> free;
    for (const ZYR_DIR side : m3::kDirections) {
        const LogicPos cell = m3::neighbour(getLogicPos(), side);
        if (cell != cameFrom && freeBaleAt(cell)) free.push_back(cell);
    }
    const std::optional<LogicPos> target = cells::anyOf(free);
    if (!target) {
        if (cameFrom) land();
        return;
    }
    if (!cameFrom) rustle("move_1", 2);
    once("MOVE1", 0.35f, [this, target, steps](float) { hopTo(*target, steps - 1); });
}

void GameCandy20::hopTo(LogicPos cell, int stepsLeft) {
    if (!_hasTurkey) return;
    GameCandy20* bale = freeBaleAt(cell);
    if (!bale) return land();
    std::swap(_hasTurkey, bale->_hasTurkey);
    idle();
    if (stepsLeft == 0) return bale->land();
    bale->rustle("move_2", 1);
    if (bale->looksOut()) bale->randomMove(stepsLeft, getLogicPos());
}

}   // namespace

GameCandy* make::turkey() {
    return createRef<GameCandy20>();
}

void moveTurkeys() {
    for (GameCandy20* bale : cells::pieces<GameCandy20>())
        if (bale->looksOut()) bale->randomMove(randomInt(1, 2), {});
}
