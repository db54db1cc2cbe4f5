/*
 * Takes a swapped rainbow from its first beam to the last burst. The start lists and holds the
 * matching cells, and a timer sends a beam to each; when a beam strikes, doWork lights or converts
 * the piece there. The last strike brings on the finale, which bursts the targets together or one
 * for each tick of a second timer, depending on _efxType. The targets share one vector that must
 * not change its size once beams are out, as their callbacks hold references into it.
 */
#include "engine/actions/act.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/UI/game/WexoConfig.h"
#include "game/match3/Classes/effects/Effects.h"
#include "game/match3/Classes/effects/EfxCandyDie.h"
#include "game/match3/Classes/effects/light/QuorlLaser.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "game/zyr_utils/tools/Chance.h"

using namespace engine;
using cells::board;
using shows::named;

namespace {

constexpr Vec2 kBeamStart{0, 30};
// The strike comes after both, about 0.33 s after the beam sets off.
constexpr float kBeamGrows = 7 / 30.f, kBeamStays = 0.1f;
constexpr float kGlowGathers = 2 / 15.f;   // on a piece, before it bursts

// A rainbow that was swapped with a coloured piece. It sends a beam to each piece of that colour, one after the other,
// and then hits them all at once. If its partner was a special, each plain candy becomes one too, and they go off in
// turn.
class EfxRainbowLight : public EfxCandyDie {
public:
    using EfxCandyDie::start;
    void start(const s_candy_mes& rainbow, const s_candy_mes& partner) override;

private:
    struct Target {
        LogicPos cell;
        // Taken when the target is found, and given up just before its hit.
        CellHold hold;
        // Also tells whether there is something to burst: null before the beam strikes, where it
        // found nothing to light, and after the burst.
        RefPtr<GameCandy> piece;   // once it is lit
        RefPtr<shows::Scene> glow, shine;
    };

    void findMatchCandy();
    void showLight(Target& target);
    void doWork(Target& target);
    GameCandy* convert(GameCandy* piece) const;
    void lift(Target& target);
    void finale();
    void closeCircle();
    void gatherGlow(Target& target);
    void burst(Target& target);
    void burstNext();

