/*
 * Checks that the files of Saves and the log of Settings show the same frame after a kill, a cut
 * log, an unreadable disk or a blocked file. Game stores one number as "level" in the settings and
 * as "stars" and "tasks" in the saves, so a frame that came through in part shows as numbers that
 * differ. The tests change the files by hand and then make a new Game, which has to bring files
 * and log together again.
 */
#include "engine/files/Saves.h"

#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "tests/support/SickDisk.h"
#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

#include <csignal>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace engine;

namespace {

// One run of a game that keeps a number in three places.
struct Game {
    explicit Game(const TempFolder& folder) : files("", folder.path()), settings(folder / "settings") {}

    void frame(int number) {
        saves.put("stars", std::to_string(number));
        settings.setInt("level", number);
        settings.flush();
        // "tasks" is put only once write is under way and must still become part of the same
        // frame.
        saves.beforeNextWrite(this, [this, number] { saves.put("tasks", std::to_string(number)); });
        saves.write();
    }

    // -1 when the three have parted.
    int number() const {
        // A missing value counts as 0 in all three places, so a new folder gives 0 and not -1.
        const std::string level = settings.getText("level", "0");
        const bool together = saves.read("stars").value_or("0") == level && saves.read("tasks").value_or("0") == level;
        return together ? std::stoi(level) : -1;
    }

    Files files;
    Settings settings;
    // Declared last, as it is built from the two members above and has to be destroyed before
    // them.
    Saves saves{files, settings};
};

}   // namespace

TEST(Saves, aFrameThatIsCutAnywhereIsThereWholeOrNotAtAll) {
    const TempFolder folder;
    Game(folder).frame(1);
    const size_t before = folder.read("settings").size();
    Game(folder).frame(2);
    const std::string log = folder.read("settings");

    int number = 1;
    // Starts at the end of frame 1 and keeps one byte more each time. The loop goes on while the
    // answer is 1; a -1 for parted values ends it too and fails the check below.
    for (size_t cut = before; number == 1 && cut <= log.size(); ++cut) {
        SCOPED_TRACE(cut);
        folder.write("settings", log.substr(0, cut));
        // Both files go back to frame 1 in each round, so a 2 can come only from the log.
        folder.write("stars", "1");
        folder.write("tasks", "1");
        number = Game(folder).number();
    }
    EXPECT_EQ(number, 2);
    EXPECT_EQ(folder.read("stars") + folder.read("tasks"), "22");   // the start has finished the job
}

// A disk may forget a new file's name as long as its folder wasn't synced.
TEST(Saves, bringBackTheFilesThatAPowerCutTookBack) {
    const TempFolder folder;
    Game(folder).frame(1);
    std::string log;
    {
        Game game(folder);
        game.frame(2);
        // Another write after the frame must not drop the contents of the files from the log,
        // which is the only place they can come back from.
        game.settings.write();
        log = folder.read("settings");
    }
    folder.write("settings", log);
    folder.write("stars", "1");
    folder.write("tasks", "1");
    EXPECT_EQ(Game(folder).number(), 2);
}

TEST(Saves, aKillNeverPartsFilesAndSettings) {
    const TempFolder folder;
    int reached = 0;
    for (int round = 0; round < 20 || (reached < 10 && round < 200); ++round) {
        const pid_t child = fork();
        ASSERT_GE(child, 0);
        if (child == 0) {
            Game game(folder);
            for (int number = game.number() + 1;; ++number) game.frame(number);
        }
        // The wait grows by 777 microseconds a round, from 2000 to 16763 in round 19, so the kills
        // hit different moments of a frame.
        std::this_thread::sleep_for(std::chrono::microseconds(2000 + round * 777));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        const int number = Game(folder).number();
        // Catches both faults at once: a lost frame gives a smaller number, and parted values give
        // -1.
        ASSERT_GE(number, reached) << "round " << round;
        reached = number;
    }
    EXPECT_GE(reached, 10);
}

TEST(Saves, areNeverReplacedByARunThatCouldntReadThem) {
    const TempFolder folder;
    Game(folder).frame(7);
    {
        Game game(folder);
        {
            const SickDisk sick;
            EXPECT_FALSE(game.saves.read("stars"));
        }
        // The disk is well again, but this run never saw the old "stars". Its frame 8 stays in
        // memory, and the next run still finds 7.
        game.frame(8);
        EXPECT_EQ(game.number(), 8);
        EXPECT_FALSE(game.saves.replace("stars", "8"));
    }
    EXPECT_EQ(Game(folder).number(), 7);
}

TEST(Saves, keepWhatAFileCantTakeAndTryAgain) {
    const TempFolder folder;
    std::filesystem::create_directory(folder / "stars.new");   // in the way of its temporary file
    Game(folder).frame(7);
    // The log holds the value that the file couldn't take, so the number is whole although "stars"
    // is missing on disk.
    EXPECT_EQ(Game(folder).number(), 7);
    EXPECT_EQ(folder.read("stars"), "");

    std::filesystem::remove(folder / "stars.new");
    EXPECT_EQ(Game(folder).number(), 7);
    EXPECT_EQ(folder.read("stars"), "7");
}
