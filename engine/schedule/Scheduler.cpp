/*
 * Calls functions once a frame or after a countdown, for targets known by their address. Requests
 * are stamped with the frame number and wait in `newUpdates` or `joining` until it has changed, so
 * `beginFrame` has to come before the frame's `runUpdates` and `runTimers`. Countdowns lie in
 * `slots`, apart from the `Timer` objects; a timer that rests has `kNever` there and its remaining
 * time in `left`. Called functions may add, cancel or pause timers, so what is removed is marked
 * `gone` and goes back to its pool once nothing uses it.
 */
#include "engine/schedule/Scheduler.h"

#include "engine/app/Services.h"
#include "engine/base/Log.h"
#include "engine/nodes/Node.h"
#include "engine/time/Clock.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <memory_resource>
#include <string>
#include <unordered_map>
#include <vector>

namespace engine {

namespace {

constexpr int kMostRuns = 10;   // of one timer in one frame
// Infinity stays infinity when a frame's seconds are taken off, so resting timers need no test of
// their own in `runTimers`.
constexpr double kNever = std::numeric_limits<double>::infinity();

struct Timer;
struct Update;

// Whoever has timers or an update at the moment.
struct Owner {
    // An owner stays in the `owners` map while it has a timer or an update. Map entries don't
    // move, so both can point to it.
    const void* address = nullptr;
    Timer* timers = nullptr;
    Update* update = nullptr;
    bool offStage = false, paused = false;
    bool rests() const { return offStage || paused; }
};

struct Timer {
    Owner* owner = nullptr;
    Timer* next = nullptr;   // of the same owner
    std::string key;
    Scheduler::Function function;
    double interval = 0;
    double period = 0;   // what the countdown began with
    double left = 0;     // of the countdown, while it stands still
    unsigned runs = 0;   // still to come; 0 = without end
    size_t slot = 0;
    uint32_t frame = 0;   // of the request
    bool paused = false;
    bool started = false;     // has taken part in a frame
    bool joining = false;     // is in the list of those that wait for their first frame
    bool firstWait = false;   // counts the delay, not an interval
    // `running` holds while the function is being called, and keeps `remove` from recycling the
    // timer under it.
    bool hasRun = false, running = false, gone = false;

    bool rests() const { return paused || owner->rests(); }
};

struct Update {
    Owner* owner = nullptr;
    int priority = 0;
    Scheduler::Function function;
    uint32_t frame = 0;
    bool gone = false;
};

double atLeastZero(float seconds) {
    return seconds > 0 ? seconds : 0;   // also for what is no number
}

// Objects that are used again, so that a steady game asks for no memory.
template <class T> class Pool {
public:
    // A deque doesn't move its elements when it grows at the end, so the pointers hold. A used
    // object comes with its old fields, which the taker has to set.
    T* take() {
        if (_free.empty()) return &_all.emplace_back();
        T* object = _free.back();
        _free.pop_back();
        return object;
    }
    // The function's captures may end objects that come back here: it goes last.
    void give(T* object) {
        const Scheduler::Function last = std::exchange(object->function, nullptr);
        _free.push_back(object);
    }

private:
    std::deque<T> _all;
    std::vector<T*> _free;
};

void endTimersOf(Ref* object) {
    scheduler().cancelAll(object);
}

}   // namespace

struct Scheduler::State {
    // The countdowns lie close together, oldest first; a frame looks at nothing else. What stands still has `kNever`.
    struct Slot {
        double left;
        Timer* timer;   // null: gone
    };

    // Declared ahead of `owners`, which takes its memory from here and so has to be destroyed
    // first.
    std::pmr::unsynchronized_pool_resource memory;
    std::pmr::unordered_map<const void*, Owner> owners{&memory};
    Pool<Timer> timerPool;
    Pool<Update> updatePool;
    std::vector<Slot> slots;
    std::vector<Timer*> joining;
    std::vector<Update*> updates;      // by priority, then by age
    std::vector<Update*> newUpdates;   // wait for the next frame
    size_t emptySlots = 0;
    int count = 0;
    uint32_t frame = 0;
    float timeScale = 1;
    bool updatesGone = false;

    Owner* find(const Target& target) {
        const auto found = owners.find(target.address);
        return found == owners.end() ? nullptr : &found->second;
    }

