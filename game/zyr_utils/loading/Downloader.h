#pragma once

#include "engine/base/Life.h"
#include "engine/net/Downloads.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>

namespace zyrutils {

// Is told how a batch of downloads goes.
class DownloaderDelegate {
public:
    virtual ~DownloaderDelegate() = default;
    virtual void onDownloadFileSuccess(const std::string& url) = 0;
    virtual void onDownloadFileFail(const std::string& url, const std::string& error) = 0;
    virtual void onDownloadFileProgress(const std::string& url, const int& percent) {}
    // Of the whole batch: finished files, whether they arrived or failed.
    virtual void onDownloaderPercent(const int& percent) = 0;
    virtual void onDownloaderProgress(const int& downloadedCnt, const int& totalCnt) = 0;
    virtual void onDownloaderSpeed(const double& bytesPerSecond) = 0;   // smoothed over the files
};

struct _DownloaderCreateData {
    std::string name;
    int maxDownloadCnt = 2;   // at once
};

// Brings a batch of files into folders, each under the last part of its address, and checks them.
//
// It never tries again by itself; the delegate may queue a failed file once more, which makes the batch longer.
// Destroying it, also from inside a delegate call, ends everything in silence.
class Downloader {
public:
    static std::unique_ptr<Downloader> create(const _DownloaderCreateData& data, DownloaderDelegate* delegate);
    Downloader(const _DownloaderCreateData& data, DownloaderDelegate* delegate);

    // `storagePath` is an existing folder and ends with "/". False when the address names no file, the folder is
    // missing, or the same address is under way.
    //
    // An older file of that name goes. So does the folder beside it into which an older archive was unpacked ("a" for
    // "a.zip"), but only below the game's own writable folder.
    bool downloadFile(const std::string& url, const std::string& storagePath);
    bool downloadFileAndVerifyMd5(const std::string& url, const std::string& storagePath, const std::string& md5);

private:
    struct _DownloadRequestData {
        std::string url, storagePath;
        bool verifyMd5 = false;
        std::string md5;         // 32 lower-case hex digits
        double startTime = -1;   // of the first report; steady seconds
        int64_t received = 0;
        int speed = 0;   // bytes per second

        std::string filePath() const;
    };

    bool _appendDownloadRequest(_DownloadRequestData request);
    void onProgress(const std::string& url, int64_t received, int64_t expected);
    void onTransferEnd(const std::string& url, const std::string& error);
    void finish(const std::string& url, const std::string& error);
    bool reportBatch();   // false: this object is gone

    std::string _name;
    DownloaderDelegate* _delegate;                           // not ours
    std::map<std::string, _DownloadRequestData> _requests;   // by address
    int _totalDownloadCnt = 0, _downloadedCnt = 0;
    int _downloadSpeed = 0;
    engine::Life _life;
    engine::Downloads _downloads;
};

}   // namespace zyrutils
