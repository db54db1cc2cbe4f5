/*
 * Hands requested files to the transfer engine and tells the delegate about each file and the
 * whole batch. A request is entered in a map by address, stays there during its transfer and the
 * MD5 check on a worker, and is taken out just before its result is reported. The delegate may
 * destroy this object during a call, so code that goes on afterwards asks a life token first.
 */
#include "game/zyr_utils/loading/Downloader.h"

#include "engine/files/Codec.h"
#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/threads/Tasks.h"
#include "engine/time/Clock.h"

#include <filesystem>
#include <string_view>

namespace zyrutils {

namespace {

constexpr int kTimeout = 45;   // seconds
constexpr const char* kUnfinished = ".tmp";

// Put behind a folder, "." or an empty name would mean the folder itself and ".." its parent, and
// removeOlder would delete there.
bool isName(std::string_view name) {
    return !name.empty() && name != "." && name != "..";
}

// Compared as text once ".." is resolved: with the root "/w/", "/w/a/../b" becomes "/w/b" and
// passes, "/w/../b" becomes "/b" and fails. The root itself fails too.
bool isOurs(const std::string& folder) {
    const std::string tidy = std::filesystem::path(folder).lexically_normal().string();
    const std::string root = std::filesystem::path(engine::files().getWritablePath()).lexically_normal().string();
    return !root.empty() && tidy.size() > root.size() && tidy.starts_with(root);
}

// What an earlier download has left, also the folder into which its archive was unpacked.
void removeOlder(const std::string& folder, const std::string& name) {
    engine::Files& files = engine::files();
    for (const std::string& path : {folder + name, folder + name + kUnfinished}) {
        if (files.exists(path)) files.removeFile(path);
    }
    const size_t point = name.rfind('.');
    const std::string unpacked = folder + name.substr(0, point);
    // "a.tar.gz" leads to the folder "a.tar". Without a point the path would be the file's own,
    // and ".zip" would give the whole download folder, so both stop here.
    if (point == std::string::npos || !isName(std::string_view(name).substr(0, point)) || !isOurs(unpacked)) return;
    if (files.isFolder(unpacked)) files.removeFolder(unpacked);
}

}   // namespace

std::string Downloader::_DownloadRequestData::filePath() const {
    return storagePath + engine::paths::fileOf(url);
}

std::unique_ptr<Downloader> Downloader::create(const _DownloaderCreateData& data, DownloaderDelegate* delegate) {
    return std::make_unique<Downloader>(data, delegate);
}

Downloader::Downloader(const _DownloaderCreateData& data, DownloaderDelegate* delegate) :
    _name(data.name), _delegate(delegate), _downloads(data.maxDownloadCnt, kTimeout, kUnfinished) {
    _downloads.progress = [this](const engine::DownloadTask& task, int64_t, int64_t received, int64_t expected) {
        onProgress(task.address, received, expected);
    };
    _downloads.success = [this](const engine::DownloadTask& task) { onTransferEnd(task.address, ""); };
    _downloads.error = [this](const engine::DownloadTask& task, int, int, const std::string& text) {
        // onTransferEnd takes an empty text for success, so a failure without one gets a text
        // here.
        onTransferEnd(task.address, text.empty() ? "download failed" : text);
    };
}

bool Downloader::downloadFile(const std::string& url, const std::string& storagePath) {
    return _appendDownloadRequest({url, storagePath});
}

bool Downloader::downloadFileAndVerifyMd5(const std::string& url, const std::string& storagePath,
                                          const std::string& md5) {
    return _appendDownloadRequest({url, storagePath, true, md5});
}

bool Downloader::_appendDownloadRequest(_DownloadRequestData request) {
    if (!isName(engine::paths::fileOf(request.url)) || !engine::files().isFolder(request.storagePath)) return false;
    if (!_requests.try_emplace(request.url, request).second) return false;
    ++_totalDownloadCnt;
    // If the delegate destroys this object here, the request still counts as accepted, but no
    // member may be touched any more.
    if (!reportBatch()) return true;
    removeOlder(request.storagePath, engine::paths::fileOf(request.url));
    _downloads.file(request.url, request.filePath());
    return true;
}

bool Downloader::reportBatch() {
    if (!_delegate) return true;
    const auto life = _life.token();
    // The counts are never reset, so a new file lowers the percentage: 2 of 2 is 100, 2 of 3 is
    // 66.
    _delegate->onDownloaderPercent(int(float(_downloadedCnt * 100) / float(_totalDownloadCnt)));
    if (!life.expired()) _delegate->onDownloaderProgress(_downloadedCnt, _totalDownloadCnt);
    return !life.expired();
}

void Downloader::onProgress(const std::string& url, int64_t received, int64_t expected) {
    const auto found = _requests.find(url);
    if (found == _requests.end()) return;
    _DownloadRequestData& request = found->second;
    if (request.startTime < 0) request.startTime = engine::clock().steadySeconds();
    request.received = received;
    const int percent = expected > 0 ? int(float(received * 100) / float(expected)) : 0;
    if (_delegate) _delegate->onDownloadFileProgress(request.url, percent);
}

// Archives are big: their check takes a worker. All results go that way, so that they stay in order.
void Downloader::onTransferEnd(const std::string& url, const std::string& error) {
    const auto found = _requests.find(url);
    if (found == _requests.end()) return;
    _DownloadRequestData& request = found->second;
    if (request.startTime >= 0) {
        // Cut to whole milliseconds. Less than one gives 0, and the speed then stays 0 instead of
        // being divided by it. The cap of 2e9 fits an int.
        const double seconds = int64_t((engine::clock().steadySeconds() - request.startTime) * 1000) / 1000.0;
        if (seconds > 0) request.speed = int(std::min(double(request.received) / seconds, 2e9));
    }
    const auto result = std::make_shared<std::string>(error);
    // Works on copies and the shared text, not on this object, which may be gone by then. A failed
    // transfer keeps its own error and isn't hashed.
    const auto verify = [request, result] {
        if (result->empty() && request.verifyMd5 && engine::codec::md5File(request.filePath()) != request.md5)
            *result = "file md5 verify fail";
    };
    engine::tasks().add(engine::Queue::files, verify,
                        _life.guard([this, address = request.url, result] { finish(address, *result); }));
}

void Downloader::finish(const std::string& url, const std::string& error) {
    const auto request = _requests.extract(url);   // from here on it may be asked for again
    const auto life = _life.token();
    if (_delegate && error.empty()) _delegate->onDownloadFileSuccess(request.key());
    if (_delegate && !error.empty()) _delegate->onDownloadFileFail(request.key(), error);
    if (life.expired()) return;
    // Counted after the file's result: if the delegate queues the only file again when it fails,
    // the total is already 2 and the batch stands at 50, not 100.
    ++_downloadedCnt;
    if (!reportBatch()) return;
    // Half old, half new: from 0, two files at 1000 give 500, then 750. Two speeds near 2e9 need
    // the 64-bit sum.
    _downloadSpeed = int((int64_t(_downloadSpeed) + request.mapped().speed) / 2);
    if (_delegate) _delegate->onDownloaderSpeed(_downloadSpeed);
}

}   // namespace zyrutils
