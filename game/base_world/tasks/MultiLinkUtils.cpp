#include "game/base_world/tasks/MultiLinkUtils.h"

#include "game/base_world/tasks/TaskSys.h"

#include <algorithm>
#include <unordered_set>

namespace bworld {

namespace {

using Nodes = MultiLinkUtils::Nodes;
using NodeSet = std::unordered_set<const MultiLinkNode*>;

// Depth first along the next links, each node once. `visit` answers whether to go on behind its node.
template <class Visit> void walk(const Nodes& starts, Visit visit) {
    NodeSet seen;
    Nodes waiting(starts.rbegin(), starts.rend());
    while (!waiting.empty()) {
        MultiLinkNode* node = waiting.back();
        waiting.pop_back();
        if (!seen.insert(node).second || !visit(node)) continue;
        waiting.insert(waiting.end(), node->getNextNodes().rbegin(), node->getNextNodes().rend());
    }
}

void collectAll(const Nodes& starts, Nodes& out) {
    const NodeSet held(out.begin(), out.end());
    walk(starts, [&](MultiLinkNode* node) {
        if (!held.contains(node)) out.push_back(node);
        return true;
    });
}

void collectFirstActive(const Nodes& starts, Nodes& out) {
    const NodeSet held(out.begin(), out.end());
    walk(starts, [&](MultiLinkNode* node) {
        if (!node->isActive()) return true;
        if (!held.contains(node)) out.push_back(node);
        return false;
    });
}

}   // namespace

void MultiLinkUtils::checkChainCompletion(MultiLinkNode* node) {
    if (node->isNodeFinish() || !node->isEndTriggered()) return;
    node->setNodeFinish(true);
    TaskSys::getInstance()->onNodeFinish(node->getNodeId(), node);
    checkParentCompletion(node);
}

void MultiLinkUtils::checkParentCompletion(MultiLinkNode* node) {
    MultiLinkNode* parent = node->getParentNode();
    if (!parent) return;
    bool isAllFinished = true;
    walk(parent->getFirstChildNodes(),
         [&](MultiLinkNode* child) { return isAllFinished = isAllFinished && child->isNodeFinish(); });
    if (isAllFinished) checkChainCompletion(parent);
}

void MultiLinkUtils::getAllNextNodes(MultiLinkNode* node, Nodes& out) {
    collectAll(node->getNextNodes(), out);
}

void MultiLinkUtils::getAllChildNodes(MultiLinkNode* parent, Nodes& out) {
    collectAll(parent->getFirstChildNodes(), out);
}

void MultiLinkUtils::getNextTriggeredLinkNodes(MultiLinkNode* node, Nodes& out) {
    collectFirstActive({node}, out);
}

void MultiLinkUtils::getTriggeredChildNodes(MultiLinkNode* parent, Nodes& out) {
    collectFirstActive(parent->getFirstChildNodes(), out);
}

void MultiLinkUtils::getAllPreNodes(MultiLinkNode* node, Nodes& out) {
    NodeSet seen;
    Nodes waiting = node->getPreNodes();
    while (!waiting.empty()) {
        MultiLinkNode* before = waiting.back();
        waiting.pop_back();
        if (!seen.insert(before).second) continue;
        out.push_back(before);
        waiting.insert(waiting.end(), before->getPreNodes().begin(), before->getPreNodes().end());
    }
    std::ranges::reverse(out);
}

Nodes MultiLinkUtils::getNextNodes(MultiLinkNode* node, int depth) {
    Nodes found;
    if (depth == 0) return found;
    for (MultiLinkNode* next : node->getNextNodes()) {
        found.push_back(next);
        std::ranges::copy(getNextNodes(next, std::max(depth, 0) - 1), std::back_inserter(found));
    }
    return found;
}

}   // namespace bworld
