#pragma once

#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTypes.h"

#include <map>
#include <string>

namespace ad {

// One ad unit, as the mediation's configuration describes it.
struct AdIdInfo {
    std::string sdkId;
    int showType = ShowUnknown;
    int adType = AdType_Unknown;
    std::string platform;   // the network's name, such as "admob"
    int priority = 0;
};

// How many ads the player has seen and what they were worth, by kind and network. Nothing is shown as long as ads are
// switched off, so the sums are 0.
class AdWorthStatistic {
public:
    static AdWorthStatistic* getInstance() { return engine::Single<AdWorthStatistic>::get(); }

    void insertValueToMap(const std::string& adKey, const AdIdInfo& info) { _units[adKey] = info; }
    const AdIdInfo* getAdIdInfo(const std::string& adKey) const {
        const auto found = _units.find(adKey);
        return found == _units.end() ? nullptr : &found->second;
    }

    int adShow(const std::string&) { return 0; }
    float adWorth(const std::string&) { return 0; }
    int adShow(AdShowType) { return 0; }
    float adWorth(AdShowType) { return 0; }
    int adShow(AdShowType, const std::string&) { return 0; }
    float adWorth(AdShowType, const std::string&) { return 0; }
    int adShow_Max(AdShowType, const std::string&) { return 0; }
    int adShow_All() { return 0; }
    float adWorth_All() { return 0; }

private:
    std::map<std::string, AdIdInfo> _units;
};

}   // namespace ad
