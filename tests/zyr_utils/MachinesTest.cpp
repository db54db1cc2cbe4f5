#include "engine/app/Runner.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "game/proto/StateMachine.pb.h"
#include "game/zyr_utils/machines/DelegateFactory.h"
#include "game/zyr_utils/machines/StateMachineLoader.h"
#include "tests/support/TempFolder.h"

#include <deque>
#include <gmock/gmock.h>
#include <set>
#include <sstream>

using namespace zyrutils;

namespace {

// A machine file. Each state enters with the action "+NAME", then idles with "~NAME" and leaves with "-NAME".
class MachineFile {
public:
    explicit MachineFile(const char* first) { _data.set_init_state_name(first); }

    MachineFile& state(const std::string& name, const char* inner = "") {
        fsmproto::State* state = _data.add_states();
        state->set_name(name);
        state->set_fsm_name(inner);
        state->set_state_delegate_key("trace");
        state->add_entry_actions()->set_type("+" + name);
        state->add_idle_actions()->set_type("~" + name);
        state->add_exit_actions()->set_type("-" + name);
        return *this;
    }
    struct Condition {
        const char *name, *symbol, *value;
    };
    MachineFile& way(const char* from, const char* to, const char* event, const std::vector<Condition>& any = {}) {
        fsmproto::Transition* way = _data.add_transitions();
        way->set_src(from);
        way->set_dst(to);
        way->set_event(event);
        for (const Condition& condition : any) {
            fsmproto::ConditionValue* value = way->add_conditions()->add_values();
            value->set_param_name(condition.name);
            value->set_symbol(condition.symbol);
            value->set_compare_value(condition.value);
        }
        return *this;
    }
    MachineFile& param(const char* name, const char* type, const char* value) {
        fsmproto::Param& param = (*_data.mutable_params())[name];
        param.set_type(type);
        param.set_default_value(value);
        return *this;
    }
    std::string bytes() const { return _data.SerializeAsString(); }

private:
    fsmproto::StateMachine _data;
};

std::string joined(const StatePath& path) {
    std::string text;
    for (const std::string& name : path) text += (text.empty() ? "" : "/") + name;
    return text;
}

// Plays a machine and writes down all that it does.
class Machines : public testing::Test {
protected:
    Machines() : runner({.graphics = false, .assets = folder.path()}) {
        engine::files().addSearchPath(folder.path());
        engine::setLogSink([this](const std::string& line) { logged.push_back(line); });
        DelegateFactory::getInstance()->registerStateDelegateCreator(
            "trace", [this] { return std::make_unique<Tracer>(*this); });

        write("home", MachineFile("Idle")
                          .state("Idle")
                          .state("Walk")
                          .state("Busy", "kitchen")
                          .way("Idle", "Walk", "walk")
                          .way("Walk", "Idle", "stop*")
                          .way("Idle", "Busy", "work")
                          .way("Busy", "Idle", "leave")
                          .way("Busy", "Idle", "stir")
                          .way("Idle", "Walk", "tired", {{"hp", "<", "10"}, {"night", "=", "1"}})
                          .way("Idle", "Idle", "again")
                          .way("Idle", "Nowhere", "vanish")
                          .param("hp", "int", "12 points")
                          .param("night", "string", "0"));
        write("kitchen", MachineFile("Cook").state("Cook").state("Wash").way("Cook", "Wash", "stir"));
        write("auto", MachineFile("entry")
                          .state("entry")
                          .state("Idle")
                          .state("Walk")
                          .way("entry", "Idle", kAutomaticEvent)
                          .way("Idle", "Walk", kAutomaticEvent, {{"go", "=", "1.5"}})
                          .way("Idle", "Idle", "call")
                          .param("go", "float", ""));
        write("circle",
              MachineFile("A").state("A").state("B").way("A", "B", kAutomaticEvent).way("B", "A", kAutomaticEvent));
    }
    ~Machines() override { engine::setLogSink({}); }

