#pragma once

#include "engine/base/Json.h"
#include "engine/base/Single.h"

#include <cstdint>
#include <map>
#include <string>

// The one place where the game calls the Java side by name: what the device is, the Java side's own store, store pages,
// mail, update dialogs, remote configuration, consent, analytics. A method that the Java side lacks answers "", 0 or
// false, and nothing happens.
class CorvanePlatform : public engine::Singleton<CorvanePlatform> {
public:
    CorvanePlatform();
    ~CorvanePlatform();

    // --- The device and the app ---
    int getAndroidAPIVersion();
    std::string getAndroidVersion();
    std::string getDeviceResolution();
    std::string getDeviceName();
    std::string getPackageName();
    int getAppVersion();   // the version code
    std::string getCountryCode();
    std::string getDeviceCountryCode();
    bool isNetworkAvailable();
    bool isInstalledApp(const std::string& packageName);
    std::string getScreenOrientation();
    std::string getUserChannel();
    std::string getUserSubChannel();
    std::string getSubChannel();
    int getTotalMemory();   // in megabytes
    std::string getLocalSharedDeviceId();
    std::string getGoogleS2SAgent();
    int getLocalTimeZoneHour();

    // --- Actions ---
    void setCanShowAdXall();
    void showUpdateGameDialog(const std::string& text);
    void forceUpdateGame(const std::string& text);
    // No ad shows when the player comes back from a store page.
    void showMarket(const std::string& packageName);
    void showMarketForCorvane(const std::string& packageName);
    void showSelfMarket();
    void sendMail(const std::string& address, const std::string& subject, const std::string& body);
    void setLoadingFinished();
    void setGameLaunchFinished();
    void requestDeviceId();   // answered later, see PlatformNatives.h
    void setMultipleTouchEnabled(bool on);
    void setReturnUserGroup(int group);
    void setLogMode(bool on);
    void showGDPRPrivacySettings();
    bool isPrivacySettingsButtonEnabled();

    // --- Remote configuration; zyrgoogle::ZyrGoogleRemoteConfig is the way in ---
    void remoteConfigFetchAndActivate();
    std::string getGoogleRemoteConfigString(const std::string& key);
    int64_t getGoogleRemoteConfigLong(const std::string& key);
    bool getGoogleRemoteConfigBool(const std::string& key);
    double getGoogleRemoteConfigDouble(const std::string& key);

    // --- Analytics and conversions ---
    void UserDay0Mins20();
    void UserDay0Mins40();
    void UserDay0Mins60();
    void UserDay1Mins120();
    void UserEvery10Mins();
    void UserDay1Login();
    void UserAdWorthGet0005();
    void UserAdWorthChanged(float value);
    void UserAdWorthEventAllIn1(int kind, float value);
    void UserAdWorthLogCustomerEvent(const std::string& name, const std::string& value);
    void UserLogCustomerEvent(const std::string& name, const std::map<std::string, engine::Json>& parameters);
    void UserLogCustomerEvent(const std::string& name, float value,
                              const std::map<std::string, engine::Json>& parameters);
    void UserAdWorthTest11111();
    void UserAdWorthTest22222();
    void UserAdWorthTest33333();
    void UserAdWorthTest44444();
    void UserAdWorthTest55555();
    void SendGoogleAnalyticsEventLog(const std::string& name, const std::string& json);
    void SetGoogleAnalyticsUserID(const std::string& id);
    void sendFirebaseOnAdShowEvent(const std::string& platform, const std::string& showType, const std::string& timing,
                                   float ecpm);
    void sendFacebookIAAEvent(float value);

    // --- The Java side's store: each write is kept at once ---
    void setIntForKey(const std::string& key, int value);
    int getIntForKey(const std::string& key, int otherwise);
    void setLongForKey(const std::string& key, int value);   // 32 bits all the same
    int getLongForKey(const std::string& key, int otherwise);
    int64_t getLongForKey(const std::string& key);
    void setBoolForKey(const std::string& key, bool value);
    bool getBoolForKey(const std::string& key);
    void setStringForKey(const std::string& key, const std::string& value);
    std::string getStringForKey(const std::string& key);

    // --- To the retention reports ---
    void setReturnIntSpareListForIndex(int index, int value);
    void handSendReturnRequest();
    void setReturnLevelType(int type);
    void resetReturnSendDay();

    // --- What only the other phone system has ---
    std::string getIOSBundleId() { return getPackageName(); }
    bool isIOSUserAllowATT() { return true; }
    std::string getIOSOpenUUID() { return {}; }
    int getIOSDateForKey(const std::string&) { return 0; }
    std::string iosURLEncode(const std::string& text) { return text; }
    void logPurchaseEvent(float, const std::string&) {}
    void logAchieveLevelEvent(int) {}
    void logRewardAdClickEvent() {}
    void logRewardAdImpressionEvent() {}
    void logCustomuzeEvent(const std::string&) {}
};
