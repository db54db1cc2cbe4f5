#pragma once

#include <functional>
#include <string>

namespace bworld {

class TaskSubItem;

// Hears of the stories that tasks play.
class TaskPlayerDelegate {
public:
    virtual ~TaskPlayerDelegate() = default;
    virtual void onSubTaskStart(const TaskSubItem* subTask) = 0;
    virtual void onSubTaskEnd(const TaskSubItem* subTask, bool completed) = 0;
    virtual void onStoryStart(const std::string& storyId) {}
    virtual void onStoryEnd(const std::string& storyId, bool completed) {}
};

// Plays the tasks of the home world: each is a story.
class TaskPlayer {
public:
    static TaskPlayer* getInstance();

    void resumeAutoTask();   // the story of a task that needs no player to begin it, if one is due
};

}   // namespace bworld
