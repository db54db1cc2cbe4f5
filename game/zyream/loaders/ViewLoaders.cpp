/*
 * Creates scroll views and tables and connects them with the content loaded from other scene
 * files. A scroll view takes one root node as its container. A table instead gets its roots as
 * rows of a data source made together with it, and then asks that source for cells. Names a loader
 * doesn't know pass from the table loader to the scroll view loader and on to NodeLoader.
 */
#include "game/zyream/loaders/ViewLoaders.h"

#include "engine/base/Log.h"
#include "game/zyream/loaders/Setters.h"

using namespace engine;

namespace zyream {

engine::Node* ScrollViewLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return ScrollView::create();
}

void ScrollViewLoader::onHandlePropTypeSize(const Property& property, engine::Size size) {
    // The container keeps its own size.
    if (property.name != "contentSize") return NodeLoader::onHandlePropTypeSize(property, size);
    static_cast<ScrollView*>(property.node)->setViewSize(size);
}

void ScrollViewLoader::onHandlePropTypeCheck(const Property& property, bool check) {
    static constexpr Setter<ScrollView, bool> kSetters[] = {
        {"clipsToBounds", &ScrollView::setClipping},
        {"bounces", &ScrollView::setBounceable},
    };
    if (!set(kSetters, property, check)) NodeLoader::onHandlePropTypeCheck(property, check);
}

void ScrollViewLoader::onHandlePropTypeZYRFile(const Property& property, engine::Node* root) {
    if (property.name != "container") return NodeLoader::onHandlePropTypeZYRFile(property, root);
    // Without a root the view keeps the container it has, and the inset isn't updated.
    if (!root) return log("A scroll view lacks the file of its container");
    auto* view = static_cast<ScrollView*>(property.node);
    view->setContainer(root);
    // Comes after setContainer, so that the inset is worked out for the new container.
    view->updateInset();
}

void ScrollViewLoader::onHandlePropTypeFloat(const Property& property, float value) {
    if (property.name != "scale") return NodeLoader::onHandlePropTypeFloat(property, value);
    // One number scales both axes, and it acts on the view itself, not on its container.
    property.node->setScale(value);
}

void ScrollViewLoader::onHandlePropTypeIntegerLabeled(const Property& property, int value) {
    if (property.name != "direction") return NodeLoader::onHandlePropTypeIntegerLabeled(property, value);
    static_cast<ScrollView*>(property.node)->setDirection(value);
}

engine::Node* TableViewLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    // Takes over the reference that the new object starts with. The local pointer lets go on
    // return, after the table has taken its own.
    const auto source = RefPtr<TableViewDataSource>::adopt(new TableViewDataSource);
    return TableView::create(source, {200, 200});   // keeps its source
}

void TableViewLoader::onHandlePropTypeZYRFile(const Property& property, engine::Node* root) {
    // Tables have a container of their own.
    if (property.name != "container") ScrollViewLoader::onHandlePropTypeZYRFile(property, root);
}

void TableViewLoader::onHandlePropTypeTableviewZyrFile(const Property& property,
                                                       const std::vector<engine::Node*>& roots) {
    if (property.name != "tableviewZyrFile") return ScrollViewLoader::onHandlePropTypeTableviewZyrFile(property, roots);
    auto* table = static_cast<TableView*>(property.node);
    // The table's source can be replaced, so its kind is checked; with another source the roots
    // aren't used.
    auto* source = dynamic_cast<TableViewDataSource*>(table->getSource());
    if (!source) return;
    for (Node* root : roots) {
        // A null root ends the handler at once, before the remaining roots and the reload.
        if (!root) return log("A table lacks the file of its rows");
        source->addRow(root);
    }
    // Has to follow the additions, so that the table fetches cells from the filled list.
    table->reload();
}

void TableViewLoader::onHandlePropTypeIntegerLabeled(const Property& property, int value) {
    if (property.name != "vordering") return ScrollViewLoader::onHandlePropTypeIntegerLabeled(property, value);
    static_cast<TableView*>(property.node)->setFillOrder(value);
}

TableCell* TableViewLoader::TableViewDataSource::tableCellAtIndex(TableView* table, int index) {
    // Prefers a cell the table no longer uses, and makes a new one only when there is none.
    TableCell* cell = table->takeFreeCell();
    if (!cell) cell = TableCell::create();
    cell->setIndex(index);
    for (const auto& row : _rows)
        if (row->getParent() == cell) row->detach();             // what a used cell showed before
    // An index past the rows leaves the cell empty: with one row, index 0 shows it and indexes 1
    // and 2 show nothing. The cast turns a negative index into a huge one, which fails the same
    // test.
    if (size_t(index) < _rows.size()) cell->add(_rows[index]);   // comes out of the cell that showed it before
    return cell;
}

}   // namespace zyream
