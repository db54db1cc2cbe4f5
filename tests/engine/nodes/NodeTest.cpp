/*
 * Checks where nodes lie, how siblings are ordered, how colour and opacity pass down, and what
 * happens when the tree changes while it enters or leaves the stage. The fixture starts a Runner
 * without graphics and puts an empty scene on the stage. Nodes added to that scene enter at once,
 * while free ones do for plain geometry. TestNode writes its entries and exits to a shared log,
 * from which the tests read their order.
 */
#include "engine/nodes/Node.h"

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/nodes/Layer.h"
#include "engine/nodes/Scene.h"

#include <gmock/gmock.h>

using namespace engine;
using ::testing::ElementsAre;

namespace {

class NodeTest : public ::testing::Test {
protected:
    NodeTest() { stage().run(Scene::create()); }
    static Node* named(const char* name) {
        Node* node = Node::create();
        node->setName(name);
        return node;
    }
    static std::string order(const Node* node) {
        std::string names;
        for (Node* child : node->getChildren()) names += child->getName();
        return names;
    }

    std::string log;   // outlives the nodes
    Runner runner{{.graphics = false}};
};

// The point is copied first, so its expression runs once; do/while makes the whole a single
// statement.
#define EXPECT_AT(point, px, py)                                                                                       \
    do {                                                                                                               \
        const Vec2 p = (point);                                                                                        \
        EXPECT_NEAR(p.x, px, 1e-3);                                                                                    \
        EXPECT_NEAR(p.y, py, 1e-3);                                                                                    \
    } while (false)

TEST_F(NodeTest, liesWhereItsPropertiesSay) {
    struct Case {
        const char* what;
        std::function<void(Node&)> set;
        Vec2 corner, top;   // where (0,0) and (0,20) of the content lie
    };
    // 40 × 20, anchored in the middle, at (100, 100).
    for (const Case& c : std::vector<Case>{
             {"straight", [](Node&) {}, {80, 90}, {80, 110}},
             {"placed by its corner", [](Node& n) { n.setIgnoreAnchorPointForPosition(true); }, {100, 100}, {100, 120}},
             {"turned clockwise", [](Node& n) { n.setRotation(90); }, {90, 120}, {110, 120}},
             {"scaled", [](Node& n) { n.setScale(2, 0.5f); }, {60, 95}, {60, 105}},
             {"scaled before it is turned",
              [](Node& n) {
                  // Scaled, the corner is (-40,-10), and turned after that (-10,40), which is
                  // (90,140). The other order would give (80,120).
                  n.setScale(2, 1);
                  n.setRotation(90);
              },
              {90, 140},
              {110, 140}},
             {"leaning", [](Node& n) { n.setSkewX(45); }, {70, 90}, {90, 110}},
             {"leaning by a turned axis", [](Node& n) { n.setRotationSkewX(90); }, {70, 100}, {90, 100}},
             {"turned upwards",
              [](Node& n) {
                  // The height now points along the line of sight, so corner and top fall
                  // together.
                  n.setRotation3D({-90, 0, 0});
              },
              {80, 100},
              {80, 100}},
         }) {
        SCOPED_TRACE(c.what);
        Node* node = Node::create();
        node->setContentSize({40, 20});
        node->setAnchorPoint({0.5f, 0.5f});
        node->setPosition(100, 100);
        c.set(*node);
        EXPECT_AT(node->toWorld({0, 0}), c.corner.x, c.corner.y);
        EXPECT_AT(node->toWorld({0, 20}), c.top.x, c.top.y);
    }
}

TEST_F(NodeTest, knowsItsPlaceInTheWorldAtAnyTime) {
    Node *parent = Node::create(), *child = Node::create();
    parent->add(child);
    child->setPosition(10, 0);
    // Asked before the parent changes, so that a place remembered from here would show as wrong
    // below.
    EXPECT_AT(child->toWorld({0, 0}), 10, 0);
    parent->setRotation(90);
    parent->setScale(2);
    // (1,0) is (11,0) in the parent, (22,0) when scaled and (0,-22) when turned.
    EXPECT_AT(child->toWorld({1, 0}), 0, -22);
    EXPECT_AT(child->toLocal(Vec2(0, -22)), 1, 0);
    child->setContentSize({10, 20});
    const Rect box = child->boxInWorld();
    // In the parent the content spans x 10 to 20 and y 0 to 20. Doubled and turned, that is x 0 to
    // 40 and y -40 to -20.
    EXPECT_AT(box.origin, 0, -40);
    EXPECT_AT(box.size.toVec(), 40, 20);
    const Vec3 right = child->worldRotation().rotate({1, 0, 0});
    EXPECT_AT(right.xy(), 0, -1);
}

TEST_F(NodeTest, turnsInSpaceBothWays) {
    Node* node = Node::create();
    node->setRotation3D({-90, 0, 0});
    const Vec3 up = node->getRotationQuat().rotate({0, 0, 1});   // what points at the viewer
    EXPECT_AT(up.xy(), 0, 1);
    Node* other = Node::create();
    node->setRotation3D({20, 30, 40});
    // Only the quaternion is handed over, so the three angles have to be worked out from it again.
    other->setRotationQuat(node->getRotationQuat());
    const Vec3 turn = other->getRotation3D();
    EXPECT_NEAR(turn.x, 20, 0.01);
    EXPECT_NEAR(turn.y, 30, 0.01);
    EXPECT_NEAR(turn.z, 40, 0.01);
    EXPECT_NEAR(other->getRotation(), 40, 0.01);
}

TEST_F(NodeTest, ordersChildrenByZThenAge) {
    Node* parent = Node::create();
    for (const char* name : {"a", "b", "c", "d"}) parent->add(named(name), name[0] == 'b' ? 1 : 0);
    EXPECT_EQ(order(parent), "acdb");
    parent->childNamed("d")->setLocalZ(-1);
    parent->childNamed("a")->setLocalZ(1);
    // a came to z 1 later than b, yet stands before it: age counts from add, not from the change
    // of z.
    EXPECT_EQ(order(parent), "dcab");
    Node* c = parent->childNamed("c");
    parent->add(c);   // anew
    EXPECT_EQ(order(parent), "dcab");
    c->setLocalZ(1);
    // Adding c again made it the youngest, so it now comes last among those at z 1.
    EXPECT_EQ(order(parent), "dabc");
}

TEST_F(NodeTest, handsOpacityAndColourDown) {
    Node *parent = Node::create(), *child = Node::create(), *grandchild = Node::create();
    parent->add(child);
    child->add(grandchild);
    parent->setOpacity(128);
    EXPECT_EQ(child->getDisplayedOpacity(), 255);
    parent->setCascadeOpacityEnabled(true);
    child->setCascadeOpacityEnabled(true);
    grandchild->setOpacity(100);
    // 100 × 128 / 255 is 50.2, shown as 50. Both nodes above have to cascade for this.
    EXPECT_EQ(grandchild->getDisplayedOpacity(), 50);
    parent->setCascadeColorEnabled(true);
    parent->setColor({255, 0, 51});
    EXPECT_EQ(child->getDisplayedColor(), (Color3{255, 0, 51}));
    child->detach();
    EXPECT_EQ(grandchild->getDisplayedOpacity(), 100);
    EXPECT_EQ(child->getDisplayedColor(), Color3());
}

// A node that runs code of its own when it enters or exits, before the base does its part.
class TestNode : public Node {
public:
    // The node only points to the log, which has to outlive it.
    static TestNode* create(std::string& log, const char* name) {
        auto* node = createRef<TestNode>();
        node->setName(name);
        node->_log = &log;
        return node;
    }
    void onEnter() override {
        *_log += "+" + getName();
        if (entering) entering(*this);
        Node::onEnter();
    }
    void onExit() override {
        *_log += "-" + getName();
        // A node still has its parent while it exits, even when the parent is being cleared.
        EXPECT_NE(getParent(), nullptr);
        if (exiting) exiting(*this);
        Node::onExit();
    }
    std::function<void(Node&)> entering, exiting;

private:
    std::string* _log = nullptr;
};

TEST_F(NodeTest, treeMayChangeWhileItEntersAndExits) {
    Node* scene = stage().scene();
    // Held here because leave() ends the scene's hold on it, and it is asked again afterwards.
    const RefPtr<Node> parent = Node::create();
    auto* a = TestNode::create(log, "a");
    auto* b = TestNode::create(log, "b");
    auto* c = TestNode::create(log, "c");
    for (Node* node : {a, b, c}) parent->add(node);
    a->entering = [](Node& self) { self.leave(); };
    b->entering = [this](Node& self) { self.getParent()->add(TestNode::create(log, "d")); };
    scene->add(parent);
    // a leaves before the base has entered it, so no "-a" follows. d enters inside add, before c
    // has its turn, and isn't entered a second time.
    EXPECT_EQ(log, "+a+b+d+c");
    EXPECT_FALSE(a->isOnStage());

    log = "";
    b->exiting = [](Node& self) { self.leave(); };
    c->exiting = [](Node& self) { self.getParent()->clear(); };
    parent->leave();
    // Each exits once, although b takes itself out and c clears the very children that are being
    // walked.
    EXPECT_EQ(log, "-b-c-d");
    EXPECT_FALSE(parent->isOnStage());
    EXPECT_TRUE(parent->getChildren().empty());

    // One that changes its parent on the way in goes on there.
    Node* other = Node::create();
    scene->add(other);
    auto* mover = TestNode::create(log, "m");
    mover->entering = [other](Node& self) {
        // Without this check, an entry under the new parent would add the node there again.
        if (self.getParent() != other) other->add(&self);
    };
    scene->add(mover);
    EXPECT_EQ(mover->getParent(), other);
    EXPECT_TRUE(mover->isOnStage());
}

TEST_F(NodeTest, movesToAnotherParentWithItsTimers) {
    Node* scene = stage().scene();
    Node *first = Node::create(), *second = Node::create(), *child = Node::create();
    scene->add(first);
    scene->add(second);
    first->add(child);
    child->once("key", 1, [](float) {});
    // No detach is needed before: add takes the child from its old parent, and the timer goes
    // along.
    second->add(child);
    EXPECT_EQ(child->getParent(), second);
    EXPECT_TRUE(first->getChildren().empty());
    EXPECT_TRUE(child->isSet("key"));
    child->add(second);   // its own ancestor: refused
    EXPECT_EQ(second->getParent(), scene);
    scene->clear();
    // The child still hangs on its parent; going off the stage with it is what ended the timer.
    EXPECT_FALSE(child->isSet("key"));
    EXPECT_EQ(child->getReferenceCount(), 3);   // its maker's and that of the day, and its parent's
}

TEST_F(NodeTest, layersAreAsBigAsTheWindow) {
    stage().setDesignSize({340, 600}, Fit::width);
    Layer* layer = Layer::create();
    EXPECT_EQ(layer->getContentSize(), Size(340, 600));
    layer->setScale(0.5f);   // round its middle
    // Scaled about its corner, the layer would have this point at (85,150).
    EXPECT_AT(layer->toWorld({170, 300}), 170, 300);
}

}   // namespace
