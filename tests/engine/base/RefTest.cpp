/*
 * Tests who keeps an object alive and when it ends: counted references with their release list,
 * weak handles, maps of references, guarded callbacks and singletons. Thing counts its living
 * instances and can run a callback from its destructor, which lets the tests see the moment and
 * the thread of an end. Tests that use the counter set it to 0 first, as they share it.
 */
#include "engine/base/Containers.h"
#include "engine/base/Life.h"
#include "engine/base/Single.h"
#include "engine/threads/Tasks.h"

#include <gtest/gtest.h>

#include <thread>

using namespace engine;

namespace {

int alive = 0;

class Thing : public Ref {
public:
    Thing() { ++alive; }
    ~Thing() override {
        --alive;
        if (atEnd) atEnd(this);
    }
    bool init(bool fine = true) { return fine; }

    std::function<void(Thing*)> atEnd;
};

}   // namespace

TEST(Ref, livesUntilTheFrameEndsUnlessSomeoneKeepsIt) {
    alive = 0;
    RefPtr<Thing> kept = createRef<Thing>();
    createRef<Thing>();
    // When init returns false the new object is ended at once and null is returned, so it is
    // missing from the count of 2 below.
    EXPECT_EQ(createRef<Thing>(false), nullptr);
    EXPECT_EQ(alive, 2);
    // One reference is held by kept, the other by the release list until it is drained.
    EXPECT_EQ(kept->getReferenceCount(), 2);
    releaseList::drain();
    EXPECT_EQ(alive, 1);
    EXPECT_EQ(kept->getReferenceCount(), 1);
}

TEST(Ref, isGoneForWeakHandlesBeforeItsDestructorRuns) {
    alive = 0;
    auto* thing = new Thing;
    WeakPtr<Thing> weak = thing;
    bool wasNull = false;
    thing->atEnd = [&](Thing* self) {
        wasNull = weak.get() == nullptr;
        RefPtr<Thing>(self).get();   // a careless helper must not end it twice
        // Putting itself on the release list while ending must have no effect, or the drain below
        // would touch freed memory.
        self->autorelease();
    };
    EXPECT_EQ(weak.get(), thing);
    thing->release();
    EXPECT_TRUE(wasNull);
    EXPECT_EQ(alive, 0);
    releaseList::drain();
}

TEST(Ref, endsOnTheEngineThread) {
    handover::open();
    alive = 0;
    std::thread::id ended;
    auto* thing = new Thing;
    thing->atEnd = [&](Thing*) { ended = std::this_thread::get_id(); };
    // The last reference is dropped on another thread. The object must survive that and end in the
    // drain, on the thread that drains.
    std::thread([held = RefPtr<Thing>::adopt(thing)]() mutable { held = nullptr; }).join();
    EXPECT_EQ(alive, 1);
    releaseList::drain();
    EXPECT_EQ(alive, 0);
    EXPECT_EQ(ended, std::this_thread::get_id());
    handover::close();
}

TEST(RefMap, keepsWhatItHoldsInTheOrderOfItsKeys) {
    alive = 0;
    RefMap<Thing*, Thing> map;
    const RefPtr<Thing> first = RefPtr<Thing>::adopt(new Thing), second = RefPtr<Thing>::adopt(new Thing);
    map.set(second, RefPtr<Thing>::adopt(new Thing));
    map.set(first, first);
    map.set(first, second);   // replaces
    // Replacing has released first as a value. That it is still a key does not count, since keys
    // are plain pointers.
    EXPECT_EQ(first->getReferenceCount(), 1);
    EXPECT_EQ(map.begin()->first, first.get());
    auto copy = map;
    // Held by the local handle, by the map and by its copy.
    EXPECT_EQ(second->getReferenceCount(), 3);
    copy.clear();
    EXPECT_TRUE(map.erase(second.get()));
    // Erasing the key second ends the third Thing, which only the map held; the other two live on
    // in their handles.
    EXPECT_EQ(alive, 2);
}

TEST(Life, silencesCallbacksOfADeadOwner) {
    int calls = 0;
    std::function<int(int)> late;
    {
        const Life life;
        late = life.guard([&](int n) { return calls += n; });
        EXPECT_EQ(late(2), 2);
    }
    // After the owner's end the guarded function is skipped and the default value of its result,
    // 0, is returned.
    EXPECT_EQ(late(5), 0);
    EXPECT_EQ(calls, 2);
}

namespace {
std::string ends;
template <char Name> struct One {
    ~One() { ends += Name; }
};
}   // namespace

TEST(Single, endsNewestFirstAndComesAnew) {
    ends.clear();
    Single<One<'a'>>::get();
    auto* b = Single<One<'b'>>::get();
    EXPECT_EQ(Single<One<'b'>>::get(), b);
    Single<One<'c'>>::get();
    Single<One<'a'>>::end();
    Single<One<'a'>>::get();
    endSingles();
    // Ending a by hand gives the first letter. Made again, it is the newest, so the order of
    // creation is b, c, a, and endSingles runs it backwards: a, c, b.
    EXPECT_EQ(ends, "aacb");
    // Asking with peek does not create a new instance, as get would.
    EXPECT_EQ(Single<One<'b'>>::peek(), nullptr);
}
