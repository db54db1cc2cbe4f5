#pragma once

#include "kits/behaviac/Agent.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace zyrutils {

// Whoever on the home map lives by a behaviour tree: a block, a gesture, a piece of furniture. Its owner starts a run
// for each event; the tree reacts in that very call, goes on frame by frame, and tells how it ended.
//
// Made by `behaviac::Agent::Create<T>()`, ended by `destroy_()`, at any time: also while it runs, from its own tree or
// from its callback. A destroyed agent is ticked no more and calls nobody.
class ZUBehaviacTree : public behaviac::Agent {
public:
    using Data = std::map<std::string, std::string>;
    using Done = std::function<void(bool success)>;

    ~ZUBehaviacTree() override;

    // With or without ".xml". False leaves the present tree.
    bool loadBt(const std::string& name);

    // Takes the event of a run into the properties that the tree reads.
    virtual void setData(const Data&) {}

    // A tree that runs already goes on with the new data, and its old callback is dropped. `done` may start the next
    // run; then `releaseWhenDone` of that one counts.
    void runBehaviacTree(const Data& data = {}, Done done = {}, bool releaseWhenDone = false);
    bool isRunning() const { return _running && !isDestroyed(); }

    void _update();   // one tick

    // For methods that take time; the tree calls them in each tick. The first call starts `action` and answers
    // BT_RUNNING, as do all until the action has called back. The next one tells the result, once. A call with another
    // name abandons the action under way.
    behaviac::EBTStatus _runIntervalAction(std::string_view name, const std::function<void(Done)>& action);

private:
    friend class ZUBehaviacTreeManger;

    bool _running = false;
    bool _releaseWhenDone = false;
    bool _isListed = false;   // with the manager
    Done _doneCallback;
    std::string _intervalActionName;
    std::shared_ptr<behaviac::EBTStatus> _intervalActionStatus;   // one for each action, so late answers reach nobody
};

}   // namespace zyrutils
