// What clears diamonds: a bomb, and two of them.

#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/effects/Effects.h"
#include "game/match3/Classes/effects/EfxCandyDie.h"
#include "game/match3/Classes/effects/light/CaptureNode.h"
#include "game/match3/Classes/effects/light/EffectShockWave.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Shows.h"

#include <cmath>

using namespace engine;
using cells::board;
using shows::named;

namespace {

constexpr int kRadius = 2;
constexpr char kWalk[] = "SCHEDULE_KEY_EfX_CANDY_BOMB";

// The cells from `nearest` to `farthest` steps away, row by row.
std::vector<LogicPos> diamond(LogicPos centre, int nearest, int farthest) {
    std::vector<LogicPos> cells;
    for (int y = -farthest; y <= farthest; ++y) {
        for (int x = -farthest; x <= farthest; ++x) {
            const int steps = std::abs(x) + std::abs(y);
            if (steps >= nearest && steps <= farthest) cells.push_back(centre + LogicPos(float(x), float(y)));
        }
    }
    return cells;
}

// How far a blast pushes the piece that lies so many columns and rows away.
Vec2 pushAt(LogicPos away) {
    constexpr Vec2 kPushes[4][4] = {
        {{}, {}, {}, {20, 0}}, {{}, {}, {20, 20}, {14, 6}}, {{}, {20, 20}, {20, 20}, {}}, {{0, 20}, {6, 14}, {}, {}}};
    const int column = int(std::abs(away.x)), row = int(std::abs(away.y));
    if (column > 3 || row > 3) return {};
    const Vec2 push = kPushes[row][column];
    return {away.x < 0 ? -push.x : push.x, away.y > 0 ? -push.y : push.y};
}

class EfxBlast : public EfxCandyDie {
protected:
    shows::Scene* explosion() const { return shows::scene(named("Candy_Die_5_", _candyColor)); }

    void scorch(LogicPos centre) const {
        for (const LogicPos cell : diamond(centre, 0, kRadius)) {
            if (!board().getTile(cell)) continue;
            shows::Scene* plate =
                shows::put(shows::scene("Candy_Die_5di"), shows::Layer::efxDownOne, cells::pointOf(cell));
            shows::playOnce(plate, named("out", _candyColor));
        }
    }

    void sendShockWave() const {
        const LyGame* screen = M3GVar::_lyGame;
        CaptureNode* capture = screen ? screen->getCaptureNode() : nullptr;
        EffectShockWave* wave = capture ? EffectShockWave::createEffectShockWave() : nullptr;
        if (!wave) return;
        wave->setCenter(anchorInWorld());
        wave->setMaxRadius(200);
        wave->setSpeed(1000);
        wave->setShockParam(30, 10.1f, 120);
        wave->setRepeat(1);
        capture->addChildEffect(wave);
    }
};

// All pieces within two steps, the nearer ones a frame before the others.
class EfxCandyBomb : public EfxBlast {
public:
    using EfxBlast::start;
    void start(LogicPos cell, CANDY_COLOR color) override;

private:
    void blast(shows::Scene* scene);
    void step();

    int _reach = 0;
};

// Four diamonds, one after the other, round the four neighbours of its cell.
class EfxCandyBigBomb : public EfxBlast {
public:
    using EfxBlast::start;
    void start(const s_candy_mes& first, const s_candy_mes& second) override;

private:
    void step();

    int _waves = 0;
};

void EfxCandyBomb::start(LogicPos cell, CANDY_COLOR color) {
    placeAt(cell, color);
    shows::Scene* scene = shows::put(explosion(), this);
    if (options.flyWithCandyX) return blast(scene);
    shows::sound("Play_sound_die_candy_5_1");
    scene->playAnim("in", [this, scene](float) { blast(scene); });
}

void EfxCandyBomb::blast(shows::Scene* scene) {
    shows::sound("Play_sound_die_candy_5");
    shows::shake(kShakeBomb);
    scene->playAnim("out");
    scorch(_logicPos);
    for (const LogicPos cell : diamond(_logicPos, kRadius + 1, kRadius + 2))
        if (const Vec2 push = pushAt(cell - _logicPos); push != Vec2()) nudge(cell, push, true);
    if (!options.noShockWave) sendShockWave();
    every(kWalk, 1 / 60.f, [this](float) { step(); });
    finishAniAfter(scene->getAnimTime("out"));
}

void EfxCandyBomb::step() {
    ++_reach;
    for (const LogicPos cell : diamond(_logicPos, _reach, _reach)) {
        spreadHoney(_logicPos, cell);
        if (board().getCandy(cell)) beatObj(cell);
    }
    if (_reach < kRadius) return;
    cancel(kWalk);
    reduceEfxCounter();
}

void EfxCandyBigBomb::start(const s_candy_mes& first, const s_candy_mes& second) {
    takePair(first, second);
    options.level = kEfxSome;
    shows::sound("Play_sound_begin_candy_4_2");
    showPair("efxCrush_L_move3", first, second);
    // Never seen: it only tells how long the effect stays.
    shows::Scene* unseen =
        shows::put(shows::scene("efxCrush_L_Bomb"), shows::Layer::candy, getPosition(), shows::kAbovePieces);
    unseen->playAnim(named("in", _candyColor));
    unseen->setVisible(false);
    once("efx_bigB_step_start", 1 / 12.f, [this, unseen = WeakPtr(unseen)](float) {
        const std::string blast = named("blast", _candyColor);
        finishAniAfter(unseen ? shows::playOnce(unseen, blast)->getAnimTime(blast) : 0);
    });
    every(kWalk, 1 / 6.f, [this](float) { step(); }, {.delay = 0.25f});
    once("efx_bigB_jump_start", 0.15f, [=](float) {
        if (LyGame* screen = M3GVar::_lyGame) screen->startJumpCandy(first.pos, second.pos);
    });
}

void EfxCandyBigBomb::step() {
    constexpr ZYR_DIR kWaves[] = {kUp, kLeft, kRight, kDown};
    if (_waves == std::ssize(kWaves)) {
        cancel(kWalk);
        letGo();
        return reduceEfxCounter();
    }
    const LogicPos centre = m3::neighbour(_logicPos, kWaves[_waves++]);
    for (const LogicPos cell : diamond(centre, 0, kRadius)) {
        spreadHoney(_logicPos, cell);
        beatObj(cell);
    }
    scorch(centre);
    shows::playOnce(shows::put(explosion(), shows::Layer::candy, cells::pointOf(centre), shows::kAbovePieces), "out");
    sendShockWave();
    shows::shake(kShakeBigBomb);
    shows::sound("Play_sound_die_candy_5", 0);
}

}   // namespace

EfxCandyDie* make::bombEffect() {
    return createRef<EfxCandyBomb>();
}

EfxCandyDie* make::bigBombEffect() {
    return createRef<EfxCandyBigBomb>();
}
