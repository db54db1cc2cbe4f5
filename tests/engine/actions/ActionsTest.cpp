/*
 * Runs actions on a node and compares, step by step, either a property of the node or the letters
 * that say adds to log. Since the first step is time 0, n tenths of a second take 1 + n steps. The
 * tests go from single actions to sequences, repeats and speed, then to actions that are halted,
 * take their node away or wait for it to come on stage. The easing curves are checked at the end
 * as plain functions, without a runner.
 */
#include "engine/actions/act.h"

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/nodes/Scene.h"
#include "engine/sprites/ProgressNode.h"

#include <gmock/gmock.h>

#include <cmath>

using namespace engine;
using ::testing::ElementsAre;

namespace {

// A node on stage, and time in tenths of a second.
class ActionsTest : public ::testing::Test {
protected:
    ActionsTest() {
        // No scene was there before, so this one is in place at once and can take the node without
        // a step.
        stage().run(Scene::create());
        node = Node::create();
        stage().scene()->add(node);
    }
    // The first step is an action's time 0.
    void steps(int count) {
        for (int i = 0; i < count; ++i) runner.step(0.1f);
    }
    FiniteAction* say(const char* what) {
        // Keeps the pointer, not the words, so what has to be a literal or something else that
        // outlives the action.
        return act::call([this, what] { log += what; });
    }

