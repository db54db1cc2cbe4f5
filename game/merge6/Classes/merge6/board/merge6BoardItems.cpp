#include "game/merge6/Classes/merge6/board/BoardTools.h"
#include "game/merge6/Classes/merge6/board/merge6Board.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"

#include <algorithm>

using namespace engine;
using namespace board;
using merge6::Relive;

// Ways back into a lost level, and what the items do to the board.

namespace {

constexpr int kExtraTime = 60;          // seconds
constexpr size_t kFewestToChange = 6;   // goods that the magic wand needs

}   // namespace

// --- After a lost level ---

void merge6Board::reliveGameStart(Relive kind) {
    if (_isOverForGood) return;
    setCurrentDragTileBack();
    _levelOver = _paused = false;
    // With no move to take back a full board would be lost again at once.
    if (kind == Relive::takeMovesBack && !merge6::isReplay() && _stepRecords.empty() && areAllShelves(1))
        kind = Relive::dealAgain;
    switch (kind) {
    case Relive::takeMovesBack:
        returnStepRecord();
        record(OperationRecord::kStepRelive, {});
        break;
    case Relive::dealAgain: reliveRefreshData(); break;
    case Relive::addTime: addTime(kExtraTime); record(OperationRecord::kTimeRelive, {});
    }
    if (merge6::isReplay()) return OperationRecord::getInstance()->goToNextStep();
    // The last goods may have gone while the level was over.
    if (_locks == 0 && areAllShelves(0)) checkGameOver();
}

void merge6Board::returnStepRecord() {
    for (; !_stepRecords.empty(); _stepRecords.pop_back()) {
        const auto& [source, target] = _stepRecords.back();
        const bool isOneShelf = source[0][0] == target[0][0];
        for (const auto& shelf : _containers) {
            shelf->setContainerCurrentStatus(source);
            if (!isOneShelf) shelf->setContainerCurrentStatus(target);
        }
    }
}

void merge6Board::reliveRefreshData() {
    const int pause = merge6::levelState().clock.getOperationTimeToNow();
    boardRefreshLevelDataCORE();
    record(OperationRecord::kRefreshRelive, {pause, _refreshCount});
}

// Deals all goods that are left again; a recorded game gets the deal that its player got.
void merge6Board::boardRefreshLevelDataCORE() {
    beginItem();
    std::map<int, int> groups, goodsFeatures, layers;
    std::map<int, IntList> shelfFeatures;
    for (const auto& shelf : _containers) {
        shelf->getTilesGroupID(groups);
        shelf->getContainerFeatureWorking(shelfFeatures);
        shelf->getContainerTilesFeatureWorking(goodsFeatures);
        shelf->getContainerIDToIndexPoolMap(layers);
    }
    ++_refreshCount;
    if (merge6::isReplay()) {
        dealer().initDataForPlayScreen(_refreshCount);
    } else {
        dealer().cleanDataInitDataForItem(_level, groups, goodsFeatures, shelfFeatures, layers);
    }
    for (const auto& shelf : _containers) shelf->resetContainerTilesStack();
    checkRefreshTiles();
    if (!merge6::isReplay()) dealer().setsDataForPlayScreen(_refreshCount);
}

// --- Items ---

void merge6Board::beginItem() {
    setCurrentDragTileBack();
    _stepRecords.clear();   // what an item did can't be taken back
}

// What a recorded player could do then is possible now.
bool merge6Board::isFreeForItem() const {
    return merge6::isReplay() || (_locks == 0 && !_levelOver);
}

bool merge6Board::useItemAddTempContainerBOOL() const {
    return isFreeForItem() && !_tempContainer;
}

bool merge6Board::useItemAddTempContainer(Vec2 worldPoint) {
    if (!useItemAddTempContainerBOOL()) return false;
    useItemAddTempContainerCORE(worldPoint);
    return true;
}

void merge6Board::useItemAddTempContainerCORE(Vec2 worldPoint) {
    beginItem();
    _tempContainer = addContainer(shelfType::kExtra, toLocal(worldPoint));
    _tempContainer->setContainerNeedRefresh(false);
    record(OperationRecord::kAddShelf, {merge6::levelState().clock.getOperationTimeToNow()});
}

bool merge6Board::useItemAddLevelOverTimeBOOL() const {
    return isFreeForItem();
}

bool merge6Board::useItemAddLevelOverTime() {
    if (!useItemAddLevelOverTimeBOOL()) return false;
    useItemAddLevelOverTimeCORE();
    return true;
}

void merge6Board::useItemAddLevelOverTimeCORE() {
    addTime(kExtraTime);
    record(OperationRecord::kAddTime, {merge6::levelState().clock.getOperationTimeToNow()});
}

