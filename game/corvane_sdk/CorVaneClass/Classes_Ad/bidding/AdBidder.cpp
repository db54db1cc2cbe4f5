#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdBidder.h"

#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdFlowLogHandle.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdAuction.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/java/AdPlatformUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/AdPreloader.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdUtilsBanner.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterFactory.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthUtils.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/LevelActionStatistics.h"

#include <algorithm>
#include <utility>

using zyrAnalytics::ZyrGoogleAnalytics;

namespace ad {

using enum AdBidderState;

namespace {

constexpr std::string_view kPriceTimer = "price", kPreloadTimer = "preload", kHangUpTimer = "hang up";
constexpr float kAnswerSeconds = 15, kHangUpSeconds = 120;

constexpr const char* kStateNames[] = {
    "INIT",          "REQUETING_PRICE", "PRICE_READY",   "AUCTION_WIN",         "AUCTION_LOSS",
    "PRELOADING_AD", "AD_READY",        "PRELOAD_ERROR", "REQUEST_PRICE_ERROR", "HANG_UP"};

}   // namespace

const char* AdBidder::getStateString() const {
    return kStateNames[size_t(state) - size_t(INIT)];
}

// --- The price ---

bool AdBidder::isCanRequestPrice() const {
    if (state == AD_READY) return !adapter->isReady();   // the network may have taken the ad back
    return state == INIT || state == AUCTION_LOSS || state == PRELOAD_ERROR || state == REQUEST_PRICE_ERROR;
}

void AdBidder::requestPrice(std::function<void()> done) {
    if (!isCanRequestPrice()) return;
    requestPriceTime = engine::clock().seconds();
    priceCallback = std::move(done);
    state = REQUETING_PRICE;
    _timers.once(kPriceTimer, kAnswerSeconds, [this] { onPriceTimeout(); });
    adapter->logFlow(AdFlowLogState::priceAsked);
    AdPlatformUtils::bidQueryPrice(adapter->adId);
}

void AdBidder::nativeCallbackOnPriceReady(float offer) {
    if (!isPrice(offer)) offer = 0;
    lastPrice = offer;
    if (offer > 0) setStatisticPrice(offer);
    logPriceRequestTime(true);
    if (offer <= 0) {
        adapter->logFlow(AdFlowLogState::priceFailed);
        return endPriceRequest(REQUEST_PRICE_ERROR);
    }
    const bool isTooLow = offer < AdWorthUtils::getInstance()->getBidderDefaultEcpm(adapter->adId);
    adapter->logFlow(isTooLow ? AdFlowLogState::bidDropped : AdFlowLogState::priceAccepted);
    endPriceRequest(isTooLow ? INIT : PRICE_READY);
}

void AdBidder::nativeCallbackOnPriceError() {
    adapter->logFlow(AdFlowLogState::priceFailed);
    lastPrice = 0;
    logPriceRequestTime(false);
    endPriceRequest(REQUEST_PRICE_ERROR);
}

void AdBidder::nativeCallbackOnGotEncryptCPM(const std::string& text) {
    encryptCpm = text;
    // One network names its price by a key of a table. The others name it plainly too; the text is for their report.
    if (adapter->adType != Interstitial_Amazon_Bid && adapter->adType != Banner_Amazon_Bid) return;
    nativeCallbackOnPriceReady(AdWorthUtils::getInstance()->getAmazonPrice(text));
}

void AdBidder::endPriceRequest(AdBidderState outcome) {
    price = outcome == PRICE_READY ? lastPrice : 0;
    if (std::exchange(state, outcome) == HANG_UP) {
        adapter->logFlow(AdFlowLogState::priceLate);
        return _timers.cancel(kHangUpTimer);
    }
    _timers.cancel(kPriceTimer);
    if (const auto done = priceCallback) done();
}

void AdBidder::onPriceTimeout() {
    price = 0;
    logPriceRequestTime(false);
    hangUp(AdFlowLogState::priceTimedOut);
    if (const auto done = priceCallback) done();
}

void AdBidder::hangUp(AdFlowLogState reason) {
    state = HANG_UP;
    adapter->logFlow(reason);
    _timers.once(kHangUpTimer, kHangUpSeconds, [this] {
        price = 0;
        state = INIT;
        adapter->logFlow(AdFlowLogState::bidDropped);
        AdPlatformUtils::destructCallback(adapter->adId);
    });
}

int AdBidder::getRequestPriceTime() const {
    return int(engine::clock().seconds() - requestPriceTime);
}

void AdBidder::setStatisticPrice(float offer) {
    statisticPrice = isAdTypeFacebookAd(adapter->adType) ? AdAuction::getStatisticPrice(offer) : offer;
}

float AdBidder::getConvertedPrice() const {
    if (!isAdTypeBannerAd(adapter->adType)) return price;
    if (convertByLevelTime) {
        const int levelSeconds = int(LevelActionStatistics::getInstance()->getLastFiveLevelAverageTime());
        return price / float(std::max(levelSeconds, 1)) * AdUtilsBanner::kRefreshTime;
    }
    if (!isAdTypeFacebookAd(adapter->adType)) return price;
    return price / AdUtilsBanner::getFacebookRefreshTime() * AdUtilsBanner::kRefreshTime;
}

// --- The auction ---

void AdBidder::notifyWin(float secondPrice) {
    if (state != PRICE_READY) return;
    state = AUCTION_WIN;
    sendTestEvent("ABBiddingSuccess", AdBiddable(this));
    AdPlatformUtils::bidNotifyWin(adapter->adId, secondPrice);
}

void AdBidder::notifyLoss(const AdBiddable& winner) {
    if (state != PRICE_READY) return;
    state = AUCTION_LOSS;
    sendTestEvent("ABBiddingFailure", winner);
    AdPlatformUtils::bidNotifyLoss(adapter->adId, winner.getRealPrice());
}

void AdBidder::preloadAd(AdPreloadListener* listener) {
    state = PRELOADING_AD;
    preloadListener = listener;
    _timers.once(kPreloadTimer, kAnswerSeconds, [this] { onPreloadTimeout(); });
    adapter->preload(this);
}

void AdBidder::endLoad(AdBidderState outcome) {
    sendLoadTime(outcome == AD_READY);
    sendTestEvent(outcome == AD_READY ? "ABLoadingSuccess" : "ABLoadingFailure", AdBiddable(this));
    if (std::exchange(state, outcome) == HANG_UP) {
        adapter->logFlow(AdFlowLogState::loadLate);
        return _timers.cancel(kHangUpTimer);
    }
    _timers.cancel(kPreloadTimer);
    if (preloadListener) preloadListener->onAdBidderPreloadFinish();
}

void AdBidder::onPreloadTimeout() {
    hangUp(AdFlowLogState::loadTimedOut);
    sendLoadTime(false);
    if (preloadListener) preloadListener->onAdBidderPreloadFinish();
}

// --- Reports ---

void AdBidder::logPriceRequestTime(bool succeeded) const {
    AdFlowLogHandle::share(getAdShowType())
        ->addRequestPriceRequestTime(getPlatform(), adapter->adId, getRequestPriceTime(), succeeded);
}

void AdBidder::sendLoadTime(bool succeeded) const {
    const AdPreloader* preloader = AdPreloader::shared(getAdShowType());
    const ZyrGoogleAnalytics::Parameters parameters{
        {"type", "bid_preload"},
        {"adShowType", getAdshowTypeString(getAdShowType())},
        {"time_req_start", std::to_string(adapter->requestTime)},
        {getPlatform(), AdFlowLogHandle::requestTime(adapter->adId, adapter->getRequestTime(), succeeded)},
        {"other_idx", preloader ? preloader->getOtherIdx() : ""}};
    ZyrGoogleAnalytics::getInstance()->onZyrANACustomEvent("RequestTime", parameters);
}

void AdBidder::sendTestEvent(const std::string& name, const AdBiddable& about) const {
    if (getPlatform() != kAdmob) return;
    const ZyrGoogleAnalytics::Parameters parameters{{"ad_id", about.adapter->adId},
                                                    {"ad_type", int(about.adapter->adType)},
                                                    {"price", double(about.getStatisticPrice())}};
    ZyrGoogleAnalytics::getInstance()->onZyrANACustomEvent(name, parameters);
}

// --- The ad ---

bool AdBidder::isCanShow() const {
    return state == AD_READY && !adapter->isExpired();
}

void AdBidder::showAd(AdIntersitialShowListener* listener) {
    interstitialShowListener = listener;
    adapter->show(this);
}

void AdBidder::showVideo(AdVideoShowListener* listener) {
    videoShowListener = listener;
    adapter->showVideo(this);
}

void AdBidder::showBanner(AdBannerShowListener* listener) {
    bannerShowListener = listener;
    adapter->showBanner(this);
}

// The loaded ad is used up. A new bid that has begun meanwhile, as after a video's reward, goes on.
void AdBidder::spend() {
    if (state != AD_READY) return;
    state = INIT;
    lastPrice = 0;
}

void AdBidder::onBannerAdShown(AdAdapter*) {
    spend();
    if (bannerShowListener) bannerShowListener->onBannerAdShown(adapter);
}

void AdBidder::onIntersitialAdShown(AdAdapter*) {
    spend();
    if (interstitialShowListener) interstitialShowListener->onIntersitialAdShown(adapter);
}

void AdBidder::onIntersitialAdShowFailed(const std::string& reason) {
    spend();
    if (interstitialShowListener) interstitialShowListener->onIntersitialAdShowFailed(reason);
}

void AdBidder::onIntersitialAdClosed(AdAdapter*) {
    spend();
    if (interstitialShowListener) interstitialShowListener->onIntersitialAdClosed(adapter);
}

void AdBidder::onIntersitialAdClicked(AdAdapter*) {
    if (interstitialShowListener) interstitialShowListener->onIntersitialAdClicked(adapter);
}

void AdBidder::onVideoAdShown(AdAdapter*) {
    if (!adapter->isReady()) spend();   // told late: the next one may have loaded
    if (videoShowListener) videoShowListener->onVideoAdShown(adapter);
}

void AdBidder::onVideoAdRewardGot(AdAdapter*) {
    spend();
    if (videoShowListener) videoShowListener->onVideoAdRewardGot(adapter);
}

void AdBidder::onVideoAdRewardCanceled(AdAdapter*) {
    spend();
    if (videoShowListener) videoShowListener->onVideoAdRewardCanceled(adapter);
}

void AdBidder::onVideoAdClosed(AdAdapter*) {
    if (!adapter->isReady()) spend();   // the next one may have loaded since the reward
    if (videoShowListener) videoShowListener->onVideoAdClosed(adapter);
}

void AdBidder::onVideoAdClicked(AdAdapter*) {
    if (videoShowListener) videoShowListener->onVideoAdClicked(adapter);
}

}   // namespace ad
