#pragma once

#include <cstdint>
#include <functional>
#include <memory>

namespace engine {

// Runs `f` on the engine thread in a later frame, first in, first out. Any thread.
// Without a running engine the function is dropped.
void runOnEngineThread(std::function<void()> f);

// One worker for each queue, strict order in it.
enum class Queue { files, packing, other };

// Work that must not hold a frame up. Any thread may add jobs; without a running engine they are dropped.
class TaskPool {
public:
    TaskPool();
    ~TaskPool();

    // `job` runs on the queue's worker, then `done` on the engine thread.
    void add(Queue queue, std::function<void()> job, std::function<void()> done = {});

    // By the Runner, after `handover::close`: lets running jobs finish, drops the rest and their completions.
    void end();

private:
    struct State;
    std::unique_ptr<State> _state;
};

TaskPool& tasks();   // always there

// The road on which everything comes back to the engine thread: one queue, in order of posting. What is posted
// while it runs waits for the next frame.
//
// With a virtual clock, work that `begin` announced is waited for in the next frame, so that runs repeat: its
// completion comes in the order of the announcements.
namespace handover {
using Ticket = uint64_t;
Ticket begin();                                        // any thread; a piece of work that will answer
void finish(Ticket ticket, std::function<void()> f);   // its answer; an empty function is allowed

void open();                // by the Runner, at its start; the calling thread is the engine thread
void close();               // at its end: drops what waits and refuses what comes
void beginFrame();          // first of all in a frame: what is posted from here on waits for the next one
void run();                 // once a frame: calls what was posted before `beginFrame`
void setWaiting(bool on);   // virtual clock: `beginFrame` waits for announced work
void waitForWork();         // that wait by itself, for who times frames
}   // namespace handover

}   // namespace engine
