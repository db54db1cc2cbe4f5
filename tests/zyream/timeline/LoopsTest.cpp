// A sequence that plays again does what it did the first time, with the actions that it had then.

#include "engine/events/Events.h"
#include "game/zyream/timeline/Channels.h"
#include "game/zyream/timeline/SoundPort.h"
#include "tests/support/Allocations.h"
#include "tests/zyream/timeline/Timeline.h"

#include <cmath>

using namespace engine;
using namespace zyream;
using testing::ElementsAre;

namespace {

// Two sequences that follow each other for ever, in rounds of eight steps. The second plays an embedded file.
class LoopsTest : public TimelineTest {
protected:
    LoopsTest() {
        // Holds on to the first root, because use() puts a new one in its place. The sequence and
        // track added before that belong to the embedded file, those after it to the outer one.
        const RefPtr<Node> embedded = root;
        addSequence(7, "wave", 5);
        animate(embedded, 7, "rotation", {{0, 0.f}, {1, 100.f}});
        use(Node::create());
        root->setContentSize({200, 100});
        root->add(wing = embedded);
        root->add(bird = Node::create());

        ZYRSequence* out = addSequence(1, "out on the long way round", 0.3f, 2);
        out->setCallbackChannel(trackOf("", {{0.1f, ValueList{"the bird has left its nest", 3}}}));
        out->setSoundChannel(trackOf("", {{0.2f, ValueList{"sounds/of/the/garden/chirp.mp3"}}}));
        out->setWiseChannel(trackOf("", {{0, ValueList{"garden.bnk", "Play_wings_of_a_small_bird", true}}}));
        manager->setBaseValue(ValueList{0, 0, 0, 2, 0}, bird, "position");   // x in percent
        animate(bird, 1, "position", {{0, ValueList{0, 0}}, {0.2f, ValueList{50, 0}}});
        animate(bird, 1, "visible", {{0, true}, {0.2f, false}});
        addSequence(2, "back", 0.5f, 1);
        animate(bird, 2, "opacity", {{0, 0, 14}, {0.2f, 200, 0}, {0.4f, 100}});
        // Starts sequence 7 of the embedded file. It lasts five seconds, far longer than a round,
        // so it is begun anew each time before it can end.
        animate(wing, 2, "animation", {{0.1f, 7}});

        events().listen(notify::kTimelineEvent, [this](const std::string&) { hear('e'); });
        SoundPort::plug().postEvent = [this](auto&&...) { hear('s'); };
        SoundPort::plug().postEventByBnk = [this](auto&&...) { hear('w'); };
    }

    void hear(char what) {
        heard += what;
        if (what == 'e' && onEvent) onEvent();
    }

    // What is heard and seen in each step.
    std::vector<std::string> watch(int count) {
        // One entry a step: the letters heard, the rounded x and "hidden" if so. A step in which
        // nothing is heard begins with the space, as in " 100".
        std::vector<std::string> seen;
        for (int i = 0; i < count; ++i) {
            heard.clear();
            steps(1);
            seen.push_back(heard + " " + std::to_string(std::lround(bird->getPositionX())) +
                           (bird->isVisible() ? "" : " hidden"));
        }
        return seen;
    }

