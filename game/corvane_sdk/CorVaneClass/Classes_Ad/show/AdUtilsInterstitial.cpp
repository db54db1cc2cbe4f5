#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdUtilsInterstitial.h"

#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdWorthLogSender.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdmobBidPreloader.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/AdPreloader.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdPage.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <utility>

namespace ad {

namespace {

bool isAdmob(const AdAdapter* adapter) {
    return adapter->adType == Interstitial_Admob || adapter->adType == AppOpen_Admob;
}

bool isFacebook(const AdAdapter* adapter) {
    return adapter->adType == Interstitial_Facebook_Bid;
}

void run(const std::function<void()>& callback) {
    if (callback) callback();
}

}   // namespace

bool AdUtilsInterstitial::isReady(const std::string& name) {
    if (!isServing() || _isAdPageDisabled(name)) return false;
    const AdPage* page = findPage(name);
    return page && page->isReady();
}

void AdUtilsInterstitial::show(const std::string& name, const Callback& closed) {
    if (!isServing()) return run(closed);
    CorvaneTool::AdLog("AdUtils[interstitial]::show");
    if (_isAdPageDisabled(name)) return run(closed);
    if (isShowing() || AdUtils::shared()->getAdShowing() || AdUtils::shared()->adUtilsVideo->isShowing()) {
        CorvaneTool::AdLog("AdUtils[interstitial]::目前游戏已经有插屏广告在展示");
        return isShowing() ? _waiting.push_back(closed) : run(closed);
    }

    _waiting.push_back(closed);
    const AdPage* page = findOpenPage(name);
    if (!page) {
        CorvaneTool::AdLog("AdUtils[interstitial]::AdPage:%s条件不满足", name.c_str());
        onIntersitialAdShowFailed("不满足展示条件");
        return reportClosedPage();
    }
    beginRequest(name);
    AdWorthLogSender::getInstance()->onAdShouldShow_Interstitial();
    zyrAnalytics::ZyrGoogleAnalytics::getInstance()->onAdShouldShow(zyrAnalytics::ANA_AD_INTERSTITIAL, name, 0);
    event::AdWorthEventDataUtils::getInstance()->interShouldShow();
    event::AdWorthEventUtils::getInstance()->sendEventsInTimePoint(event::AWESendingTime::interShouldShow);
    _showInterstitial(page->getMaxPriceBiddable(true));
}

bool AdUtilsInterstitial::_isAdPageDisabled(const std::string& page) const {
    if (!_disabledPages.contains(page)) return false;
    CorvaneTool::AdLog("AdUtils[interstitial]::AdPage %s is disabled", page.c_str());
    return true;
}

void AdUtilsInterstitial::_showInterstitial(const AdBiddable& candidate) {
    if (!candidate.adapter) {
        reportNothingLoaded();
        CorvaneTool::AdLog("AdUtils[interstitial]::展示插屏：无广告可展示，重新开始加载");
        onIntersitialAdShowFailed("no ready adapter");
        return _preloader->preloadAllAd();
    }
    CorvaneTool::AdLog("AdUtils[interstitial]::展示插屏：%s", candidate.adapter->adId.c_str());
    _adapter = candidate.adapter;
    if (_adapter->adType == AppOpen_Admob) AdUtils::shared()->adUtilsBanner->_setHide();
    if (candidate.bidder)
        candidate.bidder->showAd(this);
    else
        candidate.adapter->show(this);
    event::AdWorthEventUtils::getInstance()->sendEventsInTimePoint(event::AWESendingTime::interShow);
}

// A callback may ask for the next ad.
void AdUtilsInterstitial::answer() {
    for (const Callback& callback : std::exchange(_waiting, {})) run(callback);
}

void AdUtilsInterstitial::onIntersitialAdShown(AdAdapter* adapter) {
    CorvaneTool::AdLog("AdUtils[interstitial]::ad shown: %s", adapter->adKey.c_str());
    countShow(adapter);
}

void AdUtilsInterstitial::onIntersitialAdShowFailed(const std::string& reason) {
    CorvaneTool::AdLog("AdUtils[interstitial]::load error: %s", reason.c_str());
    if (_adapter && _adapter->adType == AppOpen_Admob) AdUtils::shared()->adUtilsBanner->_setShow();
    endRequest(_adapter);
    AdmobBidPreloader::getInstance()->notifyShowFailed(ShowInterstitial);
    answer();
}

void AdUtilsInterstitial::onIntersitialAdClosed(AdAdapter* adapter) {
    CorvaneTool::AdLog("AdUtils[interstitial]::ad closed: %s", adapter->adKey.c_str());
    if (countClose()) {
        if (isAdmob(adapter)) CorvaneFile::getInstance()->addTotalInterstitialAdValidClickNum_admob();
        if (isFacebook(adapter)) CorvaneFile::getInstance()->addTotalInterstitialAdValidClickNum_facebook();
    }
    AdGlobalData::getInstance()->updateLastInstersitialAdShowTime();
    if (endRequest(adapter)) answer();
    CorvaneTool::AdLog("AdUtils[interstitial]::Pool[%s][%s]被展示，开始重新全部加载", adapter->platform.c_str(),
                       adapter->adId.c_str());
    _preloader->preloadAllAd();
}

void AdUtilsInterstitial::onIntersitialAdClicked(AdAdapter* adapter) {
    CorvaneFile* file = CorvaneFile::getInstance();
    file->addTotalInterstitialAdClickNum();
    if (isAdmob(adapter)) file->addTotalInterstitialAdClickNum_admob();
    if (isFacebook(adapter)) file->addTotalInterstitialAdClickNum_facebook();
    countClick();
}

}   // namespace ad
