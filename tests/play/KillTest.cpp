// Phones end games without a word. However a win is cut off, the player has its star, once, and stands before the next
// level. However a task is cut off, the player has either the star or the sofa.

#include "engine/app/Runner.h"
#include "engine/files/Settings.h"
#include "game/app/delegates/FirstChapter.h"
#include "game/app/player/UserDataManager.h"
#include "game/base_world/saves/UserData.h"
#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

#include <array>
#include <chrono>
#include <csignal>
#include <cstring>
#include <fcntl.h>
#include <poll.h>
#include <spawn.h>
#include <string>
#include <sys/inotify.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

extern char** environ;

namespace {

using std::chrono::microseconds;

// Hears what happens to the files of a folder.
class Watch {
public:
    explicit Watch(const std::string& folder) : _file(inotify_init1(IN_CLOEXEC)) {
        inotify_add_watch(_file, folder.c_str(), IN_CREATE | IN_MOVED_TO);
    }
    ~Watch() { close(_file); }
    Watch(const Watch&) = delete;
    Watch& operator=(const Watch&) = delete;

    // Until a file of this name is there. False after a minute.
    bool waitFor(const std::string& name) const {
        alignas(inotify_event) std::array<char, 4096> news{};
        for (pollfd asked{_file, POLLIN, 0}; poll(&asked, 1, 60'000) > 0;) {
            const ssize_t size = read(_file, news.data(), news.size());
            for (ssize_t at = 0; at < size;) {
                const auto* event = reinterpret_cast<const inotify_event*>(news.data() + at);
                if (event->len && name == event->name) return true;
                at += ssize_t(sizeof *event + event->len);
            }
        }
        return false;
    }

private:
    int _file;
};

pid_t startGame(const std::string& saves, const char* beginning, const std::string& script) {
    std::string words[] = {PLUMVALE, "--headless", "--size", "68x120",  beginning, "--saves",
                           saves,    "--shots",    saves,    "--robot", script};
    std::array<char*, std::size(words) + 1> arguments{};
    for (size_t i = 0; i < std::size(words); ++i) arguments[i] = words[i].data();
    pid_t game = 0;
    return posix_spawn(&game, arguments[0], nullptr, nullptr, arguments.data(), environ) == 0 ? game : 0;
}

// The kill comes so long after this file has appeared.
struct Case {
    const char* file;
    microseconds later;
};

void playAndKill(const TempFolder& saves, const char* beginning, const std::string& steps, const Case& c) {
    const std::string script = saves.write("kill.play", "tap startBtn\ngone startBtn\n" + steps + "\nwait 60");
    const Watch watch(saves.path());
    const pid_t game = startGame(saves.path(), beginning, script);
    ASSERT_GT(game, 0);
    const bool isSaving = watch.waitFor(c.file);
    std::this_thread::sleep_for(c.later);
    kill(game, SIGKILL);
    waitpid(game, nullptr, 0);
    ASSERT_TRUE(isSaving);
}

TEST(Kill, leavesStarAndLevelTogether) {
    for (const Case& c : {Case{"pv_user_data.dat.new", microseconds(0)}, Case{"pv_user_data.dat", microseconds(0)},
                          Case{"pv_user_data.dat", microseconds(200)}, Case{"pv_user_data.dat", microseconds(1500)},
                          Case{"pv_user_data.dat", microseconds(20'000)}}) {
        SCOPED_TRACE(testing::Message() << c.file << " + " << c.later.count() << " µs");
        const TempFolder saves;
        playAndKill(saves, "--skip-stories", "tap playBtn\nsee levelNumber\nsort\nsee btnContinue", c);

        const engine::Runner next({.graphics = false, .saves = saves.path()});
        EXPECT_EQ(UserDataManager::getInstance()->getStarNum(), 1);
        EXPECT_EQ(UserDataManager::getInstance()->getMaxLevel(), 2);
        EXPECT_EQ(engine::settings().getInt("merge6_gamelevelid_savekey", 1), 2);
    }
}

// Whichever of the two files is written first, the other one follows.
TEST(Kill, leavesTaskStarAndFurnitureTogether) {
    for (const Case& c : {Case{"pv_user_data.dat.new", microseconds(0)}, Case{"pv_user_data.dat", microseconds(0)},
                          Case{"world_sys_userdata.dat.new", microseconds(0)}}) {
        SCOPED_TRACE(c.file);
        const TempFolder saves;
        {
            const engine::Runner before({.graphics = false, .saves = saves.path()});
            UserDataManager::getInstance()->changeStarNum(3);
            bworld::UserData::getInstance()->setTaskFinish(firstchapter::kOpeningTask, true);
            bworld::UserData::getInstance()->setSectionFinish("day0", true);
        }
        playAndKill(saves, "--at-home", "see A new sofa\nwait 0.5\ntap doTask\nsee $s_sofa_2\nwait 1\ntap next", c);

        const engine::Runner next({.graphics = false, .saves = saves.path()});
        EXPECT_EQ(UserDataManager::getInstance()->getStarNum(), 2);
        EXPECT_TRUE(bworld::UserData::getInstance()->getTaskFinish("t_sofa"));
        EXPECT_EQ(bworld::UserData::getInstance()->getObjectState("sofa"), (std::vector<std::string>{"样式2", "显示"}));
    }
}

}   // namespace
