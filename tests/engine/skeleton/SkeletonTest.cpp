/*
 * Plays a small skeleton without graphics and checks where its bones stand, which parts it shows
 * and what its listeners are told. The fixture writes the skeleton and its sheet into a temporary
 * folder and makes a node from them, which the tests move on through its update or through the
 * runner. Completions and events are collected in one string, in the order they come, and a test
 * takes and empties it to compare. An animation just played spends its first update at its
 * starting time, so tests that count time call update once before they step.
 */
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/files/Files.h"
#include "engine/images/Image.h"
#include "engine/nodes/Scene.h"
#include "engine/skeleton/SkeletonNode.h"
#include "engine/textures/Textures.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

using namespace engine;
using ::testing::ElementsAre;

namespace {

// A body with an arm at its upper right. "wave" turns the arm, "step" moves the body.
constexpr const char* kFigure = R"({"size": [40, 60],
    "bones": [{"name": "body", "at": [0, 10]}, {"name": "arm", "parent": "body", "at": [10, 0], "turn": 90},
              {"name": "hand", "parent": "arm", "at": [5, 0]}],
    "slots": [{"name": "back", "bone": "body", "show": "plain"}, {"name": "front", "bone": "arm", "show": "plain"}],
    "skins": {"default": {"back": {"plain": {"region": "box"}},
                          "front": {"plain": {"region": "box"}, "fist": {"region": "turned", "at": [1, 0]}}},
              "knight": {"back": {"plain": {"region": "turned"}}}},
    "animations": {
        "wave": {"seconds": 1, "bones": {"arm": {"turn": [[0, 90], [1, 0]]}},
                 "slots": {"front": {"show": [[0.5, "fist"], [0.8, ""]], "color": [[0, 255, 255, 255, 255], [1, 255, 255, 255, 0]]}},
                 "order": [[0.5, ["front", "back"]]],
                 "events": [[0.5, "mid", "swish.ogg"], [0, "begin"], [1, "end"]]},
        "step": {"seconds": 0.5, "bones": {"body": {"at": [[0, 0, 10], [0.5, 20, 10]]}}},
        "blink": {"seconds": 0}}})";
constexpr const char* kSheet = R"({"pages": [{"image": "figure.png", "regions": {
    "box": {"rect": [0, 0, 8, 4]}, "turned": {"rect": [8, 0, 4, 8], "turned": true, "offset": [1, 0], "size": [10, 4]}}}]})";

class SkeletonTest : public ::testing::Test {
protected:
    // The files must be written before the node is created from them. The listeners are set on the
    // node, not on a track, so they hear whatever a test plays.
    SkeletonTest() {
        files().addSearchPath(folder.path());
        folder.write("figure.skel", kFigure);
        folder.write("figure.atlas", kSheet);
        // 16 by 8 opaque pixels hold both regions: the box takes 8 by 4 on the left, the turned
        // one 4 by 8 beside it. The file written next isn't a picture; the texture put here is
        // found under its path instead.
        textures().put(Image::fromPixels(Bytes(16 * 8 * 4, 255), 16, 8), folder / "figure.png");
        folder.write("figure.png", "is in the cache");
        stage().run(scene);
        runner.step();
        node = SkeletonNode::create("figure.skel", "figure.atlas");
        scene->add(node);
        node->setCompleted([this](Track* t) { note(t->getAnimationName() + " ends"); });
        node->setEvent([this](Track*, const std::string& name, const std::string& path) { note(name + path); });
    }
    void note(const std::string& what) { story += (story.empty() ? "" : ", ") + what; }
    // Hands out the story and empties it, so the next case starts afresh.
    std::string tell() { return std::exchange(story, ""); }

    // Members are built in this order and destroyed in reverse, so the node is let go while the
    // runner and the folder still exist.
    TempFolder folder;
    Runner runner{{.graphics = false}};
    Scene* scene = Scene::create();
    RefPtr<SkeletonNode> node;
    std::string story;
};

#define EXPECT_AT(point, px, py)                                                                                       \
    do {                                                                                                               \
        const Vec2 p = (point);                                                                                        \
        EXPECT_NEAR(p.x, px, 1e-3);                                                                                    \
        EXPECT_NEAR(p.y, py, 1e-3);                                                                                    \
    } while (false)

}   // namespace

