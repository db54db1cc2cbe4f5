// What CorvaneRetained sends: the server's date once, then a report a day, and one on each earlier day of play.

#include "game/corvane_sdk/CorVaneClass/AdSource/AdSourceUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthStatistic.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthUtils.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GTUser.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneNet.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/ServerSendController.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/UrlEncodeHelper.h"
#include "game/corvane_sdk/CorVaneClass/Tool/retention/CorvaneRetained.h"
#include "game/corvane_sdk/CorVaneClass/Tool/retention/RetentionKeys.h"

#include <algorithm>

using engine::Json;

namespace key = retentionkeys;

namespace {

bool isDone(const std::string& reply) {
    return Json::parse(reply)["status"].toInt() == 1;
}

// Money travels in thousandths.
int thousandths(float value) {
    return int(std::clamp(double(value * 1000), -2147483648.0, 2147483647.0));
}

constexpr char kReportEnd[] = "]&test=1";

}   // namespace

// --- When it is due ---

int CorvaneRetained::getSendDay() {
    return CorvanePlatform::getInstance()->getLongForKey(key::kSendDay, 0);
}

void CorvaneRetained::setSendDay(int day) {
    CorvanePlatform::getInstance()->setLongForKey(key::kSendDay, day);
}

void CorvaneRetained::resetSendDay() {
    setSendDay(0);
    _dayOnItsWay = 0;
}

// A day in the future counts for nothing: the clock was wrong then.
bool CorvaneRetained::isIntervalSendDayFinished() {
    return getSendDay() != today();
}

void CorvaneRetained::handSendRequest() {
    if (isIntervalSendDayFinished() && _dayOnItsWay != today()) sendRequest(true);
}

// --- The server's date ---

int64_t CorvaneRetained::getServerLoginDate() {
    if (_serverLoginDate == 0) {
        _serverLoginDate = CorvanePlatform::getInstance()->getLongForKey(key::kServerLoginDate, 0);
    }
    return _serverLoginDate;
}

void CorvaneRetained::putServerLoginDate(int64_t date) {
    _serverLoginDate = date;
    CorvanePlatform::getInstance()->setLongForKey(key::kServerLoginDate, int(date));
}

void CorvaneRetained::saveTimeForServer() {
    if (_isRequestingServerTime) return;
    _isRequestingServerTime = true;
    const auto take = [this](const std::string& reply) {
        const int date = Json::parse(reply)["data"].toInt();
        if (date > 0) {
            // The first days may have passed without a network.
            putServerLoginDate(date - int64_t(getCurIntervalLoginDay()) * kDay);
            sendRequest(true);
        }
        _isRequestingServerTime = false;
    };
    CorvaneNet::getInstance()->sendHttp(NET_ACT_SERVER_TIME, "", take, 1, 3);
}

// --- The reports ---

bool CorvaneRetained::isAcknowledged(const char* key) {
    return CorvanePlatform::getInstance()->getIntForKey(key, 0) != 0;
}

std::string CorvaneRetained::reportText(const Json::List& items) {
    return Json(Json::Object{{"i", items}, {"p", CorvanePlatform::getInstance()->getPackageName()}}).write();
}

void CorvaneRetained::sendRequest(bool isDaily) {
    if (!ServerSendController::getInstance()->isSendCheckOk(ServerSendController::SERVER_RETENTION)) return;
    if (getServerLoginDate() == 0) return saveTimeForServer();
    if (isDaily) createReturnArray();

    const std::string deviceId = isAcknowledged(key::kDeviceIdSent) ? "" : CorvaneFile::getInstance()->getDeviceId();
    const std::string body =
        "act=304&data=[" + UrlEncodeHelper::url_encode(reportText(dailyItems(deviceId))) + kReportEnd;
    if (isDaily) _dayOnItsWay = today();
    const auto take = [this, isDaily, day = today(), hasDeviceId = !deviceId.empty()](const std::string& reply) {
        const bool isLatest = isDaily && _dayOnItsWay == day;
        if (isLatest) _dayOnItsWay = 0;
        if (!isDone(reply)) return;
        CorvanePlatform::getInstance()->setIntForKey(key::kDeviceInfoSent, 1);
        // As long as there was none to send, it stays to be sent.
        if (hasDeviceId) CorvanePlatform::getInstance()->setIntForKey(key::kDeviceIdSent, 1);
        if (isLatest) setSendDay(day);   // a reply after midnight says nothing about the new day
        ServerSendController::getInstance()->onSendSuccess(ServerSendController::SERVER_RETENTION);
    };
    CorvaneNet::getInstance()->post(NET_ACT_RETENTION_DAILY, body, take, 3, 5);
}

