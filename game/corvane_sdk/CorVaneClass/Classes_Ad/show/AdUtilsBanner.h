#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdShowUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/Timers.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdListeners.h"

namespace ad {

struct AdBiddable;

// The strip at the edge of the screen. The first banner shows as soon as one is loaded; then a timer swaps it for the
// best one in stock.
//
// One network's banners are bought for a whole level, unless app.txt lets them refresh too: such a banner comes at a
// level's start, while the timer and the ordinary banner pause, and goes at a later one.
class AdUtilsBanner : public AdShowUtils, private AdBannerShowListener {
public:
    static constexpr int kRefreshTime = 50;   // seconds
    static float getFacebookRefreshTime();

    AdUtilsBanner() : AdShowUtils(ShowBanner) {}

    // The game's wish and the SDK's wish; the banner shows when both want it.
    void visibleShow();
    void visibleHide();
    void _setShow();
    void _setHide();
    bool isVisible() const { return _isWanted && _isAllowed; }

    // Whether banners that are bought per level are bought by the clock instead.
    void setRefreshFacebook(bool on);
    bool isRefreshFacebook() const { return _isRefreshing; }
    void onLevelStartCheckIsShowOnlyInLevelReady();

    // How often the banner is swapped. The first counts only until that begins, the second not for a level's banner.
    void setScheduleAutoRefresh(float seconds);
    void resetScheduleAutoRefresh(float seconds);
    static int getBannerRefreshTime();   // as configured, which nobody follows

    void onBannerAdReadyToShow();   // a pool or an auction has ended
    void onConsentWithdrawn() { _hideLastBanner(); }
    std::string getCurrentShowingPageName() const override;

private:
    void showAgain(const char* who);
    void hide(const char* who);
    void showFirstBanner();
    void _showBanner(const AdBiddable& candidate);
    void _refreshBanner(const AdBiddable& candidate);
    void _hideLastBanner();
    void onBannerAdShown(AdAdapter* adapter) override;
    void _scheduleAutoRefresh(float seconds);
    void onRefreshTime();
    void _scheduleChangeToLevel(const AdPage& page);
    void _levelChangeToSchedule(const AdPage& page);

    AdAdapter* _current = nullptr;   // the last that was shown, also while it is hidden
    AdAdapter* _paused = nullptr;    // while a level's banner has its place
    bool _isWanted = true, _isAllowed = true, _isRefreshing = false;
    bool _isFirstPending = true;
    float _interval = -1;   // that the last banner asked for
    Timers _timers;         // paused while a level's banner shows
};

}   // namespace ad
