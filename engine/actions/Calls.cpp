// The actions that are done at once.

#include "engine/actions/ActionLoop.h"
#include "engine/actions/act.h"
#include "engine/nodes/Node.h"

namespace engine {

namespace {

// Hands the node to a stored function when the action's one update comes. An empty function makes
// an action that does nothing, so the factories below needn't return null. Turned round, it is the
// same call.
class Call : public InstantAction {
public:
    using Function = std::function<void(Node*)>;

    static Call* create(Function f) {
        auto* action = new Call;
        action->autorelease();
        action->_function = std::move(f);
        return action;
    }
    void update(float) override {
        if (_function) _function(_target);
    }
    Call* clone() const override { return create(_function); }
    Call* reverse() const override { return clone(); }

private:
    Function _function;
};

}   // namespace

namespace act {

FiniteAction* call(std::function<void()> f) {
    // Wrapped in the lambda, an empty function would no longer look empty and would throw when
    // called.
    if (!f) return callWithNode({});
    return callWithNode([f = std::move(f)](Node*) { f(); });
}

FiniteAction* callWithNode(std::function<void(Node*)> f) {
    return Call::create(std::move(f));
}

FiniteAction* callMember(Ref* target, void (Ref::*member)(Node*)) {
    if (!target || !member) return callWithNode({});
    // The captured RefPtr keeps the target as long as the action or a clone of it lives.
    return callWithNode([target = RefPtr<Ref>(target), member](Node* node) { (target.get()->*member)(node); });
}

FiniteAction* show() {
    return callWithNode([](Node* node) { node->setVisible(true); });
}

FiniteAction* hide() {
    return callWithNode([](Node* node) { node->setVisible(false); });
}

FiniteAction* removeSelf(bool cleanUp) {
    // The node is still running this action, so the removal waits for the end of the turn. In a
    // sequence, later parts may still run in the same step before the node goes.
    return callWithNode([cleanUp](Node* node) { actionLoop().removeAfterTurn(node, cleanUp); });
}

FiniteAction* sequence(const std::vector<FiniteAction*>& parts) {
    return Sequence::create(parts);
}

FiniteAction* spawn(const std::vector<FiniteAction*>& parts) {
    return Spawn::create(parts);
}

// Null when there is no inner action, unlike a sequence or spawn, which skips null parts.
Action* repeatForever(FiniteAction* inner) {
    return RepeatForever::create(inner);
}

SpeedAction* speed(Action* inner, float factor) {
    return SpeedAction::create(inner, factor);
}

}   // namespace act
}   // namespace engine
