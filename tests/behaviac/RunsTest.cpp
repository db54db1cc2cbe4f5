/*
 * Small trees are run tick by tick here, and the words that the walker's methods append to calls
 * show which steps were done and in what order. Each test builds a text, loads it through the
 * fixture, calls btexec and compares calls with the expected string; between ticks it may move the
 * clock, change what walk returns or fire events. The order matters: a tree must be loaded and
 * made current before btexec does anything, and a tree that is still running goes on where it was.
 */
#include "tests/behaviac/Walker.h"

using namespace behaviac;

namespace probe {

using Runs = TreeTest;

// What happens, letter by letter: t tick, n next frame (a quarter of a second later), s and f let the
// walk succeed or fail, r has it run on.
std::string play(Walker& walker, const std::string& script, const std::function<void()>& nextFrame) {
    // The result of btexec is the index, so the names have to stand in the order of the values of
    // EBTStatus.
    static const char* const kResults[] = {"INVALID", "SUCCESS", "FAILURE", "RUNNING"};
    for (const char what : script) {
        switch (what) {
        // btexec is finished before += appends its result, so the words of the steps come ahead of
        // it: a tick that says a and then waits for the walk gives "a walk RUNNING ".
        case 't': walker.calls += std::string(kResults[walker.btexec()]) + " "; break;
        // The clock is moved through a callback because nextFrame is a protected member of the
        // fixture and play is a free function.
        case 'n': nextFrame(); break;
        case 's': walker.walking = BT_SUCCESS; break;
        case 'f': walker.walking = BT_FAILURE; break;
        case 'r': walker.walking = BT_RUNNING; break;
        }
    }
    return walker.calls;
}

// Each case runs one tree from its first tick. Since a tree that ended starts again on the next t,
// a longer script also shows whether something was left over from the run before: the local n is 3
// + 1 = 4 in both runs, not 5 in the second.
TEST_F(Runs, doTheStepsOfATree) {
    struct Case {
        const char* what;
        const char* steps;
        const char* script;
        const char* expected;
    };
    // Frames last 0.25 seconds, so a wait of 0.5 started at 0 is over on the third t of "tntntnt",
    // and the fourth starts a new one. Waiting for frames counts frames and not ticks: with
    // frames="2" the second t of "ttntnt" is in the same frame and brings the end no nearer. Of
    // two waits in a row, the second begins in the tick that ends the first, so "tntnt" is enough
    // for both.
    for (const auto& c : {
             // With no steps there is nothing that could fail or wait, so the tree succeeds in its
             // first tick.
             Case{"an empty tree", "", "t", "SUCCESS "},
             Case{"a failing step ends the tree",
                  R"(<call name="say" p0="a"/><test var="tired"/><call name="say" p0="b"/>)", "tt",
                  "a FAILURE a FAILURE "},
             Case{"a waiting call is made again, finished steps aren't",
                  R"(<call name="say" p0="a"/><call name="walk"/><call name="say" p0="b"/>)", "ttst",
                  "a walk RUNNING walk RUNNING walk b SUCCESS "},
             Case{"a call that fails", R"(<call name="walk"/><call name="say" p0="b"/>)", "tft",
                  "walk RUNNING walk FAILURE "},
             Case{"if",
                  R"(<if var="steps" Equal="0"><call name="say" p0="yes"/><else><call name="say" p0="no"/></else></if>
                  <call name="say" p0="on"/>)",
                  "t", "yes on SUCCESS "},
             Case{"else", R"(<if var="tired"><call name="say" p0="yes"/><else><call name="say" p0="no"/></else></if>
                  <call name="say" p0="on"/>)",
                  "t", "no on SUCCESS "},
             Case{"without else nothing is done", R"(<if var="tired"><test var="tired"/></if>)", "t", "SUCCESS "},
             Case{"an if fails with its steps",
                  R"(<if var="steps" Equal="0"><if var="tired"><else><test var="tired"/></else></if>
                  </if><call name="say" p0="on"/>)",
                  "t", "FAILURE "},
             Case{"an if asks once", R"(<if var="steps" Equal="0"><set var="steps" to="1"/><call name="walk"/>
                  <else><call name="say" p0="no"/></else></if>)",
                  "tst", "walk RUNNING walk SUCCESS "},
             Case{"wait for seconds", R"(<wait seconds="0.5"/><call name="say" p0="b"/>)", "tntntnt",
                  "RUNNING RUNNING b SUCCESS RUNNING "},
             Case{"wait for frames", R"(<wait frames="2"/><call name="say" p0="b"/>)", "ttntnt",
                  "RUNNING RUNNING RUNNING b SUCCESS "},
             Case{"wait for a condition, whatever it says", R"(<wait until="getWalkState" NotEqual="BT_RUNNING"/>)",
                  "tnntft", "RUNNING RUNNING SUCCESS "},
             Case{"wait for the first of several", R"(<wait until="getWalkState" Equal="BT_SUCCESS" seconds="0.5"/>)",
                  "tntntrtst", "RUNNING RUNNING SUCCESS RUNNING SUCCESS "},
             Case{"one wait after the other", R"(<wait frames="1"/><wait frames="1"/>)", "tntnt",
                  "RUNNING RUNNING SUCCESS "},
             Case{"a tree that ended starts again with fresh locals",
                  R"(<local name="n" type="int" value="3"/><set var="n" to="var n" Add="1"/>
                  <call name="say" p0="var spell var n"/>)",
                  "tt", "4 SUCCESS 4 SUCCESS "},
         }) {
        SCOPED_TRACE(c.what);
        // A new walker for each case starts with steps at 0, tired false and a walk that runs on,
        // which the conditions in the trees count on. The fixture destroys them all at the end.
        Walker* somebody = walker(tree(c.steps));
        EXPECT_EQ(play(*somebody, c.script, [this] { nextFrame(); }), c.expected);
    }
}

