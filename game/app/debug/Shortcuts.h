#pragma once

#include <string>

// For the game's makers and its tests: changes the saves as if the player had come further.
namespace shortcuts {

// All four before the game is launched.
void skipEntryStories();
void skipFirstChapter();       // of the home: no story opens its map, and the task board waits to be asked for
void jumpToLevel(int level);   // of the sorting game, on the map's button too
// The sorting game's items belong to a group that no new player is drawn into. They open at level 20.
void joinGroupWithItems(bool wandForShelf);

// All that comes before this task is done, and nothing else. Nothing for an unknown task. The furniture follows at the
// next launch.
void jumpToTask(const std::string& taskId);

}   // namespace shortcuts
