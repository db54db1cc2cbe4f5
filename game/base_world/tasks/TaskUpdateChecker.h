#pragma once

#include "game/base_world/tasks/MultiLinkNode.h"

#include <string>

namespace bworld {

// For a start with an old save. A newer version of the game brings its own chain of tasks, while the save still tells
// what was done in the old one. Afterwards the player stands as if the new chain had always been there: nothing that
// was told is sold again, and no new task, day or chapter is hidden. Without an update nothing changes.
class TaskUpdateChecker {
public:
    // Whatever is marked as finished above open work would hide it for ever, and is opened again. Each looks at its
    // layer and those above, in that part; "" means all parts.
    void checkUpdateChapter(const std::string& partId) { checkDownTo(MLNT_CHAPTER, partId); }
    void checkUpdateSection(const std::string& partId) { checkDownTo(MLNT_SECTION, partId); }
    void checkUpdateTask(const std::string& partId) { checkDownTo(MLNT_TASK, partId); }

    // First, for nothing else would ever finish these: steps that were told under another name, or that waited for an
    // end trigger which is gone; and tasks, days and chapters that have lost their last open work. Tells no delegate:
    // this is nothing that the player does.
    static void finishWhatIsWhole();

    // While the game runs: the start trigger of this task, day or chapter has fired, and an update may have put it
    // behind finished work. A finished task stays so for any step.
    static void openAbove(MultiLinkNode* node);

private:
    static void checkDownTo(MultiLinkNodeType lowest, const std::string& partId);
    static void _check(const MultiLinkNode::Nodes& layer);
    // Up to the first that is open. What its end trigger has closed stays so, whatever lies below it.
    static void _traverseUpwards(MultiLinkNode* node);
};

}   // namespace bworld
