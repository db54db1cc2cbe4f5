#pragma once

#include "game/minigames/rounds/StoryRound.h"

namespace ministory2 {

class HelpGirlR1Layer;

// The last entry story: a room that is mended task by task, each paid with stars. The scene file shows the room and the
// bubble of the next task; stars, their flights and the way to more of them belong to the task layer above it.
//
// A task counts from the moment it is paid, and the room is over with the last one. The next entry goes on behind it.
// There are two rooms; the story is told in room 1, for room 0 has no tasks.
class HelpGirlR1VorbelStory : public StoryRound {
public:
    struct TaskInfo {
        int last;      // tasks count from 1
        int current;   // one more than the last when all are done
        int cost;      // of the current one
    };

    HelpGirlR1VorbelStory();

    bool isStoryOver() const override;
    bool enter(engine::Node* parent) override;
    void close() override;
    HelpGirlR1Layer* getTaskLayer() const;   // null while the story isn't being told
    void markOver() override;
    // What is beyond the last room, or one more than its last task, counts as that.
    void setRoomIndex(int room);
    void setCurrentTask(int task);

    // --- For the task layer ---
    TaskInfo getTaskInfo() const;
    void initTaskCost(int stars) { _starCount = stars; }   // what the player has
    void changeTaskCost(int stars);                        // the same, and the bubble shows whether it is enough
    void vorbelStartTask();                                // the current one is paid
    void playStarArriveEfx(int task);
    void showNextTask();
    void vorbelEndStoryOver() { end(); }

private:
    void start() override;
    void hear(const Notification& data) override;
    void onTaskTapped(const Notification& data);
    void onTaskShown(const Notification& data);

    int _roomIndex = 1;
    int _currentTask = 1;
    int _starCount = 0;
    engine::WeakPtr<HelpGirlR1Layer> _taskLayer;
};

}   // namespace ministory2
