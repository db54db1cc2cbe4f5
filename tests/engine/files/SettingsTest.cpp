/*
 * Checks that Settings gets its values back from a file to which changes are added as records.
 * Most tests write through one object, let it end, change the raw bytes and open a second object
 * on the same path. An object also writes what is pending when it ends, which the many short
 * blocks and temporaries rely on. Damage may cost the value it hits or the last write, but not the
 * rest, and larger losses leave a copy under the name with ".damaged".
 */
#include "engine/files/Settings.h"

#include "tests/support/SickDisk.h"
#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <csignal>
#include <optional>
#include <sys/resource.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace engine;

namespace {

class SettingsTest : public testing::Test {
protected:
    // A missing file counts as 0 bytes; with the error code, file_size doesn't throw.
    size_t fileSize() const {
        std::error_code missing;
        const auto size = std::filesystem::file_size(path, missing);
        return missing ? 0 : size;
    }

    TempFolder folder;
    // Built from folder, so it has to be declared after it.
    const std::string path = folder / "s";
};

}   // namespace

TEST_F(SettingsTest, remembersEveryKind) {
    {
        Settings settings(path);
        settings.setInt("int", -5);
        settings.setInt64("long", 1234567890123);
        settings.setFloat("float", 0.1f);
        settings.setDouble("double", 0.1);
        settings.setBool("bool", true);
        settings.setText("星", std::string("a\0b", 3));
        // "gone" is already in the file when it is removed, so the removal itself has to be
        // stored. "never" is set and removed between two writes.
        settings.setInt("gone", 1);
        settings.write();
        settings.remove("gone");
        settings.setInt("never", 1);
        settings.remove("never");
        EXPECT_FALSE(settings.has("gone"));
    }
    // The block above had to end first, since the last changes are written only when its object
    // goes.
    const Settings settings(path);
    EXPECT_EQ(settings.getInt("int"), -5);
    EXPECT_EQ(settings.getInt64("long"), 1234567890123);
    EXPECT_EQ(settings.getFloat("float"), 0.1f);
    EXPECT_EQ(settings.getDouble("double"), 0.1);
    EXPECT_TRUE(settings.getBool("bool"));
    EXPECT_EQ(settings.getText("星"), std::string("a\0b", 3));
    EXPECT_EQ(settings.getText("int"), "-5");   // read as another kind
    EXPECT_EQ(settings.getInt("gone", 7), 7);
    EXPECT_EQ(settings.getInt("never", 8), 8);
}

TEST_F(SettingsTest, writesOnlyChangesAndOnlyWhenAsked) {
    Settings settings(path);
    settings.setText("big", std::string(50000, 'x'));
    EXPECT_EQ(fileSize(), 0u);
    // Reaches the object above without being given it; until then the changes are only in memory.
    Settings::writeAll();
    const size_t first = fileSize();
    // The same text again is no change. If it were written, the file would grow by 50000 bytes
    // instead of the fewer than 30 allowed for "n".
    settings.setText("big", std::string(50000, 'x'));
    settings.setInt("n", 1);
    settings.setInt("n", 2);
    Settings::writeAll();
    EXPECT_LT(fileSize(), first + 30);
}

// Whatever byte a crash cut the file at: all records before it are there, and later ones are found again.
TEST_F(SettingsTest, survivesACutAnywhere) {
    {
        Settings settings(path);
        for (int i = 0; i < 4; ++i) {
            settings.setInt("a", i);
            settings.write();
        }
    }
    const std::string whole = folder.read("s");
    int last = -1;
    for (size_t cut = 0; cut <= whole.size(); ++cut) {
        SCOPED_TRACE(cut);
        folder.write("s", whole.substr(0, cut));
        {
            Settings settings(path);
            const int a = settings.getInt("a", -1);
            // With more of the file kept, "a" may only go up, from -1 without a record to 3 with
            // all four.
            EXPECT_GE(a, last);
            last = a;
            // Written when the object ends, behind whatever the cut left. If the torn rest stayed
            // in the way, the next object couldn't find this record.
            settings.setInt("b", int(cut));
        }
        const Settings settings(path);
        EXPECT_EQ(settings.getInt("a", -1), last);
        EXPECT_EQ(settings.getInt("b"), int(cut));
    }
    EXPECT_EQ(last, 3);
}

