/*
 * The walker's world is set up here: the names under which trees reach its fields and methods, and
 * the fixture that each test runs in. The constructor hands over the loader and the log, then
 * starts the clock; file and walker build what a test needs, and the destructor takes it down
 * again. The loader and the counter for file names are shared by all tests of a run, while files,
 * log and clock start afresh with each fixture.
 */
#include "tests/behaviac/Walker.h"

using namespace behaviac;

namespace probe {

bool Loader::load() {
    ++loads;
    AgentMeta::describe<Agent>("behaviac::Agent", 1);
    AgentMeta::describe<Stranger>("probe::Stranger", 2);
    AgentMeta::describe<Spot>("probe::Spot", 3)
        .RegisterMemberProperty("x", &Spot::x)
        .RegisterMemberProperty("y", &Spot::y);
    // A tree can use just what is named here. calls, acts, onEnd and walking are left out, since
    // they are for the tests.
    AgentMeta::describe<Walker>("probe::Walker", 4)
        .RegisterMemberProperty("steps", &Walker::steps)
        .RegisterMemberProperty("pace", &Walker::pace)
        .RegisterMemberProperty("tired", &Walker::tired)
        .RegisterMemberProperty("word", &Walker::word)
        .RegisterMemberProperty("mood", &Walker::mood)
        .RegisterMemberProperty("names", &Walker::names)
        .RegisterMemberProperty("here", &Walker::here)
        .RegisterMemberProperty("nowhere", &Walker::nowhere)
        .RegisterMethod("say", &Walker::say)
        .RegisterMethod("act", &Walker::act)
        .RegisterMethod("walk", &Walker::walk)
        .RegisterMethod("getWalkState", &Walker::getWalkState)
        .RegisterMethod("mark", &Walker::mark)
        .RegisterMethod("take", &Walker::take)
        .RegisterMethod("half", &Walker::half)
        .RegisterMethod("spell", &Walker::spell)
        .RegisterMethod("distance", &Walker::distance)
        .RegisterMethod("nudge", &Walker::nudge);
    AgentMeta::Register<Spot>("probe::Spot");
    AgentMeta::Register<Walker>("probe::Walker");
    // The names have no "probe::" in front, which is why a tree that says probe::CALM is told off.
    return AgentMeta::Register<Mood>("probe::Mood", {{"WILD", WILD}, {"CALM", CALM}, {"MERRY", MERRY}});
}

TreeTest::TreeTest() {
    static Loader loader;
    // The loader is handed over until it has loaded once. It is static because it has to outlive
    // the fixture that set it.
    if (loader.loads == 0) AgentMeta::SetBehaviorLoader(&loader);
    // The callback holds this fixture, so the destructor has to take it back before log is gone.
    setLog([this](const std::string& line) { log.push_back(line); });
    Workspace::get().setFiles("", 1);
    nextFrame(0);
}

TreeTest::~TreeTest() {
    // Walkers go while the log is still connected, so lines written on the way out still have
    // somewhere to go.
    for (Walker* walker : _walkers) walker->destroy_();
    nextFrame();
    setLog(nullptr);
}

std::string TreeTest::file(const std::string& text) {
    // Counting on through all tests keeps a name from meeting a tree that an earlier test had read
    // under it.
    static int count = 0;
    const std::string name = "walks/" + std::to_string(++count);
    // The key has a slash and an ending that the returned name lacks: "walks/1" is stored as
    // "/walks/1.xml".
    files.texts["/" + name + ".xml"] = text;
    return name;
}

Walker* TreeTest::walker(const std::string& treeName) {
    auto* walker = Agent::Create<Walker>();
    // Noted before loading, so that the walker is destroyed even if the load fails.
    _walkers.push_back(walker);
    EXPECT_TRUE(walker->btload(treeName)) << testing::PrintToString(log);
    walker->btsetcurrent(treeName);
    return walker;
}

void TreeTest::nextFrame(double seconds) {
    Workspace::get().setClock(++frame, now += seconds);
}

}   // namespace probe
