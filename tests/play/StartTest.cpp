// What the program can't play with ends its start: with one sentence that names it, and before anything is touched.

#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

#include <array>
#include <cstdio>
#include <string>

namespace {

// What it says, with its exit status behind it.
std::string start(const std::string& options, const std::string& before = "") {
    const std::string command = before + PLUMVALE " --headless --size 68x120 " + options + " 2>&1; echo $?";
    std::string said;
    std::array<char, 1024> part{};
    FILE* program = popen(command.c_str(), "r");
    while (std::fgets(part.data(), int(part.size()), program)) said += part.data();
    pclose(program);
    return said;
}

TEST(Start, refusesWhatIsntThere) {
    const TempFolder folder;
    const std::string saves = folder / "saves", script = folder.write("short.play", "wait 0.1"), nope = folder / "nope";
    const std::string options = "--saves " + saves + " --robot " + script;
    EXPECT_EQ(start(options + " --scene nope"), "There is no scene nope\n1\n");
    EXPECT_EQ(start(options + " --replay " + nope), "There is no record " + nope + "\n1\n");
    EXPECT_EQ(start(options + " --assets " + nope), "There is no folder " + nope + "\n1\n");
    EXPECT_FALSE(std::filesystem::exists(saves));
}

// The lock ends with its process, so a game that was killed is in nobody's way.
TEST(Start, refusesSavesThatItCantKeep) {
    const TempFolder saves;
    const std::string script = saves.write("short.play", "wait 0.1"), options = " --robot " + script + " --saves ";
    EXPECT_EQ(start(options + saves.path(), "flock " + saves / "lock" + " "),
              saves.path() + ", where progress is kept: another game is playing with it\n1\n");
    const std::filesystem::directory_iterator untouched(saves.path());
    EXPECT_EQ(std::distance(begin(untouched), end(untouched)), 2);   // the lock and the script
    EXPECT_EQ(start(options + saves.path()), "0\n");
    EXPECT_TRUE(start(options + "/sys").starts_with("/sys, where progress is kept: "));
}

}   // namespace
