/*
 * Builds a chain of tasks as protobuf messages, has TaskSys read it from a file and compares the
 * task board that home() makes of it. Tasks have to be in chain before beginDayWith, which writes
 * the file and has it parsed. Progress then goes through bworld::UserData, and the next call for
 * the board shows it. The last test instead writes to the saves and reads them back after a
 * restart.
 */
#include "game/base_world/saves/UserData.h"
#include "game/base_world/tasks/TaskSys.h"
#include "game/building/saves/BUUserData.h"
#include "game/building/saves/UserData.h"
#include "game/proto/TaskChain.pb.h"
#include "game/proto/TaskHome.pb.h"
#include "tests/building/BuildingTest.h"

using namespace building;
using testing::ElementsAre;

namespace {

using Names = std::vector<std::string>;

// Fills in the node that parts, chapters, sections, tasks and steps all have. Assign replaces the
// lists, so linking a node a second time leaves no old names behind.
void link(taskProtoBase::MutilinkNode* node, const std::string& id, const std::string& type, const Names& children,
          const Names& next = {}) {
    node->set_nodeid(id);
    node->set_nodename("name of " + id);
    node->set_type(type);
    node->set_groupid("默认分组");
    node->mutable_firstchildnodes()->Assign(children.begin(), children.end());
    node->mutable_nextnodes()->Assign(next.begin(), next.end());
}

class TasksTest : public BuildingTest {
protected:
    // Its steps are called ID1, ID2 and so on. Without a price it has no picture either.
    taskProtoBase::Task& addTask(const std::string& id, int price, const std::vector<int>& exps, const Names& next = {},
                                 const std::string& type = "MAIN") {
        taskProtoBase::Task& task = (*chain.mutable_itemmap())[id];
        // The task names just its first step as a child; the others are reached from step to step.
        link(task.mutable_linknode(), id, type, {id + "1"}, next);
        taskProtoHome::Task data;
        if (price > 0) {
            data.add_costs()->set_costnum(price);
            data.add_icons()->set_name(id + ".png");
        }
        // The price and picture are a message of their own, packed into the task as bytes. They
        // can be damaged while the rest of the chain stays readable.
        task.set_customdata(data.SerializeAsString());
        for (size_t i = 1; i <= exps.size(); ++i) {
            auto& step = (*task.mutable_subtaskmap())[id + std::to_string(i)];
            // With two exps, sofa1 is followed by sofa2, and sofa2 by nothing.
            link(step.mutable_linknode(), id + std::to_string(i), type, {},
                 i < exps.size() ? Names{id + std::to_string(i + 1)} : Names{});
            taskProtoHome::SubTask exp;
            exp.set_exp(exps[i - 1]);
            step.set_customdata(exp.SerializeAsString());
        }
        return task;
    }
    // Puts one part with one chapter around two sections, day and night. The names given are the
    // tasks a section starts with; later ones, such as rug below, are found through the next names
    // of those before them.
    void beginDayWith(const Names& tasks, const Names& tasksOfNight = {}) {
        link((*chain.mutable_partmap())["part"].mutable_linknode(), "part", "", {"chapter"});
        link((*chain.mutable_chaptermap())["chapter"].mutable_linknode(), "chapter", "", {"day", "night"});
        link((*chain.mutable_sectionmap())["day"].mutable_linknode(), "day", "", tasks);
        link((*chain.mutable_sectionmap())["night"].mutable_linknode(), "night", "", tasksOfNight);
        saves.write("chain.pb", chain.SerializeAsString());
        bworld::TaskSys::getInstance()->parseFile("chain.pb", true);
    }
    static Names onBoard() {
        Names tasks;
        for (const TaskBoardCellData& cell : home().getTaskBoardData().cells) tasks.push_back(cell.task_name);
        return tasks;
    }

