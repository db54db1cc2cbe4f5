#include "engine/text/Label.h"
#include "game/base_world/saves/UserData.h"
#include "game/base_world/tasks/TaskSys.h"
#include "game/building/BuildingNames.h"
#include "game/building/board/TaskBoardUIController.h"
#include "game/building/saves/BUUserData.h"
#include "tests/building/BuildingTest.h"
#include "tests/tasks/DrawnChain.h"

using namespace building;
using testing::Contains;
using testing::ElementsAre;
using zyrutils::ZUVorbelLayer;

namespace {

// A letter is a task of one step.
TaskBoardData dayWith(std::string_view tasks, int percent = 0) {
    TaskBoardData day{.day = "Monday", .day_exp_achieve = percent};
    for (const char letter : tasks) {
        day.cells.push_back({.icons = {"task_sofa.png"},
                             .icon_plists = {"bi-taskboard.plist"},
                             .desc = {letter},
                             .task_name = {letter},
                             .cost_types = {"star"},
                             .cost_nums = {1},
                             .sub_task_num = 1});
    }
    return day;
}

class BoardTest : public BuildingTest {
protected:
    void open(const TaskBoardData& day) {
        board = TaskBoardUIController::create();
        board->popTaskBoardUI(scene, day, [this] { ++closings; });
    }
    void TearDown() override { board = nullptr; }

    ZUVorbelLayer* panel() const { return all<ZUVorbelLayer>().at(0); }
    bool takesTouches() const {
        VorbelErrorInfo error;
        return panel()->getVorbelZyrManager()->getCoderString(board::kClickable, error) == "1";
    }
    void notifyAsRow(std::string_view name, const std::string& param) {
        ZUVorbelLayer* row = all<ZUVorbelLayer>(panel()).at(0);
        const auto waiter = engine::RefPtr<zyream::NotifyDevelopmentWaiter>::adopt(
            new zyream::NotifyDevelopmentWaiter(std::string(name), param, false, nullptr));
        row->onNotifyDevelopment(row->getVorbelZyrManager(), waiter, std::string(name), param, false, nullptr);
    }

    // As the screen has them, from the top of the view down; "?" stands for one that is off its place.
    std::string rows() const {
        const float top = all<engine::ScrollView>().at(0)->viewRectInWorld().top();
        std::string letters;
        for (const ZUVorbelLayer* row : all<ZUVorbelLayer>(panel())) {
            const float place = (top - row->getParent()->toWorld(row->getPosition()).y - 75) / 162;
            const auto index = size_t(std::lround(place));
            if (std::abs(place - float(index)) > 0.01f || index > 20) return "?";
            if (letters.size() <= index) letters.resize(index + 1, ' ');
            letters[index] = letters[index] == ' ' ? row->getName()[0] : '?';
        }
        return letters;
    }
    std::vector<std::string> texts() const {
        std::vector<std::string> shown;
        for (const engine::Label* label : all<engine::Label>()) {
            if (label->isShown()) shown.push_back(label->getString());
        }
        return shown;
    }

    // "" on the page that it shows without rows.
    std::string title() const {
        for (const std::string& text : texts())
            if (text.ends_with("day»")) return text;
        return "";
    }

