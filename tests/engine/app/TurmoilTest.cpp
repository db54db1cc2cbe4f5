/*
 * Lets random changes to the scene tree strike from inside the engine's own callbacks and checks
 * that the engine survives them and keeps nothing. Callbacks of nodes, actions, timers, touches
 * and events lead to meddle, which makes up to two changes, and these may set off further
 * callbacks. Each seed gets its own runner and 120 frames. Afterwards the world is silenced, its
 * scenes and listeners are removed, and the engine's counts have to be what they were before.
 */
#include "engine/actions/act.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/events/Touch.h"
#include "engine/nodes/Scene.h"
#include "engine/threads/Tasks.h"

#include <gtest/gtest.h>

#include <random>

using namespace engine;

namespace {

// A world in which every callback changes anything it can reach: it moves, removes and destroys nodes, its own and
// others', ends timers, actions and listeners, and changes scenes.
class World {
public:
    // The seed decides all the choices, so a failing one, named in the trace, can be run again.
    explicit World(uint32_t seed) : _chance(seed) {
        for (int i = 0; i < 12; ++i) _nodes.push_back(Creature::create(*this));
    }
    // Letting the nodes go may still call back into the world, which must change nothing more by
    // then.
    ~World() { quiet = true; }

    void meddle() {
        // Changes call meddle again through the callbacks they cause. At most six calls are
        // nested, or this could go on without end.
        if (quiet || _depth > 5) return;
        ++_depth;
        for (int i = pick(3); i > 0; --i) meddleOnce();
        --_depth;
    }

    bool quiet = false;

private:
    class Creature : public Node {
    public:
        static Creature* create(World& world) {
            auto* creature = createRef<Creature>();
            creature->_world = &world;
            return creature;
        }
        void onEnter() override {
            // Half the time there is trouble before the base class has done its part, so changes
            // also meet a node that is halfway in.
            if (_world->pick(2)) _world->meddle();
            Node::onEnter();
            _world->meddle();
        }
        void onExit() override {
            if (_world->pick(2)) _world->meddle();
            Node::onExit();
            _world->meddle();
        }
        void cleanUp() override {
            Node::cleanUp();
            _world->meddle();
        }
        void update(float) override { _world->meddle(); }
        void draw(Renderer&, const Mat4&, uint32_t) override {
            if (_world->pick(8) == 0) _world->meddle();
        }

    private:
        World* _world = nullptr;
    };

    int pick(int count) { return int(_chance() % uint32_t(count)); }
    Node* node() { return _nodes[pick(int(_nodes.size()))]; }
    // Three names for timers and events alike, so that they often replace, cancel and call each
    // other. The test clears up by the same three names.
    std::string key() { return std::string(1, char('a' + pick(3))); }
    auto trouble() {
        // Holds a plain pointer to the world, so no such callback may be left to run after the
        // world has ended.
        return [this](auto&&...) { meddle(); };
    }
    FiniteAction* action() {
        FiniteAction* call = act::call(trouble());
        switch (pick(5)) {
        case 0: return call;
        case 1: return act::sequence(call, act::delay(0.02f * float(pick(3))), act::call(trouble()), act::removeSelf());
        case 2: return act::spawn(act::moveBy(0.05f, {1, 1}), call, act::call(trouble()));
        case 3: return act::ease(Ease::backInOut, act::sequence(act::moveBy(0.05f, {1, 1}), call, act::fadeOut(0.03f)));
        default: return act::sequence(act::removeSelf(pick(2)), call);
        }
    }

    void meddleOnce() {
        Node* const one = node();
        // A change with several labels comes up more often: five of the 24 add a node, which keeps
        // enough of them on stage.
        switch (pick(24)) {
        case 0:
        case 1:
        // Nothing keeps the two picks apart, so a node may be added to itself or below its own
        // child, and add has to cope.
        case 2: node()->add(one, pick(5) - 2); break;
        case 3:
        case 4:
            if (stage().scene()) stage().scene()->add(one);
            break;
        case 5: one->leave(); break;
        case 6: one->detach(); break;
        case 7: one->clear(); break;
        // May let go of the last reference, so a node can end in the middle of its own callback.
        case 8: _nodes[pick(int(_nodes.size()))] = Creature::create(*this); break;
        case 9:
        case 10: one->run(action()); break;
        case 11: one->run(act::repeatForever(action()))->setTag(pick(2)); break;
        case 12: one->haltTagged(pick(2)); break;
        case 13: one->haltAll(); break;
        case 14:
        case 15: one->every(key(), 0.01f * float(pick(4)), trouble(), {.runs = unsigned(pick(3))}); break;
        case 16: one->cancel(key()); break;
        case 17: pick(2) ? one->updateEachFrame(pick(3)) : one->stopUpdates(); break;
        case 18: {
            auto* listener = TouchListener::create(one, pick(2));
            listener->began = [this](Touch*, TouchEvent*) {
                meddle();
                return pick(2) == 0;
            };
            listener->moved = listener->ended = listener->cancelled = trouble();
            break;
        }
        case 19:
            // Tied to a node or with a number from -1 to 1. The second kind does not go away with
            // a node.
            pick(2) ? events().listen(Event<>{key()}, trouble(), one)
                    : events().listen(Event<>{key()}, trouble(), pick(3) - 1);
            break;
        case 20: pick(6) ? events().send(Event<>{key()}) : events().removeAll(key()); break;
        case 21: one->setLocalZ(pick(5) - 2); break;
        case 22: pick(2) ? stage().push(Scene::create()) : stage().pop(); break;
        case 23: runOnEngineThread(trouble()); break;
        }
    }

    // Stands before _nodes and so outlives them: nodes draw from it even when the world is quiet.
    std::mt19937 _chance;
    std::vector<RefPtr<Node>> _nodes;
    int _depth = 0;
};

TEST(TurmoilTest, everyCallbackMayChangeTheWorld) {
    // Keeps the engine's messages about all this out of the output; the old sink is put back at
    // the end.
    const LogSink before = setLogSink([](const std::string&) {});
    for (uint32_t seed = 1; seed <= 60; ++seed) {
        SCOPED_TRACE(seed);
        Runner runner({.graphics = false});
        stage().run(Scene::create());
        runner.step();
        const Runner::Counts empty = runner.counts();
        {
            World world(seed);
            for (int frame = 0; frame < 120; ++frame) {
                world.meddle();
                // Three fingers take turns, but one is lifted just every fourth frame, so many go
                // down again without having been up.
                runner.touchDown(frame % 3, {});
                runner.touchMove(frame % 3, {float(frame), 0});
                if (frame % 4 == 0) runner.touchUp(frame % 3, {});
                runner.step();
            }
            // Has to come before the scenes are taken down, as nodes that leave would otherwise
            // make new trouble.
            world.quiet = true;
            while (stage().countScenes() > 1) stage().pop();
            runner.step();
            stage().run(Scene::create());
            runner.step();
            // Listeners without a node would stay behind with a pointer to the world.
            for (const char* key : {"a", "b", "c"}) events().removeAll(key);
        }
        runner.step();
        // Compared one by one, so that a failure tells which kind was left over.
        EXPECT_EQ(runner.counts().nodes, empty.nodes);
        EXPECT_EQ(runner.counts().timers, empty.timers);
        EXPECT_EQ(runner.counts().actions, empty.actions);
        EXPECT_EQ(runner.counts().listeners, empty.listeners);
    }
    setLogSink(before);
}

}   // namespace
