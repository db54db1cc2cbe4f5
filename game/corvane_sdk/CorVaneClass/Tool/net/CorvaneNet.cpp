#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneNet.h"

#include "engine/base/Json.h"
#include "engine/schedule/Scheduler.h"
#include "engine/threads/Tasks.h"
#include "engine/time/Clock.h"
#include "engine/time/Random.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneHosts.h"

#include <algorithm>
#include <iterator>

using engine::DownloadTask;
using engine::HttpResponse;

namespace {

struct Gateway {
    NET_ACT act;
    std::string (*host)();
    const char* path;
    bool asksStatus = false;
};

constexpr Gateway kGateways[] = {
    {NET_ACT_AD_LIST, corvanehosts::adPush, "/newPush/www/wwwroot/gateway.php?act=106&data=", true},
    {NET_ACT_AD_SHOW, corvanehosts::adPush, "/newPush/www/wwwroot/gateway.php?act=105&data=", true},
    {NET_ACT_AD_CLICK, corvanehosts::adPush, "/newPush/www/wwwroot/gateway.php?act=105&data=", true},
    {NET_ACT_AD_TRACK, corvanehosts::adTrack, "/adtrack/www/wwwroot/push/tracking.php?", true},
    {NET_ACT_USER_INFO, corvanehosts::otherReports, "/other/www/wwwroot/gateway.php?act=501&data="},
    {NET_ACT_GAME_OUT_INFO, corvanehosts::otherReports, "/other/www/wwwroot/gateway.php?act=502&data="},
    {NET_ACT_PLAY_LEVEL_INFO, corvanehosts::otherReports, "/other/www/wwwroot/gateway.php?act=503&data="},
    {NET_ACT_AD_CONFIG, corvanehosts::adAccount, "/adsaccount/www/gateway.php?act=105&data="},
    {NET_ACT_AD_POSITION, corvanehosts::otherReports, "/other/www/wwwroot/testAdPos.php?"},
    {NET_ACT_AD_POSITION_DAY, corvanehosts::otherReports, "/other/www/wwwroot/testAdPosDay.php?"},
    {NET_ACT_LEVEL_QUERY, corvanehosts::levelData,
     "/appfloor/selfpush/gameframe/www/wwwroot/gateway.php?act=203&data=["},
    {NET_ACT_LEVEL_POST, corvanehosts::levelData, "/appfloor/selfpush/gameframe/www/wwwroot/gateway.php"},
    {NET_ACT_LEVEL_REPLAY, corvanehosts::levelData, "/appfloor/selfpush/gameframe/www/wwwroot/gateway.php"},
    {NET_ACT_VIP_USER, corvanehosts::otherReports, "/other/www/wwwroot/gateway.php?act=301&data="},
    {NET_ACT_SERVER_TIME, corvanehosts::retention, "/remain/www/wwwroot/gateway.php?act=303&data=1&test=1"},
    {NET_ACT_RETENTION_EVERYDAY, corvanehosts::retention, "/remain/www/wwwroot/gateway.php?act=305&data=["},
    {NET_ACT_RETENTION_QUERY, corvanehosts::retention, "/remain/www/wwwroot/gateway.php?act=304&data=", true},
    {NET_ACT_RETENTION_DAILY, corvanehosts::retention, "/remain/www/wwwroot/gateway.php"},
};

const Gateway* findGateway(NET_ACT act) {
    const auto* found = std::ranges::find(kGateways, act, &Gateway::act);
    return found == std::end(kGateways) ? nullptr : found;
}

// No reply of these servers comes near it.
constexpr size_t kLargestReply = size_t(8) << 20;

// A network that wants a login first sends its page in place of every reply.
bool isWebPage(const HttpResponse& response) {
    return !response.body.empty() && response.body[0] == '<';
}

const char* logName(bool post) {
    return post ? "sendHttp_post:" : "sendHttp_url:";
}

}   // namespace

CorvaneNet::CorvaneNet() {
    engine::seedRand(uint32_t(engine::clock().seconds()));
    _downloader.progress = [this](const DownloadTask& task, int64_t, int64_t received, int64_t expected) {
        const double percent = expected > 0 ? double(received) * 100 / double(expected) : 0;
        CorvaneTool::AdLog("identifier is %s,mes is %.1f%%[total %d KB]", task.identifier.c_str(), percent,
                           int(expected / 1024));
        const auto found = _downloadCallbacks.find(task.identifier);
        if (found == _downloadCallbacks.end() || !found->second) return;
        char text[64];
        std::snprintf(text, sizeof text, "DOWNLOAD_PROGRESS%.2f", percent);
        const Callback callback = found->second;   // it may start another download
        callback(text);
    };
    _downloader.success = [this](const DownloadTask& task) {
        CorvaneTool::AdLog("Download success [%s].", task.identifier.c_str());
        endDownload(task, "DOWNLOAD_SCUESS");
    };
    _downloader.error = [this](const DownloadTask& task, int code, int innerCode, const std::string& text) {
        CorvaneTool::AdLog("Download failed : %s, identifier(%s) error code(%d), internal error code(%d) desc(%s)",
                           task.address.c_str(), task.identifier.c_str(), code, innerCode, text.c_str());
        endDownload(task, "DOWNLOAD_FAIL");
    };
}

