/*
 * Runs behaviour trees whose methods turn back on the agent that is just being ticked: they tick
 * it, fire events at it, destroy it or give it another tree. These tests share the tree in `steps`
 * and put functions into `acts` under the word that a step passes to `act`; the order of words in
 * `calls` then shows which steps were done. The last test stands apart and covers the names of
 * agents in a context.
 */
#include "tests/behaviac/Walker.h"

using namespace behaviac;

namespace probe {

// A method of a tree may do anything to the agent that is just being ticked.
class CallsFromInside : public TreeTest {
protected:
    const std::string steps = tree(R"(
        <local name="text" type="string" value="a text that is too long for a short string"/>
        <on event="nudge"><call name="act" p0="var $0"/><call name="say" p0="var $1"/></on>
        <call name="act" p0="first"/>
        <call name="act" p0="var text"/>
        <call name="say" p0="last"/>)");
    // Must equal the value of `text` in the tree. A string of this length lives on the heap, so
    // the step passes on more than a small inner buffer.
    const std::string longText = "a text that is too long for a short string";
    Walker* self = walker(steps);
};

TEST_F(CallsFromInside, tickTheAgentItself) {
    // The inner tick is turned away with `BT_RUNNING` and does no step; otherwise words would show
    // up twice in `calls`.
    self->acts["first"] = [this] { EXPECT_EQ(self->btexec(), BT_RUNNING); };
    EXPECT_EQ(self->btexec(), BT_SUCCESS);
    EXPECT_EQ(self->calls, "first " + longText + " last ");
}

TEST_F(CallsFromInside, fireAnEventAtTheAgent) {
    // Each firing has its own `$0` and `$1`: the outer one still says "end" after the inner one
    // has used "inner" and "inner-end".
    self->acts["first"] = [this] { self->FireEvent("nudge", "outer", "end"); };
    self->acts["outer"] = [this] { self->FireEvent("nudge", "inner", "inner-end"); };
    EXPECT_EQ(self->btexec(), BT_SUCCESS);
    EXPECT_EQ(self->calls, "first outer inner inner-end end " + longText + " last ");
}

TEST_F(CallsFromInside, destroyTheAgent) {
    for (const char* where : {"first", "event"}) {
        SCOPED_TRACE(where);
        auto* victim = Agent::Create<Walker>();
        victim->btload(steps);
        victim->btsetcurrent(steps);
        std::string calls;
        victim->onEnd = [&] { calls = victim->calls; };
        // For "first" the next assignment replaces this one, so the agent is destroyed by a step
        // of the tree itself. For "event" this one stays, and the end comes inside the event that
        // it fires.
        victim->acts["first"] = [&] { victim->FireEvent("nudge", "event"); };
        victim->acts[where] = [&] {
            // The second call and the event must change nothing: "late" does not turn up in
            // `calls`.
            victim->destroy_();
            victim->destroy_();
            victim->FireEvent("nudge", "late");
        };
        EXPECT_EQ(victim->btexec(), BT_RUNNING);
        EXPECT_TRUE(victim->isDestroyed());
        EXPECT_EQ(victim->btexec(), BT_RUNNING);
        EXPECT_EQ(calls, "");   // still there until the next frame
        nextFrame();
        EXPECT_EQ(calls, where == std::string("first") ? "first " : "first event ");
    }
}

TEST_F(CallsFromInside, giveTheAgentAnotherTree) {
    const std::string other = tree(R"(<call name="say" p0="other"/>)");
    self->acts[longText] = [&] {
        // The steps that are being done must outlive both the agent's interest and the file's old reading.
        files.texts["/" + steps + ".xml"] = "<tree agent='probe::Walker'/>";
        EXPECT_TRUE(self->btload(steps, true));
        EXPECT_TRUE(self->btload(other));
        self->btsetcurrent(other);
    };
    // The switch ends the old tree before it says "last", and this tick reports running. The new
    // tree begins with the next tick.
    EXPECT_EQ(self->btexec(), BT_RUNNING);
    EXPECT_EQ(self->btexec(), BT_SUCCESS);
    EXPECT_EQ(self->calls, "first " + longText + " other ");
}

TEST_F(CallsFromInside, tickOtherAgents) {
    // Each runs the same steps, and the innermost turns back to the first.
    Walker* second = walker(steps);
    Walker* third = walker(steps);
    self->acts["first"] = [&] { EXPECT_EQ(second->btexec(), BT_SUCCESS); };
    second->acts[longText] = [&] { EXPECT_EQ(third->btexec(), BT_SUCCESS); };
    third->acts["first"] = [&] {
        // `self` is still inside its own tick, two agents further out, so this tick is turned
        // away. The event is carried out at once, though, which puts "hello you" straight after
        // "first".
        EXPECT_EQ(self->btexec(), BT_RUNNING);
        self->FireEvent("nudge", "hello", "you");
    };
    EXPECT_EQ(self->btexec(), BT_SUCCESS);
    EXPECT_EQ(self->calls, "first hello you " + longText + " last ");
    EXPECT_EQ(second->calls, "first " + longText + " last ");
    EXPECT_EQ(third->calls, second->calls);
}

TEST(Agents, haveNamesAndCanBeFoundByThem) {
    Context& context = Context::GetContext(0);
    auto* one = Agent::Create<Walker>();
    auto* two = Agent::Create<Walker>();
    EXPECT_NE(one->GetName(), two->GetName());
    EXPECT_TRUE(one->GetName().starts_with("Walker"));

    EXPECT_TRUE(context.BindInstance("hero", one));
    EXPECT_FALSE(context.BindInstance("hero", two));
    // With a name that is already bound, `Create` hands out the agent that has it and makes no
    // second one.
    EXPECT_EQ(Agent::Create<Walker>("hero"), one);
    EXPECT_EQ(context.GetInstance("hero"), one);

    // The name is free at once, without waiting for the next frame. The destroyed agent cannot
    // take it again, but `two` can.
    one->destroy_();
    EXPECT_EQ(context.GetInstance("hero"), nullptr);
    EXPECT_FALSE(context.BindInstance("hero", one));
    EXPECT_TRUE(context.BindInstance("hero", two));
    context.UnbindInstance("hero");
    EXPECT_EQ(context.GetInstance("hero"), nullptr);
    two->destroy_();
    Workspace::get().setClock(0, 0);
}

}   // namespace probe