// The server knows each item by its place.
Json::List CorvaneRetained::dailyItems(const std::string& deviceId) {
    CorvanePlatform* platform = CorvanePlatform::getInstance();
    CorvaneFile* file = CorvaneFile::getInstance();
    CorvaneTool* tool = CorvaneTool::getInstance();

    Json::List items{getRandomUUID(), getServerLoginDate()};
    for (const uint32_t word : _returnArray) items.emplace_back(int32_t(word));
    items.insert(items.end(), {_firstVersionCode, platform->getAppVersion()});

    if (isAcknowledged(key::kDeviceInfoSent)) {
        items.insert(items.end(), 5, "");
    } else {
        const std::string country = platform->getCountryCode();
        items.insert(items.end(),
                     {platform->getDeviceName(), platform->getDeviceResolution(), tool->getCurrentLanguageCode(),
                      country.empty() ? platform->getDeviceCountryCode() : country, platform->getAndroidVersion()});
    }

    auto* source = adsource::AdSourceUtils::getInstance();
    items.emplace_back(source->getCurrentChannel());
    // The server expects a scrambled nothing where no id is known yet, and nothing once it has one.
    const bool hasNone = deviceId.empty() && !isAcknowledged(key::kDeviceIdSent);
    items.emplace_back(hasNone ? tool->encrypt("") : deviceId);
    items.insert(items.end(), {source->getCurrentSubChannelFrom(), source->getCurrentSubChannelCreative(),
                               source->getCurrentCountry(), double(source->getCurrentPrice()),
                               ad::AdWorthUtils::getInstance()->_country});
    items.insert(items.end(), 11, 0);

    auto* ads = ad::AdWorthStatistic::getInstance();
    const auto add = [&](int shows, float worth) { items.insert(items.end(), {shows, thousandths(worth)}); };
    const auto addNetwork = [&](ad::AdShowType type, const char* network) {
        add(ads->adShow(type, network), ads->adWorth(type, network));
    };
    add(ads->adShow("corvane"), ads->adWorth("corvane"));
    for (const char* network : {"admob", "facebook"}) {
        items.emplace_back(ads->adShow_Max(ad::ShowInterstitial, network));
        items.emplace_back(ads->adShow_Max(ad::ShowVideo, network));
    }
    addNetwork(ad::ShowInterstitial, "facebook");
    addNetwork(ad::ShowVideo, "facebook");
    for (const ad::AdShowType type : {ad::ShowBanner, ad::ShowInterstitial, ad::ShowVideo}) addNetwork(type, "admob");
    for (const ad::AdShowType type : {ad::ShowBanner, ad::ShowInterstitial, ad::ShowVideo}) {
        add(ads->adShow(type), ads->adWorth(type));
    }
    add(ads->adShow_All(), ads->adWorth_All());

    auto* user = gtuser2::GTUser::getInstance();
    items.insert(items.end(),
                 {user->getUserTotalUseCount(), user->getUserTotalUseDays(), thousandths(user->getUserTotalPaySum()),
                  user->getUserTotalPayCount(), user->getUserTotalCostGems(), user->getUserTotalGotGems()});
    items.insert(items.end(),
                 {file->gLSN(), file->gLFN(), file->gASSN(), file->getTotalInterstitialAdClickNum(), _totalMemory,
                  file->getGameTotalTimeSec(), file->getMaxLevel(), file->getTotalAdShowNum(), _group1_10});
    return items;
}

void CorvaneRetained::sendEverydayRequest() {
    if (getServerLoginDate() == 0 || std::exchange(_isEverydayOnItsWay, true)) return;
    const Json::List items{today(), _serverLoginDate + (_lastLoginDay - _clientLoginDay) * kDay,
                           getUseSecForDay(_lastLoginDay), getLoginNumForDay(_lastLoginDay), _group1_10};
    const auto take = [this, day = today(), told = _lastLoginDay](const std::string& reply) {
        _isEverydayOnItsWay = false;
        if (!isDone(reply)) return;
        CorvanePlatform* store = CorvanePlatform::getInstance();
        store->setLongForKey(key::kLastToldDay, std::max(store->getLongForKey(key::kLastToldDay, 0), told));
        setLastLoginDay(nextLoginDay(day));
        if (_lastLoginDay != day) sendEverydayRequest();
    };
    CorvaneNet::getInstance()->sendHttp(NET_ACT_RETENTION_EVERYDAY, reportText(items) + kReportEnd, take, 1, 5);
}
