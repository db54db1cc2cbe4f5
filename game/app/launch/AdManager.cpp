/*
 * Checks and shows the interstitial ad of one page, the same in both calls so that the answer fits
 * the ad.
 */
#include "game/app/launch/AdManager.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"

namespace {

constexpr const char* kPage = "Before";

}   // namespace

bool AdManager::isReadyForLaunchAd() const {
    return ad::AdUtils::shared()->adUtilsInterstitial->isReady(kPage);
}

void AdManager::showLaunchAd(const std::function<void()>& closed) {
    ad::AdUtils::shared()->adUtilsInterstitial->show(kPage, closed);
}
