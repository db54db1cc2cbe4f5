/*
 * Checks whether a page may show an ad by level, day and time since the last interstitial. A
 * condition that is not set always passes.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdCheckChain.h"

#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

namespace ad {

void AdGlobalData::updateLastInstersitialAdShowTime() {
    _lastClose = engine::clock().steadySeconds();
}

double AdGlobalData::secondsSinceLastInterstitial() const {
    return engine::clock().steadySeconds() - _lastClose;
}

AdCheckChain::AdCheckChain(AdShowType showType, const engine::Json& ctrl) {
    if (ctrl.has("level")) _level = ctrl["level"].toInt();
    if (ctrl.has("d")) _day = ctrl["d"].toInt();
    // The general gap is read once, here; a later change of `showGap` does not reach this chain.
    // Other show types have no gap.
    if (showType == ShowInterstitial) _gap = ctrl.has("msg") ? ctrl["msg"].toInt() : AdUtils::shared()->showGap;
}

bool AdCheckChain::check() const {
    if (_level && CorvaneFile::getInstance()->getMaxLevel() < *_level) return false;
    if (_day && CorvaneTool::getInstance()->getIntervalDayForFirstLaunch() < *_day) return false;
    // With a gap of 30, a close 20 seconds ago says no and one 30 seconds ago says yes.
    return !_gap || AdGlobalData::getInstance()->secondsSinceLastInterstitial() >= *_gap;
}

}   // namespace ad
