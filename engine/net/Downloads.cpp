/*
 * Fetches files with libcurl into a part file beside the target and renames it once complete. Each
 * Download carries a DownloadReports, which passes progress and the outcome from the network
 * thread to the engine thread. There the owner is looked up through a weak pointer to State, so
 * reports that come after its destruction go nowhere. The counters in Arrived are shared by both
 * threads.
 */
#include "engine/net/Downloads.h"

#include "engine/net/Transfers.h"
#include "engine/threads/Tasks.h"

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <unistd.h>
#include <utility>

namespace engine {

// What the handlers need; the network thread and late calls know it only weakly.
struct Downloads::State {
    // Valid as long as State is, since the owner holds the lasting reference to it.
    Downloads* owner;
    std::string suffix;
    int timeout;
    Transfers transfers;
};

namespace {

// What has arrived, written by the network thread and read by the reports.
struct Arrived {
    std::atomic<int64_t> received{0}, expected{0};
    std::atomic<bool> isReportDue{false};
    int64_t reported = 0;   // engine thread
};

// No name server answers, or no way leads out.
bool isOffline(CURL* curl, CURLcode result) {
    long reason = 0;
    curl_off_t nameFound = 0;
    curl_easy_getinfo(curl, CURLINFO_OS_ERRNO, &reason);
    curl_easy_getinfo(curl, CURLINFO_NAMELOOKUP_TIME_T, &nameFound);
    switch (result) {
    case CURLE_COULDNT_RESOLVE_HOST: return true;
    // A refused connection is left out, for it shows that the network itself works.
    case CURLE_COULDNT_CONNECT: return reason == ENETUNREACH || reason == ENETDOWN || reason == EHOSTUNREACH;
    // A lookup time of 0 means that the name was never resolved before time ran out.
    case CURLE_OPERATION_TIMEDOUT: return nameFound == 0;
    default: return false;
    }
}

}   // namespace

// Calls a handler of the owner, on the engine thread, if both are still there. It works on a copy, for a handler may
// destroy the object that it belongs to.
class DownloadReports {
public:
    explicit DownloadReports(std::weak_ptr<Downloads::State> state, DownloadTask task) :
        _state(std::move(state)), _task(std::make_shared<const DownloadTask>(std::move(task))) {}

    void progress() const {
        if (_arrived->isReportDue.exchange(true)) return;   // one report a frame is enough
        // Copies the reports into the task, as the Download may be gone when it runs; the copies
        // share one Arrived.
        runOnEngineThread([*this] { reportProgress(); });
    }
    void success() const {
        runOnEngineThread([*this] {
            reportProgress();   // the last bytes come before the end
            call(&Downloads::success);
        });
    }
    void error(int code, int innerCode, const std::string& text) const {
        runOnEngineThread([=, *this] { call(&Downloads::error, code, innerCode, text); });
    }

    const DownloadTask& task() const { return *_task; }
    Arrived& arrived() const { return *_arrived; }

private:
    void reportProgress() const {
        // Cleared before the count is read. The other way round, bytes arriving in between would
        // find the flag set and queue no report.
        _arrived->isReportDue = false;
        const int64_t received = _arrived->received;
        // With 4000 bytes reported and 10000 received, now is 6000; a second report straight after
        // gets 0 and stays silent.
        const int64_t now = received - std::exchange(_arrived->reported, received);
        if (now > 0) call(&Downloads::progress, now, received, _arrived->expected.load());
    }

    template <class Handler, class... Arguments>
    void call(Handler Downloads::*handler, const Arguments&... arguments) const {
        Handler f;
        // The lock ends with this statement, so it does not keep State alive while the handler
        // runs. Handlers are looked up at this moment and may be set after file() was called.
        if (const auto state = _state.lock()) f = state->owner->*handler;
        if (f) f(*_task, arguments...);
    }