    shows::Scene* _circle = nullptr;   // a child
    std::vector<Target> _targets;      // fixed from the start
    // Beams sent off, beams that have struck, and the target that burstNext looks at.
    size_t _fired = 0, _reached = 0, _burst = 0;
};

void EfxRainbowLight::start(const s_candy_mes& rainbow, const s_candy_mes& partner) {
    // This sets the colour that findMatchCandy compares with, so it has to come first.
    placeAt(rainbow.pos, partner.color);
    hold(rainbow.pos);
    findMatchCandy();
    _circle = shows::put(shows::scene("Candy_Die_6_circle"), this, {}, 1);
    // Without targets no beam would strike and no finale would come, so the circle is closed and
    // the counter lowered here.
    if (_targets.empty()) {
        closeCircle();
        return reduceEfxCounter();
    }
    _circle->playAnim("in");
    shows::sound("Play_sound_die_candy_6");
    // One run for each target keeps _fired in range: three targets use the indexes 0, 1 and 2.
    const TimerOptions beams{.delay = 0.3f, .runs = unsigned(_targets.size())};
    every(
        "SCHEDULE_KEY_EfX_CANDY_RAINBOW", 0.1f, [this](float) { showLight(_targets[_fired++]); }, beams);
}

void EfxRainbowLight::findMatchCandy() {
    const auto matches = [this](const CtlGrid& cell) {
        const GameCandy* piece = cell.getCandy();
        return cell.canFakeBeat() && !cell.getTile()->getObjCurtain() && piece && piece->isNormalCandyType() &&
               piece->getColor() == _candyColor;
    };
    // The hold starts now, although the beam may come much later: the tenth sets off nine
    // intervals, 0.9 s, after the first.
    for (const LogicPos cell : cells::where(matches)) _targets.push_back({.cell = cell, .hold = CellHold(cell)});
}

void EfxRainbowLight::showLight(Target& target) {
    shows::sound("Play_sound_die_candy_6_2", 0);
    QuorlLaser* beam = shows::put(createRef<QuorlLaser>(), this, {}, -1);
    beam->setStart(kBeamStart);
    // Both ends start at one point, so the beam has no length until reachTo draws it out.
    beam->setEnd(kBeamStart);
    const auto strike = [this, beam, &target] {
        beam->startFadeOut();
        doWork(target);
        // A strike counts even if doWork found nothing to light; otherwise the finale would never
        // be reached.
        if (++_reached == _targets.size()) once("finale", 13 / 60.f, [this](float) { finale(); });
    };
    // The beam is a child of this effect, so the cell's point is taken relative to the effect. The
    // 0.1 s after the strike leave time for the fade before the beam is removed.
    beam->run(act::sequence(QuorlLaser::reachTo(kBeamGrows, cells::pointOf(target.cell) - getPosition()),
                            act::delay(kBeamStays), act::call(strike), act::delay(0.1f), act::removeSelf()));
}

void EfxRainbowLight::doWork(Target& target) {
    const CtlGrid* cell = board().getCtlGrid(target.cell);
    // The cell may have changed since the start. Without a free piece in it the cell itself is hit
    // at once, and as target.piece stays null, the finale passes it over.
    if (!cell || !cell->getCandy() || cell->isTileLock()) {
        target.hold.letGo();
        return board().beat(target.cell, _fbBeatType, false);
    }
    target.piece = convert(cell->getCandy());
    spreadHoney(_logicPos, target.cell);

    // Read after convert, so the light suits the piece that now stands there.
    const CANDY_TYPE type = target.piece->getType();
    const std::string shine = named(type == kCandyNormal ? "Candy_Die_" : "Candy_Init_", type, "_", _candyColor, "_1");
    target.shine = shows::scene(shine);
    target.shine->playAnim("cai");
    target.glow = shows::scene("Candy_Die_6_candy_hit");
    target.glow->playAnim("guang1");
    lift(target);
}

GameCandy* EfxRainbowLight::convert(GameCandy* piece) const {
    IG_TileMap* view = M3GVar::_IG_TileMap;
    // A piece that is already special stays what it is; only plain ones are exchanged.
    if (_efxType == kEfxRainbow || piece->getType() != kCandyNormal || !view) return piece;
    const CANDY_TYPE type = _efxType == kEfxRainbowBomb ? kCandyBomb
                            : _efxType == kEfxRainbowX  ? kCandyX
                                                        : CANDY_TYPE(zyrutils::randomInt(kCandyHor, kCandyVer));
    piece->removeSelf();
    return view->createCandy(piece->getLogicPos(), type, piece->getColor(), 0);
}

// The piece rises a little and hovers, and the light on it does the same.
void EfxRainbowLight::lift(Target& target) {
    const Vec2 point = cells::pointOf(target.cell);
    // One carrier holds both scenes in the effects layer. The light is thus no child of the piece
    // and has to be given the same movement.
    Node* light = shows::put(shows::carrier(target.shine), shows::Layer::efx, point, shows::kShines);
    shows::put(target.glow.get(), light);
    // A nudge still running would pull at the position that the rise is about to set.
    target.piece->haltTagged(CtlGridMap::kNudgeTag);
    for (Node* node : {static_cast<Node*>(target.piece), light}) {
        // An action runs on one node at a time, so piece and light each get their own. The pointer
        // keeps the hover alive until the rise is over and the call starts it.
        const RefPtr<FiniteAction> hover = target.glow->getNodeAniByName("init copy", "ndAni", point);
        node->run(act::sequence(target.glow->getNodeAniByName("init", "ndAni", point), act::call([node, hover] {
                                    if (hover) node->run(act::repeatForever(hover));
                                })));
    }
}

void EfxRainbowLight::finale() {
    closeCircle();
    if (_efxType != kEfxRainbow) {
        options.level = kEfxFew;
        // The counter stays up until burstNext finds no target left.
        every("beatCandy", WexoConfig::_rainbowBeat, [this](float) { burstNext(); });
        return;
    }
    options.level = kEfxSome;
    shows::sound("Play_sound_die_candy_6_1");
    // The glows gather first, and the pieces burst together 2/15 s later. The counter goes down
    // after the last of them.
    for (Target& target : _targets) gatherGlow(target);
    once("guang3_end_1", kGlowGathers, [this](float) {
        for (Target& target : _targets) burst(target);
        reduceEfxCounter();
    });
}

// The rainbow's own cell, held since the start, is let go when the circle has closed,
// independently of the targets.
void EfxRainbowLight::closeCircle() {
    _circle->playAnim("out");
    finishAniAfter(_circle->getAnimTime("out"), [this] {
        _circle->leave();
        letGo();
    });
}

void EfxRainbowLight::gatherGlow(Target& target) {
    if (!target.glow) return;
    target.glow->playAnim("guang3");
    shows::leaveAfter(target.shine, kGlowGathers);
    // The parent is the carrier from lift. It leaves when "guang3" is over, later than or apart
    // from the shine, which has its own time.
    shows::leaveAfter(target.glow->getParent(), target.glow->getAnimTime("guang3"));
    // The scenes leave by their own timers from here on, and a second call for this target does
    // nothing.
    target.glow = target.shine = nullptr;
}

void EfxRainbowLight::burst(Target& target) {
    // Emptied first, so that a target bursts once at most, while the local pointer keeps the piece
    // alive through the hit.
    const RefPtr<GameCandy> piece = std::exchange(target.piece, nullptr);
    if (!piece) return;
    // Stops the hover from lift, which would repeat forever.
    piece->haltAll();
    piece->resetJumpCount();
    piece->setNeedBeatNaber();
    // The cell is free before it is hit, in the same order as in doWork.
    target.hold.letGo();
    beatObj(target.cell);
}

void EfxRainbowLight::burstNext() {
    while (_burst < _targets.size() && !_targets[_burst].piece) ++_burst;
    // Of four targets with nothing lit in the second, three ticks burst the first, third and
    // fourth. The next tick steps past the end, stops the timer and lowers the counter.
    if (_burst == _targets.size()) {
        cancel("beatCandy");
        return reduceEfxCounter();
    }
    gatherGlow(_targets[_burst]);
    // The index stays here: the burst sets the piece to null, and the next tick moves on because
    // of that.
    burst(_targets[_burst]);
}

}   // namespace

// One class serves the plain rainbow and its pairs with specials; _efxType tells convert and
// finale which it is.
EfxCandyDie* make::rainbowEffect() {
    return createRef<EfxRainbowLight>();
}
