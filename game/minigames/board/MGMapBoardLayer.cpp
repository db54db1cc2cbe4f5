#include "game/minigames/board/MGMapBoardLayer.h"

#include "game/minigames/MiniGameSystem.h"
#include "game/minigames/board/BoardNames.h"
#include "game/minigames/board/MGMapBoardCell.h"
#include "game/minigames/board/MGMapBoardTableViewDataSource.h"
#include "game/minigames/scenes/MGDataManager.h"

#include <algorithm>

using namespace engine;
using zyrutils::Answer;
using zyrutils::ZUVorbelLayer;

namespace minigame {

namespace {

// Null when the file has no such function.
ZUVorbelLayer* createBoard(const char* file, const zyrutils::Notified& answers) {
    ZUVorbelLayer* layer = ZUVorbelLayer::createVorbelLayer(file);
    layer->registerOnNotify(answers);
    return layer->runBehaviacWhitFunName(board::kCreate).empty() ? nullptr : layer;
}

void tellClosed() {
    MiniGameSystem::getInstance()->getMiniGameDelegate()->boardLayerOnClosed();
}

}   // namespace

void MGMapBoardLayer::updateCells() {
    if (_tableView && _multiScenesBoard->getParent()) {
        _tableView->reload();
        setTableContentOffset();
    }
    if (_oneSceneCell) MGMapBoardCell::updateCell(_oneSceneCell, _oneSceneId);
}

// --- The list ---

void MGMapBoardLayer::showBoardWithMultiScenes(Node* parent) {
    static constexpr Answer<MGMapBoardLayer> kAnswers[] = {
        {board::kContentWanted, &MGMapBoardLayer::createTable},
        {board::kClosed, &MGMapBoardLayer::onListClosed},
    };
    if (_multiScenesBoard) {
        if (_tableView) _tableView->reload();
        _multiScenesBoard->setVisible(true);
        _multiScenesBoard->runBehaviacWhitFunName(board::kReopen);
    } else {
        _multiScenesBoard = createBoard(board::kListFile, zyrutils::answering(this, kAnswers));
    }
    if (!_multiScenesBoard) return tellClosed();
    if (_tableView) setTableContentOffset();
    parent->add(_multiScenesBoard);
}

void MGMapBoardLayer::createTable(const Notification& data) {
    if (!data.node) return;
    TableView* table = TableView::create(createRef<MGMapBoardTableViewDataSource>(), data.node->getContentSize());
    table->setDirection(ScrollView::vertical);
    table->setFillOrder(TableView::fromTop);
    for (Node* node : {data.node, static_cast<Node*>(table), table->getContainer()})
        node->setCascadeOpacityEnabled(true);
    data.node->add(table);
    _tableView = table;
}

void MGMapBoardLayer::setTableContentOffset() {
    MGDataManager* progress = MGDataManager::getInstance();
    const int row = progress->getLatestSceneId();
    const bool isFirstAwaited = row == kNoScene && progress->scenes().isWaiting();
    if (row == 0 || isFirstAwaited) return;
    TableSource* rows = _tableView->getSource();
    const float rowHeight = rows->tableCellSizeForIndex(_tableView, 0).height;
    const float viewHeight = _tableView->getViewSize().height;
    const int rowCount = rows->numberOfCellsInTableView(_tableView);

    // 0 shows the end of the list; one that is shorter than the view hangs from its top.
    const float start = viewHeight - rowHeight * float(rowCount);
    const float wanted = row == kNoScene ? 0 : start + rowHeight * float(row) - (viewHeight - rowHeight) / 2;
    _tableView->setContentOffset({0, std::max(start, std::min(wanted, 0.f))});
}

void MGMapBoardLayer::onListClosed() {
    _multiScenesBoard->detach();   // its loops and countdowns go on at the next opening
    tellClosed();
}

// --- One scene ---

void MGMapBoardLayer::showBoardWithOneScene(int id, Node* parent) {
    static constexpr Answer<MGMapBoardLayer> kAnswers[] = {
        {board::kContentWanted, &MGMapBoardLayer::createOneCell},
        {board::kClosed, &MGMapBoardLayer::onOneSceneBoardClosed},
    };
    _oneSceneId = id;
    if (!_oneSceneBoard) {
        _oneSceneBoard = createBoard(board::kOneSceneFile, zyrutils::answering(this, kAnswers));
        if (!_oneSceneBoard) return tellClosed();
        parent->add(_oneSceneBoard);
    }
    if (_oneSceneCell) MGMapBoardCell::updateCell(_oneSceneCell, id);
}

void MGMapBoardLayer::createOneCell(const Notification& data) {
    if (!data.node) return;
    _oneSceneCell = MGMapBoardCell::createCell();
    _oneSceneCell->setPosition(data.node->getContentSize().toVec() / 2);
    data.node->setCascadeOpacityEnabled(true);
    data.node->add(_oneSceneCell);
}

void MGMapBoardLayer::onOneSceneBoardClosed() {
    ZUVorbelLayer* closed = std::exchange(_oneSceneBoard, nullptr);
    if (!closed) return;
    _oneSceneCell = nullptr;
    closed->registerOnNotify({});
    closed->leave();
    tellClosed();
}

}   // namespace minigame
