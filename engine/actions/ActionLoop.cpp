/*
 * Runs the actions of nodes frame by frame, while those same actions may halt, restart or remove
 * things. `run` appends an action to its node's list; `step` visits the lists of nodes on stage,
 * where `stepList` and `stepAction` step the entries and take out what is done. During a frame,
 * halted actions leave null entries behind and wait in `takenOff`, and nodes to be removed wait in
 * `leaving` until the turn is over. `turn`, `turnAction` and `turnTakenOff` tell nested calls
 * where the frame stands.
 */
#include "engine/actions/ActionLoop.h"

#include "engine/app/Services.h"
#include "engine/nodes/Node.h"
#include "engine/schedule/Scheduler.h"

#include <deque>
#include <utility>

namespace engine {

// The actions of one node, in the order they were run. Those taken off become null until the list's next turn.
struct Node::RunningActions {
    struct Entry {
        RefPtr<Action> action;
        uint32_t frame;   // in which it was run
        bool started;     // has taken part in a frame
    };

    Node* node = nullptr;   // null: the list is free after this frame
    std::vector<Entry> entries;
    int count = 0;

    // `count` leaves out the null entries, so a difference from the size means there are gaps.
    // Closing them moves entries, which must not happen while `stepList` walks this list by index.
    void closeGaps() {
        if (size_t(count) != entries.size()) std::erase_if(entries, [](const Entry& entry) { return !entry.action; });
    }
};

struct ActionLoop::State {
    using List = Node::RunningActions;
    static constexpr size_t kUsualActions = 4;   // lists go from node to node: with this room they seldom grow

    // A deque keeps its elements in place as it grows; nodes, `lists` and `free` all point into
    // it.
    std::deque<List> all;
    std::vector<List*> lists, free;
    std::vector<RefPtr<Action>> takenOff;   // while a frame is under way: they may still be running
    int count = 0;

    // Whose action is stepped at the moment.
    List* turn = nullptr;
    const Node* turnNode = nullptr;
    Action* turnAction = nullptr;
    bool turnTakenOff = false;
    struct Leaving {
        RefPtr<Node> node;
        bool cleanUp;
    };
    std::vector<Leaving> leaving;

    List* take(Node* node) {
        if (free.empty()) {
            free.push_back(&all.emplace_back());
            free.back()->entries.reserve(kUsualActions);
        }
        List* list = free.back();
        free.pop_back();
        list->node = node;
        lists.push_back(list);
        return list;
    }

    // The list is in order before the action is let go, for that may come back here.
    RefPtr<Action> takeOut(List* list, size_t index) {
        RefPtr<Action> action = std::move(list->entries[index].action);
        action->_runner = nullptr;
        --list->count;
        --count;
        // Tells `stepAction` and the composites that the action in hand must not go on.
        if (action == turnAction) turnTakenOff = true;
        return action;
    }

    // During a frame the action may still be on the call stack, so it is parked with its target
    // intact. Otherwise the target is cleared, unless the action runs again already.
    void letGo(RefPtr<Action> action) {
        if (turn)
            takenOff.push_back(std::move(action));
        else if (!action->_runner)
            action->_target = nullptr;
    }

    void stepAction(List* list, size_t index, float seconds) {
        {
            auto& entry = list->entries[index];
            turnAction = entry.action;
            turnTakenOff = false;
            // The time before an action's first frame isn't its own, so it gets 0 there.
            seconds = std::exchange(entry.started, true) ? seconds : 0;   // its first frame is its time 0
        }
        Action* action = turnAction;
        action->step(seconds);
        if (!turnTakenOff && action->isDone()) {
            // Taken out before `stop`, which may run this action anew or change the list.
            // `takeOut` raises `turnTakenOff` here too; it is reset so that a natural end doesn't
            // look like a halt.
            const RefPtr<Action> done = takeOut(list, index);
            turnAction = nullptr;
            turnTakenOff = false;
            done->stop();
        }
        turnAction = nullptr;
        turnTakenOff = false;
    }

    void stepList(List* list, uint32_t frame, float seconds) {
        turn = list;
        turnNode = list->node;
        const size_t size = list->entries.size();   // newer ones wait for the next frame
        // `haltAll` clears `list->node`, and an action may take the node off stage; either ends
        // the walk at once.
        for (size_t i = 0; i < size && list->node && turnNode->isOnStage(); ++i) {
            const auto& entry = list->entries[i];
            // Run in this same frame before its list had its turn: it starts with the next one.
            if (!entry.action || entry.frame == frame) continue;
            stepAction(list, i, seconds);
            removeLeaving();
        }
        if (!list->node) return;
        list->closeGaps();
        if (!list->entries.empty()) return;
        // Node and list let go of each other; `step` then puts the list back among the free ones.
        list->node->_actions = nullptr;
        list->node = nullptr;
    }

