// Whole levels, from the pop-up to the way back, on the sample scenes.

#include "engine/controls/Control.h"
#include "engine/sprites/Sprite.h"
#include "engine/text/Label.h"
#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/UI/game/AppLoading.h"
#include "game/match3/Classes/UI/game/CellGoal.h"
#include "game/match3/Classes/UI/panels/LyGameLose.h"
#include "game/match3/Classes/UI/panels/LyGameWin.h"
#include "game/match3/Classes/UI/panels/LyPopupLevel.h"
#include "game/match3/Classes/UI/panels/LySettings.h"
#include "game/match3/Classes/UI/panels/lyGameContinue.h"
#include "game/match3/Classes/account/CtlGameLose.h"
#include "game/match3/Classes/account/CtlGameScore.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/match3/Classes/player/PlayerData.h"
#include "game/match3/Classes/rules/CtlCandyIdel.h"
#include "game/match3/Classes/tutorial/TriggerManager.h"
#include "game/match3/Classes/tutorial/TutorialNode.h"
#include "game/zyr_utils/Tarnix/TarnixBtn.h"
#include "game/zyr_utils/tools/NodeTools.h"
#include "tests/match3/DrawnBoard.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

namespace {

using engine::Node;
using engine::stage;
using match3::Match3GameSystem;
using testing::ElementsAre;
using zyrutils::TarnixLayer;
using Report = M3Sdk::Report;

// Returns the first node of that type below root, or null. The walk goes on after the first find,
// so the check of found keeps a later node from replacing it. The default root is looked up at
// each call and so follows a change of scene.
template <class T> T* shown(Node* root = stage().scene()) {
    T* found = nullptr;
    zyrutils::iterateNode(root, [&](Node* node) {
        if (!found) found = dynamic_cast<T*>(node);
    });
    return found;
}

// The moves that are left; what has been spent is asked with getUseMoveLimit.
int moves() {
    return CtlMoveLimit::getInstance()->getMoveLimit();
}

class Match3Screens : public testing::Test, protected DrawnBoard {
protected:
    Match3Screens() : DrawnBoard(Art::samples) {}

    // Returns a reference, so a panel that doesn't come has to throw: an ASSERT can't leave a
    // function with a result. The extra 0.8 seconds give the panel time to open, and it is looked
    // up once more afterwards.
    template <class Panel> Panel& waitFor() {
        if (!runUntil([] { return shown<Panel>(); })) throw std::runtime_error("the panel doesn't come");
        runner.run(0.8f);
        return *shown<Panel>();
    }

    // The name may belong to a node around the button, so the first control at or below it is
    // taken. The tap goes through the runner at the middle of the control, so a button that is
    // switched off does not react here either.
    void press(const TarnixLayer& panel, const std::string& button) {
        const Node* control = shown<engine::Control>(panel.getByName(button));
        runner.tap(control->toWorld(control->getContentSize().toVec() / 2));
        runner.run(0.3f);
    }

    void pressInSettings(const std::string& button) {
        openSettings();
        press(*shown<LySettings>(), button);
    }
    void openSettings() {
        // A press on the menu button is needed only while the settings are shut. This lets tests
        // call it in either state.
        if (shown<LySettings>()->isOpen()) return;
        press(*shown<LySettings>(), "btnMenu1");
        runner.run(0.3f);
    }

    void waitForBoard() {
        // The order matters: view is asked only once the curtain is gone and the tile map exists.
        ASSERT_TRUE(runUntil([] { return !AppLoading::isOpen() && M3GVar::_IG_TileMap && view().canSwap(); }));
        runner.run(0.7f);
    }

    // The pop-up is that of a sample level; what is played may be a drawing instead.
    void open(int level, const std::string& drawing = "", const Change& change = {}) {
        // The pop-up offers the level that maxLevel names, so this has to be set before it is
        // opened.
        maxLevel = level;
        Match3GameSystem::getInstance()->popLevelBoard(stage().scene(), kPopupFromMap, {});
        if (!drawing.empty()) {
            s_level_cfg drawn = levelOf(drawing);
            if (change) change(drawn);
            // Opening the pop-up loads the sample level, and the board is built after the press on
            // play. The drawing has to go in between the two, or it would be overwritten or come
            // too late.
            CtlLevelData::getInstance()->setLevelData(drawn);
        }
        press(waitFor<LyPopupLevel>(), "btnPlay");
        waitForBoard();
    }

