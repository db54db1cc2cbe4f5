/*
 * Builds the shelves of a level from the dealer's data, counts its seconds down, and judges after
 * a change whether the level is won, stuck or out of time. init() fills the dealer first, because
 * the time, the goods and the shelf places are read from it. After a drop, checkRemoveTile()
 * clears, sets off the effects and brings layers forward, and checkGameOver() then looks at the
 * result. Endings go through endLevel(), which stops play through _levelOver and _paused and hands
 * the outcome to the root, either as a chance to go on or as final.
 */
#include "game/merge6/Classes/merge6/board/merge6Board.h"

#include "engine/app/Stage.h"
#include "game/merge6/Classes/merge6/board/BoardTools.h"
#include "game/merge6/Classes/merge6/board/GoodsSheets.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "game/merge6/Classes/merge6/scene/TarnixLoader.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"
#include "game/merge6/Classes/merge6/state/PlayRecords.h"

#include <algorithm>

using namespace engine;
using namespace board;

// Setting up a level, its clock, what follows a change on a shelf, and the end.

namespace {

constexpr std::string_view kTimerKey = "merge6_level_over_count_time_schedule_name";

}   // namespace

merge6Board* merge6Board::create(merge6LevelRoot* root, int level, const std::string& levelFile) {
    return createRef<merge6Board>(root, level, levelFile);
}

merge6Board::~merge6Board() {
    // The listeners call into this board, and the guide's layer hangs on the level node instead of
    // on the board, so both have to be taken away by hand.
    for (const auto& listener : _listeners) events().remove(listener);
    endGuide();
}

bool merge6Board::init(merge6LevelRoot* root, int level, const std::string& levelFile) {
    _root = root;
    _level = level;
    setContentSize(stage().getVisibleSize());
    setScale(root->getLevelNode()->getScale());
    listenToTouches();

    merge6::playRecords().endCombo();   // of the level before
    // Order matters: the old level's data goes first, then the new level is read, and the lines
    // below take the time, the goods and the shelf places from it.
    dealer().cleanData();
    if (merge6::isReplay()) {
        dealer().initDataForPlayScreen(0);
    } else {
        dealer().initData(level, levelFile);
    }
    _remainingTime = dealer().getLevelOverTime();
    for (const auto& [group, type] : dealer().levelTilesGroupAndTypeMap) goodssheets::prepareFor(type);
    createContainers();
    every(kTimerKey, 1, [this](float) { countTime(); });
    listenToShelves();
    once("merge6Board::initWithInfo-initguide", 0.2f, [this](float) { startGuide(); });
    merge6::levelState().clock.startTimeNow();
    return true;
}

void merge6Board::onExit() {
    setCurrentDragTileBack();
    Node::onExit();
}

void merge6Board::createContainers() {
    for (const merge6::ShelfPlace& shelf : dealer().getSlotPosType())
        addContainer(shelf.type, getUnitPosition(shelf.x, shelf.y, kUnitOrigin));
    checkRefreshTiles();
}

Vec2 merge6Board::getUnitPosition(int x, int y, merge6BoardUnitDir dir) const {
    // Indexed by merge6BoardUnitDir, so both must keep the same order. The values are parts of a
    // unit, with y growing upwards: place (2, 3) with kUnitTop gives 2.5 and 4 units.
    constexpr float kPoints[][2] = {{0, 0},       {0, 1},    {0.5f, 1}, {1, 1},    {0, 0.5f},
                                    {0.5f, 0.5f}, {1, 0.5f}, {0, 0},    {0.5f, 0}, {1, 0}};
    return {float(merge6::kLayoutUnit) * (float(x) + kPoints[dir][0]),
            float(merge6::kLayoutUnit) * (float(y) + kPoints[dir][1])};
}

merge6Container* merge6Board::addContainer(int type, Vec2 position) {
    merge6Container* shelf = merge6Container::create();
    shelf->initType(++dealer().levelContainerIDCounter, type);
    shelf->setPosition(position);
    _containers.emplace_back(shelf);
    add(shelf, 1);
    return shelf;
}

merge6Container* merge6Board::findContainer(int containerId) const {
    for (const auto& shelf : _containers)
        if (merge6Container* found = shelf->isContainerIDInThis(containerId)) return found;
    return nullptr;
}

// --- Clock ---

void merge6Board::setGamePause(bool paused) {
    // In normal play the timers run on and countTime() just returns while this is set; a replay
    // has its schedulers stopped as well.
    _paused = paused;
    showGuide();
    if (!merge6::isReplay()) return;
    // The recorded player waits as well, and so do the clocks of the shelves.
    std::vector<Node*> waiting(_containers.begin(), _containers.end());
    waiting.push_back(this);
    for (Node* node : waiting) paused ? scheduler().pause(node) : scheduler().resume(node);
}

void merge6Board::countTime() {
    if (_paused || _levelOver || _root->isBehindAd()) return;
    if (areAllShelves(0)) return;   // won, though the hammer may still strike
    addTime(-1);
    ++_ingameTime;
    if (_remainingTime < merge6::kCountdownThreshold) endCountDownShelves();
    // With one second left, addTime() has just made it 0 and shown 00:00, so the level ends on
    // this very tick. A replay counts on below 0; its label stays at 00:00, because addTime()
    // clamps what it shows and not the value it keeps.
    if (_remainingTime <= 0 && !merge6::isReplay()) endLevel(kTimeOut, true);
}

