#include "game/merge6/Classes/merge6/scene/corvaneSDKObj.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GTUser.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"

namespace {

constexpr char kFirstLevels[] = "Before", kLaterLevels[] = "After";

ad::AdUtilsInterstitial& interstitials() {
    return *ad::AdUtils::shared()->adUtilsInterstitial;
}
ad::AdUtilsVideo& videos() {
    return *ad::AdUtils::shared()->adUtilsVideo;
}
CorvaneLevelStatistics& statistics() {
    return *CorvaneLevelStatistics::getInstance();
}

}   // namespace

bool corvaneSDKObj::isHaveAd() {
    return interstitials().isReady(kFirstLevels) || interstitials().isReady(kLaterLevels);
}
void corvaneSDKObj::showADBefore(const std::function<void()>& onDone) {
    interstitials().show(kFirstLevels, onDone);
}
void corvaneSDKObj::showADAfter(const std::function<void()>& onDone) {
    interstitials().show(kLaterLevels, onDone);
}
void corvaneSDKObj::showAD(std::string page, const std::function<void()>& onDone) {
    interstitials().show(page, onDone);
}

bool corvaneSDKObj::isHaveVideo(std::string placement) {
    return videos().hasVideo(placement);
}
void corvaneSDKObj::showVideo(std::string placement, const std::function<void()>& onReward,
                              const std::function<void()>& onFail) {
    videos().showVideo(placement, onReward, onFail);
}

void corvaneSDKObj::levelStart(int group, int level) {
    statistics().levelStart_statistics(group, level);
}
void corvaneSDKObj::levelFail(int group, int level, int a, int b, std::string record) {
    statistics().levelFail_statistics(group, level, a, b, record);
}
void corvaneSDKObj::levelQuit(int group, int level, int a, int b, std::string record) {
    statistics().levelQuit_statistics(group, level, a, b, record);
}
void corvaneSDKObj::levelReplay(int group, int level, int a, int b, std::string record) {
    statistics().levelReplay_statistics(group, level, a, b, record);
}
void corvaneSDKObj::levelFinish(int group, int level, int moves, int a, int b, int c, int d, std::string record) {
    statistics().levelFinish_statistics(group, level, moves, a, b, c, d, record);
}
void corvaneSDKObj::uploadScreenInfo(int group, int level, REPLAY_STATE state, std::string record, int moves,
                                     int seconds, int e1, int e2, int e3, int e4, int e5, int e6) {
    statistics().statistics_uploadReplay(group, level, state, record, moves, seconds, e1, e2, e3, e4, e5, e6);
}
void corvaneSDKObj::insertPropItemInfo(int kind, int prop, int count, int level, std::map<int, int> subProps, int x,
                                       int y) {
    gtuser2::GTUser::getInstance()->updatePropNum(kind, prop, count, level, subProps, x, y);
}

void corvaneSDKObj::showMyAppMarket() {
    CorvanePlatform::getInstance()->showSelfMarket();
}

void corvaneSDKObj::sendFeedbackEmail() {
    const std::string address = CorvaneAppConfig::getInstance()->getConfigStringValue("addresses", "feedback_mail", "");
    CorvanePlatform::getInstance()->sendMail(address, "Feedback", "Please tell us what you didn't like:\n");
}
