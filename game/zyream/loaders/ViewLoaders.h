/*
 * Declares the loaders for scroll views and for tables, which extend them. The table loader brings
 * its own data source, which holds the row nodes and hands them out inside cells. Loading fills
 * that source through addRow, and the table later queries it for count, size and cells.
 */
#pragma once

#include "engine/controls/TableView.h"
#include "game/zyream/loaders/NodeLoader.h"

namespace zyream {

class ScrollViewLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeSize(const Property& property, engine::Size size) override;
    void onHandlePropTypeCheck(const Property& property, bool check) override;
    void onHandlePropTypeZYRFile(const Property& property, engine::Node* root) override;
    void onHandlePropTypeFloat(const Property& property, float value) override;
    void onHandlePropTypeIntegerLabeled(const Property& property, int value) override;
};

// A table shows one file, the same in each of its three rows, until code gives it another source.
class TableViewLoader : public ScrollViewLoader {
public:
    // Reference counted, so the table can keep it after createNode returns.
    class TableViewDataSource : public engine::Ref, public engine::TableSource {
    public:
        void addRow(engine::Node* node) { _rows.push(node); }
        // A fixed count, whatever addRow has stored: cells without a row are empty, and rows from
        // the fourth on aren't requested.
        int numberOfCellsInTableView(engine::TableView* table) override { return 3; }
        engine::Size tableCellSizeForIndex(engine::TableView* table, int index) override { return {50, 50}; }
        engine::TableCell* tableCellAtIndex(engine::TableView* table, int index) override;

    private:
        // In the order of the cells' indexes. Rows stay listed here while they move from cell to
        // cell.
        engine::RefVector<engine::Node> _rows;
    };

protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeZYRFile(const Property& property, engine::Node* root) override;
    void onHandlePropTypeTableviewZyrFile(const Property& property, const std::vector<engine::Node*>& roots) override;
    void onHandlePropTypeIntegerLabeled(const Property& property, int value) override;
};

}   // namespace zyream
