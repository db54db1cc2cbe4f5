#include "game/minigames/board/MGMapBoardTableViewDataSource.h"

#include "game/minigames/board/MGMapBoardCell.h"
#include "game/minigames/scenes/MGConfManager.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

using namespace engine;
using zyrutils::ZUVorbelLayer;

namespace minigame {

namespace {

constexpr int kCardTag = 815;

}   // namespace

bool MGMapBoardTableViewDataSource::init() {
    if (const Node* root = MGMapBoardCell::createCell()->getRoot()) _cellSize = root->getContentSize();
    return true;
}

int MGMapBoardTableViewDataSource::numberOfCellsInTableView(TableView*) {
    return MGConfManager::getInstance()->getSceneNum() + 1;
}

TableCell* MGMapBoardTableViewDataSource::tableCellAtIndex(TableView* table, int index) {
    TableCell* row = table->takeFreeCell();
    if (!row) row = createRow();
    MGMapBoardCell::updateCell(static_cast<ZUVorbelLayer*>(row->childTagged(kCardTag)), index);
    return row;
}

TableCell* MGMapBoardTableViewDataSource::createRow() const {
    ZUVorbelLayer* card = MGMapBoardCell::createCell();
    card->setPosition(_cellSize.toVec() / 2);
    TableCell* row = TableCell::create();
    row->setCascadeOpacityEnabled(true);
    row->add(card, 0, kCardTag);
    return row;
}

}   // namespace minigame
