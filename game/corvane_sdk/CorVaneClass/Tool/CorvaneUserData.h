#pragma once

#include "engine/base/Single.h"

#include <string>

// What statistics, analytics and attribution ask about the player, the device and this run, in one place.
class CorvaneUserData : public engine::Singleton<CorvaneUserData> {
public:
    // --- This run ---
    void setCurLoginGameTimeSec(int time) { _curLoginGameTimeSec = time; }
    int getCurLoginGameTimeSec() const { return _curLoginGameTimeSec; }   // -1 before the SDK's start
    void addCurPlayGameTimeSec(int seconds) { _curPlayGameTimeSec += seconds; }
    int getCurPlayGameTimeSec() const { return _curPlayGameTimeSec; }

    // --- The player ---
    int getPlayNumForLevel(int level);
    int getCurEnterLevelTimeSec();
    int getCurLevel();
    void setCurLevel(int level);
    void setCurLevelLeave() {}
    int getMaxLevel();
    int getLoginGameNum();
    int getFirstLaunchSec();
    int getGameTotalTimeSec();
    int getLevelTotalTimeSec();
    int getAdShowForDay(int day);

    // --- The device and the app ---
    std::string getDeviceName();
    std::string getDeviceResolution();
    int getAndroidAPIVersion();
    std::string getAndroidVersion();
    std::string getCurrentLanguageCode();
    std::string getCountryCode();
    int getAppVersion();
    int getFirstAppVersion();
    std::string getRandomUUID();

private:
    int _curLoginGameTimeSec = -1, _curPlayGameTimeSec = 0;
};
