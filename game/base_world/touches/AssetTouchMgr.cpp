#include "game/base_world/touches/AssetTouchMgr.h"

#include "engine/events/Touch.h"
#include "engine/schedule/Scheduler.h"
#include "game/base_world/WorldNames.h"

#include <algorithm>

namespace bworld {

namespace {

constexpr const char* kTimer = "asset_touch_detect_scheduler";

}   // namespace

AssetTouchMgr::~AssetTouchMgr() {
    engine::scheduler().cancelAll(this);
}

void AssetTouchMgr::addAssetTouchDetect(const std::string& treeName, int type) {
    if (_detectors.contains(type)) return;
    if (auto detector = AssetTouchDetect::create(treeName, AssetTouchDetect::kDetectType(type)))
        _detectors[type] = std::move(detector);
}

void AssetTouchMgr::forgetReceiver(const AssetTouchReceiver* receiver) {
    if (_receiver == receiver) _receiver = nullptr;
}

// --- Fingers ---

void AssetTouchMgr::onTouchBegan(engine::Touch* touch, engine::TouchEvent*) {
    const bool beginsGesture = _fingers.empty();
    if (std::ranges::find(_fingers, touch->getId()) == _fingers.end()) _fingers.push_back(touch->getId());
    for (const auto& [type, detector] : _detectors) detector->onTouchBegan(touch);
    if (!beginsGesture) return;
    _duration = 0;
    _isLost = false;
    engine::scheduler().every(this, kTimer, 0, [this](float seconds) { _update(seconds); });
    for (const auto& [type, detector] : _detectors) detector->runDetect();
}

void AssetTouchMgr::onTouchMove(engine::Touch* touch, engine::TouchEvent*) {
    for (const auto& [type, detector] : _detectors) detector->onTouchMove(touch);
}

void AssetTouchMgr::onTouchEnd(engine::Touch* touch, engine::TouchEvent*) {
    std::erase(_fingers, touch->getId());
    for (const auto& [type, detector] : _detectors) detector->onTouchEnd(touch);
}

void AssetTouchMgr::onTouchesLost() {
    _fingers.clear();
    _isLost = true;
}

void AssetTouchMgr::_update(float seconds) {
    _duration += seconds;
    bool isAnyBusy = false;
    for (const auto& [type, detector] : _detectors) {
        if (detector->getDetectStatus() == AssetTouchDetect::kDetectIdle) continue;
        isAnyBusy = true;
        detector->runDetect();
    }
    if (!isAnyBusy) _resetVar();
}

void AssetTouchMgr::_resetVar() {
    engine::scheduler().cancel(this, kTimer);
    _receiver = nullptr;
    _duration = 0;
}

// --- For the detectors' trees ---

bool AssetTouchMgr::isHasDetectReceiver(int type, engine::Vec2 position) {
    AssetTouchReceiver* found = _delegate ? _delegate->getAssetTouchReceiver(_getEventName(type), position) : nullptr;
    if (found) _receiver = found;
    return found != nullptr;
}

bool AssetTouchMgr::isHasSuccessDetect(int type) const {
    return std::ranges::any_of(_detectors, [type](const auto& each) {
        return each.first != type && each.second->getDetectStatus() == AssetTouchDetect::kDetectSuccess;
    });
}

void AssetTouchMgr::handleTouchEvent(int type, engine::Vec2 position, kAssetTouchEvent event) {
    if (_receiver && !_isLost) _receiver->receiveAssetTouchEvent(_getEventName(type), event, position);
}

AssetTouchDetect* AssetTouchMgr::getAssetTouchDetect(int type) const {
    const auto found = _detectors.find(type);
    return found == _detectors.end() ? nullptr : found->second.get();
}

void AssetTouchMgr::setAssetTouchDetectStatus(int type, AssetTouchDetect::kDetectStatus status) {
    if (AssetTouchDetect* detector = getAssetTouchDetect(type)) detector->setDetectStatus(status);
}

std::string AssetTouchMgr::_getEventName(int type) {
    switch (type) {
    case AssetTouchDetect::kDetectSingleClick: return names::kTap;
    case AssetTouchDetect::kDetectLongPress: return names::kLongPress;
    default: return {};
    }
}

}   // namespace bworld
