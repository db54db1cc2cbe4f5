#include "engine/app/WheelPinch.h"
#include "game/base_world/map/BlockZorderMgr.h"
#include "tests/world/WorldTest.h"

using namespace bworld;
using testing::ElementsAre;

namespace {

class Map : public WorldTest {
protected:
    static constexpr Vec2 kMiddle{340, 600}, kStart{-1500, -1500};

    void openInTheMiddle() {
        open();
        map().setContentOffset(kStart);
    }
    // One step in each frame; the finger stays down.
    void drag(Vec2 step, int frames) {
        _finger = kMiddle;
        runner->touchDown(0, _finger);
        runner->step();
        for (int i = 0; i < frames; ++i) {
            runner->touchMove(0, _finger += step);
            runner->step();
        }
    }
    void lift() {
        runner->touchUp(0, _finger);
        runner->step();
    }
    // From 200 points apart, round a place; the fingers stay down.
    void pinch(Vec2 middle, float apart) {
        runner->touchDown(0, middle - Vec2(100, 0));
        runner->touchDown(1, middle + Vec2(100, 0));
        for (int i = 0; i < 3; ++i) {   // resting fingers change nothing
            runner->touchMove(0, middle - Vec2(apart / 2, 0));
            runner->touchMove(1, middle + Vec2(apart / 2, 0));
            runner->step();
        }
    }
    static Vec2 moved() { return map().getContentOffset() - kStart; }

private:
    Vec2 _finger;
};

}   // namespace

// --- Fingers ---

TEST_F(Map, followsAFingerThatReallyMoves) {
    openInTheMiddle();
    drag({2, 0}, 3);
    EXPECT_EQ(moved(), Vec2());
    runner->touchCancel(0);
    drag({10, -20}, 5);
    EXPECT_EQ(moved(), Vec2(50, -100));
}

TEST_F(Map, glidesOnAsFastAsItWasThrown) {
    openInTheMiddle();
    drag({-20, 0}, 10);
    lift();
    // Four moves and the lift in five frames make 960 points a second: 336 points in 3.7 seconds, most of them early.
    runner->run(1);
    EXPECT_NEAR(moved().x, -200 - 336 * 0.8f, 8);
    runner->run(3);
    EXPECT_NEAR(moved().x, -200 - 336, 5);
    EXPECT_FALSE(map().isAutoScrolling());
}

TEST_F(Map, stopsUnderANewFingerAndAtItsEdge) {
    openInTheMiddle();
    drag({-20, 0}, 10);
    lift();
    runner->run(0.2f);
    drag({}, 0);
    const Vec2 caught = moved();
    runner->run(0.5f);
    EXPECT_EQ(moved(), caught);
    lift();

    // A slanting throw slides along the edge.
    map().setMapBoundaryOffset(30);
    map().setContentOffset({-100, -1500});
    drag({20, 10}, 10);
    lift();
    runner->run(5);
    EXPECT_EQ(map().getContentOffset().x, -30);
    EXPECT_NEAR(map().getContentOffset().y, -1500 + 100 + 168, 5);
}

TEST_F(Map, thatBouncesComesBackFromBeyondEachEdge) {
    open();
    map().setBounceable(true);
    drag({20, 20}, 5);
    EXPECT_EQ(map().getContentOffset(), Vec2(60, 60));   // beyond the edge it follows half as far
    lift();
    runner->run(1.1f);
    EXPECT_LT(map().getContentOffset().length(), 0.01f);
}

TEST_F(Map, zoomsRoundThePinchWithinItsLimits) {
    struct Case {
        float apart, held, released;
    };
    for (const Case& c : {Case{300, 1.5f, 1.5f}, Case{600, 2.1f, 2}, Case{20, 0.5f, 0.5f}}) {
        openInTheMiddle();
        const Vec2 middle(300, 500), place = map().getContainer()->toLocal(middle);
        pinch(middle, c.apart);
        EXPECT_NEAR(map().getZoom(), c.held, 0.001f);
        EXPECT_LT(map().getContainer()->toWorld(place).distance(middle), 0.1f);
        runner->touchUp(1, middle + Vec2(c.apart / 2, 0));
        runner->run(0.3f);
        EXPECT_NEAR(map().getZoom(), c.released, 0.001f);
    }
}

// The place under the pointer stays. Where the wheel is turned far beyond a limit the map comes back a little, round
// the middle of the view.
TEST_F(Map, zoomsByTheWheel) {
    openInTheMiddle();
    const Vec2 pointer(230, 730), place = map().getContainer()->toLocal(pointer);
    engine::WheelPinch wheel(*runner);
    const auto turn = [&](int notches) {
        for (int i = 0; i < std::abs(notches) * 4 + 40; ++i) {
            if (i % 4 == 0 && i / 4 < std::abs(notches)) wheel.turn(notches > 0 ? 1 : -1, pointer);
            wheel.step(1 / 60.f);
            runner->step();
        }
    };
    for (const int notches : {1, 3, 12, -1, -3}) {
        SCOPED_TRACE(notches);
        turn(notches);
        EXPECT_LT(map().getContainer()->toWorld(place).distance(pointer), 10);
        EXPECT_LE(map().getZoom(), 2);
    }
}

