#pragma once

namespace bworld {

class MultiLinkNode;

// Hears how the chain of tasks goes on.
class MultiLinkNodeDelegate {
public:
    virtual void onNodeFinish(const MultiLinkNode* node) = 0;
    virtual void onStartTriggered(const MultiLinkNode* node) = 0;
    virtual void onEndTriggered(const MultiLinkNode* node) = 0;

protected:
    ~MultiLinkNodeDelegate() = default;
};

// The chain of tasks: which are open, and which are done.
class TaskSys {
public:
    static TaskSys* getInstance();

    void registerMultiLinkNodeDelegate(MultiLinkNodeDelegate* delegate);   // each once; not ours
};

}   // namespace bworld
