/*
 * Takes the player through the entry stories that come before the map: two stories with levels,
 * then a room whose tasks are paid with stars. The fixture plays the game around them: asked for a
 * level, it keeps the StoryCfg and pushes an empty scene, and a test then reports a win or pops
 * the scene. When the stories are over or can't go on, miniStoryAllFinished() pops their scene and
 * the map is left. How far the player has come is kept in the settings, so tests seed those to
 * start at a later story and launch again to act out a killed game.
 */
#include "engine/audio/Audio.h"
#include "game/minigames/MiniGame2System.h"
#include "game/minigames/room/HelpGirlR1VorbelStory.h"
#include "game/zyr_utils/Tarnix/TarnixLayer.h"
#include "game/zyr_utils/popups/PopupMgr.h"
#include "tests/minigames/Stagehand.h"

using namespace engine;
using ministory2::MiniGame2System;
using ministory2::StoryCfg;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The next level of the first story. The tests write 99 to begin after that story.
constexpr char kFirstKey[] = "userdefault_savekey_nextStartLevelID_ministory2_1";
constexpr char kSecondOverKey[] = "userdefault_savekey_vorbelStoryIsOverTessel";
constexpr char kSecondRecordKey[] = "userdefault_savekey_vorbelStoryIsHaveRecordTessel";
constexpr char kRoomOverKey[] = "userdefault_savekey_vorbelStoryIsOverTesselroom_1";
// The number of tasks paid in the room: 0 before the first one, 1 after it.
constexpr char kRoomRecordKey[] = "userdefault_savekey_vorbelStoryIsHaveRecordTesselroom_1";

constexpr char kFirst[] = "剧情_通用_剧情总控.zyream", kSecond[] = "香肠剧情_总控.zyream";
constexpr char kRoom[] = "剧情_误入小屋_剧情总控.zyream", kTasks[] = "helpGirlR1Layer.zyream";

// The game around the stories. Its levels are empty scenes, which the test wins or leaves.
class EntryStories : public Stagehand, public ministory2::MiniGame2Delegate, public zyrutils::PopupDelegate {
protected:
    static MiniGame2System& stories() { return *MiniGame2System::getInstance(); }

    // Starts the game anew and writes the given settings over those already there. Without an
    // argument it goes on from what the last run saved, which is how the tests kill a game in the
    // middle.
    void launch(const std::map<std::string, Value>& saved = {}) {
        startEngine();
        level.reset();
        for (const auto& [key, value] : saved) settings().set(key, value);
        zyrutils::PopupMgr::getInstance()->setPopupDelegate(this);
        stories().setMiniGame2Delegate(this);
        // With nothing left to tell, no scene is pushed and the player stays on the map.
        if (stories().isMiniStoryAllFinished()) return;
        Scene* scene = Scene::create();
        // Must be on the stage before the story starts, because miniStoryAllFinished() pops the
        // top scene, and a story that can't be read may end right away.
        stage().push(scene);
        stories().startEntryMiniStory(scene);
        pass(0.5f);
    }
    void enterRoom(int stars, int paidTasks = 0) {
        launch({{kFirstKey, 99}, {kSecondOverKey, true}, {kRoomRecordKey, paidTasks}, {"stars", stars}});
        if (paidTasks == 0) pass(3);
    }

    // A win is told while its level still lies over the story.
    void winLevel(int toldAs = 0) {
        // A level must be open here. It is taken out before the win is told, so it can't be won
        // twice.
        const StoryCfg won = *std::exchange(level, {});
        runner->step();
        if (won.kind == StoryCfg::kRound1)
            stories().finishStory4Round1(toldAs ? toldAs : won.levelId);
        else
            stories().finishLevel4Round2(1);
        // The story gets this time while it is still covered. What it wants to show or open has to
        // wait until the level is popped.
        pass(1.5f);
        leaveLevel();
    }
    void leaveLevel() {
        level.reset();
        stage().pop();
        runner->step();
    }

    bool isHome() const { return stage().scene() == map; }
    // Taps what there is, and wins every level.
    void playUntil(const std::function<bool()>& isThere) {
        // The limit of 80 turns lets a story that is stuck fail at the checks that follow instead
        // of running forever.
        for (int turn = 0; turn < 80 && !isThere(); ++turn) {
            // The first tap that finds its button ends the turn. With the bubble in sight and
            // fewer than two stars, the play button comes before the bubble, so stars are earned
            // before a task is tried.
            if (level)
                winLevel();
            else
                tap("skip") || tap("collect") || (shown("bubble") && getStarNum() < 2 && tap("playBtn")) ||
                    tap("bubble");
            pass(0.5f);
        }
    }
    void playHome() {
        playUntil([this] { return isHome(); });
    }

