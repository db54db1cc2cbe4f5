#pragma once

#include "engine/base/Single.h"

#include <memory>
#include <set>
#include <string>

// The switches and names that differ from app to app, from the packaged file app.txt: sections in [brackets], then
// `key=value`; letter case doesn't matter. What is missing or unreadable has a default, also when the file is missing.
class CorvaneAppConfig : public engine::Singleton<CorvaneAppConfig> {
public:
    CorvaneAppConfig();
    explicit CorvaneAppConfig(const std::string& text);   // in place of the file's
    ~CorvaneAppConfig();

    // --- Ads ---
    bool isUseAdSdk();
    bool isRefreshFacebookAd();
    float getFacebookRefreshTime();   // seconds
    float getBannerRefreshTime(const std::string& key);
    std::string getADIDx8x16();
    std::string getFirebaseProjectId();
    std::set<int> getAdTestGroup();

    // --- Conversions and attribution ---
    bool isRequestGoogleS2S();
    std::string getGoogleS2SDeviceToken();
    std::string getGoogleS2SLinkId();
    // Only installs from this version on are attributed. Once found it stays for the install's whole life.
    int getAdSourceStartAppVersion();
    int getAdSourceStartUseEventAppVersion() { return getAdSourceStartAppVersion(); }
    bool isEventOpen(const std::string& key);
    int getEventConfig_InGameTimeIntervalForEvent3_Minute();
    bool isSet0_TotalAdWorth3();

    // --- The remote event log ---
    bool isLoggingOpen(bool otherwise);
    bool isLoggingFilterOrNot(bool otherwise);
    std::string getLoggingProjectId();
    std::string getLoggingType();
    std::string getLoggingTokenUrl();

    // --- Tests ---
    bool isTestOpen(const std::string& key);
    long getTestInt(const std::string& key);
    std::string getTestString(const std::string& key);
    bool isSectionOpenBool(const std::string& section, const std::string& key);

    // --- Any key ---
    std::string getConfigStringValue(const std::string& section, const std::string& key, const std::string& otherwise);
    bool getConfigBoolValue(const std::string& section, const std::string& key, bool otherwise);
    double getConfigDoubleValue(const std::string& section, const std::string& key, double otherwise);
    long getConfigLongValue(const std::string& section, const std::string& key, long otherwise);

private:
    struct Ini;
    std::unique_ptr<Ini> _ini;
    int _adSourceStartAppVersion = -1;   // -1: not known yet
};