// Values are checked through what reaches the walker's methods. Trees that compare something do so
// in a test step ahead of a say, so a wrong comparison fails the tree and the word is missing.
TEST_F(Runs, readAndWriteValues) {
    struct Case {
        const char* steps;
        // Each method ends what it writes with a space, so a text that itself ends in one, such as
        // an empty list item read by say, shows up as two.
        const char* expected;
    };
    // Whole numbers divide without a rest: 7 / 2 is 3, times -5 gives -15. A division by 0 doesn't
    // fail the tree. On the way to int, -2.9 becomes -2 and 1e20 is cut to 2147483647. Add on a
    // string changes nothing, so "a" stays "a". Writing through the null pointer nowhere is
    // dropped, and reading gives 0. Writing names[2] in a list of two is dropped as well, and
    // names[-1] reads as an empty text.
    for (
        const auto& c : {
            // Parameters in every type; the text in front may be left out.
            Case{R"(<call name="mark" p1="a b " p2="-3" p3="0.5" p4="true" p5="WILD" p6="var here"/>)",
                 "/a b /-3/0.5/true/WILD/7 "},
            Case{R"(<call name="mark" p0="id" p2="var pace" p3="var steps" p4="var tired" p5="var mood" p6="null"/>)",
                 "id//0/0/false/CALM/- "},
            Case{R"(<call name="take" p0="2:single_click|长按TOUCH|"/>)", "2:single_click|长按TOUCH| "},

            // Computing, and numbers that become others.
            Case{
                R"(<set var="steps" to="7" Div="2"/><set var="steps" to="var steps" Mul="-5"/><call name="say" p0="var spell var steps"/>)",
                "-15 "},
            Case{
                R"(<set var="steps" to="7" Div="0"/><set var="pace" to="2.5" Sub="1"/><call name="say" p0="var spell var pace"/>)",
                "1.5 "},
            Case{
                R"(<set var="pace" to="-2.9"/><set var="steps" to="var pace"/><call name="say" p0="var spell var steps"/>)",
                "-2 "},
            Case{R"(<set var="pace" to="1e20"/><set var="steps" to="var pace"/><test var="steps" Equal="2147483647"/>
                  <call name="say" p0="cut"/>)",
                 "cut "},
            Case{R"(<set var="word" to="a" Add="b"/><call name="say" p0="var word"/>)", "a "},

            // Fields of records.
            Case{R"(<set var="here.x" to="var here.x" Add="1"/><call name="say" p0="var spell var here.x"/>)", "8 "},
            Case{R"(<set var="nowhere.x" to="4"/><call name="say" p0="var spell var nowhere.x"/>)", "0 "},
            Case{
                R"(<local name="there" type="probe::Spot"/><set var="there" to="var here"/><test var="there" Equal="var here"/>
                  <call name="say" p0="var spell var there.x"/>)",
                "7 "},

            // Items of lists.
            Case{
                R"(<local name="i" type="int" value="1"/><call name="say" p0="var names[0]"/><call name="say" p0="var names[i]"/>)",
                "ann bob "},
            Case{R"(<set var="names[1]" to="eve"/><set var="names[2]" to="far"/><call name="take" p0="var names"/>
                  <call name="say" p0="var names[-1]"/>)",
                 "2:ann|eve|  "},
            Case{R"(<local name="flags" type="vector&lt;bool>" value="2:false|false|"/><set var="flags[1]" to="true"/>
                  <test var="flags[1]"/><call name="say" p0="set"/>)",
                 "set "},
            Case{R"(<call name="VectorAdd" p0="var names" p1="ann"/><call name="VectorRemove" p0="var names" p1="ann"/>
                  <call name="take" p0="var names"/><test var="VectorContains" p0="var names" p1="ann"/>
                  <set var="steps" to="var VectorLength" p0="var names"/><call name="say" p0="var spell var steps"/>
                  <call name="VectorClear" p0="var names"/><call name="take" p0="var names"/>)",
                 "2:bob|ann| 2 0: "},

            // Methods in values, with one parameter after the name or several beside it.
            Case{R"(<call name="say" p0="var spell var half 3"/>)", "1.5 "},
            Case{
                R"(<test var="distance" p0="var here" p1="var here" Less="0.5"/><test var="half 4" Equal="2"/><call name="say" p0="yes"/>)",
                "yes "},
            Case{
                R"(<set var="pace" to="var distance" p0="var here" p1="null"/><call name="say" p0="var spell var pace"/>)",
                "-1 "},
            Case{R"(<local name="word" type="string" value="local"/><call name="say" p0="var word"/>)", "local "},
            Case{R"(<test var="mood" Less="MERRY"/><test var="names" Greater="0:"/><test var="here" Greater="null"/>
                  <test var="tired" LessEqual="false"/><call name="say" p0="ranked"/>)",
                 "ranked "},
        }) {
        SCOPED_TRACE(c.steps);
        // Each case gets its own spot, because trees write through the pointer: the one that adds
        // 1 to here.x says 8 and would say more if an earlier case had left its sum.
        Spot spot{7, 1};
        Walker* somebody = walker(tree(c.steps));
        somebody->here = &spot;
        EXPECT_EQ(somebody->btexec(), BT_SUCCESS);
        EXPECT_EQ(somebody->calls, c.expected);
    }
}

