#include "engine/app/Runner.h"
#include "engine/base/Log.h"
#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/tasks/TaskFactory.h"
#include "game/base_world/tasks/TaskUpdateChecker.h"
#include "game/base_world/triggers/TriggerModule.h"
#include "tests/support/TempFolder.h"
#include "tests/tasks/DrawnChain.h"

#include <gmock/gmock.h>

#include <deque>

using namespace bworld;

namespace {

const std::string kOneDay = "p v:c; c v:d; ";

// A game whose stories last until the test ends them.
class Tasks : public testing::Test, public BaseWorldDelegate, public TaskPlayerDelegate, public MultiLinkNodeDelegate {
protected:
    void start(const std::string& drawing, bool loadAllSections = true) {
        runner = nullptr;
        stories.clear();
        runner = std::make_unique<engine::Runner>(engine::StartOptions{.graphics = false, .saves = saves->path()});
        BaseWorldSys::getInstance()->setBaseWorldDelegate(this);
        TaskSys::getInstance()->registerMultiLinkNodeDelegate(this);
        BaseWorldSys::getInstance()->setTaskPlayerDelegate(this);
        trigger::TriggerModule::getInstance()->parseFile(
            saves->write("triggers.pb", drawnTriggers("a bool a = 真; b bool b = 真")));
        if (beforeLoading) beforeLoading();
        TaskSys::getInstance()->parseFile(saves->write("chain.pb", drawnChain(drawing)), loadAllSections);
    }

    // "t…" runs that task, "!NAME" fires a trigger, "+" and "-" end the oldest story well or badly, "x" breaks all off,
    // "resume" enters the map, and "later" the player has done nothing for a while. Answers what was heard.
    std::string play(const std::string& script) {
        heard.clear();
        std::istringstream words(script);
        for (std::string word; words >> word;) {
            if (word[0] == 't') {
                BaseWorldSys::getInstance()->runTask(word, [this](bool ok) { note(ok ? "yes" : "no"); });
            } else if (word[0] == '!') {
                trigger::TriggerModule::getInstance()->setBool(word.substr(1), true);
            } else if (word == "resume") {
                TaskPlayer::getInstance()->resumeAutoTask();
            } else if (word == "later") {
                if (std::exchange(isPutOff, false)) TaskPlayer::getInstance()->resumeAutoTask();
            } else if (word == "x") {
                stories.clear();
                runner->step();
            } else if (!stories.empty()) {
                const Story story = stories.front();
                stories.pop_front();
                for (int i = 0; i < 2; ++i) word == "+" ? story.success() : story.fail();   // once is enough
            }
        }
        return heard;
    }

    void update(const std::string& drawing) {
        start(drawing);
        TaskUpdateChecker::finishWhatIsWhole();
        TaskUpdateChecker().checkUpdateSection("");
    }
    // All that is left once the trigger "a" has fired. Answers the stories.
    std::string playToTheEnd() {
        std::string told;
        play("!a");
        for (int stories = 0; stories < 9; ++stories) {
            std::vector<TaskSubItem*> steps;
            TaskSys::getInstance()->getTriggeredSubTasks(steps);
            if (steps.empty()) break;
            told += steps.front()->getStoryId() + " ";
            play(steps.front()->getParentNode()->getNodeId() + " +");
        }
        return told;
    }

    static std::string openTasks() {
        std::vector<TaskItem*> tasks;
        TaskSys::getInstance()->getTriggeredTasks(tasks);
        return idsOf({tasks.begin(), tasks.end()});
    }
    static std::string idsOf(const MultiLinkNode::Nodes& nodes) {
        std::string ids;
        for (const MultiLinkNode* node : nodes) ids += (ids.empty() ? "" : " ") + node->getNodeId();
        return ids;
    }
    void note(const std::string& what) { heard += (heard.empty() ? "" : " ") + what; }

