#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"

#include "engine/base/Json.h"
#include "game/corvane_sdk/CorVaneClass/AdSource/AdSourceUtils.h"
#include "game/corvane_sdk/CorVaneClass/AdSource/Conversions.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleRemoteConfig.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrLog.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdFlowLogHandle.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTimeCountUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdWorthLogSender.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthUtils.h"
#include "game/corvane_sdk/CorVaneClass/Privacy/CorvaneLanguage.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneLevelStatistics.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GTUser.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GameTimeDataMonitor.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/LevelActionStatistics.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/TextTools.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/UserBehaviorData.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneServerConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneUserData.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneNet.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/ServerSendController.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/UrlEncodeHelper.h"
#include "game/corvane_sdk/CorVaneClass/Tool/retention/CorvaneRetained.h"

#include <algorithm>

using engine::Json;

namespace {

constexpr int kSdkVersion = 3;

// Longer stays are a clock that was changed, or a phone that was forgotten.
constexpr int kLongestStay = 36000;

namespace mark {
constexpr char kGame[] = "GameTotalTime";
constexpr char kLevel[] = "LevelTotalTime";
constexpr char kShot[] = "CurShootTime";
}   // namespace mark

CorvaneTool* tool() {
    return CorvaneTool::getInstance();
}

// A clock that was set back takes no play time away.
int secondsSince(const char* mark) {
    return std::max(tool()->getIntervalTimeForStart(mark), 0);
}

bool isAdOnScreen() {
    return ad::AdUtils::shared()->getAdShowing() || ad::AdUtils::shared()->getAdShowingVideo();
}

}   // namespace

// --- Start ---

void CorvaneSdk::init(CorvaneDelegate* delegate, int levelType, int userGroup) {
    _init(delegate, levelType, userGroup, 0);
}

// The order is part of the design: each step counts on what those before it have read or asked for.
void CorvaneSdk::_init(CorvaneDelegate* delegate, int levelType, int userGroup, int adTestGroup) {
    _delegate = delegate;
    _isInBackground = false;
    _userGroup = userGroup;
    _adTestGroup = adTestGroup;

    // What the ads run on, and the server's parameters
    zyrgoogle::ZyrGoogleRemoteConfig::getInstance();
    ad::AdConfig::initAdConfig();
    ad::AdTimeCountUtils::getInstance();
    CorvaneAppConfig::getInstance();
    CorvaneServerConfig::getInstance()->init(adTestGroup);
    CorvanePlatform::getInstance()->setGameLaunchFinished();
    CorvaneLanguage::getInstance();

    // The counters; the first launch fixes its time and version here
    CorvaneFile* file = CorvaneFile::getInstance();
    file->getFirstLaunchMin();
    file->getFirstLaunchSec();
    file->getFirstVersionCode();
    file->addLoginGameNum();
    CorvaneUserData::getInstance()->setCurLoginGameTimeSec(int(tool()->getCurTimeSec()));
    GameTimeDataMonitor::getInstance();
    ad::AdWorthUtils::getInstance();
    ad::AdWorthDataUtils::getInstance();
    ad::event::AdWorthEventDataUtils::getInstance();
    CorvaneRetained* retained = CorvaneRetained::getInstance();
    retained->init();
    gtuser2::GTUser::getInstance()->setup(userGroup);
    adsource::AdSourceUtils::getInstance()->requestAllSource();
    retained->setGroup1_10(userGroup);

    // The ads
    CorvaneAppConfig* app = CorvaneAppConfig::getInstance();
    ad::AdFlowLogHandle::setAdRequestLogMode(true);
    ad::AdFlowLogHandle::setFlowLogMode(true);
    ad::AdUtils::shared()->adUtilsBanner->setRefreshFacebook(app->isRefreshFacebookAd());
    ad::AdUtils::shared()->init();
    if (app->isUseAdSdk()) ad::AdWorthUtils::getInstance()->readEcpmFromServer();

    // What the makers are told of this start
    if (file->isFirstLaunchGame()) CorvaneLevelStatistics::getInstance()->levelStart_statistics(levelType, 0);
    CorvanePlatform::getInstance()->setReturnLevelType(levelType);
    tool()->setStartTime(mark::kGame);
    UserBehaviorData::getInstance()->sendUserInfo();
    UserBehaviorData::getInstance()->sendGameOutInfo(true);
    zyrAnalytics::ZyrGoogleAnalytics::getInstance();
    requestConfigDataFromServer();
    retained->applicationOnResume();
    sendSessionEvent();
    UnityEventManager::GetUnityEventManager()->scanUnityEventRevenue();
    ad::event::AdWorthEventUtils::getInstance()->sendTotalWorthForEventByGame();   // made now that the ads are known
    ad::AdConfig::requestGDPRInfo();
}

