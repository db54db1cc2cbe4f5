#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"

#include "engine/base/Json.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

using engine::Json;

namespace {

// Installs keep their counters under these names; none may ever change.
constexpr char kFirstLaunchMarker[] = "isNewUser_1";
constexpr char kFirstLaunchMin[] = "CorvaneFirstLaunchMin";
constexpr char kFirstLaunchSec[] = "CorvaneFirstLaunchSec";
constexpr char kFirstVersionCode[] = "StatisticsFirstVersionCode";
constexpr char kLaunches[] = "CorvaneLoginGameNum";
constexpr char kCurrentLevel[] = "CorvaneCurrentLevel";
constexpr char kMaxLevel[] = "CurMaxLevel";
constexpr char kGameTime[] = "CorvaneGameTotalTimeSec";
constexpr char kLevelTime[] = "CorvaneLevelTotalTimeSec";
constexpr char kLevelStarts[] = "mLSN";
constexpr char kLevelFinishes[] = "mLFN";
constexpr char kPlacementQueries[] = "mASSN";
constexpr char kAdShows[] = "TotalAdShowNum";
constexpr char kClicks[] = "TotalInterstitialAdClickNum";
constexpr char kClicksAdmob[] = "TotalInterstitialAdClickNum0";
constexpr char kClicksFacebook[] = "TotalInterstitialAdClickNum1";
constexpr char kValidClicks[] = "TotalInterstitialAdValidClickNum";
constexpr char kValidClicksAdmob[] = "TotalInterstitialAdValidClickNum0";
constexpr char kValidClicksFacebook[] = "TotalInterstitialAdValidClickNum1";
constexpr char kBannerClicks[] = "TotalBannerAdClickNum";
constexpr char kAdShowReportDay[] = "LastAdShowDay";
constexpr char kVipReported[] = "isAdVipUserSend";
constexpr char kDeviceReportedByLevels[] = "isSendDeviceInfoFinished";
constexpr char kDeviceReported[] = "UserBehaviorIsDeviceInfoSendFinished";
constexpr char kLevelStatisticsUser[] = "isLevelStatisticsUserState";
constexpr char kStatisticsUser[] = "IsGTStatisticsUserState";
constexpr char kStatisticsUser2[] = "IsGT2StatisticsUserState";
constexpr char kSecondDayLogin[] = "Is2DayLoginUser";
constexpr char kPrivacyPrompt[] = "PrivacyPromptState";
constexpr char kEUCountry[] = "IsEUCountryState";
constexpr char kDeviceId[] = "UserDeviceId";
constexpr char kRandomId[] = "RandomUUID";
constexpr char kAdConfigVersion[] = "CorvaneServerConfigAdVersion";
constexpr char kAdPackages[] = "CorvaneAdPackageSet";
constexpr char kIpCountry[] = "returnCountry";

std::string playsKey(int level) {
    return "PlayNumForLevel:" + std::to_string(level);
}
std::string failsKey(int level) {
    return std::to_string(level) + "levelFailNum";
}
std::string quitsKey(int level) {
    return std::to_string(level) + "levelQuitNum";
}
std::string clicksKey(int level) {
    return std::to_string(level) + "LevelAdClick";
}
std::string clicksReportedKey(int level) {
    return std::to_string(level) + "IsLevelAdClickSend";
}
std::string recordReportedKey(int level) {
    return std::to_string(level) + "SendScreenRecordFinished";
}
std::string adShowsKey(int day) {
    return "AdDayShowNum" + std::to_string(day);
}
// Different numbers may give the same key; reports count on it.
std::string firstStateKey(int a, int b, int c) {
    return std::to_string(a) + std::to_string(b) + std::to_string(c);
}
std::string serverConfigKey() {
    return "CorvaneServerConfig" + std::to_string(CorvanePlatform::getInstance()->getAppVersion());
}
std::string adListKey(const std::string& list) {
    return list + "CorvaneAdDataArrayString";
}

int nowSec() {
    return int(CorvaneTool::getInstance()->getCurTimeSec());
}

}   // namespace

int CorvaneFile::cached(const char* key, int otherwise) {
    const auto found = _numbers.find(std::string_view(key));
    if (found != _numbers.end()) return found->second;
    const int value = getPlatformIntForKey(key, otherwise);
    if (value != -1) _numbers[key] = value;   // -1: nothing is decided yet, ask again
    return value;
}

