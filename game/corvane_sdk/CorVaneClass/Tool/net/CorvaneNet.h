#pragma once

#include "engine/base/Life.h"
#include "engine/base/Single.h"
#include "engine/net/Downloads.h"
#include "engine/net/Http.h"

#include <functional>
#include <map>
#include <set>
#include <string>

// What the makers' servers can be asked or told. The numbers also stand in callers' tables.
enum NET_ACT {
    NET_ACT_AD_LIST = 0,
    NET_ACT_AD_SHOW = 1,
    NET_ACT_AD_CLICK = 2,
    NET_ACT_AD_TRACK = 3,
    NET_ACT_USER_INFO = 4,
    NET_ACT_GAME_OUT_INFO = 5,
    NET_ACT_PLAY_LEVEL_INFO = 6,
    NET_ACT_AD_CONFIG = 7,
    NET_ACT_AD_POSITION = 8,
    NET_ACT_AD_POSITION_DAY = 9,
    NET_ACT_LEVEL_QUERY = 10,
    NET_ACT_LEVEL_POST = 11,
    NET_ACT_LEVEL_REPLAY = 12,
    NET_ACT_VIP_USER = 14,
    NET_ACT_SERVER_TIME = 21,
    NET_ACT_RETENTION_EVERYDAY = 22,
    NET_ACT_RETENTION_QUERY = 23,
    NET_ACT_RETENTION_DAILY = 24,
};

// Talks to the makers' servers and brings files from them. Each request is answered exactly once, in a later frame:
// with the reply, or with "NETWORK_FAIL" when all tries have failed. Nobody waits meanwhile.
class CorvaneNet : public engine::Singleton<CorvaneNet> {
public:
    using Callback = std::function<void(std::string reply)>;

    CorvaneNet();
    ~CorvaneNet();

    static constexpr const char* kFailed = "NETWORK_FAIL";

    // "" for an act without an address, also when app.txt names no host for it.
    std::string getUrl(NET_ACT act);

    // The data continues the address, or is the body. `delaySec` passes before each of the `retries`.
    void sendHttp(NET_ACT act, const std::string& data, Callback callback, int retries, int delaySec);
    void post(NET_ACT act, const std::string& data, Callback callback, int retries, int delaySec);
    // The same after that delay.
    void sendHttpDyTime(NET_ACT act, const std::string& data, Callback callback, int retries, int delaySec);
    void postDelayTime(NET_ACT act, const std::string& data, Callback callback, int retries, int delaySec);

    // Some acts are only done when the reply says so.
    bool checkResponeDataStatus(NET_ACT act, const std::string& body);

    // Reports "DOWNLOAD_PROGRESS" with a percentage, then "DOWNLOAD_SCUESS" or "DOWNLOAD_FAIL". An address that is on
    // its way already is refused without a call.
    void downloadFile(const std::string& url, const std::string& storagePath, Callback callback,
                      const std::string& unused = "");

private:
    struct Request {
        NET_ACT act;
        bool post;
        std::string data;
        Callback callback;
        int retries, delaySec;
    };
    void send(Request request);
    void sendLater(Request request);
    void answer(const Request& request, const engine::HttpResponse& response);
    void endDownload(const engine::DownloadTask& task, const char* result);

    engine::Life _life;
    engine::Downloads _downloader;
    std::map<std::string, Callback> _downloadCallbacks;   // by task identifier
    std::set<std::string> _downloadingUrls;
    int _resends = 0;
};
