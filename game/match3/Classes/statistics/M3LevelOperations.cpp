#include "game/match3/Classes/statistics/M3LevelOperations.h"

#include "game/match3/Classes/account/CtlMoveLimit.h"

void M3LevelUseOperationEventStatisticalManager::addUserOperation(kUserOperationType direction) {
    if (_running) _operations += std::to_string(direction);
}

void M3LevelUseOperationEventStatisticalManager::addInvaildStep() {
    if (_running) ++_invalidSteps;
}

void M3LevelUseOperationEventStatisticalManager::addExtraSteps(int steps) {
    if (_running) _extraSteps += steps;
}

void M3LevelUseOperationEventStatisticalManager::_clearCache() {
    _initialSteps = _invalidSteps = _extraSteps = 0;
    _operations.clear();
}

void M3LevelUseOperationEventStatisticalManager::_started() {
    _initialSteps = CtlMoveLimit::getInstance()->getMoveLimit();
}

void M3LevelUseOperationEventStatisticalManager::_sendEndEvents(kM3LevelEndType type) {
    _params.sendEnd("M3LevelUseOperation", type,
                    {{"initial_steps", _initialSteps},
                     {"invalid_steps", _invalidSteps},
                     {"extra_steps", _extraSteps},
                     {"last_steps", CtlMoveLimit::getInstance()->getMoveLimit()},
                     {"operation", _operations}});
}
