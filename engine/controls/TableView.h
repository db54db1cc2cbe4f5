#pragma once

#include "engine/controls/ScrollView.h"

#include <map>

namespace engine {

class TableView;

// A row of a table.
class TableCell : public Node {
public:
    static TableCell* create();
    int getIndex() const { return _index; }
    void setIndex(int index) { _index = index; }

private:
    int _index = -1;
};

// Where a table gets its rows from.
class TableSource {
public:
    virtual ~TableSource() = default;
    virtual int numberOfCellsInTableView(TableView* table) = 0;
    virtual Size tableCellSizeForIndex(TableView* table, int index) = 0;
    virtual TableCell* tableCellAtIndex(TableView* table, int index) = 0;
};

// A long list whose rows exist only while they are visible. The size of a row is asked again after the row was made,
// since some sources know it only then. Retains a source that is a Ref.
class TableView : public ScrollView {
public:
    enum FillOrder { fromTop = 0, fromBottom = 1 };

    static TableView* create(TableSource* source = nullptr, Size viewSize = {});
    bool init(TableSource* source, Size viewSize);

    void setSource(TableSource* source);
    TableSource* getSource() const { return _source; }
    void setFillOrder(int order);
    int getFillOrder() const { return _fillOrder; }

    // All rows anew; the list keeps its place, measured from its first row.
    void reload();
    void refreshCell(int index);
    TableCell* takeFreeCell();            // a used one, or null
    TableCell* cellAt(int index) const;   // null while it isn't visible

    void setViewSize(Size size) override;
    void setDirection(int direction) override;   // anything but horizontal is vertical

protected:
    void offsetChanged() override { updateCells(); }

private:
    struct Range {
        int from, to;   // rows, `to` excluded
    };
    bool isAcross() const { return getDirection() == horizontal; }
    float lengthOf(Size size) const { return isAcross() ? size.width : size.height; }
    float startOf(int index) const { return index > 0 ? _ends[index - 1] : 0; }
    float total() const { return _ends.empty() ? 0 : _ends.back(); }
    Range visibleRows() const;
    void measure();
    bool makeCell(int index);
    void putAway(int index);
    void updateCells();
    void updatePlaces();

    TableSource* _source = nullptr;
    RefPtr<Ref> _keptSource;
    int _fillOrder = fromTop;
    std::vector<float> _ends;   // of each row, from the first one on
    std::map<int, RefPtr<TableCell>> _shown;
    RefVector<TableCell> _free;
    bool _updating = false;
};

}   // namespace engine
