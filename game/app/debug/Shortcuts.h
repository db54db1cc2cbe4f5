#pragma once

#include <string>

// For the game's makers and its tests: changes the saves as if the player had come further.
namespace shortcuts {

// Both before the game is launched.
void skipEntryStories();
void skipFirstChapter();   // of the home: no story opens its map, and the task board waits to be asked for

// All that comes before this task is done, and nothing else. Nothing for an unknown task. After a jump backwards the
// furniture follows at the next launch.
void jumpToTask(const std::string& taskId);

}   // namespace shortcuts
