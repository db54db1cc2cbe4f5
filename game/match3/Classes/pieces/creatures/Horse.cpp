#include "game/match3/Classes/pieces/creatures/Horse.h"

#include "engine/actions/act.h"
#include "engine/base/Single.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Makers.h"
#include "game/match3/Classes/tables/Sounds.h"
#include "game/zyr_utils/tools/Chance.h"

using namespace engine;
using cells::board;
using shows::named;

namespace {

constexpr int kMakingWayTag = 3102;

struct Stable {
    WeakPtr<GameCandy23> horse;
};

HorseWay wayInto(LogicPos from, ZYR_DIR dir) {
    const CtlGrid* cell = dir == kNoDir ? nullptr : board().getCtlGrid(m3::neighbour(from, dir));
    return cell ? cell->canHorseExchange() : kWayBlocked;
}

bool isVertical(ZYR_DIR dir) {
    return dir == kUp || dir == kDown;
}

// The words that the figure's animations are named by.
std::string word(ZYR_DIR dir) {
    constexpr const char* kWords[] = {"you", "shang", "xia", "zuo", "you"};
    return kWords[dir];
}

}   // namespace

GameCandy23* GameCandy23::getHorse() {
    return Single<Stable>::get()->horse;
}

void GameCandy23::setHorse(GameCandy23* horse) {
    Single<Stable>::get()->horse = horse;
}

void GameCandy23::initUI() {
    if (isRainbow()) {
        setLocalZ(getLocalZ() - 1);
        shows::put(shows::ownScene("Candy_Init_23_ch"), this)->playAnim("init");
        return;
    }
    setHorse(this);
    _figure = shows::put(shows::figure("s_candy_23", "s_candy_23"), this);
    _figure->play(0, "zuo1", true);
    _figure->setCompleted([this](Track* track) { goOnAfter(std::string(track->getAnimationName())); });
}

Vec2 GameCandy23::getHorsePos() const {
    return _figure->boneInWorld("center");
}

// --- Walking ---

void GameCandy23::addMoveStep() {
    --_stepsInFlight;
    ++_steps;
    ++_stepsOfTurn;
    if (_state != State::standing) return;
    _state = State::receiving;
    const ZYR_DIR side = getNormalDir();
    once("CtlCandy23_addMoveStep", play(side, word(side) + "shouji"), [this](float) { _state = State::standing; });
}

bool GameCandy23::hasSteps() const {
    if (_state == State::home || board().getCandy(getLogicPos()) != this) return false;
    return _stepsInFlight + _steps > 0 || _state == State::running;
}

ZYR_DIR GameCandy23::roadDir() const {
    const GameTile* tile = board().getTile(getLogicPos());
    return tile ? tile->getHorseRoadDir() : kNoDir;
}

void GameCandy23::checkContinueRun() {
    if (!hasSteps() || _state != State::standing || _steps == 0 || _stepsInFlight > 0) return;
    if (board().getState(getLogicPos()) != kGridIdle) return;   // something is about to hit it
    reservePath();
    moveOneStep();
}

// Nothing falls into the cells ahead, as far as they are free now.
void GameCandy23::reservePath() {
    LogicPos cell = getLogicPos();
    for (int i = 0; i < _steps; ++i) {
        const ZYR_DIR dir = board().getTile(cell)->getHorseRoadDir();
        if (wayInto(cell, dir) != kWayFree) return;
        cell = m3::neighbour(cell, dir);
        if (cell == getLogicPos()) return;
        board().setState(cell, kGridHorsePath);
        if (cells::piece<GameCandy23>(cell)) return;
    }
}

void GameCandy23::moveOneStep() {
    const ZYR_DIR dir = roadDir();
    const HorseWay way = wayInto(getLogicPos(), dir);
    const bool wasRunning = std::exchange(_state, way == kWayFree ? State::running : State::standing) == State::running;
    if (way == kWayBusy) {
        if (wasRunning) playStop();
        return;
    }
    if (way == kWayBlocked) {
        _steps = _stepsOfTurn = 0;
        play(dir, word(dir) + "pao_yuandi");
        return;
    }

    --_steps;
    setVisible(true);   // it may come out from under a curtain
    const LogicPos target = m3::neighbour(getLogicPos(), dir);
    board().setState(getLogicPos(), kGridHorsePath);
    board().setState(target, kGridHorsePath);
    if (GameCandy* piece = board().getCandy(target); piece && piece->getType() != kCandyHorse) {
        piece->haltTagged(CtlGridMap::kNudgeTag);
        piece->run(act::ease(Ease::out, act::moveTo(0.35f, getPosition()), 2))->setTag(kMakingWayTag);
    }
    run(act::sequence(act::delay(playRun(dir)), act::call([this, target] { arrive(target); })));
}