// Whichever bit turns: a length, a checksum, the file's own header.
TEST_F(SettingsTest, losesOnlyADamagedValue) {
    const std::vector<std::string> keys{"one", "two", "three"};
    {
        Settings settings(path);
        // Each key gets a write of its own, so that damage to an earlier one isn't damage to the
        // last write.
        for (const std::string& key : keys) settings.setText(key, key), settings.write();
    }
    const std::string whole = folder.read("s");
    const size_t last = whole.find("three") - 13;
    // Steps of 3 bits touch every byte, and within three bytes each of the eight bit positions
    // comes up once.
    for (size_t bit = 0; bit < whole.size() * 8; bit += 3) {
        SCOPED_TRACE(bit);
        std::string damaged = whole;
        // The shift binds tighter than the xor: bit 10 turns the bit of value 4 in byte 1.
        damaged[bit / 8] = char(damaged[bit / 8] ^ 1 << bit % 8);
        folder.write("s", damaged);
        // The second start reads what the first has left on disk, so a repair that loses more
        // would show.
        for (const char* start : {"first", "second"}) {
            SCOPED_TRACE(start);
            const Settings settings(path);
            const auto isThere = [&settings](const std::string& key) { return settings.getText(key) == key; };
            EXPECT_GE(std::ranges::count_if(keys, isThere), 2);
        }
        if (bit / 8 >= last) continue;   // a last write that was torn leaves no copy
        EXPECT_EQ(folder.read("s.damaged"), damaged);
    }
}

// In the last write a gap may come from a power cut, and half a frame must not count.
TEST_F(SettingsTest, aGapCostsTheWholeLastWriteOnly) {
    const auto writeBoth = [this](int value) {
        Settings settings(path);
        for (const char* key : {"stars", "tasks", "level"}) settings.setInt(key, value);
        settings.write();
    };
    const auto read = [this] {
        const Settings settings(path);
        return std::to_string(settings.getInt("stars")) + std::to_string(settings.getInt("tasks")) +
               std::to_string(settings.getInt("level"));
    };
    writeBoth(1);
    writeBoth(2);
    std::string damaged = folder.read("s");
    // The last "tasks" lies in the middle of the second write, between two records that are still
    // whole.
    damaged[damaged.rfind("tasks")] = 'T';
    folder.write("s", damaged);
    // All three values come from the first write; "212" would be the half frame that must not
    // count.
    EXPECT_EQ(read(), "111");

    // The read above may have changed the file, so the damaged bytes are put back.
    folder.write("s", damaged);
    const std::string other = folder / "other";
    Settings(other).setInt("more", 1);
    // Appends the records of another log without its first 10 bytes. The gap is now no longer in
    // the last write, so only the damaged record is lost: "tasks" falls back to 1, while "stars"
    // and "level" stay 2.
    folder.write("s", damaged + folder.read("other").substr(10));
    EXPECT_EQ(read(), "212");
}

