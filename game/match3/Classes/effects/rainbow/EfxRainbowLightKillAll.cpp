/*
 * Clears the board outward from the two swapped cells, in two passes over the same rings. The
 * first pass, step, marks what can be hit in one ring after another and queues each ring in
 * _waves. The second, stepRealBeat, begins 17/6 seconds later and takes the rings from the front
 * of that queue to hit them. It ends only when both the queue and _frontier are empty, so it can't
 * stop while the first pass is still walking.
 */
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/effects/Effects.h"
#include "game/match3/Classes/effects/EfxCandyDie.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Shows.h"

#include <deque>

using namespace engine;
using cells::board;

namespace {

constexpr float kBurstsAt = 17 / 6.f;

// Two rainbows clear the whole board. Ring by ring every piece begins to tremble; then the rings burst, ever faster.
class EfxRainbowLightKillAll : public EfxCandyDie {
public:
    using EfxCandyDie::start;
    void start(const s_candy_mes& first, const s_candy_mes& second) override;

private:
    void step();
    bool doom(LogicPos cell);   // false: there is nothing to hit
    void stepRealBeat();

    std::vector<LogicPos> _frontier;
    CtlGridMap::CellSet _reached;
    std::deque<std::vector<LogicPos>> _waves;   // marked, and still to burst
    int _waveCount = 0;
    int _beatDelay = 8;   // frames
};

void EfxRainbowLightKillAll::start(const s_candy_mes& first, const s_candy_mes& second) {
    _logicPos = first.pos;
    setPosition(cells::pointOf(first.pos.lerp(second.pos, 0.5f)));
    shows::sound("Play_sound_die_candy_6x6");
    if (LyGame* screen = M3GVar::_lyGame) screen->shakeKillAll();

    // By the side on which the first one lies.
    constexpr const char* kTimelines[] = {"", "in_shu_shangxia", "in_shu_xiashang", "in_heng_zuoyou", "in_heng_youzuo"};
    const char* timeline = kTimelines[m3::direction(second.pos, first.pos)];
    shows::Scene* scene = shows::put(shows::ownScene("efxCrush_L_KillAll"), this);
    finishAniAfter(shows::playOnce(scene, timeline)->getAnimTime(timeline));

    _frontier = {first.pos, second.pos};
    for (const LogicPos cell : _frontier) {
        // Both cells stay held a quarter second past the first burst, about 3.08 seconds in all.
        // They count as reached from the start, so no ring holds them.
        cells::holdFor(cell, kBurstsAt + 0.25f);
        _reached.set(m3::indexOf(cell));
    }
    step();
    once("stepRealBeat", kBurstsAt, [this](float) { stepRealBeat(); });
}

void EfxRainbowLightKillAll::step() {
    std::vector<LogicPos>& wave = _waves.emplace_back();
    // The exchange empties _frontier before the loop fills it with the next ring. Cells with
    // nothing to hit go into it too, so the walk gets past them to what lies behind.
    for (const LogicPos inner : std::exchange(_frontier, {})) {
        for (const ZYR_DIR dir : m3::kDirections) {
            const LogicPos cell = m3::neighbour(inner, dir);
            if (!m3::onBoard(cell) || _reached[m3::indexOf(cell)]) continue;
            _reached.set(m3::indexOf(cell));
            _frontier.push_back(cell);
            if (doom(cell)) wave.push_back(cell);
        }
    }
    // The pauses between rings are 4, 5, 6 and from then on 7 frames.
    if (!_frontier.empty())
        once("CHECK_WAIT_LOGICPOS", float(std::min(++_waveCount + 3, 7)) / 60, [this](float) { step(); });
}

bool EfxRainbowLightKillAll::doom(LogicPos cell) {
    if (!board().fakeBeat(cell)) return false;
    GameCandy* piece = board().getCandy(cell);
    // A fixed or locked piece doesn't tremble, but it is still hit with its ring.
    if (piece->canMoveBase() && !board().getTile(cell)->isLock()) piece->tremble(3, 7);
    return true;
}

void EfxRainbowLightKillAll::stepRealBeat() {
    if (_waves.empty() && _frontier.empty()) return reduceEfxCounter();
    if (!_waves.empty()) {
        for (const LogicPos cell : _waves.front()) {
            spreadHoney(_logicPos, cell);
            beatObj(cell);
        }
        _waves.pop_front();
    }
    // Shortened before it is used, so the pauses are 7, 6, 5 and from then on 4 frames.
    _beatDelay = std::max(_beatDelay - 1, 4);
    once("stepRealBeat", float(_beatDelay) / 60, [this](float) { stepRealBeat(); });
}

}   // namespace

EfxCandyDie* make::twoRainbowsEffect() {
    return createRef<EfxRainbowLightKillAll>();
}
