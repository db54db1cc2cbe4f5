#include "game/zyream/loaders/ViewLoaders.h"

#include "engine/base/Log.h"
#include "game/zyream/loaders/Setters.h"

using namespace engine;

namespace zyream {

engine::Node* ScrollViewLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return ScrollView::create();
}

void ScrollViewLoader::onHandlePropTypeSize(engine::Node* node, engine::Node* parent, const std::string& name,
                                            engine::Size size, ZYRReader* reader) {
    // The container keeps its own size.
    if (name != "contentSize") return NodeLoader::onHandlePropTypeSize(node, parent, name, size, reader);
    static_cast<ScrollView*>(node)->setViewSize(size);
}

void ScrollViewLoader::onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name,
                                             bool check, ZYRReader* reader) {
    static constexpr Setter<ScrollView, bool> kSetters[] = {
        {"clipsToBounds", &ScrollView::setClipping},
        {"bounces", &ScrollView::setBounceable},
    };
    if (!set(kSetters, node, name, check)) NodeLoader::onHandlePropTypeCheck(node, parent, name, check, reader);
}

void ScrollViewLoader::onHandlePropTypeZYRFile(engine::Node* node, engine::Node* parent, const std::string& name,
                                               engine::Node* root, ZYRReader* reader) {
    if (name != "container") return NodeLoader::onHandlePropTypeZYRFile(node, parent, name, root, reader);
    if (!root) return log("A scroll view lacks the file of its container");
    auto* view = static_cast<ScrollView*>(node);
    view->setContainer(root);
    view->updateInset();
}

void ScrollViewLoader::onHandlePropTypeFloat(engine::Node* node, engine::Node* parent, const std::string& name,
                                             float value, ZYRReader* reader) {
    if (name != "scale") return NodeLoader::onHandlePropTypeFloat(node, parent, name, value, reader);
    node->setScale(value);
}

void ScrollViewLoader::onHandlePropTypeIntegerLabeled(engine::Node* node, engine::Node* parent, const std::string& name,
                                                      int value, ZYRReader* reader) {
    if (name != "direction") return NodeLoader::onHandlePropTypeIntegerLabeled(node, parent, name, value, reader);
    static_cast<ScrollView*>(node)->setDirection(value);
}

engine::Node* TableViewLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    const auto source = RefPtr<TableViewDataSource>::adopt(new TableViewDataSource);
    return TableView::create(source, {200, 200});   // keeps its source
}

void TableViewLoader::onHandlePropTypeZYRFile(engine::Node* node, engine::Node* parent, const std::string& name,
                                              engine::Node* root, ZYRReader* reader) {
    // Tables have a container of their own.
    if (name != "container") ScrollViewLoader::onHandlePropTypeZYRFile(node, parent, name, root, reader);
}

void TableViewLoader::onHandlePropTypeTableviewZyrFile(engine::Node* node, engine::Node* parent,
                                                       const std::string& name, const std::vector<engine::Node*>& roots,
                                                       ZYRReader* reader) {
    if (name != "tableviewZyrFile")
        return ScrollViewLoader::onHandlePropTypeTableviewZyrFile(node, parent, name, roots, reader);
    auto* table = static_cast<TableView*>(node);
    auto* source = dynamic_cast<TableViewDataSource*>(table->getSource());
    if (!source) return;
    for (Node* root : roots) {
        if (!root) return log("A table lacks the file of its rows");
        source->addRow(root);
    }
    table->reload();
}

void TableViewLoader::onHandlePropTypeIntegerLabeled(engine::Node* node, engine::Node* parent, const std::string& name,
                                                     int value, ZYRReader* reader) {
    if (name != "vordering") return ScrollViewLoader::onHandlePropTypeIntegerLabeled(node, parent, name, value, reader);
    static_cast<TableView*>(node)->setFillOrder(value);
}

TableCell* TableViewLoader::TableViewDataSource::tableCellAtIndex(TableView* table, int index) {
    TableCell* cell = table->takeFreeCell();
    if (!cell) cell = TableCell::create();
    cell->setIndex(index);
    if (size_t(index) < _rows.size()) cell->add(_rows[index]);   // comes out of the cell that showed it before
    return cell;
}

}   // namespace zyream