TEST_F(SkeletonTest, standsAndMoves) {
    // The body stands at 0, 10 and the arm 10 to its right. The hand is 5 along the arm, which
    // points down after its turn of 90 degrees: 10, 10 - 5.
    EXPECT_AT(node->boneInNode("hand"), 10, 5);   // turned clockwise, it hangs
    node->play(0, "wave", false);
    node->update(0);
    node->update(0.5f);
    EXPECT_AT(node->boneInNode("hand"), 10 + 5 * std::sqrt(0.5f), 10 - 5 * std::sqrt(0.5f));

    node->play(1, "step", true);
    node->update(0);
    // Half of the step's 0.5 seconds moves the body from x 0 to 10, and the arm stands 10 further.
    node->update(0.25f);
    EXPECT_AT(node->boneInNode("arm"), 20, 10);   // both play
    node->setPosition(100, 0);
    EXPECT_AT(node->boneInWorld("arm"), 120, 10);
    EXPECT_AT(node->boneInNode("tail"), 0, 0);

    node->stopTracks();
    node->update(1);
    EXPECT_AT(node->boneInNode("arm"), 20, 10);   // it stays as it stands
    // The two updates make half of the 1 second it takes to fade out, so the arm gets from x 20
    // half way to its rest at 10.
    node->playNothing(1);
    node->update(0.25f);
    node->update(0.25f);
    EXPECT_AT(node->boneInNode("arm"), 15, 10);   // half way back
    node->playNothing();
    node->update(0);
    EXPECT_AT(node->boneInNode("hand"), 10, 5);
}

TEST_F(SkeletonTest, tellsWhatItPassedInOrder) {
    struct Case {
        const char* what;
        std::function<void()> play;
        std::vector<float> steps;
        const char* story;
    };
    // Events come by their time, not in the order of the animation's list, where "mid" stands
    // first. A loop can start over within one update: 1.25 seconds pass "mid" and "end", complete
    // the wave and reach "begin" again.
    for (const Case& c : std::vector<Case>{
             {"once, then silence",
              [&] { node->play(0, "wave", false); },
              {0.5f, 0.25f, 0.25f, 1, 1},
              "begin, midswish.ogg, end, wave ends"},
             {"again and again",
              [&] { node->play(0, "wave", true); },
              {1.25f, 1},
              "begin, midswish.ogg, end, wave ends, begin, midswish.ogg, end, wave ends, begin"},
             {"backwards",
              [&] {
                  // With the time running backwards from the end, the track completes when it
                  // reaches 0.
                  node->play(0, "wave", false)->setTime(1);
                  node->setTimeScale(-1);
              },
              {0.75f, 0.25f, 1},
              "end, midswish.ogg, begin, wave ends"},
             {"two at once",
              [&] {
                  // Both tracks have something to tell at 0.5: track 1 tells its "mid" before
                  // track 3 tells its end, though track 3 was started first.
                  node->play(3, "step", false);
                  node->play(1, "wave", false);
              },
              {1},
              "begin, midswish.ogg, step ends, end, wave ends"},
             {"without length", [&] { node->play(0, "blink", false); }, {0.1f, 0.1f}, "blink ends"},
         }) {
        SCOPED_TRACE(c.what);
        node->stopTracks();
        // The backwards case leaves the scale at -1.
        node->setTimeScale(1);
        c.play();
        node->update(0.1f);   // its time 0, however long the frame was
        for (const float step : c.steps) node->update(step);
        EXPECT_EQ(tell(), c.story);
    }
}

TEST_F(SkeletonTest, bearsWhatItsListenersDo) {
    struct Case {
        const char* what;
        std::function<void(Track*)> act;
        const char* story;   // of two seconds
    };
    // The animation lasts 0.5 seconds, so a loop left alone ends four times in 2.05 seconds, with
    // a little to spare for the first frame at time 0. Each act runs inside the track's own
    // listener and changes what is played or heard. A track started there doesn't inherit the
    // listener, so "play on" ends just once more.
    for (const Case& c : std::vector<Case>{
             {"play on", [&](Track*) { node->play(0, "step", false); }, "step ends, step ends"},
             {"stop", [&](Track*) { node->stopTracks(); }, "step ends"},
             {"leave", [&](Track*) { node->leave(); }, "step ends"},
             {"another figure", [&](Track*) { node->init(node->getData()); }, "step ends"},
             {"another listener", [&](Track* t) { t->setCompleted({}); }, "step ends, step ends, step ends, step ends"},
         }) {
        SCOPED_TRACE(c.what);
        // One case takes the node out of the scene, and the runner can't move it on until it is
        // put back.
        if (!node->getParent()) scene->add(node);
        Track* track = node->play(0, "step", true);
        track->setCompleted(c.act);
        runner.run(2.05f);
        EXPECT_EQ(tell(), c.story);
    }
}