    // The first lesson twice, at another moment.
    static void teachAt(const std::string& event, const std::string& moves) {
        // The condition compares var_play_step with the text in moves, so "0" means before the
        // first swap and "1" after it.
        TriggerManager::getInstance()->addTriggleByConfig({.id = 9,
                                                           .events = {{1, event}},
                                                           .conditions = {{1, 1, {1, "var_play_step"}, "==", moves}},
                                                           .actions = {{1, 0, "1"}, {2, 0, "1"}},
                                                           .opened = true});
    }

    // One swap wins it with ten moves left, or loses it.
    void openShort(int level, bool winnable) {
        // In each row the fourth piece completes three when it moves one cell to the left. A limit
        // of 11 less the one swap leaves ten moves. In the other form the goal is a kind that the
        // swap doesn't collect, and the limit of 1 is used up.
        open(level, "R R G R / Y Y B Y / P P O P", [=](s_level_cfg& drawn) {
            drawn.moveLimit = winnable ? 11 : 1;
            drawn.goals = {{winnable ? kGoalFirstColor : WIN_CANDY(1), 3}};
        });
    }
    // Only begins the swap. The tests decide themselves how long to wait and what to do meanwhile.
    void swapReds() { view().playTouchMoveNormal({3, 0}, {2, 0}, false); }

    // The way is given in the board's own measure and multiplied by the view's scale, so the
    // lengths in the tests mean the same at any size. Down, move and up come before a single
    // frame.
    void swipe(LogicPos from, engine::Vec2 way, int finger = 0) {
        const engine::Vec2 start = view().cellInWorld(from);
        runner.touchDown(finger, start);
        runner.touchMove(finger, start + way * view().getScale());
        runner.touchUp(finger, start + way * view().getScale());
        runner.step();
    }