    void miniStoryLevelStart(const StoryCfg& cfg) override {
        // The map and the story's scene make two. A third would be a level that is still open.
        EXPECT_EQ(stage().countScenes(), 2) << "a level opens over another one";
        heard.push_back(cfg.kind == StoryCfg::kRound1 ? "level " + std::to_string(cfg.levelId) : "level for a star");
        level = cfg;
        stage().push(Scene::create());
    }
    void miniStoryAllFinished() override {
        EXPECT_EQ(stage().countScenes(), 2) << "this pop takes another scene";
        heard.push_back("home");
        stage().pop();
    }
    int getStarNum() override { return settings().getInt("stars"); }
    void changeStarNum(int delta) override { settings().setInt("stars", getStarNum() + delta); }
    void onStartPopup(const std::string&) override { ++openWindows; }
    void onEndPopup(const std::string&) override { --openWindows; }

    std::optional<StoryCfg> level;
    int openWindows = 0;   // the map hides its buttons for them
};

TEST_F(EntryStories, leadHomeOneAfterAnotherAndAreNotToldAgain) {
    launch();
    playHome();
    pass(2);
    EXPECT_THAT(heard, ElementsAre("level 1", "level for a star", "level for a star", "home"));
    // Two levels brought a star each and the task took both.
    EXPECT_EQ(getStarNum(), 0);
    for (int id = 0; id < 200; ++id) EXPECT_FALSE(audio().isPlaying(id)) << "their music goes on at home";
    // Same settings, new run: launch() must find the stories finished and push nothing.
    launch();
    EXPECT_TRUE(isHome());
}

TEST_F(EntryStories, neverLockThePlayerIn) {
    struct Cut {
        std::string_view file;
        const char* function;   // null: the whole file
        // False where the damage stops a story itself: the player comes home, but the stories
        // don't count as finished. True where just an extra is lost, such as a flight, a panel or
        // pictures, and the room still comes to its end.
        bool isToldToTheEnd;
    };
    for (const Cut& cut : {
             Cut{kFirst, nullptr, false},
             Cut{kFirst, "剧情开始点", false},
             Cut{kFirst, "游戏结束", false},
             Cut{kSecond, nullptr, false},
             Cut{kRoom, nullptr, false},
             Cut{kRoom, "任务动画开始", false},
             Cut{kRoom, "断点进入剧情", false},
             Cut{kRoom, "更新气泡状态", true},
             Cut{kTasks, "初始化面板", true},
             Cut{kTasks, "播放飞星星动画", true},
             Cut{kTasks, "播放飞星星动画结束", true},
             Cut{kTasks, "任务完成走进度条", true},
             Cut{kTasks, nullptr, true},
             Cut{"误入小屋UI_星星飞行.zyream", nullptr, true},
             Cut{"误入小屋UI_星星不足界面.zyream", nullptr, true},
             Cut{"BuildingUI_starCollect1.zyream", nullptr, true},
             Cut{"BuildingUI_starCollect1.zyream", "onCallFunc", true},
             Cut{"storyvorbel_img.plist", nullptr, true},
         }) {
        SCOPED_TRACE(std::string(cut.file) + " " + (cut.function ? cut.function : ""));
        // Clears the progress and the cut of the case before, so that each case starts with a
        // single fault.
        reinstall();
        if (cut.function)
            ASSERT_TRUE(changeAssets().garble(cut.file, cut.function));
        else
            changeAssets().cut(cut.file);
        // Stories before the one that is cut are passed over, and one star is missing.
        const bool isFirst = cut.file == kFirst;
        // A case for the second story gets 99 and false, one for the room 99 and true. The one
        // star is one short of the 2 that the first task costs, so a level has to be played on the
        // way.
        launch({{kFirstKey, isFirst ? 0 : 99}, {kSecondOverKey, !isFirst && cut.file != kSecond}, {"stars", 1}});
        playHome();
        pass(2);
        // Coming home twice would pop a scene too many.
        EXPECT_EQ(std::ranges::count(heard, "home"), 1);
        EXPECT_EQ(stories().isMiniStoryAllFinished(), cut.isToldToTheEnd);
        // A window that is counted as open after the end would leave the map without its buttons.
        EXPECT_EQ(openWindows, 0);
    }
}