    taskProtoBase::TaskConfig chain;
};

TEST_F(TasksTest, offersOnlyWhatThePlayerCanPayFor) {
    // Before a chain has been read, the board is an empty one.
    EXPECT_EQ(home().getTaskBoardData(), TaskBoardData());
    addTask("sofa", 2, {10, 20});
    addTask("free", 0, {1});
    addTask("automatic", 1, {1}, {}, "AUTO");
    addTask("foreign", 1, {1}, {}, "OTHER");
    // What is appended keeps the custom data from being parsed. Such a task stays off the board
    // and must not take the others with it.
    addTask("damaged", 1, {1}).mutable_customdata()->append("\x0a\xff");
    // The one task that belongs on the board comes last, so the four before it have to be passed
    // over, not stop the search.
    beginDayWith({"foreign", "free", "automatic", "damaged", "sofa"});

    const TaskBoardData board = home().getTaskBoardData();
    EXPECT_EQ(board.day, "name of day");
    ASSERT_THAT(onBoard(), ElementsAre("sofa"));
    EXPECT_EQ(board.cells[0].desc, "name of sofa");
    EXPECT_THAT(board.cells[0].icons, ElementsAre("sofa.png"));
    EXPECT_THAT(board.cells[0].cost_nums, ElementsAre(2));
    EXPECT_THAT(board.cells[0].sub_task_exps, ElementsAre(10, 20));
}

TEST_F(TasksTest, bringsTheDayOnWithEachStepOnce) {
    addTask("sofa", 1, {10, 20}, {"rug"});
    addTask("lamp", 1, {5}, {"rug"});
    addTask("rug", 1, {25, 40});
    beginDayWith({"sofa", "lamp"});
    struct Case {
        const char *step, *task;
        int percent;
        Names board;
    };
    // The exps add up to 10 + 20 + 5 + 25 + 40 = 100, so the percentage is the sum of the finished
    // steps: 10, 30, 35, 60. The rug follows both sofa and lamp, and therefore is not yet on the
    // board when the sofa alone is done.
    for (const Case& c : {Case{"sofa1", "", 10, {"sofa", "lamp"}}, Case{"sofa2", "sofa", 30, {"lamp"}},
                          Case{"lamp1", "lamp", 35, {"rug"}}, Case{"rug1", "", 60, {"rug"}}}) {
        SCOPED_TRACE(c.step);
        bworld::UserData::getInstance()->setSubTaskFinish(c.step, true);
        // The name is empty where the step leaves its task unfinished.
        bworld::UserData::getInstance()->setTaskFinish(c.task, true);
        EXPECT_EQ(home().getTaskBoardData().day_exp_achieve, c.percent);
        EXPECT_EQ(onBoard(), c.board);
    }
    // One of the rug's two steps is done, and the rug itself is still on the board.
    EXPECT_EQ(home().getTaskBoardData().cells.at(0).sub_task_finish_num, 1);
}

TEST_F(TasksTest, keepsTheDayWhileAllThatIsLeftOfItWaits) {
    addTask("sofa", 1, {60}, {"rug"});
    taskProtoBase::Task& rug = addTask("rug", 1, {40});
    const auto day = [&] {
        // The chain is written and parsed anew after a restart, so that each change to the rug is
        // read. With the sofa done, 60 of 100 points are reached.
        restart();
        beginDayWith({"sofa"});
        bworld::UserData::getInstance()->setSubTaskFinish("sofa1", true);
        bworld::UserData::getInstance()->setTaskFinish("sofa", true);
        return home().getTaskBoardData();
    };
    // No cells, but still the name and progress of the day: a day with a waiting task is not over.
    const TaskBoardData waiting{{}, "name of day", 60};
    // First the task waits to begin, then it may begin and its step waits to end. Both keep it off
    // the board.
    rug.mutable_linknode()->set_starttrigger("guest");
    EXPECT_EQ(day(), waiting);
    rug.mutable_linknode()->clear_starttrigger();
    rug.mutable_subtaskmap()->at("rug1").mutable_linknode()->set_endtrigger("guest");
    EXPECT_EQ(day(), waiting);
}

TEST_F(TasksTest, namesTheDayWhoseTasksAreOnTheBoard) {
    // The sofa waits for its trigger, so the day has nothing to show, and the lamp comes from the
    // night. The name has to be that of the lamp's section, not of the first unfinished one.
    addTask("sofa", 1, {60}).mutable_linknode()->set_starttrigger("guest");
    addTask("lamp", 1, {40});
    beginDayWith({"sofa"}, {"lamp"});
    EXPECT_THAT(onBoard(), ElementsAre("lamp"));
    EXPECT_EQ(home().getTaskBoardData().day, "name of night");
}

TEST_F(TasksTest, remembersWhatThePlayerHasSeen) {
    // Holds negative numbers, a zero inside a list and lists of different lengths, all of which
    // have to come back from the save unchanged.
    const TaskBoardCellData cell{{"a.png", "b.png"},
                                 {"a.plist", "b.plist"},
                                 "words",
                                 "task",
                                 true,
                                 {"star"},
                                 {-3},
                                 4,
                                 2,
                                 {10, 0},
                                 {{"key", "value"}},
                                 "room",
                                 -1};
    const TaskBoardData board{{cell, {}}, "Monday", 40, 7};
    // Three cells first, then a board of two: the later one has to replace the earlier, with no
    // third cell left over.
    BUUserData::getInstance()->setLastTaskBoardData({{cell, cell, cell}});
    BUUserData::getInstance()->setLastTaskBoardData(board);
    BUUserData::getInstance()->setTaskTipAnimPlayed("task", 2, true);
    // Ends with false, yet true is expected below: once played, the animation stays played.
    for (const bool played : {false, true, false}) BUUserData::getInstance()->setTaskNewAnimPlayed("task", played);
    UserData::getInstance()->setMapOffset({-12.5f, 3});
    // From here on the answers have to come from what was saved.
    restart();
    EXPECT_EQ(BUUserData::getInstance()->getLastTaskBoardData(), board);
    for (const int type : {0, 1, 2, 3})
        EXPECT_EQ(BUUserData::getInstance()->getTaskTipAnimPlayed("task", type), type == 2);
    EXPECT_TRUE(BUUserData::getInstance()->getTaskNewAnimPlayed("task"));
    EXPECT_EQ(UserData::getInstance()->getMapOffset(), engine::Vec2(-12.5f, 3));
}

}   // namespace
