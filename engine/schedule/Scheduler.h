#pragma once

#include "engine/base/Ref.h"

#include <functional>
#include <limits>
#include <memory>
#include <string_view>
#include <type_traits>

namespace engine {

class Node;

// Whom a timer belongs to: any pointer, never retained. A Ref is known by its Ref address, whatever base the caller
// holds; other objects cancel their timers in their destructor.
struct Target {
    const void* address = nullptr;
    Ref* ref = nullptr;   // null for objects that are no Ref

    template <class T> Target(T* object) {
        if constexpr (std::is_base_of_v<Ref, T>) {
            ref = const_cast<std::remove_const_t<T>*>(object);
        } else if constexpr (std::is_polymorphic_v<T>) {
            ref = dynamic_cast<Ref*>(const_cast<std::remove_const_t<T>*>(object));
        }
        address = ref ? static_cast<const void*>(ref) : object;
    }
};

struct TimerOptions {
    float delay = 0;     // until the first run; 0 = one interval
    unsigned runs = 0;   // 0 = without end
    bool paused = false;
};

// Runs functions later, and again.
//
// - The first frame in which a timer takes part is its time 0: nothing runs in the frame that asks for it.
// - There is one pending timer for each target and key. A second request while one is pending adds nothing and
//   restarts nothing; only a repeating timer takes over the interval of a repeating request. Who wants a restart
//   cancels first.
// - A one-shot is gone before its function runs: inside it, the same key can be armed again.
// - A repeating timer keeps the remainder and runs once for every full interval that has passed, at most ten times a
//   frame.
// - The timers of a node run only while it is on stage. Off stage they stand still and keep their elapsed time; they
//   survive `detach` and end with `leave` or the node.
class Scheduler {
public:
    using Function = std::function<void(float seconds)>;   // seconds since its last run

    // Updates of this priority come before all others.
    static constexpr int kFirstPriority = std::numeric_limits<int>::min() + 1;

    Scheduler();
    ~Scheduler();

    // Both answer whether they added a timer. Interval 0 = every frame.
    bool every(Target target, std::string_view key, float interval, Function f, TimerOptions options = {});
    bool once(Target target, std::string_view key, float delay, Function f, bool paused = false);
    void cancel(Target target, std::string_view key);
    bool isSet(Target target, std::string_view key) const;

    // Calls the target's `update(seconds)` in every frame, lowest priority first. A second request changes nothing,
    // and one `stopUpdates` ends it.
    template <class T> void updateEachFrame(T* target, int priority = 0) {
        addUpdate(target, priority, [target](float seconds) { target->update(seconds); });
    }
    void stopUpdates(Target target);

    // Timers and updates of the target.
    void cancelAll(Target target);
    void pause(Target target);
    void resume(Target target);
    bool isPaused(Target target) const;   // false for a target without timers

    // For all updates, timers, actions and skeletons, from the next frame on.
    void setTimeScale(float scale);
    float getTimeScale() const;

    // For the Runner: a frame begins, then come its updates, then its timers. `seconds` is scaled already.
    void beginFrame();
    uint32_t getFrame() const;   // what is asked for in this frame starts in the next one
    void runUpdates(float seconds);
    void runTimers(float seconds);
    int countTimers() const;   // updates too

    // For nodes.
    void nodeEntered(Node* node);
    void nodeLeft(Node* node);

private:
    void addUpdate(Target target, int priority, Function f);

    struct State;
    std::unique_ptr<State> _state;
};

Scheduler& scheduler();

}   // namespace engine