TEST_F(EntryStories, goOnAfterALeftLevelAndAPauseInTheBackground) {
    launch();
    playUntil([this] { return level.has_value(); });
    // The level is closed without a win, so the story has to offer it again.
    leaveLevel();
    runner->enterBackground();
    runner->enterForeground();
    ASSERT_TRUE(tap("againBtn"));
    EXPECT_EQ(level->iconName, "剧情资源1_医药箱任务图标.png");
    playHome();
    EXPECT_TRUE(stories().isMiniStoryAllFinished());
}

TEST_F(EntryStories, theSecondGoesOnBeforeTheLevelThatWasBegun) {
    launch({{kFirstKey, 99}, {kSecondRecordKey, 1}});
    playUntil([this] { return level.has_value(); });
    // The win is told as level 3 although level 16 was asked for. The story must take it for the
    // level it waits for, go on to 17 and leave the first story's count alone.
    winLevel(3);   // the sorting game's own count has drifted
    playUntil([this] { return level.has_value(); });
    EXPECT_THAT(heard, ElementsAre("level 16", "level 17"));
    EXPECT_EQ(settings().getInt(kFirstKey), 99);

    launch();
    playUntil([] { return settings().getBool(kSecondOverKey); });
    // Level 16 stays won after the new launch, and 17, which was opened but not won, is asked for
    // again.
    EXPECT_THAT(heard, ElementsAre("level 17"));
}

TEST_F(EntryStories, aWinThatNobodyWaitsForCountsButLowersNothing) {
    launch({{kFirstKey, 7}});
    // The setting holds the next level. A win of 3 would make it 4, which is less than 7 and is
    // not written; a win of 7 makes it 8.
    stories().finishStory4Round1(3);
    EXPECT_EQ(settings().getInt(kFirstKey), 7);
    stories().finishStory4Round1(7);
    EXPECT_EQ(settings().getInt(kFirstKey), 8);
    // The star is added even though no room is open to show it.
    stories().finishLevel4Round2(1);
    EXPECT_EQ(getStarNum(), 1);
}

TEST_F(EntryStories, aLevelThatIsAskedForUnderAWonOneWaitsForTheStage) {
    launch();
    playUntil([this] { return level.has_value(); });
    leaveLevel();
    // Held here because the layer is used again below, when a level lies over it.
    const RefPtr<Layer> story = layersWith("againBtn").at(0);
    tap("againBtn");
    pass(0.2f);
    // The button's script is run directly, since the story is covered by the level and can't be
    // tapped.
    story->getVorbelZyrManager()->runBehaviacWithButtonClick("againBtn");
    pass(1);
    // The second request must not open a level over the open one. It is kept, and the level opens
    // once the stage is free, as the last check shows.
    EXPECT_THAT(heard, ElementsAre("level 1", "level 1"));
    leaveLevel();
    pass(0.2f);
    EXPECT_THAT(heard, ElementsAre("level 1", "level 1", "level 1"));
}

TEST_F(EntryStories, aTaskIsPaidWholeOrNotAtAllWheneverTheGameIsKilled) {
    // The first time falls before the payment is saved, the second after it.
    for (const float seconds : {0.3f, 1.5f}) {
        SCOPED_TRACE(seconds);
        reinstall();
        enterRoom(5);
        ASSERT_TRUE(tap("bubble"));
        EXPECT_EQ(textOf("stars"), "3") << "the counter doesn't wait for the flight";
        pass(seconds);
        // Killed after 0.3 seconds, the game has 5 stars and no paid task; after 1.5 seconds it
        // has 3 stars and one paid task. Stars and task count have to be saved together, or one
        // would be lost or given away.
        launch();
        const bool isPaid = seconds > 1;
        EXPECT_EQ(settings().getInt(kRoomRecordKey), isPaid ? 1 : 0);
        EXPECT_EQ(getStarNum(), isPaid ? 3 : 5);
        playHome();
        // Both ways end at 5 - 2 = 3: a task that was cut off is paid on the second try, one that
        // was paid is not charged again.
        EXPECT_EQ(getStarNum(), 3);
    }
}

TEST_F(EntryStories, aTaskIsPaidOnceHoweverOftenItsSceneAsks) {
    enterRoom(9);
    // No task has been started yet, so there is nothing to pay. The start in the next line names
    // one number where two are needed and is not taken either.
    notify("stars", "做任务");
    notify("bubble", "任务开始", "12");
    EXPECT_EQ(getStarNum(), 9);
    for (int i = 0; i < 2; ++i) {
        // Fractions, a minus sign and a full-width comma are accepted. Start and payment both come
        // twice, but the stars go from 9 to 7 once.
        notify("bubble", "任务开始", "12.9，-3.7");
        notify("stars", "做任务");
    }
    tap("playBtn");
    EXPECT_THAT(heard, IsEmpty()) << "touches are blocked meanwhile";
    pass(2);
    EXPECT_EQ(getStarNum(), 7);
}

