#pragma once

#include "engine/base/Life.h"
#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/Timers.h"

#include <cstdint>
#include <functional>
#include <set>
#include <string>

// What ad networks are told about the players that they brought. A network without an address in app.txt hears nothing.

// The id that the system gives to advertisers. It is asked for anew each time, since the player may change or refuse
// it. It goes to those networks only, and into no log.
class IDFATool : public engine::Singleton<IDFATool> {
public:
    std::string getIDFAForUnity();   // "" when there is none
};

// One start of the game.
struct SessionEvent_st {
    std::string advertisingId;
    int32_t trackingEnabled = 0;
    std::string platform, storeId;
    int64_t timeStamp = 0, installTimeStamp = 0;   // seconds
    int32_t conversionAttributed = 0;
};
SessionEvent_st sessionAt(int64_t time);   // of this player and device

class UnityEventManager {
public:
    static UnityEventManager* GetUnityEventManager();
    UnityEventManager();

    // A session of a player whom this network brought is remembered by its time until the network has taken it.
    void setNewEventRecordSession(const std::string& id);
    void SendSessionEvent(const SessionEvent_st* event, void* unused);
    void scanUnityEventLogSend();   // sends those that are still remembered
    void UnityS2SSendLog(const std::string&) {}

    // What these players' ads earn is told once a minute, if there is anything new.
    void UnityPurchaseEventCountEcpm(float ecpm);
    void scanUnityEventRevenue();

private:
    void sendRevenue();
    // What was saved under the key is on its way at most once at a time.
    void send(const std::string& key, const SessionEvent_st& event, const std::string& more,
              std::function<void()> onTaken);

    std::set<std::string> _onTheWay;
    ad::Timers _timers;
    engine::Life _life;
};

// The callback hears the network's reply, or "NETWORK_FAIL", in a later frame.
using ConversionCallback = std::function<void(std::string result)>;
void SendGoogleEvent(const std::string& token, const std::string& linkId, const ConversionCallback& callback, int type);
void SendCustomEvent(const std::string& token, const std::string& linkId, const std::string& name,
                     const ConversionCallback& callback);
void SendGoogleEventInAppPurchase(const std::string& token, const std::string& linkId,
                                  const ConversionCallback& callback, float value);
