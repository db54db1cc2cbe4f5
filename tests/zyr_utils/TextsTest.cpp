/*
 * Checks the text helpers: looking up translations, counting numbers in a label, splitting and
 * parsing lists, and replacing. Most tests walk through a table of cases, with input and wanted
 * result side by side. The translations and the labels need a running engine, so these tests start
 * a Runner; the string functions work without one.
 */
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/files/Files.h"
#include "engine/nodes/Scene.h"
#include "engine/text/Label.h"
#include "game/zyr_utils/texts/LbNumberIncrease.h"
#include "game/zyr_utils/texts/Lists.h"
#include "game/zyr_utils/texts/Localization.h"
#include "game/zyr_utils/texts/Replace.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

using namespace zyrutils;
using testing::ElementsAre;

namespace {

TEST(Texts, comeInThePlayersLanguageOrInEnglish) {
    struct Case {
        const char* language;
        int group;
        std::vector<std::string> files;
        const char* found;
    };
    const std::string english = "m3_english.plist", english3 = "m3_english3.plist", thai = "m3_thai.plist",
                      thai3 = "m3_thai3.plist";
    // The search goes from the language with its group to the language alone, then to English with
    // the group and English alone. Group 0 means no number, so m3_thai3 is passed over there.
    // Dutch falls back to English although its file exists.
    for (const Case& c : {
             Case{"th-TH", 3, {thai3, thai, english3, english}, "m3_thai3.plist"},
             Case{"th-TH", 3, {thai, english3, english}, "m3_thai.plist"},
             Case{"th-TH", 3, {english3, english}, "m3_english3.plist"},
             Case{"th-TH", 3, {english}, "m3_english.plist"},
             Case{"th-TH", 0, {thai3, english}, "m3_english.plist"},
             Case{"nl-NL", 0, {"m3_dutch.plist", english}, "m3_english.plist"},
             Case{"th-TH", 0, {}, ""},
         }) {
        SCOPED_TRACE(testing::Message() << c.language << c.group << " of " << testing::PrintToString(c.files));
        const TempFolder assets;
        // Each file holds its own name as the text, so the string found tells which file was read.
        for (const std::string& file : c.files) assets.write(file, engine::plist::write(engine::Dict{{"name", file}}));
        const engine::Runner runner({.graphics = false, .assets = assets.path(), .language = c.language});
        Localization* texts = Localization::instance("m3");
        texts->setGroup(c.group);
        EXPECT_EQ(texts->getString("name"), c.found);
        EXPECT_EQ(texts->getString("unknown"), "");
    }
}

TEST(Texts, aCountThatIsCutShortJumpsToItsEnd) {
    engine::Runner runner({.graphics = false});
    engine::stage().run(engine::Scene::create());
    engine::Label* label = engine::Label::create();
    engine::stage().scene()->add(label);
    for (const bool isOverwritten : {false, true}) {
        label->run(LbNumberIncrease::create(1, 0, 100));
        runner.run(0.3f);
        label->haltAll();
        // A count halted at 0.3 of its second shows its end value by the next frame, unless
        // somebody has set another text in between, which then stays.
        if (isOverwritten) label->setString("7");
        runner.step();
        EXPECT_EQ(label->getString(), isOverwritten ? "7" : "100");
    }
}

TEST(Texts, countUpAndDown) {
    struct Case {
        int from, to;
        std::vector<std::string> shown;   // in the first frames; then the end
    };
    // Fractions are cut off, not rounded. With frames of 1/60 second the seventh frame is at 7/6:
    // counting up shows 1, counting down 10 - 1.17 = 8.83 shows 8. That is also why 10 is gone in
    // the first frame.
    for (const Case& c :
         {Case{0, 10, {"0", "0", "0", "0", "0", "1", "1"}}, Case{10, 0, {"9", "9", "9", "9", "9", "9", "8"}}}) {
        engine::Runner runner({.graphics = false});
        engine::stage().run(engine::Scene::create());
        runner.step();
        engine::Label* label = engine::Label::create();
        engine::stage().scene()->add(label);
        label->run(LbNumberIncrease::create(1, c.from, c.to));
        for (const std::string& number : c.shown) {
            runner.step();
            EXPECT_EQ(label->getString(), number);
        }
        runner.run(1);
        EXPECT_EQ(label->getString(), std::to_string(c.to));
    }
}

TEST(Texts, fallIntoPieces) {
    struct Case {
        const char *source, *separator;
        std::vector<std::string> pieces;
    };
    // Empty pieces at the start and in the middle are kept, but one at the very end is dropped:
    // "a," gives one piece, and an empty text gives none.
    for (const Case& c :
         {Case{"a,,b", ",", {"a", "", "b"}}, Case{",a", ",", {"", "a"}}, Case{"a,", ",", {"a"}}, Case{",", ",", {""}},
          Case{"", ",", {}}, Case{"b", "a", {"b"}}, Case{"a", "long", {"a"}}, Case{"1<>2", "<>", {"1", "2"}}}) {
        std::vector<std::string> pieces;
        splitString(c.source, pieces, c.separator);
        EXPECT_EQ(pieces, c.pieces) << c.source;
    }
    // What can't be read as a number becomes 0, so the other entries keep their places. Unlike
    // splitString, the parsers keep an empty last piece: "1.5,-2," gives three numbers.
    EXPECT_THAT(parseAsIntList("1,,x,3"), ElementsAre(1, 0, 0, 3));
    EXPECT_THAT(parseAsFloatList("1.5,-2,"), ElementsAre(1.5f, -2, 0));
    EXPECT_THAT(parseAsStringList(""), ElementsAre(""));
}

TEST(Texts, areReplacedOnceThroughOrUntilNoneIsLeft) {
    struct Case {
        const char *text, *from, *to, *untilGone, *onceThrough;
        int count;
    };
    // In "aabbb" taking out "ab" leaves "abb", which holds "ab" again: replace_all goes on to "b",
    // replace_all_2 stops after one pass. A replacement that contains the searched text must not
    // loop for ever, so "aa" ends as "aaaa". An empty search text changes nothing.
    for (const Case& c : {Case{"aabbb", "ab", "", "b", "abb", 1}, Case{"a..b.", ".", "-", "a--b-", "a--b-", 3},
                          Case{"aa", "a", "aa", "aaaa", "aaaa", 2}, Case{"a", "", "b", "a", "a", 0}}) {
        SCOPED_TRACE(c.text);
        std::string all = c.text, once = c.text;
        EXPECT_EQ(replace_all(all, c.from, c.to), c.untilGone);
        EXPECT_EQ(replace_all_2(once, c.from, c.to), c.count);
        EXPECT_EQ(once, c.onceThrough);
    }
}

}   // namespace
