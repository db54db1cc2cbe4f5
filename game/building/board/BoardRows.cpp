#include "game/building/board/BoardRows.h"

#include "engine/actions/act.h"

#include <algorithm>

using namespace engine;

namespace building {

void BoardRows::placeInto(Node* holder) {
    if (!holder || _view) return;
    Node* container = Node::create();
    container->setContentSize(holder->getContentSize());
    _top = Node::create();
    container->add(_top);
    _view = ScrollView::create(holder->getContentSize(), container);
    _view->setBounceable(false);
    _view->setSwallowTouches(false);
    for (Node* node : {holder, static_cast<Node*>(_view.get()), container, _top.get()})
        node->setCascadeOpacityEnabled(true);
    holder->add(_view);
    fitHeight();
}

BoardRows::Row* BoardRows::find(const std::string& task) const {
    const auto found = std::ranges::find(_rows, task, &Node::getName);
    return found == _rows.end() ? nullptr : found->get();
}

bool BoardRows::isFree(int place) const {
    return std::ranges::find(_rows, place, &Node::getTag) == _rows.end();
}

void BoardRows::add(Row* row, const std::string& task, int place) {
    row->setName(task);
    row->setTag(place);
    row->setPosition(positionOf(place));
    _top->add(row);
    _rows.emplace_back(row);
    fitHeight();
}

void BoardRows::move(Row* row, int place) {
    row->run(act::moveBy(kMoveSeconds, positionOf(place) - positionOf(row->getTag())));
    row->setTag(place);
    fitHeight();
}

void BoardRows::remove(Row* row) {
    row->leave();
    std::erase(_rows, row);
    fitHeight();
}

Vec2 BoardRows::positionOf(int place) const {
    return {0, -(place + 0.5f) * _rowHeight - float(place) * _spacing};
}

void BoardRows::fitHeight() {
    const Size view = _view->getViewSize();
    float height = view.height;
    for (const auto& row : _rows) height = std::max(height, -positionOf(row->getTag()).y + _rowHeight / 2.0f);
    _top->setPosition(view.width / 2, height);
    _view->setContentSize({view.width, height});
    _view->setContentOffset(_view->minContainerOffset());   // shows the top
}

}   // namespace building
