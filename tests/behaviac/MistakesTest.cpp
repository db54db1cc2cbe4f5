/*
 * Trees with something wrong in them are loaded here, and what is told about them is compared word
 * for word, with file name and line number. Where btload is used, a failed load returns false and
 * its lines land in the fixture's log; readTree hands its mistakes back in the result and needs
 * neither a file nor an agent. Two tests also look at what a failed load leaves behind: a tree
 * read earlier still runs, and a name that failed can be loaded once its text is good.
 */
#include "tests/behaviac/Walker.h"

#include <gmock/gmock.h>

using namespace behaviac;
using testing::ElementsAre;

namespace probe {

using Mistakes = TreeTest;

TEST_F(Mistakes, areToldWithTheirLine) {
    struct Case {
        // tree() puts the opening tag and a line break in front of the steps, which is why
        // counting starts at 2. A change to that wrapper would shift each number below.
        const char* steps;   // the first one is on line 2
        const char* line;
    };
    // Where two complaints seem possible, a case also fixes which one is told: with Less='5'
    // Greater='2' it is "Less" that is named as the one too many, although it is written first.
    for (const auto& c : {
             Case{"<set var='word' to='a'/>\n<if var='tired'>\n</test>", "4: mismatched tag"},

             Case{"\n<call nmae='say' name='say'/>", "3: <call> has no attribute \"nmae\""},
             Case{"<call/>", "2: <call> needs \"name\""},
             Case{"<cal name='say'/>", "2: no element is called <cal>"},
             Case{"<else/>", "2: <else> is in the wrong place"},
             Case{"<if var='tired'><else/>\n<test var='tired'/></if>", "2: <else> is in the wrong place"},
             Case{"<call name='say'/>\n<local name='a' type='int'/>", "3: <local> is in the wrong place"},
             Case{"<call name='say'>\n<call name='say'/></call>", "3: <call> is in the wrong place"},
             Case{"<wait/>", "2: <wait> needs \"seconds\", \"frames\" or \"until\""},
             Case{"<wait seconds='1' Equal='2'/>", "2: <wait> needs \"until\""},
             Case{"<test var='steps' Less='5' Greater='2'/>", "2: <test> has one operator too many: \"Less\""},

             Case{"<call name='sya'/>", "2: probe::Walker has no \"sya\""},
             Case{"<test var='tried'/>", "2: probe::Walker has no \"tried\""},
             Case{"<on event='nugde'/>", "2: probe::Walker has no \"nugde\""},
             Case{"<test var='here.z' Equal='1'/>", "2: probe::Spot has no \"z\""},
             Case{"<test var='steps.z' Equal='1'/>", "2: steps has no \"z\""},
             Case{"<test var='word[0]' Equal='1'/>", "2: word is no list"},
             Case{"<test var='$0' Equal='1'/>", "2: probe::Walker has no \"$0\""},
             Case{"<local name='a' type='itn'/>", "2: no type is called \"itn\""},

             Case{"<test var='distance' p0='var here' Less='2'/>", "2: distance needs p1"},
             Case{"<call name='say' p0='a' p1='b'/>", "2: say takes no p1"},
             Case{"<test var='tired' p0='a'/>", "2: tired takes no p0"},

             Case{"<set var='pace' to='fast'/>", "2: \"fast\" is no float"},
             Case{"<set var='steps' to='1.5'/>", "2: \"1.5\" is no int"},
             Case{"<set var='steps' to=' 1'/>", "2: \" 1\" is no int"},
             Case{"<set var='mood' to='probe::CALM'/>", "2: \"probe::CALM\" is no probe::Mood"},
             Case{"<set var='here' to='7'/>", "2: \"7\" is no probe::Spot"},

             Case{"<set var='word' to='var half 3'/>", "2: half 3 gives float, string wanted"},
             Case{"<test var='steps'/>", "2: steps gives int, bool wanted"},
             Case{"<test var='say'/>", "2: say gives nothing, bool wanted"},
             Case{"<set var='word' to='var names'/>", "2: names gives vector<string>, string wanted"},
             Case{"<set var='half 3' to='2'/>", "2: half 3 can't be set"},
             Case{"<call name='VectorClear' p0='var word'/>", "2: \"var word\" is no list"},

             Case{"<on event='nudge'>\n<wait frames='1'/></on>", "3: an event handler can't wait"},
             Case{"<on event='nudge'>\n<if var='tired'>\n<call name='walk'/></if></on>",
                  "4: an event handler can't wait"},
         }) {
        SCOPED_TRACE(c.steps);
        const std::string name = tree(c.steps);
        // walker() can't be used for this, as it expects the load to succeed. An agent made
        // directly isn't in the fixture's list either, so the test has to destroy it itself.
        auto* somebody = Agent::Create<Walker>();
        EXPECT_FALSE(somebody->btload(name));
        EXPECT_THAT(log, ElementsAre(name + ".xml:" + c.line));
        // The log belongs to the fixture and lives through the whole loop. Without this the second
        // case would find two lines where ElementsAre wants one.
        log.clear();
        somebody->destroy_();
    }
}

TEST_F(Mistakes, ofAFileAreToldAllAtOnce) {
    const std::string name = file("<?xml version='1.0'?>\n"
                                  "<tree agent='probe::Walker'>\n"
                                  "<call name='sya'/>\n"
                                  "<if var='tried'>\n"
                                  "<set var='pace' to='fast' p0='1'/>\n"
                                  "</if>");
    auto* somebody = Agent::Create<Walker>();
    EXPECT_FALSE(somebody->btload(name));
    EXPECT_THAT(log, ElementsAre(name + ".xml:3: probe::Walker has no \"sya\"",
                                 name + ".xml:4: probe::Walker has no \"tried\"", name + ".xml:5: \"fast\" takes no p0",
                                 name + ".xml:6: no element found"));
    somebody->destroy_();
}

TEST_F(Mistakes, includeEndlessNesting) {
    std::string elements, names = "<set var='pace' to='";
    // The comma makes both appends the body of the loop. The first text ends up with 100000 open
    // elements, the second with one attribute of 900000 characters, as "var half " has nine.
    for (int i = 0; i < 100000; ++i) elements += "<if var='tired'>", names += "var half ";
    EXPECT_THAT(readTree("a.xml", "<tree agent='probe::Walker'>" + elements).mistakes,
                ElementsAre("a.xml:1: parsing aborted"));
    // This text is closed properly, so the length of the name is the one thing left to complain
    // about.
    EXPECT_THAT(readTree("a.xml", "<tree agent='probe::Walker'>" + names + "'/></tree>").mistakes,
                ElementsAre("a.xml:1: a name is too long"));
}

TEST_F(Mistakes, leaveTheAgentWithWhatItHas) {
    const std::string good = tree("<call name='walk'/>");
    Walker* somebody = walker(good);
    somebody->btexec();

    // An area that isn't there yet comes by download.
    EXPECT_FALSE(somebody->btload("walks/late"));
    files.texts["/walks/late.xml"] = "";
    EXPECT_FALSE(somebody->btload("walks/late"));
    files.texts["/walks/late.xml"] = "<tree agent='probe::Walker'/>";
    EXPECT_TRUE(somebody->btload("walks/late"));
    EXPECT_THAT(log, ElementsAre("walks/late.xml: not found", "walks/late.xml: not found"));

    files.texts["/" + good + ".xml"] = "<tree agent='probe::Walker'><oops/></tree>";
    // With true the text is read again although the tree is known. That fails on <oops>, yet the
    // plain load after it succeeds, because the tree from before is kept.
    EXPECT_FALSE(somebody->btload(good, true));
    EXPECT_TRUE(somebody->btload(good));
    // The walk was left running by the first btexec. The second one ends it, the third starts the
    // tree again and walks once more, which makes three walks.
    somebody->walking = BT_SUCCESS;
    EXPECT_EQ(somebody->btexec(), BT_SUCCESS);
    EXPECT_EQ(somebody->btexec(), BT_SUCCESS);
    EXPECT_EQ(somebody->calls, "walk walk walk ");
}

TEST_F(Mistakes, includeTreesForOthers) {
    const std::string name = file("<?xml version='1.0'?>\n<tree agent='probe::Walker'/>");
    auto* stranger = Agent::Create<Stranger>();
    const std::string line = name + ".xml:2: for probe::Walker, loaded by probe::Stranger";
    EXPECT_FALSE(stranger->btload(name));
    walker(name);
    // By now a walker has loaded this tree, so it is known. The class of the agent is still
    // checked for whoever asks next, and the same line is logged again.
    EXPECT_FALSE(stranger->btload(name));
    // Making the tree current doesn't get round the check: running it gives BT_INVALID, and the
    // third copy of the line is logged on the way.
    stranger->btsetcurrent(name);
    EXPECT_EQ(stranger->btexec(), BT_INVALID);
    EXPECT_THAT(log, ElementsAre(line, line, line));

    log.clear();
    const std::string unknown = file("<tree agent='probe::Spot'/>");
    EXPECT_FALSE(stranger->btload(unknown));
    EXPECT_THAT(log, ElementsAre(unknown + ".xml:1: for probe::Spot, loaded by probe::Stranger"));

    // What is for every agent is for the walker too.
    walker(file("<tree agent='behaviac::Agent'><call name='LogMessage' p0='hello'/></tree>"))->btexec();
    EXPECT_EQ(log.back(), "hello");
    stranger->destroy_();
}

TEST_F(Mistakes, canBeLookedForWithoutAnAgent) {
    EXPECT_TRUE(readTree("a.xml", "<tree agent='probe::Walker'><call name='say'/></tree>").tree);
    const TreeReading reading = readTree("a.xml", "<tree agent='Nobody'/>");
    EXPECT_FALSE(reading.tree);
    EXPECT_THAT(reading.mistakes, ElementsAre("a.xml:1: for Nobody, which isn't registered"));
    // readTree returns its mistakes and logs nothing, so a caller has to look at the result.
    EXPECT_TRUE(log.empty());
}

}   // namespace probe
