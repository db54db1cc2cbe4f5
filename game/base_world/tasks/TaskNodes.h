#pragma once

#include "game/base_world/tasks/MultiLinkNode.h"

#include <string>
#include <unordered_map>

// The five layers of the task chain. Each keeps its finish flags apart from the others'.
namespace bworld {

class TaskPart : public MultiLinkNode {
public:
    bool isNodeFinish() const override;
    void setNodeFinish(bool finished) override;
};

class TaskChapter : public MultiLinkNode {
public:
    bool isNodeFinish() const override;
    void setNodeFinish(bool finished) override;
};

class TaskSection : public MultiLinkNode {
public:
    bool isNodeFinish() const override;
    void setNodeFinish(bool finished) override;
};

// A row of the task board.
class TaskItem : public MultiLinkNode {
public:
    using Parameters = std::unordered_map<std::string, std::string>;
    bool init(int priority, const Parameters& params);
    int getPriority() const { return _priority; }
    const Parameters& getParamters() const { return _params; }

    bool isNodeFinish() const override;
    void setNodeFinish(bool finished) override;

private:
    int _priority = 0;
    Parameters _params;
};

// One step of a task: a story. Where it has an end trigger, both must have come, in any order.
class TaskSubItem : public MultiLinkNode {
public:
    bool init(const std::string& storyId);
    const std::string& getStoryId() const { return _storyId; }
    bool isTold() const;   // its story was played to its end, or it has none

    bool isActive() override;   // not while only its end trigger is missing
    bool isNodeFinish() const override;
    void setNodeFinish(bool finished) override;

private:
    std::string _storyId;
};

}   // namespace bworld
