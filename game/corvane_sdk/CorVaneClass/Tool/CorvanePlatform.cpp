#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConditionGameResume.h"
#include "game/corvane_sdk/CorVaneClass/Tool/java/JavaCall.h"
#include "game/corvane_sdk/CorVaneClass/Tool/java/PlatformNatives.h"
#include "game/corvane_sdk/CorVaneClass/Tool/retention/CorvaneRetained.h"
#include "kits/java/Names.h"

using engine::Json;
using javacall::callClass;

namespace {

template <class Result = void, class... Arguments> Result call(std::string_view method, const Arguments&... arguments) {
    return callClass<Result>(javaside::kPlatform, method, arguments...);
}

// The coming trip to the background is no reason for an ad.
void sendPlayerAway() {
    ad::AdConditionGameResume::shared()->resumeBySdk();
}

}   // namespace

CorvanePlatform::CorvanePlatform() {
    platformnatives::provide();
}

CorvanePlatform::~CorvanePlatform() {
    platformnatives::withdraw();
}

int CorvanePlatform::getAndroidAPIVersion() {
    return call<int>("getAndroidAPIVersion");
}
std::string CorvanePlatform::getAndroidVersion() {
    return call<std::string>("getAndroidVersion");
}
std::string CorvanePlatform::getDeviceResolution() {
    return call<std::string>("getDeviceResolution");
}
std::string CorvanePlatform::getDeviceName() {
    return call<std::string>("getDeviceName");
}
std::string CorvanePlatform::getPackageName() {
    return call<std::string>("getPackageName");
}
int CorvanePlatform::getAppVersion() {
    return call<int>("getAppVersion");
}
std::string CorvanePlatform::getCountryCode() {
    return call<std::string>("getCountryCode");
}
std::string CorvanePlatform::getDeviceCountryCode() {
    return call<std::string>("getDeviceCountryCode");
}
bool CorvanePlatform::isNetworkAvailable() {
    return call<bool>("isNetworkAvailable");
}
bool CorvanePlatform::isInstalledApp(const std::string& packageName) {
    return call<bool>("isInstalledApp", packageName);
}
std::string CorvanePlatform::getScreenOrientation() {
    return call<std::string>("getScreenOrientation");
}
std::string CorvanePlatform::getUserChannel() {
    return call<std::string>("getUserChannel");
}
std::string CorvanePlatform::getUserSubChannel() {
    return call<std::string>("getUserSubChannel");
}
std::string CorvanePlatform::getSubChannel() {
    return call<std::string>("getSubChannel");
}
int CorvanePlatform::getTotalMemory() {
    return call<int>("getTotalMemory");
}
std::string CorvanePlatform::getLocalSharedDeviceId() {
    return call<std::string>("getLocalSharedDeviceId");
}
std::string CorvanePlatform::getGoogleS2SAgent() {
    return call<std::string>("getGoogleS2SAgent");
}
int CorvanePlatform::getLocalTimeZoneHour() {
    return call<int>("getLocalTimeZoneHour");
}

void CorvanePlatform::setCanShowAdXall() {
    call("setCanShowAdXall");
}
void CorvanePlatform::showUpdateGameDialog(const std::string& text) {
    call("showUpdateGameDialog", text);
}
void CorvanePlatform::forceUpdateGame(const std::string& text) {
    call("forceUpdateGame", text);
}
void CorvanePlatform::showMarket(const std::string& packageName) {
    sendPlayerAway();
    call("showMarket", packageName);
}
void CorvanePlatform::showMarketForCorvane(const std::string& packageName) {
    sendPlayerAway();
    call("showMarketForCorvane", packageName);
}
void CorvanePlatform::showSelfMarket() {
    sendPlayerAway();
    call("showSelfMarket");
}
void CorvanePlatform::sendMail(const std::string& address, const std::string& subject, const std::string& body) {
    sendPlayerAway();
    call("sendMail", address, subject, body);
}
void CorvanePlatform::setLoadingFinished() {
    call("setLoadingFinished");
}
void CorvanePlatform::setGameLaunchFinished() {
    call("setGameLaunchFinished");
}
void CorvanePlatform::requestDeviceId() {
    call("requestDeviceId");
}
void CorvanePlatform::setMultipleTouchEnabled(bool on) {
    call("setMultipleTouchEnabled", on);
}
void CorvanePlatform::setReturnUserGroup(int group) {
    call("setReturnUserGroup", group);
}
void CorvanePlatform::setLogMode(bool on) {
    call("setLogMode", on);
}
void CorvanePlatform::showGDPRPrivacySettings() {
    call("showPrivacySettings");
}
bool CorvanePlatform::isPrivacySettingsButtonEnabled() {
    return call<bool>("isPrivacySettingsButtonEnabled");
}