    void write(const std::string& name, const MachineFile& file) { folder.write(name + ".fsm", file.bytes()); }

    // "run", "stop", "halt", "force:PATH", "NAME=VALUE"; "end" ends the oldest action under way, "drop" lets the
    // machine go, "?" asks where it is, "!" where it was. All else is an event; with "~" in front no action runs.
    void play(const std::string& steps) {
        std::istringstream words(steps);
        for (std::string word; words >> word;) {
            const Callback done = [this, word] { trace.push_back("(" + word + ")"); };
            const size_t colon = word.find(':'), equals = word.find('=');
            if (word == "run") {
                machine->runMachine(done);
            } else if (word == "stop") {
                machine->stopMachine(done);
            } else if (word == "halt") {
                machine->stopMachineImmediately();
            } else if (word == "drop") {
                machine = nullptr;
                engine::releaseList::drain();
            } else if (word == "end") {
                const Callback next = waiting.front();
                waiting.pop_front();
                next();
            } else if (word == "?") {
                trace.push_back("[" + joined(machine->getRunningStateNames()) + "]");
            } else if (word == "!") {
                trace.push_back("<" + joined(machine->getHistoryRunningStateNames()) + ">");
            } else if (colon != word.npos) {
                StatePath path;
                std::istringstream names(word.substr(colon + 1));
                for (std::string name; std::getline(names, name, '/');) path.push_back(name);
                machine->forceToStateNames(path, done);
            } else if (equals != word.npos) {
                machine->setParam(word.substr(0, equals), word.substr(equals + 1));
            } else if (word[0] == '~') {
                machine->handleEvent4Dbg(word.substr(1));
            } else {
                machine->handleEvent(word, done);
            }
        }
    }

    std::string traced() {
        std::string text;
        for (const std::string& word : trace) text += (text.empty() ? "" : " ") + word;
        return text;
    }

    class Tracer : public StateDelegate {
    public:
        explicit Tracer(Machines& test) : _test(test) {}
        void execStateAct(State*, const _StateActInfo* action, const Callback& done) override {
            Machines& test = _test;
            if (action) test.trace.push_back(action->type);
            if (action && test.letsGo == action->type) test.play("drop");
            if (action && test.slow.contains(action->type)) return test.waiting.push_back(done);
            done();
        }

    private:
        Machines& _test;
    };

