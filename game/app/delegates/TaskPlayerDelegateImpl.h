#pragma once

#include "engine/base/Single.h"
#include "game/base_world/tasks/TaskPlayer.h"

#include <set>

// Clears the screen for the story of a task, and tidies up after it.
class TaskPlayerDelegateImpl final : public bworld::TaskPlayerDelegate,
                                     public engine::Singleton<TaskPlayerDelegateImpl> {
public:
    void onSubTaskStart(const bworld::TaskSubItem* subTask) override;
    void onSubTaskEnd(const bworld::TaskSubItem* subTask, bool completed) override;
    void onStoryPutOff() override;   // tries it again and again, whenever the player is busy with nothing else

private:
    std::set<const bworld::TaskSubItem*> _onScreen;   // a trigger can also end one that isn't
};
