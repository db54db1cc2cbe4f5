#pragma once

#include "engine/base/Json.h"
#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTypes.h"

#include <limits>
#include <optional>

namespace ad {

// What all interstitial pages know of each other.
class AdGlobalData : public engine::Singleton<AdGlobalData> {
public:
    void updateLastInstersitialAdShowTime();       // one has just closed
    double secondsSinceLastInterstitial() const;   // endless before the first of this run

private:
    double _lastClose = -std::numeric_limits<double>::infinity();   // steady time
};

// When a page may show an ad: from a level on, from a day on, and an interstitial not too soon after the last.
class AdCheckChain {
public:
    // `ctrl`: {"level": least highest level, "d": least day, from 1, "msg": seconds since the last interstitial}
    AdCheckChain(AdShowType showType, const engine::Json& ctrl);

    bool check() const;
    int getLevel() const { return _level.value_or(0); }

private:
    std::optional<int> _level, _day, _gap;
};

}   // namespace ad
