/*
 * Checks the order in which touches, named events and typed text reach their listeners, and what
 * happens when listeners or nodes go away in between. The fixture runs an empty scene; its helpers
 * make named nodes and listeners that write to one log, which a test takes and compares as a
 * whole. Touches are fed to the runner and handed out when it steps, so several of them can share
 * a frame. Many tests add their listeners in an order other than the expected one, to show that
 * place or priority decides.
 */
#include "engine/events/Events.h"

#include "engine/app/Device.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/nodes/Scene.h"

#include <gmock/gmock.h>

using namespace engine;

constexpr Event<> kNews{"news"};

namespace {

class EventsTest : public ::testing::Test {
protected:
    // The members are built before this body runs, so the runner already exists when the scene
    // goes on the stage.
    EventsTest() { stage().run(Scene::create()); }

    Node* place(const char* name, Node* parent, int z = 0) {
        Node* node = Node::create();
        parent->add(node, z, name);
        return node;
    }
    // Writes down who hears of a touch, in small letters for moved, ended and cancelled.
    TouchListener* touchable(Node* node, bool claims = true, bool swallows = false) {
        auto* listener = TouchListener::create(node, swallows);
        listener->began = [this, node, claims](Touch*, TouchEvent* event) {
            EXPECT_EQ(event->getNode(), node);
            log += node->getName() + " ";
            return claims;
        };
        listener->moved = [this, node](Touch*, TouchEvent*) { log += "moved:" + node->getName() + " "; };
        listener->ended = [this, node](Touch*, TouchEvent*) { log += "ended:" + node->getName() + " "; };
        listener->cancelled = [this, node](Touch*, TouchEvent*) { log += "cancelled:" + node->getName() + " "; };
        return listener;
    }
    // Empties the log as it hands it over, so the next comparison sees just what came since.
    std::string take() { return std::exchange(log, ""); }

