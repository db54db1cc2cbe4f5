#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneLevelStatistics.h"

#include "engine/base/Json.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTimeCountUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdWorthLogSender.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthRequestController.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneNet.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/UrlEncodeHelper.h"

using engine::Json;
using zyrAnalytics::ZyrGoogleAnalytics;
using Action = LevelActionStatistics::Action;

namespace {

bool isStatisticsUser() {
    const bool isUser = CorvaneFile::getInstance()->getLevelStatisticsUserState() == 1;
    if (!isUser) CorvaneTool::Log("不是统计关卡用户");
    return isUser;
}

void post(NET_ACT act, const char* start, Json::Object fields) {
    fields["p"] = CorvanePlatform::getInstance()->getPackageName();
    const std::string body = start + UrlEncodeHelper::url_encode(Json(fields).write()) + "]&test=1";
    CorvaneNet::getInstance()->post(act, body, {}, 1, 5);
}

void sendEvent(int code, int levelType, int value, int moves) {
    if (!isStatisticsUser()) return;
    const int version = CorvanePlatform::getInstance()->getAppVersion();
    post(NET_ACT_LEVEL_POST, "act=203&data=[", {{"i", Json::List{version, code, levelType, value, moves}}});
}

void beginLevel(int levelId) {
    ad::AdUtils* ads = ad::AdUtils::shared();
    ads->setAdShowing(false);
    ads->setAdShowingVideo(false);
    ad::AdWorthLogSender::getInstance()->onLevelStart(levelId);
    ad::AdWorthRequestController::getInstance()->onLevelStart(levelId);
    if (!ads->adUtilsBanner->isRefreshFacebook()) ads->adUtilsBanner->onLevelStartCheckIsShowOnlyInLevelReady();
    ad::AdTimeCountUtils::getInstance()->setLevelStartTime();
    CorvaneFile::getInstance()->setCurLevel(levelId);
    CorvaneFile::getInstance()->aLSN();
    CorvaneSdk::getInstance()->levelStart(levelId);
}

void endLevel(Action action, int levelId) {
    CorvaneFile* file = CorvaneFile::getInstance();
    ad::AdTimeCountUtils::getInstance()->countLevelStartTime();
    ad::event::AdWorthEventDataUtils::getInstance()->updatetLastStartLevelTimeStampSeconds();
    if (action == Action::fail) file->addLevelFailNum(levelId);
    if (action == Action::quit) file->addLevelQuitNum(levelId);
    if (action == Action::finish) {
        file->aLFN();
        file->setMaxLevel(levelId);
        ad::AdUtils::shared()->preloadAllAdWithPageCheckFalse();
    }
    CorvaneSdk::getInstance()->levelEnd(levelId, int(action));
}

}   // namespace

void CorvaneLevelStatistics::_levelInfoEvent(Action action, int levelType, int levelId, int moves) {
    LevelActionStatistics::getInstance()->onAction(action, levelType, levelId);
    if (action == Action::start) {
        _enteredAt = int(CorvaneTool::getInstance()->getCurTimeSec());
        beginLevel(levelId);
        // Level 0 is the game's own start; tales and mini-games count below it.
        if (levelId != 0) ZyrGoogleAnalytics::getInstance()->onLevelStart(levelType, levelId);
    } else {
        endLevel(action, levelId);
        ZyrGoogleAnalytics::getInstance()->onLevelEnd(levelType, levelId, int(action), moves);
    }
    sendEvent(int(action), levelType, levelId, moves);
}

void CorvaneLevelStatistics::levelStart_statistics(int levelType, int levelId) {
    _levelInfoEvent(Action::start, levelType, levelId);
}
void CorvaneLevelStatistics::levelFinish_statistics(int levelType, int levelId, int moves, int, int, int, int,
                                                    const std::string&) {
    _levelInfoEvent(Action::finish, levelType, levelId, moves);
}
void CorvaneLevelStatistics::levelFail_statistics(int levelType, int levelId, int, int, const std::string&) {
    _levelInfoEvent(Action::fail, levelType, levelId);
}
void CorvaneLevelStatistics::levelQuit_statistics(int levelType, int levelId, int, int, const std::string&) {
    _levelInfoEvent(Action::quit, levelType, levelId);
}
void CorvaneLevelStatistics::levelReplay_statistics(int levelType, int levelId, int, int, const std::string&) {
    _levelInfoEvent(Action::replay, levelType, levelId);
}

void CorvaneLevelStatistics::statistics_uploadReplay(int levelType, int levelId, REPLAY_STATE state,
                                                     const std::string& record, int moves, int seconds, int e1, int e2,
                                                     int e3, int e4, int e5, int e6) {
    if (!isStatisticsUser()) return;
    const int version = CorvanePlatform::getInstance()->getAppVersion();
    post(NET_ACT_LEVEL_REPLAY, "act=301&data=[",
         {{"i", Json::List{version, levelType, levelId, int(state), moves, seconds, e1, e2, e3, e4, e5, e6}},
          {"r", record}});
}

void CorvaneLevelStatistics::statistics_event_with_level(int group, int value) {
    sendEvent(group, 0, value, 0);
}
