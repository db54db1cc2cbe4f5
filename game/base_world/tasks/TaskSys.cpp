#include "game/base_world/tasks/TaskSys.h"

#include "game/base_world/saves/UserData.h"
#include "game/base_world/tasks/TaskParser.h"
#include "game/base_world/tasks/TaskUpdateChecker.h"

namespace bworld {

namespace {

template <class Node> bool isFinished(const TaskSys::NodeMap<Node>& nodes, const std::string& id) {
    const auto found = nodes.find(id);
    return found != nodes.end() && found->second->isNodeFinish();
}

// Whether its end trigger finishes it now. Before a step is told the trigger only counts, and the story's end finishes
// the step. Afterwards it waits for nothing else, though an update may have put new work before it.
bool isEnding(MultiLinkNode* node) {
    const auto* step = node->getNodeType() == MLNT_SUBTASK ? static_cast<const TaskSubItem*>(node) : nullptr;
    return step && !step->getStoryId().empty() ? step->isTold() && !step->isNodeFinish() : node->isActive();
}

}   // namespace

TaskSys::TaskSys() : _parser(std::make_unique<TaskParser>(*this)) {}
TaskSys::~TaskSys() = default;

bool TaskSys::parseFile(const std::string& fileName, bool loadAllSections) {
    return _parser->parseFile(fileName, loadAllSections);
}

void TaskSys::loadTaskSectionChain(TaskSection* section) {
    if (section) _parser->parseSectionFirstChilds(section);
}

// --- What is open ---

void TaskSys::getTriggeredChapters(std::vector<TaskChapter*>& out) {
    for (const auto& [id, part] : _parts) {
        if (part->isActive()) getTriggeredNodes(part, out);
    }
}

void TaskSys::getTriggeredSections(std::vector<TaskSection*>& out) {
    std::vector<TaskChapter*> chapters;
    getTriggeredChapters(chapters);
    for (TaskChapter* chapter : chapters) getTriggeredNodes(chapter, out);
}

void TaskSys::getTriggeredTasks(std::vector<TaskItem*>& out) {
    std::vector<TaskSection*> sections;
    getTriggeredSections(sections);
    for (TaskSection* section : sections) {
        loadTaskSectionChain(section);
        getTriggeredNodes(section, out);
    }
}

void TaskSys::getTriggeredSubTasks(std::vector<TaskSubItem*>& out) {
    std::vector<TaskItem*> tasks;
    getTriggeredTasks(tasks);
    for (TaskItem* task : tasks) getTriggeredNodes(task, out);
}

bool TaskSys::isTaskFinish(const std::string& id) const {
    return isFinished(_tasks, id);
}

bool TaskSys::isSectionFinish(const std::string& id) const {
    return isFinished(_sections, id);
}

bool TaskSys::isChapterFinish(const std::string& id) const {
    return isFinished(_chapters, id);
}

// --- News ---

void TaskSys::registerMultiLinkNodeDelegate(MultiLinkNodeDelegate* delegate) {
    _delegates.add(delegate);
}

void TaskSys::unRegisterMultiLinkNodeDelegate(MultiLinkNodeDelegate* delegate) {
    _delegates.remove(delegate);
}

void TaskSys::registerTrigger(const std::string& triggerName, MultiLinkNode* node) {
    MultiLinkNode::Nodes& nodes = _triggerNodes[triggerName];
    if (!std::ranges::count(nodes, node)) nodes.push_back(node);
}

void TaskSys::onTriggered(const std::string& triggerName) {
    const auto found = _triggerNodes.find(triggerName);
    if (found == _triggerNodes.end()) return;
    UserData::getInstance()->setTriggered(triggerName, true);
    for (MultiLinkNode* node : MultiLinkNode::Nodes(found->second)) {   // a delegate may load further sections
        if (triggerName == node->getStartTriggerName()) {
            TaskUpdateChecker::openAbove(node);
            if (node->isActive()) onStartTriggered(node->getNodeId(), node);
        } else if (triggerName == node->getEndTriggerName() && isEnding(node)) {
            onEndTriggered(node->getNodeId(), node);
            MultiLinkUtils::checkChainCompletion(node);
        }
    }
}

void TaskSys::onStartTriggered(const std::string&, const MultiLinkNode* node) {
    _delegates.tell(&MultiLinkNodeDelegate::onStartTriggered, node);
}

void TaskSys::onEndTriggered(const std::string&, const MultiLinkNode* node) {
    _delegates.tell(&MultiLinkNodeDelegate::onEndTriggered, node);
}

void TaskSys::onNodeFinish(const std::string&, const MultiLinkNode* node) {
    _delegates.tell(&MultiLinkNodeDelegate::onNodeFinish, node);
}

}   // namespace bworld
