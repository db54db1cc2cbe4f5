#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace engine {

struct DownloadTask {
    std::string address, path, identifier;
};

// Brings files from servers to the disk, some at a time. The target appears only when it is complete.
// The handlers run on the engine thread; destroying the object, also from inside one, ends all transfers in silence.
class Downloads {
public:
    // `timeout`: seconds without data. `suffix`: of the file while it is on its way.
    explicit Downloads(int parallel = 6, int timeout = 45, std::string suffix = ".tmp");
    ~Downloads();
    Downloads(const Downloads&) = delete;
    Downloads& operator=(const Downloads&) = delete;

    void file(const std::string& address, const std::string& path, const std::string& identifier = "");

    // `now`: bytes since the last report. `code`: kFile or kNetwork; `innerCode`: the server's code from 400 on, else a
    // number for experts.
    static constexpr int kFile = 1, kNetwork = 2;
    std::function<void(const DownloadTask&)> success;
    std::function<void(const DownloadTask&, int64_t now, int64_t received, int64_t expected)> progress;   // 0: unknown
    std::function<void(const DownloadTask&, int code, int innerCode, const std::string& text)> error;

    // What `error` says when there is no network.
    static constexpr const char* kOffline = "The Internet connection appears to be offline.";

private:
    friend class DownloadReports;
    struct State;
    std::shared_ptr<State> _state;
};

}   // namespace engine