void merge6Board::addTime(int seconds) {
    _remainingTime += seconds;
    _root->setLevelTimeLabelString(timeText(std::max(_remainingTime, 0)));
}

void merge6Board::endCountDownShelves() {
    // Asks and sets the flag in one step, so the shelves lose the feature on the first call and
    // further calls return while the flag stands.
    if (std::exchange(_countDownShelvesOff, true)) return;
    for (const auto& shelf : _containers) shelf->removeContainerFeature(merge6::kContainerFeatureCountDown);
}

void merge6Board::gameOverStopAnim() {
    for (const auto& shelf : _containers) shelf->stopContainerMoveSchedule();
    _paused = true;
}

// --- After a change ---

void merge6Board::checkRemoveTile(merge6Container* shelf) {
    shelf->checkRemoveTiles();
    checkContainerFeatureWork(shelf);
    // Taken after the clear and its effects but before new layers come forward, so it holds the
    // shelves as the clear left them.
    dealer().shelvesSnapshot = getAllContainerPoolIDAndTiles();
    checkRefreshTiles();
}

void merge6Board::checkRefreshTiles() {
    for (const auto& shelf : _containers) {
        // A layer that comes forward may clear at once; then the next one follows.
        bool hasCleared = true;
        // A pass that clears nothing ends the loop, even if the shelf is still empty because
        // nothing was left to bring forward.
        while (hasCleared && !shelf->checkHaveTiles()) {
            shelf->createTiles();
            shelf->checkRemoveTiles();
            const auto& rows = shelf->getShelves();
            // Must be read before checkContainerFeatureWork(), which takes the mark off the
            // cleared rows. Asked afterwards, the answer would be no and the next layer would stay
            // behind.
            hasCleared = std::any_of(rows.begin(), rows.end(), [](auto* row) { return row->getFullTilesRemove(); });
            checkContainerFeatureWork(shelf);
        }
    }
}

std::vector<merge6::ShelfView> merge6Board::getAllContainerPoolIDAndTiles() const {
    std::vector<merge6::ShelfView> layers;
    for (const auto& shelf : _containers) shelf->getNowAndNextPoolIDAndTiles(layers);
    return layers;
}

void merge6Board::lastStackRemoveCountDown() {
    // Rows that still have the countdown are left out of the sum, or the goods behind them would
    // keep their own countdown going.
    int waiting = 0;
    for (const auto& shelf : _containers)
        for (const merge6Container* row : shelf->getShelves())
            if (row->getContainerFeature() != merge6::kContainerFeatureCountDown) waiting += row->getShadowTilesCount();
    if (waiting == 0) endCountDownShelves();
}

// --- End ---

bool merge6Board::areAllShelves(int mode) const {
    // The callers use mode 0 to ask whether the board is cleared and mode 1 to ask whether it is
    // stuck.
    return std::all_of(_containers.begin(), _containers.end(), [mode](const auto& s) { return s->isGameOver(mode); });
}

bool merge6Board::areGoalsReached() {
    // One goal that falls short is enough for a no: with 2 of 2 and 0 of 1 collected the level
    // goes on. Without goals the loop has nothing to refuse and the answer is yes, which is why
    // checkGameOver() asks hasGoals() first.
    for (const auto& [type, wanted] : dealer().levelCollectGoodsTargetMap) {
        const int collected = countsAllClears() ? dealer().levelCollectCount : dealer().levelCollectGoodsCountMap[type];
        if (collected < wanted) return false;
    }
    return true;
}

void merge6Board::checkGameOver() {
    if (_levelOver) return;
    // Goals come first, so reaching them wins even with goods left or no slot free.
    if (dealer().hasGoals() && areGoalsReached()) {
        endLevel(kWon, false);
    } else if (areAllShelves(0)) {
        endLevel(kWon, true);
    } else if (areAllShelves(1)) {
        endLevel(kShelvesFull, true);
    }
}

void merge6Board::endLevel(EndReason reason, bool boardCleared) {
    // Set before anything else: checkGameOver() and countTime() now return at once, and putting
    // the piece back below can't make the guide's hand visible again.
    _levelOver = _paused = true;
    setCurrentDragTileBack();
    endGuide();
    merge6::playRecords().countMaxComboAndUpload(_level);

    const bool won = reason == kWon;
    const bool isFull = reason == kShelvesFull;
    // A win is final at once, a timeout never is here, and full shelves are final once the relives
    // are used up. With a limit of 2, the first two full boards would offer a way back and the
    // third would end the level.
    _isOverForGood = won || (isFull && _fullShelvesRelives >= merge6::kFullShelvesReliveLimit);
    if (!_isOverForGood) {
        if (isFull) ++_fullShelvesRelives;
        return _root->gameRelive(won, reason);
    }
    gameOverStopAnim();
    _root->gameOver(won, reason, boardCleared);
}
