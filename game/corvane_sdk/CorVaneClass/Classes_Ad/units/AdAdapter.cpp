/*
 * Keeps the state of one ad unit between requests to the platform and the reports that come back
 * through the sdkCallback methods. `preload` starts a 45 s timer, which a result cancels; the
 * result or the time-out then reaches the preload listener and the registered functions. A show
 * goes through `expectShow` before the platform is asked, and `_show` then decides which reports
 * still count. The show timer stands in for reports that don't come: it fails a show that doesn't
 * open and closes one that doesn't end.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapter.h"

#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdFlowLogHandle.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdWorthLogSender.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/java/AdPlatformUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthUtils.h"
#include "game/corvane_sdk/CorVaneClass/CorvaneAd/CorvaneAdController.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneAdStatistics.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <utility>

namespace ad {

namespace {

// The show timer has one key for three waits: 10 s for the ad to open, 120 s for an open ad, 10 s
// after a reward. Setting one replaces the last.
constexpr std::string_view kLoadTimer = "load", kDelayTimer = "delay", kShowTimer = "show";
constexpr float kLoadSeconds = 45, kDelaySeconds = 10, kOpenSeconds = 10;
constexpr int kKeepSeconds = 1200;

// The game stands still under an ad. When its time runs on for so long, the ad is gone and nobody has said so.
constexpr float kSecondsUnderAnAd = 120, kSecondsAfterTheReward = 10;

// Indexed by the State value, so the names must stand in the order of the enum, and a new state
// needs its name at the same place.
constexpr const char* kStateNames[] = {"Initing",       "Inited",     "Loading", "LoadingDelayed",
                                       "LoadSuccessed", "LoadFailed", "Showing", "Expired",
                                       "Closed",        "Paused",     "Hide",    "Unavailable"};

void tell(const AdAdapter::Callback& callback) {
    if (const auto f = callback) f();   // which may put another in its place
}

}   // namespace

void AdAdapter::init(AdType type, const std::string& key, const std::string& network) {
    adType = type;
    adKey = adId = key;
    platform = network;
    state = State::Inited;
    if (type == Native_Corvane)
        CorvaneAdController::getInstance()->addAdInit(adKey, adId);
    else
        AdPlatformUtils::init(adId, adKey, adType);
}

const char* AdAdapter::getStateString() const {
    return kStateNames[size_t(state)];
}

bool AdAdapter::isCanLoad() const {
    const bool needsPrice = adType == Banner_Smaato || (isAdTypePangleAd(adType) && !isAdBidder(adType));
    if (!needsPrice) return true;
    const AdWorthUtils* worth = AdWorthUtils::getInstance();
    const bool can = !worth->_country.empty() && worth->getEcpmForAdKey(adId) > 0;
    CorvaneTool::AdLog("AdAdapter[%s]::%s isCanLoad:%s", getAdshowTypeString(adType).c_str(), adKey.c_str(),
                       can ? "true" : "false");
    return can;
}

bool AdAdapter::isReady() {
    CorvaneTool::AdLog("AdAdapter[%s]::%s isReady : %s", getAdshowTypeString(adType).c_str(), adKey.c_str(),
                       getStateString());
    return !isExpired() && state == State::LoadSuccessed;
}

bool AdAdapter::isExpired() {
    // A unit loaded at second 5000 expires at 6200; one that has never loaded, with 0 here, has no
    // age to go by.
    if (loadedTime && engine::clock().seconds() - loadedTime >= kKeepSeconds) {
        state = State::Expired;
        if (preloadListener) preloadListener->onExpired(this);
    }
    return state == State::Expired;
}

int AdAdapter::getRequestTime() const {
    return requestTime ? int(engine::clock().seconds() - requestTime) : 0;
}

void AdAdapter::logFlow(AdFlowLogState flowState) const {
    AdFlowLogHandle::share(getAdShowTypeByAdType(adType))->addAdStateInfo(adId, adType, flowState);
}

// --- Loading ---

void AdAdapter::preload(AdPreloadListener* listener) {
    if (listener && listener != preloadListener) {
        // The newcomer isn't stored, so the running load still answers to the listener stored
        // before. The same listener, or none, passes and starts the 45 s afresh.
        if (_timers.isSet(kLoadTimer)) return listener->onLoadFail(this);
        preloadListener = listener;
    }
    requestTime = engine::clock().seconds();
    CorvaneTool::AdLog("开启请求超时计时器:%s", adKey.c_str());
    _timers.once(kLoadTimer, kLoadSeconds, [this] { requestTimeOutCheckCallback(); });
    AdPlatformUtils::preload(adKey);
}

void AdAdapter::setUnavailable() {
    state = State::Unavailable;
    logFlow(AdFlowLogState::dropped);
}

// Nothing is cancelled at the platform: a load reported after 50 s still goes through
// `sdkCallbackOnAdLoaded` and turns the failed state into a loaded one.
void AdAdapter::requestTimeOutCheckCallback() {
    nativeAdRequestTimeout();
    _onTimeout.run();
    if (preloadListener) preloadListener->onLoadTimeout(this);
}

void AdAdapter::scheduleRequestDelayChecker() {
    _timers.once(kDelayTimer, kDelaySeconds, [this] { requestDelayCheckCallback(); });
}

void AdAdapter::unscheduleRequestDelayChecker() {
    _timers.cancel(kDelayTimer);
}

// The load timer runs on. With the checker set right after `preload`, the delay is told at 10 s
// and the time-out at 45 s.
void AdAdapter::requestDelayCheckCallback() {
    state = State::LoadingDelayed;
    _onDelayed.run();
    if (preloadListener) preloadListener->onLoadDelay(this);
}

void AdAdapter::sdkCallbackOnAdStartLoading() {
    state = State::Loading;
    logFlow(AdFlowLogState::loadStarted);
    CorvaneTool::AdLog("广告开始加载：%s", adKey.c_str());
    _onStartLoad.run();
}

void AdAdapter::sdkCallbackOnAdLoaded() {
    state = State::LoadSuccessed;
    logFlow(AdFlowLogState::loaded);
    CorvaneTool::AdLog("广告加载成功：%s", adKey.c_str());
    // Must precede the listeners: if one asked `isReady` while the time of an ad loaded 1500 s ago
    // still stood here, the fresh ad would count as expired.
    loadedTime = engine::clock().seconds();
    _timers.cancel(kLoadTimer);
    unscheduleRequestDelayChecker();
    if (preloadListener) preloadListener->onLoadSuccess(this);
    _onLoaded.run();
    AdWorthLogSender::getInstance()->onAdLoadSuccessed(adId);
}

void AdAdapter::sdkCallbackOnAdLoadError(bool isNoFill, const std::string& message) {
    state = State::LoadFailed;
    logFlow(AdFlowLogState::loadFailed);
    CorvaneTool::AdLog("广告加载失败：%s, %s", adKey.c_str(), message.c_str());
    // Cancelled before anybody is told: a listener may call `preload` again from its callback, and
    // cancelling afterwards would stop the new load's timer.
    _timers.cancel(kLoadTimer);
    unscheduleRequestDelayChecker();
    if (preloadListener) preloadListener->onLoadFail(this);
    _onLoadFailed.run();
    AdWorthLogSender::getInstance()->onAdLoadFailed(adId, isNoFill, message);
}

void AdAdapter::sdkCallbackChangeLoadedState2Failed() {
    state = State::LoadFailed;
    logFlow(AdFlowLogState::loadFailed);
    CorvaneTool::AdLog("视频广告状态被设置为失败: %s", adKey.c_str());
    // An asked show needn't wait out its 10 s. An open one goes on to its close, and an overdue
    // one has been reported as failed already.
    if (_show == Show::asked) failShow("the loaded ad is gone");
}

void AdAdapter::sdkCallbackOnSdkAdContinue() {
    CorvaneTool::AdLog("广告继续传递：%s", adKey.c_str());
    unscheduleRequestDelayChecker();
    _onLoadFailed.run();
}

// --- Showing ---

void AdAdapter::show(AdIntersitialShowListener* listener) {
    if (listener) interstitialShowListener = listener;
    videoShowListener = nullptr;
    expectShow();
    AdPlatformUtils::show(adKey);
}

void AdAdapter::showVideo(AdVideoShowListener* listener) {
    if (listener) videoShowListener = listener;
    interstitialShowListener = nullptr;
    expectShow();
    AdPlatformUtils::show(adKey);
}

void AdAdapter::showVideo(const std::function<void()>& reward, const std::function<void()>& close) {
    // `showVideo` keeps only a pointer to its listener, so the functions live in a member that
    // lasts as long as the unit.
    _videoCallbacks.reward = reward;
    _videoCallbacks.close = close;
    showVideo(&_videoCallbacks);
}

void AdAdapter::nativeAdShow() {
    AdPlatformUtils::nativeAdShow(adKey);
}

void AdAdapter::nativeAdClicked() {
    AdPlatformUtils::nativeAdClicked(adKey);
}

void AdAdapter::nativeAdClosed() {
    AdPlatformUtils::nativeAdClosed(adKey);
}

void AdAdapter::nativeAdChoiceClicked() {
    AdPlatformUtils::nativeAdChoiceClicked(adKey);
}

// Has to run before the platform is asked, as it clears what the last show left: a report that
// came in earlier would be refused or wiped out.
void AdAdapter::expectShow() {
    _show = Show::asked;
    _isUnbooked = true;
    _isRewarded = false;
    _timers.once(kShowTimer, kOpenSeconds, [this] {
        state = State::LoadFailed;
        failShow("the ad didn't open");
    });
}

void AdAdapter::failShow(const std::string& reason) {
    // Overdue instead of none, so an ad that opens at second 12 is still booked and closed. The
    // timer must go too, or a show that failed early would fail again at 10 s.
    _show = Show::overdue;
    _timers.cancel(kShowTimer);
    if (interstitialShowListener) interstitialShowListener->onIntersitialAdShowFailed(reason);
    if (videoShowListener) videoShowListener->onVideoAdRewardCanceled(this);
}

void AdAdapter::closeAfter(float seconds) {
    _timers.once(kShowTimer, seconds, [this] { sdkCallbackOnAdClosed(); });
}

void AdAdapter::sdkCallbackOnAdShow() {
    const bool isBanner = isAdTypeBannerAd(adType);
    // The flag makes a show count once: the first report clears it and a second returns here.
    // Banners pass each time.
    if (!std::exchange(_isUnbooked, false) && !isBanner) return;
    // Told late, when the ad is over, it says nothing of the next one, which may have loaded.
    if (isBanner || (_show != Show::none && !_isRewarded)) state = State::Showing;
    logFlow(AdFlowLogState::shown);
    CorvaneTool::AdLog("广告展示: %s", adId.c_str());
    if (_onShow) CorvaneTool::AdLog("有注册广告展示: %s", adId.c_str());
    tell(_onShow);
    AdWorthLogSender::getInstance()->onAdShow(adId);
    AdWorthUtils::getInstance()->hasDisplayPlacement(adKey, adType, getAdTypeName(adType));

    // A report that comes after the close is worth its money, but there is no ad to tell the game of.
    if (_show != Show::none) {
        _show = Show::open;
        // A house ad is a screen of the game: it stays as long as the player likes.
        if (adType == Native_Corvane)
            _timers.cancel(kShowTimer);
        else
            closeAfter(kSecondsUnderAnAd);
        if (interstitialShowListener) interstitialShowListener->onIntersitialAdShown(this);
        if (videoShowListener) videoShowListener->onVideoAdShown(this);
    }
    event::AdWorthEventUtils::getInstance()->sendEventsInTimePoint(event::AWESendingTime::adShow);
}

void AdAdapter::sdkCallbackOnAdClicked() {
    CorvaneTool::AdLog("广告点击: sdkCallbackOnAdClicked");
    tell(_onClicked);
    AdWorthLogSender::getInstance()->onAdClicked(adId);
    zyrAnalytics::ZyrGoogleAnalytics::getInstance()->onAdClicked(adId);
    CorvaneAdStatistics::sendAdVipUser();
    if (isAdTypeBannerAd(adType)) CorvaneFile::getInstance()->addTotalBannerAdClickNum();
    if (interstitialShowListener) interstitialShowListener->onIntersitialAdClicked(this);
    if (videoShowListener) videoShowListener->onVideoAdClicked(this);
}

void AdAdapter::sdkCallbackOnAdClosed() {
    // Network and timer may both report the close; the first sets `_show` to none and the second
    // stops here. Banners pass, since `showBanner` doesn't go through `expectShow`.
    if (std::exchange(_show, Show::none) == Show::none && !isAdTypeBannerAd(adType)) return;
    _timers.cancel(kShowTimer);
    if (!_isRewarded) state = State::Closed;   // else it has been since the reward, and the next ad may have loaded
    logFlow(AdFlowLogState::closed);
    CorvaneTool::AdLog("广告关闭: %s", adId.c_str());
    tell(_onClosed);
    if (interstitialShowListener) interstitialShowListener->onIntersitialAdClosed(this);
    if (videoShowListener) videoShowListener->onVideoAdClosed(this);
    AdUtilsBanner* banner = AdUtils::shared()->adUtilsBanner;
    if (!banner->isVisible()) banner->_setShow();
}

void AdAdapter::sdkCallbackOnAdVideoAdRewardGot() {
    // A reward needs a video listener and a show that hasn't closed. The flag is set last, so a
    // refused report leaves it untouched and a repeated one is stopped.
    if (!videoShowListener || _show == Show::none || std::exchange(_isRewarded, true)) return;
    // `_show` stays as it is, so the close still follows: from the network, or from this timer,
    // which replaces the 120 s.
    closeAfter(kSecondsAfterTheReward);
    state = State::Closed;
    logFlow(AdFlowLogState::closed);
    CorvaneTool::AdLog("视频广告发放奖励: %s", adKey.c_str());
    tell(_onClosed);
    videoShowListener->onVideoAdRewardGot(this);
}

}   // namespace ad
