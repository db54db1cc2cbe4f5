/*
 * Checks how the text table that goes with a sound bank becomes linked events, groups, switches,
 * states and parameters, and what is logged about doubtful entries. The tables are written with
 * bars and plain line ends, which a helper turns into tabs and the wanted ends before parsing. The
 * small path and text tools are checked as well.
 */
#include "game/audio/ZVBankInfo.h"
#include "game/audio/ZVTools.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>

using Names = std::vector<std::string>;

namespace {

// With "|" for a tab and CR LF line ends.
std::shared_ptr<ZVBankInfo> parse(std::string table, ZVLog& log, const char* lineEnd = "\r\n") {
    std::replace(table.begin(), table.end(), '|', '\t');
    // Goes on behind the inserted line end. Advancing by less would find the "\n" of a "\r\n"
    // again and never finish.
    for (size_t at = 0; (at = table.find('\n', at)) != std::string::npos; at += std::strlen(lineEnd))
        table.replace(at, 1, lineEnd);
    return ZVBankInfo::parse("Test", table, log);
}

// Odd rows are part of it: an empty name between two commas, a group without switches, and one
// switch name in two groups.
constexpr const char* kTable = R"(Event|ID|Name|||Wwise Object Path|Notes
|123|Play_A|||\Default\Play_A|
|124|Play_B|||\Default\Play_B|

Media|ID|Name
|9|a.wav

Switch Group|ID|Name|||Wwise Object Path|Notes
|55|Combo|||\Default\Combo|Play_A,,Play_B
|56|Empty|||\Default\Empty|

Switch|ID|Name|Switch Group|||Notes
|57|Combo1|Combo|||
|58|Combo1|Other|||

State Group|ID|Name|||Wwise Object Path|Notes
|60|Weather|||\Default\Weather|Play_B

State|ID|Name|State Group|||Notes
|61|Rain|Weather|||

Game Parameter|ID|Name|||Wwise Object Path|Notes
|70|Speed|||\Default\Speed|Play_A
)";

}   // namespace

TEST(NameTable, tellsWhatABankHolds) {
    ZVLog log;
    const auto bank = parse(kTable, log);
    EXPECT_EQ(bank->fileName, "Test.bnk");
    // Asserted first, because looking up a missing name with [] would add it.
    ASSERT_EQ(bank->events.size(), 2u);
    const ZVEventInfo& event = bank->events["Play_A"];
    EXPECT_EQ(event.id, 123u);
    EXPECT_EQ(event.bank, "Test");
    // The event's own row doesn't say this; it comes from the notes of the group, which list the
    // events that use it.
    EXPECT_EQ(event.switchGroups, std::set<std::string>{"Combo"});
    EXPECT_EQ(event.params, std::set<std::string>{"Speed"});
    EXPECT_EQ(bank->events["Play_B"].stateGroups, std::set<std::string>{"Weather"});

    EXPECT_EQ(bank->switchGroups["Combo"].ownerEvents, (Names{"Play_A", "Play_B"}));
    EXPECT_EQ(bank->switchGroups["Combo"].switches, std::set<std::string>{"Combo1"});
    EXPECT_EQ(bank->switches["Combo1"].group, "Combo");   // the first of two
    EXPECT_EQ(bank->states["Rain"].group, "Weather");
    EXPECT_EQ(bank->params["Speed"].id, 70u);
    // A group without switches is an error, a repeated name only a warning, and parsing goes on
    // after both.
    EXPECT_EQ(log.error, "没有找到Empty(SwitchGroup)的Switch集\n");
    EXPECT_EQ(log.warn, "Test.txt中,Combo1(Switch)命名重复,建议更改\n");
}

// Tables come from a tool that ends lines with CR LF; the end of a section hangs on it.
TEST(NameTable, isOneLongSectionWithOtherLineEnds) {
    ZVLog log;
    const auto bank = parse(kTable, log, "\n");
    // No section ends here, so the rows of all later ones are read as events, the switch group
    // among them.
    EXPECT_TRUE(bank->events.contains("Combo"));
    EXPECT_TRUE(bank->switchGroups.empty());
    EXPECT_TRUE(parse("", log)->events.empty());
}

TEST(NameTable, logsOnlyTheNewest) {
    ZVLog log;
    for (int i = 0; i < 10000; ++i) log.addWarning("line " + std::to_string(i));
    // All the lines together would have 98890 characters, so old ones must go, and in whole lines,
    // as the next check shows.
    EXPECT_LT(log.warn.size(), 40000u);
    EXPECT_TRUE(log.warn.starts_with("line "));
    EXPECT_TRUE(log.warn.ends_with("line 9999\n"));
}

TEST(ZVTools, cutsPaths) {
    using zv::ZVTools;
    struct Case {
        const char *path, *noExtension, *folder, *last;
    };
    // A dot counts only in the last part, so "a.b/c" keeps its name. Without a slash, folder and
    // last part are both the whole path.
    for (const auto& c : {
             Case{"sfx/Init.bnk", "sfx/Init", "sfx", "Init.bnk"},
             Case{"a.b/c", "a.b/c", "a.b", "c"},
             Case{"name.", "name", "name.", "name."},
             Case{"/x", "/x", "", "x"},
             Case{"a/b/", "a/b/", "a/b", ""},
             Case{"plain", "plain", "plain", "plain"},
         }) {
        SCOPED_TRACE(c.path);
        EXPECT_EQ(ZVTools::removeExtension(c.path), c.noExtension);
        EXPECT_EQ(ZVTools::removeLastPathComponent(c.path), c.folder);
        EXPECT_EQ(ZVTools::getLastPathComponent(c.path), c.last);
    }
    std::string text = "a,,b,\r\nc";
    Names pieces;
    ZVTools::splitString(text, ',', pieces);
    // Empty pieces are left out, and splitting stops at the line end, so "c" is missing.
    EXPECT_EQ(pieces, (Names{"a", "b"}));
}
