/*
 * Feeds small tables and hand-made configs to the triggers and the tutorial, and checks what is
 * loaded, what is due and what runs. Tables go as JSON into a temporary folder on the search path
 * and must be written before initConfigs or getStepWithId reads them. Triggers run in
 * updateTriggles, and the tests see this by the status that PlayerData then holds for their ids.
 * Manager and player data are singletons, so a test that runs several rounds clears the statuses
 * in between.
 */
#include "engine/files/Files.h"
#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/player/PlayerData.h"
#include "game/match3/Classes/tutorial/CtlTutorial.h"
#include "game/match3/Classes/tutorial/TriggerManager.h"
#include "tests/match3/DrawnBoard.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

class Match3Triggers : public testing::Test, protected Match3World {
protected:
    Match3Triggers() { engine::files().addSearchPath(folder.path(), true); }

    void table(const std::string& name, const std::string& rows) const {
        folder.write(name + ".json", "{\"main_sheet\": {" + rows + "}}");
    }

    // Looks at ids 1 to 9 only, so triggers under test need ids in that range. The result is in
    // order of id and doesn't tell which ran first.
    static std::vector<int> done() {
        std::vector<int> ids;
        for (int id = 1; id <= 9; ++id)
            if (PlayerData::getInstance()->getTriggerStatus(id)) ids.push_back(id);
        return ids;
    }

    TempFolder folder;
    TriggerManager& manager = *TriggerManager::getInstance();
};

TEST_F(Match3Triggers, onlyThoseThatMayStillComeAreLoaded) {
    table("game_trigger_variable", R"("a": {"id": 50001, "name": "var_level_id"})");
    table("game_trigger_event",
          R"("a": {"id": 1, "class_type": "TriggerEventStartLevel"}, "b": {"id": 2, "class_type": "Other"})");
    table("game_trigger_condition", R"("a": {"id": 1, "type": 1, "variable_id": 50001, "value": "12"},
                                       "b": {"id": 2, "type": 1, "variable_id": 50001, "value": "13"})");
    // Id 9 stands in this table alone and must not be loaded: where game_trigger0 exists, it
    // replaces the plain table instead of adding to it.
    table("game_trigger", R"("the variant comes first": {"id": 9, "opened": 1})");
    // Of the two rows with id 1 the one under "10" wins, although "10" sorts before "2" as text. A
    // quoted "1" doesn't open a trigger, and an unknown event or action keeps its trigger out.
    table("game_trigger0", R"("2": {"id": 1, "opened": 1, "priority": 2}, "10": {"id": 1, "opened": 1, "priority": 10},
        "closed": {"id": 2, "opened": "1"}, "done": {"id": 3, "opened": 1}, "cyclic": {"id": 4, "opened": 1, "cycle_triggle": 1},
        "passed": {"id": 5, "opened": 1, "conditions": "2|1"}, "due": {"id": 6, "opened": 1, "conditions": "2", "events": "1"},
        "unknown event": {"id": 7, "opened": 1, "events": "2"}, "no action": {"id": 8, "opened": 1, "actions": "5"})");
    // At level 13 the condition for level 12 can't be met any more, which drops trigger 5, while 6
    // needs only the one for 13. Both 3 and 4 are done, but 4 is cyclic and stays.
    M3GVar::_lvId = 13;
    for (const int id : {3, 4}) PlayerData::getInstance()->setTriggerStatus(id, true);
    manager.initConfigs();

    EXPECT_THAT(manager.getTriggerConfigs(), ElementsAre(testing::Key(1), testing::Key(4), testing::Key(6)));
    EXPECT_EQ(manager.getTriggerConfigById(1).priority, 10);
}

