#include "game/corvane_sdk/CorVaneClass/AdSource/Conversions.h"

#include "engine/base/Single.h"
#include "engine/files/Settings.h"
#include "engine/net/Http.h"
#include "engine/threads/Tasks.h"
#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/AdSource/AdSourceUtils.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"
#include "game/corvane_sdk/CorVaneClass/Tool/java/JavaCall.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneHosts.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneNet.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/UrlEncodeHelper.h"

#include <initializer_list>
#include <utility>

using engine::HttpResponse;
using engine::settings;

namespace {

constexpr std::string_view kAdvertisingId = "adsource_idfa_real", kInstallTime = "UnityEventsSaveKey_InstallTime";
constexpr std::string_view kRevenue = "UnityEventsSaveKey_AdRevenueEcmpCount";
constexpr std::string_view kSession = "UnityEventsSaveKey_Session_";   // and its time
constexpr float kRevenuePause = 60;

std::string formOf(std::initializer_list<std::pair<const char*, std::string>> fields) {
    std::string form;
    for (const auto& [name, value] : fields) {
        form += (form.empty() ? "" : "&") + std::string(name) + '=' + UrlEncodeHelper::url_encode(value);
    }
    return form;
}

bool isFromUnity() {
    return adsource::AdSourceUtils::getInstance()->getCurrentChannel() == "unityads";
}

// The token is a secret, and addresses end in logs: all goes into the body.
void sendToGoogle(const std::string& token, const std::string& linkId, const std::string& event,
                  const ConversionCallback& callback) {
    const auto answer = [event, callback](const HttpResponse& response) {
        if (!response.ok) CorvaneTool::AweLog("Google hasn't taken %s: %d", event.c_str(), response.code);
        if (callback) callback(response.ok ? response.text() : CorvaneNet::kFailed);
    };
    const std::string address = corvanehosts::googleConversions();
    if (address.empty()) return engine::runOnEngineThread([answer] { answer({}); });
    const std::string player =
        formOf({{"dev_token", token},
                {"link_id", linkId},
                {"advertising_id", IDFATool::getInstance()->getIDFAForUnity()},
                {"app_version", std::to_string(CorvaneFile::getInstance()->getFirstVersionCode())},
                {"api_version", std::to_string(CorvanePlatform::getInstance()->getAndroidAPIVersion())}});
    engine::http().send({.address = address, .post = true, .body = player + '&' + event}, answer);
}

}   // namespace

std::string IDFATool::getIDFAForUnity() {
    const auto id = javacall::callClass<std::string>(javaside::kPlatform, "getAdvertisingId");
    settings().setText(kAdvertisingId, id);
    return id;
}

// --- Unity ---

SessionEvent_st sessionAt(int64_t time) {
    return {IDFATool::getInstance()->getIDFAForUnity(),
            1,
            "android",
            CorvanePlatform::getInstance()->getPackageName(),
            time,
            settings().getInt(kInstallTime),
            1};
}

UnityEventManager* UnityEventManager::GetUnityEventManager() {
    return engine::Single<UnityEventManager>::get();
}

UnityEventManager::UnityEventManager() {
    settings().setInt(kInstallTime, CorvaneFile::getInstance()->getFirstLaunchSec());
}

void UnityEventManager::setNewEventRecordSession(const std::string& id) {
    if (id.empty() || !isFromUnity() || corvanehosts::unityEvents().empty()) return;
    settings().setBool(std::string(kSession) + id, true);
}

void UnityEventManager::SendSessionEvent(const SessionEvent_st* event, void*) {
    if (!event) return CorvaneTool::AweLog("Unity: no session to send");
    const std::string key = std::string(kSession) + std::to_string(event->timeStamp);
    send(key, *event, "", [key] { settings().remove(key); });
}

void UnityEventManager::scanUnityEventLogSend() {
    for (const std::string& key : settings().keysThatBegin(kSession)) {
        const SessionEvent_st event = sessionAt(std::strtoll(key.c_str() + kSession.size(), nullptr, 10));
        SendSessionEvent(&event, nullptr);
    }
}

void UnityEventManager::UnityPurchaseEventCountEcpm(float ecpm) {
    settings().setFloat(kRevenue, settings().getFloat(kRevenue) + ecpm);
}

void UnityEventManager::scanUnityEventRevenue() {
    _timers.every("UnityEventManager_ScheduleCountTimeForAdRevenueEvent", kRevenuePause, [this] { sendRevenue(); });
}

void UnityEventManager::sendRevenue() {
    const float sum = settings().getFloat(kRevenue);
    if (sum <= 0 || !isFromUnity()) return;
    const std::string dollars = std::to_string(sum / 1000);   // prices are for a thousand shows
    send(std::string(kRevenue), sessionAt(engine::clock().seconds()), "&ad_revenue=" + dollars,
         [sum] { settings().setFloat(kRevenue, settings().getFloat(kRevenue) - sum); });
}

void UnityEventManager::send(const std::string& key, const SessionEvent_st& event, const std::string& more,
                             std::function<void()> onTaken) {
    const std::string address = corvanehosts::unityEvents();
    if (address.empty()) return;
    if (event.advertisingId.empty()) return CorvaneTool::AweLog("Unity: no advertising id for %s", key.c_str());
    if (!_onTheWay.insert(key).second) return;
    CorvaneTool::AweLog("Unity: sending %s", key.c_str());
    const std::string query = formOf({{"advertising_id", event.advertisingId},
                                      {"tracking_enabled", std::to_string(event.trackingEnabled)},
                                      {"platform", event.platform},
                                      {"store_id", event.storeId},
                                      {"ts", std::to_string(event.timeStamp)},
                                      {"install_ts", std::to_string(event.installTimeStamp)},
                                      {"was_conversion_attributed", std::to_string(event.conversionAttributed)}});
    engine::http().send({.address = address + '?' + query + more},
                        _life.guard([this, key, onTaken = std::move(onTaken)](const HttpResponse& response) {
                            _onTheWay.erase(key);
                            if (response.ok) return onTaken();
                            CorvaneTool::AweLog("Unity hasn't taken %s: %d", key.c_str(), response.code);
                        }));
}

// --- Google ---

void SendGoogleEvent(const std::string& token, const std::string& linkId, const ConversionCallback& callback,
                     int type) {
    sendToGoogle(token, linkId, formOf({{"type", std::to_string(type)}}), callback);
}

void SendCustomEvent(const std::string& token, const std::string& linkId, const std::string& name,
                     const ConversionCallback& callback) {
    sendToGoogle(token, linkId, formOf({{"name", name}}), callback);
}

void SendGoogleEventInAppPurchase(const std::string& token, const std::string& linkId,
                                  const ConversionCallback& callback, float value) {
    sendToGoogle(token, linkId, formOf({{"value", std::to_string(value)}}), callback);
}
