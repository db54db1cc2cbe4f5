#include "engine/net/Transfers.h"

#include "engine/base/Ref.h"
#include "engine/net/Http.h"

#include <algorithm>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

using std::chrono::steady_clock;

Transfer::Transfer(const std::string& address) {
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    (void)ready;
    _curl = curl_easy_init();
    curl_easy_setopt(_curl, CURLOPT_URL, Http::encodeAddress(address).c_str());
    curl_easy_setopt(_curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(_curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(_curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(_curl, CURLOPT_MAXREDIRS, 10L);
    curl_easy_setopt(_curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(_curl, CURLOPT_QUICK_EXIT, 1L);   // ending doesn't wait for a name server
    curl_easy_setopt(_curl, CURLOPT_ERRORBUFFER, _reason);
    const curl_write_callback write = [](char* data, size_t size, size_t count, void* self) -> size_t {
        auto* transfer = static_cast<Transfer*>(self);
        transfer->_lastData = steady_clock::now();
        return transfer->receive({reinterpret_cast<const uint8_t*>(data), size * count}) ? size * count
                                                                                         : CURL_WRITEFUNC_ERROR;
    };
    curl_easy_setopt(_curl, CURLOPT_WRITEFUNCTION, write);
    curl_easy_setopt(_curl, CURLOPT_WRITEDATA, this);
}

Transfer::~Transfer() {
    curl_easy_cleanup(_curl);
}

std::string Transfer::describe(CURLcode result) const {
    return *_reason ? _reason : curl_easy_strerror(result);
}

bool Transfer::isStale() const {
    return _patience.count() > 0 && steady_clock::now() - _lastData > _patience;
}

struct Transfers::State {
    const size_t parallel;
    CURLM* multi = curl_multi_init();
    std::mutex mutex;
    std::deque<std::unique_ptr<Transfer>> waiting;
    bool isEnding = false;
    std::vector<std::unique_ptr<Transfer>> running;   // of the thread alone
    std::thread thread;

    void work() {
        while (begin()) {
            int count = 0;
            curl_multi_perform(multi, &count);
            const size_t before = running.size();
            while (const CURLMsg* message = curl_multi_info_read(multi, &count)) {
                if (message->msg == CURLMSG_DONE) end(message->easy_handle, message->data.result);
            }
            for (size_t i = running.size(); i-- > 0;) {
                if (running[i]->isStale()) end(running[i]->_curl, CURLE_OPERATION_TIMEDOUT);
            }
            if (running.size() == before) curl_multi_poll(multi, nullptr, 0, running.empty() ? 60000 : 250, nullptr);
        }
        for (const auto& transfer : running) curl_multi_remove_handle(multi, transfer->_curl);
        running.clear();
        releaseList::drain();
    }

    // Takes up what waits, as far as there is room. False at the end of all.
    bool begin() {
        for (;;) {
            std::unique_ptr<Transfer> next;
            {
                const std::lock_guard lock(mutex);
                if (isEnding) return false;
                if (waiting.empty() || running.size() >= parallel) return true;
                next = std::move(waiting.front());
                waiting.pop_front();
            }
            next->_lastData = steady_clock::now();
            if (next->start()) {
                curl_multi_add_handle(multi, next->_curl);
                running.push_back(std::move(next));
            } else {
                next->finish(CURLE_WRITE_ERROR);
            }
        }
    }

    void end(CURL* curl, CURLcode result) {
        const auto place = std::ranges::find(running, curl, [](const auto& transfer) { return transfer->_curl; });
        const std::unique_ptr<Transfer> done = std::move(*place);
        running.erase(place);
        curl_multi_remove_handle(multi, curl);
        done->finish(result);
    }
};

Transfers::Transfers(size_t parallel) : _state(new State{.parallel = std::max<size_t>(parallel, 1)}) {}

Transfers::~Transfers() {
    {
        const std::lock_guard lock(_state->mutex);
        _state->isEnding = true;
    }
    curl_multi_wakeup(_state->multi);
    if (_state->thread.joinable()) _state->thread.join();
    curl_multi_cleanup(_state->multi);
}

void Transfers::add(std::unique_ptr<Transfer> transfer) {
    {
        const std::lock_guard lock(_state->mutex);
        _state->waiting.push_back(std::move(transfer));
    }
    if (!_state->thread.joinable()) _state->thread = std::thread([state = _state.get()] { state->work(); });
    curl_multi_wakeup(_state->multi);
}

}   // namespace engine