    void playStory(std::string story, std::function<void()> success, std::function<void()> fail) override {
        note("play:" + story);
        stories.push_back({success, fail});
    }
    void stopStory() override { note("stop"); }
    std::string getTaskChainAbTestGroupId() override { return "mine"; }
    void onSubTaskStart(const TaskSubItem*) override {}
    void onSubTaskEnd(const TaskSubItem* step, bool completed) override {
        if (!completed) note("open:" + step->getNodeId());
    }
    void onStoryPutOff() override { isPutOff = true; }
    void onNodeFinish(const MultiLinkNode* node) override { note(node->getNodeId()); }
    void onStartTriggered(const MultiLinkNode*) override {}
    void onEndTriggered(const MultiLinkNode*) override {}

    float getMapMinScale() override { return 1; }
    float getMapMaxScale() override { return 1; }
    float getMapDefaultScale() override { return 1; }
    void onObjectHandleEventStart(const std::string&, const std::string&) override {}
    void onObjectHandleEventEnd(const std::string&, const std::string&, bool) override {}
    void mapOnEnter() override {}
    void mapOnExit() override {}
    std::vector<std::string> getObjectList(const std::string&) override { return {}; }
    engine::Node* getAreaResDownloadTipsUI(const std::string&) override { return nullptr; }
    std::string getObjectConfigFileName() override { return ""; }
    std::string getAssetConfigFileName() override { return ""; }
    std::string getTaskConfigFileName() override { return ""; }
    void getTaskChainAbTestGroupList(std::vector<std::string>&) override {}
    std::string getObjectAbTestGroupId() override { return ""; }
    void _initObjectFactorys() override {}
    void _initAssetVorbelDelegateCreators() override {}

