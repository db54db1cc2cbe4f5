// What tracks do to their nodes, over time.

#include "engine/controls/Control.h"
#include "engine/particles/QuadEmitter.h"
#include "engine/sprites/Sprite.h"
#include "engine/text/Label.h"
#include "game/zyream/nodes/ZGFrameActionSprite.h"
#include "game/zyream/timeline/BakedNode.h"
#include "tests/zyream/timeline/Timeline.h"

#include <functional>

using namespace engine;
using namespace zyream;
using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::FloatNear;
using testing::Pointwise;

namespace {

class TracksTest : public TimelineTest {};

ValueList xy(float x, float y) {
    return {x, y};
}

// Each channel is stored as a byte; a plain int in the list would have another type.
Dict rgb(int r, int g, int b) {
    return {{"r", uint8_t(r)}, {"g", uint8_t(g)}, {"b", uint8_t(b)}};
}

// Throws if the node is of another type, so a test can't go on with the wrong one.
template <class T> T& as(Node& node) {
    return dynamic_cast<T&>(node);
}

TEST_F(TracksTest, changeTheirNodes) {
    struct Case {
        const char* property;
        std::function<Node*()> make;
        // The base value; left empty, none is set.
        Value rest;
        std::vector<Moment> keys;
        // Joins two channels in one number, so an error in either shows. For a position of 10 and
        // 2 it gives 10 + 2 / 100 = 10.02, for red 50 and blue 100 it gives 50100.
        std::function<float(Node&)> read;
        std::vector<float> values;   // at 0, 0.1 … 0.5 seconds
    };
    const auto node = [] { return Node::create(); };
    const auto emitter = [] { return QuadEmitter::create(); };
    // Most tracks end before the 0.5 seconds of the sequence, so the last entries also show that a
    // value stays after its last keyframe. A frame index loses its fraction: on the way from 3 to
    // 0 it would be 2.25, 1.5 and 0.75, which read 2, 1 and 0.
    const std::vector<Case> cases = {
        {"position",
         node,
         {},
         {{0, xy(0, 0)}, {0.4f, xy(40, 8)}},
         [](Node& n) { return n.getPositionX() + n.getPositionY() / 100; },
         {0, 10.02f, 20.04f, 30.06f, 40.08f, 40.08f}},
        // 10 % from the right edge, 20 points from the upper one, of a parent of 200 x 100 points.
        {"position",
         node,
         ValueList{0, 0, 2, 2, 0},
         {{0, xy(10, 20)}, {0.2f, xy(30, 20)}},
         [](Node& n) { return n.getPositionX() + n.getPositionY() / 100; },
         {180.8f, 160.8f, 140.8f, 140.8f, 140.8f, 140.8f}},
        {"scale",
         node,
         {},
         {{0, xy(1, 1)}, {0.4f, xy(3, 0)}},
         [](Node& n) { return n.getScaleX() - n.getScaleY(); },
         {0, 0.75f, 1.5f, 2.25f, 3, 3}},
        // The long way round, as drawn.
        {"rotation",
         node,
         {},
         {{0, 350.f}, {0.4f, 10.f}},
         [](Node& n) { return n.getRotation(); },
         {350, 265, 180, 95, 10, 10}},
        {"rotationX",
         node,
         {},
         {{0.1f, 0.f}, {0.3f, 20.f}},
         [](Node& n) { return n.getRotationSkewX() - n.getRotationSkewY(); },
         {0, 0, 10, 20, 20, 20}},
        {"rotationY",
         node,
         {},
         {{0.1f, 0.f}, {0.3f, 20.f}},
         [](Node& n) { return n.getRotationSkewY() - n.getRotationSkewX(); },
         {0, 0, 10, 20, 20, 20}},
        {"skew",
         node,
         {},
         {{0, xy(0, 0)}, {0.2f, xy(10, 30)}},
         [](Node& n) { return n.getSkewY() - n.getSkewX(); },
         {0, 10, 20, 20, 20, 20}},
        // 300 is 44: only its low eight bits count.
        {"opacity",
         node,
         {},
         {{0, 300}, {0.2f, 144}},
         [](Node& n) { return float(n.getOpacity()); },
         {44, 94, 144, 144, 144, 144}},
        {"color",
         node,
         {},
         {{0, rgb(0, 0, 200)}, {0.2f, rgb(100, 0, 0)}},
         [](Node& n) { return float(n.getColor().r) * 1000 + n.getColor().b; },
         {200, 50100, 100000, 100000, 100000, 100000}},
        // A step comes exactly at its key; no easing changes that.
        {"visible",
         node,
         {},
         {{0, true, 0}, {0.3f, false}},
         [](Node& n) { return float(n.isVisible()); },
         {1, 1, 1, 0, 0, 0}},
        {"enabled",
         [] { return Control::create(); },
         {},
         {{0, false}, {0.2f, true}},
         [](Node& n) { return float(as<Control>(n).isEnabled()); },
         {0, 0, 1, 1, 1, 1}},
        {"frameIndex",
         [] { return createRef<ZGFrameActionSprite>(); },
         {},
         {{0, 3}, {0.4f, 0}},
         [](Node& n) { return float(as<ZGFrameActionSprite>(n).getFrameIndex()); },
         {3, 2, 1, 0, 0, 0}},
        {"life",
         emitter,
         {},
         {{0, xy(1, 0.5f)}, {0.4f, xy(3, 0)}},
         [](Node& n) { return as<Emitter>(n).getLife() + as<Emitter>(n).getLifeVar() * 10; },
         {6, 5.25f, 4.5f, 3.75f, 3, 3}},
        {"gravity",
         emitter,
         {},
         {{0, xy(0, 0)}, {0.2f, xy(10, -10)}},
         [](Node& n) { return as<Emitter>(n).getGravity().x - as<Emitter>(n).getGravity().y; },
         {0, 10, 20, 20, 20, 20}},
        // On another kind of node: nothing.
        {"gravity",
         node,
         {},
         {{0, xy(0, 0)}, {0.2f, xy(10, -10)}},
         [](Node& n) { return n.getPositionX(); },
         {0, 0, 0, 0, 0, 0}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.property);
        // A new root and manager for each case, so no track or base value is carried over.
        use(c.make());
        addSequence(1, "in", 0.5f);
        if (!c.rest.isNone()) manager->setBaseValue(c.rest, root, c.property);
        animate(root, 1, c.property, c.keys);
        manager->runAnimations(1, 0);
        std::vector<float> values;
        for (size_t i = 0; i < c.values.size(); ++i) {
            // The first step is time 0, so entry i belongs to i tenths of a second.
            steps(1);
            values.push_back(c.read(*root));
        }
        EXPECT_THAT(values, Pointwise(FloatNear(0.01f), c.values));
    }
    // Holds for gravity on a plain node as well: it is skipped without a message.
    EXPECT_THAT(logged, ElementsAre());
}

TEST_F(TracksTest, bendTheWayToTheNextKeyframe) {
    struct Case {
        const char* what;
        int type;
        std::array<float, 4> options;
        // Progress after a quarter and after half of the time. With rate 3, "in" gives 0.25 to the
        // power of 3, 0.015625; with rate 2, "out" gives the square root of 0.25, 0.5.
        float quarter, half;   // progress
    };
    for (const Case& c : {
             Case{"at once", 0, {}, 1, 1},
             Case{"linear", 1, {}, 0.25f, 0.5f},
             Case{"in, by rate", 2, {3}, 0.015625f, 0.125f},
             Case{"out, by rate", 3, {2}, 0.5f, 0.7071f},
             Case{"sine in", 14, {}, 0.0761f, 0.2929f},
             Case{"circle out", 21, {}, 0.6614f, 0.8660f},
             Case{"quintic in and out", 34, {}, 0.015625f, 0.5f},
             Case{"a drawn curve", 35, {0.25f, 0.1f, 0.25f, 1}, 0.4085f, 0.8024f},
             Case{"unknown ones are linear", 36, {}, 0.25f, 0.5f},
         }) {
        SCOPED_TRACE(c.what);
        use(Node::create());
        addSequence(1, "in", 0.4f);
        // The easing of the first keyframe shapes the way to the second. The way is 1 long, so the
        // position is the progress itself.
        animate(root, 1, "position", {{0, xy(0, 0), c.type, c.options}, {0.4f, xy(1, 0)}});
        manager->runAnimations(1, 0);
        // Two steps reach 0.1, a quarter of 0.4 seconds; one more reaches the half. The last two
        // reach the end, where the position must be exactly 1, whatever the curve.
        steps(2);
        EXPECT_NEAR(root->getPositionX(), c.quarter, 0.0005);
        steps(1);
        EXPECT_NEAR(root->getPositionX(), c.half, 0.0005);
        steps(2);
        EXPECT_EQ(root->getPositionX(), 1);
    }
    // One message for the whole run, not one for each step.
    EXPECT_THAT(logged, ElementsAre("ZYRReader: Unknown easing type 36"));
}

TEST_F(TracksTest, runAlongPointsOfEqualDistance) {
    addSequence(1, "in", 0.4f);
    Moment start{0, xy(0, 0)};
    // The points replace the straight way, and the (99, 99) of the next keyframe is never reached.
    // Each of the two sections takes half of the time, whatever its length. At 0.3 of 0.4 seconds
    // the second is half done: (15, 5).
    start.equalPoints = {{0, 0}, {10, 0}, {20, 10}};
    animate(root, 1, "position", {start, {0.4f, xy(99, 99)}});
    manager->runAnimations(1, 0);
    steps(4);
    EXPECT_EQ(root->getPosition(), Vec2(15, 5));
    steps(1);
    EXPECT_EQ(root->getPosition(), Vec2(20, 10));
}

// A label with one text rests with the file's own; from two on, each comes at its time, the first one too.
TEST_F(TracksTest, writeTexts) {
    for (const bool isAlone : {true, false}) {
        use(Label::create());
        addSequence(1, "in", 1);
        manager->setBaseValue("rest", root, "string");
        // The four steps reach 0, 0.1, 0.2 and 0.3. A text alone is passed over even after its
        // time has come, while with a second one both appear at their keyframes.
        std::vector<Moment> keys{{0.1f, "one"}};
        if (!isAlone) keys.push_back({0.3f, "two"});
        animate(root, 1, "string", keys);
        manager->runAnimations(1, 0);
        std::vector<std::string> texts;
        for (int i = 0; i < 4; ++i) {
            steps(1);
            texts.push_back(as<Label>(*root).getString());
        }
        EXPECT_THAT(texts,
                    isAlone ? ElementsAre("rest", "rest", "rest", "rest") : ElementsAre("rest", "one", "one", "two"));
    }
}

// Writes down in one line what the track asks of it, in order, so standing and playing can be told
// apart.
struct Puppet : Node, BakedNode {
    void setBakeDataFile(const std::string&) override {}
    bool playAnimation(std::string name, bool loop) override {
        played += name + (loop ? " looped;" : ";");
        return true;
    }
    void setBakeFrame(ZyrBakeNodeFrame frame) override { played += "stand " + frame.animationName + ";"; }
    std::string played;
};

TEST_F(TracksTest, startBakedAnimationsAtTheirTimes) {
    use(createRef<Puppet>());
    addSequence(1, "in", 1);
    // Before 0.1 the node stands in the first animation. At 0.3 the name is empty, and no call is
    // expected for it; the next one is "bow" at 0.4, without a loop.
    animate(
        root, 1, "bakeAnimation",
        {{0.1f, ValueList{"walk", 0.f, true}}, {0.3f, ValueList{"", 0.f, true}}, {0.4f, ValueList{"bow", 0.f, false}}});
    manager->runAnimations(1, 0);
    steps(1);
    EXPECT_EQ(as<Puppet>(*root).played, "stand walk;");
    steps(3);
    EXPECT_EQ(as<Puppet>(*root).played, "stand walk;walk looped;");
    steps(1);
    EXPECT_EQ(as<Puppet>(*root).played, "stand walk;walk looped;bow;");
}

// An embedded file has timelines of its own; a track of the outer file plays them.
TEST_F(TracksTest, playSequencesOfEmbeddedFiles) {
    // Both references are needed, as use() replaces the fixture's own and takes the old root off
    // the stage.
    const RefPtr<ZYRAnimationManager> inner = manager;
    const RefPtr<Node> innerRoot = root;
    addSequence(7, "wave", 5);
    // The angle is 5 throughout, so reading 5 shows that a picture of "wave" was applied, whatever
    // its time.
    animate(innerRoot, 7, "rotation", {{0, 5.f}, {5, 5.f}});
    inner->setAutoPlaySequenceId(7);

    use(Node::create());
    root->add(innerRoot);
    addSequence(1, "in", 1);
    // Goes to the outer manager, which now has a track for a node that is the root of another one.
    animate(innerRoot, 1, "animation", {{0.2f, -2}});   // the one that it plays by itself
    manager->runAnimations(1, 0);
    // Though the keyframe is at 0.2, the first picture of "wave" is there before a step, but its
    // sequence doesn't run yet. The third step reaches 0.2 and starts it.
    EXPECT_EQ(innerRoot->getRotation(), 5);   // its first picture at once
    EXPECT_EQ(inner->getRunningSequenceName(), "");
    steps(3);
    EXPECT_EQ(inner->getRunningSequenceName(), "wave");
}

TEST_F(TracksTest, waitForTheGlideToTheFirstPicture) {
    addSequence(1, "in", 0.2f);
    root->setPosition(0, 0);
    animate(root, 1, "position", {{0, xy(20, 0)}, {0.2f, xy(40, 0)}});
    // The glide takes 0.2 seconds from where the node is, 0, to the first keyframe, 20. Only then
    // does the track's own time begin, so 40 is reached at 0.4 and not at 0.2.
    manager->runAnimations("in", 0.2f);
    std::vector<float> places;
    for (int i = 0; i < 5; ++i) {
        steps(1);
        places.push_back(root->getPositionX());
    }
    EXPECT_THAT(places, Pointwise(FloatNear(0.01f), {0, 10, 20, 30, 40}));
}

TEST_F(TracksTest, followTheAnimationSpeed) {
    addSequence(1, "in", 0.8f);
    Node* child = Node::create();
    root->add(child);
    animate(child, 1, "position", {{0, xy(0, 0)}, {0.8f, xy(80, 0)}});
    manager->setAnimationSpeed(2);
    manager->runAnimations("in");
    // Three steps are 0.2 seconds, at double speed 0.4 of the track's 0.8: half of the way, 40.
    steps(3);
    EXPECT_NEAR(child->getPositionX(), 40, 0.01);
    // Changes the speed of a running sequence. Two more steps are 0.2 seconds, at half speed 0.1
    // of the track, which adds 10. What has been played isn't counted anew.
    manager->updateSpeed(0.5f);
    steps(2);
    EXPECT_NEAR(child->getPositionX(), 50, 0.01);
}

TEST_F(TracksTest, leaveUnknownPropertiesAlone) {
    addSequence(1, "in", 0.2f);
    animate(root, 1, "flavour", {{0, 1}, {0.2f, 2}});
    manager->runAnimations("in");
    steps(4);
    // Logged once, though the track has two keyframes and the sequence runs to its end.
    EXPECT_THAT(logged, ElementsAre("unsupported property name is flavour"));
}

TEST_F(TracksTest, makeOneActionForAnyNode) {
    addSequence(1, "in", 0.3f);
    animate(root, 1, "position", {{0.1f, xy(0, 0)}, {0.3f, xy(20, 0)}});
    animate(root, 1, "opacity", {{0, 255}, {0.2f, 55}});
    animate(root, 1, "rotation", {{0, 90.f}});   // one keyframe is no way
    Node* other = Node::create();
    stage().scene()->add(other);
    // No action is made for a node without tracks, nor for a name that no sequence has.
    EXPECT_EQ(manager->getNodeAniByName("in", other, {}), nullptr);
    EXPECT_EQ(manager->getNodeAniByName("out", root, {}), nullptr);
    // Made from the root's tracks but run by another node. The offset is added to the positions:
    // (20, 0) and (100, 5) give (120, 5).
    other->run(manager->getNodeAniByName("in", root, {100, 5}));
    steps(4);
    EXPECT_EQ(other->getPosition(), Vec2(120, 5));
    EXPECT_EQ(other->getOpacity(), 55);
    // The track with a single keyframe isn't part of the action, so the 90 doesn't arrive.
    EXPECT_EQ(other->getRotation(), 0);
}

}   // namespace
