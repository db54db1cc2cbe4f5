#include "tests/merge6/level/Player.h"

#include "engine/audio/Audio.h"
#include "game/merge6/Classes/merge6/scene/MergeGameWinLayer.h"
#include "game/merge6/Classes/merge6/state/PlayRecords.h"
#include "game/merge6/Classes/merge6/state/Round1.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;
namespace notify = merge6::notify;

namespace {

using LevelEnd = Player;

MergeGameWinLayer* winPanelOf(const merge6Main* level) {
    for (Node* child : level->getChildren())
        if (auto* panel = dynamic_cast<MergeGameWinLayer*>(child)) return panel;
    return nullptr;
}

TEST_F(LevelEnd, twoTapsOpenOneLevel) {
    game().startMerge6Game();
    game().startMerge6Game();
    runner->run(0.5f);
    EXPECT_EQ(stage().countScenes(), 2);
    EXPECT_THAT(heard, ElementsAre("start"));
    EXPECT_TRUE(level()->getM6Board());
}

TEST_F(LevelEnd, aWonLevelBringsAStarAndTheWayHomeOnce) {
    const RefPtr<merge6Main> won = openHomeLevel();
    won->gameOver(true, merge6Board::kWon, true);
    runner->run(0.9f);
    EXPECT_THAT(heard, ElementsAre("start")) << "the last clear is still playing";
    runner->run(0.5f);
    EXPECT_THAT(heard, ElementsAre("start", "星星 +1", "next level 2"));

    MergeGameWinLayer* panel = winPanelOf(won);
    ASSERT_TRUE(panel);
    panel->onContinue(nullptr, 0);
    panel->onContinue(nullptr, 0);
    runner->run(2);
    EXPECT_EQ(stage().countScenes(), 1);
    EXPECT_EQ(stage().scene(), map);
}

// Whatever is tapped in the second between the last clear and the panel.
TEST_F(LevelEnd, aWinCantBeLostByLeavingTooEarly) {
    const RefPtr<merge6Main> won = openHomeLevel();
    won->gameOver(true, merge6Board::kWon, true);
    for (const auto name : {notify::kQuit, notify::kFail, notify::kRestart, notify::kTimeRelive, notify::kLoadGame})
        tell(won, name);
    won->gameOver(false, merge6Board::kTimeOut, true);
    won->gameRelive(false, merge6Board::kTimeOut);
    runner->run(2);
    EXPECT_THAT(heard, ElementsAre("start", "星星 +1", "next level 2"));
    EXPECT_EQ(merge6::playRecords().easing.getFailures(), 0);
    EXPECT_EQ(stage().countScenes(), 2) << "the win panel is there";
}

TEST_F(LevelEnd, starsAndProgressSurviveAKill) {
    openHomeLevel()->gameOver(true, merge6Board::kWon, true);
    runner->run(1.1f);
    ASSERT_THAT(heard, ElementsAre("start", "星星 +1", "next level 2"));
    kill();
    EXPECT_EQ(getPropNum("星星"), 1);
    EXPECT_EQ(openHomeLevel()->getLevelID(), 2);
}

TEST_F(LevelEnd, aWinThatAKillCutsOffIsMadeUpForOnce) {
    openHomeLevel()->gameOver(true, merge6Board::kWon, true);
    runner->step();   // the last clear is still playing
    for (int launch = 0; launch < 2; ++launch) kill();
    EXPECT_THAT(heard, ElementsAre("start", "星星 +1", "next level 2"));
    EXPECT_EQ(openHomeLevel()->getLevelID(), 2);
}

TEST_F(LevelEnd, aKillRightAfterAMiniGamesWinTellsOfItAtTheNextLaunch) {
    game().createAdMerge6Game(map, 2003, [] {});
    runner->run(0.5f);
    level()->gameOver(true, merge6Board::kWon, true);
    runner->step();
    for (int launch = 0; launch < 2; ++launch) kill();
    EXPECT_THAT(heard, ElementsAre("start", "story 1 step 2003"));
}

TEST_F(LevelEnd, aLostLevelCanBeBegunAnewAndLeft) {
    const RefPtr<merge6Main> lost = openHomeLevel();
    lost->gameOver(false, merge6Board::kShelvesFull, true);
    runner->run(1.2f);
    const RefPtr<merge6Board> before = lost->getM6Board();
    const int played = merge6::playRecords().getAllLevelTimeCount();
    EXPECT_GT(played, 0);
    tell(lost, notify::kRestart);
    EXPECT_NE(lost->getM6Board(), before);
    EXPECT_EQ(merge6::playRecords().getAllLevelTimeCount(), played) << "that attempt was told as lost";
    const merge6Board* fresh = lost->getM6Board();
    tell(lost, notify::kRestart);
    EXPECT_EQ(lost->getM6Board(), fresh) << "a second tap deals no third level";

    tell(lost, notify::kQuit);
    tell(lost, notify::kQuit);
    runner->run(0.1f);
    EXPECT_EQ(stage().countScenes(), 1);
    EXPECT_TRUE(openHomeLevel()) << "the next level opens";
    EXPECT_THAT(heard, ElementsAre("start", "start"));
}

TEST_F(LevelEnd, aStorysMusicGoesOnBehindALoss) {
    const int music = audio().play("MergeRemoveRes_背景音乐.mp3", true);
    game().createMerge6GameForIntro1(map, 1, "wall.png");
    runner->run(0.5f);
    level()->gameRelive(false, merge6Board::kTimeOut);
    tell(level(), notify::kRestart);
    EXPECT_TRUE(audio().isPlaying(music));
}

TEST_F(LevelEnd, aStorysPictureCoversTheWindow) {
    game().createMerge6GameForIntro1(map, 1, "clock_sign.png");
    const Size window = stage().getVisibleSize();
    const Rect picture = map->getChildren().front()->boxInParent();
    EXPECT_NEAR(picture.size.width, window.width, 0.01f);
    EXPECT_NEAR(picture.size.height, window.height, 0.01f);
}

TEST_F(LevelEnd, storyLevelsGoOnWhereTheirGoalsSay) {
    struct Case {
        const char* what;
        GameType type;
        int level;
        bool boardCleared;
        int next;
        std::vector<std::string> told;
    };
    for (const Case& c : {
             Case{"one of the first levels", kStoryRound1Level, 3, false, 4, {"story 2 step 3"}},
             Case{"the goal in the first of a pair", kStoryRound1Level, 8, false, 10, {"story 2 step 7"}},
             Case{"the goal in the second of a pair", kStoryRound1Level, 9, false, 10, {"story 2 step 7"}},
             Case{"an empty board, goal not reached", kStoryRound1Level, 8, true, 9, {"start"}},
             Case{"round 2", kStoryRound2Level, 27, true, 28, {"story 3 step 16"}},
             Case{"the end of round 2", kStoryRound2Level, 28, true, 28, {"story 3 step 17"}},
         }) {
        for (const bool isCutOff : {false, true}) {
            SCOPED_TRACE(std::string(c.what) + (isCutOff ? ", made up for at the next launch" : ""));
            kill();
            const bool isRound1 = c.type == kStoryRound1Level;
            if (isRound1)
                merge6::round1::setMiniSceneLevel(c.level);
            else
                settings().setInt(merge6::kRound2LevelKey, c.level);
            Scene* host = Scene::create();
            stage().push(host);
            runner->step();
            if (isRound1)
                game().createMerge6GameForIntro1(host, 1, "wall.png");
            else
                game().createMerge6GameForIntro2(host);
            runner->run(0.5f);
            ASSERT_EQ(level()->getLevelID(), c.level);
            heard.clear();
            level()->gameOver(true, merge6Board::kWon, c.boardCleared);
            runner->run(isCutOff ? 0.5f : 1.5f);
            if (isCutOff) kill();
            EXPECT_EQ(heard, isCutOff && c.told[0] == "start" ? std::vector<std::string>() : c.told);
            EXPECT_EQ(isRound1 ? merge6::round1::getMiniSceneLevel() : settings().getInt(merge6::kRound2LevelKey),
                      c.next);
        }
    }
}

TEST_F(LevelEnd, aMiniGameHearsOfItsWinHoweverItIsClosed) {
    for (const float seconds : {0.5f, 1.5f}) {
        SCOPED_TRACE(seconds);
        int wins = 0;
        game().createAdMerge6Game(map, 1001, [&] { ++wins; });
        runner->run(0.5f);
        level()->gameOver(true, merge6Board::kWon, true);
        runner->run(seconds);
        game().onAdMerge6GameQuit();
        runner->run(1);
        EXPECT_EQ(wins, 1);
        map->clear();
        runner->step();
    }
}

// --- Videos ---

// A level whose videos the test plays.
struct WatchedLevel : merge6Main {
    bool isHaveVideo(const std::string&) override { return true; }
    void showVideo(const std::string& placement, const std::function<void()>& rewarded,
                   const std::function<void()>& failed) override {
        shown.push_back(placement);
        reward = rewarded;
        fail = failed;
    }
    void onNotifyDevelopment(const zyrutils::VorbelNotifyData& notification) override {
        if (notification.vorbelManager) scripts = notification.vorbelManager;
        told.push_back(notification.notifyName);
        merge6Main::onNotifyDevelopment(notification);
    }
    void tap(const char* button) { scripts->runBehaviacWithButtonClick(button); }

