#include "game/corvane_sdk/CorVaneClass/Classes_Ad/java/AdNatives.h"

#include "engine/base/Single.h"
#include "engine/java/Java.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConditionGameResume.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdBidderFactory.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdmobBidPreloader.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterFactory.h"
#include "kits/java/Names.h"

namespace ad {

namespace {

using namespace javaside::adnative;
using Arguments = std::vector<engine::Value>;

AdAdapter* adapterOf(const Arguments& a) {
    return AdAdapterFactory::getInstance()->getAdapter(a[0].toText());
}

AdBidder* bidderOf(const Arguments& a) {
    return AdBidderFactory::getInstance()->getBidder(a[0].toText());
}

template <void (AdAdapter::*event)()> void toAdapter(const Arguments& a) {
    if (AdAdapter* adapter = adapterOf(a)) (adapter->*event)();
}

void loadError(const Arguments& a) {
    if (AdAdapter* adapter = adapterOf(a)) adapter->sdkCallbackOnAdLoadError(a[1].toBool(), a[2].toText());
}

void priceReady(const Arguments& a) {
    if (AdBidder* bidder = bidderOf(a)) bidder->nativeCallbackOnPriceReady(a[1].toFloat());
}

void priceError(const Arguments& a) {
    if (AdBidder* bidder = bidderOf(a)) bidder->nativeCallbackOnPriceError();
}

void encryptedPrice(const Arguments& a) {
    if (AdBidder* bidder = bidderOf(a)) bidder->nativeCallbackOnGotEncryptCPM(a[1].toText());
}

void pauseByAd(const Arguments&) {
    AdConditionGameResume::shared()->resumeBySdk();
}

void bidRequest(const Arguments& a) {
    AdmobBidPreloader::getInstance()->nativeOnGoogleBidRequest(a[0].toInt(), a[1].toInt(), a[2].toInt(), a[3].toInt(),
                                                               a[4].toInt());
}

void bidResponse(const Arguments& a) {
    AdmobBidPreloader::getInstance()->nativeOnGoogleBidResponse(a[0].toInt(), a[1].toInt(), a[2].toInt());
}

void consent(const Arguments& a) {
    AdConfig::updateIsCanRequestAd(a[0].toBool(), a[1].toBool());
}

constexpr std::pair<Native, void (*)(const Arguments&)> kNatives[] = {
    {kStartLoading, toAdapter<&AdAdapter::sdkCallbackOnAdStartLoading>},
    {kLoaded, toAdapter<&AdAdapter::sdkCallbackOnAdLoaded>},
    {kLoadError, loadError},
    {kLost, toAdapter<&AdAdapter::sdkCallbackChangeLoadedState2Failed>},
    {kContinue, toAdapter<&AdAdapter::sdkCallbackOnSdkAdContinue>},
    {kShown, toAdapter<&AdAdapter::sdkCallbackOnAdShow>},
    {kClicked, toAdapter<&AdAdapter::sdkCallbackOnAdClicked>},
    {kClosed, toAdapter<&AdAdapter::sdkCallbackOnAdClosed>},
    {kRewarded, toAdapter<&AdAdapter::sdkCallbackOnAdVideoAdRewardGot>},
    {kPriceReady, priceReady},
    {kPriceError, priceError},
    {kEncryptedPrice, encryptedPrice},
    {kPauseByAd, pauseByAd},
    {kBidRequest, bidRequest},
    {kBidResponse, bidResponse},
    {kConsent, consent},
};

}   // namespace

void AdNatives::provide() {
    engine::Single<AdNatives>::get();
}

AdNatives::AdNatives() {
    for (const auto& [native, body] : kNatives) {
        engine::java::provide(kClass, native.name, javaside::signature(native.signature),
                              [body = body](const Arguments& arguments) {
                                  body(arguments);
                                  return engine::java::Result();
                              });
    }
}

AdNatives::~AdNatives() {
    for (const auto& [native, body] : kNatives) {
        engine::java::withdraw(kClass, native.name, javaside::signature(native.signature));
    }
}

}   // namespace ad