    struct Story {
        std::function<void()> success, fail;
    };
    std::unique_ptr<TempFolder> saves = std::make_unique<TempFolder>();
    std::unique_ptr<engine::Runner> runner;
    std::function<void()> beforeLoading;
    std::deque<Story> stories;
    bool isPutOff = false;
    std::string heard;
};

TEST_F(Tasks, goOnAsTheirChainsSay) {
    struct Case {
        const char *what, *day, *script, *heard, *open;
    };
    for (const Case& c : {
             Case{"one after the other", "d v:t1; t1 v:s1 >t2; s1; t2 v:s2; s2", "t2 t1 +", "no play:s1 s1 t1 yes",
                  "t2"},
             Case{"the last one finishes all above it", "d v:t1; t1 v:s1; s1", "t1 + t1", "play:s1 s1 t1 d c p yes no",
                  ""},
             Case{"a step at a time", "d v:t1; t1 v:s1; s1 >s2; s2", "t1 +", "play:s1 s1 yes", "t1"},
             Case{"a failed story is offered again", "d v:t1; t1 v:s1; s1", "t1 - t1",
                  "play:s1 open:s1 no stop play:s1", "t1"},
             Case{"and one that was broken off", "d v:t1; t1 v:s1 AUTO; s1", "t1 x resume x t1",
                  "play:s1 open:s1 no play:s1 open:s1 play:s1", "t1"},
             Case{"a story under way isn't begun again", "d v:t1; t1 v:s1 AUTO; s1", "t1 t1 resume", "play:s1 no",
                  "t1"},
             Case{"an unknown task", "d v:t1; t1", "t9", "no", "t1"},
             Case{"chains that join wait for both", "d v:t1 v:t2; t1 v:s1 >t3; s1; t2 >t3; t3", "t1 +",
                  "play:s1 s1 t1 yes", "t2"},
             Case{"automatic steps and tasks follow each other",
                  "d v:t1; t1 AUTO v:s1 >t2; s1 AUTO >s2; s2 AUTO; t2 v:s3; s3", "resume + +",
                  "play:s1 s1 play:s2 s2 t1 play:s3", "t2"},
             Case{"an automatic one behind the player's follows by itself, too",
                  "d v:t1; t1 v:s1 >t2; s1; t2 AUTO v:s2; s2", "t1 + later", "play:s1 s1 t1 yes play:s2", "t2"},
             Case{"and one that a trigger opens", "d v:t1 v:t2; t1 AUTO start:a v:s1; s1; t2", "!a later", "play:s1",
                  "t1 t2"},
             Case{"one automatic task is resumed", "d v:t0 v:t1 v:t2; t0 v:s0; s0; t1 AUTO v:s1; s1; t2 AUTO v:s2; s2",
                  "resume", "play:s1", "t0 t1 t2"},
             Case{"a start trigger is waited for", "d v:t1 v:t2; t1 start:a; t2 start:b", "!b", "", "t2"},
             Case{"and starts an automatic step", "d v:t1; t1 v:s1; s1 AUTO start:a", "t1 !a !a", "no play:s1", "t1"},
             Case{"an end trigger is waited for, with the map free", "d v:t1; t1 v:s1 >t2; s1 end:a; t2", "t1 + !a",
                  "play:s1 open:s1 yes s1 t1", "t2"},
             Case{"meanwhile its story isn't told again", "d v:t1; t1 AUTO v:s1; s1 end:a", "resume + t1 resume",
                  "play:s1 open:s1 no", "t1"},
             Case{"an end trigger ends no story that wasn't told", "d v:t1; t1 v:s1 >t2; s1 end:a; t2", "!a t1 +",
                  "play:s1 s1 t1 yes", "t2"},
             Case{"an early end trigger counts later", "d v:t1; t1 v:s1 >t2; s1 >s2; s2 end:a; t2", "!a t1 + t1 +",
                  "play:s1 s1 yes play:s2 s2 t1 yes", "t2"},
             Case{"an end trigger skips no other task", "d v:t1 v:t2; t1 end:a; t2", "!a", "t1", "t2"},
             Case{"tasks of other groups hold nobody up", "d v:t1 v:t2; t1 group:mine v:s1; s1; t2 group:theirs",
                  "t1 +", "play:s1 s1 t1 d c p yes", ""},
         }) {
        SCOPED_TRACE(c.what);
        runner = nullptr;
        saves = std::make_unique<TempFolder>();
        start(kOneDay + c.day);
        EXPECT_EQ(play(c.script), c.heard);
        EXPECT_EQ(openTasks(), c.open);
    }
}

TEST_F(Tasks, stayDoneAndOpenLaterDaysWhenAsked) {
    const std::string drawing = kOneDay + "d v:t1 >d2; t1 v:s1; s1; d2 v:t2; t2 v:s2; s2";
    start(drawing);
    EXPECT_TRUE(BaseWorldSys::getInstance()->isTaskRunnable("t1"));
    EXPECT_FALSE(BaseWorldSys::getInstance()->isTaskRunnable("t2"));
    play("t1 + t2");   // and the game ends in the second story

    start(drawing, false);
    TaskSys* tasks = TaskSys::getInstance();
    EXPECT_TRUE(tasks->getTaskItemMap().empty());
    EXPECT_EQ(openTasks(), "t2");
    EXPECT_TRUE(tasks->isSectionFinish("d"));
    EXPECT_FALSE(tasks->isChapterFinish("c"));
    EXPECT_FALSE(tasks->isTaskFinish("unknown"));
}

TEST_F(Tasks, openAgainForWorkThatAnUpdateBrings) {
    start(kOneDay + "d v:t1; t1 v:s1; s1");
    play("t1 +");

    start("p v:c; c v:d >c2; d v:t1; t1 v:s1; s1; c2 v:d2; d2 v:t2; t2");
    EXPECT_EQ(openTasks(), "");
    TaskUpdateChecker().checkUpdateChapter("");
    EXPECT_EQ(openTasks(), "t2");

    start(kOneDay + "d v:t1 >d2; t1 v:s1; s1; d2 start:a v:t2; t2");
    TaskUpdateChecker().checkUpdateChapter("");
    EXPECT_TRUE(TaskSys::getInstance()->isChapterFinish("c")) << "the new day isn't open yet";

    start(kOneDay + "d v:t1 >d2; t1 v:s1; s1; d2 v:t2; t2");
    TaskUpdateChecker().checkUpdateChapter("another part");
    EXPECT_EQ(openTasks(), "");
    TaskUpdateChecker().checkUpdateChapter("");
    EXPECT_EQ(openTasks(), "t2");

    start(kOneDay + "d v:t1; t1 v:s1; s1 >s2; s2", false);
    TaskUpdateChecker().checkUpdateSection("p");
    EXPECT_EQ(openTasks(), "");
    TaskUpdateChecker().checkUpdateTask("p");
    EXPECT_EQ(openTasks(), "t1");
}

TEST_F(Tasks, areNeitherLostNorSoldTwiceByUpdates) {
    const std::string whole = "p v:c; c v:d >c2; d v:t1 >d1; t1 v:s1 >t2; s1 >s2; s2; t2; d1 v:t3; t3; "
                              "c2 v:d2; d2 v:t4; t4";
    const std::string one = "t1 v:s1; s1; ", two = one + "t2 v:s2; s2; ", three = two + "t3 v:s3; s3; ";
    const std::string done = kOneDay + "d v:t1; " + one;
    const std::string waiting = "t1 v:s1; s1 end:a; ", waits = kOneDay + "d v:t1; " + waiting;
    const std::string moreTasks = kOneDay + "d v:t1; t1 v:s1 >t2; s1; t2 v:s2; s2";
    const std::string moreDays = "p v:c; c v:d; d v:t1 >d2; d2 v:t2; " + two;
    const std::string moreChapters = "p v:c; c v:d >c2; d v:t1; c2 v:d2; d2 v:t2; " + two;
    const std::string twoDays = "p v:c; c v:d; d v:t1 v:t2 >d3; d3 v:t3; " + three;
    const std::string without = "p v:c; c v:d; d v:t1 >d3; d3 v:t3; " + three;
    const std::string endedDay = "p v:c; c v:d; d end:b v:t1 v:t2 >d3; d3 v:t3; " + three;
    const std::string twoAndMore = "p v:c; c v:d2; d2 v:t2 >d; d v:t1 v:t3; " + three;
    const std::string halfRenamed = kOneDay + "d v:t9; t9 v:s8; s8 story:s1 >s9; s9 story:s2";
    const std::string sharedStory = kOneDay + "d v:t1 v:t2; t1 v:s1; s1 story:x; t2 v:s2; s2 story:x";
    struct Case {
        const char *what, *open, *rest;   // in the last version: the tasks, and the stories that are still to be told
        std::vector<std::string> versions;
    };
    for (const Case& c : {
             Case{"a step is gone", "t2", "", {whole, "p v:c; c v:d; d v:t1; t1 v:s1 >t2; s1; t2"}},
             Case{"a task is gone", "t3", "", {whole, "p v:c; c v:d; d v:t1 >d1; t1 v:s1; s1; d1 v:t3; t3"}},
             Case{"a day is gone", "t4", "", {whole, "p v:c; c v:d >c2; d v:t1; t1 v:s1; s1; c2 v:d2; d2 v:t4; t4"}},
             Case{"nothing is new", "t1", "s2 ", {whole, whole}},
             Case{"nor where two steps tell one story", "t2", "x ", {sharedStory, sharedStory}},
             Case{"nor behind a day that a trigger has ended", "", "", {endedDay, endedDay}},

             Case{"a task behind", "t2", "s2 ", {done, moreTasks}},
             Case{"a task before", "t2", "s2 ", {done, kOneDay + "d v:t2; t2 v:s2 >t1; s2; " + one}},
             Case{"a task beside", "t2", "s2 ", {done, kOneDay + "d v:t1 v:t2; " + two}},
             Case{"a task instead", "t2", "s2 ", {done, kOneDay + "d v:t2; " + two}},
             Case{"a task before a waiting one", "t2", "s2 ", {waits, kOneDay + "d v:t2; t2 v:s2 >t1; s2; " + waiting}},
             Case{"a day behind", "t2", "s2 ", {done, moreDays}},
             Case{"a day before", "t2", "s2 ", {done, "p v:c; c v:d2; d2 v:t2 >d; d v:t1; " + two}},
             Case{"a day before, and more in the old one", "t2", "s2 s3 ", {done, twoAndMore}},
             Case{"a day beside", "t2", "s2 ", {done, "p v:c; c v:d v:d2; d v:t1; d2 v:t2; " + two}},
             Case{"a day instead", "t2", "s2 ", {done, "p v:c; c v:d2; d2 v:t2; " + two}},
             Case{"a day that a trigger opens", "", "s2 ", {done, "p v:c; c v:d; d v:t1 >d2; d2 start:a v:t2; " + two}},
             Case{"a chapter behind", "t2", "s2 ", {done, moreChapters}},
             Case{"a chapter before", "t2", "s2 ", {done, "p v:c2; c2 v:d2 >c; d2 v:t2; c v:d; d v:t1; " + two}},
             Case{"a chapter beside", "t2", "s2 ", {done, "p v:c v:c2; c v:d; d v:t1; c2 v:d2; d2 v:t2; " + two}},

             Case{"a task was away", "t2", "s2 ", {moreTasks, done, moreTasks}},
             Case{"a day was away", "t2", "s2 ", {moreDays, done, moreDays}},
             Case{"a chapter was away", "t2", "s2 ", {moreChapters, done, moreChapters}},
             Case{"the player went on meanwhile", "t2", "s2 ", {twoDays, without, twoDays}},

             Case{"a task has another name", "t2", "s2 ", {moreTasks, kOneDay + "d v:t9 v:t2; t9 v:s1; s1; " + two}},
             Case{"all have other names", "", "", {done, "p9 v:c9; c9 v:d9; d9 v:t9; t9 v:s9; s9 story:s1"}},
             Case{"a task half done has", "t9", "s2 ", {whole, halfRenamed}},
             Case{"a step waits for a trigger no more", "", "", {waits, done}},
         }) {
        SCOPED_TRACE(c.what);
        runner = nullptr;
        saves = std::make_unique<TempFolder>();
        for (size_t i = 0; i < c.versions.size(); ++i) {
            if (i > 0) play("t1 + !b t3 +");
            update(c.versions[i]);
        }
        EXPECT_EQ(openTasks(), c.open);
        update(c.versions.back());
        EXPECT_EQ(openTasks(), c.open) << "at the second start";
        EXPECT_EQ(playToTheEnd(), c.rest);
    }
}

TEST_F(Tasks, leaveOutWhatIsWrongInTheirFileAndSaySo) {
    std::vector<std::string> lines;
    const engine::LogSink usual = engine::setLogSink([&](const std::string& line) { lines.push_back(line); });
    start(kOneDay + "d v:t1; t1 v:s1 >t2 >t7; s1; t2 v:s2 >t1; s2");
    engine::setLogSink(usual);
    EXPECT_THAT(lines,
                testing::ElementsAre(testing::HasSubstr("\"t1\" comes after itself"), testing::HasSubstr("no \"t7\"")));
    EXPECT_EQ(play("t1 + t2 +"), "play:s1 s1 t1 yes play:s2 s2 t2 d c p yes");
}

TEST_F(Tasks, areWalkedOnceHoweverOftenTheyForkAndJoin) {
    std::string drawing = kOneDay + "d v:t0;";
    for (int i = 0; i < 40; ++i) {
        const std::string here = "t" + std::to_string(i), next = " >t" + std::to_string(i + 1) + ";";
        drawing += here + " start:a >" + here + "a >" + here + "b;" + here + "a" + next + here + "b" + next;
    }
    start(drawing + "t40");
    EXPECT_EQ(openTasks(), "");

    const auto& tasks = TaskSys::getInstance()->getTaskItemMap();
    MultiLinkNode::Nodes after, before;
    MultiLinkUtils::getAllNextNodes(tasks.at("t39"), after);
    MultiLinkUtils::getAllPreNodes(tasks.at("t1"), before);
    EXPECT_EQ(idsOf(after), "t39a t40 t39b");
    EXPECT_EQ(idsOf(before), "t0a t0 t0b");
    EXPECT_EQ(idsOf(MultiLinkUtils::getNextNodes(tasks.at("t0"), 2)), "t0a t1 t0b t1");
}

TEST_F(Tasks, comeInTheClassesOfWhoeverAsksFirst) {
    struct Priced : TaskItem {};
    beforeLoading = [] {
        TaskFactory::getInstance()->registerTaskItemCreator("AUTO", [] { return std::make_unique<Priced>(); });
        TaskFactory::getInstance()->registerTaskItemCreator("AUTO", [] { return std::make_unique<TaskItem>(); });
    };
    start(kOneDay + "d v:t1; t1 AUTO >t2; t2");
    EXPECT_TRUE(dynamic_cast<Priced*>(TaskSys::getInstance()->getTaskItemMap().at("t1")));
    EXPECT_FALSE(dynamic_cast<Priced*>(TaskSys::getInstance()->getTaskItemMap().at("t2")));
}

}   // namespace
