#pragma once

#include "engine/base/Single.h"

#include <map>
#include <string>

namespace ad {

// How many ads this player has seen over all runs, and what they were worth: in all, and by ad key. Worth is a sum of
// eCPMs, so a thousand times the dollars.
class AdWorthDataUtils : public engine::Singleton<AdWorthDataUtils> {
public:
    AdWorthDataUtils();

    void addUserTotalAdWorthForAdType(const std::string& adKey, float worth);   // one show

    float getUserTotalAdWorth() const { return _all.worth; }
    int getUserTotalAdShow() const { return _all.shows; }
    float getUserTotalAdWorthForAdKey(const std::string& adKey) const { return totalOf(adKey).worth; }
    int getUserTotalAdShowForKey(const std::string& adKey) const { return totalOf(adKey).shows; }

private:
    struct Total {
        float worth = 0;
        int shows = 0;
    };
    Total totalOf(const std::string& adKey) const;
    void save() const;

    Total _all;
    std::map<std::string, Total> _byKey;
};

}   // namespace ad
