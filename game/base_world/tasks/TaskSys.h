#pragma once

#include "engine/base/Single.h"
#include "game/base_world/Listeners.h"
#include "game/base_world/tasks/MultiLinkUtils.h"
#include "game/base_world/tasks/TaskNodes.h"
#include "game/base_world/triggers/TriggerDelegate.h"

#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace bworld {

class TaskParser;

// Hears how the chain of tasks goes on. It may play stories and finish further nodes meanwhile.
class MultiLinkNodeDelegate {
public:
    virtual void onNodeFinish(const MultiLinkNode* node) = 0;
    // Only for an active node. After its end trigger it is finished.
    virtual void onStartTriggered(const MultiLinkNode* node) = 0;
    virtual void onEndTriggered(const MultiLinkNode* node) = 0;

protected:
    ~MultiLinkNodeDelegate() = default;
};

// The chain of tasks: all that there is to do in the home, what of it is open, and what is done.
//
// A node is "triggered" when it is the first active one of its chain, below a triggered parent.
class TaskSys : public trigger::TriggerDelegate, public engine::Singleton<TaskSys> {
public:
    TaskSys();
    virtual ~TaskSys();

    // Once, after the triggers. Without `loadAllSections` a section gets its tasks when they are first asked for. What
    // is wrong in the file is logged and left out. Always true.
    bool parseFile(const std::string& fileName, bool loadAllSections);
    void loadTaskSectionChain(TaskSection* section);

    // --- What is open: these append, in the same order in every run ---
    void getTriggeredChapters(std::vector<TaskChapter*>& out);
    void getTriggeredSections(std::vector<TaskSection*>& out);
    void getTriggeredTasks(std::vector<TaskItem*>& out);
    void getTriggeredSubTasks(std::vector<TaskSubItem*>& out);
    // `Node` is the class of the layer below `parent`.
    template <class Node> static void getTriggeredNodes(MultiLinkNode* parent, std::vector<Node*>& out) {
        MultiLinkNode::Nodes found;
        MultiLinkUtils::getTriggeredChildNodes(parent, found);
        for (MultiLinkNode* node : found) out.push_back(static_cast<Node*>(node));
    }

    // --- What there is, by id ---
    template <class Node> using NodeMap = std::map<std::string, Node*>;
    const NodeMap<TaskPart>& getTaskPartMap() const { return _parts; }
    const NodeMap<TaskChapter>& getTaskChapterMap() const { return _chapters; }
    const NodeMap<TaskSection>& getTaskSectionMap() const { return _sections; }
    const NodeMap<TaskItem>& getTaskItemMap() const { return _tasks; }

    // False for an unknown one.
    bool isTaskFinish(const std::string& id) const;
    bool isSectionFinish(const std::string& id) const;
    bool isChapterFinish(const std::string& id) const;
    void forceFinishAllPreTasks(const std::string& id) {}   // tasks can't be skipped

    // --- News ---
    void registerMultiLinkNodeDelegate(MultiLinkNodeDelegate* delegate);   // each once; not ours
    void unRegisterMultiLinkNodeDelegate(MultiLinkNodeDelegate* delegate);
    void registerTrigger(const std::string& triggerName, MultiLinkNode* node);

    // An end trigger finishes an active node at once, whatever is open below it; but no step before its story is told.
    void onTriggered(const std::string& triggerName) override;
    void onStartTriggered(const std::string& id, const MultiLinkNode* node);
    void onEndTriggered(const std::string& id, const MultiLinkNode* node);
    void onNodeFinish(const std::string& id, const MultiLinkNode* node);

private:
    friend class TaskParser;

    std::vector<std::unique_ptr<MultiLinkNode>> _nodes;
    NodeMap<TaskPart> _parts;
    NodeMap<TaskChapter> _chapters;
    NodeMap<TaskSection> _sections;
    NodeMap<TaskItem> _tasks;
    std::unique_ptr<TaskParser> _parser;
    std::unordered_map<std::string, MultiLinkNode::Nodes> _triggerNodes;   // by trigger
    Listeners<MultiLinkNodeDelegate> _delegates;
};

}   // namespace bworld
