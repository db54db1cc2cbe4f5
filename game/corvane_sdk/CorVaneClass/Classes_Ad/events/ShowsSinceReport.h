#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTypes.h"

#include <map>
#include <string>

namespace ad::event {

// The ads that have been shown since analytics last told of them, by ad type. Each is told once, also across runs.
class ShowsSinceReport {
public:
    ShowsSinceReport();

    void addAdShowInfoInMins(AdType type, float worth);
    int count() const;

    // Takes them out: "i_type", "i_count" and "i_value" for interstitials, each a list with ";"; b and v for the
    // others.
    std::map<std::string, std::string> getAdShowInfoInMins();
    void clearAdShowInfoInMins();

private:
    struct Shows {
        int count = 0;
        float worth = 0;
    };
    void save() const;

    std::map<int, Shows> _byType;
};

}   // namespace ad::event
