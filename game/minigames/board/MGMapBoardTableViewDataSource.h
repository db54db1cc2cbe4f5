#pragma once

#include "engine/controls/TableView.h"

namespace minigame {

// The rows of the list board: a card for each mini-game, and one more at the end.
class MGMapBoardTableViewDataSource : public engine::Ref, public engine::TableSource {
public:
    bool init();   // measures a card, so that the table is right from its first layout

    int numberOfCellsInTableView(engine::TableView*) override;
    engine::Size tableCellSizeForIndex(engine::TableView*, int) override { return _cellSize; }
    engine::TableCell* tableCellAtIndex(engine::TableView* table, int index) override;

private:
    engine::TableCell* createRow() const;

    engine::Size _cellSize;
};

}   // namespace minigame
