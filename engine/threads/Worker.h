#pragma once

#include <functional>
#include <memory>

namespace engine {

// A thread of its owner's own, for work in strict order; the task pool's queues are shared. It starts with the first
// job. As with the pool, frames on a virtual clock wait for what was added before them. Any thread may add.
class Worker {
public:
    Worker();
    ~Worker();   // drops what hasn't begun

    // `done` runs on the engine thread. False, and nothing happens, when no engine runs that could take the answer and
    // `always` is off.
    bool add(std::function<void()> job, std::function<void()> done = {}, bool always = true);

    void drop();     // what hasn't begun
    void finish();   // does all the rest and ends the thread. Nobody adds meanwhile; afterwards it starts anew

private:
    struct State;
    std::unique_ptr<State> _state;
};

}   // namespace engine
