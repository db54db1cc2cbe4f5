#pragma once

#include <string>

namespace ad {

// Which configuration the ads run on, and whether the player has agreed to them.
class AdConfig {
public:
    static void initAdConfig();
    static std::string getAdConfigFileName() { return _adFileName; }
    static bool canRequestAd() { return _isCanRequest; }
    static void requestGDPRInfo() {}   // nobody is asked as long as there are no ads

    static inline std::string _adFileName = "ad.json";
    static inline std::string _mediation = "inhouse";
    static inline std::string _nowAdStrategyStr;
    static inline bool _isCanRequest = false;
};

}   // namespace ad
