#pragma once

#include <map>
#include <string>

namespace behaviac {

class Agent;

// Agents that can be found by name. Holds no agent alive: a destroyed one leaves by itself.
class Context {
public:
    // There is one for all ids.
    static Context& GetContext(int id);

    // Null when no agent has the name.
    Agent* GetInstance(const std::string& name) const;

    // False when another agent has the name.
    bool BindInstance(const std::string& name, Agent* agent);
    void UnbindInstance(const std::string& name);
    void forget(const Agent& agent);

private:
    std::map<std::string, Agent*> _instances;
};

}   // namespace behaviac
