/*
 * Checks small helpers that have little in common: saving messages, random choice, day numbers,
 * level numbers, flight curves, touch locks and moving nodes. The tests that need the engine start
 * a Runner of their own without graphics, and the saving ones give it a temporary folder, so no
 * test sees another's files. The touch tests share a fixture that finds out by tapping whether the
 * screen is locked.
 */
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/events/Touch.h"
#include "engine/nodes/Scene.h"
#include "engine/time/Clock.h"
#include "game/proto/StateMachine.pb.h"
#include "game/zyr_utils/tools/Chance.h"
#include "game/zyr_utils/tools/Geometry.h"
#include "game/zyr_utils/tools/NodeTools.h"
#include "game/zyr_utils/tools/Numbers.h"
#include "game/zyr_utils/tools/SaveFiles.h"
#include "game/zyr_utils/tools/TouchLock.h"
#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <set>

using namespace zyrutils;
using engine::Vec2;

namespace {

TEST(Saves, comeBackAndSurviveDamage) {
    const TempFolder saves;
    const engine::Runner runner({.graphics = false, .saves = saves.path()});
    fsmproto::StateMachine progress, loaded;
    progress.set_machine_type("level 12");
    EXPECT_FALSE(protobufLoad("progress", loaded));
    EXPECT_TRUE(protobufSave("progress", progress));
    EXPECT_TRUE(protobufLoad("progress", loaded));
    EXPECT_EQ(loaded.machine_type(), "level 12");

    const std::string half = saves.read("progress").substr(0, 5);
    saves.write("progress", half);
    // A load that fails must also empty the message. It still held "level 12" from the load
    // before, and a caller could take that for the saved state.
    EXPECT_FALSE(protobufLoad("progress", loaded));
    EXPECT_EQ(loaded.machine_type(), "");
    EXPECT_TRUE(protobufSave("progress", loaded));
    // The damaged content is set aside under another name, so saving under the old name doesn't
    // destroy what is left of it.
    EXPECT_EQ(saves.read("progress.damaged"), half);   // the next save leaves it alone

    // Saving doesn't create folders; a path into one that doesn't exist is reported as a failure.
    EXPECT_FALSE(protobufSave("no folder/progress", progress));
}

TEST(SaveFile, savesItselfAtTheEndOfTheFrameAndAtItsOwn) {
    const TempFolder saves;
    {
        engine::Runner runner({.graphics = false, .saves = saves.path()});
        SaveFile<fsmproto::StateMachine> progress("progress");
        EXPECT_FALSE(progress.wasFound());
        progress.edit().set_machine_type("level 12");
        // An edit alone writes nothing yet. The file appears with the end of the frame, so several
        // edits in one frame can share a write.
        EXPECT_EQ(saves.read("progress"), "");
        runner.step();
        EXPECT_EQ(saves.read("progress"), progress->SerializeAsString());

        // This temporary object is gone at the end of the line, before any frame has ended. The
        // next object of the same name must still see its edit.
        SaveFile<fsmproto::StateMachine>("other").edit().set_machine_type("on its way");
        EXPECT_EQ(SaveFile<fsmproto::StateMachine>("other")->machine_type(), "on its way");
        // No frame follows this edit. The block destroys progress before the runner, as it was
        // declared later, and the edit must be saved by then.
        progress.edit().set_machine_type("level 13");
    }
    const engine::Runner next({.graphics = false, .saves = saves.path()});
    EXPECT_EQ(SaveFile<fsmproto::StateMachine>("progress")->machine_type(), "level 13");
}

TEST(Chance, reachesBothEnds) {
    std::set<int> drawn, chosen;
    // Both ends of the range count. The rarest results have a chance of one in four, so missing
    // one in 500 draws has odds of 0.75 to the power of 500, practically none.
    for (int i = 0; i < 500; ++i) {
        drawn.insert(randomInt(-1, 2));
        chosen.insert(randomIndexByRatio({0, 3, 0, 1}));
    }
    EXPECT_EQ(drawn, (std::set{-1, 0, 1, 2}));
    EXPECT_EQ(chosen, (std::set{1, 3}));
    EXPECT_EQ(randomInt(5, 4), 5);
    EXPECT_EQ(randomIndexByRatio({}), 0);
    // With nothing to choose from the answer is 0, which a caller can't tell from a real choice of
    // the first entry.
    EXPECT_EQ(randomIndexByRatio({0, 0}), 0);
}

TEST(Days, followTheCalendar) {
    const engine::Runner runner({.graphics = false});
    // Sets the clock to noon local time, well away from the change of day. The result counts days
    // from 1 January 1970 as day 0.
    const auto dayOf = [](int year, int month, int day) {
        engine::clock().setNow(
            double(engine::clock().fromLocal({.year = year, .month = month, .day = day, .hour = 12})));
        return getLocalToday();
    };
    EXPECT_EQ(dayOf(1970, 1, 1), 0);
    // 2024 is a leap year with 366 days, so its last day comes out wrong if each year is counted
    // as 365.
    EXPECT_EQ(dayOf(2024, 12, 31) + 1, dayOf(2025, 1, 1));
    EXPECT_EQ(dayOf(2025, 12, 31) + 1, dayOf(2026, 1, 1));
}

TEST(Levels, haveNumbersOfTheirOwnInSideGames) {
    EXPECT_EQ(getGTLevel(kGTLevelType::main, 15), 15);
    // Side game levels are negative and moved by 9000, -(9000 + 15) here, so they can't be
    // mistaken for level 15 of the main game.
    EXPECT_EQ(getGTLevel(kGTLevelType::second, 15), -9015);
}

TEST(Curves, drawBackBeforeTheyFly) {
    const BezierParams params{.sideFactor = 0.5f, .backFactor = 0.2f, .alongFactor = 0.4f};
    const BezierConfig config = calBezierConfig({0, 0}, {100, 0}, "Subsidence", &params);
    // The way is 100 long: control1 lies 0.2 of it behind the start, at -20, and control2 lies 0.4
    // along and 0.5 to the side, at (40, 50).
    EXPECT_EQ(config.control1, Vec2(-20, 0));
    EXPECT_EQ(config.control2, Vec2(40, 50));
    // Equal ends give no direction. A division by their distance of 0 would bring NaN, which fails
    // this comparison.
    EXPECT_EQ(calBezierConfig({5, 5}, {5, 5}, "Subsidence", &params).control2, Vec2());
}

class TouchLocks : public testing::Test {
protected:
    TouchLocks() {
        LockScreenByTag(7);   // without a scene there is nothing to lock
        engine::stage().run(engine::Scene::create());
        runner.step();
        engine::TouchListener::create(engine::stage().scene(), false)->began = [this](auto...) {
            ++touches;
            return false;
        };
    }
    // Taps the screen and reports a lock if the scene's listener didn't hear of it.
    bool isLocked() {
        const int before = touches;
        runner.tap({5, 5});
        return touches == before;
    }