void CorvaneFile::keep(const char* key, int value) {
    _numbers[key] = value;
    setPlatformIntForKey(key, value);
}

// --- First launch ---

bool CorvaneFile::isFirstLaunchGame() {
    if (_firstLaunchMarker == -1) {
        _firstLaunchMarker = getPlatformIntForKey(kFirstLaunchMarker, 0);
        if (_firstLaunchMarker == 0) setPlatformIntForKey(kFirstLaunchMarker, 1);
    }
    return _firstLaunchMarker == 0;
}

int CorvaneFile::getFirstLaunchMin() {
    if (cached(kFirstLaunchMin) == 0) saveCurTimeToFirstLaunchMin();
    return cached(kFirstLaunchMin);
}
void CorvaneFile::setFirstLaunchMin(int minutes) {
    keep(kFirstLaunchMin, minutes);
}
void CorvaneFile::saveCurTimeToFirstLaunchMin() {
    setFirstLaunchMin(nowSec() / 60);
}

int CorvaneFile::getFirstLaunchSec() {
    if (cached(kFirstLaunchSec) == 0) saveCurTimeToFirstLaunchSec();
    return cached(kFirstLaunchSec);
}
void CorvaneFile::setFirstLaunchSec(int seconds) {
    keep(kFirstLaunchSec, seconds);
}
void CorvaneFile::saveCurTimeToFirstLaunchSec() {
    setFirstLaunchSec(nowSec());
}

int CorvaneFile::getFirstVersionCode() {
    const int version = cached(kFirstVersionCode);
    return version ? version : saveFirstVersionCode();
}
int CorvaneFile::saveFirstVersionCode() {
    keep(kFirstVersionCode, CorvanePlatform::getInstance()->getAppVersion());
    return cached(kFirstVersionCode);
}

// --- Launches, levels, time ---

int CorvaneFile::getLoginGameNum() {
    return cached(kLaunches);
}
void CorvaneFile::addLoginGameNum() {
    add(kLaunches);
}
int CorvaneFile::getCurLevel() {
    return cached(kCurrentLevel);
}
void CorvaneFile::setCurLevel(int level) {
    keep(kCurrentLevel, level);
}
int CorvaneFile::getMaxLevel() {
    return cached(kMaxLevel);
}
void CorvaneFile::setMaxLevel(int level) {
    if (getMaxLevel() < level) keep(kMaxLevel, level);
}
int CorvaneFile::getGameTotalTimeSec() {
    return cached(kGameTime);
}
void CorvaneFile::addGameTotalTimeSec(int seconds) {
    add(kGameTime, seconds);
}
int CorvaneFile::getLevelTotalTimeSec() {
    return cached(kLevelTime);
}
void CorvaneFile::addLevelTotalTimeSec(int seconds) {
    add(kLevelTime, seconds);
}
int CorvaneFile::getPlayNumForLevel(int level) {
    return cached(playsKey(level).c_str());
}
void CorvaneFile::addPlayNumForLevel(int level) {
    add(playsKey(level).c_str());
}
int CorvaneFile::gLSN() {
    return cached(kLevelStarts);
}
void CorvaneFile::aLSN() {
    add(kLevelStarts);
}
int CorvaneFile::gLFN() {
    return cached(kLevelFinishes);
}
void CorvaneFile::aLFN() {
    add(kLevelFinishes);
}
int CorvaneFile::gASSN() {
    return cached(kPlacementQueries);
}
void CorvaneFile::aASSN() {
    add(kPlacementQueries);
}
int CorvaneFile::getLevelFailNum(int level) {
    return getPlatformIntForKey(failsKey(level));
}
void CorvaneFile::addLevelFailNum(int level) {
    setPlatformIntForKey(failsKey(level), getLevelFailNum(level) + 1);
}
int CorvaneFile::getLevelQuitNum(int level) {
    return getPlatformIntForKey(quitsKey(level));
}
void CorvaneFile::addLevelQuitNum(int level) {
    setPlatformIntForKey(quitsKey(level), getLevelQuitNum(level) + 1);
}
bool CorvaneFile::getFirstLevelState(int a, int b, int c) {
    return getPlatformIntForKey(firstStateKey(a, b, c)) == 0;
}
void CorvaneFile::setFirstLevelState(int a, int b, int c) {
    setPlatformIntForKey(firstStateKey(a, b, c), 99);
}