void CorvaneSdk::sendSessionEvent() {
    UnityEventManager* manager = UnityEventManager::GetUnityEventManager();
    const SessionEvent_st event = sessionAt(tool()->getCurTimeSec());
    const std::string time = std::to_string(event.timeStamp);
    if (event.advertisingId.empty()) {
        manager->UnityS2SSendLog("SendSessionEvent_ParaIDFAError_" + CorvaneFile::getInstance()->getRandomUUID() + "_" +
                                 time);
        return;
    }
    manager->setNewEventRecordSession(time);
    manager->SendSessionEvent(&event, nullptr);
}

void CorvaneSdk::requestDeviceId() {
    if (CorvaneFile::getInstance()->getDeviceId().empty()) CorvanePlatform::getInstance()->requestDeviceId();
}

// --- The ads' configuration ---

void CorvaneSdk::requestConfigDataFromServer() {
    CorvanePlatform* platform = CorvanePlatform::getInstance();
    CorvaneFile* file = CorvaneFile::getInstance();
    // After an update there is none for this version of the app.
    const int adVersion = file->getServerConfig().empty() ? 0 : file->getServerConfigAdVersion();
    // The server knows this very order, and numbers as texts.
    engine::JsonWriter body;
    const auto add = [&](const char* name, const std::string& value) { body.key(name).value(value); };
    body.beginObject();
    add("sdkVersion", std::to_string(kSdkVersion));
    add("appVersion", std::to_string(platform->getAppVersion()));
    add("adVersion", std::to_string(adVersion));
    add("packname", platform->getPackageName());
    add("uid", file->getRandomUUID());
    body.endObject();
    CorvaneTool::AdLog("发送广告配置请求:%s", body.text().c_str());
    CorvaneNet::getInstance()->sendHttp(
        NET_ACT_AD_CONFIG, UrlEncodeHelper::url_encode(body.text()),
        [this](const std::string& reply) { takeConfigReply(reply); }, 1, 5);
}

void CorvaneSdk::takeConfigReply(const std::string& reply) {
    CorvaneTool::AdLog("发送广告配置请求回调：%s", reply.c_str());
    Json::Error error;
    const Json json = Json::parse(reply, &error);
    if (!error.reason.empty()) return CorvaneTool::AdLog("CorvaneAd_发送失败1");
    if (!json.has("data")) return CorvaneTool::AdLog("广告请求返回数据：没有data字段");
    const Json& data = json["data"];
    if (!data.has("adJson")) return CorvaneTool::AdLog("广告请求返回数据：没有data.data字段");
    const std::string text = tool()->decrypt(data["adJson"].toText());
    CorvaneTool::AdLog("data.adJson = %s", text.c_str());
    const Json config = Json::parse(text, &error);
    if (!error.reason.empty()) return CorvaneTool::AdLog("data.adJson不能被解析为json！！！");
    if (config.has("ad")) {
        CorvaneServerConfig::getInstance()->setServerConfig(config.write());
        CorvaneServerConfig::getInstance()->updateJsonParameters(config.write());
    }
    if (data.has("adVersion")) {
        CorvaneFile::getInstance()->setServerConfigAdVersion(string2Int(data["adVersion"].toText()));
    }
}

// --- The app comes and goes ---

void CorvaneSdk::countPlayTime() {
    const int seconds = std::min(secondsSince(mark::kGame), kLongestStay);
    CorvaneFile::getInstance()->addGameTotalTimeSec(seconds);
    CorvaneUserData::getInstance()->addCurPlayGameTimeSec(seconds);
}

void CorvaneSdk::applicationDidEnterBackground() {
    ServerSendController::getInstance()->resetAllOnPause();
    ad::AdUtils::shared()->onPause();
    gtuser2::GTUser::getInstance()->onPause();
    ad::AdWorthLogSender::getInstance()->onAppPause();
    ad::AdTimeCountUtils::getInstance()->onAppPause();
    // The time counts once, also when the system reports the background twice.
    if (!_isInBackground) countPlayTime();
    GameTimeDataMonitor::getInstance()->onApplicationPause();
    LevelActionStatistics::getInstance()->onPause();
    UserBehaviorData::getInstance()->sendUserInfo();
    UserBehaviorData::getInstance()->sendGameOutInfo(false);
    UserBehaviorData::getInstance()->sendPlayLevelInfo();
    CorvaneRetained::getInstance()->applicationOnPause();
    if (!isAdOnScreen()) zyrAnalytics::ZyrGoogleAnalytics::getInstance()->onAppPause();
    _isInBackground = true;
    zyrlog::onPause();
}

