/*
 * Runs jobs one after the other on a thread that starts with the first of them. add() draws a
 * ticket and queues the job, run() does the work and hands `done` to the engine thread through
 * handover, and drop() and finish() clear the queue and end the thread. A ticket is answered even
 * when its job is dropped, since a frame on a virtual clock waits for it.
 */
#include "engine/threads/Worker.h"

#include "engine/base/Ref.h"
#include "engine/threads/Tasks.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>

namespace engine {

struct Worker::State {
    struct Job {
        handover::Ticket ticket = 0;
        std::function<void()> work, done;
    };

    void run() {
        for (;;) {
            Job job;
            {
                std::unique_lock lock(mutex);
                news.wait(lock, [&] { return isEnding || !jobs.empty(); });
                // Only an empty list ends the thread, so finish() lets queued jobs run first.
                if (jobs.empty()) return;
                job = std::move(jobs.front());
                jobs.pop_front();
            }
            if (job.work) job.work();
            job.work = {};   // what it holds goes before its answer counts
            releaseList::drain();
            handover::finish(job.ticket, std::move(job.done));
        }
    }

    std::mutex mutex;
    std::condition_variable news;
    std::deque<Job> jobs;
    std::thread thread;
    bool isEnding = false;
};

Worker::Worker() : _state(std::make_unique<State>()) {}

Worker::~Worker() {
    drop();
    finish();
}

bool Worker::add(std::function<void()> job, std::function<void()> done, bool always) {
    std::unique_lock lock(_state->mutex);
    // Asked under the lock: after `drop` at the engine's end, no late job slips in.
    const handover::Ticket ticket = handover::begin();
    // With `always` on, the job runs without an engine too; its ticket is 0 then, so handover
    // drops `done`.
    if (!ticket && !always) return false;
    _state->jobs.push_back({ticket, std::move(job), std::move(done)});
    // Under the lock, so that two callers can't both start a thread.
    if (!_state->thread.joinable()) _state->thread = std::thread([this] { _state->run(); });
    lock.unlock();   // else the worker would wake only to wait for it
    _state->news.notify_one();
    return true;
}

void Worker::drop() {
    std::deque<State::Job> dropped;
    {
        const std::lock_guard lock(_state->mutex);
        dropped.swap(_state->jobs);
    }
    // The empty answer settles the ticket, or beginFrame() would wait for it forever.
    for (const State::Job& job : dropped) handover::finish(job.ticket, {});
}

void Worker::finish() {
    {
        const std::lock_guard lock(_state->mutex);
        _state->isEnding = true;
        _state->news.notify_all();
    }
    if (_state->thread.joinable()) _state->thread.join();
    _state->thread = {};
    _state->isEnding = false;
}

}   // namespace engine
