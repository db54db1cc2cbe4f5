/*
 * Turns a finger's touches into one move: onTouchBegan() finds the piece, take() notes where it
 * came from, onTouchMoved() keeps it under the finger, and onTouchEnded() offers it to the shelves
 * through dealPutTile(). A non-null _dragTile means that a drag is going on; it is what keeps a
 * second finger out and what the later handlers check. If no shelf takes the piece, or the touch
 * is cancelled, it returns to _dragStart. Both outcomes are recorded from _operation, which is
 * begun at the touch and completed in recordDrag().
 */
#include "game/merge6/Classes/merge6/board/BoardTools.h"
#include "game/merge6/Classes/merge6/board/merge6Board.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"
#include "game/zyr_utils/Tarnix/SoundSwitches.h"

#include <algorithm>

using namespace engine;
using namespace board;

// From the finger that takes a piece to the shelf that gets it.

namespace {

constexpr float kPathStep = 60;   // points between two of the recorded path
constexpr float kTapShake = 8;    // a finger that moves less only taps
// Shelves are added to the board at z 1, so kRestZ puts a raised shelf back level with the others.
constexpr int kDragZ = 99, kRestZ = 1;

bool getCompWithDistance(const merge6Drop& a, const merge6Drop& b) {
    return a.distance < b.distance;
}

}   // namespace

void merge6Board::listenToTouches() {
    TouchListener* listener = TouchListener::create(this, true);
    listener->began = [this](Touch* touch, TouchEvent* event) { return onTouchBegan(touch, event); };
    listener->moved = [this](Touch* touch, TouchEvent* event) { onTouchMoved(touch, event); };
    listener->ended = [this](Touch* touch, TouchEvent* event) { onTouchEnded(touch, event); };
    listener->cancelled = [this](Touch* touch, TouchEvent* event) { onTouchCancelled(touch, event); };
}

bool merge6Board::onTouchBegan(Touch* touch, TouchEvent*) {
    // Refuses a touch while another piece is held or while a key still flies to its lock, as
    // _locks counts such animations.
    if (_levelOver || _dragTile || _locks > 0 || merge6::isReplay()) return false;
    for (const auto& shelf : _containers) {
        if (!shelf->isTouchInContainer(touch)) continue;
        const auto [source, tile] = shelf->getTouchInTile(touch);
        if (!tile || !isAskedByGuide(source, tile)) continue;
        _operation = {merge6::levelState().clock.getOperationTimeToNow(), source->getContainerId(),
                      source->getTileIndexByPointer(tile)};
        take(source, tile, touch);
        zyrutils::playSound(merge6::kMoveSound);
        return true;
    }
    return false;
}

bool merge6Board::isAskedByGuide(const merge6Container* source, const merge6Tile* tile) const {
    if (_guideStep == 0) return true;
    // Steps count from 1 and the table from 0: in step 1 the only piece that can be taken is goods
    // 8 on shelf 3.
    const GuideStep& step = kGuideSteps[_guideStep - 1];
    return source->getContainerId() == step.source && tile->getTileId() == step.goods;
}

void merge6Board::take(merge6Container* source, merge6Tile* tile, const Touch* touch) {
    _dragTile = tile;
    _dragSource = source;
    _dragStart = tile->getPosition();
    _dragDistance = 0;
    _dragPath.clear();
    _hasMoved = false;
    _isWithoutTwin = source->isHaveSameTilesInThis(tile) == 0;
    // Kept from before the piece leaves, as tryPut() stores it as the source's half of the step
    // record.
    _sourceStatus = source->getContainerCurrentStatus();
    raiseDragged(kDragZ);
    source->setIsDrag(true);
    source->setFullTilesRemove(false);
    tile->setIsDrag(true, touch);
    showGuide();
}

// The piece, its shelf and the conveyor of that.
void merge6Board::raiseDragged(int z) {
    _dragTile->setLocalZ(z);
    // A z value only ranks a node among its siblings, so each parent up to the board has to rise
    // too, or a neighbouring shelf could cover the piece.
    for (Node* node = _dragSource; node && node != this; node = node->getParent()) node->setLocalZ(z);
}

void merge6Board::onTouchMoved(Touch* touch, TouchEvent*) {
    if (!_dragTile) return;
    // Stays true once set: a finger that went 8 points away and came back still counts as a drag,
    // not as a tap.
    _hasMoved = _hasMoved || touch->getLocation().distance(touch->getStartLocation()) >= kTapShake;
    _dragTile->setIsDrag(true, touch);   // under the finger, whatever moves or scales the shelf
    _dragDistance += touch->getDelta().length();
    // Measures the way travelled, not the distance from the start. Moves of 30, 25 and 10 add up
    // to 65 and store a point; the 5 beyond the limit are dropped and counting restarts at 0.
    if (_dragDistance <= kPathStep) return;
    _dragDistance = 0;
    _dragPath.push_back(int(_dragTile->getPositionX()));
    _dragPath.push_back(int(_dragTile->getPositionY()));
}