    Runner runner{{.graphics = false}};
    std::string log;
};

TEST_F(EventsTest, asksFrontMostListenersFirst) {
    Node* scene = stage().scene();
    Node* low = place("low", scene);
    Node* behind = place("behind", low, -1);
    Node* child = place("child", low);
    Node* high = place("high", scene, 5);
    Node* last = place("last", scene);
    Node* raised = place("raised", low);
    raised->setGlobalZ(1);
    high->setVisible(false);   // asked all the same
    // The listeners are added out of order on purpose. The overlay comes before the scene, and a
    // global z of 1 lifts "raised" out of its parent and above z 5. Among equals the later node is
    // in front, and a child comes before its parent unless its z is negative, as with "behind".
    for (Node* node : {stage().overlay(), high, low, raised, behind, last, child}) {
        if (node == stage().overlay()) node->setName("overlay");
        // Nobody claims the touch, so it goes on through the whole list.
        touchable(node, false);
    }
    runner.tap({1, 1});
    EXPECT_EQ(take(), "overlay raised high last child low behind ");
}

TEST_F(EventsTest, aListenerMayTakeTheNextOneAlong) {
    struct Pair {
        Listener* other = nullptr;
        ~Pair() { events().remove(other); }
    };
    auto pair = std::make_shared<Pair>();
    pair->other = events().listen(kNews, [this] { log += "other "; });
    Listener* first = events().listen(kNews, [pair] {});
    // From here on the first listener's function holds the last reference to the pair. Dropping
    // that function runs ~Pair, which removes the second listener while the removal of the first
    // may still be under way.
    pair = nullptr;
    events().remove(first);
    events().send(kNews);
    EXPECT_EQ(log, "");
}

TEST_F(EventsTest, swallowedTouchesReachNobodyBehind) {
    Node* scene = stage().scene();
    touchable(place("back", scene));
    touchable(place("wall", scene), true, true);
    touchable(place("glass", scene), true, false);
    // This one would swallow but declines, so the touch passes. The glass claims it without
    // swallowing, the wall claims and swallows it, and "back" never hears of it.
    touchable(place("deaf", scene), false, true);
    runner.touchDown(0, {1, 1});
    runner.touchMove(0, {2, 2});
    runner.touchUp(0, {3, 3});
    runner.step();
    EXPECT_EQ(take(), "deaf glass wall moved:glass moved:wall ended:glass ended:wall ");
}

TEST_F(EventsTest, forgetsTouchesOfNodesThatLeave) {
    Node* scene = stage().scene();
    Node* fickle = place("fickle", scene);
    Node* steady = place("steady", scene);
    touchable(steady);
    auto* listener = touchable(fickle, true, true);
    // Replaces the function that logs, so "fickle" writes nothing when the touch begins. It claims
    // the touch after leaving the stage, and mustn't hear how the touch ends.
    listener->began = [fickle](Touch*, TouchEvent*) {
        fickle->leave();
        return true;
    };
    touchable(place("front", scene));
    runner.touchDown(0, {1, 1});
    runner.step();
    steady->detach();
    scene->add(steady);   // back, but this touch is no longer its own
    runner.touchUp(0, {1, 1});
    runner.step();
    EXPECT_EQ(take(), "front steady ended:front ");
}

TEST_F(EventsTest, coverCancelsWhatIsHeldBehindIt) {
    Node* scene = stage().scene();
    touchable(place("behind", scene));
    Node* window = place("window", scene);
    TouchListener::cover(window);
    // A hidden cover holds nothing back, so the first touch reaches both "front" and "behind".
    window->setVisible(false);
    TouchListener* front = touchable(place("front", scene));

    runner.touchDown(0, {1, 1});
    runner.step();
    window->setVisible(true);
    runner.step();
    // Showing the window is enough to cancel the touch held behind it, without a new touch. The
    // listener in front of the window keeps its own, and the next tap stops at the window.
    EXPECT_EQ(take(), "front behind cancelled:behind ");
    runner.touchUp(0, {1, 1});
    runner.tap({1, 1});
    EXPECT_EQ(take(), "ended:front front ended:front ");

    // One finger opens the window, and the other one lifts in the same frame.
    window->setVisible(false);
    runner.touchDown(0, {1, 1});
    front->ended = [window](Touch*, TouchEvent*) { window->setVisible(true); };
    runner.step();
    // Now the second finger stops at "front", so "behind" holds just the first one. Lifting the
    // second finger shows the window, and the first lifts in the same frame: "behind" must hear a
    // cancel, not an end. The new ended function of "front" doesn't log.
    front->setSwallow(true);
    runner.touchDown(1, {1, 1});
    runner.touchUp(1, {1, 1});
    runner.touchUp(0, {1, 1});
    runner.step();
    EXPECT_EQ(take(), "front behind front cancelled:behind ");
}

TEST_F(EventsTest, refusesFurtherFingersWithoutMultiTouch) {
    touchable(place("a", stage().scene()));
    runner.touchDown(0, {1, 1});
    runner.touchDown(1, {1, 1});
    runner.step();
    // Two fingers are down already and keep their touches. The third is refused, while the lift of
    // finger 1 still arrives; finger 0 stays down until the app goes into the background, which
    // cancels it at once.
    device().setMultiTouch(false);
    runner.touchDown(2, {1, 1});
    runner.touchUp(1, {1, 1});
    runner.step();
    EXPECT_EQ(take(), "a a ended:a ");
    runner.enterBackground();
    EXPECT_EQ(take(), "cancelled:a ");
}

TEST_F(EventsTest, callsListenersByPriorityAndPlace) {
    const auto say = [this](const char* what) { return [this, what] { log += std::string(what) + " "; }; };
    Node* back = place("back", stage().scene());
    Node* front = place("front", stage().scene());
    // Held by the test because no parent holds it yet. Its listener stays silent until the node is
    // on the stage.
    const RefPtr<Node> away = Node::create();
    events().listen(kNews, say("late"), 2);
    events().listen(kNews, say("first"));
    events().listen(kNews, say("second"));
    events().listen(kNews, say("back"), back);
    events().listen(kNews, say("front"), front);
    events().listen(kNews, say("away"), away);
    events().listen(kNews, say("early"), -1);
    events().send(kNews);
    // Negative priorities come first, then the listeners of nodes from front to back, then those
    // without either in the order they were added, and positive priorities last.
    EXPECT_EQ(take(), "early front back first second late ");

    front->leave();
    stage().scene()->add(away);
    runner.step();   // the front node ends with its listener
    events().send(kNews);
    EXPECT_EQ(take(), "early away back first second late ");
    events().removeAll("news");
    EXPECT_EQ(events().countListeners(), 0);
}

TEST_F(EventsTest, listenersMayChangeTheListWhileItIsCalled) {
    static constexpr Event<std::string> kWord{"word"};
    Listener* next = nullptr;
    int rounds = 0;
    events().listen(kWord, [&](const std::string& word) {
        log += word;
        // The first round removes the listener that would be called next, so it stays silent. The
        // nested round passes null here, which remove() has to accept.
        events().remove(std::exchange(next, nullptr));
        events().listen(kWord, [&](const std::string&) { log += "new "; });
        if (++rounds == 1) events().send(kWord, "again ");   // a nested round hears the new ones
    });
    next = events().listen(kWord, [&](const std::string&) { log += "removed "; });
    events().send(kWord, "once ");
    // Both rounds add a listener, yet "new" appears once. The one added in the outer round hears
    // the nested event; the one added in the nested round hears neither, and the outer round
    // doesn't call listeners that came after it began.
    EXPECT_EQ(take(), "once again new ");
}

TEST_F(EventsTest, aListenerHearsOnlyThePayloadThatItExpects) {
    events().listen(Event<int, std::string>{"news"},
                    [&](int number, const std::string& text) { log += std::to_string(number) + text; });
    // The name is the same, but the types of the payload differ, so the listener isn't called;
    // otherwise it would read an int that nobody sent.
    events().send(Event<std::string>{"news"}, "a name that came from outside");
    events().send(kNews);
    events().send(Event<int, std::string>{"news"}, 3, " stars");
    EXPECT_EQ(take(), "3 stars");
}

TEST_F(EventsTest, typedTextGoesToTheNewestWriter) {
    // Only the addresses count: they tell the event system who holds the keyboard.
    int first = 0, second = 0;
    events().takeKeyboard(&first, {.text = [this](const std::string& text) { log += "first:" + text + " "; }});
    events().takeKeyboard(&second, {.text =
                                        [&, this](const std::string& text) {
                                            log += "second:" + text + " ";
                                            // Gives up the keyboard from within its own callback,
                                            // so the "b" typed in the same frame already goes to
                                            // the first writer. Enter then does nothing, since
                                            // that writer has no function for keys.
                                            events().releaseKeyboard(&second);
                                        },
                                    .key = {}});
    runner.type("a");
    runner.type("b");
    runner.press(Key::enter);
    runner.step();
    EXPECT_EQ(take(), "second:a first:b ");
    events().releaseKeyboard(&first);
    EXPECT_FALSE(events().isKeyboardTaken());
}

}   // namespace
