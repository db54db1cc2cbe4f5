/*
 * Values are turned into text and back here, in the form that trees use for constants and
 * parameters. reread does both steps and marks a failed read, so one string shows whether reading
 * worked and what the value was afterwards. Lists get a test of their own because, unlike single
 * values, they log a line when they can't be read.
 */
#include "tests/behaviac/Walker.h"

#include <gmock/gmock.h>

using namespace behaviac;
using testing::ElementsAre;

namespace probe {

using Values = TreeTest;

template <class T> std::string reread(const std::string& text) {
    T value{};
    // Reading is a statement of its own because the operands of + have no fixed order, and toText
    // must see the value after fromText has had its turn.
    const bool isRead = fromText(text, value);
    return (isRead ? "" : "not ") + toText(value);
}

TEST_F(Values, haveATextThatReadsBack) {
    // The names of Mood come from Loader::load, so the start has to come before the first text is
    // read.
    TryStart();
    struct Case {
        std::string (*reread)(const std::string&);
        const char* text;
        const char* back;
    };
    // The number in front of a list isn't taken at its word: "1:7|8|9" gives three items, while
    // "0:7|" gives none. Braces keep the bars inside them from splitting an item. A pointer can be
    // read as null but not from an address, though inside a list such items become null and the
    // read still counts as done.
    for (const auto& c : {
             Case{reread<bool>, "true", "true"},
             Case{reread<bool>, "True", "not false"},
             Case{reread<int>, "-3", "-3"},
             Case{reread<int>, "99999999999", "not 0"},
             Case{reread<float>, "0.5", "0.5"},
             Case{reread<float>, "inf", "not 0"},
             Case{reread<std::string>, " a|b ", " a|b "},
             Case{reread<Mood>, "WILD", "WILD"},
             Case{reread<Mood>, "GLUM", "not NotAnEnum"},
             Case{reread<EBTStatus>, "BT_RUNNING", "BT_RUNNING"},
             Case{reread<Spot*>, "null", "null"},
             Case{reread<Spot*>, "0x1234", "not null"},

             Case{reread<std::vector<int>>, "0:", "0:"},
             Case{reread<std::vector<int>>, "0:7|", "0:"},
             Case{reread<std::vector<int>>, "1:7|8|9", "3:7|8|9|"},
             Case{reread<std::vector<Mood>>, "2:CALM|WILD|", "2:CALM|WILD|"},
             Case{reread<std::vector<std::string>>, "2:single_click|长按TOUCH|", "2:single_click|长按TOUCH|"},
             Case{reread<std::vector<std::string>>, "2:{a|{b}|}|c|", "2:{a|{b}|}|c|"},
             Case{reread<std::vector<Spot*>>, "2:0x1|{x=1|y=2}|", "2:null|null|"},
         }) {
        SCOPED_TRACE(c.text);
        EXPECT_EQ(c.reread(c.text), c.back);
    }
    EXPECT_TRUE(log.empty());

    Spot spot;
    EXPECT_TRUE(toText(&spot).starts_with("0x"));
}

TEST_F(Values, warnAboutListsThatCannotBeRead) {
    TryStart();
    EXPECT_EQ(reread<std::vector<std::string>>("a|b|"), "not 0:");
    // CALM is kept and GLUM stops the reading, so WILD is lost too. Position 6 is the bar behind
    // CALM, counted from 0.
    EXPECT_EQ(reread<std::vector<Mood>>("2:CALM|GLUM|WILD|"), "not 1:CALM|");
    EXPECT_THAT(log, ElementsAre("Fail read container count from behaviac::string",
                                 "Fail read container from behaviac::string at position 6"));

    // In a tree such a list is what could be read of it.
    Walker* somebody = walker(tree("<call name='take' p0='single_click'/>"));
    // The tree loads in spite of the bad list. The call is then made with an empty one, so take
    // writes "0: ".
    somebody->btexec();
    EXPECT_EQ(somebody->calls, "0: ");
    EXPECT_EQ(log.back(), "Fail read container count from behaviac::string");
}

TEST_F(Values, haveTypesThatCanBeRegisteredAndRemoved) {
    TryStart();
    EXPECT_TRUE(AgentMeta::TypeNameIsRegistered("vector<probe::Mood>"));
    EXPECT_TRUE(AgentMeta::Register<Mood>("probe::Mood"));   // known: its names stay
    EXPECT_EQ(toText(MERRY), "MERRY");

    EXPECT_TRUE(AgentMeta::Register<Stranger>("probe::Stranger"));
    // The list type that was registered along with Stranger has its own entry and stays.
    AgentMeta::RemoveTypeCreator("probe::Stranger");
    EXPECT_FALSE(AgentMeta::TypeNameIsRegistered("probe::Stranger"));
    EXPECT_TRUE(AgentMeta::TypeNameIsRegistered("vector<probe::Stranger>"));
}

}   // namespace probe
