#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapter.h"

namespace ad {

// A banner's unit. Its view stays with the Java side and is hidden and shown at will, while the unit already loads the
// next picture: it is ready when it holds one that hasn't been shown, whatever the view does.
class AdAdapterBanner : public AdAdapter {
public:
    bool isReady() override;
    bool isExpired() override;

    void preload(AdPreloadListener* listener) override;   // without one, nobody watches the time
    void showBanner(AdBannerShowListener* listener) override;
    void visibleShow() override;
    void visibleHide() override;
    void pauseBanner() override;
    void resumeBanner() override;

    void sdkCallbackOnAdLoaded() override;
    void sdkCallbackOnAdLoadError(bool isNoFill, const std::string& message) override;
    void sdkCallbackChangeLoadedState2Failed() override;
    void sdkCallbackOnAdShow() override;

private:
    AdBannerShowListener* bannerShowListener = nullptr;
    bool bannerLoaded = false;
};

}   // namespace ad