    Owner& owner(const Target& target) {
        const auto [place, isNew] = owners.try_emplace(target.address);
        Owner& owner = place->second;
        if (!isNew) return owner;
        owner.address = target.address;
        if (!target.ref) return owner;
        target.ref->markBound();
        if (auto* node = dynamic_cast<Node*>(target.ref)) {
            node->_hasTimers = true;
            // A node on its way out counts as off stage already, so a timer set meanwhile doesn't
            // start.
            owner.offStage = !node->isOnStage() || node->_passage == Node::Passage::exiting;
        }
        return owner;
    }

    void dropIfIdle(Owner* owner) {
        // A pause is forgotten with its owner: the target's next timer finds a new one, not
        // paused. `owner` may point nowhere after this.
        if (!owner->timers && !owner->update) owners.erase(owner->address);
    }

    Timer* find(const Target& target, std::string_view key) {
        Owner* owner = find(target);
        Timer* timer = owner ? owner->timers : nullptr;
        while (timer && timer->key != key) timer = timer->next;
        return timer;
    }

    // The slot begins at `kNever` and `wake` queues the timer unless it rests, so it can't come
    // due in the frame that asked. The caller sets `interval`, `runs` and `firstWait`.
    Timer* add(const Target& target, std::string_view key, Function f, double wait, bool paused) {
        Owner& its = owner(target);
        Timer* timer = timerPool.take();
        timer->owner = &its;
        timer->next = std::exchange(its.timers, timer);
        timer->key.assign(key);
        timer->function = std::move(f);
        timer->left = timer->period = wait;
        timer->frame = frame;
        timer->paused = paused;
        timer->started = timer->hasRun = timer->gone = false;
        timer->slot = slots.size();
        slots.push_back({kNever, timer});
        ++count;
        wake(timer);
        return timer;
    }

    // The slot is emptied, not erased, so that indices hold while `runTimers` walks the list. A
    // timer that is running or joining is given back later, by `runDue` or `join`.
    void remove(Timer* timer) {
        Owner* owner = timer->owner;
        Timer** link = &owner->timers;
        while (*link != timer) link = &(*link)->next;
        *link = timer->next;
        slots[timer->slot] = {kNever, nullptr};
        ++emptySlots;
        --count;
        timer->gone = true;
        dropIfIdle(owner);
        if (!timer->running && !timer->joining) timerPool.give(timer);
    }

    // The function may be the one now running, so it is kept until `runUpdates` sweeps. The owner
    // is null from here on, so `gone` has to be tested before it.
    void remove(Update* update) {
        update->owner->update = nullptr;
        dropIfIdle(update->owner);
        update->owner = nullptr;
        update->gone = updatesGone = true;
        --count;
    }

    void wake(Timer* timer) {
        if (timer->rests()) return;
        // A started timer picks up what `still` saved, unless it is counting already; one that
        // hasn't started queues for `join`.
        if (timer->started) {
            if (slots[timer->slot].left == kNever) slots[timer->slot].left = timer->left;
        } else if (!timer->joining) {
            timer->joining = true;
            joining.push_back(timer);
        }
    }

    void still(Timer* timer) {
        double& left = slots[timer->slot].left;
        if (left != kNever) timer->left = std::exchange(left, kNever);
    }

    // Timers whose first frame this is begin to count now, and count none of it.
    void join(double seconds) {
        size_t kept = 0;
        for (size_t i = 0; i < joining.size(); ++i) {
            Timer* timer = joining[i];
            // `gone` is tested first, as the owner of a removed timer may no longer exist.
            if (!timer->gone && !timer->rests() && timer->frame == frame) {
                joining[kept++] = timer;
                continue;
            }
            timer->joining = false;
            if (timer->gone) {
                timerPool.give(timer);
            } else if (!timer->rests()) {
                timer->started = true;
                // `runTimers` takes the frame's seconds off every slot right after, and this makes
                // up for it: 0.5 left in a frame of 0.1 becomes 0.6, then 0.5 again.
                slots[timer->slot].left = timer->left + seconds;
            }
        }
        joining.resize(kept);
    }