TEST_F(Map, comesBackFromALevelAsItWasLeftButNeverBeyondItsLimits) {
    defaultScale = 0.75f;
    openInTheMiddle();
    EXPECT_EQ(map().getZoom(), 0.75f);
    pinch(kMiddle, 660);
    engine::stage().push(engine::Scene::create());
    runner->run(0.1f);
    engine::stage().pop();
    runner->touchUp(0, kMiddle);
    runner->touchUp(1, kMiddle);
    runner->run(0.1f);
    EXPECT_EQ(map().getZoom(), 2);
    EXPECT_THAT(heard, ElementsAre("exit", "enter"));

    const Vec2 before = map().getContentOffset();
    drag({10, 0}, 3);
    EXPECT_EQ(map().getContentOffset(), before + Vec2(30, 0));
}

TEST_F(Map, opensAgainAtThePlaceWhereItWasLeft) {
    defaultScale = 0.75f;
    openInTheMiddle();
    map().setZoom(1.8f);
    const Vec2 place = map().getContainer()->toLocal(kMiddle), kept = map().getUnzoomedOffset();
    map().leave();
    BlockLayer* next = BlockLayer::create();
    next->setContentOffset(kept);
    engine::stage().scene()->add(next);
    runner->run(0.1f);
    EXPECT_EQ(BlockLayer::getInstance(), next);
    EXPECT_LT(next->getContainer()->toLocal(kMiddle).distance(place), 0.1f);
}

// --- The window ---

TEST_F(Map, hasOnStageOnlyTheThingsInItsWindow) {
    addBlock(row("sofa"), "shadow", {1000, 0}, {"样式1"});
    open();
    EXPECT_TRUE(isSeen("sofa") && isSeen("shadow"));   // whole objects
    EXPECT_EQ(map().getContainer()->getChildren().size(), 2u);
    lookAt(kSofa + Vec2(1000, 0));
    EXPECT_TRUE(isSeen("sofa"));
    lookAt(kTree);
    EXPECT_TRUE(isSeen("tree"));
    EXPECT_EQ(map().getContainer()->getChildren().size(), 1u);

    map().setZoom(0.1f);
    runner->run(0.1f);
    EXPECT_TRUE(isSeen("sofa") && isSeen("tree"));
}

TEST_F(Map, neverShowsWhatWasHidden) {
    open();
    registry().setObjectShow("sofa", false);
    registry().setObjectsInVisibleGroup({"sofa", "tree", "nobody"}, false);
    lookAt(kTree);
    EXPECT_FALSE(isSeen("tree"));
    registry().setObjectsInVisibleGroup({"sofa", "tree"}, true);
    runner->run(0.1f);
    EXPECT_TRUE(isSeen("tree"));
    lookAt(kSofa);
    EXPECT_FALSE(isSeen("sofa"));
    registry().setObjectShow("sofa", true);
    EXPECT_TRUE(isSeen("sofa"));
}

TEST_F(Map, makesTheManyPicturesOfANewViewOverSeveralFrames) {
    for (int i = 0; i < 100; ++i) addThing("pot" + std::to_string(i), kTree);
    open();
    const auto countSeen = [] { return std::ranges::count_if(registry().getAllObjectNames(), isSeen); };
    map().setContentOffset(kMiddle - kTree);
    runner->step();
    runner->step();
    EXPECT_THAT(countSeen(), testing::AllOf(testing::Gt(0), testing::Lt(50)));
    runner->run(0.1f);
    EXPECT_EQ(countSeen(), 101);
}

TEST_F(Map, leavesNoNodeBehindWhetherSeenOrNot) {
    startEngine();
    runner->step();
    const int before = engine::Node::countLive();
    open();
    lookAt(kTree);
    registry().setObjectShow("sofa", false);   // hidden twice
    registry().handleFSMEvent("tree", "SELECT3", {});
    map().leave();
    runner->run(0.1f);
    EXPECT_EQ(engine::Node::countLive(), before);
}

TEST_F(Map, tellsPeopleOfNewBlocksOnceAFrame) {
    struct Person : BlockZorderObserver {
        void onBlockZorderChanged() override {
            ++told;
            BlockZorderMgr::getInstance()->removeObserver(other);
        }
        int told = 0;
        Person* other = nullptr;
    } first, second;
    first.other = &second;
    open();
    for (Person* person : {&first, &second}) BlockZorderMgr::getInstance()->addObserver(person);
    for (const char* name : {"sofa", "tree"}) registry().handleFSMEvent(name, "SELECT3", {});
    runner->run(0.1f);
    registry().removeObject("tree");
    runner->run(0.1f);
    EXPECT_EQ(first.told, 1);
    EXPECT_EQ(second.told, 0);
}
