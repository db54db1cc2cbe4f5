/*
 * Takes a person to a cell in three phases: entry copies the event's parameters into members, idle
 * sets out, and exit stops whoever is still under way. _idleDone holds the callback of the idle
 * phase in the meantime; whoever ends the phase takes it out, so it is handed on only once.
 */
#include "game/base_world/characters/states/MovingDelegate.h"

#include "game/base_world/characters/Movement.h"
#include "game/base_world/characters/states/MoveUtils.h"

#include <utility>

namespace bworld {

void CDelegate4Moving::entry(State* state, const Actions& actions, Callback done) {
    const zyrutils::MapRhombusGrid* floor = character().getMapRhombusGrid();
    _orientation = MoveUtils::getOrientation(params());
    _ignoreCharacter = MoveUtils::getIgnoreCharacter(params());
    _flashToEnd = MoveUtils::getFlashToEnd(params());
    // Eight directions win over four when both are asked for. When neither is, the floor decides,
    // and without a floor there are no oblique steps.
    _supportOblique = MoveUtils::getSupportOblique(params()) ||
                      (!MoveUtils::getSupportStraight(params()) && floor && floor->isAllowCornerStep());
    execStateActList(state, actions, done);
}

void CDelegate4Moving::idle(State* state, const Actions& actions, Callback done) {
    _idleDone = std::move(done);
    const auto onArrived = _life.guard([this, state, actions](const std::string& lastOrientation) {
        if (!_idleDone) return;   // the state is being left
        // Turns them only if a side was asked for and the way didn't already end in it.
        if (!_orientation.empty() && _orientation != lastOrientation)
            figure().changePoseAndOrientation(pose::kStanding, _orientation);
        endIdle(state, actions);
    });
    const auto target = MoveUtils::getMoveDesAndAct(params());
    if (!target || !setOut(*target, onArrived)) endIdle(state, actions);
}

void CDelegate4Moving::exit(State* state, const Actions& actions, Callback done) {
    // Takes _idleDone out before stopMoving, so that an arrival reported during the stop does
    // nothing. The idle phase is then reported done before the actions of the exit run.
    const Callback leave = _life.guard([this, state, actions, done, idleDone = std::exchange(_idleDone, {})] {
        zyrutils::call(idleDone);
        execStateActList(state, actions, done);
    });
    Movement* movement = character().getMoveMgr();
    if (movement->isMoving() || movement->isAboutToMove())
        movement->stopMoving(leave);
    else
        leave();
}

bool CDelegate4Moving::setOut(engine::Vec2 target, const std::function<void(const std::string&)>& onArrived) {
    Movement* movement = character().getMoveMgr();
    // Flying is given neither _ignoreCharacter nor _flashToEnd.
    if (_type == MoveConfig::MOVE_TYPE::fly) return movement->flyTo(target, _type, onArrived, _supportOblique);
    return movement->moveTo(target, _type, onArrived, _ignoreCharacter, _supportOblique, _flashToEnd);
}

void CDelegate4Moving::endIdle(State* state, const Actions& actions) {
    execStateActList(state, actions, std::exchange(_idleDone, {}));
}

}   // namespace bworld