    // Not owned here; both live as children of root.
    Node *bird, *wing;
    std::string heard;
    std::function<void()> onEvent;
};

TEST_F(LoopsTest, goRoundAlikeWithoutAskingForMemory) {
    const std::string large(100, 'c');   // a callback that can't be copied for nothing
    manager->runAnimationsForSequenceIdTweenDuration(
        1, 0, [this, large](Node*, AnimationCompleteType) { hear(large[0]); }, nullptr);
    const auto round = [&] {
        std::vector<std::string> seen;
        // Ten steps make one full round: the sequence of 0.3 seconds takes four and that of 0.5
        // takes six, as each spends its first step at time 0.
        for (int i = 0; i < 10; ++i)
            seen.push_back(watch(1)[0] + " " + std::to_string(bird->getOpacity()) + " " +
                           std::to_string(std::lround(wing->getRotation())));
        return seen;
    };
    // The first round may build its actions and so shows that the counter works. The second is the
    // measure for later ones, since the first still starts from untouched nodes.
    EXPECT_GT(allocationsIn(round), 0);
    const auto second = round();
    for (int i = 0; i < 3; ++i) EXPECT_EQ(round(), second);

    heard.clear();
    // Calls steps() directly, as watch() builds strings. Three rounds leave 15 letters, which
    // common standard libraries keep inside the string itself. The callback is heard twice a
    // round, once for each sequence.
    EXPECT_EQ(allocationsIn([&] { steps(30); }), 0);
    EXPECT_EQ(heard, "wesccwesccwescc");
}

TEST_F(LoopsTest, followWhatHasChangedSinceTheLastRun) {
    manager->runAnimations(1, 0);
    EXPECT_THAT(watch(3), ElementsAre("w 0", "e 50", "s 100 hidden"));

    // Positions in percent are worked out again at each run: 50 percent of 400 is 200.
    root->setContentSize({400, 100});
    manager->runAnimations(1, 0);
    EXPECT_THAT(watch(3), ElementsAre("w 0", "e 100", "s 200 hidden"));

    // Speed slows the tracks but not the channels: the third step is at 0.1 seconds for the bird,
    // halfway to 200 and not yet hidden, while the sound of 0.2 is heard.
    manager->setAnimationSpeed(0.5f);
    manager->runAnimations(1, 0);
    EXPECT_THAT(watch(3), ElementsAre("w 0", "e 50", "s 100"));

    manager->setAnimationSpeed(1);
    // The bird first takes 0.2 seconds from 100 to the first keyframe at 0, and its keyframes are
    // put off by as much. The channels don't wait, and the sequence is still running at 0.4
    // seconds.
    manager->runAnimations(1, 0.2f);
    EXPECT_THAT(watch(5), ElementsAre("w 100", "e 50", "s 0", " 100", " 200 hidden"));
    EXPECT_EQ(manager->getRunningSequenceName(), "out on the long way round");

    manager->runAnimations(1, 0);
    // The second sequence has no position track for the bird, which goes back to its base value 0.
    // Visibility was given no base value and stays as it was.
    EXPECT_THAT(watch(4), ElementsAre("w 0", "e 100", "s 200 hidden", " 0 hidden"));
    EXPECT_EQ(manager->getRunningSequenceName(), "back");
}

TEST_F(LoopsTest, goOnInAnEmbeddedFileThatIsMovedAndStopped) {
    ZYRAnimationManager* own = ZYRAnimationManager::fromNode(wing);
    addSequence(3, "fly", 1);
    animate(wing, 3, "position", {{0, ValueList{0, 0}}, {1, ValueList{100, 0}}});
    own->runAnimations(7, 0);
    steps(4);
    // Moves the wing from outside while its own manager turns it. Neither run ends the other: the
    // rotation reaches 70 after 0.7 seconds in all, and later the position does so despite the
    // restarted wave.
    manager->runAnimations(3, 0);
    steps(4);
    EXPECT_NEAR(wing->getRotation(), 70, 0.1f);
    own->runAnimations(7, 0);
    steps(4);
    EXPECT_NEAR(wing->getPositionX(), 70, 0.1f);
    manager->stopAllNodeAction();
    // Six seconds, enough for the flight to reach 100 had it not been stopped, and for the five
    // seconds of the wave to be over.
    steps(60);
    EXPECT_NEAR(wing->getPositionX(), 70, 0.1f);
    EXPECT_EQ(own->getRunningSequenceName(), "");
}

// The very action that calls is the one that begins anew.
TEST_F(LoopsTest, mayBeRestartedByTheirOwnKeyframes) {
    onEvent = [&] { manager->runAnimations(1, 0); };
    manager->runAnimations(1, 0);
    // The event comes at 0.1 seconds, in the second step. The restart puts the bird back to 0
    // before that step is seen, and the next step is at time 0 again.
    EXPECT_THAT(watch(6), ElementsAre("w 0", "e 0", "w 0", "e 0", "w 0", "e 0"));
    onEvent = [&] { manager->stopAllNodeAction(); };
    watch(2);
    EXPECT_EQ(runner.counts().actions, 0);
}

}   // namespace
