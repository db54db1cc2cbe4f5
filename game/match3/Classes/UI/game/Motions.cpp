// Small motions that concern many pieces at once.

#include "engine/actions/act.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/zyr_utils/tools/Chance.h"

#include <array>
#include <utility>

using namespace engine;
using cells::board;

namespace {

constexpr float kBlastReach = 3;   // steps; the pieces within are gone anyway
constexpr float kRingInterval = 0.05f;
constexpr float kNudgeStep = 1 / 15.f;

}   // namespace

void LyGame::startJumpCandy(LogicPos first, LogicPos second) {
    _jumpCentre = first;
    _jumpFront = {first, second};
    _jumpChecked.reset();
    jumpStep();
}

void LyGame::jumpStep() {
    for (const LogicPos reached : std::exchange(_jumpFront, {})) {
        for (const ZYR_DIR dir : m3::kDirections) {
            const LogicPos next = m3::neighbour(reached, dir), way = next - _jumpCentre;
            if (!m3::onBoard(next) || _jumpChecked[m3::indexOf(next)]) continue;
            _jumpChecked.set(m3::indexOf(next));
            _jumpFront.push_back(next);
            GameCandy* candy = board().getCandy(next);
            if (candy && !board().getCtlGrid(next)->isTileLock() && std::abs(way.x) + std::abs(way.y) > kBlastReach)
                candy->playBigBombJump();
        }
    }
    if (!_jumpFront.empty()) once("jumpStep_start", kRingInterval, [this](float) { jumpStep(); });
}

void LyGame::startMoveLight() {
    std::array<GameCandy*, m3::kCells> candidates;
    for (int color = kColorRed; color <= kColorOrange; ++color) {
        int count = 0;
        board().eachCell([&](const CtlGrid& cell) {
            GameCandy* candy = cell.getCandy();
            if (candy && cell.canBeat() && candy->getType() == kCandyNormal && candy->getColor() == color &&
                candy->checkMoveLight())
                candidates[size_t(count++)] = candy;
        });
        if (count > 0) candidates[size_t(zyrutils::randomInt(0, count - 1))]->playMoveLight();
    }
}

void LyGame::candyMoveActionBySpe(LogicPos cell, Vec2 push, bool skip, bool noDelay) {
    if (skip || !board().canTouchMove(cell) || board().getState(cell) != kGridIdle) return;
    GameCandy* candy = board().getCandy(cell);
    if (candy->getCurPos() == push) return;

    candy->haltTagged(CtlGridMap::kNudgeTag);
    candy->setCurPos(push);
    const Vec2 home = board().getGridPosition(cell);
    FiniteAction* nudge = act::sequence(act::delay(noDelay ? 0 : kNudgeStep), act::moveTo(2 * kNudgeStep, home + push),
                                        act::moveTo(kNudgeStep, home), act::call([candy] { candy->setCurPos({}); }));
    candy->run(nudge)->setTag(CtlGridMap::kNudgeTag);
}
