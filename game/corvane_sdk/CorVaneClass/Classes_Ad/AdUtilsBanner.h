#pragma once

#include "engine/base/Ref.h"

namespace ad {

// The strip at the edge of the screen.
class AdUtilsBanner : public engine::Ref {
public:
    // The game's wish and the SDK's wish; the banner shows when both want it.
    void visibleShow() { _isWanted = true; }
    void visibleHide() { _isWanted = false; }
    void _setShow() { _isAllowed = true; }
    void _setHide() { _isAllowed = false; }
    bool isVisible() const { return _isWanted && _isAllowed; }

    // Whether banners that are bought per level are bought by the clock too.
    void setRefreshFacebook(bool on) { _isRefreshing = on; }
    bool isRefreshFacebook() const { return _isRefreshing; }
    void onLevelStartCheckIsShowOnlyInLevelReady() {}

private:
    bool _isWanted = true, _isAllowed = true, _isRefreshing = false;
};

}   // namespace ad
