#pragma once

#include "engine/controls/ScrollView.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

#include <string>
#include <vector>

namespace building {

// The list on the task board: rows of one height, from the top down, that scroll when there are more than fit.
// A row's layer is named after its task, and its tag is the place that it has or is on its way to.
class BoardRows {
public:
    using Row = zyrutils::ZUVorbelLayer;

    static constexpr float kMoveSeconds = 0.15f;

    void setRowHeight(int height) { _rowHeight = height; }
    void setSpacing(int spacing) { _spacing = spacing; }
    void placeInto(engine::Node* holder);   // fills it
    bool isPlaced() const { return _view != nullptr; }

    const std::vector<engine::RefPtr<Row>>& all() const { return _rows; }
    Row* find(const std::string& task) const;
    bool isFree(int place) const;

    void add(Row* row, const std::string& task, int place);
    void move(Row* row, int place);   // glides there
    void remove(Row* row);

private:
    engine::Vec2 positionOf(int place) const;
    void fitHeight();

    engine::RefPtr<engine::ScrollView> _view;
    engine::RefPtr<engine::Node> _top;   // rows hang from it, so they stay put when the list grows
    std::vector<engine::RefPtr<Row>> _rows;
    int _rowHeight = 0, _spacing = 0;
};

}   // namespace building