// The gallop has carried the figure one cell on; now the piece follows it.
void GameCandy23::arrive(LogicPos target) {
    const LogicPos from = getLogicPos();
    GameCandy* other = board().getCandy(target);
    auto* rainbow = dynamic_cast<GameCandy23*>(other);
    if (rainbow && rainbow->isRainbow())
        other = nullptr;
    else
        rainbow = nullptr;

    board().setCandy(from, other);
    board().setCandy(target, this);
    if (other) {
        other->haltTagged(kMakingWayTag);
        other->setPosition(cells::pointOf(from));
    }
    setPosition(cells::pointOf(target));
    board().setState(from, other ? kGridIdle : kGridEmpty);
    board().setState(target, kGridIdle);

    if (rainbow) {
        reachRainbow(*rainbow);
    } else if (_steps > 0) {
        moveOneStep();
    } else {
        playStop();
        _stepsOfTurn = 0;
        _state = State::standing;
    }
    _figure->update(0);   // or it would be seen a cell ahead for a frame
}

void GameCandy23::reachRainbow(GameCandy23& rainbow) {
    _state = State::home;
    playStop();
    shows::Scene* glory = shows::put(shows::ownScene("efx_BonusTime_xiaoma2"), M3GVar::_lyGame, {}, 2);
    if (Node* bow = glory->getByName("nd_caihong"))
        bow->setPosition(bow->getParent()->toLocal(rainbow.anchorInWorld()));
    glory->playAnim("youwin1");
    rainbow.removeSelf();
    holdCellFor(glory->getAnimTime("youwin1"));
    CtlWinCondition::getInstance()->setCaiHongWinEfx(glory);
    CtlWinCondition::getInstance()->checkWinCandyCondition(kGoalHorse, kBeatByMatch);
}

// --- The figure ---

// At rest it looks along its road; where that runs up or down, to the middle of the board.
ZYR_DIR GameCandy23::getNormalDir() const {
    const ZYR_DIR road = roadDir();
    if (road == kLeft || road == kRight) return road;
    if (road == kNoDir && !isVertical(_facing)) return _facing;
    const cells::Area used = cells::used();
    return 2 * getLogicPos().x > float(used.left + used.right) ? kLeft : kRight;
}

float GameCandy23::play(ZYR_DIR facing, const std::string& animation) {
    _facing = facing;
    _figure->play(0, animation, false);
    return _figure->getAnimTime(animation);
}

void GameCandy23::rest() {
    const ZYR_DIR side = getNormalDir();
    const bool hasHope = CtlMoveLimit::getInstance()->getMoveLimit() > 5;
    play(side, hasHope ? named(word(side), zyrutils::randomInt(1, 3)) : word(side) + "_sad");
}

float GameCandy23::playRun(ZYR_DIR dir) {
    const bool turns = isVertical(dir) && (_facing == kLeft || _facing == kRight);
    return play(dir, (turns ? word(_facing) + "zhuan" : "") + word(dir) + "pao");
}

void GameCandy23::playStop() {
    const ZYR_DIR side = getNormalDir();
    if (isVertical(_facing))
        play(side, word(_facing) + "paozhuan" + word(side));
    else
        play(side, word(side) + (_stepsOfTurn > 2 ? "_happy" : "1"));
}

void GameCandy23::horseOut() {
    const ZYR_DIR side = _facing == kLeft ? kLeft : kRight;
    play(side, word(side) + "xiao");
}

void GameCandy23::goOnAfter(const std::string& animation) {
    const bool gallops = animation.ends_with("pao");
    if (gallops || animation.ends_with("pao_yuandi")) shows::sound(AUDIO_CANDY_23_LIST[++_hoofbeats % 2]);
    if (!gallops && !animation.ends_with("xiao")) rest();
}

GameCandy* make::horse() {
    return createRef<GameCandy23>();
}