TEST_F(Match3Triggers, conditionsCompareValuesOfTheGame) {
    M3GVar::_lvId = 5;
    PlayerData::getInstance()->setTriggerStatus(1007, true);
    struct Case {
        const char *variable, *how, *value;
        bool holds;
    };
    // The operator must match exactly, so "== " with a blank fails. Numbers are read leniently: "
    // 4x" counts as 4, and 5 >= 4 holds. An unknown variable fails even against 0.
    for (const Case& c : {Case{"var_level_id", "==", "5", true},
                          {"var_level_id", "== ", "5", false},
                          {"var_level_id", "!=", "5", false},
                          {"var_level_id", ">=", " 4x", true},
                          {"var_level_id", ">", "5", false},
                          {"var_level_id", "<", "6", true},
                          {"var_level_id", "<=", "4", false},
                          {"var_play_step", "==", "", true},
                          {"var_level_type", "", "normal", true},
                          {"var_level_type", "", "mini", false},
                          {"var_trigger_finish", "", "1007", true},
                          {"var_trigger_finish", "", "1008", false},
                          {"var_other", "==", "0", false}})
        EXPECT_EQ(TriggerCondition({1, 1, {1, c.variable}, c.how, c.value}).checkStatus(), c.holds)
            << c.variable << c.how << c.value;
}

TEST_F(Match3Triggers, ofThoseThatFireTogetherTheHighestRunsUnlessOneHasPriorityOne) {
    struct Case {
        std::vector<int> priorities, run;
    };
    // Ids count from 1 in the order of the priorities. With 3, 1, 0 the highest is id 1, and id 2
    // runs along because its priority is 1. Among equals the first wins, and a negative priority
    // doesn't keep a trigger from running.
    for (const Case& c : {Case{{3, 1, 0}, {1, 2}}, Case{{2, 3}, {2}}, Case{{-5}, {1}}, Case{{0, 0, 0}, {1}}}) {
        int id = 0;
        for (const int priority : c.priorities)
            manager.addTriggleByConfig({.id = ++id, .opened = true, .priority = priority});
        manager.updateTriggles();
        EXPECT_EQ(done(), c.run);
        // One round for each trigger is enough, even if only one runs at a time.
        for (size_t i = 0; i < c.priorities.size(); ++i) manager.updateTriggles();
        EXPECT_EQ(done().size(), c.priorities.size()) << "the others come later";
        // The next case uses the same ids, which would count as done if their statuses stayed.
        for (; id > 0; --id) PlayerData::getInstance()->setTriggerStatus(id, false);
    }
}

TEST_F(Match3Triggers, aCyclicOneWaitsForItsEventAgain) {
    manager.addTriggleByConfig(
        {.id = 1, .events = {{1, "TriggerEventStartLevel"}}, .cycle_triggle = true, .opened = true});
    // The status is cleared first, so the answer tells only of this one update.
    const auto runs = [&] {
        PlayerData::getInstance()->setTriggerStatus(1, false);
        manager.updateTriggles();
        return !done().empty();
    };
    EXPECT_FALSE(runs());
    engine::events().send(m3::event::kStartLevel);
    EXPECT_TRUE(runs());
    EXPECT_FALSE(runs());
    // An event sent during the pause isn't lost: the trigger stays still until resume and then
    // runs without a new one.
    manager.pause();
    engine::events().send(m3::event::kStartLevel);
    EXPECT_FALSE(runs());
    manager.resume();
    EXPECT_TRUE(runs());

    manager.getTriggerByConfigId(1)->updateStatus(false);
    // This update finds nothing due and so wakes the resting trigger, in time for the event that
    // follows.
    manager.updateTriggles();
    engine::events().send(m3::event::kStartLevel);
    EXPECT_TRUE(runs()) << "put to rest, it wakes when it isn't due";
}

TEST_F(Match3Triggers, aStepTakesWhatItsRowHas) {
    // Focus cells are paired up to the shorter list, so the 5 in focus_x is dropped. A single
    // number in desc_offset sets x and leaves y at 0.
    table("game_tutorial_config",
          R"("a": {"id": 4, "type": 1, "focus_x": "3,4,5", "focus_y": "5,6", "save_touch": true, "desc_offset": "7"})");
    const std::optional<s_tutorial_step> step = CtlTutorial::getInstance()->getStepWithId(4);
    ASSERT_TRUE(step);
    EXPECT_THAT(step->focus, ElementsAre(LogicPos(3, 5), LogicPos(4, 6)));
    EXPECT_EQ(step->desc_offset, engine::Vec2(7, 0));
    EXPECT_FALSE(step->save_touch);
    EXPECT_FALSE(CtlTutorial::getInstance()->getStepWithId(5));
}

}   // namespace
