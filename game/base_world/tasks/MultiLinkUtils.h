#pragma once

#include "game/base_world/tasks/MultiLinkNode.h"

namespace bworld {

// Ways along the chains of tasks, and the rule by which a finished node finishes those above it.
class MultiLinkUtils {
public:
    using Nodes = MultiLinkNode::Nodes;

    // Finishes the node, unless it still waits for its end trigger; then `checkParentCompletion`.
    static void checkChainCompletion(MultiLinkNode* node);
    // The same for the node's parent, when all chains below that one are finished.
    static void checkParentCompletion(MultiLinkNode* node);

    // --- These append what `out` doesn't hold yet, depth first ---
    static void getAllNextNodes(MultiLinkNode* node, Nodes& out);
    static void getAllChildNodes(MultiLinkNode* parent, Nodes& out);   // of all chains directly below
    // The first active nodes from this one on; finished ones, and those that aren't open yet, are passed.
    static void getNextTriggeredLinkNodes(MultiLinkNode* node, Nodes& out);
    static void getTriggeredChildNodes(MultiLinkNode* parent, Nodes& out);   // the same from each head below

    // Appends all nodes that lead to this one, and then reverses `out`: the earliest come first.
    static void getAllPreNodes(MultiLinkNode* node, Nodes& out);
    // Up to so many links away, once for each way there. Below 0: no limit.
    static Nodes getNextNodes(MultiLinkNode* node, int depth);
};

}   // namespace bworld
