#pragma once

#include "engine/base/Life.h"
#include "engine/base/Single.h"
#include "game/base_world/tasks/TaskSys.h"

#include <functional>
#include <set>
#include <string>

namespace bworld {

// Hears of the stories that tasks play.
class TaskPlayerDelegate {
public:
    virtual ~TaskPlayerDelegate() = default;
    virtual void onSubTaskStart(const TaskSubItem* subTask) = 0;
    // Follows each start. Not `completed`: its story has failed or was broken off, or it still waits for its end
    // trigger; when that one fires, it is told again.
    virtual void onSubTaskEnd(const TaskSubItem* subTask, bool completed) = 0;
    virtual void onStoryStart(const std::string& storyId) {}
    virtual void onStoryEnd(const std::string& storyId, bool completed) {}
    // One may have to play by itself later: its area isn't here yet, or the chain has just gone on. Only
    // `resumeAutoTask` plays it then.
    virtual void onStoryPutOff() {}
};

// Plays the tasks of the home world: each step of one is a story, and counts as done when that was played to its end.
// Automatic tasks and steps play by themselves, one after the other. A story that fails or is broken off is offered
// again; one that is under way isn't begun a second time.
class TaskPlayer : public MultiLinkNodeDelegate, public engine::Singleton<TaskPlayer> {
public:
    TaskPlayer();
    virtual ~TaskPlayer();
    bool init();

    // The task's first open step. `done` may be empty; it runs once, in the frame in which the step is booked, and at
    // once with false when there is nothing to play now.
    void runTask(const std::string& taskId, const std::function<void(bool)>& done);
    // The story of a task that needs no player to begin it, if one is due and no other one plays. False when none is
    // under way now.
    bool resumeAutoTask();
    bool isAutoTaskDue() const;   // and all is here that its story needs

    void registerDelegate(TaskPlayerDelegate* delegate) { _delegates.add(delegate); }   // each once; not ours
    void unRegisterDelegate(TaskPlayerDelegate* delegate) { _delegates.remove(delegate); }

    void onNodeFinish(const MultiLinkNode* node) override;
    void onStartTriggered(const MultiLinkNode* node) override;
    void onEndTriggered(const MultiLinkNode*) override {}

private:
    using Done = std::function<void(bool)>;
    void _playStory(TaskSubItem* subTask, const Done& done = {});
    void storySucceeded(TaskSubItem* subTask, const Done& done);
    void storyFailed(TaskSubItem* subTask, const Done& done);

    Listeners<TaskPlayerDelegate> _delegates;
    std::set<const TaskSubItem*> _underWay;
    engine::Life _life;
};

}   // namespace bworld
