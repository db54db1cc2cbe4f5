#pragma once

#include "game/base_world/tasks/MultiLinkNode.h"

#include <string>

namespace bworld {

// For a start with an old save. A newer version of the game may have added work behind what the player had finished:
// whatever is marked as finished above such work would hide it for ever, and is opened again.
class TaskUpdateChecker {
public:
    // Each looks at its layer and those above, in that part; "" means all parts.
    void checkUpdateChapter(const std::string& partId) { checkDownTo(MLNT_CHAPTER, partId); }
    void checkUpdateSection(const std::string& partId) { checkDownTo(MLNT_SECTION, partId); }
    void checkUpdateTask(const std::string& partId) { checkDownTo(MLNT_TASK, partId); }

    // Or it has taken away the last open work of a task, day or chapter, which nothing else would ever finish. Tells no
    // delegate: this is nothing that the player does.
    static void finishWhatIsWhole();

private:
    static void checkDownTo(MultiLinkNodeType lowest, const std::string& partId);
    static void _check(const MultiLinkNode::Nodes& layer);
    static void _traverseUpwards(MultiLinkNode* node);
};

}   // namespace bworld
