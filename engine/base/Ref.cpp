#include "engine/base/Ref.h"

#include <mutex>
#include <thread>
#include <vector>

namespace engine {

namespace {

// The count of an object whose destructor runs: references that come and go meanwhile don't end it a second time.
constexpr int kEnding = 1 << 30;

std::atomic<uint32_t> nextSerial{1};
std::atomic<BoundEnd> boundEnd{nullptr};

// References that foreign threads gave up last; the engine thread lets them go.
struct Handed {
    std::mutex mutex;
    std::vector<Ref*> objects;
    std::atomic<bool> claimed{false};
    std::atomic<std::thread::id> engineThread{};
};
Handed& handed() {
    static auto* all = new Handed;   // outlives the static objects that may still release something
    return *all;
}

bool isForeignThread() {
    Handed& all = handed();
    return all.claimed && all.engineThread.load() != std::this_thread::get_id();
}

struct Waiting {
    std::vector<Ref*> objects;
    ~Waiting() { releaseList::drain(); }
};
thread_local Waiting waiting;

}   // namespace

Ref::Ref() : _serial(nextSerial.fetch_add(1, std::memory_order_relaxed)) {}

Ref::~Ref() {
    if (_weak) {
        _weak->object = nullptr;
        if (_weak->handles.fetch_sub(1) == 1) delete _weak;
    }
    if (!_bound) return;
    if (const BoundEnd end = boundEnd) end(this);
}

void Ref::release() {
    int count = _references.load(std::memory_order_relaxed);
    while (count > 1) {
        if (_references.compare_exchange_weak(count, count - 1, std::memory_order_acq_rel)) return;
    }
    // Nobody else holds a reference now, so nothing can change until this one is gone.
    if (isForeignThread()) {
        const std::lock_guard lock(handed().mutex);
        handed().objects.push_back(this);
        return;
    }
    (void)_references.load(std::memory_order_acquire);   // what others did with it is done before it ends
    destroy();
}

void Ref::destroy() {
    _references.store(kEnding, std::memory_order_relaxed);
    if (_weak) _weak->object = nullptr;
    delete this;
}

void Ref::autorelease() {
    if (getReferenceCount() < kEnding / 2) waiting.objects.push_back(this);
}

detail::WeakCell* Ref::weakCell() {
    if (!_weak) {
        _weak = new detail::WeakCell;   // its first handle is this object's own
        _weak->object = getReferenceCount() < kEnding / 2 ? this : nullptr;
    }
    return _weak;
}

namespace releaseList {

void drain() {
    std::vector<Ref*> now;
    for (;;) {
        now.clear();
        now.swap(waiting.objects);
        if (!isForeignThread()) {
            const std::lock_guard lock(handed().mutex);
            now.insert(now.end(), handed().objects.begin(), handed().objects.end());
            handed().objects.clear();
        }
        if (now.empty()) return;
        for (Ref* object : now) object->release();
    }
}

void claim() {
    handed().engineThread = std::this_thread::get_id();
    handed().claimed = true;
}

}   // namespace releaseList

void setBoundEnd(BoundEnd f) {
    boundEnd = f;
}

}   // namespace engine
