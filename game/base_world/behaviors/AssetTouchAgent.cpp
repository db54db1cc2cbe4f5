/*
 * Turns the questions and orders of a gesture's tree into calls on AssetTouchMgr, with detectType
 * telling which detector is meant. Duration and number of touches are asked without it, as they
 * aren't a single gesture's. The agent keeps only the place where the touch began; the current
 * place is the detector's and is read through a pointer.
 */
#include "game/base_world/behaviors/AssetTouchAgent.h"

#include "game/base_world/touches/AssetTouchMgr.h"

#include <cmath>

namespace bworld {

// Trees count a detector's status from 0, the detector from -1.

TouchDetectStatus AssetTouchAgent::getDetectStatus() const {
    const AssetTouchDetect* detector = AssetTouchMgr::getInstance()->getAssetTouchDetect(detectType);
    // The detector's -1, 0 and 1 become INVALID, RUNNING and SUCCESS; a missing detector gives
    // INVALID too.
    return detector ? TouchDetectStatus(detector->getDetectStatus() + 1) : TouchDetectStatus::INVALID;
}

void AssetTouchAgent::setDetectStatus(TouchDetectStatus status) {
    // INVALID to SUCCESS, 0 to 2, go on as -1 to 1; FAILURE, 3, is turned away here.
    if (status < TouchDetectStatus::INVALID || status > TouchDetectStatus::SUCCESS) return;
    AssetTouchMgr::getInstance()->setAssetTouchDetectStatus(detectType,
                                                            AssetTouchDetect::kDetectStatus(int(status) - 1));
}

bool AssetTouchAgent::isHasSuccessDetect() const {
    return AssetTouchMgr::getInstance()->isHasSuccessDetect(detectType);
}

float AssetTouchAgent::getDuration() const {
    return AssetTouchMgr::getInstance()->getDuration();
}

int AssetTouchAgent::getTouchesNum() const {
    return AssetTouchMgr::getInstance()->getTouchesNum();
}

void AssetTouchAgent::setBeganTouchLocation() {
    beganTouchLocation_ = &_began;   // a tree may have pointed it elsewhere
    // A copy, so that the start stays put when the detector's place changes. Without a current
    // place the old start remains.
    if (touchLocation) _began = *touchLocation;
}

float AssetTouchAgent::getDistance(const Location* a, const Location* b) {
    // From (10, 20) to (13, 16) the parts are 3 and 4, and the distance is 5.
    return std::hypot(getDistanceX(a, b), getDistanceY(a, b));
}

float AssetTouchAgent::getDistanceX(const Location* a, const Location* b) {
    return a && b ? std::fabs(a->x - b->x) : 0;
}

float AssetTouchAgent::getDistanceY(const Location* a, const Location* b) {
    return a && b ? std::fabs(a->y - b->y) : 0;
}

bool AssetTouchAgent::isHasDetectReceiver() const {
    return touchLocation &&
           AssetTouchMgr::getInstance()->isHasDetectReceiver(detectType, {touchLocation->x, touchLocation->y});
}

void AssetTouchAgent::sendTouchEvent(const std::string&, kAssetTouchEvent event, const Location* location) const {
    if (location) AssetTouchMgr::getInstance()->handleTouchEvent(detectType, {location->x, location->y}, event);
}

const behaviac::ClassLayer& AssetTouchAgent::GetHierarchyInfo() const {
    static const behaviac::ClassLayer layer{"AssetTouchAgent", &Agent::GetHierarchyInfo()};
    return layer;
}

}   // namespace bworld
