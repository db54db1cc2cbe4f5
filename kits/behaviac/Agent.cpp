/*
 * Ties an agent to the tree it runs. btload has the workspace read a tree, btsetcurrent makes a
 * Run of it, and btexec and FireEvent work on that Run. As a step may call back into the agent,
 * both hold the Run themselves while they are inside it.
 */
#include "kits/behaviac/Agent.h"

#include "kits/behaviac/Log.h"
#include "kits/behaviac/Tree.h"
#include "kits/behaviac/Workspace.h"

namespace behaviac {

void Agent::introduce(const char* name) {
    // All unnamed agents share this count, whatever their type, so no two of them get the same
    // number.
    static unsigned count = 0;
    _name = name && *name ? name : GetHierarchyInfo().name + ("_" + std::to_string(++count));
}

void Agent::destroy_() {
    if (_destroyed) return;
    // Set before the rest, so that a second call can't give the same pointer to the workspace
    // twice.
    _destroyed = true;
    Context::GetContext(0).forget(*this);
    Workspace::get().bury(std::unique_ptr<Agent>(this));
}

bool Agent::btload(const std::string& tree, bool force) {
    return Workspace::get().load(tree, *this, force);
}

void Agent::btsetcurrent(const std::string& tree) {
    auto file = Workspace::get().find(tree, *this);
    if (!file) return;
    _file = std::move(file);
    _run = std::make_shared<Run>(_file->tree);
}

EBTStatus Agent::btexec() {
    if (_destroyed || _ticking) return BT_RUNNING;
    if (!_run) return BT_INVALID;

    // A tree that was read anew is taken up only between two runs, and only if it fits this agent.
    // Otherwise the old Run goes on with the tree it has.
    const bool readAnew = !_run->isRunning() && _run->tree() != _file->tree;
    if (readAnew && _file->tree->fits(*this)) _run = std::make_shared<Run>(_file->tree);

    const auto run = _run;   // a step may give the agent another tree
    _ticking = true;
    const EBTStatus status = run->tick(*this);
    _ticking = false;
    return status;
}

void Agent::btonevent(const std::string& event) {
    FireEvent(event, "");
}

void Agent::FireEvent(const std::string& event, const std::string& p0, const std::string& p1, const std::string& p2) {
    if (_destroyed || !_run) return;
    // A handler may set another tree, which replaces _run. This copy keeps the old Run alive until
    // handle returns.
    const auto run = _run;
    run->handle(*this, event, {p0, p1, p2});
}

const ClassLayer& Agent::GetHierarchyInfo() const {
    static const ClassLayer root{"behaviac::CTagObject", nullptr};
    static const ClassLayer layer{"behaviac::Agent", &root};
    return layer;
}

void Agent::LogMessage(const char* text) {
    writeLog(text ? text : "");
}

}   // namespace behaviac
