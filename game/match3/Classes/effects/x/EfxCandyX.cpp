/*
 * Sends an X from its cell to a target and hits it there: alone, with a striped or bomb effect as
 * passenger, or as one of three. The order is aim, takeOff, arrive. aim picks and marks the target
 * before anything moves, so that the next X to aim looks elsewhere, and _tarPos and _tarPoint
 * carry the choice through to the hit. EfxCandyXX flies nothing itself: it has the factory make a
 * separate X for each launch and finishes after the third.
 */
#include "game/match3/Classes/effects/Effects.h"
#include "game/match3/Classes/effects/EfxCandyDie.h"
#include "game/match3/Classes/effects/x/MissleLaunch.h"
#include "game/match3/Classes/effects/x/XTargets.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Shows.h"

using namespace engine;
using cells::board;

namespace {

constexpr float kSliding = 0.25f;   // of a pair, together
constexpr float kLeaving = 0.25f;   // from take-off until its cell is refilled

// An X flies to where it helps, and hits that one cell. A striped candy or a bomb that it was swapped with goes along,
// and goes off there.
class EfxCandyX : public EfxCandyDie {
public:
    void start(LogicPos cell, CANDY_COLOR color) override;
    void start(const s_candy_mes& first, const s_candy_mes& second) override;

private:
    bool aim();   // false: there is nothing to hit, and it has left
    void takeOff();
    void arrive(Node* flyer);
    EFX_TYPE passenger() const;

    LogicPos _tarPos;
    Vec2 _tarPoint;
};

// Two of them become three, each with a target of its own.
class EfxCandyXX : public EfxCandyDie {
public:
    using EfxCandyDie::start;
    void start(const s_candy_mes& first, const s_candy_mes& second) override;

private:
    void launch(LogicPos from, CANDY_COLOR color);

    int _launchCount = 0;
};

void EfxCandyX::start(LogicPos cell, CANDY_COLOR color) {
    placeAt(cell, color);
    if (aim()) takeOff();
}

void EfxCandyX::start(const s_candy_mes& first, const s_candy_mes& second) {
    placeAt(first.pos, first.type == kCandyX ? first.color : second.color);
    // Held for the slide and the departure, 0.5 seconds together, and also when aim then finds no
    // target.
    for (const LogicPos cell : {first.pos, second.pos}) cells::holdFor(cell, kSliding + kLeaving);
    if (!aim()) return;
    shows::sound("Play_sound_begin_candy_4_2");
    shows::shake(_efxType == kEfxXBomb ? kShakeXBomb : kShakeXStriped);
    showPair("efxCrush_L_move3", first, second);
    once("candyX_bigMove_end", kSliding, [this](float) { takeOff(); });
}

bool EfxCandyX::aim() {
    const std::optional<LogicPos> target = findXTarget(_logicPos);
    if (!target) {
        leave();
        return false;
    }
    _tarPos = *target;
    const GameCandy* piece = board().getCandy(_tarPos);
    // The point is fixed here. The flight and the boom both use it, even if the piece moves on
    // meanwhile.
    _tarPoint = piece ? piece->getXBeatPos() : cells::pointOf(_tarPos);
    board().fakeBeat(_tarPos);
    return true;
}

EFX_TYPE EfxCandyX::passenger() const {
    return _efxType == kEfxXHor ? kEfxHor : _efxType == kEfxXVer ? kEfxVer : _efxType == kEfxXBomb ? kEfxBomb : kNoEfx;
}

void EfxCandyX::takeOff() {
    // The opening is 1 for a lone X, 3 with a bomb, 4 for one of three and 2 for the rest, the
    // striped pairs.
    const int opening = _efxType == kEfxX ? 1 : _efxType == kEfxXBomb ? 3 : _efxType == kEfxXX ? 4 : 2;
    shows::sound("Play_sound_begin_candy_4", 0);
    shows::put(shows::scene("Candy_Die_4_di"), this)->playAnim("in");
    shows::Scene* wings = shows::scene(shows::named("Candy_Die_4_", _candyColor));
    wings->playAnim(shows::named("open_in", opening));
    Node* flyer = shows::put(shows::carrier(wings), this);
    setLocalZ(shows::kMissiles);
    // The flyer is a child of this node, so its target is given relative to it. Only a lone X
    // eases in.
    MissleLaunch::start(flyer, _tarPoint - getPosition(), _logicPos, _efxType == kEfxX, [=, this] { arrive(flyer); });
}

void EfxCandyX::arrive(Node* flyer) {
    flyer->leave();
    // canBeat is asked before beatObj, whose hit may change the answer.
    if (const CtlGrid* target = board().getCtlGrid(_tarPos); target && target->canBeat())
        spreadHoney(_logicPos, _tarPos);
    beatObj(_tarPos);
    // Also where something else has been there first: the player has paid for it with a special.
    if (EfxCandyDie* effect = EfxCandyDieFactory::create(passenger(), _fbBeatType)) {
        effect->options = {.level = options.level, .flyWithCandyX = true};
        effect->start(_tarPos, _candyColor);
    }
    shows::sound("Play_sound_die_candy_4", 0);
    shows::Scene* boom = shows::put(shows::scene("Candy_Die_4_0"), shows::Layer::efx, _tarPoint, shows::kKills);
    finishAniAfter(shows::playOnce(boom, "boom")->getAnimTime("boom"));   // its trail fades meanwhile
    reduceEfxCounter();
}

void EfxCandyXX::start(const s_candy_mes& first, const s_candy_mes& second) {
    takePair(first, second);
    shows::shake(kShakeXX);
    shows::sound("Play_sound_begin_candy_4_2");
    showPair("efxCrush_L_move2", first, second);
    const auto next = [=, this](float) {
        // Raised first, so it reads 1, 2, 3: from the first cell, the second, and the first again,
        // each time with the colour of the other.
        if (++_launchCount == 2) return launch(second.pos, first.color);
        launch(first.pos, second.color);
        if (_launchCount < 3) return;
        reduceEfxCounter();
        finishAni();
    };
    every("EfxCandyXX_step_fly", 1 / 12.f, next, {.delay = 0.2f + 1 / 12.f});
}

void EfxCandyXX::launch(LogicPos from, CANDY_COLOR color) {
    // The third launch leaves from the cell that the first one has held already, so it holds
    // nothing.
    if (_launchCount < 3) cells::holdFor(from, kLeaving);
    EfxCandyDie* x = EfxCandyDieFactory::create(kEfxX, _fbBeatType);
    // Must come before start, because takeOff reads the type: kEfxXX gives opening 4 and no
    // easing, where kEfxX would give 1 and a slow start.
    x->setEfxType(kEfxXX);
    x->options.level = options.level;
    x->start(from, color);
}

}   // namespace

EfxCandyDie* make::xEffect() {
    return createRef<EfxCandyX>();
}

EfxCandyDie* make::twoXEffect() {
    return createRef<EfxCandyXX>();
}
