/*
 * Drives CameraManager over the Theatre's map and checks zoom, view centre and end callbacks. One
 * zoom may run beside one movement, and move, shake and follow compete for the movement's place.
 * An accepted request calls its callback when it is done, a refused one doesn't, and ends tells
 * the two apart. Goals are given in grid cells and checked in map points: cell (72, 97) is (3600,
 * 2425).
 */
#include "game/base_story/Classes/Module/camera/CameraActions.h"
#include "game/base_story/Classes/Module/camera/CameraManager.h"
#include "tests/base_story/Theatre.h"

#include <gtest/gtest.h>

namespace base_story {
namespace {

using engine::createRef;
using engine::Vec2;

class Camera : public testing::Test, public Theatre {
protected:
    std::function<void()> countEnd() {
        return [this] { ++ends; };
    }
    // Follows are checked with a margin of 5, since they stop near their goal and not exactly on
    // it.
    bool looksAt(Vec2 point, float within = 0.1f) const { return viewCenter().distance(point) <= within; }

    CameraManager camera;
    int ends = 0;
};

TEST_F(Camera, zoomsLikeOneThatRisesEvenly) {
    struct Case {
        float from, to;
        std::optional<float> rate;
        float progress, zoom;
    };
    // Rates 1 and 2 give the same zoom. Rate 0 holds the start, still 1 at progress 0.9, and a
    // goal of 0 leaves the zoom as it was.
    for (const Case& c : {
             Case{1, 2, {}, 0.5f, 1.372583f},
             Case{1, 2, 1, 0.5f, 1.642265f},
             Case{1, 2, 2, 0.5f, 1.642265f},
             Case{1, 2, 0, 0.9f, 1},
             Case{2, 0.8f, {}, 0.25f, 1.52477f},
             Case{1.5f, 0, {}, 0.5f, 1.5f},
         }) {
        map->setZoom(c.from);
        engine::FiniteAction* action = createRef<CameraFocus>(1, c.to, nullptr);
        if (c.rate) action = createRef<CameraEaseOut>(action, *c.rate);
        action->startWithTarget(map);
        action->update(c.progress);
        EXPECT_NEAR(map->getZoom(), c.zoom, 1e-5);
        // Stopping sets the exact goal, whatever the last update showed: with rate 0 the zoom
        // jumps from 1 to 2 here.
        action->stop();
        EXPECT_EQ(map->getZoom(), c.to > 0 ? c.to : c.from);
    }
}

TEST_F(Camera, zoomsBesideOneMoveAndRefusesASecondOfEach) {
    EXPECT_TRUE(camera.cameraFocus({1, 2, "正常"}, countEnd()));
    EXPECT_TRUE(camera.cameraMove(CameraToObjectData{1, "sofa", {60, 40}, "正常"}, [&] {
        // The move has to give up its place before it calls back, or this shake would be refused.
        EXPECT_TRUE(camera.cameraShake({0.2f, "正常"}, countEnd())) << "the lock is free in the callback";
    }));
    EXPECT_FALSE(camera.cameraFocus({1, 0.5f}, countEnd()));
    EXPECT_FALSE(camera.cameraShake({1, "正常"}, countEnd()));
    EXPECT_FALSE(camera.cameraFollow({"mary", {72, 97}}, countEnd()));
    runner.run(1.5f);
    // The zoom and the shake from the callback, 1 + 0.2 and so over by 1.5. The three refused
    // requests add nothing.
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(map->getZoom(), 2);
    EXPECT_TRUE(looksAt({3860, 2615}));
}

TEST_F(Camera, aShakeStaysWithinItsRateAndKeepsWhatAZoomDidMeanwhile) {
    camera.cameraShake({0.5f, "正常"}, countEnd());
    float farthest = 0;
    while (ends == 0) {
        runner.step();
        const Vec2 off = viewCenter() - Vec2(3900, 2625);
        farthest = std::max({farthest, std::abs(off.x), std::abs(off.y)});
    }
    EXPECT_GT(farthest, 4);
    EXPECT_LE(farthest, 6);
    // Compared exactly: a shake must leave no offset behind, or repeated ones would let the view
    // drift.
    EXPECT_EQ(viewCenter(), Vec2(3900, 2625));

    // The zoom ends at 0.3, inside the shake. If the shake put the map back where it found it, the
    // zoom's own shift would be lost and the view would be off.
    camera.cameraFocus({0.3f, 2}, {});
    camera.cameraShake({0.5f, "正常"}, {});
    runner.run(0.6f);
    EXPECT_TRUE(looksAt({3900, 2625}, 6));
}

TEST_F(Camera, followsLooselyUntilTheWalkerIsThereAndThenGlides) {
    engine::Node* mary = people["mary"];
    camera.cameraFollow({"mary", {82, 105}, false}, countEnd());
    runner.run(0.1f);
    // The view lets the walker get 100 away sideways and 50 up or down. At 3960 she is 60 off and
    // it rests, at 4050 it moves to 3950, and at a height of 2705 it rises to 2655.
    for (const auto& [walker, view] : {
             std::pair(Vec2(3960, 2625), Vec2(3900, 2625)),
             std::pair(Vec2(4050, 2625), Vec2(3950, 2625)),
             std::pair(Vec2(3950, 2705), Vec2(3950, 2655)),
         }) {
        mary->setPosition(walker);
        runner.step();
        EXPECT_TRUE(looksAt(view)) << walker.x << ", " << walker.y;
    }
    // This is the goal cell (82, 105). From here the view glides for about a second: not over
    // after 0.5, over after 1.1.
    mary->setPosition(4100, 2625);
    runner.run(0.5f);
    EXPECT_EQ(ends, 0);
    runner.run(0.6f);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(looksAt({4100, 2625}, 5));
}

TEST_F(Camera, aFollowEndsWhereverTheWalkerGetsTo) {
    struct Case {
        const char* what;
        Vec2 goal, reached;   // cells
    };
    for (const bool follow : {true, false}) {
        for (const Case& c : {
                 // The blocked walker stops at (80, 101) and doesn't reach her goal, so the follow
                 // has to end without an arrival.
                 Case{"in the open", {72, 97}, {72, 97}},
                 Case{"in the map's corner", {1, 2}, {1, 2}},
                 Case{"the way is blocked", {100, 97}, {80, 101}},
             }) {
            SCOPED_TRACE(c.what);
            ends = 0;
            ASSERT_TRUE(camera.cameraFollow({"mary", c.goal, follow}, countEnd()));
            people["mary"]->run(engine::act::moveTo(2, getGridToMapPos(c.reached)));
            runner.run(13.2f);
            EXPECT_EQ(ends, 1);
        }
    }
}

TEST_F(Camera, waitsForAWalkerWhoSetsOutLateAndRestsOnTheWay) {
    namespace act = engine::act;
    const Vec2 goal = getGridToMapPos({72, 97});
    camera.cameraFollow({"mary", {72, 97}}, countEnd());
    // She arrives after 3 + 1 + 3 + 1 = 8. A rest of 3 must not be taken for a blocked way, so
    // there is no end at 7.8 and one by 8.2.
    people["mary"]->run(
        act::sequence(act::delay(3), act::moveTo(1, {3700, 2500}), act::delay(3), act::moveTo(1, goal)));
    runner.run(7.8f);
    EXPECT_EQ(ends, 0);
    runner.run(0.4f);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(looksAt(goal, 5));
}

TEST_F(Camera, goesToTheWaysEndWithoutSomeoneWhoNeverAppeared) {
    // A person at the origin counts as not on the map yet, so the camera goes to the goal cell
    // without her.
    people["mary"]->setPosition({});
    camera.cameraFollow({"mary", {72, 97}}, countEnd());
    runner.run(1.1f);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(looksAt({3600, 2425}, 5));
}

TEST_F(Camera, makesWayWhenItsActionIsTakenOffOrHasNothingToLookAt) {
    EXPECT_FALSE(camera.cameraFollow({"nobody", {72, 97}}, countEnd()));
    EXPECT_FALSE(camera.cameraMove(CameraToObjectData{1, "nothing"}, countEnd()));
    EXPECT_TRUE(camera.cameraMove(CameraToGridData{9, {72, 97}}, countEnd()));
    runner.step();
    // Takes the move off the map before its end. Its callback doesn't come, but its place must be
    // free again for the next request.
    map->haltAll();
    EXPECT_TRUE(camera.cameraMove(CameraToGridData{0, {72, 97}}, countEnd()));
    runner.run(0.05f);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(looksAt({3600, 2425}));
}

}   // namespace
}   // namespace base_story