    TempFolder folder;
    engine::Runner runner;
    engine::RefPtr<StateMachine> machine;
    std::vector<std::string> trace, logged;
    std::set<std::string> slow;   // actions that take until "end"
    std::string letsGo;           // an action during which the machine's owner goes
    std::deque<Callback> waiting;
};

TEST_F(Machines, doWhatTheirEventsSay) {
    struct Case {
        const char *what, *machine, *slow, *steps, *trace;
    };
    for (const Case& c : {
             Case{"starts", "home", "", "run ?", "+Idle ~Idle (run) [Idle]"},
             Case{"starts once", "home", "", "run run", "+Idle ~Idle (run) (run)"},
             Case{"sleeps until it is started", "home", "", "walk ? !", "(walk) [] <Idle>"},
             Case{"moves on", "home", "", "run walk ?", "+Idle ~Idle (run) -Idle +Walk ~Walk (walk) [Walk]"},
             Case{"drops what it can't take", "home", "", "run leave ?", "+Idle ~Idle (run) (leave) [Idle]"},
             Case{"enters its own state again", "home", "", "force:Idle again",
                  "~Idle (force:Idle) -Idle +Idle ~Idle (again)"},
             Case{"stays when the target is missing", "home", "", "force:Idle vanish ?",
                  "~Idle (force:Idle) (vanish) [Idle]"},
             Case{"starts the machine inside", "home", "", "force:Idle work ?",
                  "~Idle (force:Idle) -Idle +Busy ~Busy +Cook ~Cook (work) [Busy/Cook]"},
             Case{"asks the machine inside first", "home", "", "force:Busy/Cook stir ? stir ?",
                  "~Busy ~Cook (force:Busy/Cook) -Cook +Wash ~Wash (stir) [Busy/Wash] "
                  "-Wash -Busy +Idle ~Idle (stir) [Idle]"},
             Case{"remembers where it was", "home", "", "force:Busy/Wash stop ? !",
                  "~Busy ~Wash (force:Busy/Wash) -Wash -Busy (stop) [] <Busy/Wash>"},
             Case{"forgets when it is halted", "home", "", "force:Busy/Wash halt ! run",
                  "~Busy ~Wash (force:Busy/Wash) <Idle> +Idle ~Idle (run)"},
             Case{"begins anew inside after it left without actions", "home", "", "force:Busy/Wash ~leave work ?",
                  "~Busy ~Wash (force:Busy/Wash) -Idle +Busy ~Busy +Cook ~Cook (work) [Busy/Cook]"},
             Case{"starts anew when a saved state has gone", "home", "", "force:Cellar/Box ?",
                  "+Idle ~Idle (force:Cellar/Box) [Idle]"},

             Case{"a condition fails", "home", "", "force:Idle tired", "~Idle (force:Idle) (tired)"},
             Case{"one of two conditions is enough", "home", "", "force:Idle night=1 tired",
                  "~Idle (force:Idle) -Idle +Walk ~Walk (tired)"},
             Case{"a number is read from the text", "home", "", "force:Idle hp=9.9 tired",
                  "~Idle (force:Idle) -Idle +Walk ~Walk (tired)"},

             Case{"the later event wins", "home", "-Idle", "force:Idle walk work ? end end ?",
                  "~Idle (force:Idle) -Idle -Idle [Idle] (walk) +Busy ~Busy +Cook ~Cook (work) [Busy/Cook]"},
             Case{"a refused change doesn't come back", "home", "-Idle", "force:Idle walk force:Idle end ?",
                  "~Idle (force:Idle) -Idle ~Idle (force:Idle) (walk) [Idle]"},
             Case{"nor does one that had begun to show", "home", "+Walk", "force:Idle walk force:Idle end ?",
                  "~Idle (force:Idle) -Idle +Walk ~Idle (force:Idle) (walk) [Idle]"},
             Case{"who has left begins nothing inside", "home", "~Busy", "force:Idle work leave end ?",
                  "~Idle (force:Idle) -Idle +Busy ~Busy -Busy +Idle ~Idle (leave) (work) [Idle]"},
             Case{"who has come back isn't taken out by the late end of the leaving", "home", "-Cook",
                  "force:Busy/Cook leave force:Busy/Wash end ?",
                  "~Busy ~Cook (force:Busy/Cook) -Cook ~Busy ~Wash (force:Busy/Wash) (leave) [Busy/Wash]"},
             Case{"a late stop leaves the new start alone", "home", "-Idle", "force:Idle stop force:Walk end ?",
                  "~Idle (force:Idle) -Idle ~Walk (force:Walk) (stop) [Walk]"},
             Case{"a stop ends a change", "home", "-Idle", "force:Idle walk stop end end ?",
                  "~Idle (force:Idle) -Idle -Idle (walk) (stop) []"},
             Case{"nothing happens without an owner", "home", "-Idle", "force:Idle walk drop end",
                  "~Idle (force:Idle) -Idle"},

             Case{"passes on from \"entry\" before it reports", "auto", "", "run ?",
                  "+entry ~entry -entry +Idle ~Idle (run) [Idle]"},
             Case{"reports before it goes on from others", "auto", "", "go=1.5 run ?",
                  "+entry ~entry -entry +Idle ~Idle (run) -Idle +Walk ~Walk [Walk]"},
             Case{"an event comes before the automatic way", "auto", "+entry", "run end ?",
                  "+entry ~entry -entry +Idle ~Idle (run) [Idle]"},
         }) {
        SCOPED_TRACE(c.what);
        trace.clear();
        slow = {c.slow};
        machine = StateMachineLoader::getInstance()->createStateMachine(c.machine, nullptr);
        play(c.steps);
        EXPECT_EQ(traced(), c.trace);
        EXPECT_TRUE(waiting.empty());
    }
}

TEST_F(Machines, endQuietlyWithTheirOwner) {
    for (const char* action : {"+Idle", "-Idle", "+Busy", "~Busy", "+Cook", "-Cook"}) {
        SCOPED_TRACE(action);
        trace.clear();
        letsGo = action;
        machine = StateMachineLoader::getInstance()->createStateMachine("home", nullptr);
        for (const char* step : {"run", "work", "leave"}) {
            if (machine) play(step);
        }
        ASSERT_FALSE(trace.empty());
        EXPECT_EQ(trace.back(), action);   // not one action more
    }
}

TEST_F(Machines, mayBeLetGoByTheirCallbacks) {
    machine = StateMachineLoader::getInstance()->createStateMachine("auto", nullptr);
    machine->setParam("go", "1.5");
    machine->runMachine([this] { play("drop"); });
    EXPECT_EQ(traced(), "+entry ~entry -entry +Idle ~Idle");
}

TEST_F(Machines, dontRunInCirclesForEver) {
    machine = StateMachineLoader::getInstance()->createStateMachine("circle", nullptr);
    play("run");
    EXPECT_THAT(trace, testing::Contains("(run)").Times(1));
    EXPECT_THAT(logged, testing::Contains(testing::HasSubstr("circle")));
}

TEST_F(Machines, comeFromFilesThatMayArriveLater) {
    StateMachineLoader* loader = StateMachineLoader::getInstance();
    machine = loader->createStateMachine("cellar", nullptr);
    play("run ?");
    EXPECT_EQ(traced(), "(run) []");

    trace.clear();
    folder.write("cellar.fsm", "\x0a\xff");   // damaged
    machine = loader->createStateMachine("cellar", nullptr);
    play("run ?");
    EXPECT_EQ(traced(), "(run) []");

    trace.clear();
    write("cellar", MachineFile("Box").state("Box", "cellar"));   // holds itself
    machine = loader->createStateMachine("cellar", nullptr);
    play("run ?");
    EXPECT_EQ(traced(), "+Box ~Box (run) [Box]");
}

TEST(MachineEvents, matchTheirPatterns) {
    struct Case {
        const char *event, *pattern;
        bool isMatch;
    };
    for (const Case& c :
         {Case{"walk_end", "walk_end", true}, Case{"walk_end", "", true}, Case{"walk_end", "*", true},
          Case{"walk_end", "walk*", true}, Case{"walk_end", "*_end", true}, Case{"walk_end", "*walk", false},
          Case{"walk_end", "w*d", false}, Case{"walk_end", "walk", false}, Case{"end", "*_end", false},
          Case{"自动", "*", false}, Case{"自动", "", false}, Case{"自动", "自动", true}}) {
        SCOPED_TRACE(std::string(c.event) + " for " + c.pattern);
        EXPECT_EQ(StateMachine::isEventNameMatched(c.event, c.pattern), c.isMatch);
    }
}

TEST(MachineConditions, compareStrictly) {
    const auto holding = [](auto value, auto other) {
        std::string symbols;
        for (const char* symbol : {"=", "!=", ">", ">=", "<", "<=", "==", ""})
            if (checkParameter(value, symbol, other)) symbols += std::string(symbol) + " ";
        return symbols;
    };
    EXPECT_EQ(holding(5, 5), "= ");
    EXPECT_EQ(holding(5, 6), "!= < <= ");
    EXPECT_EQ(holding(2.5f, 1.f), "!= > >= ");
    EXPECT_EQ(holding(std::string("ab"), std::string("abc")), "!= < <= ");
}

}   // namespace
