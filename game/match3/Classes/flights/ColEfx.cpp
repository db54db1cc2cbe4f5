/*
 * Takes something collected from the board to its goal's cell and keeps two tallies on the way.
 * Each startFlyAnim fills in a Trip, fly counts the flight and has planFlight design it, and
 * setOut runs the result on the carrier. The level's count covers the time from fly to the very
 * end, the goal's queue only the stretch from setOut to arrival. This node and its carrier hang in
 * different places, so the callbacks hold the node weakly.
 */
#include "game/match3/Classes/flights/ColEfx.h"

#include "engine/actions/act.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/UI/game/CellGoal.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/flights/Flight.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/LevelMemory.h"
#include "game/match3/Classes/pieces/Shows.h"

using namespace engine;

int ColEfx::getEfxCount() {
    return *LevelMemory::get().flights;
}

void ColEfx::resetEfxCount() {
    // A new counter instead of a zero: earlier flights keep the old one and lower that, so they
    // can't push the new count below 0.
    LevelMemory::get().flights = std::make_shared<int>();
}

void ColEfx::startFlyAnim(GameCandy* piece) {
    flyFromCell({.goal = _goal,
                 .piece = piece,
                 .type = piece->getType(),
                 .color = piece->getColor(),
                 .cell = piece->getLogicPos()});
}

void ColEfx::startFlyAnim(TileObj* object, WIN_CANDY goal) {
    flyFromCell({.goal = goal, .object = object, .cell = object->getLogicPos()});
}

void ColEfx::startFlyAnim(LogicPos cell, Vec2 start, int goalIndex, WIN_CANDY goal, int count, CANDY_COLOR color,
                          CANDY_TYPE type) {
    _goalIndex = goalIndex;
    _count = std::max(count, 1);
    fly({.goal = goal, .type = type, .color = color, .cell = cell, .from = start});
}

void ColEfx::flyFromCell(Trip trip) {
    _goalIndex = CtlWinCondition::getInstance()->getConditionIndex(trip.goal);
    trip.from = cells::pointOf(trip.cell);
    fly(trip);
}

void ColEfx::fly(Trip trip) {
    const Node* flights = shows::layer(shows::Layer::flights);
    // This comes before the count is raised, so a flight without a goal on the bar keeps nothing
    // waiting.
    if (!flights || _goalIndex < 0) return leave();

    const std::shared_ptr<int> count = LevelMemory::get().flights;
    ++*count;
    _underWay.take([count](bool) { --*count; });

    trip.to = flights->toLocal(CtlWinCondition::getInstance()->getGoalPosition(_goalIndex));
    // A change of 0 only reads the queue. The flight joins it in setOut, after its wait.
    trip.earlier = changeQueue(0);
    const Flight flight = planFlight(trip);
    if (flight.wait > 0)
        once("ColEfx_move", flight.wait, [this, flight](float) { setOut(flight); });
    else
        setOut(flight);
}

void ColEfx::setOut(const Flight& flight) {
    const int queued = flight.queues ? 1 : 0;
    const int ahead = changeQueue(queued);
    const auto arrive = [self = WeakPtr(this), queued] {
        if (!self) return;
        self->changeQueue(-queued);
        const LyGame* screen = M3GVar::_lyGame;
        if (CellGoal* cell = screen ? screen->getCellGoal(self->_goalIndex) : nullptr) cell->updateLbGoal(self->_count);
    };
    const auto finish = [self = WeakPtr(this)] {
        if (!self) return;
        self->_underWay.spend();
        self->leave();
    };
    // With 3 ahead and a spacing of 1/6 second the carrier starts half a second late. The goal is
    // counted before afterwards runs, but the flight stays under way until that is over.
    flight.carrier->run(act::sequence(act::delay(float(ahead) * flight.spacing), flight.way.get(), act::call(arrive),
                                      flight.afterwards.get(), act::call(finish), act::removeSelf()));
}

int ColEfx::changeQueue(int change) {
    std::vector<float>& queues = CtlWinCondition::getInstance()->getAnimTimeArray();
    if (_goalIndex >= std::ssize(queues)) return 0;
    // Answers the length before the change: one more joining a queue of 2 gets 2 and leaves 3.
    return int(std::exchange(queues[_goalIndex], queues[_goalIndex] + float(change)));
}

ColEfx* ColEfxFactory::create(WIN_CANDY goal) {
    ColEfx* flight = shows::put(createRef<ColEfx>(), M3GVar::_IG_TileMap);
    flight->_goal = goal;
    return flight;
}
