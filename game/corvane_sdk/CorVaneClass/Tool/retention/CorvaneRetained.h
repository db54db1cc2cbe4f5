#pragma once

#include "engine/base/Json.h"
#include "engine/base/RefPtr.h"
#include "engine/base/Single.h"
#include "engine/events/Events.h"

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

// Tells the makers how many players come back: it counts logins and seconds for each day and sends one report a day,
// and one on each earlier day on which the player was here. What isn't acknowledged goes out again at the next chance.
//
// Days are those of UTC, counted since 1970; the interval day of a day counts from the first login.
class CorvaneRetained : public engine::Singleton<CorvaneRetained> {
public:
    CorvaneRetained();
    ~CorvaneRetained();

    void init();
    // What the other phone system's installs kept before this module. Our start has nothing to do with it.
    void initRetainedFromPlatformDataIOS();

    // --- The app comes and goes ---
    void applicationOnResume();
    void applicationOnPause();
    void enterGame();
    void exitGame();

    // --- Reports ---
    // Goes out when a day's report is due. Without the server's date of the first login that is asked for first.
    void handSendRequest();
    void sendRequest(bool isDaily);   // one that isn't daily leaves the day's report due
    void sendEverydayRequest();
    void saveTimeForServer();
    int64_t getServerLoginDate();
    void putServerLoginDate(int64_t date);

    int getSendDay();   // of the last acknowledged daily report
    void setSendDay(int day);
    void resetSendDay();                // makes today's report due again
    bool isIntervalSendDayFinished();   // due

    // --- Days ---
    int getLoginNumForDay(int day) const;
    void addLoginNumForDay(int day);
    int getUseSecForDay(int day) const;
    void addUseSecForDay(int day, int seconds);
    void setLastLoginDay(int day);
    int getCurIntervalLoginDay() const;
    int getIntervalLoginDayForDay(int day) const { return day - int(_clientLoginDay); }
    int64_t getClientLoginDay() const { return _clientLoginDay; }
    // Marks today among the 320 first days; the last mark stands for all later ones.
    void createReturnArray();

    // --- About the player ---
    int getFirstVersionCode() const { return _firstVersionCode; }
    std::string getRandomUUID();
    int getGroup1_10() const { return _group1_10; }
    void setGroup1_10(int group) { _group1_10 = group; }
    int getLevelType();
    void setLevelType(int type);

    // --- Spare values for whoever needs one: ints 0 to 4, texts 0 to 3 ---
    int getIntSpare(int index) const;   // -1 beyond them
    void setIntSpare(int index, int value);
    void setStringSpare(int index, const std::string& text);

private:
    using DayMap = std::map<int, int>;
    static constexpr int kWords = 10, kDay = 86400;
    static int today();

    int nextLoginDay(int today) const;                          // of those yet to be told, today at the latest
    bool findOlderData(const char* versionKey, int firstDay);   // whether any is to be moved over
    void importOlderData();
    void loadReturnArray();
    void saveReturnArray();
    void loadSpares();
    void saveIntSpares();
    void saveStringSpares();
    bool isAcknowledged(const char* key);
    engine::Json::List dailyItems(const std::string& deviceId);
    std::string reportText(const engine::Json::List& items);

    std::vector<engine::RefPtr<engine::Listener>> _listeners;
    int _firstVersionCode = 0, _totalMemory = -1, _group1_10 = 1;
    int64_t _serverLoginDate = 0;   // seconds; 0: not known yet
    int64_t _clientLoginDay = 0;    // the day of the first login
    int64_t _enterGameSec = 0, _exitGameSec = 0;
    int _lastLoginDay = 0;       // whose figures the next everyday report tells
    int _intervalLoginDay = 0;   // the last one marked
    DayMap _loginNumForDay, _useSecForDay;
    std::array<uint32_t, kWords> _returnArray{};   // a bit for each interval day, from 1
    std::array<int, 5> _intSpares{};
    std::array<std::string, 4> _stringSpares;
    bool _isRequestingServerTime = false, _isEverydayOnItsWay = false;
    int _dayOnItsWay = 0;   // whose daily report waits for its reply; 0: none, or things have changed since
};
