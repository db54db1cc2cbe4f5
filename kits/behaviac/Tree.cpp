/*
 * Runs a tree's steps for one agent. tick() and handle() both go through proceed(), but only
 * tick() keeps its position in the run, so a step that is still running is asked again at the next
 * tick.
 */
#include "kits/behaviac/Tree.h"

#include "kits/behaviac/ValueType.h"

namespace behaviac {

Run::Run(std::shared_ptr<const Tree> tree) : _tree(std::move(tree)) {
    _locals.reserve(_tree->locals.size());
    for (const ValueType* type : _tree->locals) _locals.push_back(type->variable());
}

EBTStatus Run::tick(Agent& agent) {
    if (!_running) _position = 0;
    _running = true;
    Frame frame{agent, *this, nullptr};
    const EBTStatus status = proceed(_tree->steps, _position, frame);
    _running = status == BT_RUNNING;
    return status;
}

void Run::handle(Agent& agent, const std::string& event, Parameters parameters) {
    if (!_running) return;
    const auto handler = _tree->handlers.find(event);
    if (handler == _tree->handlers.end()) return;
    Frame frame{agent, *this, parameters.data()};
    // A position of its own leaves the main steps where they wait.
    size_t position = 0;
    proceed(handler->second, position, frame);
}

// Every step may destroy the agent or give it another tree; this run then stops where it is.
EBTStatus Run::proceed(const Steps& steps, size_t& position, Frame& frame) {
    while (position < steps.size()) {
        const Step& step = steps[position];
        const EBTStatus status = step.action ? step.action(frame) : BT_FAILURE;
        // Checked before the status is used, since the step may have ended this run. The agent and
        // the run must stay in memory until here, even if the step destroyed the one or replaced
        // the other.
        if (status == BT_RUNNING || frame.agent._destroyed || frame.agent._run.get() != this) return BT_RUNNING;
        if (status == BT_SUCCESS) {
            ++position;
        } else if (step.otherwise == Step::kFail) {
            return BT_FAILURE;
        } else {
            position = step.otherwise;
        }
    }
    return BT_SUCCESS;
}

}   // namespace behaviac
