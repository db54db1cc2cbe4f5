#pragma once

#include "engine/base/Json.h"
#include "engine/base/Single.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace gtuser2 {

// What one player did on each of the first 730 days: logins, seconds, ads that were due and shown, numbers of the
// game's own. The records stay on the device.
class GTUser : public engine::Singleton<GTUser> {
public:
    GTUser();

    void setup(int userGroup);
    int getUserGroup() const { return _userGroup; }
    void onPause();
    void onResume();

    // --- The game's own numbers ---
    void customInt(int index, int value);   // 1 to 25, of today
    void setCustomInt3(int value);
    void setCustomInt4(int value);
    void setCustomInt5(int value);
    void updatePropNum(int kind, int prop, int count, int level, const std::map<int, int>& subProps, int x, int y);

    // --- Ads, by the page that shows them ---
    void shouldDisplayPlacement(const std::string& page);
    void hasDisplayPlacement(const std::string& page, bool isHouseAd, const std::string& adKey);
    void clickPlacement(const std::string& page);
    // How often these pages were due, over all days; the high half counts only those with a network.
    int64_t getInterShouldShowCount(const std::vector<std::string>& pages);

    // --- Days of 24 hours, counted from the first launch ---
    int getTodayIndex();   // -1 beyond the last record
    int getTodayGameTime();
    int getSomeDayGameTime(int day);
    bool isOneDayUserLoginAndPlay(int day);

    // --- Over the whole life; the game sells nothing, so nobody has paid ---
    int getUserTotalUseCount();
    int getUserTotalUseDays();
    int getUserTotalPayCount() { return 0; }
    float getUserTotalPaySum() { return 0; }
    int getUserTotalCostGems() { return 0; }
    int getUserTotalGotGems() { return 0; }

    static constexpr int kDays = 730;

private:
    struct Placement {
        int due = 0, dueOnline = 0, shown = 0, houseAds = 0, clicks = 0;
    };
    struct Day {
        int logins = 0, seconds = 0;
        std::map<int, int> custom;
        std::map<std::string, Placement> placements;
    };
    static engine::Json toJson(const Day& day);
    static Day toDay(const engine::Json& json);
    Day* today();   // null beyond the last record
    const Day* findDay(int day) const;
    void saveToday();
    void saveUser();
    void countTime();
    int uncountedSeconds() const;

    int _userGroup = 0;
    int64_t _playingSince = 0;   // 0 in the background
    std::map<int, Day> _days;
    std::map<int, int> _custom;   // the game's numbers that belong to no day
    engine::Json::List _props;    // newest last
};

}   // namespace gtuser2
