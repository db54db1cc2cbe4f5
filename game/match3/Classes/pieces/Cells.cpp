/*
 * Answers questions about the board's cells for the pieces: the area in use, the cells that meet a
 * condition, and groups that hang together.
 */
#include "game/match3/Classes/pieces/Cells.h"

#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"

#include <algorithm>

namespace cells {

Area used() {
    const IG_TileMap* view = M3GVar::_IG_TileMap;
    // Without a view the area is a default one.
    if (!view) return {};
    return {view->getMapMinX(), view->getMapMaxX(), view->getMapMinY(), view->getMapMaxY()};
}

void holdFor(LogicPos cell, float seconds) {
    if (GameTile* tile = board().getTile(cell)) tile->holdFor(seconds);
}

std::vector<LogicPos> where(const std::function<bool(const CtlGrid&)>& holds) {
    std::vector<LogicPos> found;
    board().eachCell([&](const CtlGrid& cell) {
        if (holds(cell)) found.push_back(cell.getLogicPos());
    });
    return found;
}

std::vector<LogicPos> connected(LogicPos start, const std::function<bool(LogicPos)>& belongs) {
    // The start belongs untested. The list is also the queue, walked by index because push_back
    // may move it. `belongs` has to turn down places off the board, as nothing else bounds the
    // search.
    std::vector<LogicPos> group{start};
    for (size_t i = 0; i < group.size(); ++i) {
        for (const ZYR_DIR dir : m3::kDirections) {
            const LogicPos next = m3::neighbour(group[i], dir);
            if (belongs(next) && std::ranges::find(group, next) == group.end()) group.push_back(next);
        }
    }
    return group;
}

}   // namespace cells
