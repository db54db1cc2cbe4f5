#pragma once

#include <string>

namespace ad {

// How dynamic pools choose their price floors. The numbers are stored.
enum class AdStrategyType { table = 1, treeModel = 2 };

// Which configuration the ads run on, and whether the player has agreed to them.
//
// The remote configuration beats app.txt. What a fetch changes is stored and holds from the mediation's next start.
// One install in twenty stays with fixed prices for good, to compare the others with.
class AdConfig {
public:
    struct State {
        std::string _mediation = "inhouse";
        std::string _adFileName = "ad.json";
        bool _isDynamic = false;   // price floors are chosen for each pass
        AdStrategyType _dyPricingAlgorithm = AdStrategyType::treeModel;
        int _dyPricingAlgoRunType = 2;   // how the tree model searches
        std::string _nowAdStrategyStr;   // all this in a word, for analytics
        bool _isStaticForever = false;
        bool _isDownloading = false;
        bool _isCanRequest = false;
        bool _isConsentAnswered = false;   // the last question reached the player
    };
    static const State& current() { return state(); }

    static void initAdConfig();
    static void reloadAdConfig();
    static std::string getAdConfigFileName() { return current()._adFileName; }

    // --- Consent ---
    static bool canRequestAd() { return current()._isCanRequest; }
    // Asks the Java side now, and again when the network returns as long as there is none.
    static void requestGDPRInfo();
    // Its answer. When the question couldn't be put, a country that is known to need no consent does instead.
    static void updateIsCanRequestAd(bool requestSucceeded, bool canRequest);
    static bool isEUCountry(const std::string& code);

private:
    static State& state();

    static void _loadAdStrategy();
    static void _fetchFinished();
    static void _updateAdLoadStrategy();
    static void configDownloadCompletedCallback(int version, bool succeeded);
};

}   // namespace ad