TEST_F(SkeletonTest, playsOneAnimationOnATrack) {
    EXPECT_FALSE(node->track(0));
    Track* wave = node->play(0, "wave", true);
    // An unknown animation gives null and leaves the track alone.
    EXPECT_FALSE(node->play(0, "dance", true));
    EXPECT_EQ(node->track(0), wave) << "the old one goes on";
    node->play(0, "step", true);
    EXPECT_EQ(node->track(0)->getAnimationName(), "step");
    node->update(0);
    EXPECT_AT(node->boneInNode("hand"), 10, 5);   // nothing is left of the wave
    node->stopTrack(0);
    EXPECT_FALSE(node->track(0));
}

TEST_F(SkeletonTest, showsItsPartsBySkinAndTime) {
    const auto seen = [&] {
        std::string parts;
        for (const int slot : node->getDrawOrder()) {
            const auto picture = node->slotPicture(slot);
            if (!picture.attachment) continue;
            // Vertices 1 and 2 are opposite corners, so their difference holds both sides. The
            // arm's turn of 90 degrees makes its box of 8 by 4 measure 4 by 8.
            const Vertex* v = picture.triangles.vertices;
            const Vec2 size = v[2].position.xy() - v[1].position.xy();
            parts += node->getData()->getSlots()[size_t(slot)].name + " " + *picture.attachment + " " +
                     std::to_string(std::lround(std::abs(size.x))) + "x" +
                     std::to_string(std::lround(std::abs(size.y))) + (v[0].color.a == 255 ? "; " : " pale; ");
        }
        return parts;
    };
    EXPECT_EQ(seen(), "back plain 8x4; front plain 4x8; ");
    EXPECT_TRUE(node->setSkin("knight"));
    EXPECT_FALSE(node->setSkin("king"));
    EXPECT_EQ(seen(), "back plain 8x4; front plain 4x8; ") << "the default skin fills the gaps";
    Track* track = node->play(0, "wave", false);
    // At 0.6 the keys of 0.5 hold: the fist is shown, and the front is drawn before the back. At
    // 0.9 the front part is gone, and the back isn't pale, as the colour keys belong to the front
    // slot.
    track->setTime(0.6f);
    node->update(0);
    EXPECT_TRUE(seen().starts_with("front fist ")) << seen();
    track->setTime(0.9f);
    node->update(0);
    EXPECT_EQ(seen(), "back plain 8x4; ");
}

TEST_F(SkeletonTest, readsFilesOnceButNeverAFailure) {
    // A missing atlas and a broken one both fail. Neither failure may be remembered, or the good
    // file written later would not be read.
    EXPECT_FALSE(SkeletonNode::create("figure.skel", "late.atlas"));
    folder.write("late.atlas", "{");
    EXPECT_FALSE(SkeletonNode::create("figure.skel", "late.atlas"));
    folder.write("late.atlas", kSheet);
    // The scale of 2 doubles the arm's place of 10, 10. The second node is made without it and
    // still shares the data, so the scale is no part of what is shared.
    SkeletonNode* first = SkeletonNode::create("figure.skel", "late.atlas", 2);
    ASSERT_TRUE(first);
    EXPECT_AT(first->boneInNode("arm"), 20, 20);

    SkeletonNode* second = SkeletonNode::create();
    second->setDataFile("figure.skel");
    EXPECT_FALSE(second->getData());
    second->setAtlasFile("late.atlas");
    EXPECT_EQ(second->getData(), first->getData());
    EXPECT_FALSE(second->init("none.skel", "late.atlas"));
    EXPECT_EQ(second->getData(), first->getData()) << "nothing changed";

    std::string names;
    for (const auto& animation : second->getData()->getAnimations()) names += animation.name + " ";
    EXPECT_EQ(names, "wave step blink ") << "in the file's order";
}