TEST_F(Runs, answerEventsAtOnceAndGoOnWhereTheyWere) {
    // $0 and $1 are the parameters of the event, and one that wasn't given reads as empty. The
    // long name in the set reaches the first parameter too, which is how heard gets the text that
    // ends the wait.
    const std::string name = tree(R"(
        <local name="heard" type="string"/>
        <on event="nudge">
          <call name="say" p0="var $0"/>
          <if var="$1" Equal=""><set var="heard" to="var _$local_task_param_$_0"/><else><test var="tired"/></else></if>
          <call name="say" p0="ok"/>
        </on>
        <wait until="heard" NotEqual=""/>
        <call name="walk" p0="var heard"/>)");
    Walker* somebody = walker(name);

    somebody->FireEvent("nudge", "early");   // the tree isn't running yet
    EXPECT_EQ(somebody->btexec(), BT_RUNNING);
    somebody->FireEvent("other", "x");
    // Here $1 is "and more", so the else branch runs its test on tired, which fails. "one" has
    // been said by then, but heard stays empty and no "ok" follows, so the tree goes on waiting.
    somebody->FireEvent("nudge", "one", "and more");   // fails in the middle, which the tree doesn't notice
    EXPECT_EQ(somebody->btexec(), BT_RUNNING);
    somebody->FireEvent("nudge", "two");
    // Both events are answered inside FireEvent, before the next tick. heard is overwritten, so
    // the walk gets "three" and "two" is lost to it.
    somebody->FireEvent("nudge", "three");   // a second one in the same frame
    EXPECT_EQ(somebody->calls, "one two ok three ok ");

    somebody->calls.clear();
    EXPECT_EQ(somebody->btexec(), BT_RUNNING);
    // The walk is already running when heard changes. Its parameter is read anew each time the
    // call is made, which turns "walkthree" into "walkfour" in the next tick.
    somebody->FireEvent("nudge", "four");
    somebody->walking = BT_SUCCESS;
    EXPECT_EQ(somebody->btexec(), BT_SUCCESS);
    somebody->btonevent("nudge");   // the tree is over
    EXPECT_EQ(somebody->calls, "walkthree four ok walkfour ");
}

