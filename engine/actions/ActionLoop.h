#pragma once

#include "engine/actions/Action.h"

#include <memory>
#include <vector>

namespace engine {

// Steps the actions of all nodes that are on stage. Nodes and the Runner use it; everyone else asks the node.
class ActionLoop {
public:
    ActionLoop();
    ~ActionLoop();

    void run(Node* node, Action* action);
    void halt(const Node* node, Action* action);
    void haltTagged(Node* node, int tag);
    void haltAll(Node* node);
    std::vector<Action*> tagged(const Node* node, int tag) const;
    Action* firstTagged(const Node* node, int tag) const;
    int count(const Node* node) const;
    int count() const;

    // One frame; `seconds` is scaled already.
    void step(float seconds);

    // Out of the parent once the action that asks for it has had its turn, so that it ends naturally; else at once.
    void removeAfterTurn(Node* node, bool cleanUp);

    // For composites, after they called a part: whether it took the action in hand off this node.
    bool isTakenOff(const Node* node) const;

private:
    struct State;
    std::unique_ptr<State> _state;
};

ActionLoop& actionLoop();

}   // namespace engine
