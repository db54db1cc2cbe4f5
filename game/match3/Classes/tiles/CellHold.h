#pragma once

#include "game/match3/Classes/tiles/GameTile.h"

// One hold on a cell, see GameTile::hold. It ends with `letGo`, and at the latest with whoever keeps it.
class CellHold {
public:
    CellHold() = default;
    explicit CellHold(LogicPos cell);   // holds nothing where there is no cell
    CellHold(CellHold&& other) noexcept : _tile(std::move(other._tile)) {}
    CellHold& operator=(CellHold&& other) noexcept;
    ~CellHold() { letGo(); }

    void letGo();

private:
    engine::WeakPtr<GameTile> _tile;
};
