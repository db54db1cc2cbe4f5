/*
 * Sets a person's pose and side when a state is entered. Standing goes on with its actions at
 * once, whereas sitting and flash pass them to the figure as a callback through thenGoOn, so those
 * phases last until the figure calls back.
 */
#include "game/base_world/characters/states/PoseDelegates.h"

#include "game/base_world/characters/CharacterNames.h"
#include "game/base_world/characters/states/MoveUtils.h"

namespace bworld {

void CDelegate4Standing::entry(State* state, const Actions& actions, Callback done) {
    figure().changePoseAndOrientation(pose::kStanding, MoveUtils::getOrientation(params()));
    execStateActList(state, actions, done);
}

void CDelegate4Sitting::entry(State* state, const Actions& actions, Callback done) {
    figure().changePoseAndOrientation(pose::kSitting, MoveUtils::getOrientation(params()), false, false,
                                      thenGoOn(state, actions, std::move(done)));
}

void CDelegate4Sitting::exit(State* state, const Actions& actions, Callback done) {
    // The empty side asks for no turn of its own.
    figure().changePoseAndOrientation(pose::kStanding, "");
    execStateActList(state, actions, done);
}

void CDelegate4Flash::entry(State* state, const Actions& actions, Callback done) {
    figure().resetAction();
    // The jump comes before the change of pose, so the pose is set on the new cell. Without a cell
    // they stay where they are and only the rest is done.
    if (const auto cell = MoveUtils::getMoveDesAndAct(params())) figure().jumpTo(*cell);
    figure().changePoseAndOrientation(pose::kStanding, MoveUtils::getOrientation(params()), true, false,
                                      thenGoOn(state, actions, std::move(done)));
}

}   // namespace bworld
