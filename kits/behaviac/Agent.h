#pragma once

#include "kits/behaviac/Context.h"

#include <memory>
#include <string>
#include <vector>

namespace behaviac {

class Run;
struct TreeFile;

template <class T> using vector = std::vector<T>;

// How a tick of a tree, or a call that may take several ticks, stands.
enum EBTStatus : int { BT_INVALID, BT_SUCCESS, BT_FAILURE, BT_RUNNING };

// What a class is called, and the class it comes from (null at the root).
struct ClassLayer {
    const char* name;
    const ClassLayer* base;
};

// Gets the program's agent types described, once, as soon as there is a loader.
void TryStart();

// Whoever lives by a behaviour tree: a block of the map, a gesture, the script of a scene.
//
// A tree may call anything, so an agent can be ticked, sent events or destroyed from inside its own
// tick. Code that goes on after such a call asks isDestroyed(); until the next frame that is safe.
class Agent {
public:
    // A new agent on every call, unless the name is bound in the context: then that agent.
    template <class T> static T* Create(const char* name = nullptr, int contextId = 0, short priority = 0);

    Agent() = default;
    virtual ~Agent() = default;
    Agent(const Agent&) = delete;
    Agent& operator=(const Agent&) = delete;

    // Ends the agent at once: no step or event of it runs any more. Its memory goes with the next frame,
    // so a destructor can run after the owner's and touches only what the agent itself holds.
    void destroy_();
    bool isDestroyed() const { return _destroyed; }

    // Reads a tree for this kind of agent, if that wasn't done before. False when the file is missing or
    // has a mistake, which the log tells; the agent keeps what it has. `force` reads a good file anew:
    // runs under way end with the old one.
    bool btload(const std::string& tree, bool force = false);

    // The next tick starts this loaded tree at its first step.
    void btsetcurrent(const std::string& tree);

    // One tick: goes on at the step that waits, up to the next one that does or to the end. After an end
    // the next tick starts anew. BT_INVALID without a tree; BT_RUNNING inside the agent's own tick and
    // after destroy_().
    EBTStatus btexec();

    // Runs the tree's handler of this event before returning. Nothing happens when the tree isn't running
    // or has no such handler.
    void btonevent(const std::string& event);
    void FireEvent(const std::string& event, const std::string& p0, const std::string& p1 = "",
                   const std::string& p2 = "");

    const std::string& GetName() const { return _name; }

    virtual const ClassLayer& GetHierarchyInfo() const;
    static void LogMessage(const char* text);

private:
    friend class Run;
    void introduce(const char* name);

    std::string _name;
    bool _destroyed = false;
    bool _ticking = false;
    std::shared_ptr<const TreeFile> _file;
    std::shared_ptr<Run> _run;   // shared with the calls that are inside it
};

template <class T> T* Agent::Create(const char* name, int contextId, short priority) {
    TryStart();
    if (name && *name) {
        if (T* bound = dynamic_cast<T*>(Context::GetContext(contextId).GetInstance(name))) return bound;
    }
    T* agent = new T();
    agent->introduce(name);
    return agent;
}

}   // namespace behaviac
