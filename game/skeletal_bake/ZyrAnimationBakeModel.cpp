/*
 * Holds one baked animation and answers what to draw in a given frame. A recording fills it step
 * by step: the frame counter rises first, and draw orders and events are then stamped with it,
 * while bone points are simply appended. Finishing drops slots without pictures and builds the
 * table from slot index to slot; loaded data gets that table through the slot setter instead.
 * Playback goes from frame to order mark, from there to a draw order, and through the table to the
 * slot.
 */
#include "game/skeletal_bake/ZyrAnimationBakeModel.h"

#include "engine/base/Log.h"
#include "engine/nodes/Node.h"
#include "game/skeletal_bake/ZyrSpineBakeManage.h"

#include <algorithm>
#include <cmath>
#include <iterator>

using namespace engine;

void ZyrAnimationBakeModel::setLastDrawOverTime(float frames) {
    // The test for finite numbers comes first because std::max would let a NaN through here.
    _lastDrawOverTime = std::isfinite(frames) ? std::max(frames, 0.f) : 0;
}

// --- Slots ---

void ZyrAnimationBakeModel::setSlotArr(SlotMap slots) {
    std::erase_if(slots, [this](const auto& entry) {
        const bool known =
            entry.second && entry.second->getSlotIndex() >= 0 && entry.second->getSlotIndex() < kMostSlots;
        if (!known) log("the baked animation \"%s\" has a slot out of all order", _animationName.c_str());
        return !known;
    });
    _slotArr = std::move(slots);
    _slotCount = int(_slotArr.size());
    // Plain pointers, kept alive by the map. The table reaches to the highest index, with at least
    // two places: slots 0 and 5 give a count of 2 but a table of 6.
    _slotByIndex.assign(2, nullptr);
    for (const auto& [key, slot] : _slotArr) {
        const auto index = size_t(slot->getSlotIndex());
        if (index >= _slotByIndex.size()) _slotByIndex.resize(index + 1);
        _slotByIndex[index] = slot;
    }
}

ZyrSlotBakeModel* ZyrAnimationBakeModel::getSlotFromKey(int key) const {
    const auto slot = _slotArr.find(key);
    return slot == _slotArr.end() ? nullptr : slot->second.get();
}

std::vector<int> ZyrAnimationBakeModel::getAllSlotKey() const {
    return _drawOrderArr.empty() ? std::vector<int>() : _drawOrderArr.front();
}

// An order that is recorded in a frame shows on the way to the next one.
ZyrSlotBakeModel* ZyrAnimationBakeModel::getSlotByDrawOrder(int position, int frame, int& cursor) const {
    const auto& marks = _drawOrderArrIndex;
    if (marks.empty() || position < 0) return nullptr;
    // The cursor may come from another animation or a later frame, so it is clamped and can walk
    // both ways. With marks at frames 1 and 5, frame 5 still uses the first order and frame 6 the
    // second.
    cursor = std::clamp(cursor, 0, int(marks.size()) - 1);
    while (cursor > 0 && marks[size_t(cursor)].frame >= frame) --cursor;
    while (size_t(cursor) + 1 < marks.size() && marks[size_t(cursor) + 1].frame < frame) ++cursor;

    // A negative number turns into a huge size_t here, so the checks against the sizes catch it
    // too.
    const auto order = size_t(marks[size_t(cursor)].orderIndex);
    if (order >= _drawOrderArr.size() || size_t(position) >= _drawOrderArr[order].size()) return nullptr;
    const auto index = size_t(_drawOrderArr[order][size_t(position)]);
    return index < _slotByIndex.size() ? _slotByIndex[index] : nullptr;
}

// --- Bones ---

void ZyrAnimationBakeModel::setBoneAttachs(BoneMap bones) {
    _boneAttachs = std::move(bones);
    listBones();
}

// Must run after each change to the map's keys: a new name that sorts earlier shifts the places of
// those behind it.
void ZyrAnimationBakeModel::listBones() {
    _boneAttachFrames.clear();
    for (const auto& [name, points] : _boneAttachs) _boneAttachFrames.push_back(&points);
}

std::vector<std::string> ZyrAnimationBakeModel::getAllgetBoneAttachs() const {
    std::vector<std::string> names;
    for (const auto& [name, points] : _boneAttachs) names.push_back(name);
    return names;
}

int ZyrAnimationBakeModel::getBoneAttachsSearchIndex(const std::string& boneName) const {
    const auto bone = _boneAttachs.find(boneName);
    return bone == _boneAttachs.end() ? -1 : int(std::distance(_boneAttachs.begin(), bone));
}

Vec2 ZyrAnimationBakeModel::getABakeModePoint(const std::string& boneName, int frame) const {
    return getABakeModePoint(getBoneAttachsSearchIndex(boneName), frame);
}