void merge6Board::onTouchEnded(Touch* touch, TouchEvent* event) {
    if (!_dragTile) return;
    // Brings the piece to the finger's last point before its distance to the slots is measured.
    onTouchMoved(touch, event);
    // A tap leaves the piece where it was: lifted over the finger, it could be nearer to the shelf above.
    merge6Container* target = _hasMoved ? dealPutTile(_dragTile) : nullptr;
    if (!target) return dropBack();
    ++_moveCount;
    zyrutils::playSound(merge6::kMoveSound);
    // The slot is looked up by the piece itself, so this must come before _dragTile is forgotten
    // and before a clear can take the piece off the shelf.
    recordDrag(OperationRecord::kDrag, target->getContainerId(), target->getTileIndexByPointer(_dragTile));
    setCurrentDragTileClean();
    checkRemoveTile(target);
    lastStackRemoveCountDown();
    // Judged last, when clears are done and new layers are in front; earlier, a shelf about to be
    // emptied could still look full.
    checkGameOver();
}

void merge6Board::onTouchCancelled(Touch*, TouchEvent*) {
    if (_dragTile) dropBack();
}

void merge6Board::dropBack() {
    const Vec2 place = _dragTile->getPosition();
    // Recorded before the piece jumps back, so this is where it was let go. Hundredths keep two
    // decimals in whole numbers: 12.5 becomes 1250.
    recordDrag(OperationRecord::kDragBack, int(place.x * 100), int(place.y * 100));
    setCurrentDragTileBack();
}

void merge6Board::setCurrentDragTileBack() {
    if (!_dragTile) return;
    // Has to happen before the clean-up, which forgets the piece. Callers may come without a drag,
    // so none is fine.
    _dragTile->setPosition(_dragStart);
    setCurrentDragTileClean();
}

void merge6Board::setCurrentDragTileClean() {
    if (!_dragTile) return;
    raiseDragged(kRestZ);
    _dragTile->setIsDrag(false);
    _dragSource->setIsDrag(false);
    _dragTile = nullptr;
    _dragSource = nullptr;
    showGuide();
}

merge6Container* merge6Board::dealPutTile(merge6Tile* tile) {
    if (_guideStep > 0) {
        // During the guide just the step's target may take the piece, wherever it was let go. If
        // it doesn't, the piece goes back and the same step stays open.
        merge6Container* shelf = findContainer(kGuideSteps[_guideStep - 1].target);
        merge6Container* taker = shelf ? tryPut(shelf, tile, false, {}) : nullptr;
        if (taker) gotoNextGuideStep();
        return taker;
    }
    const Vec2 centre = tile->toWorld(tile->getCenterPointByType());
    std::vector<merge6Drop> drops;
    for (const auto& shelf : _containers) {
        const auto own = shelf->getTilePosDistanceToDrag(tile, centre);
        drops.insert(drops.end(), own.begin(), own.end());
    }
    // Nearest slot first; equal distances keep the order of the shelves. The partition then moves
    // slots with the same group to the front without mixing up the distances: A 10, B 20 (same), C
    // 30, D 40 (same) becomes B, D, A, C.
    std::stable_sort(drops.begin(), drops.end(), getCompWithDistance);
    // A piece that is alone on its shelf looks for its like first.
    if (_isWithoutTwin)
        std::stable_partition(drops.begin(), drops.end(), [](const merge6Drop& drop) { return drop.hasSameGroup; });
    for (const merge6Drop& drop : drops)
        if (merge6Container* taker = tryPut(drop.shelf, tile, true, drop.slotCentre)) return taker;
    return nullptr;
}

merge6Container* merge6Board::tryPut(merge6Container* shelf, merge6Tile* tile, bool useGivenPoint, Vec2 point) {
    // Must be read before the shelf takes the piece. It is stored only after a success, and beyond
    // the limit the oldest move is dropped.
    Status before = shelf->getContainerCurrentStatus();
    merge6Container* taker = shelf->dealPutTile(tile, _dragSource, useGivenPoint, point);
    if (!taker) return nullptr;
    _stepRecords.emplace_back(_sourceStatus, std::move(before));
    while (int(_stepRecords.size()) > merge6::kStepRecordLimit) _stepRecords.pop_front();
    return taker;
}

// Where the piece was taken, where it ended, how long that took, and its path.
void merge6Board::recordDrag(int type, int endA, int endB) {
    // The record reads: time taken, source shelf, source slot, endA, endB, time let go, then x and
    // y of the path points in turn. A move from shelf 3, slot 0 to shelf 1, slot 2 starts with its
    // time, then 3, 0, 1, 2.
    _operation.insert(_operation.end(), {endA, endB, merge6::levelState().clock.getOperationTimeToNow()});
    _operation.insert(_operation.end(), _dragPath.begin(), _dragPath.end());
    record(type, _operation);
}

void merge6Board::record(int type, IntList ints) {
    if (merge6::isReplay()) return;
    OperationRecord::getInstance()->setOperationRecord(OperationRecord::m6OperationType(type), ints);
}
