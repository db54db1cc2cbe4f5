// Who is told how a sequence ends, when, and what they may do about it.

#include "engine/actions/act.h"
#include "engine/events/Events.h"
#include "game/zyream/timeline/Channels.h"
#include "game/zyream/timeline/SoundPort.h"
#include "tests/zyream/timeline/Timeline.h"

#include <functional>

using namespace engine;
using namespace zyream;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Transcript = std::vector<std::string>;

// Writes down what it is told.
struct Witness : Ref, ZYRAnimationManagerDelegate {
    // The transcript is held by reference and must outlive the witness. Witnesses that share one
    // show in which order they were told.
    Witness(Transcript& transcript, std::string name) : transcript(transcript), name(std::move(name)) {}
    void completedAnimationSequenceNamed(const std::string& sequence, int id, int tag) override {
        note("end", sequence, id, tag);
    }
    void completedAnimationAndPlayNextSequenceNamed(const std::string& sequence, int id, int tag) override {
        note("next", sequence, id, tag);
    }
    void stopAnimationSequenceNamed(const std::string& sequence, int id, int tag) override {
        note("stop", sequence, id, tag);
    }
    // The end of sequence A with id 1 and tag 0, told to the delegate, reads "delegate end A 1 0".
    void note(const char* what, const std::string& sequence, int id, int tag) {
        transcript.push_back(name + " " + what + " " + sequence + " " + std::to_string(id) + " " + std::to_string(tag));
    }

    Transcript& transcript;
    std::string name;
};

// A lasts 0.2 seconds and chains to B, which lasts 0.3 and chains to nothing. Delegate, listener
// and callback write into the same transcript, so a test can compare who was told and also in
// which order.
class ReportsTest : public TimelineTest {
protected:
    ReportsTest() {
        addSequence(1, "A", 0.2f, 2);
        addSequence(2, "B", 0.3f);
        // The fixture keeps no reference to this witness, unlike the listener below.
        manager->setDelegate(RefPtr<Witness>::adopt(new Witness(told, "delegate")));
    }

    ZYRAnimationManager::Completed callback(std::function<void()> then = {}) {
        return [this, then](Node* node, AnimationCompleteType how) {
            EXPECT_EQ(node, root);
            // Indexed by the number of the AnimationCompleteType, so the words must stay in the
            // order of its values.
            const char* words[] = {"chained", "ended", "stopped"};
            told.push_back(std::string("callback ") + words[int(how)]);
            // Runs after the note and after the check of the root, as it may start another
            // sequence, which adds notes of its own.
            if (then) then();
        };
    }

    Transcript told;
    // Declared after the transcript, as it takes a reference to it.
    RefPtr<Witness> listener = RefPtr<Witness>::adopt(new Witness(told, "listener"));
};