// --- Ads ---

int CorvaneFile::getLevelAdClick(int level) {
    return getPlatformIntForKey(clicksKey(level));
}
void CorvaneFile::setLevelAdClick(int level, int count) {
    setPlatformIntForKey(clicksKey(level), count);
}
int CorvaneFile::getLevelAdClickSend(int level) {
    return getPlatformIntForKey(clicksReportedKey(level));
}
void CorvaneFile::setLevelAdClickSendFinished(int level) {
    setPlatformIntForKey(clicksReportedKey(level), 1);
}
int CorvaneFile::getTotalAdShowNum() {
    return cached(kAdShows);
}
void CorvaneFile::addTotalAdShowNum() {
    add(kAdShows);
}
int CorvaneFile::getTotalInterstitialAdClickNum() {
    return cached(kClicks);
}
void CorvaneFile::addTotalInterstitialAdClickNum() {
    add(kClicks);
}
int CorvaneFile::getTotalInterstitialAdClickNum_admob() {
    return cached(kClicksAdmob);
}
void CorvaneFile::addTotalInterstitialAdClickNum_admob() {
    add(kClicksAdmob);
}
int CorvaneFile::getTotalInterstitialAdClickNum_facebook() {
    return cached(kClicksFacebook);
}
void CorvaneFile::addTotalInterstitialAdClickNum_facebook() {
    add(kClicksFacebook);
}
int CorvaneFile::getTotalInterstitialAdValidClickNum() {
    return cached(kValidClicks);
}
void CorvaneFile::addTotalInterstitialAdValidClickNum() {
    add(kValidClicks);
}
int CorvaneFile::getTotalInterstitialAdValidClickNum_admob() {
    return cached(kValidClicksAdmob);
}
void CorvaneFile::addTotalInterstitialAdValidClickNum_admob() {
    add(kValidClicksAdmob);
}
int CorvaneFile::getTotalInterstitialAdValidClickNum_facebook() {
    return cached(kValidClicksFacebook);
}
void CorvaneFile::addTotalInterstitialAdValidClickNum_facebook() {
    add(kValidClicksFacebook);
}
int CorvaneFile::getTotalBannerAdClickNum() {
    return cached(kBannerClicks);
}
void CorvaneFile::addTotalBannerAdClickNum() {
    add(kBannerClicks);
}
int CorvaneFile::getAdShowForDay(int day) {
    return getPlatformIntForKey(adShowsKey(day));
}
void CorvaneFile::setAdShowForDay(int day, int count) {
    setPlatformIntForKey(adShowsKey(day), count);
}

// --- Which reports went out ---

int CorvaneFile::getLastSendAdShowDay() {
    return cached(kAdShowReportDay);
}
void CorvaneFile::setLastSendAdShowDay(int day) {
    keep(kAdShowReportDay, day);
}
bool CorvaneFile::getAdVipUserSend() {
    return getPlatformBoolForKey(kVipReported);
}
void CorvaneFile::setAdVipUserSend() {
    setPlatformBoolForKey(kVipReported, true);
}
bool CorvaneFile::isDeviceInfoSendFinished() {
    return cached(kDeviceReported) == 1;
}
void CorvaneFile::setDeviceInfoSendFinish(bool finished) {
    keep(kDeviceReported, finished);
}
bool CorvaneFile::isDeviceInfoSendFinished_levelStatistics() {
    return cached(kDeviceReportedByLevels) != 0;
}
void CorvaneFile::setDeviceInfoSendFinish_levelStatistics(bool) {
    keep(kDeviceReportedByLevels, 1);
}
bool CorvaneFile::isSendScreenRecordFinished(int level) {
    return getPlatformBoolForKey(recordReportedKey(level));
}
void CorvaneFile::setSendScreenRecordFinished(int level) {
    setPlatformBoolForKey(recordReportedKey(level), true);
}

// --- Groups and states ---

