/*
 * Checks that scripts survive what happens while they wait or call out: scenes that close, trees
 * that remove themselves, answers that arrive late and loops or messages that never end. Tests
 * start trees with run(), move time on with frames() and compare the words collected in said.
 * Closing the scene through closeScene() from inside a notification is the hardest case, since the
 * script that called is still in the middle of a step.
 */
#include "game/zyream/timeline/ZYRAnimationManager.h"
#include "tests/support/Allocations.h"
#include "tests/zyream/script/Scripts.h"

using namespace engine;
using namespace zyream;

// Whoever calls out of a script may come back to a scene that has gone. All of these run under the sanitizer.

namespace {

class ScriptLives : public ScriptTest {
protected:
    void closeScene() {
        root->leave();
        root = nullptr;
        manager = nullptr;
    }

    // Gives the scene two sequences, 0 and 1, of equal length and with no successor, so that a
    // test can cut one short by playing the other. The returned pointer doesn't own the timelines;
    // who needs them after the scene must take a RefPtr.
    ZYRAnimationManager* addTimeline(float seconds) {
        const auto timelines = RefPtr<ZYRAnimationManager>::adopt(new ZYRAnimationManager);
        timelines->setRootNode(root);
        root->setUserObject(timelines);
        for (int id : {0, 1}) {
            const auto sequence = RefPtr<ZYRSequence>::adopt(new ZYRSequence);
            sequence->setSequenceId(id);
            sequence->setDuration(seconds);
            sequence->setChainedSequenceId(-1);
            timelines->getSequences().push(sequence);
        }
        manager->setZYRAnimationManager(timelines);
        return timelines;
    }
};

TEST_F(ScriptLives, thoseThatWaitAskForNoMemory) {
    run("ask player\nsay late");
    run("<wait seconds=\"60\"/>");
    // A few frames first, so that what the trees allocate on starting isn't counted.
    frames(3);
    EXPECT_EQ(allocationsIn([&] { frames(10); }), 0);
    asked->notifyDevelopmentEnd();
    // The answer wakes the tree at once, with no frame in between.
    EXPECT_EQ(said, "player late");
}

TEST_F(ScriptLives, aNotificationMayCloseTheScene) {
    onSay["close"] = [this] { closeScene(); };
    const std::string script = "say close\nsay bye\n<wait frames=\"1\"/>\nsay never";
    for (const char* when : {"in its first steps", "in a later step"}) {
        SCOPED_TRACE(when);
        // The first pass uses the fixture's own scene and closes it from a tree called by another
        // tree, within run(). That leaves manager null, so the second pass builds a new scene and
        // closes it one frame later, while another tree waits for an answer.
        if (!manager) {
            root = Node::create();
            stage().scene()->add(root);
            manager = newManager(root);
            manager->parseTreeMapAndStartUpdate();
            run("<wait frames=\"1\"/>\n" + script);
            run("ask other\nsay never");
        } else {
            run("say other\n<call name=\"customFunc\" p1=\"" + tree(script) +
                "\"/><call name=\"getSubZyrTreeState\"/>\nsay never");
        }
        frames(5);
        EXPECT_FALSE(manager);
        // The step that closed the scene still runs on to its wait, so "bye" is heard. What
        // follows the wait is not, nor is the "never" of the other tree.
        EXPECT_EQ(said, "other close bye");
        said.clear();
    }
}

TEST_F(ScriptLives, treesMayEndInTheirOwnStepWhateverTheTimeIs) {
    std::string name;
    onSay["end"] = [&] {
        manager->removeBehaviacTree(name);
        BTManger::getInstance()->updateTime(0);
    };
    // The wait makes sure that run() has returned and filled in the name before the handler uses
    // it to remove the tree.
    name = run("<wait frames=\"1\"/>\nsay end\nsay never");
    frames(3);
    EXPECT_EQ(said, "end");
}

TEST_F(ScriptLives, answersMayComeLate) {
    ScriptPort::Callback reward;
    ScriptPort::plug().showVideo = [&](const std::string&, ScriptPort::Callback rewarded, ScriptPort::Callback) {
        reward = std::move(rewarded);
    };
    run("ask first\nsay second");
    run("<call name=\"showRewardVideoAds\" p1=\"Gift\"/><call name=\"getRewardVideoAdsState\"/>\nsay second");
    frames(2);
    closeScene();
    asked->notifyDevelopmentEnd();
    frames(2);
    reward();
    // The waiters and the video's callback outlive the scene here. Calling them must neither touch
    // the closed scene nor add a word to "first".
    for (const auto& waiter : heard) waiter->notifyDevelopmentEnd();
    EXPECT_EQ(said, "first");
}

TEST_F(ScriptLives, aNewWaitTakesThePlaceOfTheOld) {
    // Answers the old waiter again while the tree is just starting its second wait. That answer
    // must not release the new wait, so "third" comes only after the second waiter is told.
    onSay["second"] = [this] { heard[0]->notifyDevelopmentEnd(); };
    run("<call name=\"storageTemporaryVariablesString\" p0=\"n\" p1=\"first\"/>\n"
        "<call name=\"notifyDevelopmentWait\" p1=\"n\"/>\nask second\nsay third");
    heard[0]->notifyDevelopmentEnd();
    frames(2);
    EXPECT_EQ(said, "first second");
    asked->notifyDevelopmentEnd();
    EXPECT_EQ(said, "first second third");
}

TEST_F(ScriptLives, loopsWithoutEndLeaveTimeForTheGame) {
    int passes = 0;
    onSay["pass"] = [&] { ++passes; };
    const std::string body = tree("say pass");
    const std::string inner = "<call name=\"startLoop\" p0=\"" + body + "\"/><call name=\"getLoopState\"/>";
    run("<call name=\"startLoop\" p0=\"" + tree(inner) + "\"/><call name=\"getLoopState\"/>");
    // A frame has room for 1000 passes: one of the outer loop and 999 of the inner. The next frame
    // spends its whole 1000 on the inner loop, which makes 1999.
    EXPECT_EQ(passes, 999) << "the outer pass counts too";
    frames(1);
    EXPECT_EQ(passes, 1999);
    closeScene();
    frames(2);
    EXPECT_EQ(passes, 1999);
}

TEST_F(ScriptLives, filesThatShareTheirRootBothGoOn) {
    auto outer = newManager(root);
    outer->parseTreeMapAndStartUpdate();
    outer->runBehaviacTree(tree("<wait seconds=\"0.1\"/>\nsay outer"));
    frames(20);
    // Dropping one manager must not stop the updates of the other that hangs on the same root.
    outer = nullptr;
    run("<wait seconds=\"0.1\"/>\nsay inner");
    frames(20);
    EXPECT_EQ(said, "outer inner");
}

TEST_F(ScriptLives, aSceneThatStartsTooManyTreesTakesNoOtherAlong) {
    setLogSink([](const std::string&) {});
    const std::string idle = tree("");
    // Idle trees use up this manager's allowance, so "refused" is never said. A second manager on
    // the same root still starts its tree, so the limit is not shared.
    for (int starts = 0; starts < 10000; ++starts) manager->runBehaviacTree(idle);
    run("say refused");
    const auto other = newManager(root);
    other->runBehaviacTree(tree("say other"));
    EXPECT_EQ(said, "other");
}

TEST_F(ScriptLives, treesThatStartThemselvesStop) {
    std::vector<std::string> logged;
    setLogSink([&](const std::string& line) { logged.push_back(line); });
    // The tree sends the very message that starts it, so each run would start the next one inside
    // itself. The chain stops after 100, with a single line in the log.
    manager->setTreeMap({{"msg", {{"again", tree("say a\n<call name=\"messageSend\" p1=\"again\" p2=\"$name\"/>")}}}});
    manager->messageSend("again", "");
    EXPECT_EQ(heard.size(), 100u);
    EXPECT_THAT(logged, testing::ElementsAre(testing::HasSubstr("start each other without end")));
}

TEST_F(ScriptLives, timelinesWakeTheirTreesOrNobody) {
    ZYRAnimationManager* timelines = addTimeline(0.1f);
    const auto play = [](const char* id) {
        return "<call name=\"playTimeLineWait\" p1=\"" + std::string(id) + "\"/>\n";
    };
    const std::string next = tree("say next");
    run(play("0") + "<call name=\"getTimeLineState\"/>\nsay played");
    frames(12);
    EXPECT_EQ(said, "played");

    said.clear();
    run(play("0") + "<call name=\"getTimeLineState\"/>\nsay never");
    // The tree before this one has the state as a plain step, and a wait that was cut short ends
    // it there. This one waits until the state is no longer BT_RUNNING, whatever it has become,
    // and so goes on to "cut".
    run(play("0") + "<wait until=\"getTimeLineState\" NotEqual=\"BT_RUNNING\"/>\nsay cut");
    frames(2);
    run("<call name=\"playTimeLineWithCallBack\" p1=\"1\" p2=\"" + next + "\"/>");
    EXPECT_EQ(said, "cut") << "another timeline ends the wait";
    frames(12);
    EXPECT_EQ(said, "cut next");

    // A wait that its tree has left, and callbacks of a scene that has gone.
    said.clear();
    run(play("0") + "say left");
    frames(12);
    run("<call name=\"playTimeLineWithCallBack\" p1=\"1\" p2=\"" + next + "\"/>");
    // Timelines and root are kept alive on purpose, so that sequence 1 can still reach its end
    // after the manager has gone. Its callback must then start nothing.
    const RefPtr<ZYRAnimationManager> outlives(timelines);
    const RefPtr<Node> held = root;
    manager = nullptr;
    frames(12);
    EXPECT_EQ(said, "left");
}

TEST_F(ScriptLives, flightsNeedANode) {
    const std::string flight = R"(<call name="nodeSetAnimActionWithCallBack" p1="KEY" p2="fly" p3=")" +
                               tree("say landed") + R"(" p4="x" p5="x" p6="x" p7="x"/>)";
    // "orphan" is registered but its node was given no parent, while "nobody" was never
    // registered. Both must give one error and no landing.
    manager->onAssignZYRVorbelZyrManagerVorbelName(manager, "orphan", "orphan", Node::create());
    for (const char* key : {"nobody", "orphan"}) {
        errors.clear();
        run("<call name=\"storageTemporaryVariables\" p0=\"x\" p1=\"0\"/>" +
            std::string(flight).replace(flight.find("KEY"), 3, key));
        EXPECT_EQ(errors.size(), 1u) << key;
    }
    frames(3);
    EXPECT_EQ(said, "");
}

}   // namespace