// A group whose three goods all stand in the front rows or right behind; best one that is mostly in front.
int merge6Board::useItemDelOneGroupTilesBOOL() const {
    if (!isFreeForItem()) return 0;
    std::map<int, std::pair<int, int>> places;   // group → in front, behind
    for (const auto& shelf : _containers)
        for (const IntList& tile : shelf->getContainerCurrentTilesInfo()) {
            places[tile[0]].first += tile[1];
            places[tile[0]].second += tile[2];
        }
    int otherwise = 0;
    for (const auto& [group, place] : places) {
        if (group < 1 || place.first + place.second < merge6::kClearCount) continue;
        if (place.first > place.second) return group;
        if (otherwise == 0) otherwise = group;
    }
    return otherwise;
}

bool merge6Board::useItemDelOneGroupTiles() {
    const int group = useItemDelOneGroupTilesBOOL();
    if (group < 1) return false;
    useItemDelOneGroupTilesCORE(group);
    return true;
}

void merge6Board::useItemDelOneGroupTilesCORE(int group) {
    removeGroup(group);
    ++_locks;
    once("merge6Board::useItemDelOneGroupTilesCORE-afterrefresh", 2, [this](float) {
        --_locks;
        checkRefreshTiles();
        checkGameOver();
    });
    record(OperationRecord::kDeleteGroup, {merge6::levelState().clock.getOperationTimeToNow(), group});
}

void merge6Board::removeGroup(int groupId) {
    beginItem();
    dealer().levelDelGroupIDArr.push_back(groupId);
    for (const auto& shelf : _containers) {
        shelf->removeTilesByUseDelItem(groupId);
        checkContainerFeatureWork(shelf);
    }
}

bool merge6Board::useItemRefreshLevelDataBOOL() const {
    return isFreeForItem();
}

bool merge6Board::useItemRefreshLevelData() {
    if (!useItemRefreshLevelDataBOOL()) return false;
    useItemRefreshLevelDataCORE();
    return true;
}

void merge6Board::useItemRefreshLevelDataCORE() {
    boardRefreshLevelDataCORE();
    record(OperationRecord::kRefresh, {merge6::levelState().clock.getOperationTimeToNow(), _refreshCount});
    checkGameOver();   // the last goods may have been dealt side by side
}

std::vector<merge6Board::IntList> merge6Board::useItemExchangeTileTypeBOOL() const {
    const std::vector<IntList> nothing{{0}, {0}, {0}};
    if (!isFreeForItem()) return nothing;
    std::map<int, IntList> groupsByType;
    for (const auto& shelf : _containers) shelf->getTilesTypeID(groupsByType);
    std::vector<IntList> lists;   // the commonest type first
    for (auto& [type, groups] : groupsByType) lists.push_back(std::move(groups));
    std::stable_sort(lists.begin(), lists.end(), [](const auto& a, const auto& b) { return a.size() > b.size(); });

    // A common type is filled up with the rarest ones.
    if (lists.size() > 1 && lists[0].size() >= kFewestToChange - 1) std::reverse(lists.begin() + 1, lists.end());
    IntList chosen;
    for (const IntList& groups : lists)
        if (chosen.size() < kFewestToChange) chosen.insert(chosen.end(), groups.begin(), groups.end());
    if (chosen.size() < kFewestToChange) return nothing;
    std::sort(chosen.begin(), chosen.end());

    const bool isAlmostOneType = lists.size() < 3 && chosen[0] >= 1;
    const int target = isAlmostOneType ? chosen[0] : dealer().getOneTilesGIDExceptInArr(chosen);
    if (target < 1) return nothing;
    return {{1}, {target}, chosen};
}

bool merge6Board::useItemExchangeTileType() {
    const std::vector<IntList> selection = useItemExchangeTileTypeBOOL();
    if (selection[0][0] == 0) return false;
    useItemExchangeTileTypeCORE(selection[1][0], selection[2]);
    return true;
}

void merge6Board::useItemExchangeTileTypeCORE(int targetGroup, const IntList& groups) {
    IntList types;
    for (const int group : groups) {
        const int type = dealer().getTypeIdByGroup(group);
        if (std::find(types.begin(), types.end(), type) == types.end()) types.push_back(type);
    }
    const int targetType = dealer().getTypeIdByGroup(targetGroup);
    exchangeTypes(dealer().changeTilesTypeToTypeForItem(types, targetType));
    IntList operation{merge6::levelState().clock.getOperationTimeToNow(), targetType};
    operation.insert(operation.end(), types.begin(), types.end());
    record(OperationRecord::kMagicWand, operation);
    checkGameOver();
}

int merge6Board::useItemExchangeTileTypeScan(const std::map<int, IntList>& groupsByType, int count) {
    for (const auto& [type, groups] : groupsByType)
        if (int(groups.size()) == count) return type;
    return 0;
}

void merge6Board::exchangeTypes(const IntList& changedGroups) {
    beginItem();
    for (const auto& shelf : _containers) {
        shelf->refreshTilesInfoInArrForItem(changedGroups);
        checkContainerFeatureWork(shelf);
    }
    for (const auto& shelf : _containers) checkRemoveTile(shelf);
}