    std::vector<std::string> shown, told;
    std::function<void()> reward, fail;
    zyream::VorbelZyrManager* scripts = nullptr;   // of the level's scene
};

struct Videos : Player {
    WatchedLevel* open() {
        game().preloadRes();
        auto* watched = createRef<WatchedLevel>();
        setMainLayerPointer(watched);
        Scene* scene = Scene::create();
        scene->add(watched);
        watched->startVorbelLayer(kHomeLevel, 1);
        stage().push(scene);
        runner->run(0.5f);
        watched->gameRelive(false, merge6Board::kTimeOut);
        return watched;
    }
};

TEST_F(Videos, aWatchedVideoGivesItsMinuteOnce) {
    WatchedLevel* watched = open();
    const int before = watched->getM6Board()->getRemainingTime();
    watched->tap("relive");
    watched->tap("relive");
    EXPECT_THAT(watched->shown, ElementsAre("ReliveTime"));

    // Scripts that were on their way when the video came.
    for (const auto name : {notify::kFail, notify::kRestart, notify::kQuit}) tell(watched, name);
    runner->run(0.5f);
    ASSERT_TRUE(watched->isOnStage());
    watched->reward();
    watched->reward();
    runner->run(0.5f);
    EXPECT_NEAR(watched->getM6Board()->getRemainingTime(), before + 60, 2);
}

// Else the music would stop and the panel go, although the level stays.
TEST_F(Videos, aButtonThatCantLeaveTheLevelDoesNothing) {
    for (const bool isWon : {false, true}) {
        SCOPED_TRACE(isWon ? "the level has just been won" : "a video opens");
        WatchedLevel* watched = open();
        isWon ? watched->gameOver(true, merge6Board::kWon, true) : watched->tap("relive");
        watched->told.clear();
        for (const char* button : {"giveUpBtn", "againBtn", "anewBtn", "lostCloseBtn", "quitBtn", "miniQuitBtn"})
            watched->tap(button);
        runner->run(0.5f);
        EXPECT_EQ(watched->told, std::vector<std::string>(6, std::string(notify::kMayLeave)));
        if (isWon) continue;
        watched->fail();
        watched->tap("giveUpBtn");
        runner->run(0.1f);
        EXPECT_FALSE(level()) << "the video didn't open, and the player leaves";
    }
}

TEST_F(Videos, aVideoThatEndsAfterItsLevelDoesNothing) {
    WatchedLevel* watched = open();
    watched->tap("stepRelive");
    const auto reward = watched->reward;
    stage().pop();
    runner->run(0.1f);
    reward();
    EXPECT_FALSE(level());
}

}   // namespace
