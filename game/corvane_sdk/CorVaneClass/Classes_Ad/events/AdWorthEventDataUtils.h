#pragma once

#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/ShowsSinceReport.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/WorthWeights.h"

#include <map>
#include <string>
#include <vector>

namespace ad::event {

// The numbers that conversion events look at and pay out from. Every change is stored at once.
//
// Worth is kept in thousandths of a dollar, which is what a show's eCPM is; "USD" in a name means dollars. Keys are
// numbers that the events' file chooses; one below 0 is none.
class AdWorthEventDataUtils : public engine::Singleton<AdWorthEventDataUtils> {
public:
    AdWorthEventDataUtils();

    // What conditions ask for all the time, as of the last `updateCommonValue`.
    struct CommonValues {
        int gameTotalTime = 0;   // seconds
        int hoursSinceFirstLaunch = 0;
        int interstitialShows = 0;   // without house ads
        int videoShows = 0;
    };
    const CommonValues& common() const { return _common; }
    void updateCommonValue();

    // Before and after the events are made anew. In between, all time marks read 0.
    void clearAllKeysWhenRestart();
    void finishLoading() { _isLoading = false; }

    // --- A shown ad ---
    void addUserOldTotalAdWorthNum(float worth);
    void countAdshowNumForEvent();

    // --- Time marks: the play time at which an interval began ---
    int getLastTimeStampSec(int key) const;
    void updateTimeStampSec(int key, int seconds);

    // --- Accumulators: worth that hasn't been reported. Each show adds to all that have been named in this run ---
    void addWorthKey(int key);
    float getUnsendWorthUSD(int key);
    void updataUnsendWorthUSD(int key, float usd) { setWorth(key, usd * 1000); }
    void updataWorthMinusIntervalUSD(int key, float usd) { setWorth(key, worthOf(key) - usd * 1000); }
    void updataWorthClear(int key) { setWorth(key, 0); }
    void clearWorthKey() { _worths.clear(); }   // the stored ones stay

    // The step of `worthLevels` that has been reported for an accumulator, in cents.
    float getV3SendedWorthLevel(int key) const;
    void setV3SendedWorthLevel(int key, float level);

    // --- What the player has paid since the last report of it ---
    static void updatePurchaseIncreaseValue(float amount);
    static void clearPurchaseIncreaseAfterEventSend();

    // --- What kind of player this is ---
    float getSumOfTheDailyValue() const;                // the first week's worth
    float getSumOfTheDailyValueComponentsUSD() const;   // the same, spread over the week's remaining days
    int getUserWorthLevel() const;                      // 0 before the 19th interstitial, then 1 to 3
    float getInterAvgEcpmPre20() const;
    bool hasFirstDay20MinsRecord() const;
    static float getCountryWorth(const std::string& code);   // what a new player costs there; 0 when unknown

    // Whether a level has ended in this run that long after the first launch.
    void updatetLastStartLevelTimeStampSeconds();
    bool checkUserRetuenAfterHours(int hours) const { return _lastLevelTime >= int64_t(hours) * 3600; }

    // How many of the interstitials that were due found a network.
    void initUserNetWorkingRate();
    void interShouldShow();
    float getUserNetworkingRate() const;

    WorthWeights weights;
    std::vector<float> worthLevels;   // cents, ascending
    ShowsSinceReport showsSinceReport;

private:
    void _copyWorthKeyToNewKeyWorkOnlyOnce(int from, int to);
    void _updateDailyWorth(float worth);
    float worthOf(int key);
    void setWorth(int key, float worth);

    CommonValues _common;
    bool _isLoading = false;
    std::map<int, float> _worths;
    std::vector<float> _dailyWorth;   // by UTC day
    int _lastLevelTime = 0;           // seconds since the first launch
    int _due = 0, _dueOnline = 0;
};

}   // namespace ad::event
