#pragma once

#include "game/app/GameApplication.h"
#include "game/app/debug/Shortcuts.h"
#include "game/app/delegates/FirstChapter.h"
#include "game/app/player/UserDataManager.h"
#include "game/base_world/saves/UserData.h"
#include "game/building/BuildingSys.h"
#include "host/robot/Robot.h"
#include "tests/app/AppTest.h"

// The whole game in a tiny window, for a player who has come home. A file in the saves stands before the packaged one
// of its name.
class HomeTest : public AppTest {
protected:
    HomeTest() {
        graphics = true;
        width = 34, height = 60;
    }

    // The first evening is over: the sofa is the next task.
    void beginFirstDay(int stars) {
        bworld::UserData* world = bworld::UserData::getInstance();
        world->setSubTaskFinish(firstchapter::kOpeningSubTask, true);
        world->setTaskFinish(firstchapter::kOpeningTask, true);
        world->setSectionFinish("day0", true);
        player().changeStarNum(stars);
    }
    void launchAsNewPlayer() {
        _robot.emplace(*runner, folder.path());
        ASSERT_TRUE(runner->launch(std::make_unique<GameApplication>()));
    }
    // Through the welcome page.
    void launch() {
        shortcuts::skipEntryStories();
        ASSERT_NO_FATAL_FAILURE(launchAsNewPlayer());
        play("tap startBtn\ngone startBtn");
    }
    void play(const std::string& script) {
        const auto steps = robot::readScript(folder.write("test.play", script));
        ASSERT_TRUE(steps && _robot->play(*steps)) << script;
    }

    static UserDataManager& player() { return *UserDataManager::getInstance(); }
    static bool isDone(const std::string& task) { return bworld::UserData::getInstance()->getTaskFinish(task); }
    // Of three; 0 while no task has restored it.
    static int lookOf(const std::string& thing) {
        const auto [name, number] = building::BuildingSys::getInstance()->getStyleName(thing);
        return name.empty() ? 0 : number;
    }
    static void restore(const std::string& thing) {
        bworld::UserData::getInstance()->setObjectState(thing, {"样式2", "显示"});
    }

private:
    std::optional<robot::Robot> _robot;
};
