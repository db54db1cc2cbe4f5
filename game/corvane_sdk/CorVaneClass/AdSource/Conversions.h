#pragma once

#include <cstdint>
#include <functional>
#include <string>

// What ad networks are told about the players that they brought. Nobody has named an address for these events yet, so
// they end here; what they would need is kept.

// The id that the system gives to advertisers.
class IDFATool {
public:
    static IDFATool* getInstance();
    std::string getIDFAForUnity();   // "" when none was saved
};

// One start of the game.
struct SessionEvent_st {
    std::string advertisingId;
    int32_t trackingEnabled = 0;
    std::string platform, storeId;
    int64_t timeStamp = 0, installTimeStamp = 0;   // seconds
    int32_t conversionAttributed = 0;
};

class UnityEventManager {
public:
    static UnityEventManager* GetUnityEventManager();

    void setNewEventRecordSession(const std::string&) {}
    void SendSessionEvent(const SessionEvent_st*, void*) {}
    void scanUnityEventRevenue() {}
    void scanUnityEventLogSend() {}
    void UnityS2SSendLog(const std::string&) {}
    void UnityPurchaseEventCountEcpm(float ecpm);
};

// The callback hears later that nothing was sent.
using ConversionCallback = std::function<void(std::string result)>;
void SendGoogleEvent(const std::string& token, const std::string& linkId, const ConversionCallback& callback, int type);
void SendCustomEvent(const std::string& token, const std::string& linkId, const std::string& name,
                     const ConversionCallback& callback);
void SendGoogleEventInAppPurchase(const std::string& token, const std::string& linkId,
                                  const ConversionCallback& callback, float value);