    // Besides the one exit, this asks that no trace of the level stays: no panel on the overlay,
    // no second scene, no game layer and no changed speed. As exits must be exactly 1, a test that
    // goes home twice has to set it to 0 in between.
    void expectBackOnTheMap() {
        ASSERT_TRUE(runUntil([&] { return exits == 1 && stage().overlay()->getChildren().empty(); }));
        EXPECT_EQ(stage().countScenes(), 1);
        EXPECT_FALSE(M3GVar::_lyGame);
        EXPECT_EQ(engine::scheduler().getTimeScale(), 1);
    }
};

TEST_F(Match3Screens, aWinBringsPointsAStarAndTheNextLevel) {
    int enteredMap = 0;
    // Counts how often the map is announced; coming home must do so once.
    engine::events().listen(m3::event::kEnterMap, [&] { ++enteredMap; });
    stars = 4;
    openShort(6, true);
    swapReds();
    LyGameWin& panel = waitFor<LyGameWin>();
    EXPECT_EQ(panel.getLabel("bmf_score")->getString(), "11250");
    EXPECT_EQ(M3GVar::_lyGame->getScoreLabel()->getString(), "11250");
    // The panel still has the four stars from before the level. The fifth is there once the player
    // is back on the map.
    EXPECT_EQ(panel.getCoreLayer("topStar")->getLabel("starNum")->getString(), "4");
    press(panel, "btnContinue");
    expectBackOnTheMap();

    // The level was started once, brought one star, and opened level 7 after level 6.
    EXPECT_EQ(std::tuple(starts, stars, maxLevel, enteredMap), std::tuple(1, 5, 7, 1));
    EXPECT_EQ(PlayerData::getInstance()->getLevelMes(6)->score, 11250);
    EXPECT_THAT(reports, ElementsAre(Report::start, Report::finish));
    EXPECT_THAT(ads, ElementsAre("Before"));
}

TEST_F(Match3Screens, theBonusTimeCanBeSkippedFromLevelEleven) {
    openShort(11, true);
    swapReds();
    ASSERT_TRUE(runUntil([] { return CtlWinCondition::getInstance()->isPopGameWinLy(); }));
    // Looks through the scene for layers with a skip button and calls its handler directly,
    // without a tap and without a frame.
    const auto skip = [](Node* node) {
        if (auto* layer = dynamic_cast<TarnixLayer*>(node); layer && layer->getCoreBtn("skipBtn"))
            layer->getCoreBtn("skipBtn")->clickBtnSechel(0);
    };
    zyrutils::iterateNode(stage().scene(), skip);
    // Skipping has to bring the panel at once, as no frame has run since.
    ASSERT_TRUE(shown<LyGameWin>());
    // In five more seconds a bonus that was still running would add to the score or report the
    // finish a second time.
    runner.run(5);
    EXPECT_EQ(CtlGameScore::getInstance()->getScore(), 50625);
    EXPECT_THAT(reports, ElementsAre(Report::start, Report::finish));
}

TEST_F(Match3Screens, leavingAtAnyMomentAfterTheLastGoalKeepsTheWinAndTheSpeed) {
    // Nine moments, 40 frames apart, from the instant of the win to about five seconds after it.
    for (int frames = 0; frames < 330; frames += 40) {
        SCOPED_TRACE(frames);
        stars = exits = 0;
        openShort(2, true);
        swapReds();
        ASSERT_TRUE(runUntil([] { return CtlWinCondition::getInstance()->isGameWin(); }));
        board().getTile({0, 2})->holdFor(2);   // long enough for the hurry to begin
        for (int i = 0; i < frames; ++i) runner.step();
        // Proves that the speed really is raised at one of these moments. Otherwise the speed of 1
        // checked after leaving would say nothing.
        if (frames == 80) {
            EXPECT_GT(engine::scheduler().getTimeScale(), 1);
        }

        // The scene is taken away from outside, without any button. The win, the next level and
        // the normal speed must not depend on the win panel having been reached.
        stage().pop();
        runner.run(0.1f);
        EXPECT_EQ(std::tuple(stars, maxLevel, engine::scheduler().getTimeScale()), std::tuple(1, 3, 1));
        // Taking the reports out also empties the list for the next round.
        EXPECT_THAT(std::exchange(reports, {}), ElementsAre(Report::start, Report::finish));
    }
}

TEST_F(Match3Screens, aLevelEndsOnceWhicheverButtonIsPressedAtWhicheverMomentOfItsEnd) {
    const auto goHome = [&] {
        // The win panel may or may not come, depending on the moment. Its button is pressed
        // whenever it stands free of the curtain, and the wait ends when the level has gone and
        // the overlay is empty.
        return runUntil([&] {
            if (LyGameWin* panel = AppLoading::isOpen() ? nullptr : shown<LyGameWin>()) press(*panel, "btnContinue");
            return exits == 1 && stage().overlay()->getChildren().empty();
        });
    };
    for (const std::string button : {"btnBackToMap", "btnRetry"}) {
        // Steps of three frames up to 24, then of sixty: 0, 3, ... 21, 24, 84, ... 384. The first
        // moments after the swap are tried closely, the long end only here and there.
        for (int frames = 0; frames < 420; frames += frames < 24 ? 3 : 60) {
            SCOPED_TRACE(button + " after frame " + std::to_string(frames));
            stars = exits = 0;
            reports.clear();
            events.clear();
            openShort(2, true);
            // For the restart the pop-up is opened before the swap, so the board plays on beneath
            // it. For the way home the settings are opened beforehand, so that opening them
            // doesn't shift the chosen moment.
            if (button == "btnRetry") {
                pressInSettings(button);
                waitFor<LyPopupLevel>();
            } else {
                openSettings();
            }
            swapReds();
            for (int i = 0; i < frames; ++i) runner.step();
            // By now the pop-up may be gone, so its presence decides which button is pressed.
            if (LyPopupLevel* popup = shown<LyPopupLevel>())
                press(*popup, "btnPlay");
            else
                pressInSettings(button);
            // The restart has gone through, and a new level stands there. It is left by the
            // settings so that this round, too, ends on the map.
            if (button == "btnRetry" && AppLoading::isOpen()) {
                waitForBoard();
                pressInSettings("btnBackToMap");
            }
            ASSERT_TRUE(goHome());

            // The last report tells which of the two ran first, the win or the button. Both are
            // right, but they must never be mixed.
            const bool won = reports.back() == Report::finish;
            if (won) {
                EXPECT_THAT(reports, ElementsAre(Report::start, Report::finish));
            } else if (button == "btnRetry") {
                EXPECT_THAT(reports, ElementsAre(Report::start, Report::replay, Report::start, Report::quit));
            } else {
                EXPECT_THAT(reports, ElementsAre(Report::start, Report::quit));
            }
            // Reports come in pairs of a start and an end, so four of them ask for two M3LevelEnd
            // events and two for one.
            EXPECT_EQ(std::ranges::count(events, "M3LevelEnd", [](const auto& event) { return event.first; }),
                      reports.size() / 2);
            PlayLvMes& level = *PlayerData::getInstance()->getLevelMes(2);
            // The score is set back to 0 while it is read, so a win in one round can't pass for
            // one in the next.
            EXPECT_EQ(std::tuple(stars, maxLevel, std::exchange(level.score, 0)),
                      won ? std::tuple(1, 3, 11250) : std::tuple(0, 2, 0));
        }
    }
}

TEST_F(Match3Screens, thePonysWinStandsUnderItsRainbow) {
    open(2, "23 23:1 R24 P / R R G R / Y Y B Y", [](s_level_cfg& drawn) {
        drawn.moveLimit = 10;
        drawn.goals = {{kGoalHorse, 1}};
        // The road is written into the tile words: bit 8 marks the cell, and the direction stands
        // in the bits from 29 upwards.
        drawn.tileMap[0] |= 1u << 8 | uint32_t(kRight) << 29;   // its road
        drawn.tileMap[1] |= 1u << 8;
    });
    // The horseshoe is struck directly, without a swap. No move is spent, so the ten moves are
    // still there at the win.
    board().beat({2, 0}, kBeatByMatch, false);
    ASSERT_TRUE(runUntil([] { return CtlWinCondition::getInstance()->isPopGameWinLy(); }));
    runner.run(1.1f);
    const Node* rainbow = nullptr;
    zyrutils::iterateNode(stage().scene(), [&](Node* node) {
        const auto* layer = dynamic_cast<TarnixLayer*>(node);
        // Several layers may be passed on the way; the last one that has the node counts.
        if (const Node* found = layer ? layer->getByName("nd_caihong") : nullptr) rainbow = found;
    });
    ASSERT_TRUE(rainbow);
    // The node's origin must lie within one unit of the middle of the visible screen.
    EXPECT_LT(rainbow->toWorld({}).distance(stage().getVisibleSize().toVec() / 2), 1);
    // The same score as in the win by a swap, since ten moves are left in both cases.
    EXPECT_EQ(waitFor<LyGameWin>().getLabel("bmf_score")->getString(), "11250");
}

// Another scene is laid over the level while a swap is under way. When that scene goes, the level
// isn't played on but left, and the report is a quit, neither a win nor a loss.
TEST_F(Match3Screens, aLevelThatAnotherSceneHasCoveredGoesBackToTheMap) {
    openShort(2, true);
    swapReds();
    stage().push(engine::Scene::create());
    runner.run(1);
    stage().pop();
    expectBackOnTheMap();
    EXPECT_THAT(reports, ElementsAre(Report::start, Report::quit));
}

TEST_F(Match3Screens, aVideoBuysFiveMovesOnce) {
    hasVideo = true;
    openShort(2, false);
    swapReds();
    EXPECT_FALSE(view().canSwap()) << "the last move is under way";
    press(waitFor<lyGameContinue>(), "btnRetry");
    // Thirty seconds are far longer than the offer would otherwise stand open.
    runner.run(30);
    ASSERT_TRUE(shown<lyGameContinue>()) << "its clock stands while the video runs";
    // The reward comes first, so the closing that follows must not take the five moves back or
    // count as a refusal.
    rewardVideo();
    closeVideo();   // too late
    runner.run(3);
    EXPECT_TRUE(view().canSwap());
    EXPECT_EQ(M3GVar::_lyGame->getCoreLayer("moveLimitNd")->getLabel("lbMoveLimit1")->getString(), "5");

    while (moves() > 0) CtlMoveLimit::getInstance()->reduceMoveNum();
    // hasVideo is still set, yet when the five moves are spent the lose panel comes directly: the
    // offer is made once in a level.
    press(waitFor<LyGameLose>(), "btnX");
    expectBackOnTheMap();
    EXPECT_EQ(PlayerData::getInstance()->getLevelMes(2)->failCounter, 1);
    // The level that was rescued and then lost is one start and one fail; the video adds no report
    // of its own.
    EXPECT_THAT(reports, ElementsAre(Report::start, Report::fail));
}

TEST_F(Match3Screens, anOfferThatIsNotTakenLeadsToTheLosePanelAndAnotherTry) {
    hasVideo = true;
    openShort(2, false);
    // Three ways to turn the offer down: let its clock run out, close it, or break off the video.
    // In the last one the reward arrives after the closing and must no longer count.
    const std::function<void(lyGameContinue&)> refusals[] = {
        [](lyGameContinue&) {},
        [&](lyGameContinue& offer) { press(offer, "btnClose"); },
        [&](lyGameContinue& offer) {
            press(offer, "btnRetry");
            closeVideo();
            rewardVideo();   // too late
        },
    };
    for (const auto& refuse : refusals) {
        swapReds();
        refuse(waitFor<lyGameContinue>());
        LyGameLose& panel = waitFor<LyGameLose>();
        EXPECT_EQ(moves(), 0);
        // Play on the lose panel starts the same level again, with its one move, so the next
        // refusal begins from the same state.
        press(panel, "btnPlay");
        waitForBoard();
        EXPECT_EQ(moves(), 1);
    }
    // Each of the three lost tries is counted, however the offer was refused.
    EXPECT_EQ(PlayerData::getInstance()->getLevelMes(2)->failCounter, 3);
}

TEST_F(Match3Screens, theSettingsSwitchSoundRestartAndLeave) {
    engine::scheduler().setTimeScale(2);   // a story has left its own speed
    open(5);
    // The weak pointer goes empty when this game layer is destroyed, which shows later that the
    // restart built a new one.
    const engine::WeakPtr<LyGame> first = M3GVar::_lyGame;
    EXPECT_EQ(engine::scheduler().getTimeScale(), 1);
    pressInSettings("btnSwitchMusic");
    EXPECT_FALSE(CtlAudioMgr::getInstance()->isBGMEnable());
    EXPECT_TRUE(CtlAudioMgr::getInstance()->isSFXEnable());
    pressInSettings("btnSwitchMusic");
    EXPECT_TRUE(CtlAudioMgr::getInstance()->isBGMEnable());
    // Switched off, the button must ignore the tap, so the music stays on.
    shown<LySettings>()->getCoreBtn("btnSwitchMusic")->setTouchEnable(false);
    pressInSettings("btnSwitchMusic");
    EXPECT_TRUE(CtlAudioMgr::getInstance()->isBGMEnable());

    // The pop-up loads the level anew, and the board plays on when it is closed.
    pressInSettings("btnRetry");
    press(waitFor<LyPopupLevel>(), "btnX");
    // The sample board isn't known here, so its own hint supplies a swap that is sure to match.
    const s_tip_info tip = CtlCandyIdel::getInstance()->getShowTipInfo();
    ASSERT_TRUE(swap(tip.from, tip.to));
    EXPECT_EQ(CtlMoveLimit::getInstance()->getUseMoveLimit(), 1);

    pressInSettings("btnRetry");
    press(waitFor<LyPopupLevel>(), "btnPlay");
    waitForBoard();
    // Closing the pop-up has kept the old game; pressing play in it has replaced it, and the moves
    // spent are back at 0.
    EXPECT_FALSE(first);
    EXPECT_EQ(CtlMoveLimit::getInstance()->getUseMoveLimit(), 0);

    pressInSettings("btnBackToMap");
    expectBackOnTheMap();
    // The restart is told as a replay followed by a second start. The counter starts, checked
    // below, nevertheless stays at 1.
    EXPECT_THAT(reports, ElementsAre(Report::start, Report::replay, Report::start, Report::quit));
    EXPECT_EQ(std::tuple(starts, stars, maxLevel), std::tuple(1, 0, 5));
}

TEST_F(Match3Screens, theFirstGiftComesBeforeThePlayButton) {
    maxLevel = 7;
    Match3GameSystem::getInstance()->popLevelBoard(stage().scene(), kPopupFromMap, {});
    LyPopupLevel& popup = waitFor<LyPopupLevel>();
    // The play button is hidden until the gift has been opened, and then the boost from it lies
    // ready in _boostCandyFreeArray.
    EXPECT_FALSE(popup.getByName("nd_play")->isVisible());
    press(popup, "egg");
    EXPECT_TRUE(runUntil([&] { return popup.getByName("nd_play")->isVisible(); }));
    EXPECT_FALSE(M3GVar::_boostCandyFreeArray.empty());
}

TEST_F(Match3Screens, onlyOnePopupOpensAndOnlyForALevelThatIsThere) {
    Match3GameSystem& system = *Match3GameSystem::getInstance();
    Node* parent = Node::create();
    stage().scene()->add(parent);
    // There is no level 0, so the call must leave the parent untouched.
    maxLevel = 0;
    system.popLevelBoard(parent, kPopupFromMap, {});
    EXPECT_TRUE(parent->getChildren().empty());
    maxLevel = 3;
    // The second call finds the pop-up open and adds nothing.
    for (int i = 0; i < 2; ++i) system.popLevelBoard(parent, kPopupFromMap, {});
    EXPECT_EQ(parent->getChildren().size(), 1u);

    // The pop-up goes along with its parent instead of being closed by its button. The next call
    // must notice that and open a new one.
    parent->leave();
    runner.step();
    system.popLevelBoard(stage().scene(), kPopupFromMap, {});
    EXPECT_TRUE(shown<LyPopupLevel>());
}

TEST_F(Match3Screens, theLessonTakesOnlyItsSwapAndComesOnce) {
    open(1);
    CtlTutorial& lessons = *CtlTutorial::getInstance();
    const TutorialNode* first = lessons.getCurrentTutorial();
    ASSERT_TRUE(first);
    const std::string before = picture();
    // One swipe from another cell and one from the right cell in the wrong direction. Both have to
    // leave the board as it is.
    swipe({2, 2}, {40, 0});
    swipe({4, 3}, {40, 0});
    EXPECT_TRUE(board().isGridMapStable());
    EXPECT_EQ(picture(), before);

    swipe({4, 3}, {0, -40});
    runner.run(1.5f);
    EXPECT_EQ(moves(), 14);
    ASSERT_TRUE(lessons.getCurrentTutorial());
    // The lesson goes on to its next step after the right swap instead of showing the same one
    // again.
    EXPECT_NE(lessons.getCurrentTutorial(), first);

    // A restart takes the open step away, too.
    AppLoading::open(kLoadLevel);
    waitForBoard();
    EXPECT_FALSE(shown<TutorialNode>());
    EXPECT_FALSE(lessons.getCurrentTutorial());
}

TEST_F(Match3Screens, aLessonLiesNeitherOverTheEndOfItsLevelNorOverTheRestartPopup) {
    // The lesson falls due when the board comes to rest after the first swap, which on a board
    // with one swap is also the moment of its loss or win.
    teachAt("TriggerEventGridStable", "1");
    openShort(2, false);
    swapReds();
    press(waitFor<LyGameLose>(), "btnX");
    expectBackOnTheMap();
    // expectBackOnTheMap waits for exactly one exit, and the first level has already made one.
    exits = 0;
    openShort(2, true);
    swapReds();
    press(waitFor<LyGameWin>(), "btnContinue");
    expectBackOnTheMap();

    open(3, "R R G R / Y Y B Y / P P O P");
    // The settings are open before the swap, so the pop-up can come up while the board still
    // moves.
    openSettings();
    swapReds();
    pressInSettings("btnRetry");
    LyPopupLevel& popup = waitFor<LyPopupLevel>();
    // In three seconds the board has come to rest and the lesson is due. It has to wait, and comes
    // when the pop-up is closed.
    runner.run(3);
    EXPECT_FALSE(shown<TutorialNode>());
    press(popup, "btnX");
    EXPECT_TRUE(shown<TutorialNode>());
}

TEST_F(Match3Screens, aLessonThatTheLastMoveLeavesUnfinishedGoes) {
    // The lesson is already open when the swap is made, and its own step is never done. It must
    // give way to the lose panel.
    teachAt("TriggerEventStartLevel", "0");
    openShort(2, false);
    swapReds();
    press(waitFor<LyGameLose>(), "btnX");
    expectBackOnTheMap();
}

TEST_F(Match3Screens, aLessonOfTheLevelsStartWaitsBehindTheCurtain) {
    teachAt("TriggerEventStartLevel", "0");
    maxLevel = 2;
    // The pop-up is worked by hand because open waits until the curtain has gone, and here the
    // curtain has to be up still.
    Match3GameSystem::getInstance()->popLevelBoard(stage().scene(), kPopupFromMap, {});
    press(waitFor<LyPopupLevel>(), "btnPlay");
    ASSERT_TRUE(runUntil([] { return shown<TutorialNode>(); }));
    const AppLoading* curtain = shown<AppLoading>();
    ASSERT_TRUE(curtain);
    zyrutils::iterateNode(stage().scene(), [&](Node* node) {
        // The curtain's own sprites are left out; the others in the scene, with those of the
        // lesson, must be drawn before it and so lie beneath it.
        if (dynamic_cast<engine::Sprite*>(node) && !curtain->isAncestorOf(node)) {
            EXPECT_TRUE(isDrawnBefore(node, curtain));
        }
    });
}

TEST_F(Match3Screens, aMiniGameNeverRunsOutOfMovesAndLeavesWhenItIsWon) {
    int wins = 0;
    M3GVar::_lvId = 1;
    Match3GameSystem::getInstance()->createAdM3Game(stage().scene(), 1, [&] { ++wins; });
    ASSERT_TRUE(settle());
    // Far more moves are taken than the level has, yet two are left and nothing is lost.
    for (int i = 0; i < 40; ++i) CtlMoveLimit::getInstance()->reduceMoveNum();
    runner.run(1);
    EXPECT_EQ(moves(), 2);
    EXPECT_FALSE(shown<TutorialNode>());

    while (CtlWinCondition::getInstance()->checkWinCandyCondition(WIN_CANDY(44), kBeatByMatch)) continue;
    runner.run(1);
    // The win reaches the caller's function once. The player's stars and the highest level belong
    // to the map and stay as they were.
    EXPECT_EQ(std::tuple(wins, stars, maxLevel), std::tuple(1, 0, 1));
    EXPECT_FALSE(M3GVar::_lyGame);
}

TEST_F(Match3Screens, aMiniGamesPenguinsDiveIntoTheSea) {
    const TempFolder folder;
    std::string level = engine::files().text("miniLv0001.json");
    // The second level is a copy of the first with goal 8 in place of 44. If the text to be
    // replaced weren't there, replace would throw, and the test couldn't pass by accident.
    folder.write("miniLv0002.json", level.replace(level.find("[[44,"), 5, "[[8,"));
    // The folder has to be among the search paths before the game asks for level 2.
    engine::files().addSearchPath(folder.path());
    Match3GameSystem::getInstance()->createAdM3Game(stage().scene(), 2, {});
    ASSERT_TRUE(M3GVar::_lyGame);
    EXPECT_TRUE(M3GVar::_lyGame->isFilbertLevel());
    EXPECT_NE(M3GVar::_lyGame->getWaterY(), 0);
}

TEST_F(Match3Screens, fingersSwapBySwipeOrByTwoTaps) {
    struct Case {
        const char* what;
        std::function<void()> touch;
        bool swaps;
    };
    // Columns and rows are fractions, so a touch can be placed between cells as well.
    const auto at = [](float column, float row) { return view().cellInWorld({column, row}); };
    const Case cases[] = {
        {"a swipe",
         [&] {
             // 19 to the left is just enough, and the 10 across it don't matter as they are the
             // smaller part.
             swipe({3, 0}, {-19, 10});
         },
         true},
        {"a short one",
         [&] {
             // One less than above, which is still taken as a tap that slipped.
             swipe({3, 0}, {-18, 0});
         },
         false},
        {"one that is as much up as left",
         [&] {
             // The larger part decides the direction: 31 outweighs 30, so this doesn't go to the
             // left and makes no match.
             swipe({3, 0}, {-30, 31});
         },
         false},
        {"one off the board",
         [&] {
             swipe({3, 0}, {30, 0});
         },
         false},
        {"one out of a lock",
         [&] {
             // Three yellows would match if this piece could move, so the move count would betray
             // a lock that doesn't hold.
             swipe({3, 1}, {-30, 0});
         },
         false},
        {"one into a lock",
         [&] {
             swipe({2, 1}, {30, 0});
         },
         false},
        {"two taps", [&] { runner.tap(at(2, 0)), runner.tap(at(3, 0)); }, true},
        {"two taps apart", [&] { runner.tap(at(1, 0)), runner.tap(at(3, 0)); }, false},
        {"a second finger",
         [&] {
             // The other finger is still down when the swipe comes, so the swipe is not taken.
             runner.touchDown(1, at(0, 2)), swipe({3, 0}, {-30, 0}), runner.touchCancel(1);
         },
         false},
        {"a swipe after a cancelled touch",
         [&] {
             // The same touches, but the other finger is cancelled first; it must not block the
             // board any longer.
             runner.touchDown(1, at(0, 2)), runner.touchCancel(1), swipe({3, 0}, {-30, 0});
         },
         true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        start("R R G R / Y Y B Y! / P P O P");
        openInput();
        runner.step();
        c.touch();
        ASSERT_TRUE(settle());
        // A swap without a match costs nothing, so the swipes are aimed where a swap would match.
        // The level has 50 moves, and 49 means that the touch went through.
        EXPECT_EQ(moves(), c.swaps ? 49 : 50);
    }
}

TEST_F(Match3Screens, aGoalCellCountsUpAndCanGrow) {
    CellGoal* cell = CellGoal::Layer(kGoalPaper);
    cell->initLevelGoalInfo(3);
    const auto text = [&] {
        return cell->getLabel("lbGoal1")->getString() + "/" + cell->getLabel("lbGoal2")->getString();
    };
    cell->updateLbGoal(2);
    EXPECT_EQ(text(), "2/3");
    // A negative number raises the goal and leaves the count: 2/3 becomes 2/5, and the next two
    // make 4/5.
    cell->updateLbGoal(-2);
    cell->updateLbGoal(2);
    EXPECT_EQ(text(), "4/5");
    EXPECT_TRUE(CellGoal::Layer(kGoalRainbow) && CellGoal::Layer(kGoalX));
    // A kind without a picture of its own gives no cell at all.
    EXPECT_FALSE(CellGoal::Layer(WIN_CANDY(9)));
}

TEST(Match3Shakes, areReadFromTheirText) {
    std::vector<size_t> steps;
    const std::vector<WexoConfig::Shake> shakes = WexoConfig::parseShakes(WexoConfig::_shake);
    for (const WexoConfig::Shake& shake : shakes) steps.push_back(shake.size());
    // The number of steps in each shake; the last entry has none.
    EXPECT_THAT(steps, ElementsAre(7, 11, 7, 7, 7, 7, 6, 6, 10, 10, 0));
    EXPECT_EQ(shakes[kShakeHor][2].offset, engine::Vec2(-1.5f, -1.5f));
    EXPECT_EQ(shakes[kShakeBigCrossHor][3].frames, 10);

    // Broken text must neither throw nor shift the other shakes: one comes out empty, and the
    // other keeps a single step that lasts one frame.
    const std::vector<WexoConfig::Shake> odd = WexoConfig::parseShakes("candy3 (1,2) [4]|(3,");
    EXPECT_TRUE(odd[kShakeHor].empty());
    ASSERT_EQ(odd[kShakeVer].size(), 1u);
    EXPECT_EQ(odd[kShakeVer][0].frames, 1);
}

}   // namespace
