#include "engine/base/Single.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/Match3GameSystem.h"

match3::Match3GameSystem* match3::Match3GameSystem::getInstance() {
    return engine::Single<Match3GameSystem>::get();
}
void match3::Match3GameSystem::preloadRes() {}

CtlMoveLimit* CtlMoveLimit::getInstance() {
    return engine::Single<CtlMoveLimit>::get();
}