void CorvaneSdk::applicationWillEnterForeground() {
    if (!isAdOnScreen() && _isInBackground) zyrAnalytics::ZyrGoogleAnalytics::getInstance()->onAppResume();
    _isInBackground = false;
    ad::AdUtils::shared()->onResume();
    gtuser2::GTUser::getInstance()->onResume();
    ad::AdWorthLogSender::getInstance()->onAppResume();
    tool()->setStartTime(mark::kGame);
    ad::AdTimeCountUtils::getInstance()->onAppResume();
    CorvaneRetained::getInstance()->applicationOnResume();
    UnityEventManager::GetUnityEventManager()->scanUnityEventLogSend();
    zyrlog::onResume();
}

// --- Levels ---

void CorvaneSdk::levelStart(int level) {
    tool()->setStartTime(mark::kLevel);
    CorvaneFile::getInstance()->addPlayNumForLevel(level);
    GameTimeDataMonitor::getInstance()->onLeverStartOrEnd();
    UserBehaviorData* behavior = UserBehaviorData::getInstance();
    behavior->resetCurShootStepNum();
    behavior->setCurLevelStar(0);
    behavior->setCurGameState(0);
    behavior->resetCurAreaVer2();
    behavior->sendPlayLevelInfo();
}

void CorvaneSdk::levelEnd(int, int gameState) {
    const int seconds = secondsSince(mark::kLevel);
    CorvaneFile::getInstance()->addLevelTotalTimeSec(seconds);
    UserBehaviorData* behavior = UserBehaviorData::getInstance();
    behavior->setCurPlayLevelTimeSec(seconds);
    behavior->setCurGameState(gameState);
    behavior->sendPlayLevelInfo();
    countPlayTime();
    behavior->sendUserInfo();
    behavior->sendGameOutInfo(false);
    GameTimeDataMonitor::getInstance()->onLeverStartOrEnd();
    tool()->setStartTime(mark::kGame);
}

void CorvaneSdk::levelShootStart() {
    UserBehaviorData* behavior = UserBehaviorData::getInstance();
    behavior->addCurShootStepNum();
    tool()->setStartTimeMsec(mark::kShot);
    behavior->setCurPlayLevelTimeSec(secondsSince(mark::kLevel));
    behavior->resetCurMoveTimeMsecString();
    behavior->resetCurClickSwapNum();
    behavior->resetCurShootCollisionNum();
    behavior->resetCurShootExplodeNum();
    behavior->resetCurShootDropNum();
    behavior->resetCurContinueShootNum();
    behavior->resetCurShootScoreNum();
    GameTimeDataMonitor::getInstance()->onLeverStartOrEnd();
}

void CorvaneSdk::levelShootEnd() {
    UserBehaviorData* behavior = UserBehaviorData::getInstance();
    std::string moves = behavior->getCurMoveTimeMsecString();
    if (!moves.empty()) moves.pop_back();

    // The records of a level stand one after the other, hence the comma in front.
    std::string record = behavior->getCurShootStepNum() == 1 ? "" : ",";
    record += std::to_string(behavior->getCurShootStepNum()) + ',';
    record += std::to_string(tool()->getIntervalTimeMsecForStart(mark::kShot)) + ',' + moves + '@';
    const engine::Vec2 min = behavior->getCurAreaMinVec2(), max = behavior->getCurAreaMaxVec2();
    const int numbers[] = {int(min.x),
                           int(min.y),
                           int(max.x),
                           int(max.y),
                           behavior->getCurClickSwapNum(),
                           behavior->getCurShootCollisionNum(),
                           behavior->getCurShootExplodeNum(),
                           behavior->getCurShootDropNum(),
                           behavior->getCurContinueShootNum()};
    for (const int number : numbers) record += std::to_string(number) + ',';
    record.pop_back();

    CorvaneUserData* user = CorvaneUserData::getInstance();
    const int level = user->getCurLevel();
    behavior->addLevelInfoForShootStep(level, user->getPlayNumForLevel(level), record);
    GameTimeDataMonitor::getInstance()->onLeverStartOrEnd();
    behavior->resetCurAreaVer2();
}

// --- Switches ---

void CorvaneSdk::setLogMode(bool on) {
    CorvaneTool::SetLogMode(on);
    CorvanePlatform::getInstance()->setLogMode(on);
}

bool CorvaneSdk::isLogMode() const {
    return CorvaneTool::IsLogMode();
}

void CorvaneSdk::showGDPRPrivacySettings() {
    CorvanePlatform::getInstance()->showGDPRPrivacySettings();
}

bool CorvaneSdk::isPrivacySettingsButtonEnabled() {
    return CorvanePlatform::getInstance()->isPrivacySettingsButtonEnabled();
}
