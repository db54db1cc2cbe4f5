#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"

#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConditionGameResume.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

using engine::RefPtr;

namespace ad {

AdUtils* AdUtils::shared() {
    return engine::Single<AdUtils>::get();
}

AdUtils::AdUtils() :
    adUtilsVideo(RefPtr<AdUtilsVideo>::adopt(new AdUtilsVideo)),
    adUtilsInterstitial(RefPtr<AdUtilsInterstitial>::adopt(new AdUtilsInterstitial)),
    adUtilsBanner(RefPtr<AdUtilsBanner>::adopt(new AdUtilsBanner)) {}

// There is no mediation to start: `inited` stays false, and every show is over at once.
void AdUtils::init() {}

void AdUtils::onPause() {
    CorvaneTool::AdLog("onPause,进入后台");
    AdConditionGameResume::shared()->setOnPauseState(true);
}

void AdUtils::onResume() {
    CorvaneTool::AdLog("onResume,进入前台");
    adShowing = adShowingVideo = false;
    AdConditionGameResume::shared()->setOnPauseState(false);
    AdConditionGameResume::shared()->onResume();
}

void AdUtils::preloadAllAdWithPageCheckFalse() {}

void AdUtils::remoteConfigUpdateCompleted() {}

bool AdUtilsInterstitial::isReady(const std::string&) {
    return false;
}

void AdUtilsInterstitial::show(const std::string&, const std::function<void()>& closed) {
    if (closed) closed();
}

bool AdUtilsVideo::hasVideo(const std::string&) {
    return false;
}

void AdUtilsVideo::showVideo(const std::string&, const std::function<void()>&, const std::function<void()>& closed) {
    if (closed) closed();
}

}   // namespace ad
