#pragma once

#include "engine/base/Single.h"

#include <string>

namespace adsource {
struct Source;
}

namespace ad {

// Writes down what happens to ads as small JSON records. No server takes them: they go to the ads' log.
class AdWorthLogSender : public engine::Singleton<AdWorthLogSender> {
public:
    void onAdWorthCountryGot(const std::string& country);   // once for each change, also across runs
    void onLevelStart(int level);
    void onAdLoadSuccessed(const std::string& adId);
    void onAdLoadFailed(const std::string& adId, bool isNoFill, const std::string& message);
    void onAdShow(const std::string& adId);
    void onAdClicked(const std::string& adId);
    void onAdSourceGot(const adsource::Source& source);
    void onAdShouldShow_Banner();
    void onAdShouldShow_Interstitial();
    void onAppResume();
    void onAppPause();
};

}   // namespace ad
