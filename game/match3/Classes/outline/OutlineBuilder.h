#pragma once

#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/outline/GamePalace.h"

#include <array>
#include <map>
#include <vector>

// Draws the outline of a region of the board out of small pieces: at each corner of each of its cells an edge, an outer
// or inner corner, or a filling. A piece is known to all cells that share its corner, so it is made once and goes when
// one of them changes. Without pictures nothing is built.
class OutlineBuilder {
public:
    // Cells that touch only at a corner get an outline each, or one together.
    explicit OutlineBuilder(bool separateDiagonals) : _separateDiagonals(separateDiagonals) {}
    virtual ~OutlineBuilder() = default;

    bool init(const std::string& inImage, const std::string& outImage);
    bool init(const Game9PalacesFactory& factory);   // which others may share
    void setLayer(engine::Node* parent, int z);      // the pieces belong to two layers that it makes there

    virtual void build();
    void buildAtPos(LogicPos cell);
    void eraseAtPos(LogicPos cell);
    void melt(LogicPos cell);   // it has left the region: its neighbours close the gap
    void clear();
    void reset();   // forgets the pieces, and leaves them where they are

protected:
    virtual bool isInside(LogicPos cell) const = 0;   // also asked off the board
    virtual void show(GamePalace* piece, LogicPos cell, engine::Vec2 corner);

    std::vector<GamePalace*> piecesAt(LogicPos cell) const;
    std::vector<GamePalace*> allPieces() const;
    void forget(LogicPos cell);

private:
    struct Rule;
    struct Cell {
        std::vector<uint32_t> pieces;        // ids of all that touch it
        std::array<uint32_t, 4> corners{};   // and of the last one at each corner
    };

    void apply(const Rule& rule, LogicPos cell);
    void enter(uint32_t id, LogicPos cell, int corner);

    bool _separateDiagonals;
    Game9PalacesFactory _factory;
    std::array<Cell, m3::kCells> _cells;
    std::map<uint32_t, engine::RefPtr<GamePalace>> _live;
    engine::WeakPtr<engine::Node> _inLayer, _outLayer;
};
