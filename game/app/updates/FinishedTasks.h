#pragma once

#include "game/base_world/saves/UserData.h"

// Marks for the home's chain of tasks that are gathered first and then saved at once.
struct FinishedTasks {
    bworld::UserData::Flags parts, chapters, sections, tasks, subTasks, stories;

    void save() const {
        bworld::UserData* world = bworld::UserData::getInstance();
        world->setPartFinish(parts);
        world->setChapterFinish(chapters);
        world->setSectionFinish(sections);
        world->setTaskFinish(tasks);
        world->setSubTaskFinish(subTasks);
        world->setStoryFinish(stories);
    }
};
