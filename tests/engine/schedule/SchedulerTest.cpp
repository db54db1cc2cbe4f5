/*
 * Drives the scheduler by hand, in steps of 0.1 seconds without graphics, and compares the frames
 * in which timers ran. `steps` counts the frame up before it runs it, and the functions from
 * `note` write that number down when they are called. The first frame after a request counts as
 * time 0, so a timer of 0.3 seconds is due in frame 4. Timers belong to a target and a key; for
 * most tests the target is just the address of an int.
 */
#include "engine/schedule/Scheduler.h"
#include "engine/app/Runner.h"
#include "engine/nodes/Scene.h"

#include "engine/app/Stage.h"

#include <gmock/gmock.h>

using namespace engine;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

namespace {

// Runs in tenths of a second and writes down in which frame a timer ran. Frame 1 is the first after the request.
class SchedulerTest : public ::testing::Test {
protected:
    Scheduler::Function note() {
        return [this](float) { frames.push_back(frame); };
    }
    void steps(int count) {
        for (int i = 0; i < count; ++i) {
            ++frame;
            runner.step(0.1f);
        }
    }

    Runner runner{{.graphics = false}};
    std::vector<int> frames;
    int frame = 0;
    int target = 0;
};

TEST_F(SchedulerTest, runsEachKindOfRequestWhenItIsDue) {
    struct Case {
        const char* what;
        float interval;
        TimerOptions options;
        std::vector<int> runs;   // within 8 frames
    };
    // The time in frame n is (n - 1) * 0.1. An interval of 0.15 is due at 0.15, 0.3, 0.45 and 0.6,
    // hence frames 3, 4, 6 and 7. An interval of 0.05 is due twice in each frame from the second
    // on. A delay replaces the first interval and isn't added to it.
    for (const auto& c : {
             Case{"every frame", 0, {}, {1, 2, 3, 4, 5, 6, 7, 8}},
             Case{"the next frame", 0, {.runs = 1}, {1}},
             Case{"once, by its interval", 0.3f, {.runs = 1}, {4}},
             Case{"once, by its delay", 0, {.delay = 0.2f, .runs = 1}, {3}},
             Case{"delay and interval, both once", 0.2f, {.delay = 0.2f, .runs = 1}, {3}},
             Case{"again and again", 0.2f, {}, {3, 5, 7}},
             Case{"delay first", 0.2f, {.delay = 0.1f}, {2, 4, 6, 8}},
             Case{"three times after a delay", 0.1f, {.delay = 0.3f, .runs = 3}, {4, 5, 6}},
             Case{"keeps the remainder", 0.15f, {}, {3, 4, 6, 7}},
             Case{"catches up", 0.05f, {.runs = 6}, {2, 2, 3, 3, 4, 4}},
             Case{"paused", 0, {.paused = true}, {}},
         }) {
        SCOPED_TRACE(c.what);
        frames.clear();
        frame = 0;
        EXPECT_TRUE(scheduler().every(&target, "key", c.interval, note(), c.options));
        steps(8);
        EXPECT_EQ(frames, c.runs);
        // The cases share a target and a key, so a timer left over would make the next request
        // return false.
        scheduler().cancelAll(&target);
    }
}

TEST_F(SchedulerTest, dropsWhatAHitchPilesUp) {
    int runs = 0;
    scheduler().every(&target, "key", 0.01f, [&](float) { ++runs; });
    // Uses up the frame that counts as time 0, so that the next step is the first to bring time.
    runner.step(0);
    runner.step(3);
    // Three seconds would hold 300 runs. Only 10 take place, and the rest isn't made up for later:
    // the next 0.01 seconds bring just one more.
    EXPECT_EQ(runs, 10);
    runner.step(0.01f);
    EXPECT_EQ(runs, 11);
}

TEST_F(SchedulerTest, keepsOnePendingTimerForEachKey) {
    std::vector<std::string> ran;
    const auto say = [&ran](const char* what) { return [&ran, what](float) { ran.push_back(what); }; };
    EXPECT_TRUE(scheduler().once(&target, "key", 0.2f, say("first")));
    steps(2);
    EXPECT_FALSE(scheduler().once(&target, "key", 0.5f, say("second")));   // neither replaces nor restarts
    steps(1);
    EXPECT_THAT(ran, ElementsAre("first"));

    // Only a repeating one takes over the interval, and what has passed of it stays.
    frames.clear();
    frame = 0;
    scheduler().every(&target, "key", 0.5f, note());
    steps(3);
    // By now 0.2 seconds have passed. With the new interval of 0.3 the timer is due in frame 4 and
    // again in 7; with the old one it would have been frame 6. The function stays the first one,
    // so "third" is never said.
    EXPECT_FALSE(scheduler().every(&target, "key", 0.3f, say("third")));
    steps(4);
    EXPECT_THAT(frames, ElementsAre(4, 7));
    EXPECT_THAT(ran, ElementsAre("first"));
}

TEST_F(SchedulerTest, forgetsAOneShotBeforeItsFunctionRuns) {
    scheduler().once(&target, "key", 0, [this](float) {
        EXPECT_FALSE(scheduler().isSet(&target, "key"));
        // The key is free again by now, so the request succeeds, but the new timer waits for the
        // next frame instead of running in the same one.
        EXPECT_TRUE(scheduler().once(&target, "key", 0, note()));
    });
    steps(3);
    EXPECT_THAT(frames, ElementsAre(2));
}

TEST_F(SchedulerTest, callbacksMayEndTheirOwnAndOtherTimers) {
    auto held = std::make_shared<int>(7);
    scheduler().every(&target, "own", 0, [this, held](float) {
        // Ends the running timer and also "other", which would have been next in this frame, so
        // frame 1 is noted only once.
        scheduler().cancelAll(&target);
        EXPECT_EQ(*held, 7);   // what it holds outlives the cancelling
        note()(0);
    });
    scheduler().every(&target, "other", 0, note());
    steps(3);
    EXPECT_THAT(frames, ElementsAre(1));
    // The scheduler has let go of the function, and with it of the copy of `held`, once the call
    // was over.
    EXPECT_EQ(held.use_count(), 1);
    EXPECT_EQ(scheduler().countTimers(), 0);
}

TEST_F(SchedulerTest, ordersUpdatesByPriorityThenAge) {
    struct Part {
        std::string* log;
        char name;
        void update(float) { *log += name; }
    };
    std::string log;
    Part a{&log, 'a'}, b{&log, 'b'}, c{&log, 'c'}, d{&log, 'd'};
    scheduler().updateEachFrame(&a, 1);
    scheduler().updateEachFrame(&b);
    scheduler().updateEachFrame(&c);
    // If the new priority counted, c would run before b in the log.
    scheduler().updateEachFrame(&c, -5);   // changes nothing
    scheduler().updateEachFrame(&d, Scheduler::kFirstPriority);
    scheduler().every(&target, "key", 0, [&](float) { log += '.'; });
    steps(1);
    scheduler().stopUpdates(&b);
    steps(1);
    // d has the first priority, b and c share the default and run by age, a comes after them, and
    // the timer follows the updates. The second frame lacks b.
    EXPECT_EQ(log, "dbca.dca.");
    for (Part* part : {&a, &c, &d}) scheduler().stopUpdates(part);
}

TEST_F(SchedulerTest, nodesCountTimeOnlyOnStage) {
    stage().run(Scene::create());
    const RefPtr<Node> node = Node::create();
    node->once("key", 0.3f, note());
    node->every("paused", 0, note(), {.paused = true});   // until it enters the stage
    steps(5);
    EXPECT_THAT(frames, IsEmpty());

    stage().scene()->add(node);
    // Entering the stage has woken this timer. It is cancelled before a frame passes, or it would
    // write down frames as well.
    node->cancel("paused");
    steps(2);   // time 0 and 0.1
    node->detach();
    steps(5);
    EXPECT_TRUE(node->isSet("key"));
    stage().scene()->add(node);
    steps(2);
    // The node's time stands at 0.1 when it is detached in frame 7. Frame 13 brings it to 0.2 and
    // frame 14 to 0.3, so the return to the stage neither restarts the timer nor costs another
    // frame at time 0.
    EXPECT_THAT(frames, ElementsAre(14));

    node->once("key", 0, note());
    // Unlike `detach` above, which kept the timer, `leave` ends it.
    node->leave();
    EXPECT_FALSE(node->isSet("key"));
}

TEST_F(SchedulerTest, timersOfALeavingNodeSleepAtOnce) {
    class Leaver : public Node {
    public:
        std::function<void()> leaving;
        void onExit() override {
            leaving();
            Node::onExit();
        }
    };
    stage().run(Scene::create());
    const auto parent = RefPtr<Leaver>::adopt(new Leaver);
    const auto child = RefPtr<Leaver>::adopt(new Leaver);
    parent->add(child);
    stage().scene()->add(parent);
    // Needed although it does nothing, because calling an empty `std::function` throws.
    parent->leaving = [] {};
    // Asks for a timer on the parent while the parent is on its way off the stage. Such a late
    // timer must sleep too and not run in the next frame.
    child->leaving = [&] { parent->once("key", 0, note()); };
    parent->detach();
    steps(3);
    EXPECT_THAT(frames, IsEmpty());
}

TEST_F(SchedulerTest, timersEndWithTheirObject) {
    Ref* object = new Ref;
    scheduler().every(object, "key", 0, note());
    // Drops the only reference. The timer doesn't keep its object alive and is expected to vanish
    // with it.
    object->release();
    steps(2);
    EXPECT_THAT(frames, IsEmpty());
    EXPECT_EQ(scheduler().countTimers(), 0);
}

TEST_F(SchedulerTest, scalesTimeFromTheNextFrameOn) {
    float passed = 0;
    scheduler().every(&target, "key", 0, [&](float seconds) {
        passed += seconds;
        // Set anew in every frame, the scale stays 0.5. If it multiplied, the third frame would
        // bring only 0.025.
        scheduler().setTimeScale(0.5f);
    });
    steps(3);
    EXPECT_FLOAT_EQ(passed, 0.1f);   // 0, then twice 0.05
}

}   // namespace