    void runDue(size_t index, float seconds) {
        Timer* timer = slots[index].timer;
        for (int run = 0; run < kMostRuns; ++run) {
            // With delay 2 and interval 0.5 the function is told 2, then 0.5 each time. With
            // interval 0, runs after the first are told the frame's seconds.
            const float passed = timer->hasRun && timer->interval == 0 ? seconds : timer->period;
            if (timer->runs == 1) {
                // Removed before the call, so that the function can set the same key again. The
                // timer may be reused from then on, so just the locals are touched.
                const Function last = std::exchange(timer->function, nullptr);
                remove(timer);
                last(passed);
                return;
            }
            if (timer->runs) --timer->runs;
            timer->firstWait = false;
            timer->hasRun = true;
            timer->period = timer->interval;
            // The overshoot carries over: with interval 1 and -1.5 left, two runs bring it to -0.5
            // and 0.5, and the loop ends once it is above `kSlack`. The slot is found by index
            // each time, since the function may add timers and move the list.
            slots[index].left = timer->interval > 0 ? slots[index].left + timer->interval : 0;

            timer->running = true;
            timer->function(passed);
            timer->running = false;
            if (timer->gone) {
                timerPool.give(timer);
                return;
            }
            if (timer->interval == 0 || slots[index].left > kSlack) return;
        }
        double& left = slots[index].left;
        // Reached when `kMostRuns` runs weren't enough. `fmod` keeps the sign, so -3.25 left with
        // interval 1 gives 1 - 0.25 = 0.75, and the beat stays.
        left = timer->interval + std::fmod(left, timer->interval);   // the rest is dropped
    }