Vec2 ZyrAnimationBakeModel::getABakeModePoint(int boneIndex, int frame) const {
    if (boneIndex < 0 || size_t(boneIndex) >= _boneAttachFrames.size()) return {};
    const std::vector<Vec2>& points = *_boneAttachFrames[size_t(boneIndex)];
    return frame >= 0 && size_t(frame) < points.size() ? points[size_t(frame)] : Vec2();
}

// --- Events ---

std::string ZyrAnimationBakeModel::eventKey(int frame) {
    return "spine-wwise:" + std::to_string(frame);
}

void ZyrAnimationBakeModel::handleEventByFrame(Node* node,
                                               const std::function<void(const std::string&)>& callback) const {
    for (const EventMD& event : _eventArr) {
        // Frame 15 at a rate of 30 gives 0.5 seconds.
        const float delay = float(std::max(event.frame, 0)) / float(_currentFrameRate);
        // The timer fires after this call has returned, so it holds its own copies of the callback
        // and the names.
        node->once(eventKey(event.frame), delay, [callback, names = event.eventNames](float) {
            if (!callback) return;
            for (const std::string& name : names) callback(name);
        });
    }
}

// --- Recording ---

void ZyrAnimationBakeModel::addSlotByName(ZyrSlotBakeModel* slot) {
    // A slot that is already there under the same index stays; emplace doesn't replace it.
    _slotArr.emplace(slot->getSlotIndex(), slot);
}

void ZyrAnimationBakeModel::drawOneFrame() {
    ++_totalBakeFrame;
    for (const auto& [key, slot] : _slotArr) slot->startBakeOneFrame();
}

void ZyrAnimationBakeModel::updateDrawOrder(const std::vector<int>& slots) {
    if (!_drawOrderArr.empty() && _drawOrderArr[size_t(_drawOrderArrIndex.back().orderIndex)] == slots) return;
    const auto known = std::find(_drawOrderArr.begin(), _drawOrderArr.end(), slots);
    // Orders that come back are stored once. A, B, A in frames 1, 4 and 9 give the marks (1, 0),
    // (4, 1), (9, 0) and two orders. For a new order the index is the list's old size, so it fits
    // once the order is appended.
    _drawOrderArrIndex.push_back({_totalBakeFrame, int(known - _drawOrderArr.begin())});
    if (known == _drawOrderArr.end()) _drawOrderArr.push_back(slots);
}

void ZyrAnimationBakeModel::addEventData(const std::string& eventName) {
    if (_eventArr.empty() || _eventArr.back().frame != _totalBakeFrame) _eventArr.push_back({_totalBakeFrame, {}});
    _eventArr.back().eventNames.push_back(eventName);
}

void ZyrAnimationBakeModel::addboneAttachNames(const std::string& boneName) {
    _allboneAttachNames.push_back(boneName);
    // Creates an empty list, so the bone has its place before its first point.
    _boneAttachs[boneName];
    listBones();
}

void ZyrAnimationBakeModel::bakeAModePointBeginPos(const std::string& boneName, Vec2 position) {
    _modePointBeginPos[boneName] = position;
}

void ZyrAnimationBakeModel::bakeAModePoint(const std::string& boneName, Vec2 position) {
    // Stored relative to the beginning, which must be set first: from (10, 20), a position of (13,
    // 18) becomes (3, -2).
    _boneAttachs[boneName].push_back(position - _modePointBeginPos[boneName]);
    listBones();
}

void ZyrAnimationBakeModel::setBakeFinish(float lastDrawOverTime) {
    _bakeFinish = true;
    setLastDrawOverTime(lastDrawOverTime);
    for (const auto& [key, slot] : _slotArr) {
        slot->finishBake();
        if (!slot->slotShoudBeDrawSlot()) continue;
        _maxXPos = std::max(_maxXPos, slot->getMaxXPos());
        _maxYPos = std::max(_maxYPos, slot->getMaxYPos());
        _minXPos = std::min(_minXPos, slot->getMinXPos());
        _minYPos = std::min(_minYPos, slot->getMinYPos());
    }
    std::erase_if(_slotArr, [](const auto& entry) { return !entry.second->slotShoudBeDrawSlot(); });
    // Only entries inside the orders go, never a whole order, so the marks' order indices stay
    // right.
    for (auto& order : _drawOrderArr) std::erase_if(order, [this](int index) { return !_slotArr.contains(index); });
    _leftBottom = _rightTopSubSizePos = Vec2(float(_minXPos), float(_minYPos));
    _rightTopPos = _leftBottomSubSizePos = Vec2(float(_maxXPos), float(_maxYPos));
    // Passes a copy of the map, to rebuild the count and the index table that recording doesn't
    // keep up.
    setSlotArr(_slotArr);

    ZyrSpineBakeManage* manage = ZyrSpineBakeManage::getInstance();
    if (!manage->getAnimateByName(_fileName, _animationName))
        manage->setCurrentAnimationBakeModel(_animationName, this);
}
