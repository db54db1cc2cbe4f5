#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace behaviac {

class Agent;
struct TreeFile;

// What all agents share: the clock and the trees that were read.
class Workspace {
public:
    static Workspace& get();

    // Where tree files lie. The only format is XML; calls that change nothing cost nothing.
    void setFiles(const std::string& path, int format);

    // Once a frame, outside of any tick. Frees the agents destroyed since the last call.
    void setClock(int frame, double seconds);
    void setTime(double seconds) { _seconds = seconds; }   // at any moment
    int frame() const { return _frame; }
    double seconds() const { return _seconds; }

private:
    friend class Agent;
    bool load(const std::string& tree, const Agent& agent, bool force);
    std::shared_ptr<const TreeFile> find(const std::string& tree, const Agent& agent) const;
    void bury(std::unique_ptr<Agent> agent);

    std::string _path;
    int _frame = 0;
    double _seconds = 0;
    std::unordered_map<std::string, std::shared_ptr<TreeFile>> _files;
    std::vector<std::unique_ptr<Agent>> _destroyed;
};

}   // namespace behaviac
