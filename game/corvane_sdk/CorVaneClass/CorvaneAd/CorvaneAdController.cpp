#include "game/corvane_sdk/CorVaneClass/CorvaneAd/CorvaneAdController.h"

#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

void CorvaneAdController::addAdInit(const std::string& name, const std::string& adId) {
    auto& placement = _placements[name];
    placement = std::make_unique<CorvaneInterstitialAd>(adId);
    placement->requestList(CorvaneFile::getInstance()->getDeviceId());
}

CorvaneInterstitialAd* CorvaneAdController::getCorvaneInterstitialAd(const std::string& name) {
    const auto found = _placements.find(name);
    return found == _placements.end() ? nullptr : found->second.get();
}

bool CorvaneAdController::isHasAd(const std::string& name) {
    const CorvaneInterstitialAd* placement = getCorvaneInterstitialAd(name);
    return placement && placement->isHasAd();
}

void CorvaneAdController::firstRequestAdMap(const std::string& deviceId) {
    CorvaneTool::AdLog("corvaneTest_firstRequestAdMap:%s", deviceId.c_str());
    if (deviceId.empty()) return;
    CorvaneFile::getInstance()->setDeviceId(deviceId);
    for (const auto& [name, placement] : _placements) placement->requestList(deviceId);
}

void CorvaneSingleAdController::init(const std::string& id) {
    _ad = std::make_unique<CorvaneAd>(id);
    const std::string deviceId = CorvaneFile::getInstance()->getDeviceId();
    if (!deviceId.empty()) _ad->requestList(deviceId);
}

void CorvaneSingleAdController::firstRequestAd(const std::string& deviceId) {
    if (!_ad || deviceId.empty()) return;
    CorvaneFile::getInstance()->setDeviceId(deviceId);
    _ad->requestList(deviceId);
}
