#include "game/base_world/tasks/TaskNodes.h"

#include "game/base_world/saves/UserData.h"

namespace bworld {

bool TaskPart::isNodeFinish() const {
    return UserData::getInstance()->getPartFinish(getNodeId());
}

void TaskPart::setNodeFinish(bool finished) {
    UserData::getInstance()->setPartFinish(getNodeId(), finished);
}

bool TaskChapter::isNodeFinish() const {
    return UserData::getInstance()->getChapterFinish(getNodeId());
}

void TaskChapter::setNodeFinish(bool finished) {
    UserData::getInstance()->setChapterFinish(getNodeId(), finished);
}

bool TaskSection::isNodeFinish() const {
    return UserData::getInstance()->getSectionFinish(getNodeId());
}

void TaskSection::setNodeFinish(bool finished) {
    UserData::getInstance()->setSectionFinish(getNodeId(), finished);
}

bool TaskItem::init(int priority, const Parameters& params) {
    _priority = priority;
    _params = params;
    return true;
}

bool TaskItem::isNodeFinish() const {
    return UserData::getInstance()->getTaskFinish(getNodeId());
}

void TaskItem::setNodeFinish(bool finished) {
    UserData::getInstance()->setTaskFinish(getNodeId(), finished);
}

bool TaskSubItem::init(const std::string& storyId) {
    _storyId = storyId;
    return true;
}

bool TaskSubItem::isTold() const {
    return _storyId.empty() || UserData::getInstance()->getStoryFinish(_storyId);
}

bool TaskSubItem::isActive() {
    return (!isTold() || isEndTriggered()) && MultiLinkNode::isActive();
}

bool TaskSubItem::isNodeFinish() const {
    return UserData::getInstance()->getSubTaskFinish(getNodeId());
}

void TaskSubItem::setNodeFinish(bool finished) {
    UserData::getInstance()->setSubTaskFinish(getNodeId(), finished);
}

}   // namespace bworld
