/*
 * Brings functions from other threads to the engine thread through one locked queue, and runs jobs
 * on three workers whose completions take the same road. begin() announces work and finish()
 * delivers its answer; beginFrame() fixes how many entries belong to the frame, and run() calls
 * just those. While waiting is on, an announcement takes its place in the queue at once, so
 * answers run in the order of begin() and not in the order in which threads got done.
 */
#include "engine/threads/Tasks.h"

#include "engine/base/Ref.h"
#include "engine/threads/Worker.h"

#include <algorithm>
#include <array>
#include <condition_variable>
#include <deque>
#include <mutex>

namespace engine {

namespace handover {

namespace {

// A function that waits for its frame, or the place of an answer that was announced.
struct Entry {
    Ticket ticket = 0;
    bool ready = true;
    std::function<void()> f;
};

// Functions are never called or destroyed under the lock: they may post others.
struct State {
    std::mutex mutex;
    std::condition_variable answered;
    std::deque<Entry> queue;
    size_t due = 0;                           // how many belong to this frame
    size_t open = 0;                          // announced and not answered, while waiting is on
    Ticket nextTicket = 1, firstTicket = 1;   // the first one of this engine
    bool isRunning = false, isWaiting = false, hasBegun = false;
};
State& state() {
    static auto* all = new State;   // threads may post until the very end
    return *all;
}

}   // namespace

Ticket begin() {
    State& s = state();
    const std::lock_guard lock(s.mutex);
    // Nobody's ticket: finish() refuses 0, as `firstTicket` is at least 1.
    if (!s.isRunning) return 0;
    const Ticket ticket = s.nextTicket++;
    if (s.isWaiting) {
        s.queue.push_back({ticket, false, {}});
        ++s.open;
    }
    return ticket;
}

void finish(Ticket ticket, std::function<void()> f) {
    State& s = state();
    const std::lock_guard lock(s.mutex);
    // Answers meant for an earlier engine stop here. If `nextTicket` was 8 at open(), a late
    // answer with ticket 5 is dropped.
    if (!s.isRunning || ticket < s.firstTicket) return;
    const auto place = std::find_if(s.queue.begin(), s.queue.end(), [&](const Entry& e) { return e.ticket == ticket; });
    // Announced while waiting was off, so no place was kept and the answer goes to the end.
    if (place == s.queue.end()) {
        if (f) s.queue.push_back({0, true, std::move(f)});
        return;
    }
    place->ticket = 0;
    place->ready = true;
    place->f.swap(f);
    --s.open;
    s.answered.notify_all();
}

void open() {
    releaseList::claim();
    State& s = state();
    const std::lock_guard lock(s.mutex);
    s.isRunning = true;
    s.firstTicket = s.nextTicket;
    s.isWaiting = s.hasBegun = false;
}

void close() {
    State& s = state();
    // Declared before the lock, so the functions are destroyed after it is released.
    std::deque<Entry> dropped;
    const std::lock_guard lock(s.mutex);
    s.isRunning = false;
    s.due = s.open = 0;
    dropped.swap(s.queue);
}

void beginFrame() {
    State& s = state();
    std::unique_lock lock(s.mutex);
    s.answered.wait(lock, [&] { return s.open == 0; });
    s.due = s.queue.size();
    s.hasBegun = true;
}

void run() {
    State& s = state();
    if (!s.hasBegun) beginFrame();
    s.hasBegun = false;
    for (;;) {
        std::function<void()> f;
        {
            const std::lock_guard lock(s.mutex);
            // What a function posts lies behind the entries that are due and stays for the next
            // frame. close() sets the count to 0, which ends this loop too.
            if (s.due == 0) return;
            --s.due;
            f = std::move(s.queue.front().f);
            s.queue.pop_front();
        }
        if (f) f();
    }
}

void setWaiting(bool on) {
    State& s = state();
    const std::lock_guard lock(s.mutex);
    // Counts for tickets drawn from now on. open() switches it off, so this call has to come after
    // it.
    s.isWaiting = on;
}

void waitForWork() {
    State& s = state();
    std::unique_lock lock(s.mutex);
    s.answered.wait(lock, [&] { return s.open == 0; });
}

}   // namespace handover

void runOnEngineThread(std::function<void()> f) {
    handover::State& s = handover::state();
    const std::lock_guard lock(s.mutex);
    if (s.isRunning && f) s.queue.push_back({0, true, std::move(f)});
}

struct TaskPool::State {
    // The value of `Queue` is the index, so the size must match that list.
    std::array<Worker, 3> workers;   // by queue
};

TaskPool::TaskPool() : _state(std::make_unique<State>()) {}
TaskPool::~TaskPool() = default;

void TaskPool::add(Queue queue, std::function<void()> job, std::function<void()> done) {
    _state->workers[size_t(queue)].add(std::move(job), std::move(done), false);
}

void TaskPool::end() {
    // All are emptied before the first is joined, or the others would begin further jobs
    // meanwhile.
    for (Worker& worker : _state->workers) worker.drop();
    for (Worker& worker : _state->workers) worker.finish();
}

TaskPool& tasks() {
    static TaskPool pool;
    return pool;
}

}   // namespace engine
