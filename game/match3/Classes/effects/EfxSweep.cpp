/*
 * Moves a band of hits outwards from _logicPos by a repeating timer. startSweep stores the shape,
 * and each step takes the arms one cell further, spreading honey, hitting, and nudging the pieces
 * just outside the band. The first step without a cell in use ends the timer, frees the held cells
 * and lowers the counter. The scenes are not tied to this: a derived effect shows them and has
 * them cleared when their animation is over.
 */
#include "game/match3/Classes/effects/EfxSweep.h"

#include "game/match3/Classes/effects/light/ParticleTool.h"
#include "game/match3/Classes/pieces/Cells.h"

#include <cmath>

using namespace engine;
using shows::named;

namespace {

constexpr char kWalk[] = "SCHEDULE_KEY_EfX_CANDY_CROSS";

Vec2 pushTowards(LogicPos way) {
    // The sign of y turns between board steps and points: a step of (0, 1) becomes a push of (0,
    // -20).
    return {20 * way.x, -20 * way.y};
}

}   // namespace

void EfxSweep::onExit() {
    clearScenes();   // a level may be left before they end
    EfxCandyDie::onExit();
}

void EfxSweep::startSweep(const Shape& shape) {
    _shape = shape;
    every(kWalk, 1 / 12.f, [this](float) { step(); });
}

void EfxSweep::step() {
    const bool isCross = _shape.horizontal && _shape.vertical;
    // The arms begin one cell away from the centre, so a straight sweep deals with the cells
    // beside the centre here. In a cross, its own arms reach them.
    if (++_reach == 1 && !isCross) {
        const LogicPos across = _shape.horizontal ? LogicPos(0, 1) : LogicPos(1, 0);
        if (_shape.beside > 0) {
            // Both cells get their honey before either is hit, so no spread sees the outcome of a
            // hit.
            for (const LogicPos cell : {_logicPos - across, _logicPos + across}) spreadHoney(_logicPos, cell);
            for (const LogicPos cell : {_logicPos - across, _logicPos + across}) beatObj(cell, _logicPos);
        }
        pushAside(_logicPos, across);
    }

    bool acted = false;
    for (const ZYR_DIR dir : m3::kDirections) {
        const LogicPos forward = m3::neighbour({}, dir), cell = _logicPos + forward * float(_reach);
        // An arm that has left the board is passed over while the other goes on. With rows 0 to 8
        // in use and the centre in row 3, one arm ends after three cells, the other after five,
        // and the sixth step finds nothing and finishes.
        if (!(forward.x != 0 ? _shape.horizontal : _shape.vertical) || !cells::used().contains(cell)) continue;
        acted = true;
        sweepAcross(cell, forward);
    }
    if (acted) return;
    cancel(kWalk);
    letGo();
    reduceEfxCounter();
}

void EfxSweep::sweepAcross(LogicPos middle, LogicPos forward) {
    // The other axis, without a sign: both (1, 0) and (-1, 0) give (0, 1).
    const LogicPos across(std::abs(forward.y), std::abs(forward.x));
    // Each lane of the band takes honey from its own cell one step back, and again before the
    // hits.
    for (int i = -_shape.beside; i <= _shape.beside; ++i)
        spreadHoney(middle + across * float(i) - forward, middle + across * float(i));
    for (int i = -_shape.beside; i <= _shape.beside; ++i) beatObj(middle + across * float(i), _logicPos);

    // The four pieces in the corners of a cross have two arms beside them: they give way aslant.
    if (_reach > 1 || !_shape.horizontal || !_shape.vertical) return pushAside(middle, across);
    // Only the vertical arms do this, or each corner would be nudged twice. Forward (0, -1) with
    // side (1, 0) pushes that corner piece by (20, 20).
    if (forward.y != 0)
        for (const LogicPos side : {across, -across}) nudge(middle + side, pushTowards(forward + side), true);
}

void EfxSweep::pushAside(LogicPos middle, LogicPos across) {
    for (const LogicPos side : {-across, across})
        nudge(middle + side * float(_shape.beside + 1), pushTowards(side), _shape.pushesAtOnce);
}

shows::Scene* EfxSweep::showLine(CANDY_TYPE stripes, CANDY_COLOR color) {
    return shows::put(shows::scene(named("Candy_Die_", stripes, "_", color)), this);
}

void EfxSweep::raiseDust(shows::Scene* line, CANDY_COLOR color, float runsAfter) {
    line->once("dust", runsAfter + kDustDelay, [this, line, color](float) {
        ParticleTool::playHVParticle(dustHolder(line, 1), dustHolder(line, 2), color);
    });
}

Node* EfxSweep::dustHolder(shows::Scene* scene, int number) {
    Node* holder = scene->getByName(named("tou", number));
    // A scene without this node gives null, and nothing is remembered for it.
    if (holder) _dustHolders.push(holder);
    return holder;
}

// Can run a second time from onExit, as the list of holders is empty by then.
void EfxSweep::clearScenes() {
    for (Node* holder : _dustHolders) holder->clear();
    _dustHolders.clear();
    clear();
}