TEST_F(ReportsTest, comeInOrder) {
    struct Case {
        const char* what;
        std::function<void()> play;
        Transcript told;
    };
    // The cases share one manager and run in this order. The tag 7 from the third case is still in
    // the reports of the later ones, because their calls set none. Moving or removing a case can
    // change what others expect.
    const std::vector<Case> cases = {
        {"a chain: the callback and the delegate hear every end, the listener the first",
         [&] {
             // Three steps reach 0, 0.1 and 0.2, so A ends in the third and B is running right
             // after it. Five more are enough for the 0.3 seconds of B, whose end no longer goes
             // to the listener.
             manager->runAnimationsForSequenceIdTweenDuration(1, 0, callback(), listener);
             steps(3);
             EXPECT_EQ(manager->getRunningSequenceName(), "B");
             EXPECT_EQ(manager->getLastCompletedSequenceName(), "A");
             steps(5);
             EXPECT_EQ(manager->getRunningSequenceName(), "");
         },
         {"callback chained", "delegate next A 1 0", "delegate end A 1 0", "listener next A 1 0", "listener end A 1 0",
          "callback ended", "delegate end B 2 0"}},
        {"another sequence stops the first; nobody hears of it twice",
         [&] {
             // Two steps reach 0.1, the middle of A. B is then started without callback or
             // listener, so its end goes to the delegate alone.
             manager->runAnimationsForSequenceIdTweenDuration(1, 0, callback(), listener);
             steps(2);
             manager->runAnimations("B");
             steps(5);
         },
         {"callback stopped", "delegate stop A 1 0", "listener stop A 1 0", "delegate end B 2 0"}},
        {"a stop belongs to the tag before",
         [&] {
             // A runs with tag 5 when the call with tag 7 stops it. Its stop must still carry the
             // 5.
             manager->runAnimationsWithTag(1, 5);
             manager->runAnimationsWithTag(2, 7);
             steps(5);
         },
         {"delegate stop A 1 5", "delegate end B 2 7"}},
        {"stopped by hand, and nothing to stop after that",
         [&] {
             // The second stop finds nothing running and must stay silent. The six steps would be
             // enough for B to end, so they show that its end isn't told after the stop.
             manager->runAnimationsWithListen(2, listener);
             manager->stopAllNodeAction();
             manager->stopAllNodeAction();
             steps(6);
         },
         {"delegate stop B 2 7", "listener stop B 2 7"}},
        {"showing a first picture stops, too",
         [&] {
             // Asking for the first picture of A stops the running B, with the same reports as a
             // stop by hand.
             manager->runAnimationsWithListen(2, listener);
             manager->refreshStatusOnFirstFream(1, 0);
             steps(6);
         },
         {"delegate stop B 2 7", "listener stop B 2 7"}},
        {"a glide makes it longer",
         [&] {
             // The glide of 0.2 seconds comes before the 0.3 of B, 0.5 together. Five steps only
             // reach 0.4, so nothing is told yet; the sixth brings the end.
             manager->runAnimationsForSequenceNamedTweenDuration("B", 0.2f, callback());
             steps(5);
             EXPECT_THAT(told, IsEmpty());
             steps(1);
         },
         {"callback ended", "delegate end B 2 7"}},
        {"an unknown id never keeps anyone waiting",
         [&] { manager->runAnimationsForSequenceIdTweenDuration(9, 0, callback(), listener); },
         {"callback stopped", "listener stop  9 7"}},
        {"an unknown name does nothing", [&] { manager->runAnimations("C"); }, {}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        // Only the transcript starts afresh; the manager keeps its state from case to case.
        told.clear();
        c.play();
        EXPECT_EQ(told, c.told);
    }
}

// The root is the first choice as delegate.
struct ListeningRoot : Node, ZYRAnimationManagerDelegate {
    void completedAnimationSequenceNamed(const std::string& sequence, int, int) override { ended = sequence; }
    std::string ended;
};

TEST_F(ReportsTest, goToTheRootFirst) {
    // This makes a new manager, so A and B from the fixture are gone and B has to be added again.
    use(createRef<ListeningRoot>());
    addSequence(2, "B", 0.1f);
    // Set as delegate, but the root is one itself and takes precedence: the transcript stays
    // empty.
    manager->setDelegate(listener);
    manager->runAnimations("B");
    steps(3);
    EXPECT_EQ(dynamic_cast<ListeningRoot&>(*root).ended, "B");
    EXPECT_THAT(told, IsEmpty());
}

TEST_F(ReportsTest, mayStartAnotherSequence) {
    // At the end of A, in place of the chained B.
    addSequence(3, "C", 0.2f);
    // The callback runs before the chained B begins. Starting C there takes the place of B, yet
    // the delegate still hears both reports for A, and B appears nowhere.
    manager->runAnimationsForSequenceIdTweenDuration(1, 0, callback([&] { manager->runAnimations("C"); }), nullptr);
    steps(3);
    EXPECT_EQ(manager->getRunningSequenceName(), "C");
    steps(6);
    EXPECT_THAT(told,
                ElementsAre("callback chained", "delegate next A 1 0", "delegate end A 1 0", "delegate end C 3 0"));

    // While A gives way to B.
    told.clear();
    manager->runAnimationsForSequenceIdTweenDuration(1, 0, callback([&] { manager->runAnimations("C"); }), nullptr);
    // Starting B stops A, whose callback starts C while the call for B is still under way. C stops
    // B at once, so the reports for B come before the delegate hears that A stopped. The sequence
    // started last, C, is the one that goes on.
    manager->runAnimationsWithListen(2, listener);
    EXPECT_EQ(manager->getRunningSequenceName(), "C");
    steps(6);
    EXPECT_THAT(told, ElementsAre("callback stopped", "delegate stop B 2 0", "listener stop B 2 0",
                                  "delegate stop A 1 0", "delegate end C 3 0"));
}

TEST_F(ReportsTest, mayCloseTheScreen) {
    // Counted with the root but before the child is added. One node less at the end means that
    // both are gone.
    const auto before = runner.counts();
    Node* child = Node::create();
    root->add(child);
    animate(child, 1, "rotation", {{0, 0.f}, {0.2f, 9.f}});
    manager->runAnimationsForSequenceIdTweenDuration(
        1, 0,
        [this](Node* node, AnimationCompleteType) {
            // The root leaves and the fixture drops its references while the manager is still
            // reporting. The manager must last until the delegate has heard both reports for A.
            told.push_back("closed");
            node->leave();
            root = nullptr;
            manager = nullptr;
        },
        nullptr);
    // Enough for A and B together. As nothing is told about B, the chain ended with the screen.
    steps(9);
    EXPECT_THAT(told, ElementsAre("closed", "delegate next A 1 0", "delegate end A 1 0"));
    EXPECT_EQ(runner.counts().nodes, before.nodes - 1);
    EXPECT_EQ(runner.counts().actions, 0);
}

TEST_F(ReportsTest, forgetListenersThatEnded) {
    manager->runAnimationsWithListen(2, listener);
    // Drops the fixture's reference while B is running. The manager must not keep the listener
    // alive nor call it later, so only the delegate hears the end.
    listener = nullptr;
    steps(5);
    EXPECT_THAT(told, ElementsAre("delegate end B 2 0"));
}

TEST_F(ReportsTest, bringEveryRunToTheSameBeginning) {
    Node* seen = Node::create();
    Node* gone = Node::create();
    for (Node* node : {seen, gone}) {
        root->add(node);
        animate(node, 1, "opacity", {{0, 10}, {0.2f, 20}});
        // Values to return to in sequences that have no track for the property.
        manager->setBaseValue(200, node, "opacity");
        manager->setBaseValue(true, node, "visible");
    }
    animate(seen, 2, "visible", {{0, false}});
    manager->runAnimations("A");
    // An action from outside the timeline, and longer than A, so it is still running when B
    // begins.
    seen->run(act::moveTo(1, {100, 0}));
    // Reaches 0.1, half way from 10 to 20.
    steps(2);
    EXPECT_EQ(seen->getOpacity(), 15);

    gone->leave();   // the timeline doesn't keep it
    steps(1);        // A ends, B begins
    // B has no track for opacity, so the base value replaces the 20 that A ended with.
    EXPECT_EQ(seen->getOpacity(), 200);
    EXPECT_FALSE(seen->isVisible());
    // The move was stopped too, though it had most of its second left. A new sequence clears the
    // actions of its nodes, not only those that the timeline started.
    EXPECT_EQ(seen->countActions(), 0);
    manager->refreshStatusOnFirstFream(1, 0);
    // The first keyframe of A counts again, while visibility, hidden by B, returns to its base
    // value.
    EXPECT_EQ(seen->getOpacity(), 10);
    EXPECT_TRUE(seen->isVisible());
}

// --- Channels ---

struct Owner : Ref, ZYRSelectorResolver {
    explicit Owner(Transcript& told) : told(told) {}
    MenuMember onResolveZYRQxMenuItemSelector(Ref*, const std::string&) override { return nullptr; }
    ControlMember onResolveZYRQxControlSelector(Ref*, const std::string&) override { return nullptr; }
    CallMember onResolveZYRQxCallFuncSelector(Ref*, const std::string& name) override {
        // A name other than "onRing" finds no function, which the test below uses with
        // "onMissing".
        return name == "onRing" ? member<CallMember>(&Owner::onRing) : nullptr;
    }
    void onRing(Node*) { told.push_back("ring"); }
    Transcript& told;
};

TEST_F(ReportsTest, channelsActAtTheirTimes) {
    const auto owner = RefPtr<Owner>::adopt(new Owner(told));
    manager->setOwner(owner);
    // Listens to the name of the function behind a prefix. This event comes before the owner's own
    // function is called.
    events().listen(Event<>{std::string(notify::kCallFunction) + "onRing"}, [&] { told.push_back("before ring"); });
    events().listen(notify::kTimelineEvent, [&](const std::string& name) { told.push_back("event " + name); });
    SoundPort::plug().postEvent = [&](const std::string& event, bool force) {
        told.push_back("sound " + event + (force ? " forced" : ""));
    };
    SoundPort::plug().postEventByBnk = [&](const std::string& bank, const std::string& event,
                                           const SoundPort::Parameters& parameters, bool force) {
        std::string line = bank + " " + event + (force ? " forced" : "");
        // The conversion to int cuts decimals, so 2.0 is written as 2.
        for (const auto& [name, value] : parameters) line += " " + name + "=" + std::to_string(int(value));
        told.push_back(line);
    };

    // Leaves only the channels and the callback to write into the transcript.
    manager->setDelegate(nullptr);
    ZYRSequence* sequence = addSequence(3, "C", 0.4f);
    // The number beside the name chooses the receiver: 2 calls the owner, 1 the root, 3 sends a
    // timeline event. The owner knows no "onMissing", so nothing is told at 0.
    sequence->setCallbackChannel(trackOf("", {{0, ValueList{"onMissing", 2}},
                                              {0.1f, ValueList{"onRing", 2}},
                                              {0.2f, ValueList{"onRing", 1}},   // the root has no functions
                                              {0.4f, ValueList{"done", 3}}}));
    // Only the last ending is cut off: "ui/bell.old.mp3" is posted as "ui/bell.old".
    sequence->setSoundChannel(trackOf("", {{0.2f, ValueList{"ui/bell.old.mp3", 1.f, 0.f, 1.f}}}));
    // "lonely" has no value beside it and is left out of the parameters. The false arrives as a
    // call that isn't forced.
    sequence->setWiseChannel(trackOf(
        "", {{0.3f, ValueList{"a.bnk", "Play", false, ValueList{ValueList{"pitch", 2.f}, ValueList{"lonely"}}}}}));
    // At four times the speed, the keyframe at 0.4 would come with the second step. It is still
    // expected with the fifth.
    manager->setAnimationSpeed(4);   // channels don't mind
    manager->runAnimationsForSequenceIdTweenDuration(3, 0, callback(), nullptr);

    // One entry for each step, from 0 to 0.4. In the last one the channel comes before the report
    // of the end, though both are due at the same time.
    const std::vector<Transcript> byStep = {{},
                                            {"before ring", "ring"},
                                            {"sound ui/bell.old forced"},
                                            {"a.bnk Play pitch=2"},
                                            {"event done", "callback ended"}};
    for (const Transcript& expected : byStep) {
        told.clear();
        steps(1);
        EXPECT_EQ(told, expected);
    }
}

}   // namespace
