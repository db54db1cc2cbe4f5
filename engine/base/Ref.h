#pragma once

#include <atomic>
#include <cstdint>
#include <new>
#include <utility>

namespace engine {

class Ref;

namespace detail {
// What weak handles look at: one for each object that has any, made at the first one.
struct WeakCell {
    std::atomic<int> handles{1};
    Ref* object = nullptr;
};
}   // namespace detail

// The base of everything that is shared: an object that counts its owners and ends with the last.
//
// An object is born with one reference. `create()` functions hand that one to the frame's release list, so who wants
// to keep the object takes a reference of his own, best through a RefPtr.
// A last release on a foreign thread hands that reference to the engine thread, which destroys the object there.
// Destroying a Ref cancels every timer, action and listener that is bound to it.
class Ref {
public:
    Ref();
    Ref(const Ref&) = delete;
    Ref& operator=(const Ref&) = delete;
    virtual ~Ref();

    void retain() { _references.fetch_add(1, std::memory_order_relaxed); }
    void release();

    // Gives one reference up at the end of the frame; on a foreign thread, at the end of its job.
    void autorelease();

    int getReferenceCount() const { return _references.load(std::memory_order_relaxed); }

    // Rises with every object made: an order that repeats from run to run, which addresses don't.
    uint32_t getSerial() const { return _serial; }

    // Set by whoever files a timer, an action or a listener for this object, so that others end cheaply.
    void markBound() { _bound = true; }

    // For WeakPtr.
    detail::WeakCell* weakCell();

private:
    void destroy();

    std::atomic<int> _references{1};
    uint32_t _serial;
    bool _bound = false;
    detail::WeakCell* _weak = nullptr;
};

// The two steps of every `create()`: make, then `init(arguments…)`. Null when either fails.
template <class T, class... Arguments> T* createRef(Arguments&&... arguments) {
    T* object = new (std::nothrow) T;
    if (!object) return nullptr;
    if (!object->init(std::forward<Arguments>(arguments)...)) {
        object->release();
        return nullptr;
    }
    object->autorelease();
    return object;
}

// What waits to be let go: each thread has a list of its own. The Runner empties that of the engine thread after
// drawing, and once more when it has ended everything; workers empty theirs after each job, tests without a Runner by
// hand. What is added meanwhile goes too.
namespace releaseList {
void drain();
void claim();   // the calling thread is the engine thread from now on; `handover::open` does it
}   // namespace releaseList

// Called for each dying object that was marked as bound, by whoever files timers, actions and listeners.
using BoundEnd = void (*)(Ref* object);
void setBoundEnd(BoundEnd f);   // null: nobody

}   // namespace engine
