#include "engine/app/Runner.h"
#include "game/base_world/triggers/TriggerDelegate.h"
#include "game/base_world/triggers/TriggerModule.h"
#include "tests/support/TempFolder.h"
#include "tests/tasks/DrawnChain.h"

#include <gmock/gmock.h>

using trigger::TriggerModule;

namespace {

class Triggers : public testing::Test, public trigger::TriggerDelegate {
protected:
    void start(const std::string& drawing) {
        runner = nullptr;
        runner = std::make_unique<engine::Runner>(engine::StartOptions{.graphics = false, .saves = saves.path()});
        EXPECT_TRUE(module()->parseFile(saves.write("triggers.pb", drawnTriggers(drawing))));
    }
    void onTriggered(const std::string& name) override {
        heard += name + " ";
        if (onHeard) onHeard();
    }
    static TriggerModule* module() { return TriggerModule::getInstance(); }

    TempFolder saves;
    std::unique_ptr<engine::Runner> runner;
    std::string heard;
    std::function<void()> onHeard;
};

TEST_F(Triggers, fireEachTimeAVariableIsSetWhileTheyHold) {
    struct Case {
        const char* conditions;
        std::vector<std::string> values;   // of x
        int firings;
    };
    for (const Case& c : {
             Case{"int x = 2", {"1", "2", "2", "2.75", "3"}, 3},
             Case{"once int x = 2", {"2", "2"}, 1},
             Case{"int x == 2", {"2"}, 0},
             Case{"int x >= 12abc", {"11", "12", "13"}, 2},
             Case{"int x > 1 int x < 5", {"10", "3", "0"}, 1},
             Case{"int x < 0 | int x > 5 | int x = 7", {"-1", "3", "7"}, 2},
             Case{"int x = 1 int y = 1", {"1"}, 0},
             Case{"int x = 1 |", {"5"}, 1},
             Case{"float x = 1", {"1.005", "1.02"}, 1},
             Case{"float x > 1", {"1.005", "1.02", "0"}, 1},
             Case{"float x <= 1", {"1.005", "1.02", "0"}, 2},
             Case{"text x < b", {"a", "b", "ba", "é"}, 1},
             Case{"text x != b", {"a", "b"}, 1},
             Case{"bool x = 真", {"1", "0", "7"}, 2},
             Case{"bool x = true", {"1"}, 0},
             Case{"int x = 1 colour x = 1", {"1"}, 0},
         }) {
        SCOPED_TRACE(c.conditions);
        const std::string name = "t" + std::to_string(heard.size());
        heard += '.';
        start(name + " " + c.conditions);
        module()->setTriggerData("x", c.values);
        EXPECT_EQ(module()->getTriggeredTimes(name), c.firings);
    }
}

TEST_F(Triggers, keepValuesAndFiringsForTheNextStart) {
    const std::string drawing = "first once bool played = 真; each int stars > $limit";
    start(drawing);
    module()->setBool("played", true);
    module()->setFloat("speed", 2);
    module()->setInt("limit", 5);   // counts from the next start on
    module()->setInt("stars", 1);
    module()->setInt("stars", 2);

    start(drawing);
    EXPECT_THAT(saves.read("trigger_data_archive.dat"), testing::HasSubstr("2.000000"));
    EXPECT_THAT(module()->getAllTriggersName(), testing::ElementsAre("each"));
    EXPECT_EQ(module()->getTriggeredTimes("first"), 1);
    EXPECT_TRUE(module()->getBool("played"));
    EXPECT_EQ(module()->getFloat("speed"), 2);
    EXPECT_EQ(module()->getInt("speed"), 0) << "it has another type";

    module()->setTriggerDelegate("first", this);
    module()->setTriggerDelegate("each", this);
    module()->setTriggerDelegate("each", this);
    EXPECT_EQ(heard, "each each ") << "what nobody had heard, once";
    module()->setTriggerData("stars", std::vector{5, 6});
    EXPECT_EQ(heard, "each each each ");
}

TEST_F(Triggers, letADelegateSetVariables) {
    start("a once int x = 1; b once int y = 1 int x = 1");
    module()->setTriggerDelegate("a", this);
    module()->setTriggerDelegate("b", this);
    onHeard = [] { module()->setInt("y", 1); };
    module()->setInt("x", 1);
    EXPECT_EQ(heard, "a b ");
}

}   // namespace
