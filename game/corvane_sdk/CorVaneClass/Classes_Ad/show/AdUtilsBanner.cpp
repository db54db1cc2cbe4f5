#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdUtilsBanner.h"

#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTimeCountUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdWorthLogSender.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdmobBidPreloader.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/AdPreloader.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdUtilsReader.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterFactory.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneDelegate.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <cmath>
#include <utility>

using zyrAnalytics::ZyrGoogleAnalytics;

namespace ad {

namespace {

constexpr char kPage[] = "banner";
constexpr std::string_view kRefresh = "adutils_banner_auto_check_refresh";
constexpr int kShortestLevelBanner = 30;   // seconds of play

void _sendOnAdShouldShow() {
    AdWorthLogSender::getInstance()->onAdShouldShow_Banner();
    ZyrGoogleAnalytics::getInstance()->onAdShouldShow(zyrAnalytics::ANA_AD_BANNER, kPage, 0);
}

}   // namespace

float AdUtilsBanner::getFacebookRefreshTime() {
    static constexpr float kShortest = 10, kLongest = 86400;
    return std::fmin(std::fmax(CorvaneAppConfig::getInstance()->getFacebookRefreshTime(), kShortest), kLongest);
}

std::string AdUtilsBanner::getCurrentShowingPageName() const {
    return kPage;
}

// --- The two wishes ---

void AdUtilsBanner::visibleShow() {
    _isWanted = true;
    showAgain("out");
}

void AdUtilsBanner::visibleHide() {
    _isWanted = false;
    hide("out");
}

void AdUtilsBanner::_setShow() {
    _isAllowed = true;
    showAgain("in");
}

void AdUtilsBanner::_setHide() {
    _isAllowed = false;
    hide("in");
}

void AdUtilsBanner::showAgain(const char* who) {
    if (!_current || !isVisible() || !isServing()) return;
    CorvaneTool::AdLog("AdUtils[banner]::[%s]set banner visible show", who);
    _current->visibleShow();
}

void AdUtilsBanner::hide(const char* who) {
    if (!_current) return;
    CorvaneTool::AdLog("AdUtils[banner]::[%s]set banner visible hide", who);
    _hideLastBanner();
}

// --- Showing ---

void AdUtilsBanner::onBannerAdReadyToShow() {
    if (_isFirstPending && isVisible() && isServing()) showFirstBanner();
    setScheduleAutoRefresh(kRefreshTime);
}

void AdUtilsBanner::showFirstBanner() {
    const AdPage* page = findOpenPage(kPage);
    if (!page) {
        CorvaneTool::AdLog("AdUtils[banner]::Page没达到展示条件，展示失败");
        return reportClosedPage();
    }
    _sendOnAdShouldShow();
    const AdBiddable candidate = page->getMaxPriceBiddable(true);
    if (!candidate.adapter) {
        reportFailure("no_loaded");
        return CorvaneTool::AdLog("AdUtils[banner]::没有Banner可供展示，展示失败");
    }
    _showBanner(candidate);
    CorvaneSdk::getInstance()->getCorvaneDelegate()->bannerFirstShowCallback();
}

void AdUtilsBanner::_showBanner(const AdBiddable& candidate) {
    _current = candidate.adapter;
    if (!_current) {
        reportNothingLoaded();
        CorvaneTool::AdLog("AdUtils[banner]::无可更换banner");
        return AdmobBidPreloader::getInstance()->notifyShowFailed(ShowBanner);
    }
    if (CorvanePlatform::getInstance()->isNetworkAvailable()) {
        ZyrGoogleAnalytics::getInstance()->onInternetOKShouldShowAd(kPage);
    }
    CorvaneTool::AdLog("AdUtils[banner]::展示Banner: %s", _current->adId.c_str());
    _isFirstPending = false;
    if (candidate.bidder)
        candidate.bidder->showBanner(this);
    else
        _current->showBanner(this);
    resetScheduleAutoRefresh(isAdTypeFacebookAd(_current->adType) ? std::floor(getFacebookRefreshTime())
                                                                  : kRefreshTime);
}

void AdUtilsBanner::_refreshBanner(const AdBiddable& candidate) {
    CorvaneTool::AdLog("AdUtils[banner]::刷新Banner");
    if (!candidate.adapter) {
        reportFailure("no_loaded");
        CorvaneTool::AdLog("AdUtils[banner]::无可更换banner，重新加载");
        AdmobBidPreloader::getInstance()->notifyShowFailed(ShowBanner);
        return _preloader->preloadAllAd();
    }
    if (_current != candidate.adapter) _hideLastBanner();
    _showBanner(candidate);
}

void AdUtilsBanner::_hideLastBanner() {
    if (!_current) return;
    _current->visibleHide();
    CorvaneTool::AdLog("AdUtils[banner]::隐藏当前: %s", _current->adId.c_str());
}

void AdUtilsBanner::onBannerAdShown(AdAdapter* adapter) {
    CorvaneTool::AdLog("AdUtils[banner]::Pool[%s][%s]被展示，开始重新全部加载", adapter->platform.c_str(),
                       adapter->adId.c_str());
    _preloader->preloadAllAd();
    AdmobBidPreloader::getInstance()->notifyShow(ShowBanner);
}

// --- By the clock ---

int AdUtilsBanner::getBannerRefreshTime() {
    return AdUtils::shared()->bannerChangeInterval;
}

void AdUtilsBanner::setScheduleAutoRefresh(float seconds) {
    if (!_timers.isSet(kRefresh)) _scheduleAutoRefresh(seconds);
}

void AdUtilsBanner::resetScheduleAutoRefresh(float seconds) {
    if (!_timers.isPaused() && std::exchange(_interval, seconds) != seconds) _scheduleAutoRefresh(seconds);
}

void AdUtilsBanner::_scheduleAutoRefresh(float seconds) {
    CorvaneTool::AdLog("AdUtils[banner]::计时器重置，刷新时间==: %0.2f", double(seconds));
    _timers.every(kRefresh, seconds, [this, seconds] {
        CorvaneTool::AdLog("AdUtils[banner]::定时器被触发: %0.2f", double(seconds));
        onRefreshTime();
    });
}

void AdUtilsBanner::onRefreshTime() {
    const AdPage* page = findPage(kPage);
    if (!page || !isServing()) return;
    if (!page->isCheckChainOK()) {
        CorvaneTool::AdLog("AdUtils[banner]::展示失败,不满足展示条件");
        return reportClosedPage();
    }
    if (!isVisible()) {
        CorvaneTool::AdLog("AdUtils[banner]::展示失败, 当前banner被隐藏");
        return reportFailure("banner_set_hide");
    }
    _sendOnAdShouldShow();
    _refreshBanner(page->getMaxPriceBiddable(true));
}

// --- By the level ---

void AdUtilsBanner::setRefreshFacebook(bool on) {
    _isRefreshing = on;
    const auto bidders = _section->bidders.find(kFacebook);
    if (bidders == _section->bidders.end()) return;
    for (AdBidder* bidder : bidders->second) bidder->convertByLevelTime = !on;
}

void AdUtilsBanner::onLevelStartCheckIsShowOnlyInLevelReady() {
    if (!isServing()) return;
    const AdPage* page = findPage(kPage);
    if (!page || !isVisible()) {
        if (!findOpenPage(kPage)) reportClosedPage();
        return;
    }
    if (page->isReadyToShowOnlyPlayWithinLevelAd())
        _scheduleChangeToLevel(*page);
    else if (_timers.isPaused())
        _levelChangeToSchedule(*page);
}

void AdUtilsBanner::_scheduleChangeToLevel(const AdPage& page) {
    if (AdTimeCountUtils::getInstance()->getFacebookShowTime() < kShortestLevelBanner) return;
    _sendOnAdShouldShow();
    const AdBiddable candidate = page.getMaxPriceBiddable(false);
    AdTimeCountUtils::getInstance()->setFacebookShowTime(true);
    if (_timers.isPaused()) return _refreshBanner(candidate);

    CorvaneTool::AdLog("AdUtils[banner]::暂停计时器");
    _timers.setPaused(true);
    _paused = _current;
    if (_paused) {
        CorvaneTool::AdLog("AdUtils[banner]::暂停当前banner: %s", _paused->adId.c_str());
        _paused->pauseBanner();
    }
    _showBanner(candidate);
}

void AdUtilsBanner::_levelChangeToSchedule(const AdPage& page) {
    CorvaneTool::AdLog("AdUtils[banner]::恢复计时器");
    _timers.setPaused(false);
    AdTimeCountUtils::getInstance()->setFacebookShowTime(false);
    _hideLastBanner();
    AdAdapter* paused = std::exchange(_paused, nullptr);
    if (paused && !paused->isExpired()) {
        CorvaneTool::AdLog("AdUtils[banner]::恢复banner: %s", paused->adId.c_str());
        _current = paused;
        return paused->resumeBanner();
    }
    if (paused) {
        CorvaneTool::AdLog("AdUtils[banner]::%s已超时，展示失败", paused->adId.c_str());
        _preloader->preloadAllAd();
    }
    _showBanner(page.getMaxPriceBiddable(true));
}

}   // namespace ad
