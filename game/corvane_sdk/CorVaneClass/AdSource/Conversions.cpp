#include "game/corvane_sdk/CorVaneClass/AdSource/Conversions.h"

#include "engine/base/Single.h"
#include "engine/files/Settings.h"
#include "engine/threads/Tasks.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneNet.h"

namespace {

void refuse(const ConversionCallback& callback) {
    if (callback) engine::runOnEngineThread([callback] { callback(CorvaneNet::kFailed); });
}

}   // namespace

IDFATool* IDFATool::getInstance() {
    return engine::Single<IDFATool>::get();
}

std::string IDFATool::getIDFAForUnity() {
    return engine::settings().getText("adsource_idfa_real");
}

UnityEventManager* UnityEventManager::GetUnityEventManager() {
    return engine::Single<UnityEventManager>::get();
}

void UnityEventManager::UnityPurchaseEventCountEcpm(float ecpm) {
    static constexpr std::string_view kSum = "UnityEventsSaveKey_AdRevenueEcmpCount";
    engine::settings().setFloat(kSum, engine::settings().getFloat(kSum) + ecpm);
}

void SendGoogleEvent(const std::string&, const std::string&, const ConversionCallback& callback, int) {
    refuse(callback);
}
void SendCustomEvent(const std::string&, const std::string&, const std::string&, const ConversionCallback& callback) {
    refuse(callback);
}
void SendGoogleEventInAppPurchase(const std::string&, const std::string&, const ConversionCallback& callback, float) {
    refuse(callback);
}
