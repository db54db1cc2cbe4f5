/*
 * Plays a record back on the running level, one operation for each request. The level's own steps
 * ask for the next one through goToNextStep, while a swap of hidden layers sets the flag here and
 * goes on at once.
 */
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "game/merge6/Classes/merge6/scene/merge6Main.h"

#include <utility>

void OperationRecord::goToNextStep() {
    // Steps that take no time ask for the next one while they are being played: one loop for all of them, however many.
    _isNextWanted = true;
    // A request from inside a step only leaves the flag set. The loop further up the call stack
    // picks it up, so instant steps in a row don't nest.
    if (_isStepping) return;
    _isStepping = true;
    while (std::exchange(_isNextWanted, false) && !_stopped) playNextStep();
    _isStepping = false;
}

void OperationRecord::playNextStep() {
    auto* level = dynamic_cast<merge6Main*>(getMainLayerPointer());
    // Comes before the count, so a request without a running level skips no operation.
    if (!level) return;
    // With 3 operations, steps 0 to 2 play and the fourth request reports the end.
    if (++_step >= int(_operations.size())) return level->playOperationRecordOver();

    const engine::Json::List& operation = _operations[size_t(_step)].toList();
    if (operation.empty()) return;
    const int type = operation[0].toInt();
    std::vector<int> ints;
    for (size_t i = 1; i < operation.size(); ++i) ints.push_back(operation[i].toInt());

    switch (type) {
    case kDrag: return level->runPlayScreenStepDrag(std::move(ints));
    case kDragBack: return level->runPlayScreenStepDragBack(std::move(ints));
    case kAdButton: return level->runPlayScreenStepAdButton(std::move(ints));
    case kStepRelive: return level->runPlayScreenStepRelive(merge6::Relive::takeMovesBack);
    case kTimeRelive: return level->runPlayScreenStepRelive(merge6::Relive::addTime);
    case kRefreshRelive: return level->runPlayScreenStepRelive(merge6::Relive::dealAgain);
    case kExchange:
        merge6TilesGen::getInstance()->runStepExchangeSlotTiles(ints);
        _isNextWanted = true;
        return;
    default:
        if (type >= kAddShelf && type <= kMagicWand) level->runPlayScreenStepUseItem(type, std::move(ints));
    }
}
