#pragma once

#include "engine/base/Json.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTypes.h"

#include <map>
#include <string>
#include <vector>

namespace ad {

struct AdBiddable;

// What happened to an ad unit. The numbers go to analytics.
enum class AdFlowLogState {
    bidDropped = 0,
    priceAsked = 1,
    priceAccepted = 2,
    priceFailed = 3,
    loadStarted = 4,
    loaded = 5,
    loadFailed = 6,
    priceTimedOut = 7,
    priceLate = 8,
    loadTimedOut = 9,
    loadLate = 10,
    paused = 11,
    shown = 12,
    closed = 14,
    dropped = 15,
};

// One pass of one pool.
struct RequestInfo {
    float startPrice = 0;
    int highestFilledIndex = 0;
    int runType = 0;
    std::string results;   // "1" or "0" for each unit that was tried
    std::vector<int> plannedIndices, requestedIndices;
    std::vector<float> features;

    std::string formatInfo2String() const;
};

// The trace of one kind of ads since analytics last read it: loads, shows, prices, auctions, and how long each took.
// Units are named by type and priority, to keep it short.
class AdFlowLogHandle {
public:
    using Texts = std::map<std::string, std::string>;

    static AdFlowLogHandle* share(AdShowType type);   // unknown types share the videos'

    static void setFlowLogMode(bool on) { _isLog = on; }
    static void setAdRequestLogMode(bool on) { _isRequest = on; }

    // --- The flow ---
    void addAdStateInfo(const std::string& adKey, AdType type, AdFlowLogState state);
    void addAuctionResult(const std::vector<AdBiddable>& ranking);
    // In chunks of under 100 characters, which is what one parameter of an event may hold.
    std::vector<std::string> getAdFlowInfo(bool clear);
    // The first `count` chunks as "flow_0" and so on.
    void getAdFlowInfo(std::map<std::string, engine::Json>& parameters, bool clear, size_t count = 15);
    void clearInfo() { _flow.clear(); }

    // --- The last pass of each pool ---
    void addAdPoolRequestStrategy(const std::string& pool, RequestInfo info);
    Texts getAdRequestInfos() const;
    RequestInfo getAdPlatformRequestInfo(const std::string& pool) const;

    // --- Request times by network; reading takes them out ---
    void addPoolRequestTime(const std::string& network, const std::string& adKey, int seconds, bool succeeded);
    void addRequestPriceRequestTime(const std::string& network, const std::string& adKey, int seconds, bool succeeded);
    Texts getPoolRequestTimeInfo();
    Texts getRequestPriceRequestTimeInfo();
    static std::string requestTime(const std::string& adKey, int seconds, bool succeeded);

private:
    void add(std::string entry);

    static inline bool _isLog = false, _isRequest = false;
    std::vector<std::string> _flow;
    std::map<std::string, RequestInfo> _requests;
    Texts _poolTimes, _priceTimes;
};

}   // namespace ad