    void removeLeaving() {
        while (!leaving.empty()) {
            // Moved out first, since leaving may add to the vector. The RefPtr holds the node
            // through the call.
            const Leaving next = std::move(leaving.back());
            leaving.pop_back();
            if (next.cleanUp)
                next.node->leave();
            else
                next.node->detach();
        }
    }
};

ActionLoop::ActionLoop() : _state(std::make_unique<State>()) {}
ActionLoop::~ActionLoop() = default;

void ActionLoop::run(Node* node, Action* action) {
    if (!action) return;
    // Halting may drop the last other reference.
    const RefPtr<Action> held = action;
    halt(action->_runner, action);   // one that runs already begins anew
    if (!node->_actions) node->_actions = _state->take(node);
    auto* list = node->_actions;
    // The list in turn keeps its gaps, as `stepList` is in the middle of it.
    if (list != _state->turn) list->closeGaps();
    list->entries.push_back({action, scheduler().getFrame(), false});
    ++list->count;
    ++_state->count;
    action->_runner = node;
    // Comes last, when the entry, the counts and `_runner` are in order, because starting may call
    // back here.
    action->startWithTarget(node);
}

// Does nothing unless this very node runs the action.
void ActionLoop::halt(const Node* node, Action* action) {
    if (!node || !action || action->_runner != node) return;
    auto* list = node->_actions;
    for (size_t i = 0; i < list->entries.size(); ++i) {
        if (list->entries[i].action != action) continue;
        _state->letGo(_state->takeOut(list, i));
        return;
    }
}

// Searches afresh each round, since a halt may change the list.
void ActionLoop::haltTagged(Node* node, int tag) {
    while (Action* action = firstTagged(node, tag)) halt(node, action);
}

void ActionLoop::haltAll(Node* node) {
    // The node gives up its list first, so an action that is run on it meanwhile gets another
    // list.
    auto* list = std::exchange(node->_actions, nullptr);
    if (!list) return;
    list->node = nullptr;
    for (size_t i = 0; i < list->entries.size(); ++i)
        if (list->entries[i].action) _state->letGo(_state->takeOut(list, i));
}

std::vector<Action*> ActionLoop::tagged(const Node* node, int tag) const {
    std::vector<Action*> found;
    if (!node->_actions) return found;
    for (const auto& entry : node->_actions->entries)
        if (entry.action && entry.action->getTag() == tag) found.push_back(entry.action);
    return found;
}

Action* ActionLoop::firstTagged(const Node* node, int tag) const {
    if (!node->_actions) return nullptr;
    for (const auto& entry : node->_actions->entries)
        if (entry.action && entry.action->getTag() == tag) return entry.action;
    return nullptr;
}

int ActionLoop::count(const Node* node) const {
    return node->_actions ? node->_actions->count : 0;
}

int ActionLoop::count() const {
    return _state->count;
}

void ActionLoop::step(float seconds) {
    const uint32_t frame = scheduler().getFrame();
    auto& lists = _state->lists;
    // Lists taken during the loop wait for the next frame. The index stays valid when the vector
    // grows.
    const size_t size = lists.size();
    for (size_t i = 0; i < size; ++i)
        if (lists[i]->node && lists[i]->node->isOnStage()) _state->stepList(lists[i], frame, seconds);
    _state->turn = nullptr;
    _state->turnNode = nullptr;

    // Moves the lists still in use to the front, in their order. The others hold just null entries
    // by now; `clear` keeps their room for the next node.
    size_t kept = 0;
    for (auto* list : lists) {
        if (list->node) {
            lists[kept++] = list;
            continue;
        }
        list->entries.clear();
        _state->free.push_back(list);
    }
    lists.resize(kept);

    while (!_state->takenOff.empty()) {
        const RefPtr<Action> action = std::move(_state->takenOff.back());
        _state->takenOff.pop_back();
        // An action that was run again in the meantime keeps its new target.
        if (!action->_runner) action->_target = nullptr;
    }
}

void ActionLoop::removeAfterTurn(Node* node, bool cleanUp) {
    _state->leaving.push_back({node, cleanUp});
    // With no action in hand there is no turn to wait for; otherwise `stepList` does the removal
    // after the step.
    if (!_state->turnAction) _state->removeLeaving();
}

// True just for the node whose turn it is, so a composite driven by hand on another node goes on
// undisturbed.
bool ActionLoop::isTakenOff(const Node* node) const {
    return _state->turnTakenOff && _state->turnNode == node;
}

ActionLoop& actionLoop() {
    if (services() && services()->actions) return *services()->actions;
    static auto* idle = new ActionLoop;   // for what is made or ends while no engine runs
    return *idle;
}

}   // namespace engine