TEST_F(Runs, shareATreeThatWasReadOnce) {
    const std::string name = tree(R"(<call name="walk" p0="1"/><call name="say" p0="old"/>)");
    Walker* first = walker(name);
    Walker* second = walker(name);
    // Two walkers have loaded the tree by now, but the file was opened once.
    EXPECT_EQ(files.opened, 1);
    first->btexec();
    second->btexec();

    files.texts["/" + name + ".xml"] = R"(<tree agent="probe::Walker"><call name="say" p0="new"/></tree>)";
    // Reading again replaces the tree for later starts but doesn't touch a run in progress: first
    // is still inside the old walk and finishes with "old".
    EXPECT_TRUE(second->btload(name, true));
    second->btsetcurrent(name);
    EXPECT_EQ(second->btexec(), BT_SUCCESS);
    EXPECT_EQ(second->calls, "walk1 new ");

    first->walking = BT_SUCCESS;
    first->btexec();   // ends with the old tree, and then starts the new one
    first->btexec();
    EXPECT_EQ(first->calls, "walk1 walk1 old new ");

    files.texts["/" + name + ".xml"] = R"(<tree agent="probe::Walker"><call name="say" p0="newest"/></tree>)";
    // Without true, and with the version of the files unchanged, a known tree isn't read again.
    // That is why first says "new" once more.
    EXPECT_TRUE(second->btload(name));
    first->btexec();
    // A higher version makes the next plain load read the text again. One agent's load is enough
    // for all: first gets "newest" at its next start without loading anything.
    ++files.version;
    EXPECT_TRUE(second->btload(name));
    first->btexec();
    EXPECT_EQ(first->calls, "walk1 walk1 old new new newest ");
}

TEST_F(Runs, startAtTheFirstStepOfTheCurrentTree) {
    auto* somebody = Agent::Create<Walker>();
    // No tree is current yet. A current name without a loaded tree behind it gives the same result
    // below.
    EXPECT_EQ(somebody->btexec(), BT_INVALID);
    const std::string name = tree(R"(<call name="say" p0="a"/><call name="walk"/>)");
    somebody->btsetcurrent(name);   // never loaded
    EXPECT_EQ(somebody->btexec(), BT_INVALID);

    EXPECT_TRUE(somebody->btload(name));
    somebody->btsetcurrent(name);
    somebody->btexec();
    // Setting the same name again drops the run in progress. Without this line the second tick
    // would go on with the walk, and calls would be "a walk walk ".
    somebody->btsetcurrent(name);
    somebody->btexec();
    EXPECT_EQ(somebody->calls, "a walk a walk ");
    somebody->destroy_();
}

}   // namespace probe