    // Comes before the node, so the engine is started before the node is made and ends after the
    // node has been let go.
    Runner runner{{.graphics = false}};
    RefPtr<Node> node;
    std::string log;
};

TEST_F(ActionsTest, changeTheirNodeOverTime) {
    struct Case {
        const char* what;
        std::function<FiniteAction*()> make;   // of 0.4 seconds
        std::function<float(const Node&)> read;
        std::vector<float> values;   // at 0, 0.1 … 0.5 seconds
    };
    const auto x = [](const Node& n) { return n.getPositionX(); };
    const auto y = [](const Node& n) { return n.getPositionY(); };
    const std::vector<Case> cases = {
        {"moveTo",
         [] {
             return act::moveTo(0.4f, {50, 0});
         },
         x,
         {10, 20, 30, 40, 50, 50}},
        {"moveBy",
         [] {
             return act::moveBy(0.4f, {40, 0});
         },
         x,
         {10, 20, 30, 40, 50, 50}},
        {"jumpTo",
         [] {
             // Two jumps of height 8 share 0.4 seconds, so the tops are at 0.1 and 0.3. The target
             // is where the node already stands, which leaves just y to move.
             return act::jumpTo(0.4f, {10, 0}, 8, 2);
         },
         y,
         {0, 8, 0, 8, 0, 0}},
        {"bezierTo",
         [] {
             // The end comes first, then the two control points. A quarter of the way, x is (27 *
             // 10 + 27 * 10 + 9 * 90 + 90) / 64 = 22.5.
             return act::bezierTo(0.4f, {90, 0}, {10, 0}, {90, 0});
         },
         x,
         {10, 22.5f, 50, 77.5f, 90, 90}},
        {"scaleTo",
         [] { return act::scaleTo(0.4f, 3); },
         [](const Node& n) { return n.getScaleY(); },
         {1, 1.5f, 2, 2.5f, 3, 3}},
        {"rotateTo",
         [] { return act::rotateTo(0.4f, -720); },
         [](const Node& n) { return n.getRotation(); },
         {0, -180, -360, -540, -720, -720}},
        {"skewTo",
         [] { return act::skewTo(0.4f, 4, 8); },
         [](const Node& n) { return n.getSkewY(); },
         {0, 2, 4, 6, 8, 8}},
        {"fadeOut",
         [] { return act::fadeOut(0.4f); },
         [](const Node& n) { return float(n.getOpacity()); },
         {255, 191, 128, 64, 0, 0}},
        {"tintTo",
         [] { return act::tintTo(0.4f, 255, 55, 255); },
         [](const Node& n) { return float(n.getColor().g); },
         {255, 205, 155, 105, 55, 55}},
        {"eased",
         [] {
             // The way of 16 is covered with the square of the time: at 0.1 seconds 16 / 16 = 1,
             // at 0.2 seconds 16 / 4 = 4.
             return act::ease(Ease::in, act::moveTo(0.4f, {26, 0}), 2);
         },
         x,
         {10, 11, 14, 19, 26, 26}},
        {"stretched",
         [] {
             auto* both = act::sequence(act::moveBy(1, {20, 0}), act::moveBy(1, {40, 0}));
             // Two seconds become 0.4, and each half gets 0.2: 10 a step for the first, 20 a step
             // for the second.
             both->setDuration(0.4f);
             return both;
         },
         x,
         {10, 20, 30, 50, 70, 70}},
        {"at once",
         [] {
             // Without length, the target is reached in the first step.
             return act::moveTo(0, {50, 0});
         },
         x,
         {50, 50, 50, 50, 50, 50}},
        {"together",
         [] {
             // Both moves add up: 20 a step while the two run, then 10 a step for the longer one
             // alone.
             return act::spawn(act::moveBy(0.2f, {20, 0}), act::moveBy(0.4f, {40, 0}));
         },
         x,
         {10, 30, 50, 60, 70, 70}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        for (const bool copy : {false, true}) {
            SCOPED_TRACE(copy ? "cloned" : "as made");
            node->leave();
            // A new node for each run, so that no scale, colour or rotation of the last case is
            // left on it.
            node = Node::create();
            node->setPosition(10, 0);
            stage().scene()->add(node);
            FiniteAction* action = c.make();
            node->run(copy ? action->clone() : action);
            for (const float value : c.values) {
                steps(1);
                // Opacity is a whole number, and 255 / 2 = 127.5 is read as 128, so fading may be
                // off by a half. The first letter of the name decides: another case that begins
                // with "f" would get this tolerance too.
                EXPECT_NEAR(c.read(*node), value, 0.51f * (value == std::floor(value)) * (c.what[0] == 'f') + 0.001f);
            }
            // At 0.5 seconds the action is over and has to be off the node.
            EXPECT_EQ(node->countActions(), 0);
        }
    }
}

TEST_F(ActionsTest, changeWhatPicturesShow) {
    const uint8_t pixel[4] = {};
    Texture* texture = Texture::fromPixels(pixel, 1, 1, {40, 10}, true);
    std::vector<SpriteFrame*> frames;
    // The frames lie 10 apart, so the left edge divided by 10 is the number of the frame.
    for (const float x : {0.f, 10.f, 20.f}) frames.push_back(SpriteFrame::create(texture, {x, 0, 10, 10}));
    // Starts with the last picture, so that the change to the first one in step one can be seen.
    Sprite* sprite = Sprite::fromFrame(frames[2]);
    ProgressNode* bar = ProgressNode::create(Sprite::fromFrame(frames[0]));
    stage().scene()->add(sprite);
    stage().scene()->add(bar);
    // Three frames of 0.1 seconds, twice, take 0.6 seconds. After that the last frame stays.
    sprite->run(act::animate(FrameAnimation::create(frames, 0.1f, 2)));
    bar->run(act::progressTo(0.4f, 80));
    std::vector<float> shown;
    for (int i = 0; i < 8; ++i) {
        steps(1);
        shown.push_back(sprite->getSpriteFrame()->getRect().left() / 10);
        EXPECT_NEAR(bar->getPercentage(), std::min(i * 20, 80), 0.01);
    }
    EXPECT_THAT(shown, ElementsAre(0, 1, 2, 0, 1, 2, 2, 2));
}

TEST_F(ActionsTest, stretchAsAWhole) {
    FrameAnimation* animation = FrameAnimation::create({SpriteFrame::create(nullptr, {})}, 0.1f, 3);
    for (const float seconds : {0.1f, 0.3f, 0.7f, 0.9f, 1.3f}) {
        SCOPED_TRACE(seconds);
        FiniteAction* inner = act::animate(animation);
        // The animation of 3 * 0.1 seconds is longer than the delay, so it sets the length of the
        // spawn and must be stretched to exactly that of the whole.
        FiniteAction* whole = act::ease(Ease::backOut, act::spawn(inner, act::delay(0.2f)));
        whole->setDuration(seconds);
        EXPECT_EQ(inner->getDuration(), seconds);   // to the last bit, or it would miss what the easing adds at the end
        EXPECT_EQ(dynamic_cast<FiniteAction*>(inner->clone())->getDuration(), seconds);
        EXPECT_EQ(dynamic_cast<FiniteAction*>(whole->clone())->getDuration(), seconds);
    }
}

TEST_F(ActionsTest, sequencesKeepExactTime) {
    // "b" is due at 0.25 and appears at 0.3. "d" is due at 0.25 + 0.15 = 0.4, and would be a frame
    // late if its delay were counted from 0.3. The nullptr in between does not end the sequence.
    node->run(act::sequence(say("a"), act::delay(0.25f), say("b"), nullptr, act::delay(0), say("c"), act::delay(0.15f),
                            say("d")));
    node->once("timer", 0.4f, [this](float) { log += "!"; });
    std::vector<std::string> frames;
    for (int i = 0; i < 6; ++i) {
        steps(1);
        frames.push_back(std::exchange(log, ""));
    }
    EXPECT_THAT(frames, ElementsAre("a", "", "", "bc", "d!", ""));
}

TEST_F(ActionsTest, repeatInExactTime) {
    node->run(act::repeatForever(act::sequence(act::delay(0.15f), say("."))));
    // 3 seconds / 0.15 = 20 rounds. If each round began on a frame it would take 0.2 seconds, and
    // there would be 15.
    steps(1 + 30);
    EXPECT_EQ(log.size(), 20u);
    log = "";
    node->haltAll();
    node->run(act::repeatForever(say("x")));   // without length: once a frame
    steps(3);
    EXPECT_EQ(log, "xxx");
}

TEST_F(ActionsTest, speedMayChangeOnTheWay) {
    SpeedAction* speed = act::speed(act::moveBy(1, {100, 0}), 1);
    node->run(speed);
    steps(1 + 2);
    speed->setSpeed(4);
    steps(1);
    // 0.2 seconds at speed 1 give 20, and 0.1 seconds at speed 4 give 40 more. The part already
    // covered is not counted again at the new speed.
    EXPECT_NEAR(node->getPositionX(), 60, 0.01);
    speed->setSpeed(0);
    steps(5);
    EXPECT_NEAR(node->getPositionX(), 60, 0.01);
}

TEST_F(ActionsTest, stopOnlyAtTheNaturalEnd) {
    class Reporter : public IntervalAction {
    public:
        explicit Reporter(std::string& log) : _log(log) { initWithDuration(0.1f); }
        void update(float) override {}
        void stop() override {
            // Read first, so that the lines below do not depend on what the base class leaves of
            // the target.
            Node* target = getTarget();
            IntervalAction::stop();
            _log += "stop ";
            // Captures the string, not the reporter, which may be gone by the time the call runs.
            if (target) target->run(act::call([&log = _log] { log += "next "; }));
            if (target) target->detach();
        }

    private:
        std::string& _log;
    };
    const auto report = [this] {
        auto* action = new Reporter(log);
        action->autorelease();
        return action;
    };
    node->run(report());
    steps(1);
    node->haltAll();
    node->run(report())->setTag(3);
    node->haltTagged(3);
    // Time enough for either action to end, had it not been halted. Halting must not call stop.
    steps(3);
    EXPECT_EQ(log, "");

    node->run(act::sequence(act::delay(0.1f), report()));
    steps(5);
    EXPECT_EQ(log, "stop ");   // what it started waits until the node is back
    stage().scene()->add(node);
    steps(1);
    EXPECT_EQ(log, "stop next ");
}

TEST_F(ActionsTest, nothingRunsAfterAnActionTookItselfOff) {
    node->run(act::sequence(say("a"), act::call([this] { node->haltAll(); }), say("b")));
    node->run(say("c"));
    steps(2);
    // Halting from inside a callback also keeps back "c", which had its turn later in the same
    // frame.
    EXPECT_EQ(log, "a");

    Node* gone = Node::create();
    stage().scene()->add(gone);
    gone->run(act::sequence(act::removeSelf(), say("d")));   // it leaves once its step is over
    steps(2);
    EXPECT_EQ(log, "ad");
    EXPECT_EQ(stage().scene()->getChildren().size(), 1u);
}

TEST_F(ActionsTest, waitUntilTheirNodeIsOnStage) {
    const RefPtr<Node> later = Node::create();
    later->run(act::moveBy(0.2f, {20, 0}));
    steps(5);
    stage().scene()->add(later);
    // The five steps before do not count. On stage, the first step is time 0 and the second 0.1,
    // half the way.
    steps(2);
    EXPECT_NEAR(later->getPositionX(), 10, 0.001);
    later->detach();
    steps(5);
    stage().scene()->add(later);
    // Detaching keeps the action where it was: one step finishes it, with no second time 0.
    steps(1);
    EXPECT_NEAR(later->getPositionX(), 20, 0.001);
}

TEST(EasingTest, curvesRunFromZeroToOne) {
    struct Case {
        Ease kind;
        float parameter, quarter, half, threeQuarters;
    };
    // For in and out the parameter is an exponent: in with 3 gives 0.25 * 0.25 * 0.25 = 0.015625,
    // out with 2 gives the square root, 0.5.
    for (const Case& c : {
             Case{Ease::in, 3, 0.015625f, 0.125f, 0.421875f},
             Case{Ease::out, 2, 0.5f, 0.707107f, 0.866025f},
             Case{Ease::inOut, 2, 0.125f, 0.5f, 0.875f},
             Case{Ease::elasticOut, 0.3f, 0.911612f, 1.015625f, 1.005524f},
             Case{Ease::bounceOut, 0, 0.472656f, 0.765625f, 0.972656f},
             Case{Ease::backIn, 0, -0.064137f, -0.087698f, 0.182590f},
             Case{Ease::sineOut, 0, 0.382683f, 0.707107f, 0.923880f},
             Case{Ease::exponentialInOut, 0, 0.015625f, 0.5f, 0.984375f},
             Case{Ease::circleIn, 0, 0.031754f, 0.133975f, 0.338562f},
             Case{Ease::quinticInOut, 0, 0.015625f, 0.5f, 0.984375f},
         }) {
        SCOPED_TRACE(int(c.kind));
        EXPECT_NEAR(ease(c.kind, 0.25f, c.parameter), c.quarter, 2e-5);
        EXPECT_NEAR(ease(c.kind, 0.5f, c.parameter), c.half, 2e-5);
        EXPECT_NEAR(ease(c.kind, 0.75f, c.parameter), c.threeQuarters, 2e-5);
    }
    // Relies on linear being the first kind and quinticInOut the last. A kind added behind it
    // would not be tested.
    for (int kind = int(Ease::linear); kind <= int(Ease::quinticInOut); ++kind) {
        EXPECT_EQ(ease(Ease(kind), 0), 0) << kind;
        EXPECT_EQ(ease(Ease(kind), 1), 1) << kind;
        // Both ends are exact, and just before the end a curve must already be close to 1, or the
        // last frame would jump.
        EXPECT_NEAR(ease(Ease(kind), 0.9999f), 1, 0.02) << kind;
    }
}

}   // namespace
