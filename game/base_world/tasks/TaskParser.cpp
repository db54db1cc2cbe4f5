#include "game/base_world/tasks/TaskParser.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "game/base_world/tasks/TaskFactory.h"
#include "game/base_world/triggers/TriggerModule.h"

#include <set>

namespace bworld {

namespace {

// Gives the node a chain for each of its first children that `create` can make.
template <class Create> void addChildren(MultiLinkNode* node, const taskProtoBase::MutilinkNode& link, Create create) {
    for (const std::string& name : link.firstchildnodes()) {
        if (MultiLinkNode* child = create(name)) node->insertChildNode(child);
    }
}

}   // namespace

bool TaskParser::parseFile(const std::string& fileName, bool loadAllSections) {
    _fileName = fileName;
    _loadAllSections = loadAllSections;
    _withoutTasks.clear();
    if (!engine::files().exists(fileName)) return true;
    if (!_config.ParseFromString(engine::files().text(fileName))) engine::log("tasks: %s is damaged", fileName.c_str());

    std::set<std::string> names;
    for (const auto& [name, part] : _config.partmap()) names.insert(name);
    for (const std::string& name : names) _createTaskPart(name, _config.partmap().at(name));
    return true;
}

bool TaskParser::parseSectionFirstChilds(TaskSection* section) {
    const auto waiting = _withoutTasks.extract(section);
    if (!waiting) return false;
    addChildren(section, *waiting.mapped(), [&](const std::string& name) { return _createTaskItem(name, section); });
    return true;
}

void TaskParser::_createTaskPart(const std::string& name, const taskProtoBase::Part& message) {
    const Link& link = message.linknode();
    TaskPart* part = _initLinkNode(TaskFactory::getInstance()->createTaskPart(link.type()), link, nullptr, MLNT_PART);
    addChildren(part, link, [&](const std::string& child) { return _createTaskChapter(child, part); });
    part->parseCustomData(message.customdata());
    _system._parts[name] = part;
}

TaskChapter* TaskParser::_createTaskChapter(const std::string& name, MultiLinkNode* parent) {
    const auto fill = [this](TaskChapter* chapter, const taskProtoBase::Chapter& message) {
        addChildren(chapter, message.linknode(),
                    [&](const std::string& child) { return _createTaskSection(child, chapter); });
    };
    return findOrBuild(name, MLNT_CHAPTER, parent, _config.chaptermap(), _system._chapters,
                       &TaskFactory::createTaskChapter, fill);
}

TaskSection* TaskParser::_createTaskSection(const std::string& name, MultiLinkNode* parent) {
    const auto fill = [this](TaskSection* section, const taskProtoBase::Section& message) {
        _withoutTasks.emplace(section, &message.linknode());
        if (_loadAllSections || section->isAutomatic()) parseSectionFirstChilds(section);
    };
    return findOrBuild(name, MLNT_SECTION, parent, _config.sectionmap(), _system._sections,
                       &TaskFactory::createTaskSection, fill);
}

TaskItem* TaskParser::_createTaskItem(const std::string& name, MultiLinkNode* parent) {
    const auto fill = [this](TaskItem* task, const taskProtoBase::Task& message) {
        task->init(message.priority(), {message.paramters().begin(), message.paramters().end()});
        TaskSys::NodeMap<TaskSubItem> made;
        addChildren(task, message.linknode(),
                    [&](const std::string& child) { return _createTaskSubItem(child, task, message, made); });
    };
    return findOrBuild(name, MLNT_TASK, parent, _config.itemmap(), _system._tasks, &TaskFactory::createTaskItem, fill);
}

TaskSubItem* TaskParser::_createTaskSubItem(const std::string& name, TaskItem* task,
                                            const taskProtoBase::Task& taskMessage,
                                            TaskSys::NodeMap<TaskSubItem>& made) {
    const auto fill = [](TaskSubItem* subTask, const taskProtoBase::SubTask& message) {
        subTask->init(message.storyid());
    };
    return findOrBuild(name, MLNT_SUBTASK, task, taskMessage.subtaskmap(), made, &TaskFactory::createTaskSubItem, fill);
}

template <class Node, class Message, class Create, class Fill>
Node* TaskParser::findOrBuild(const std::string& name, MultiLinkNodeType layer, MultiLinkNode* parent,
                              const Messages<Message>& messages, TaskSys::NodeMap<Node>& made, Create create,
                              Fill fill) {
    if (const auto known = made.find(name); known != made.end()) {
        if (!_unfinished.contains(known->second)) return known->second;
        engine::log("tasks: %s: \"%s\" comes after itself", _fileName.c_str(), name.c_str());
        return nullptr;
    }
    const auto found = messages.find(name);
    if (found == messages.end()) {
        engine::log("tasks: %s: there is no \"%s\" for \"%s\"", _fileName.c_str(), name.c_str(),
                    parent->getNodeId().c_str());
        return nullptr;
    }

    const Message& message = found->second;
    const Link& link = message.linknode();
    Node* node = made[name] = _initLinkNode((TaskFactory::getInstance()->*create)(link.type()), link, parent, layer);
    _unfinished.insert(node);
    fill(node, message);
    for (const std::string& nextName : link.nextnodes()) {
        if (Node* next = findOrBuild(nextName, layer, parent, messages, made, create, fill)) node->insertNode(next);
    }
    _unfinished.erase(node);
    node->parseCustomData(message.customdata());
    return node;
}

template <class Node>
Node* TaskParser::_initLinkNode(std::unique_ptr<Node> owned, const Link& link, MultiLinkNode* parent,
                                MultiLinkNodeType layer) {
    Node* node = owned.get();
    _system._nodes.push_back(std::move(owned));
    node->initLinkNode(layer, link.type(), link.nodeid(), link.nodename(), link.starttrigger(), link.endtrigger(),
                       link.groupid(), parent);
    for (const std::string& triggerName : {link.starttrigger(), link.endtrigger()}) {
        if (triggerName.empty()) continue;
        // In this order: firings that nobody has heard yet must not reach a node without its links.
        trigger::TriggerModule::getInstance()->setTriggerDelegate(triggerName, &_system);
        _system.registerTrigger(triggerName, node);
    }
    return node;
}

}   // namespace bworld