    engine::Runner runner{{.graphics = false}};
    int touches = 0;
};

TEST_F(TouchLocks, endByTimeOrTag) {
    EXPECT_FALSE(isLocked());
    LockScreenForSec(0.5f);
    EXPECT_TRUE(isLocked());
    runner.run(0.6f);
    EXPECT_FALSE(isLocked());

    LockScreenByTag(7);
    LockScreenByTag(7);
    // Locks of one tag are counted: two locks need two unlocks, and a third finds nothing left to
    // undo.
    unLockScreenByTag(7);
    EXPECT_TRUE(isLocked());
    unLockScreenByTag(7);
    unLockScreenByTag(7);
    EXPECT_FALSE(isLocked());
}

TEST(Nodes, stayInPlaceUnderAnotherParent) {
    const engine::Runner runner({.graphics = false});
    engine::stage().run(engine::Scene::create());
    engine::Node *from = engine::Node::create(), *to = engine::Node::create(), *node = engine::Node::create();
    for (engine::Node* parent : {from, to}) engine::stage().scene()->add(parent);
    from->setPosition(10, 20);
    to->setScale(2);
    from->add(node);
    node->setPosition(30, 40);
    changeNodeParent(node, to);
    EXPECT_EQ(node->getParent(), to);
    // The node stood at (10 + 30, 20 + 40) = (40, 60) in the scene. Under a parent at the origin
    // with scale 2 that is (20, 30).
    EXPECT_EQ(node->getPosition(), Vec2(20, 30));

    int count = 0;
    iterateNode(engine::stage().scene(), [&](engine::Node* each) {
        ++count;
        each->clear();   // what is walked through may change
    });
    // The walk meets the two parents but not the scene itself. Clearing the second parent drops
    // its child before the walk gets there, so the count isn't 3.
    EXPECT_EQ(count, 2);
}

}   // namespace
