// Ways from animation files, fitted between two points.

#include "engine/actions/act.h"
#include "engine/app/Stage.h"
#include "engine/nodes/Scene.h"
#include "game/zyream/timeline/ZyreamAnim.h"
#include "tests/zyream/SceneTest.h"

using namespace engine;
using namespace zyream;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Builds an animation file in memory with one sequence and one animated node. A test adds its
// tracks, writes the file and runs the resulting action on a node that is on stage, since only
// then do steps move it.
class FlyingTest : public SceneTest {
protected:
    FlyingTest() {
        stage().run(Scene::create());
        node = Node::create();
        stage().scene()->add(node);
        // Longer than the tracks of the test, which end at 0.4, so the wait after the last
        // keyframe can be seen.
        file.file.add_sequences()->set_duration(0.6f);
        file.file.mutable_sequences(0)->set_chainedsequenceid(-1);
        tracks = file.add(file.root(), "QxNode").add_animatedproperties();
    }

    struct PairAt {
        float seconds, x, y;
    };
    ZyreamInfo::SequenceProperty* track(const std::string& name, PropertyKind kind,
                                        std::initializer_list<PairAt> pairs) {
        ZyreamInfo::SequenceProperty* track = tracks->add_properties();
        track->set_name(file.text(name));
        track->set_type(int(kind));
        for (const PairAt& pair : pairs) {
            ZyreamInfo::Keyframe* keyframe = track->add_keyframes();
            keyframe->set_time(pair.seconds);
            keyframe->mutable_easing()->set_type(1);
            keyframe->mutable_value()->mutable_vec2()->set_x(pair.x);
            keyframe->mutable_value()->mutable_vec2()->set_y(pair.y);
        }
        return track;
    }

    void steps(int count) {
        for (int i = 0; i < count; ++i) runner.step(0.1f);
    }

    SceneFile file;
    ZyreamInfo::SequencePropertyMap* tracks;
    RefPtr<Node> node;
};

// Allows less than 0.01 of difference on each axis, as turning and stretching leave rounding
// errors.
MATCHER_P2(IsAt, x, y, "") {
    return std::abs(arg.x - x) < 0.01f && std::abs(arg.y - y) < 0.01f;
}

TEST_F(FlyingTest, turnsAndStretchesTheDrawnPath) {
    // Straight up, then a bow to the left.
    track("position", PropertyKind::Position, {{0, 10, 10}, {0.2f, 10, 35}, {0.4f, 10, 60}});
    ZyreamInfo::Vec2* point = nullptr;
    // The points divide the time up to the next keyframe evenly: they are reached at 0.2, 0.3 and
    // 0.4 seconds.
    for (const auto& [x, y] : {std::pair{10, 35}, {0, 45}, {10, 60}}) {
        point = tracks->mutable_properties(0)->mutable_keyframes(1)->add_equalpoints();
        point->set_x(float(x));
        point->set_y(float(y));
    }
    track("scale", PropertyKind::ScaleLock, {{0.2f, 0.5f, 0.5f}, {0.4f, 1.5f, 1.5f}});
    write("up.zyranim", file);

    RefPtr<ZyreamAnim> flight = ZyreamAnim::createFromAnimFile("up");
    EXPECT_EQ(flight->startPoint, Vec2(10, 10));
    EXPECT_EQ(flight->endPoint, Vec2(10, 60));
    // Must be set before getAction(), as the flight is dropped afterwards. The drawn way of 50
    // upwards becomes 100 to the right: an offset (x, y) from the start turns into (2y, -2x).
    flight->startPoint = {0, 0};
    flight->endPoint = {100, 0};
    bool hasLanded = false;
    node->run(act::sequence(flight->getAction(), act::call([&] { hasLanded = true; })));
    flight = nullptr;   // the action stands alone

    // The first step shows time 0, so after n steps the action is at (n - 1) / 10 seconds. The
    // scale already has the value of its first keyframe, though that lies at 0.2.
    steps(1);
    EXPECT_THAT(node->getPosition(), IsAt(0, 0));
    EXPECT_EQ(node->getScale(), 0.5f);
    steps(2);
    EXPECT_THAT(node->getPosition(), IsAt(50, 0));
    steps(1);
    // At 0.3 seconds the drawn point is (0, 45), which is (-10, 35) from the start and so lands on
    // (70, 20). The scale is halfway between 0.5 and 1.5.
    EXPECT_THAT(node->getPosition(), IsAt(70, 20));
    EXPECT_EQ(node->getScale(), 1);
    steps(2);
    EXPECT_THAT(node->getPosition(), IsAt(100, 0));
    EXPECT_FALSE(hasLanded);   // every track lasts as long as the sequence
    steps(1);
    EXPECT_TRUE(hasLanded);
    EXPECT_THAT(logged, ElementsAre());
}

// A missing file still gives an object with a usable action. It ends within the first step, so
// whatever follows in a sequence isn't held up, and the log names the file.
TEST_F(FlyingTest, landsAtOnceWithoutAFile) {
    bool hasLanded = false;
    node->run(
        act::sequence(ZyreamAnim::createFromAnimFile("missing")->getAction(), act::call([&] { hasLanded = true; })));
    steps(1);
    EXPECT_TRUE(hasLanded);
    EXPECT_THAT(logged, ElementsAre(HasSubstr("missing.zyranim")));
}

}   // namespace
