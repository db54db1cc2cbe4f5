/*
 * Feeds a queue of steps to a person one by one: the callback of each step leads back to
 * doNextPlot, which sends the next. The segment number ties callbacks to the list they came from,
 * and the reference they hold keeps the helper alive.
 */
#include "game/base_world/characters/plots/CharacterHelper.h"

#include "game/base_world/characters/Character.h"

#include <utility>

namespace bworld {

CharacterHelper* CharacterHelper::create(Character* character) {
    return engine::createRef<CharacterHelper>(character);
}

bool CharacterHelper::init(Character* character) {
    _character = character;
    return character != nullptr;
}

void CharacterHelper::doPlots(const std::vector<stPotInfo>& steps, PlotDone done) {
    _done = std::move(done);
    _queue.assign(steps.begin(), steps.end());
    _segment = _character ? _character->beginPlotSegment() : 0;
    doNextPlot(_segment, 0);
}

void CharacterHelper::doNextPlot(int segment, int stepNumber) {
    const engine::RefPtr<Character> character = _character.get();
    if (!character || character->getPlotSegment() != _segment || _queue.empty()) {
        if (character) character->endPlotSegment(_segment);
        // Emptied before the call, so it runs once and may itself start a new list with its own
        // callback.
        if (const PlotDone done = std::exchange(_done, {})) done(segment, stepNumber);
        return;
    }
    const stPotInfo step = std::move(_queue.front());
    _queue.pop_front();
    // Worked out before doPlot, whose callback may change both. Of three steps without a done,
    // only the third isn't awaited.
    const bool isAwaited = _done || !_queue.empty();
    character->doPlot(_segment, step, [helper = engine::RefPtr<CharacterHelper>(this)](int segment, int number) {
        if (segment == helper->_segment) helper->doNextPlot(segment, number);   // else it plays another list by now
    });
    if (!isAwaited) character->endPlotSegment(segment);
}

}   // namespace bworld
