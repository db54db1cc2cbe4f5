#pragma once

#include "engine/base/Bytes.h"

#include <chrono>
#include <cstddef>
#include <curl/curl.h>
#include <memory>
#include <string>

namespace engine {

// One exchange with a server. Everything happens on the thread that runs it.
class Transfer {
public:
    explicit Transfer(const std::string& address);
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;
    virtual ~Transfer();

protected:
    virtual bool start() { return true; }       // right before the first byte; false gives up
    virtual bool receive(ByteSpan bytes) = 0;   // false gives up
    virtual void finish(CURLcode result) = 0;   // the last call, unless the transfers are ended

    std::string describe(CURLcode result) const;

    CURL* _curl;
    std::chrono::seconds _patience{0};   // without data; 0: as long as it takes

private:
    friend class Transfers;
    bool isStale() const;

    std::chrono::steady_clock::time_point _lastData;
    char _reason[CURL_ERROR_SIZE] = "";
};

// Runs transfers on a thread of its own, some at a time, the others in order.
class Transfers {
public:
    explicit Transfers(size_t parallel);
    ~Transfers();   // ends them all without a call

    void add(std::unique_ptr<Transfer> transfer);

private:
    struct State;
    std::unique_ptr<State> _state;
};

}   // namespace engine