TEST_F(EntryStories, theLastTaskCostsFiveAndEndsTheRoomAtOnce) {
    // Nine tasks are paid, which leaves the tenth and last. With 4 stars it can't be started and
    // the window for collecting more appears; the fifth star makes it possible.
    enterRoom(4, 9);
    notify("bubble", "任务开始", "1,1");
    EXPECT_TRUE(shown("collect"));
    changeStarNum(1);
    notify("bubble", "任务开始", "1,1");
    notify("stars", "做任务");
    EXPECT_EQ(getStarNum(), 0);
    // Checked before any time passes: the room must be marked as over together with the payment,
    // so a game killed during the final scenes doesn't come back to it.
    EXPECT_TRUE(settings().getBool(kRoomOverKey));

    // Both ways out, with a window open.
    notify("bubble", "剧情完成");
    notify("stars", "弹房间结束页面");
    // The window is still open when the room ends. It has to be reported as closed, and the two
    // exits may lead home just once.
    notify("stars", "碎片获取弹框");
    pass(4);
    EXPECT_THAT(heard, ElementsAre("home"));
    EXPECT_EQ(openWindows, 0);
}

TEST_F(EntryStories, theRoomCanBeSetToAnyOfItsTasks) {
    struct Case {
        int room, task, last, current, cost;
    };
    auto* room = stories().getHgr1StoryCtrlSystem();
    // The current task is held to at most one past the last: 99 becomes 11 in a room of ten, and 5
    // becomes 1 where there are none. Task 0 and the one past the last cost nothing.
    for (const Case& c : {Case{1, 6, 10, 6, 3}, Case{1, 99, 10, 11, 0}, Case{7, 0, 10, 0, 0}, Case{0, 5, 0, 1, 0}}) {
        room->setRoomIndex(c.room);
        room->setCurrentTask(c.task);
        const auto info = room->getTaskInfo();
        EXPECT_THAT((std::vector{info.last, info.current, info.cost}), ElementsAre(c.last, c.current, c.cost));
    }
}

TEST_F(EntryStories, theRoomTellsOfItsExitOnlyWhenItIsOver) {
    enterRoom(0);
    auto* room = stories().getHgr1StoryCtrlSystem();
    room->setStoryDidExitCallBack([this] { heard.push_back("exit"); });
    // Takes the room down without finishing it, so the callback must stay silent and the story
    // must not count as over.
    room->endStoryNodeDelData();
    EXPECT_FALSE(shown("bubble") || room->isStoryOver());
    EXPECT_THAT(heard, IsEmpty());

    enterRoom(0);
    // Asked for again because enterRoom() has started the game anew, and the callback has to be
    // set on the room of this run.
    room = stories().getHgr1StoryCtrlSystem();
    room->setStoryDidExitCallBack([this] { heard.push_back("exit"); });
    room->vorbelEndStoryOver();
    pass(0.2f);
    // The exit callback comes before the way home.
    EXPECT_THAT(heard, ElementsAre("exit", "home"));
}

TEST_F(EntryStories, aWonStarCountsAtOnceAndFliesWhenTheRoomIsBack) {
    enterRoom(0);
    tap("playBtn");
    runner->step();
    stories().finishLevel4Round2(1);
    EXPECT_EQ(getStarNum(), 1);
    // Five seconds go by under the level. The star must not use them up for its flight, so the
    // counter still doesn't show 1 when the room comes back.
    pass(5);
    leaveLevel();
    EXPECT_NE(textOf("stars"), "1");
    float lowest = 1200;   // where the star has been: it takes a run-up
    for (int frame = 0; frame < 120; ++frame) {
        runner->step();
        zyrutils::iterateNode(engine::stage().scene(), [&](engine::Node* node) {
            const auto* stars = dynamic_cast<zyrutils::TarnixLayer*>(node);
            // Taken in world coordinates, because the star's own position is relative to the node
            // that holds it.
            if (stars && stars->hasChileByName("piece"))
                lowest = std::min(lowest, stars->getByName("piece")->toWorld({}).y);
        });
    }
    // The run-up leads downwards first, and the star must not sink to the lower edge of the
    // screen.
    EXPECT_GT(lowest, 40);
    EXPECT_EQ(textOf("stars"), "1");
}

}   // namespace
