#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdUtilsVideo.h"

#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdmobBidPreloader.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/AdPreloader.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdPage.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <algorithm>
#include <utility>

namespace ad {

namespace {

constexpr float kSecondsBetweenLooks = 10, kSecondsBetweenTries = 300, kSecondsBetweenPasses = 1;

}   // namespace

bool AdUtilsVideo::hasVideo(const std::string& name) {
    if (!isServing()) return false;
    if (const AdPage* page = findPage(name); page && page->isReady()) return true;
    load();
    return false;
}

bool AdUtilsVideo::load() {
    const double now = engine::clock().steadySeconds();
    if (isShowing() || _preloader->isWaitingForAnswers() || now < _nextPass) return false;
    _nextPass = now + kSecondsBetweenPasses;
    _preloader->preloadAllAd();
    AdmobBidPreloader::getInstance()->notifyVideoDontHasVideo();
    return true;
}

void AdUtilsVideo::keepInStock() {
    _timers.once("stock", kSecondsBetweenTries, [this] { restock(); });
}

void AdUtilsVideo::restock() {
    const auto isMissing = [this](const std::string& name) {
        const AdPage* page = findOpenPage(name);
        return page && !page->isReady();
    };
    const bool isTrying = isServing() && std::ranges::any_of(getPageNames(), isMissing) && load();
    _timers.once("stock", isTrying ? kSecondsBetweenTries : kSecondsBetweenLooks, [this] { restock(); });
}

bool AdUtilsVideo::showVideo(const std::string& name, const Callback& rewarded, const Callback& closed) {
    if (!isServing()) {
        if (closed) closed();
        return true;
    }
    CorvaneTool::AdLog("AdUtils[video]::展示奖励视频");
    if (isShowing()) {
        CorvaneTool::AdLog("AdUtils[video]::目前游戏已经有插屏广告在展示");
        return false;
    }
    _rewarded = rewarded;
    _closed = closed;
    if (const AdPage* page = findOpenPage(name)) {
        beginRequest(name);
        zyrAnalytics::ZyrGoogleAnalytics::getInstance()->onAdShouldShow(zyrAnalytics::ANA_AD_VIDEO, name, 0);
        _showVideo(*page);
    } else {
        CorvaneTool::AdLog("AdUtils[video]::AdPage:%s条件不满足", name.c_str());
        onVideoAdRewardCanceled(nullptr);
        reportClosedPage();
    }
    return true;
}

void AdUtilsVideo::_showVideo(const AdPage& page) {
    const std::string name = getCurrentShowingPageName();
    const AdBiddable candidate = page.getMaxPriceBiddable(true);
    if (!candidate.adapter) {
        reportNothingLoaded();
        CorvaneTool::AdLog("AdUtils[video]:%s:展示视频：无广告可展示, 重新开始加载", name.c_str());
        AdmobBidPreloader::getInstance()->notifyShowFailed(ShowVideo);
        countClose();
        answer(nullptr, false);
        return _preloader->preloadAllAd();
    }
    CorvaneTool::AdLog("AdUtils[video]:%s:展示视频：%s", name.c_str(), candidate.adapter->adKey.c_str());
    _adapter = candidate.adapter;
    if (candidate.bidder)
        candidate.bidder->showVideo(this);
    else
        candidate.adapter->showVideo(this);
}

// The callback may ask for the next video.
void AdUtilsVideo::answer(const AdAdapter* adapter, bool isRewarded) {
    if (!endRequest(adapter)) return;
    const Callback callback = std::move(isRewarded ? _rewarded : _closed);
    _rewarded = _closed = nullptr;
    if (callback) callback();
}

void AdUtilsVideo::onVideoAdShown(AdAdapter* adapter) {
    CorvaneTool::AdLog("AdUtils[video]::展示奖励视频:%s", adapter->adKey.c_str());
    countShow(adapter);
}

void AdUtilsVideo::onVideoAdRewardGot(AdAdapter* adapter) {
    answer(adapter, true);
    CorvaneTool::AdLog("AdUtils[video]::Pool[%s][%s]展示完毕获得奖励，开始重新全部加载", adapter->platform.c_str(),
                       adapter->adId.c_str());
    _preloader->preloadAllAd();
}

void AdUtilsVideo::onVideoAdRewardCanceled(AdAdapter* adapter) {
    answer(adapter, false);
    CorvaneTool::AdLog("AdUtils[video]::奖励视频被取消%s", adapter ? adapter->adKey.c_str() : "");
}

void AdUtilsVideo::onVideoAdClosed(AdAdapter* adapter) {
    countClose();
    answer(adapter, false);
    CorvaneTool::AdLog("AdUtils[video]::Pool[%s][%s]展示完毕，开始重新全部加载", adapter->platform.c_str(),
                       adapter->adId.c_str());
    _preloader->preloadAllAd();
}

void AdUtilsVideo::onVideoAdClicked(AdAdapter* adapter) {
    CorvaneTool::AdLog("AdUtils[video]::奖励视频被点击:%s", adapter->adKey.c_str());
    countClick();
}

}   // namespace ad