    void closeGaps() {
        // Waits for at least 64 gaps that make up a quarter of the list: 100 slots need 64, 400
        // need 100.
        if (emptySlots < 64 || emptySlots < slots.size() / 4) return;
        size_t kept = 0;
        for (const Slot& slot : slots) {
            if (!slot.timer) continue;
            slot.timer->slot = kept;
            slots[kept++] = slot;
        }
        slots.resize(kept);
        emptySlots = 0;
    }
};

Scheduler::Scheduler() : _state(std::make_unique<State>()) {
    setBoundEnd(&endTimersOf);
}

Scheduler::~Scheduler() = default;

// True when a new timer was made. A repeating timer with this key keeps its function and takes
// just the new interval; a pending or requested single run changes nothing.
bool Scheduler::every(Target target, std::string_view key, float interval, Function f, TimerOptions options) {
    if (!target.address || !f) {
        log("No timer \"%.*s\": it has no %s", int(key.size()), key.data(), f ? "target" : "function");
        return false;
    }
    const double every = atLeastZero(interval), delay = atLeastZero(options.delay);
    if (Timer* pending = _state->find(target, key)) {
        if (pending->runs == 1 || options.runs == 1) return false;
        if (!pending->firstWait) {
            // The time that has passed stays.
            double& counting = _state->slots[pending->slot].left;
            double& left = counting == kNever ? pending->left : counting;
            // With interval 5 and 2 left, 3 have passed: a new interval of 4 leaves 1, while 2
            // would leave -1, which becomes 0.
            left = std::max(0.0, left + every - pending->interval);
            pending->period = every;
        }
        pending->interval = every;
        return false;
    }
    Timer* timer = _state->add(target, key, std::move(f), delay > 0 ? delay : every, options.paused);
    timer->interval = every;
    timer->runs = options.runs;
    timer->firstWait = delay > 0;
    return true;
}

bool Scheduler::once(Target target, std::string_view key, float delay, Function f, bool paused) {
    // The delay goes in as the interval, which is what the first wait lasts when no delay option
    // is given.
    return every(target, key, delay, std::move(f), {.runs = 1, .paused = paused});
}

void Scheduler::cancel(Target target, std::string_view key) {
    if (Timer* timer = _state->find(target, key)) _state->remove(timer);
}

bool Scheduler::isSet(Target target, std::string_view key) const {
    return _state->find(target, key) != nullptr;
}

void Scheduler::addUpdate(Target target, int priority, Function f) {
    if (!target.address) return;
    Owner& owner = _state->owner(target);
    // A target has one update; a second request is dropped, whatever its priority.
    if (owner.update) return;
    Update* update = _state->updatePool.take();
    update->owner = &owner;
    update->priority = priority;
    update->function = std::move(f);
    update->frame = _state->frame;
    update->gone = false;
    owner.update = update;
    ++_state->count;
    _state->newUpdates.push_back(update);
}

void Scheduler::stopUpdates(Target target) {
    Owner* owner = _state->find(target);
    if (owner && owner->update) _state->remove(owner->update);
}

void Scheduler::cancelAll(Target target) {
    stopUpdates(target);
    // Looked up each time: what a function held may end with it and come back here.
    for (Owner* owner = _state->find(target); owner && owner->timers; owner = _state->find(target))
        _state->remove(owner->timers);
}

void Scheduler::pause(Target target) {
    Owner* owner = _state->find(target);
    // Without timers or an update there is nowhere to keep a pause, so none is remembered.
    if (!owner) return;
    owner->paused = true;
    for (Timer* timer = owner->timers; timer; timer = timer->next) _state->still(timer);
}

void Scheduler::resume(Target target) {
    Owner* owner = _state->find(target);
    if (!owner) return;
    owner->paused = false;
    for (Timer* timer = owner->timers; timer; timer = timer->next) {
        timer->paused = false;
        _state->wake(timer);
    }
}

bool Scheduler::isPaused(Target target) const {
    const Owner* owner = _state->find(target);
    // The pointer turns into the answer: false for an unknown target, true for a paused one.
    if (!owner || owner->paused) return owner;
    if (owner->update) return false;
    for (const Timer* timer = owner->timers; timer; timer = timer->next)
        if (!timer->paused) return false;
    return true;
}

void Scheduler::nodeEntered(Node* node) {
    if (Owner* owner = _state->find(node)) {
        owner->offStage = false;
        // Ends a pause as well, and starts timers that were set as paused.
        resume(node);
    }
}

void Scheduler::nodeLeft(Node* node) {
    Owner* owner = _state->find(node);
    if (!owner) return;
    owner->offStage = true;
    for (Timer* timer = owner->timers; timer; timer = timer->next) _state->still(timer);
}

void Scheduler::setTimeScale(float scale) {
    _state->timeScale = std::max(scale, 0.0f);
}

float Scheduler::getTimeScale() const {
    return _state->timeScale;
}

void Scheduler::beginFrame() {
    ++_state->frame;
}

uint32_t Scheduler::getFrame() const {
    return _state->frame;
}

void Scheduler::runUpdates(float seconds) {
    auto& updates = _state->updates;
    auto& waiting = _state->newUpdates;
    size_t kept = 0;
    for (size_t i = 0; i < waiting.size(); ++i) {
        Update* update = waiting[i];
        if (update->gone) {
            _state->updatePool.give(update);
            continue;
        }
        if (update->frame == _state->frame) {
            waiting[kept++] = update;
            continue;
        }
        const auto isLower = [](int priority, const Update* other) { return priority < other->priority; };
        // Goes behind those of equal priority: a new 0 among 0, 0, 5 becomes the third.
        updates.insert(std::upper_bound(updates.begin(), updates.end(), update->priority, isLower), update);
    }
    waiting.resize(kept);

    // Called functions add to `newUpdates` and mark as `gone`, so this list keeps its shape while
    // it is walked.
    for (size_t i = 0; i < updates.size(); ++i) {
        Update* update = updates[i];
        if (!update->gone && !update->owner->rests()) update->function(seconds);
    }

    // The flag is cleared before the sweep, so that an update removed by what ends inside `give`
    // sets it again for the next frame.
    if (!std::exchange(_state->updatesGone, false)) return;
    kept = 0;
    for (Update* update : updates) {
        if (update->gone)
            _state->updatePool.give(update);
        else
            updates[kept++] = update;
    }
    updates.resize(kept);
}

void Scheduler::runTimers(float seconds) {
    _state->join(seconds);
    auto& slots = _state->slots;
    const size_t count = slots.size();   // newer ones wait for the next frame
    for (size_t i = 0; i < count; ++i) {
        slots[i].left -= seconds;
        if (slots[i].left <= kSlack) _state->runDue(i, seconds);
    }
    // Slots change places here, so it has to wait until the loop's indices are done with.
    _state->closeGaps();
}

int Scheduler::countTimers() const {
    // Updates are counted along with timers.
    return _state->count;
}

Scheduler& scheduler() {
    if (services() && services()->scheduler) return *services()->scheduler;
    // Not deleted, so objects that end as the program exits still find it.
    static auto* idle = new Scheduler;   // for what is made or ends while no engine runs
    return *idle;
}

}   // namespace engine
