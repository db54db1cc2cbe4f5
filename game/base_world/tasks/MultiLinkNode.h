#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace bworld {

enum MultiLinkNodeType { MLNT_PART = 0, MLNT_CHAPTER = 1, MLNT_SECTION = 2, MLNT_TASK = 3, MLNT_SUBTASK = 4 };

inline constexpr std::string_view kAutomaticTask = "AUTO";   // the task type of what plays by itself

// One thing to do in the home, on one of five layers: parts hold chapters, these sections (the days), these tasks, and
// these sub-tasks. Under one parent, nodes follow each other in chains, which may fork and join but never go round.
//
// Whether a node is finished is part of the player's progress; whether it is open is worked out at each question. All
// nodes belong to `TaskSys` and live as long as it does.
class MultiLinkNode {
public:
    using Nodes = std::vector<MultiLinkNode*>;

    virtual ~MultiLinkNode() = default;

    void initLinkNode(MultiLinkNodeType type, const std::string& taskType, const std::string& nodeId,
                      const std::string& nodeName, const std::string& startTriggerName,
                      const std::string& endTriggerName, const std::string& groupId, MultiLinkNode* parent);
    // No link leads to a node of another group of players than this player's.
    void insertNode(MultiLinkNode* next);
    void insertChildNode(MultiLinkNode* child);

    // Open to be played: not finished, after finished nodes, and its start trigger has fired. The head of a chain comes
    // after those that its nearest ancestor comes after.
    virtual bool isActive();
    // True without a trigger.
    virtual bool isStartTriggered() const;
    virtual bool isEndTriggered() const;
    virtual bool isPreNodesFinish();
    virtual bool isNodeFinish() const = 0;
    virtual void setNodeFinish(bool finished) = 0;
    // For the node classes of other modules: what the file holds for them.
    virtual bool parseCustomData(const std::string& data) { return false; }

    const Nodes& getNextNodes() const { return _nextNodes; }
    const Nodes& getPreNodes() const { return _preNodes; }
    const Nodes& getFirstChildNodes() const { return _firstChildNodes; }   // the heads of the chains below
    MultiLinkNode* getParentNode() const { return _parent; }               // null for a part

    MultiLinkNodeType getNodeType() const { return _nodeType; }
    const std::string& getTaskType() const { return _taskType; }
    bool isAutomatic() const { return _taskType == kAutomaticTask; }
    const std::string& getNodeId() const { return _nodeId; }
    const std::string& getNodeName() const { return _nodeName; }
    const std::string& getStartTriggerName() const { return _startTriggerName; }
    const std::string& getEndTriggerName() const { return _endTriggerName; }
    const std::string& getGroupId() const { return _groupId; }

private:
    bool isForThisPlayer() const;

    Nodes _nextNodes, _preNodes, _firstChildNodes;
    MultiLinkNode* _parent = nullptr;
    MultiLinkNodeType _nodeType = MLNT_PART;
    std::string _taskType, _nodeId, _nodeName, _startTriggerName, _endTriggerName, _groupId;
};

}   // namespace bworld