    std::weak_ptr<Downloads::State> _state;
    std::shared_ptr<const DownloadTask> _task;
    std::shared_ptr<Arrived> _arrived = std::make_shared<Arrived>();
};

namespace {

class Download : public Transfer {
public:
    // The base is built before reports is moved from, and _partPath reads _reports, so _reports
    // must stay declared ahead of it.
    Download(DownloadReports reports, const std::string& suffix, int timeout) :
        Transfer(reports.task().address), _reports(std::move(reports)), _partPath(_reports.task().path + suffix) {
        _patience = std::chrono::seconds(timeout);
        // curl_easy_setopt is variadic and reads a long here, so the cast is required.
        curl_easy_setopt(_curl, CURLOPT_CONNECTTIMEOUT, long(timeout));
        curl_easy_setopt(_curl, CURLOPT_FAILONERROR, 1L);   // the page of an error is no file
    }
    // Covers a transfer that is ended before finish: its part file is closed and removed.
    ~Download() override { drop(); }

protected:
    bool start() override {
        // "w" empties a leftover part file, and "e" keeps the descriptor from passing to programs
        // started by exec.
        _file = std::fopen(_partPath.c_str(), "wbe");
        if (!_file) _fileError = errno;
        return _file;
    }

    bool receive(ByteSpan bytes) override {
        if (std::fwrite(bytes.data(), 1, bytes.size(), _file) != bytes.size()) {
            _fileError = errno;
            return false;
        }
        curl_off_t expected = 0;
        curl_easy_getinfo(_curl, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &expected);
        // Curl gives -1 for an unknown length, stored as 0. It is set before received, so a report
        // that sees these bytes also sees the expected total.
        _reports.arrived().expected = std::max<int64_t>(expected, 0);
        _reports.arrived().received += int64_t(bytes.size());
        _reports.progress();
        return true;
    }

    void finish(CURLcode result) override {
        // Saving comes first, because success may be reported only once the target is in place.
        if (result == CURLE_OK && !save()) result = CURLE_WRITE_ERROR;
        drop();
        if (result == CURLE_OK) {
            // A file error is checked ahead of the network ones, since a failed write also makes
            // the transfer itself fail.
            _reports.success();
        } else if (_fileError) {
            _reports.error(Downloads::kFile, _fileError, _partPath + ": " + std::strerror(_fileError));
        } else if (isOffline(_curl, result)) {
            _reports.error(Downloads::kNetwork, result, Downloads::kOffline);
        } else {
            long code = 0;
            curl_easy_getinfo(_curl, CURLINFO_RESPONSE_CODE, &code);
            // A 404 is passed on as 404; without such a status the curl code is given, such as 28
            // for a timeout.
            _reports.error(Downloads::kNetwork, code >= 400 ? int(code) : int(result), describe(result));
        }
    }

private:
    bool save() {
        // Closing flushes the last buffered bytes, so a full disk may show only here; the rename
        // is then skipped.
        const int closed = std::fclose(std::exchange(_file, nullptr));
        if (closed == 0 && std::rename(_partPath.c_str(), _reports.task().path.c_str()) == 0) return true;
        // Kept before unlink, which can overwrite errno.
        _fileError = errno;
        ::unlink(_partPath.c_str());
        return false;
    }

    // A part of a file is none.
    void drop() {
        // Null when the file never opened or save has already closed it, so calling this twice
        // does no harm.
        if (!_file) return;
        std::fclose(std::exchange(_file, nullptr));
        ::unlink(_partPath.c_str());
    }

    DownloadReports _reports;
    std::string _partPath;
    std::FILE* _file = nullptr;
    int _fileError = 0;
};

}   // namespace

// Clamped before the cast, as a negative count would turn into a huge size_t.
Downloads::Downloads(int parallel, int timeout, std::string suffix) :
    _state(new State{this, std::move(suffix), timeout, Transfers(size_t(std::max(parallel, 1)))}) {}

// _state is declared last and therefore released first, while the handlers still exist.
Downloads::~Downloads() = default;

void Downloads::file(const std::string& address, const std::string& path, const std::string& identifier) {
    // The reports keep _state weakly: State holds the transfers, and a strong pointer inside one
    // would keep State alive.
    const DownloadReports reports(_state, {address, path, identifier});
    _state->transfers.add(std::make_unique<Download>(reports, _state->suffix, _state->timeout));
}

}   // namespace engine
