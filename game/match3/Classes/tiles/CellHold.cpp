#include "game/match3/Classes/tiles/CellHold.h"

#include "game/match3/Classes/pieces/Cells.h"

#include <utility>

CellHold::CellHold(LogicPos cell) : _tile(cells::board().getTile(cell)) {
    if (_tile) _tile->hold();
}

CellHold& CellHold::operator=(CellHold&& other) noexcept {
    letGo();
    _tile = std::exchange(other._tile, nullptr);
    return *this;
}

void CellHold::letGo() {
    if (GameTile* tile = std::exchange(_tile, nullptr)) tile->letGo();
}
