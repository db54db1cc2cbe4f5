/*
 * Keeps track of the one open full-screen request and books what happens to its ad. `beginRequest`
 * opens it under a page name, which the counting methods then use, and `endRequest` closes it for
 * the matching ad only. Show, click and close share a time mark, from which the close tells
 * whether the click was a valid one.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdFullScreenUtils.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConditionGameResume.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdmobBidPreloader.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapter.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneAdStatistics.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GTUser.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneDelegate.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

namespace ad {

namespace {

// The mark is held by `CorvaneTool` under this name; the show and the close reset it, the click
// sets it.
constexpr char kClickMark[] = "StatisticsAdClickedTimeSec";
constexpr int kValidClickSeconds = 5;

}   // namespace

void AdFullScreenUtils::beginRequest(const std::string& page) {
    _pageName = page;
    setShowing(true);
    gtuser2::GTUser::getInstance()->shouldDisplayPlacement(page);
}

// An ad that answers twice is refused the second time, as `_adapter` is null by then.
bool AdFullScreenUtils::endRequest(const AdAdapter* adapter) {
    if (adapter != _adapter) return false;
    _adapter = nullptr;
    setShowing(false);
    return true;
}

// Videos have a flag of their own in `AdUtils`. Both it and `_isShowing` change here together, so
// they should not be set elsewhere.
void AdFullScreenUtils::setShowing(bool showing) {
    _isShowing = showing;
    if (_showType == ShowVideo)
        AdUtils::shared()->setAdShowingVideo(showing);
    else
        AdUtils::shared()->setAdShowing(showing);
}

void AdFullScreenUtils::countShow(const AdAdapter* adapter) const {
    CorvaneAdStatistics::getInstance()->sendAdPositionShow(_pageName);
    // A click on an earlier ad must not count for this one.
    CorvaneTool::getInstance()->resetStartTime(kClickMark);
    CorvaneFile::getInstance()->addTotalAdShowNum();
    gtuser2::GTUser::getInstance()->hasDisplayPlacement(_pageName, adapter->adType == Native_Corvane, adapter->adKey);
    CorvaneSdk::getInstance()->getCorvaneDelegate()->corvaneInterstitialAdOpen();
    AdmobBidPreloader::getInstance()->notifyShow(_showType);
}

void AdFullScreenUtils::countClick() const {
    CorvaneFile* file = CorvaneFile::getInstance();
    const int level = file->getCurLevel();
    file->setLevelAdClick(level, file->getLevelAdClick(level) + 1);
    CorvaneTool::getInstance()->setStartTime(kClickMark);
    gtuser2::GTUser::getInstance()->clickPlacement(_pageName);
}

bool AdFullScreenUtils::countClose() const {
    AdConditionGameResume::shared()->nativeAdShowing = false;
    // Must be read before the mark is reset below. A close three seconds after the click gives
    // false, one after five or more gives true.
    const bool isValidClick = CorvaneTool::getInstance()->getIntervalTimeForStart(kClickMark) >= kValidClickSeconds;
    CorvaneTool::getInstance()->resetStartTime(kClickMark);
    if (isValidClick) CorvaneFile::getInstance()->addTotalInterstitialAdValidClickNum();
    CorvaneSdk::getInstance()->getCorvaneDelegate()->corvaneInterstitialAdClose();
    return isValidClick;
}

}   // namespace ad
