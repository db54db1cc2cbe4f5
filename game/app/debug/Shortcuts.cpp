#include "game/app/debug/Shortcuts.h"

#include "engine/files/Settings.h"
#include "game/app/delegates/FirstChapter.h"
#include "game/app/player/UserDataManager.h"
#include "game/app/updates/FinishedTasks.h"
#include "game/base_story/Classes/Module/BaseStorySystem.h"
#include "game/base_world/tasks/TaskSys.h"
#include "game/merge6/Classes/merge6/config/Constants.h"
#include "game/minigames/MiniGame2System.h"

using namespace bworld;

namespace {

constexpr const char* kFirstTasks[] = {firstchapter::kOpeningTask, "t_sofa", "t_plant"};
constexpr const char* kFirstFurniture[] = {"sofa", "plant"};   // what they restore
constexpr const char* kProloguePart = "vnt5lFv9WbrI";          // comes before all others, where the chain has it

void _forceFinishNode(MultiLinkNode* node, FinishedTasks& marks) {
    const std::string& id = node->getNodeId();
    switch (node->getNodeType()) {
    case MLNT_PART: marks.parts[id] = true; break;
    case MLNT_CHAPTER: marks.chapters[id] = true; break;
    case MLNT_SECTION: marks.sections[id] = true; break;
    case MLNT_TASK: marks.tasks[id] = true; break;
    case MLNT_SUBTASK:
        const std::string& story = static_cast<TaskSubItem*>(node)->getStoryId();
        marks.subTasks[id] = marks.stories[story] = true;
        base_story::BaseStorySystem::getInstance()->fakePlayStory(story);
    }
    MultiLinkNode::Nodes children;
    MultiLinkUtils::getAllChildNodes(node, children);
    for (MultiLinkNode* child : children) _forceFinishNode(child, marks);
}

void _setPreNodesFinish(MultiLinkNode* node, FinishedTasks& marks) {
    MultiLinkNode::Nodes earlier;
    MultiLinkUtils::getAllPreNodes(node, earlier);
    for (MultiLinkNode* done : earlier) _forceFinishNode(done, marks);
}

}   // namespace

void shortcuts::skipEntryStories() {
    ministory2::MiniGame2System::skipStories();
}

void shortcuts::skipFirstChapter() {
    UserData::getInstance()->setChapterFinish(firstchapter::kId, true);
    for (const char* task : kFirstTasks) UserData::getInstance()->setTaskFinish(task, true);
    for (const char* thing : kFirstFurniture) UserData::getInstance()->setObjectState(thing, {"样式2", "显示"});
}

void shortcuts::jumpToLevel(int level) {
    engine::settings().setInt(merge6::kHomeLevelKey, level);
    UserDataManager::getInstance()->setMaxLevel(level);
}

void shortcuts::joinGroupWithItems(bool wandForShelf) {
    engine::settings().setInt(merge6::kGroupKey, merge6::kGroupWithItems);
    engine::settings().setInt(merge6::kFirstLevelsTimeKey, wandForShelf ? merge6::kWandFrom : 0);
}

void shortcuts::jumpToTask(const std::string& taskId) {
    const TaskSys* chain = TaskSys::getInstance();
    const auto task = chain->getTaskItemMap().find(taskId);
    if (task == chain->getTaskItemMap().end()) return;
    UserData::getInstance()->clearObjectData();
    UserData::getInstance()->clearTaskData();

    FinishedTasks marks;
    const auto prologue = chain->getTaskPartMap().find(kProloguePart);
    if (prologue != chain->getTaskPartMap().end()) _forceFinishNode(prologue->second, marks);
    MultiLinkNode* section = task->second->getParentNode();
    _setPreNodesFinish(section->getParentNode(), marks);
    _setPreNodesFinish(section, marks);
    _setPreNodesFinish(task->second, marks);
    marks.save();
}