    engine::RefPtr<TaskBoardUIController> board;
    int closings = 0;
};

TEST_F(BoardTest, opensAsItWasSeenLastAndEndsWithTodaysRows) {
    struct Case {
        const char *what, *before, *today;
    };
    for (const Case& c :
         {Case{"the first time", "", "AB"}, Case{"nothing new", "AB", "AB"}, Case{"the others close up", "ABC", "BC"},
          Case{"into the place that is free", "AB", "NB"}, Case{"the others make room", "AB", "NMAB"},
          Case{"going and coming", "ABCD", "BND"}, Case{"another order", "ABC", "CAB"},
          Case{"more than fit", "AB", "ABCDEFG"}, Case{"all done", "AB", ""}}) {
        SCOPED_TRACE(c.what);
        BUUserData::getInstance()->setLastTaskBoardData(dayWith(c.before));
        open(dayWith(c.today));
        const std::vector<ZUVorbelLayer*> oldRows = all<ZUVorbelLayer>(panel());
        EXPECT_EQ(oldRows.size(), std::strlen(c.before));
        EXPECT_FALSE(takesTouches());
        runner->run(2);
        EXPECT_EQ(rows(), c.today);
        EXPECT_TRUE(takesTouches());
        EXPECT_EQ(BUUserData::getInstance()->getLastTaskBoardData(), dayWith(c.today));
        scene->clear();
    }
}

TEST_F(BoardTest, celebratesADayOnlyWhenItIsDoneAndRestsWithoutRows) {
    saves.write("chain.pb", drawnChain("p v:c; c v:dFriday v:dSunday; dFriday; dSunday"));
    bworld::TaskSys::getInstance()->parseFile("chain.pb", true);
    bworld::UserData::getInstance()->setSectionFinish("dSunday", true);
    struct Case {
        const char *what, *dayBefore, *before, *today;
        const char *opens, *ends;   // the title, "" while it rests
    };
    for (const Case& c : {
             Case{"a day is done", "dSunday", "A", "B", "«dSunday»", "«Monday»"},
             Case{"and nothing follows yet", "dSunday", "A", "", "«dSunday»", ""},
             Case{"or its end came after a rest", "dSunday", "", "B", "«dSunday»", "«Monday»"},
             Case{"an update has put another day before it", "dFriday", "A", "B", "«Monday»", "«Monday»"},
             Case{"what is left of it waits", "Monday", "A", "", "«Monday»", ""},
             Case{"and waits", "Monday", "", "", "", ""},
         }) {
        SCOPED_TRACE(c.what);
        TaskBoardData before = dayWith(c.before, 50);
        before.day = c.dayBefore;
        BUUserData::getInstance()->setLastTaskBoardData(before);
        open(dayWith(c.today));
        EXPECT_EQ(title(), c.opens);
        runner->run(4);
        EXPECT_EQ(title(), c.ends);
        scene->clear();
    }
}

TEST_F(BoardTest, countsStepsAndTheDayOnFromTheLastTime) {
    TaskBoardData before = dayWith("AB", 20), today = dayWith("A", 70);
    before.cells[0].sub_task_num = today.cells[0].sub_task_num = 3;
    today.cells[0].sub_task_finish_num = 2;
    before.cells[1].sub_task_num = 2;   // it was far from done, and goes without a tick
    BUUserData::getInstance()->setLastTaskBoardData(before);
    open(today);
    EXPECT_THAT(texts(), testing::IsSupersetOf({"«Monday»", "«A»", "0 / 3", "20"}));
    EXPECT_THAT(texts(), testing::Not(Contains("«B»")));
    runner->run(2);
    EXPECT_THAT(texts(), testing::IsSupersetOf({"2 / 3", "70"}));
}

TEST_F(BoardTest, chargesNothingForATaskThatFailsAndBeginsItOnlyOnce) {
    open(dayWith("A"));
    runner->run(1);
    notifyAsRow(row::notify::kRunTask, "A,star,1");   // the world doesn't know it
    notifyAsRow(row::notify::kRunTask, "A,star,1");
    runner->run(1);
    EXPECT_THAT(asked, ElementsAre("A failed"));
    EXPECT_EQ(closings, 1);
    EXPECT_TRUE(scene->getChildren().empty());
}

TEST_F(BoardTest, beginsNoTaskWithAStarThatLandsAfterItHasClosed) {
    open(dayWith("A"));
    runner->run(1);
    notifyAsRow(row::notify::kPlayCost, "10,20,star,1");
    panel()->runBehaviacWhitFunName(board::kClose);
    runner->run(1);
    board = nullptr;
    starHasLanded();
    runner->run(1);
    EXPECT_THAT(asked, ElementsAre());
}

TEST_F(BoardTest, canBeTakenAwayAtAnyMoment) {
    open(dayWith("A"));
    board->dismiss();
    board->dismiss();
    EXPECT_EQ(closings, 1);
    EXPECT_TRUE(scene->getChildren().empty());
}

TEST_F(BoardTest, isThereOnceHoweverOftenItIsAskedFor) {
    BUUserData::getInstance()->setLastTaskBoardData(dayWith("A"));
    const auto ask = [this] { home().openTaskBoard(scene, [this] { ++closings; }); };
    ask();
    ask();
    onTaskFinished = ask;   // while it closes
    notifyAsRow(row::notify::kRunTask, "A,star,1");
    EXPECT_EQ(scene->getChildren().size(), 1u);
    runner->run(1);
    EXPECT_EQ(closings, 2);
    ASSERT_EQ(scene->getChildren().size(), 1u);
    panel()->runBehaviacWhitFunName(board::kClose);   // as its button does
    ask();
    runner->run(1);
    EXPECT_EQ(closings, 3);
    EXPECT_EQ(scene->getChildren().size(), 1u);
}

TEST_F(BoardTest, neverLocksThePlayerInWithDamagedScenes) {
    saves.write(row::kFile, "damaged");
    BUUserData::getInstance()->setLastTaskBoardData(dayWith("A"));
    open(dayWith("B"));
    runner->run(1);
    EXPECT_TRUE(takesTouches());

    board = nullptr;
    saves.write(board::kFile, "damaged");
    restart();
    open(dayWith("B"));
    EXPECT_EQ(closings, 1);
    EXPECT_TRUE(scene->getChildren().empty());
}

}   // namespace
