#include "game/match3/Classes/pieces/Hop.h"

#include "engine/actions/act.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/LevelMemory.h"
#include "game/match3/Classes/tiles/CellHold.h"

#include <memory>

using namespace engine;
using cells::board;

std::optional<Hop> Hop::find(const GameCandy& piece, LogicPos from) {
    std::vector<LogicPos> free = cells::where([](const CtlGrid& cell) {
        return cell.canFakeBeat() && !cell.isTileLock() && cell.getCandy() &&
               cell.getCandy()->getType() == kCandyNormal;
    });
    if (free.empty()) return {};
    if (piece.getType() == kCandyFilbert) {
        const float lowest = std::max(from.y, free.front().y);
        std::erase_if(free, [&](LogicPos cell) { return cell.y > lowest; });
    }
    return Hop{from, *cells::anyOf(free)};
}

void Hop::whenFree(GameCandy* box, const GameCandy& piece, std::function<void(std::optional<Hop>)> leap) {
    const std::optional<Hop> hop = find(piece, box->getLogicPos());
    if (hop || board().getMapState()) return leap(hop);
    workLater(box, "Hop_whenFree", 0.1f, [=, &piece] { whenFree(box, piece, leap); });
}

FiniteAction* Hop::jump() const {
    return act::jumpTo(seconds(), cells::pointOf(to), 100, 1);
}

void Hop::start(GameCandy* piece, FiniteAction* meanwhile, std::function<void()> landed) const {
    const auto land = [piece, to = to, hold = std::make_shared<CellHold>(to), landed = std::move(landed)] {
        if (GameCandy* replaced = board().getCandy(to)) replaced->removeSelf();
        board().setCandy(to, piece);
        piece->setLocalZ(piece->kind().z);
        hold->letGo();
        landed();
    };
    piece->run(act::sequence(act::spawn(jump(), meanwhile), act::call(land)));
}
