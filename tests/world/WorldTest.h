/*
 * Turns World into a test fixture that catches the engine's log, so a test fails on any line it
 * did not take. The constructor swaps the log sink and adds two things to the tables; the helpers
 * then read the singletons of the running game and need an opened map or at least parsed tables.
 */
#pragma once

#include "engine/base/Log.h"
#include "game/base_world/blocks/Block.h"
#include "game/base_world/nodes/BlockNode.h"
#include "game/zyr_utils/Tarnix/TarnixLayer.h"
#include "tests/world/World.h"

#include <gmock/gmock.h>

// A sofa in view and a tree far away. A test that expects log lines takes them.
class WorldTest : public testing::Test, public World {
protected:
    static constexpr Vec2 kSofa{350, 650}, kTree{3050, 3050};

    WorldTest() : _oldSink(engine::setLogSink([this](const std::string& line) { _log.push_back(line); })) {
        addThing("sofa", kSofa);
        addThing("tree", kTree);
    }
    ~WorldTest() override {
        // Stopping before the sink is put back also catches lines logged while closing.
        stop();
        engine::setLogSink(_oldSink);
        EXPECT_THAT(_log, testing::IsEmpty());
    }

    Words takeLog() { return std::exchange(_log, {}); }
    objectproto::Object& row(const std::string& name) { return objects.mutable_objects()->at(name); }

    static bworld::ObjectSys& registry() { return *bworld::ObjectSys::getInstance(); }
    static bworld::BlockLayer& map() { return *bworld::BlockLayer::getInstance(); }
    // Relies on the block having its object's name, as addThing arranges.
    static bworld::Block& block(const std::string& name) { return *registry().getObject(name)->getBlock(name); }
    static bworld::BlockNode* node(const std::string& block) { return map().getBlockNode(block); }
    static std::string look(const std::string& name) { return registry().getRunningStateNames(name).at(0); }

    static bool isSeen(const std::string& block) {
        return node(block) && node(block)->isOnStage() && node(block)->isVisible() && node(block)->_isCreatedUINode();
    }
    // 'a', 'b' or 'c'.
    static char timeline(const std::string& block) {
        const auto* picture = static_cast<zyrutils::TarnixLayer*>(node(block)->getChildren().front());
        // A mark at x = 2 gives 'b'.
        return char('a' - 1 + int(picture->getByName("mark")->getPositionX()));
    }

    void lookAt(Vec2 place) {
        // At zoom 1 the tree's (3050, 3050) needs the offset (-2710, -2450) to appear at (340,
        // 600) in the window.
        map().setContentOffset(Vec2(340, 600) - place * map().getZoom());
        runner->run(0.1f);
    }

private:
    Words _log;
    engine::LogSink _oldSink;
};