TEST_F(SettingsTest, keepsACopyBeforeMuchIsCutOff) {
    Settings(path).setText("tale", std::string(40'000, 'x'));
    std::string damaged = folder.read("s");
    damaged[12] = 0x40;   // a length beyond the end, as that of a torn write
    folder.write("s", damaged);
    // The only record seems to run past the end and is dropped. A small torn write needs no copy,
    // but here 40000 characters go with it.
    EXPECT_FALSE(Settings(path).has("tale"));
    EXPECT_EQ(folder.read("s.damaged"), damaged);
}

TEST_F(SettingsTest, setsAForeignFileAside) {
    folder.write("s", "{\"json\":1}");
    Settings(path).setInt("a", 1);
    EXPECT_EQ(folder.read("s.damaged"), "{\"json\":1}");
    EXPECT_EQ(Settings(path).getInt("a"), 1);
}

TEST_F(SettingsTest, leavesAFileAloneThatCantBeRead) {
    Settings(path).setInt("a", 1);
    // Held in an optional so that it can end while the Settings object made under it lives on.
    std::optional<SickDisk> sick(std::in_place);
    Settings settings(path);
    sick.reset();
    settings.setInt("a", 2);
    // The disk works again, but an object that couldn't read the file must not write over it. The
    // 2 stays in memory, and the file keeps its 1.
    EXPECT_FALSE(settings.write());
    EXPECT_EQ(settings.getInt("a"), 2);
    EXPECT_EQ(Settings(path).getInt("a"), 1);
}

TEST_F(SettingsTest, writesAStaleLogAnew) {
    Settings settings(path);
    // Set only once, so each rewrite of the log has to carry it along.
    settings.setText("kept", "k");
    // 45 different texts of 500000 bytes make 22.5 million, more than the 19 MiB allowed at any
    // time. The log can stay below that only by dropping outdated values on the way.
    for (int i = 0; i < 45; ++i) {
        settings.setText("big", std::string(500000, char('A' + i)));
        settings.write();
        EXPECT_LT(fileSize(), 19u << 20);
    }
    EXPECT_LT(fileSize(), 10u << 20);
    EXPECT_EQ(Settings(path).getText("kept"), "k");
}

TEST_F(SettingsTest, triesAgainAfterTheDiskWasFull) {
    Settings settings(path);
    settings.setInt("a", 1);
    settings.write();
    const size_t before = fileSize();
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    const rlimit full{1000, limit.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    // Up to 1000 bytes may get into the file before the limit stops the write. They have to be
    // taken off again, as the size below must be the old one.
    settings.setText("b", std::string(5000, 'b'));
    settings.write();
    setrlimit(RLIMIT_FSIZE, &limit);
    EXPECT_EQ(fileSize(), before);
    EXPECT_EQ(settings.getText("b").size(), 5000u);
    // "b" isn't set again: the failed write has to leave it pending.
    settings.write();
    EXPECT_EQ(Settings(path).getText("b").size(), 5000u);
}

// A real process writes frame after frame and is killed at any moment: at most the frame under way is lost.
TEST_F(SettingsTest, aKilledProcessLosesAtMostOneFrame) {
    int reached = 0;
    // A busy machine may let some rounds end before their first frame, so more follow until enough was written.
    for (int round = 0; round < 25 || (reached <= 25 && round < 200); ++round) {
        SCOPED_TRACE(round);
        int reports[2];
        ASSERT_EQ(pipe(reports), 0);
        const pid_t child = fork();
        ASSERT_GE(child, 0);
        if (child == 0) {
            Settings settings(path);
            for (int frame = settings.getInt("frame") + 1;; ++frame) {
                settings.setInt("frame", frame);
                settings.setText("text", std::string(size_t(frame) % 3000, 'x'));
                settings.write();
                // Reported only after write has returned, so a reported frame must be found in the
                // file. A kill between the two steps leaves one frame more than reported, which is
                // the + 1 allowed below.
                if (write(reports[1], &frame, sizeof frame) != sizeof frame) _exit(1);
            }
        }
        // While the parent held this end open, the read below would wait forever instead of seeing
        // the end of the pipe.
        close(reports[1]);
        std::this_thread::sleep_for(std::chrono::microseconds(2000 + round * 777));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        // Keeps the number of the last round if the child was killed before its first report.
        int reported = reached;
        while (read(reports[0], &reported, sizeof reported) == sizeof reported) {
        }
        close(reports[0]);
        const Settings settings(path);
        reached = settings.getInt("frame");
        EXPECT_GE(reached, reported);
        EXPECT_LE(reached, reported + 1);
        // The length of the text follows from the frame, 1 for frame 3001, so a text from another
        // frame would show.
        EXPECT_EQ(settings.getText("text").size(), size_t(reached) % 3000);
    }
    EXPECT_GT(reached, 25);
}