CorvaneNet::~CorvaneNet() {
    engine::scheduler().cancelAll(this);
}

std::string CorvaneNet::getUrl(NET_ACT act) {
    const Gateway* gateway = findGateway(act);
    if (!gateway) return {};
    const std::string host = gateway->host();
    return host.empty() ? host : host + gateway->path;
}

void CorvaneNet::sendHttp(NET_ACT act, const std::string& data, Callback callback, int retries, int delaySec) {
    send({act, false, data, std::move(callback), retries, delaySec});
}

void CorvaneNet::post(NET_ACT act, const std::string& data, Callback callback, int retries, int delaySec) {
    send({act, true, data, std::move(callback), retries, delaySec});
}

void CorvaneNet::sendHttpDyTime(NET_ACT act, const std::string& data, Callback callback, int retries, int delaySec) {
    sendLater({act, false, data, std::move(callback), retries, delaySec});
}

void CorvaneNet::postDelayTime(NET_ACT act, const std::string& data, Callback callback, int retries, int delaySec) {
    sendLater({act, true, data, std::move(callback), retries, delaySec});
}

void CorvaneNet::sendLater(Request request) {
    const std::string key = std::to_string(request.act) + '_' + std::to_string(++_resends);
    const float delay = float(request.delaySec);
    engine::scheduler().once(this, key, delay, [this, request = std::move(request)](float) { send(request); });
}

void CorvaneNet::send(Request request) {
    const std::string url = getUrl(request.act);
    CorvaneTool::AdLog("%s%s%s", logName(request.post), url.c_str(), request.data.c_str());
    if (url.empty()) {
        // Nobody is there to answer, today or in five seconds.
        engine::runOnEngineThread([callback = std::move(request.callback)] {
            if (callback) callback(kFailed);
        });
        return;
    }
    engine::HttpRequest http;
    http.address = request.post ? url : url + request.data;
    http.post = request.post;
    if (request.post) http.body = request.data.substr(0, request.data.find('\0'));
    http.limit = kLargestReply;
    engine::http().send(std::move(http), _life.guard([this, request = std::move(request)](
                                                         const HttpResponse& response) { answer(request, response); }));
}

void CorvaneNet::answer(const Request& request, const HttpResponse& response) {
    const bool isReply = response.ok && response.code == 200 && !isWebPage(response);
    const std::string body = isReply ? response.text() : "";
    const char* name = logName(request.post);
    if (isReply && checkResponeDataStatus(request.act, body)) {
        CorvaneTool::AdLog("%s网络发送成功", name);
        if (request.callback) request.callback(body);
        return;
    }
    if (request.retries >= 1) {
        if (isReply)
            CorvaneTool::AdLog("%s网络发送失败(自己协议通信数据格式错误)重发", name);
        else
            CorvaneTool::AdLog("%s网络发送失败(基本http通信不成功)重发:%d", name, response.code);
        Request again = request;
        --again.retries;
        sendLater(std::move(again));
        return;
    }
    CorvaneTool::AdLog("%s%s:%s", name,
                       isReply ? "网络发送失败(自己协议通信数据格式错误)" : "网络发送失败(基本http通信不成功)",
                       request.data.c_str());
    if (request.callback) request.callback(kFailed);
}

bool CorvaneNet::checkResponeDataStatus(NET_ACT act, const std::string& body) {
    const Gateway* gateway = findGateway(act);
    return !gateway || !gateway->asksStatus || engine::Json::parse(body)["status"].toInt() == 1;
}

void CorvaneNet::downloadFile(const std::string& url, const std::string& storagePath, Callback callback,
                              const std::string&) {
    if (!_downloadingUrls.insert(url).second) {
        CorvaneTool::AdLog("corvaneAd_已经存在此下载:%s", url.c_str());
        return;
    }
    std::string identifier;
    do identifier = CorvaneTool::getInstance()->randomString(5);
    while (_downloadCallbacks.contains(identifier));
    _downloadCallbacks[identifier] = std::move(callback);
    _downloader.file(url, storagePath, identifier);
}

// The address is free again before the caller hears of it, so that it can try once more at once.
void CorvaneNet::endDownload(const DownloadTask& task, const char* result) {
    const Callback callback = std::move(_downloadCallbacks[task.identifier]);
    _downloadCallbacks.erase(task.identifier);
    _downloadingUrls.erase(task.address);
    if (callback) callback(result);
}
