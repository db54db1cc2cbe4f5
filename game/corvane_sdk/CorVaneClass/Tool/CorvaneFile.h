#pragma once

#include "engine/base/Single.h"

#include <map>
#include <string>

// What the SDK remembers about this install: first launch, play times, levels, ad shows, which reports went out. All of
// it lives in the Java side's store, each change at once, so nothing is lost when the game is killed.
class CorvaneFile : public engine::Singleton<CorvaneFile> {
public:
    // --- First launch ---
    bool isFirstLaunchGame();   // true during the whole first run
    int getFirstLaunchMin();    // since 1970; fixed by the first call ever
    void setFirstLaunchMin(int minutes);
    void saveCurTimeToFirstLaunchMin();
    int getFirstLaunchSec();
    void setFirstLaunchSec(int seconds);
    void saveCurTimeToFirstLaunchSec();
    int getFirstVersionCode();
    int saveFirstVersionCode();

    // --- Launches, levels, time ---
    int getLoginGameNum();
    void addLoginGameNum();
    int getCurLevel();
    void setCurLevel(int level);
    int getMaxLevel();
    void setMaxLevel(int level);   // only rises
    int getGameTotalTimeSec();
    void addGameTotalTimeSec(int seconds);
    int getLevelTotalTimeSec();
    void addLevelTotalTimeSec(int seconds);
    int getPlayNumForLevel(int level);
    void addPlayNumForLevel(int level);
    int gLSN();   // level starts
    void aLSN();
    int gLFN();   // level finishes
    void aLFN();
    int gASSN();   // questions for a place to advertise
    void aASSN();
    int getLevelFailNum(int level);
    void addLevelFailNum(int level);
    int getLevelQuitNum(int level);
    void addLevelQuitNum(int level);
    bool getFirstLevelState(int a, int b, int c);   // true until it is set
    void setFirstLevelState(int a, int b, int c);

    // --- Ads ---
    int getLevelAdClick(int level);
    void setLevelAdClick(int level, int count);
    int getLevelAdClickSend(int level);
    void setLevelAdClickSendFinished(int level);
    int getTotalAdShowNum();
    void addTotalAdShowNum();
    int getTotalInterstitialAdClickNum();
    void addTotalInterstitialAdClickNum();
    int getTotalInterstitialAdClickNum_admob();
    void addTotalInterstitialAdClickNum_admob();
    int getTotalInterstitialAdClickNum_facebook();
    void addTotalInterstitialAdClickNum_facebook();
    int getTotalInterstitialAdValidClickNum();
    void addTotalInterstitialAdValidClickNum();
    int getTotalInterstitialAdValidClickNum_admob();
    void addTotalInterstitialAdValidClickNum_admob();
    int getTotalInterstitialAdValidClickNum_facebook();
    void addTotalInterstitialAdValidClickNum_facebook();
    int getTotalBannerAdClickNum();
    void addTotalBannerAdClickNum();
    int getAdShowForDay(int day);
    void setAdShowForDay(int day, int count);

    // --- Which reports went out ---
    int getLastSendAdShowDay();
    void setLastSendAdShowDay(int day);
    bool getAdVipUserSend();
    void setAdVipUserSend();
    bool isDeviceInfoSendFinished();
    void setDeviceInfoSendFinish(bool finished);
    bool isDeviceInfoSendFinished_levelStatistics();
    void setDeviceInfoSendFinish_levelStatistics(bool finished);
    bool isSendScreenRecordFinished(int level);
    void setSendScreenRecordFinished(int level);

    // --- Groups and states; -1 (or -2 for the second day) while nothing is decided ---
    int getLevelStatisticsUserState();
    void setLevelStatisticsUser(bool isUser);
    int getGTStatisticsUserState();
    void setGTStatisticsUser(bool isUser);
    int getGT2StatisticsUserState();
    void setGT2StatisticsUser(bool isUser);
    int getIs2DayLoginUser();
    void setIs2DayLoginUser(int state);
    int getPrivacyPromptState();
    void setPrivacyPromptState(int state);
    int getIsEUCountryState();
    void setIsEUCountryState(int state);

    // --- Ids and configuration ---
    std::string getDeviceId();
    void setDeviceId(const std::string& id);
    std::string getRandomUUID();     // 50 characters, made once per install
    std::string getServerConfig();   // each version of the app keeps its own
    void setServerConfig(const std::string& json);
    int getServerConfigAdVersion();
    void setServerConfigAdVersion(int version);
    std::string getIpCountryCode();

    // --- House ads, stored scrambled ---
    std::string getAdPackageSet();
    void setAdPackageSet(const std::string& json);
    void addAdPackage(const std::string& package);
    std::string getAdDataArrayString(const std::string& list);
    void setAdDataArrayString(const std::string& list, const std::string& data);

    // --- The store itself ---
    std::string getPlatformStringForKey(const std::string& key);
    void setPlatformStringForKey(const std::string& key, const std::string& value);
    int getPlatformIntForKey(const std::string& key, int otherwise = 0);
    void setPlatformIntForKey(const std::string& key, int value);
    bool getPlatformBoolForKey(const std::string& key);
    void setPlatformBoolForKey(const std::string& key, bool value);

private:
    int cached(const char* key, int otherwise = 0);
    void keep(const char* key, int value);
    void add(const char* key, int amount = 1) { keep(key, cached(key) + amount); }

    std::map<std::string, int, std::less<>> _numbers;   // what was read or written in this run
    int _firstLaunchMarker = -1;                        // -1: not read yet
    std::string _randomId, _deviceId;
};
