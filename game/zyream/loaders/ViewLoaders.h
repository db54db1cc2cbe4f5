#pragma once

#include "engine/controls/TableView.h"
#include "game/zyream/loaders/NodeLoader.h"

namespace zyream {

class ScrollViewLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeSize(engine::Node* node, engine::Node* parent, const std::string& name, engine::Size size,
                              ZYRReader* reader) override;
    void onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name, bool check,
                               ZYRReader* reader) override;
    void onHandlePropTypeZYRFile(engine::Node* node, engine::Node* parent, const std::string& name, engine::Node* root,
                                 ZYRReader* reader) override;
    void onHandlePropTypeFloat(engine::Node* node, engine::Node* parent, const std::string& name, float value,
                               ZYRReader* reader) override;
    void onHandlePropTypeIntegerLabeled(engine::Node* node, engine::Node* parent, const std::string& name, int value,
                                        ZYRReader* reader) override;
};

// A table shows one file, the same in each of its three rows, until code gives it another source.
class TableViewLoader : public ScrollViewLoader {
public:
    class TableViewDataSource : public engine::Ref, public engine::TableSource {
    public:
        void addRow(engine::Node* node) { _rows.push(node); }
        int numberOfCellsInTableView(engine::TableView* table) override { return 3; }
        engine::Size tableCellSizeForIndex(engine::TableView* table, int index) override { return {50, 50}; }
        engine::TableCell* tableCellAtIndex(engine::TableView* table, int index) override;

    private:
        engine::RefVector<engine::Node> _rows;
    };

protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeZYRFile(engine::Node* node, engine::Node* parent, const std::string& name, engine::Node* root,
                                 ZYRReader* reader) override;
    void onHandlePropTypeTableviewZyrFile(engine::Node* node, engine::Node* parent, const std::string& name,
                                          const std::vector<engine::Node*>& roots, ZYRReader* reader) override;
    void onHandlePropTypeIntegerLabeled(engine::Node* node, engine::Node* parent, const std::string& name, int value,
                                        ZYRReader* reader) override;
};

}   // namespace zyream
