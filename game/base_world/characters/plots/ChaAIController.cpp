/*
 * Keeps a loop going by timers and finished steps: mainLoop chooses between staying and strolling,
 * and either choice ends in wait, whose timer calls mainLoop again, or in send, whose callback
 * does. The status left by the last choice sets the odds of the next. Both idle waits and repeated
 * path searches use kIdleTimer, so detachFromAI can cancel either.
 */
#include "game/base_world/characters/plots/ChaAIController.h"

#include "engine/time/Random.h"
#include "game/base_world/characters/Character.h"
#include "game/base_world/characters/Ctl4ChaAnimation.h"
#include "game/base_world/characters/MoveConfig.h"

#include <utility>

namespace bworld {

namespace {

constexpr std::string_view kFirstTimer = "SCH_MAINLOOP", kIdleTimer = "SCH_IDLE";
constexpr float kFirstDelay = 0.5f;

// In 1,000.
constexpr int kStayOdds[] = {401, 901, 801};   // by status
constexpr int kWaitOdds = 801, kTurnOdds = 401;

constexpr int kReach = 3;   // of a stroll, in cells
constexpr int kMostTries = 10;

int below(int count) {
    return engine::rand31() % count;
}

// The draw is 0 to 999, so odds of 401 come true for 401 of the 1,000 values.
bool happens(int odds) {
    return below(1000) < odds;
}

}   // namespace

void ChaAIController::start(AI_MODE mode) {
    _status = Status::justStarted;
    _mode = mode;
    if (!std::exchange(_started, true)) _character.once(kFirstTimer, kFirstDelay, [this](float) { mainLoop(); });
}

void ChaAIController::detachFromAI() {
    _character.cancel(kFirstTimer);
    _character.cancel(kIdleTimer);
    _started = false;
    // Makes the callback of a step under way stale; otherwise, after a new start, it would run a
    // second loop beside the new one.
    ++_run;
}

void ChaAIController::mainLoop() {
    // After a walk 901 in 1,000 draws stay, after an action 801, and just after a start 401.
    if (happens(kStayOdds[int(_status)]) || _mode == AI_MODE::stayInPlace)
        doSomeAction();
    else
        moveAround(kMostTries);
}

void ChaAIController::doSomeAction() {
    _status = Status::acted;
    if (happens(kWaitOdds)) return wait();
    if (!happens(kTurnOdds)) return send({step::kActOnce, {{param::kAction, action::kTidyClothes}}});
    send({step::kStand, {{param::kOrientation, kOrientations[below(int(std::size(kOrientations)))].name}}});
}

// One try a frame, since a search in vain takes long.
void ChaAIController::moveAround(int triesLeft) {
    const zyrutils::MapRhombusGrid* floor = _character.getMapRhombusGrid();
    if (!floor || triesLeft == 0) return wait();

    const int dx = below(2 * kReach + 1) - kReach;
    int dy = below(2 * kReach + 1) - kReach;
    // An odd sum is made even: dx 0 and dy 3 give dy 4, one more than kReach. Comparing with 0
    // also catches negative sums, whose remainder is -1.
    if ((dx + dy) % 2 != 0) ++dy;   // else it would be a corner
    const engine::Vec2 here = _character.getCtl4Animation()->getGridPos(),
                       target = here + engine::Vec2(float(dx), float(dy));
    std::vector<zyrutils::RhombusPathNode> path;
    if (floor->findAPath(here, target, path) != zyrutils::kPathFound) {
        _character.once(kIdleTimer, 0, [this, triesLeft](float) { moveAround(triesLeft - 1); });
        return;
    }
    _status = Status::walked;
    send({step::kWalk, {{param::kCell, cellToText(target)}}});
}

void ChaAIController::wait() {
    // Draws 20 to 49 and divides as float, which keeps the tenths: a delay of 2.0 to 4.9.
    _character.once(kIdleTimer, float(below(30) + 20) / 10, [this](float) { mainLoop(); });
}

void ChaAIController::send(const stPotInfo& step) {
    _character.doPlot(step, [this, owner = engine::WeakPtr<Character>(&_character), run = _run](int, int) {
        // The owner is tested first, since _run may only be read while the person, and this
        // controller with them, still exists.
        if (owner && run == _run) mainLoop();
    });
}

}   // namespace bworld
