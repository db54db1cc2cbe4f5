#pragma once

#include "game/base_world/tasks/TaskSys.h"
#include "game/proto/TaskChain.pb.h"

#include <unordered_set>

namespace bworld {

// Builds the nodes of `TaskSys` from the task chain's file. A node that several lists name is made at its first
// mention. A name that leads nowhere, or back to where it came from, is logged and makes no link.
class TaskParser {
public:
    explicit TaskParser(TaskSys& system) : _system(system) {}

    bool parseFile(const std::string& fileName, bool loadAllSections);
    // False when the section has its tasks already.
    bool parseSectionFirstChilds(TaskSection* section);

private:
    using Link = taskProtoBase::MutilinkNode;
    template <class Message> using Messages = google::protobuf::Map<std::string, Message>;

    void _createTaskPart(const std::string& name, const taskProtoBase::Part& message);
    TaskChapter* _createTaskChapter(const std::string& name, MultiLinkNode* parent);
    TaskSection* _createTaskSection(const std::string& name, MultiLinkNode* parent);
    TaskItem* _createTaskItem(const std::string& name, MultiLinkNode* parent);
    TaskSubItem* _createTaskSubItem(const std::string& name, TaskItem* task, const taskProtoBase::Task& taskMessage,
                                    TaskSys::NodeMap<TaskSubItem>& made);

    // What is the same on each layer. `create` makes a node for a task type, `fill` gives it what is its own.
    template <class Node, class Message, class Create, class Fill>
    Node* findOrBuild(const std::string& name, MultiLinkNodeType layer, MultiLinkNode* parent,
                      const Messages<Message>& messages, TaskSys::NodeMap<Node>& made, Create create, Fill fill);
    template <class Node>
    Node* _initLinkNode(std::unique_ptr<Node> node, const Link& link, MultiLinkNode* parent, MultiLinkNodeType layer);

    TaskSys& _system;
    std::string _fileName;
    taskProtoBase::TaskConfig _config;
    bool _loadAllSections = false;
    std::unordered_set<const MultiLinkNode*> _unfinished;                // their links are being followed
    std::unordered_map<const TaskSection*, const Link*> _withoutTasks;   // so far
};

}   // namespace bworld
