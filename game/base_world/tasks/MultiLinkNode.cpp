#include "game/base_world/tasks/MultiLinkNode.h"

#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/WorldNames.h"
#include "game/base_world/triggers/TriggerModule.h"

#include <algorithm>

namespace bworld {

namespace {

bool isReached(const std::string& triggerName) {
    return triggerName.empty() || trigger::TriggerModule::getInstance()->getTriggeredTimes(triggerName) > 0;
}

}   // namespace

void MultiLinkNode::initLinkNode(MultiLinkNodeType type, const std::string& taskType, const std::string& nodeId,
                                 const std::string& nodeName, const std::string& startTriggerName,
                                 const std::string& endTriggerName, const std::string& groupId, MultiLinkNode* parent) {
    _nodeType = type;
    _taskType = taskType;
    _nodeId = nodeId;
    _nodeName = nodeName;
    _startTriggerName = startTriggerName;
    _endTriggerName = endTriggerName;
    _groupId = groupId;
    _parent = parent;
}

void MultiLinkNode::insertNode(MultiLinkNode* next) {
    if (next->isForThisPlayer()) _nextNodes.push_back(next);
    if (isForThisPlayer()) next->_preNodes.push_back(this);
}

void MultiLinkNode::insertChildNode(MultiLinkNode* child) {
    if (child->isForThisPlayer()) _firstChildNodes.push_back(child);
}

bool MultiLinkNode::isActive() {
    if (isNodeFinish()) return false;
    MultiLinkNode* follower = this;
    while (follower && follower->_preNodes.empty()) follower = follower->_parent;
    return (!follower || follower->isPreNodesFinish()) && isStartTriggered();
}

bool MultiLinkNode::isStartTriggered() const {
    return isReached(_startTriggerName);
}

bool MultiLinkNode::isEndTriggered() const {
    return isReached(_endTriggerName);
}

bool MultiLinkNode::isPreNodesFinish() {
    return std::ranges::all_of(_preNodes, &MultiLinkNode::isNodeFinish);
}

bool MultiLinkNode::isForThisPlayer() const {
    if (_groupId == names::kDefaultGroup) return true;
    BaseWorldDelegate* delegate = BaseWorldSys::getInstance()->getBaseWorldDelegate();
    return delegate && _groupId == delegate->getTaskChainAbTestGroupId();
}

}   // namespace bworld
