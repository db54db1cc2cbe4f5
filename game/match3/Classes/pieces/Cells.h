#pragma once

#include "engine/time/Random.h"
#include "game/match3/Classes/board/CtlGridMap.h"
#include "game/match3/Classes/pieces/GameCandy.h"
#include "game/match3/Classes/tiles/GameTile.h"

#include <functional>
#include <optional>
#include <vector>

// How pieces and effects look round the board.
namespace cells {

inline CtlGridMap& board() {
    return *CtlGridMap::getInstance();
}
// A cell's middle, in all layers of the board and of its effects.
inline engine::Vec2 pointOf(LogicPos cell) {
    return board().getGridPosition(cell);
}

// The columns and rows that the level uses.
struct Area {
    int left = 0, right = m3::kColumns - 1, top = 0, bottom = m3::kRows - 1;

    bool contains(LogicPos cell) const {
        return cell.x >= left && cell.x <= right && cell.y >= top && cell.y <= bottom;
    }
};
Area used();

void holdFor(LogicPos cell, float seconds);   // see GameTile::hold; nothing without a cell

// Null unless a piece of this class stands there.
template <class Piece> Piece* piece(LogicPos cell) {
    return dynamic_cast<Piece*>(board().getCandy(cell));
}
// All of this class that stand in a cell, row by row.
template <class Piece> std::vector<Piece*> pieces() {
    std::vector<Piece*> found;
    board().eachCell([&](CtlGrid& cell) {
        if (auto* piece = dynamic_cast<Piece*>(cell.getCandy())) found.push_back(piece);
    });
    return found;
}
// Row by row.
std::vector<LogicPos> where(const std::function<bool(const CtlGrid& cell)>& holds);
// `start`, and all that belongs to it through shared sides.
std::vector<LogicPos> connected(LogicPos start, const std::function<bool(LogicPos cell)>& belongs);

// One of them by chance.
template <class T> std::optional<T> anyOf(const std::vector<T>& candidates) {
    if (candidates.empty()) return {};
    return candidates[engine::rand31() % candidates.size()];
}
// The same, and out of the list, which isn't empty.
template <class T> T takeAny(std::vector<T>& candidates) {
    const auto drawn = candidates.begin() + engine::rand31() % candidates.size();
    T taken = *drawn;
    candidates.erase(drawn);
    return taken;
}

}   // namespace cells
