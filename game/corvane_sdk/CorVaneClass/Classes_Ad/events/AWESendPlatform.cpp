#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AWESendPlatform.h"

#include "game/corvane_sdk/CorVaneClass/AdSource/Conversions.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/FacebookQueue.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/Fields.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/AdTexts.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <algorithm>
#include <climits>
#include <cmath>

using engine::Json;

namespace ad::event {

namespace {

using enum AWEWorthSendType;

constexpr std::string_view kSendTypes[] = {"noSend", "interval", "normal", "x100", "sumPortion", "multiple", "fixed"};
constexpr std::string_view kWorthUpdates[] = {"minusInterval", "zero", "none"};
constexpr std::string_view kTimeUpdates[] = {"addInterval", "totalPlayTime"};
constexpr std::string_view kGoogleEvents[] = {"",
                                              "FIRST_OPEN_TYPE",
                                              "IN_APP_PURCHASE",
                                              "VIEW_ITEM_LIST",
                                              "VIEW_ITEM",
                                              "ADD_TO_CART",
                                              "SESSION_START",
                                              "VIEW_SEARCH_RESULTS",
                                              "ECOMMERCE_PURCHASE",
                                              "CUSTOME_TYPE"};

constexpr float kEcpmBands[] = {0.1f, 0.3f, 0.6f, 0.9f, 1.2f, 1.8f, 2.5f, 3.5f, 4.5f,
                                5.5f, 6.5f, 7.5f, 8.5f, 10,   12,   14,   17,   20};

AdWorthEventDataUtils& data() {
    return *AdWorthEventDataUtils::getInstance();
}

AWEWorthSendType _initSendType(const Json& object) {
    return named<AWEWorthSendType>(kSendTypes, object["send"].toText()).value_or(noSend);
}

// The band of the first interstitials' average price, in tenths of a dollar.
std::string _replaceTypeLvAvgEcpm() {
    const float* above = std::ranges::upper_bound(kEcpmBands, data().getInterAvgEcpmPre20());
    const float band = above == kEcpmBands ? kEcpmBands[0] : above[-1];
    return formatted("%02ld", std::lround(band * 10));
}

}   // namespace

// --- After a send ---

AWEWorthUpdate::AWEWorthUpdate(const Json& object) :
    key(_initInt("key", -1, object)), type(named<Type>(kWorthUpdates, object["update"].toText())),
    value(object["value"].toFloat()) {
    data().addWorthKey(key);
}

float AWEWorthUpdate::getBeSentWorth(AWEWorthSendType sendType, float configured) const {
    if (key < 0 || !type) return 0;
    const float unsent = data().getUnsendWorthUSD(key);
    switch (sendType) {
    case interval: return value;
    case normal: return unsent;
    case x100: return unsent * 100;
    case sumPortion: return data().getSumOfTheDailyValueComponentsUSD();
    case multiple: return unsent * configured;
    default: return 0;
    }
}

void AWEWorthUpdate::updateData() const {
    if (type == Type::zero) data().updataWorthClear(key);
    if (type == Type::minusInterval) data().updataWorthMinusIntervalUSD(key, value);
}

AWETimeUpdate::AWETimeUpdate(const Json& object) :
    key(_initInt("key", -1, object)), type(named<Type>(kTimeUpdates, object["update"].toText())),
    minutes(object["value"].toInt()) {}

void AWETimeUpdate::updateData() const {
    if (type == Type::totalPlayTime) data().updateTimeStampSec(key, data().common().gameTotalTime);
    if (type != Type::addInterval) return;
    const int64_t next = data().getLastTimeStampSec(key) + int64_t(minutes) * 60;
    data().updateTimeStampSec(key, int(std::clamp<int64_t>(next, INT_MIN, INT_MAX)));
}

// --- Sending ---

AWESendPlatform::AWESendPlatform(const Json& object) : _config(object), _timeUpdate(object["timeUpdate"]) {
    if (object.has("worthUpdate")) _worthUpdate.emplace(object["worthUpdate"]);
}

void AWESendPlatform::sendMsgToPlatform(FacebookQueue& queue) const {
    sendToGoogle();
    sendToFacebook(queue);
    sendToFirebase();
    if (_worthUpdate) _worthUpdate->updateData();
    _timeUpdate.updateData();
}

void AWESendPlatform::sendToGoogle() const {
    const std::string token = CorvaneAppConfig::getInstance()->getGoogleS2SDeviceToken();
    const std::string linkId = CorvaneAppConfig::getInstance()->getGoogleS2SLinkId();
    if (const int type = named<int>(kGoogleEvents, _config["googles2s"].toText()).value_or(0)) {
        SendGoogleEvent(token, linkId, {}, type);
        CorvaneTool::AweLog("Google event【%u】is sended", type);
    }
    if (const std::string& name = _config["googleCustom"].toText(); !name.empty()) {
        SendCustomEvent(token, linkId, name, {});
        CorvaneTool::AweLog("Google costom event【%s】is sended", name.c_str());
    }
    if (const float value = _config["googlePurchase"].toFloat(); value > 0) {
        SendGoogleEventInAppPurchase(token, linkId, {}, value);
        CorvaneTool::AweLog("Google Event InAppPurchase【%f】is sended", double(value));
    }
}

void AWESendPlatform::sendToFacebook(FacebookQueue& queue) const {
    if (const Json& custom = _config["facebookCustom"]; !custom.isNull()) {
        const std::string name = _checkIsNeedReplaceEventNameAndReplace(custom["name"].toText());
        const float value = valueOf(_initSendType(custom), float(_initInt("value", -1, custom)));
        queue.setFacebookCustomEventIdxAndValue(name, value);
        CorvaneTool::AweLog("Facebook custom event【%s : %f】is sended", name.c_str(), double(value));
    }
    const Json& indexed = _config["facebook"];
    if (const int index = _initInt("idx", -1, indexed); index >= 0) {
        const float value = valueOf(_initSendType(indexed), _initFloat("value", 1, indexed));
        queue.setFacebookEventIdxAndValue(index, value);
        CorvaneTool::AweLog("Facebook event【%d : %f】is sended", index, double(value));
    }
}

void AWESendPlatform::sendToFirebase() const {
    const Json& firebase = _config["firebase"];
    if (firebase["name"].toText().empty()) return;
    const std::string name = _checkIsNeedReplaceEventNameAndReplace(firebase["name"].toText());
    const AWEWorthSendType type = _initSendType(firebase);
    auto* analytics = zyrAnalytics::ZyrGoogleAnalytics::getInstance();
    if (type == noSend || (type != fixed && !_worthUpdate)) {
        analytics->onZyrAnalyticsEventNoParam(name);
        return CorvaneTool::AweLog("Firebase event【%s】is sended", name.c_str());
    }
    const float value = valueOf(type, _initFloat("value", 1, firebase));
    analytics->onZyrAnalyticsEventPurchase(name, value);
    CorvaneTool::AweLog("FirebaseValue event【%s : %f】is sended", name.c_str(), double(value));
}

float AWESendPlatform::valueOf(AWEWorthSendType type, float configured) const {
    if (type == fixed) return configured;
    return _worthUpdate ? _worthUpdate->getBeSentWorth(type, configured) : 0;
}

// --- Names ---

// All placeholders of a name get the value of the first.
std::string AWESendPlatform::_checkIsNeedReplaceEventNameAndReplace(std::string name) const {
    std::optional<std::string> value;
    for (size_t begin = name.find("${"); begin != name.npos; begin = name.find("${", begin + value->size())) {
        const size_t end = name.find('}', begin);
        if (end == name.npos) break;
        if (!value) value = _replaceEventName(name.substr(begin + 2, end - begin - 2));
        name.replace(begin, end + 1 - begin, *value);
    }
    return name;
}

std::string AWESendPlatform::_replaceEventName(const std::string& key) const {
    if (key == "LvAvgEcpm") return _replaceTypeLvAvgEcpm();
    if (key == "day2WorthLevel") return _replaceTypeDayWorthLevel(2);
    if (key == "day4WorthLevel") return _replaceTypeDayWorthLevel(4);
    return {};
}

std::string AWESendPlatform::_replaceTypeDayWorthLevel(int day) const {
    if (!_worthUpdate) return {};
    const double level = data().getV3SendedWorthLevel(_worthUpdate->key);
    std::string text = formatted("Day%d_Value%.*f", day, level == std::trunc(level) ? 0 : 1, level);
    std::ranges::replace(text, '.', '_');
    return text;
}

}   // namespace ad::event