void CorvanePlatform::remoteConfigFetchAndActivate() {
    call("remoteConfigFetchAndActivate");
}
std::string CorvanePlatform::getGoogleRemoteConfigString(const std::string& key) {
    return call<std::string>("getGoogleRemoteConfigString", key);
}
int64_t CorvanePlatform::getGoogleRemoteConfigLong(const std::string& key) {
    return call<int64_t>("getGoogleRemoteConfigLong", key);
}
bool CorvanePlatform::getGoogleRemoteConfigBool(const std::string& key) {
    return call<bool>("getGoogleRemoteConfigBool", key);
}
double CorvanePlatform::getGoogleRemoteConfigDouble(const std::string& key) {
    return call<double>("getGoogleRemoteConfigDouble", key);
}

void CorvanePlatform::UserDay0Mins20() {
    call("EventUserDay0Mins20");
}
void CorvanePlatform::UserDay0Mins40() {
    call("EventUserDay0Mins40");
}
void CorvanePlatform::UserDay0Mins60() {
    call("EventUserDay0Mins60");
}
void CorvanePlatform::UserDay1Mins120() {
    call("EventUserDay1Mins120");
}
void CorvanePlatform::UserEvery10Mins() {
    call("EventUserEvery10Mins");
}
void CorvanePlatform::UserDay1Login() {
    call("EventUserDay1Login");
}
void CorvanePlatform::UserAdWorthGet0005() {
    call("EventUserAdWorthGet0005");
}
void CorvanePlatform::UserAdWorthChanged(float value) {
    call("EventUserAdWorthChanged", value);
}
void CorvanePlatform::UserAdWorthEventAllIn1(int kind, float value) {
    call("EventUserAdWorthEventAllIn1", kind, value);
}
void CorvanePlatform::UserAdWorthLogCustomerEvent(const std::string& name, const std::string& value) {
    call("EventUserAdWorthLogCustomerEvent", name, value);
}
void CorvanePlatform::UserLogCustomerEvent(const std::string& name, const std::map<std::string, Json>& parameters) {
    call("EventUserLogCustomerEvent", name, Json(parameters).write());
}
void CorvanePlatform::UserLogCustomerEvent(const std::string& name, float value,
                                           const std::map<std::string, Json>& parameters) {
    call("logFacebookCustomEvent", name, value, Json(parameters).write());
}
void CorvanePlatform::UserAdWorthTest11111() {
    call("sendEventUserAdWorthTest11111");
}
void CorvanePlatform::UserAdWorthTest22222() {
    call("sendEventUserAdWorthTest22222");
}
void CorvanePlatform::UserAdWorthTest33333() {
    call("sendEventUserAdWorthTest33333");
}
void CorvanePlatform::UserAdWorthTest44444() {
    call("sendEventUserAdWorthTest44444");
}
void CorvanePlatform::UserAdWorthTest55555() {
    call("sendEventUserAdWorthTest55555");
}
void CorvanePlatform::SendGoogleAnalyticsEventLog(const std::string& name, const std::string& json) {
    call("SendGoogleAnalyticsEventLog", name, json);
}
void CorvanePlatform::SetGoogleAnalyticsUserID(const std::string& id) {
    call("SetGoogleAnalyticsUserID", id);
}
void CorvanePlatform::sendFirebaseOnAdShowEvent(const std::string& platform, const std::string& showType,
                                                const std::string& timing, float ecpm) {
    callClass<void>(javaside::kFirebase, "sendOnAdShowEvent", platform, showType, timing, ecpm);
}
void CorvanePlatform::sendFacebookIAAEvent(float value) {
    call("sendFacebookIAAEvent", value);
}

void CorvanePlatform::setIntForKey(const std::string& key, int value) {
    call("setIntForKey", key, value);
}
int CorvanePlatform::getIntForKey(const std::string& key, int otherwise) {
    return call<int>("getIntForKey", key, otherwise);
}
void CorvanePlatform::setLongForKey(const std::string& key, int value) {
    call("setLongForKey", key, value);
}
int CorvanePlatform::getLongForKey(const std::string& key, int otherwise) {
    return call<int>("getLongForKey", key, otherwise);
}
int64_t CorvanePlatform::getLongForKey(const std::string& key) {
    return call<int64_t>("getLongForKey", key);
}
void CorvanePlatform::setBoolForKey(const std::string& key, bool value) {
    call("setBoolForKey", key, value);
}
bool CorvanePlatform::getBoolForKey(const std::string& key) {
    return call<bool>("getBoolForKey", key);
}
void CorvanePlatform::setStringForKey(const std::string& key, const std::string& value) {
    call("setStringForKey", key, value);
}
std::string CorvanePlatform::getStringForKey(const std::string& key) {
    return call<std::string>("getStringForKey", key);
}

void CorvanePlatform::setReturnIntSpareListForIndex(int index, int value) {
    CorvaneRetained::getInstance()->setIntSpare(index, value);
}
void CorvanePlatform::handSendReturnRequest() {
    CorvaneRetained::getInstance()->resetSendDay();
    CorvaneRetained::getInstance()->handSendRequest();
}
void CorvanePlatform::setReturnLevelType(int type) {
    CorvaneRetained::getInstance()->setLevelType(type);
}
void CorvanePlatform::resetReturnSendDay() {
    CorvaneRetained::getInstance()->resetSendDay();
}