int CorvaneFile::getLevelStatisticsUserState() {
    return cached(kLevelStatisticsUser, -1);
}
void CorvaneFile::setLevelStatisticsUser(bool isUser) {
    keep(kLevelStatisticsUser, isUser);
}
int CorvaneFile::getGTStatisticsUserState() {
    return cached(kStatisticsUser, -1);
}
void CorvaneFile::setGTStatisticsUser(bool isUser) {
    keep(kStatisticsUser, isUser);
}
int CorvaneFile::getGT2StatisticsUserState() {
    return cached(kStatisticsUser2, -1);
}
void CorvaneFile::setGT2StatisticsUser(bool isUser) {
    keep(kStatisticsUser2, isUser);
}
int CorvaneFile::getIs2DayLoginUser() {
    return cached(kSecondDayLogin, -2);
}
void CorvaneFile::setIs2DayLoginUser(int state) {
    keep(kSecondDayLogin, state);
}
int CorvaneFile::getPrivacyPromptState() {
    return cached(kPrivacyPrompt, -1);
}
void CorvaneFile::setPrivacyPromptState(int state) {
    keep(kPrivacyPrompt, state);
}
int CorvaneFile::getIsEUCountryState() {
    return cached(kEUCountry, -1);
}
void CorvaneFile::setIsEUCountryState(int state) {
    keep(kEUCountry, state);
}

// --- Ids and configuration ---

std::string CorvaneFile::getDeviceId() {
    if (_deviceId.empty()) _deviceId = getPlatformStringForKey(kDeviceId);
    return _deviceId;
}
void CorvaneFile::setDeviceId(const std::string& id) {
    _deviceId = id;
    setPlatformStringForKey(kDeviceId, id);
}
std::string CorvaneFile::getRandomUUID() {
    if (_randomId.empty()) _randomId = getPlatformStringForKey(kRandomId);
    if (_randomId.empty()) {
        _randomId = CorvaneTool::getInstance()->randomString(50);
        setPlatformStringForKey(kRandomId, _randomId);
    }
    return _randomId;
}
std::string CorvaneFile::getServerConfig() {
    return getPlatformStringForKey(serverConfigKey());
}
void CorvaneFile::setServerConfig(const std::string& json) {
    setPlatformStringForKey(serverConfigKey(), json);
}
int CorvaneFile::getServerConfigAdVersion() {
    return getPlatformIntForKey(kAdConfigVersion);
}
void CorvaneFile::setServerConfigAdVersion(int version) {
    setPlatformIntForKey(kAdConfigVersion, version);
}
std::string CorvaneFile::getIpCountryCode() {
    return getPlatformStringForKey(kIpCountry);
}

// --- House ads ---

std::string CorvaneFile::getAdPackageSet() {
    return CorvaneTool::getInstance()->decrypt(getPlatformStringForKey(kAdPackages));
}
void CorvaneFile::setAdPackageSet(const std::string& json) {
    setPlatformStringForKey(kAdPackages, CorvaneTool::getInstance()->encrypt(json));
}
void CorvaneFile::addAdPackage(const std::string& package) {
    Json::List packages = Json::parse(getAdPackageSet()).toList();
    for (const Json& known : packages) {
        if (known.toText() == package) return;
    }
    packages.emplace_back(package);
    setAdPackageSet(Json(packages).write());
}
std::string CorvaneFile::getAdDataArrayString(const std::string& list) {
    return CorvaneTool::getInstance()->decrypt(getPlatformStringForKey(adListKey(list)));
}
void CorvaneFile::setAdDataArrayString(const std::string& list, const std::string& data) {
    setPlatformStringForKey(adListKey(list), CorvaneTool::getInstance()->encrypt(data));
}

// --- The store ---

std::string CorvaneFile::getPlatformStringForKey(const std::string& key) {
    return CorvanePlatform::getInstance()->getStringForKey(key);
}
void CorvaneFile::setPlatformStringForKey(const std::string& key, const std::string& value) {
    CorvanePlatform::getInstance()->setStringForKey(key, value);
}
int CorvaneFile::getPlatformIntForKey(const std::string& key, int otherwise) {
    return CorvanePlatform::getInstance()->getIntForKey(key, otherwise);
}
void CorvaneFile::setPlatformIntForKey(const std::string& key, int value) {
    CorvanePlatform::getInstance()->setIntForKey(key, value);
}
bool CorvaneFile::getPlatformBoolForKey(const std::string& key) {
    return CorvanePlatform::getInstance()->getBoolForKey(key);
}
void CorvaneFile::setPlatformBoolForKey(const std::string& key, bool value) {
    CorvanePlatform::getInstance()->setBoolForKey(key, value);
}
