#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AWESendPlatform.h"

#include "game/corvane_sdk/CorVaneClass/AdSource/Conversions.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/FacebookQueue.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/Fields.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/AdTexts.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/OutsideData.h"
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

template <class Enum, size_t n>
std::optional<Enum> read(const Json& object, const std::string& field, const std::string_view (&names)[n]) {
    const auto found = named<Enum>(names, object[field].toText());
    if (!found && object.has(field)) complain(kEventsFile, "an unknown \"" + field + "\" counts as none");
    return found;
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
    key(_initInt("key", -1, object)), type(read<Type>(object, "update", kWorthUpdates)),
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
    key(_initInt("key", -1, object)), type(read<Type>(object, "update", kTimeUpdates)),
    minutes(object["value"].toInt()) {}

void AWETimeUpdate::updateData() const {
    if (type == Type::totalPlayTime) data().updateTimeStampSec(key, data().common().gameTotalTime);
    if (type != Type::addInterval) return;
    const int64_t next = data().getLastTimeStampSec(key) + int64_t(minutes) * 60;
    data().updateTimeStampSec(key, int(std::clamp<int64_t>(next, INT_MIN, INT_MAX)));
}

// --- Sending ---

AWESendPlatform::Message::Message(const Json& object) :
    name(object["name"].toText()), sendType(read<AWEWorthSendType>(object, "send", kSendTypes).value_or(noSend)),
    value(_initFloat("value", 1, object)) {}

AWESendPlatform::AWESendPlatform(const Json& object) :
    _googleS2SType(read<int>(object, "googles2s", kGoogleEvents).value_or(0)),
    _googleCustomName(object["googleCustom"].toText()), _googlePurchaseValue(object["googlePurchase"].toFloat()),
    _facebookIdx(_initInt("idx", -1, object["facebook"])), _facebook(object["facebook"]), _firebase(object["firebase"]),
    _timeUpdate(object["timeUpdate"]) {
    if (const Json& custom = object["facebookCustom"]; !custom.isNull()) {
        _facebookCustom.emplace(custom);
        _facebookCustom->value = float(_initInt("value", -1, custom));   // a whole number here
    }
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
    if (_googleS2SType) {
        SendGoogleEvent(token, linkId, {}, _googleS2SType);
        CorvaneTool::AweLog("Google event【%u】is sended", _googleS2SType);
    }
    if (!_googleCustomName.empty()) {
        SendCustomEvent(token, linkId, _googleCustomName, {});
        CorvaneTool::AweLog("Google costom event【%s】is sended", _googleCustomName.c_str());
    }
    if (_googlePurchaseValue > 0) {
        SendGoogleEventInAppPurchase(token, linkId, {}, _googlePurchaseValue);
        CorvaneTool::AweLog("Google Event InAppPurchase【%f】is sended", double(_googlePurchaseValue));
    }
}

void AWESendPlatform::sendToFacebook(FacebookQueue& queue) const {
    if (_facebookCustom) {
        const std::string name = _checkIsNeedReplaceEventNameAndReplace(_facebookCustom->name);
        const float value = valueOf(*_facebookCustom);
        queue.setFacebookCustomEventIdxAndValue(name, value);
        CorvaneTool::AweLog("Facebook custom event【%s : %f】is sended", name.c_str(), double(value));
    }
    if (_facebookIdx >= 0) {
        const float value = valueOf(_facebook);
        queue.setFacebookEventIdxAndValue(_facebookIdx, value);
        CorvaneTool::AweLog("Facebook event【%d : %f】is sended", _facebookIdx, double(value));
    }
}

void AWESendPlatform::sendToFirebase() const {
    if (_firebase.name.empty()) return;
    const std::string name = _checkIsNeedReplaceEventNameAndReplace(_firebase.name);
    auto* analytics = zyrAnalytics::ZyrGoogleAnalytics::getInstance();
    if (_firebase.sendType == noSend || (_firebase.sendType != fixed && !_worthUpdate)) {
        analytics->onZyrAnalyticsEventNoParam(name);
        return CorvaneTool::AweLog("Firebase event【%s】is sended", name.c_str());
    }
    const float value = valueOf(_firebase);
    analytics->onZyrAnalyticsEventPurchase(name, value);
    CorvaneTool::AweLog("FirebaseValue event【%s : %f】is sended", name.c_str(), double(value));
}

float AWESendPlatform::valueOf(const Message& message) const {
    if (message.sendType == fixed) return message.value;
    return _worthUpdate ? _worthUpdate->getBeSentWorth(message.sendType, message.value) : 0;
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
