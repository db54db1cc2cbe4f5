/*
 * Turns a wheel over a zoomable map and checks the zoom and the touches that this causes. The
 * fixture puts a ScrollView of 680 × 1200 with content of 2000 × 2000 on the stage. The tests turn
 * the wheel, then let frames pass in which the wheel acts before the runner does. What they read
 * is the zoom, the place in the map under the pointer and the log of a listener.
 */
#include "engine/app/WheelPinch.h"

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/controls/ScrollView.h"
#include "engine/events/Touch.h"
#include "engine/nodes/Scene.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr Vec2 kPointer(100, 300);

class WheelTest : public testing::Test {
protected:
    WheelTest() {
        stage().run(Scene::create());
        stage().scene()->add(map);
        map->setContentSize({2000, 2000});
        map->setContentOffset({-500, -500});
        // Without bouncing the zoom stops at its limits, so the exact 2 below can be expected.
        map->setBounceable(false);
        map->setZoomLimits(0.5f, 2);
    }

    void pass(int frames) {
        for (; frames > 0; --frames) {
            wheel.step(1 / 60.f);
            runner.step();
        }
    }
    Vec2 placeUnderPointer() const { return map->getContainer()->toLocal(kPointer); }

    // Members are built in this order: the map is created while a runner exists, and the wheel,
    // which is given the runner, ends before it.
    Runner runner{{.graphics = false, .width = 680, .height = 1200}};
    ScrollView* map = ScrollView::create(Size(680, 1200));
    WheelPinch wheel{runner};
};

TEST_F(WheelTest, zoomsRoundThePointerBothWays) {
    const Vec2 place = placeUnderPointer();
    wheel.turn(3, kPointer);
    pass(5);
    const float onItsWay = map->getZoom();
    EXPECT_GT(onItsWay, 1.05f);
    pass(60);
    // The zoom has to be spread over frames: still growing after the fifth one, not done in a
    // single jump.
    EXPECT_GT(map->getZoom(), onItsWay + 0.1f);
    EXPECT_LT(placeUnderPointer().distance(place), 1);

    wheel.turn(100, kPointer);   // far beyond the limit
    pass(30);
    EXPECT_FLOAT_EQ(map->getZoom(), 2);
    // The turns beyond the limit must not be saved up. Otherwise these two steps back would be
    // eaten by the surplus of 100 and the zoom would stay at 2.
    wheel.turn(-2, kPointer);
    pass(60);
    EXPECT_LT(map->getZoom(), 1.7f);
    EXPECT_LT(placeUnderPointer().distance(place), 2);
}

TEST_F(WheelTest, tapsNothing) {
    std::string log;
    const auto listen = [&log](Node* node) {
        TouchListener* listener = TouchListener::create(node, true);
        listener->began = [&log](Touch*, TouchEvent*) { return log += "down ", true; };
        listener->ended = [&log](Touch*, TouchEvent*) { log += "tap "; };
        listener->cancelled = [&log](Touch*, TouchEvent*) { log += "up "; };
    };
    Node* button = Node::create();
    stage().scene()->add(button);
    listen(button);
    wheel.turn(1, kPointer);
    pass(60);
    // One turn arrives as two touches, and both are cancelled rather than ended, so a button under
    // the pointer sees no tap.
    EXPECT_EQ(log, "down down up up ");
    EXPECT_EQ(map->getZoom(), 1);

    map->setVisible(false);   // nothing else on the screen can be zoomed
    log.clear();
    wheel.turn(1, kPointer);
    pass(60);
    EXPECT_EQ(log, "");
}

}   // namespace
