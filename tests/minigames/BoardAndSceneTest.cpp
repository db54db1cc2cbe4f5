/*
 * Plays through the mini-games' icon, their list with waiting times, and the scene of a single
 * game. The Board tests ship a list of games, launch, and read buttons and labels from the rows of
 * the table; the MiniGameScene tests send the scene's notifications and compare what the game
 * around it gets to hear. Progress outlasts a launch until reinstall() is called, which several
 * tests use to come back as a returning player.
 */
#include "engine/controls/TableView.h"
#include "engine/sprites/Sprite.h"
#include "engine/textures/SpriteFrames.h"
#include "game/minigames/board/MGMapBoardController.h"
#include "game/minigames/scenes/MGNotifyHandler.h"
#include "tests/minigames/MiniGames.h"

using namespace engine;
using testing::ElementsAre;

namespace {

struct Board : MiniGames {
    void showIcon() {
        Node* corner = Node::create();
        corner->setPosition(20 + 52, 1100);
        map->add(corner);
        games().showMiniGameIcon(corner);
    }
    void openList() {
        ASSERT_TRUE(tap("openBtn"));
        pass(0.6f);
    }
    void closeBoard() {
        ASSERT_TRUE(tap("closeBtn"));
        pass(0.4f);
    }
    // The cast is unchecked: the table must stay the first child of the node called cards, just as
    // the card's layer must stay the first child of its cell.
    static TableView* table() { return static_cast<TableView*>(shown("cards")->getChildren().front()); }
    static Node* onCard(int row, const std::string& key) {
        return nodeOf(static_cast<Layer*>(table()->cellAt(row)->getChildren().front()), key);
    }
    static bool canEnter(int row) { return static_cast<Control*>(onCard(row, "enterBtn"))->isEnabled(); }
    // A hidden label counts as empty, so a row that doesn't have to wait gives "" whatever text it
    // still holds.
    static std::string timeOn(int row) {
        const auto* label = static_cast<Label*>(onCard(row, "time"));
        return label->isShown() ? label->getString() : "";
    }
};

TEST_F(Board, showsAFinishedGameAndCountsDownToTheNext) {
    ship({{"a"}, {"b", 1, false, "demo_p.png"}});
    launch();
    showIcon();
    openList();
    ASSERT_TRUE(canEnter(0));
    ASSERT_TRUE(tap("enterBtn"));
    pass(1);
    ASSERT_TRUE(tap("playBtn"));
    // Six seconds pass without a win, and nothing but the level may have been asked for by then.
    pass(6);
    EXPECT_THAT(heard, ElementsAre("enter 0", "level 1 of 0 a")) << "the script waits for the win";
    win();
    pass(4.5f);
    EXPECT_EQ(heard.back(), "finished 0 at 2");
    EXPECT_EQ(progress().levels().getStartLevelId(0), 1);
    EXPECT_FALSE(canEnter(0));
    // The wait of 1 is one hour. A second may already have gone by when the label is read, so both
    // texts are right.
    EXPECT_THAT(timeOn(1), testing::AnyOf("01:00:00", "00:59:59"));

    closeBoard();
    // The clock jumps while the list is closed, so the reopened list has to work out the time
    // anew. From 60 minutes 30 are gone, and a few seconds more for closing and opening, which
    // gives 00:29:5x.
    engine::clock().advance(kHour / 2);
    openList();
    EXPECT_THAT(timeOn(1), testing::StartsWith("00:29:5"));
    EXPECT_EQ(textOf("time"), timeOn(1)) << "on the icon";
    engine::clock().advance(kHour / 2);
    pass(0.3f);
    EXPECT_TRUE(canEnter(1));
    EXPECT_EQ(textOf("time"), "");
    EXPECT_EQ(static_cast<Sprite*>(shown("picture"))->getSpriteFrame(), spriteFrames().find("demo_p.png"));
}

TEST_F(Board, offersTheLastFinishedGameAgainWhenAnUpdateBringsMore) {
    ship({{"a"}});
    launch();
    finishGame();
    // The progress stays as it is and the list grows. The finished game can be entered again, and
    // the new one has to wait until that one is won once more.
    ship({{"a"}, {"b"}});
    launch();
    showIcon();
    openList();
    EXPECT_TRUE(canEnter(0));
    EXPECT_FALSE(canEnter(1));
    finishGame();   // which opens its successor
    EXPECT_EQ(progress().getPlayableSceneId(), 1);
}

TEST_F(Board, runsTheCountdownsScriptOnlyWhenItsTextChanges) {
    ship({{"a"}, {"b", 1}});
    launch();
    finishGame();
    showIcon();
    auto* time = static_cast<Label*>(shown("time"));
    int writes = 0;
    for (int frame = 0; frame < 150; ++frame) {
        // The text is wiped before each frame, so a label that is filled after the step was
        // written in that very frame. A script that ran every frame would give 150 writes instead
        // of 2.
        time->setString("");
        runner->step();
        writes += !time->getString().empty();
    }
    EXPECT_EQ(writes, 2);
}

TEST_F(Board, opensAtTheGameThatMattersWithoutAGap) {
    struct Case {
        const char* what;
        int games, finished;
        float offset;   // the view is 510 high, a row 250
        int firstWait = 0;
    };
    // The offsets come out with one row more than there are games. Eight games make 9 * 250 =
    // 2250, so the top of the list is at 510 - 2250 = -1740 and the bottom at 0. Row 1 has its
    // middle at 2250 - 375 = 1875, and 255 - 1875 = -1620 puts it in the middle of the view. Row 0
    // would need -1870 and stops at -1740. One game makes 500, which leaves 10.
    for (const Case& c : {Case{"one that can't reach the middle", 8, 0, -1740}, Case{"the second", 8, 1, -1620},
                          Case{"in the middle", 8, 4, -870}, Case{"all played", 8, 8, 0},
                          Case{"a short list", 1, 1, 10}, Case{"the first, while it has to wait", 8, 0, -1740, 1}}) {
        SCOPED_TRACE(c.what);
        reinstall();
        std::vector<Game> list;
        for (int i = 0; i < c.games; ++i) list.push_back({std::to_string(i), i == 0 ? c.firstWait : 0});
        ship(list);
        launch();
        showIcon();
        openList();
        // The playable id is the number of games finished so far, or -1 when none is left. With a
        // wait on the first game the loop is passed over, since that game can't be finished yet.
        while (!c.firstWait && progress().getPlayableSceneId() != (c.finished < c.games ? c.finished : -1))
            finishGame();
        // The games were finished with the list open, so it has to move when it is updated.
        // Opening it afresh must lead to the same place.
        minigame::MGMapBoardController::getInstance()->update();
        EXPECT_FLOAT_EQ(table()->getContentOffset().y, c.offset) << "it was open meanwhile";
        closeBoard();
        openList();
        EXPECT_FLOAT_EQ(table()->getContentOffset().y, c.offset);
    }
}

TEST_F(Board, offersTheFirstGameAloneAlsoRightAfterItWasClosed) {
    launch();
    ASSERT_TRUE(games().showMiniGameBoardWithFirstScene(map));
    notify("cards", "关闭面板");
    // Comes in the same frame as the closing, when the old panel may still be on its way out. The
    // new one must be allowed, and just one may be left afterwards.
    ASSERT_TRUE(games().showMiniGameBoardWithFirstScene(map));
    pass(0.6f);
    EXPECT_EQ(layersWith("cards").size(), 1u);
    EXPECT_TRUE(shown("cards")->boxInWorld().contains(shown("enterBtn")->anchorInWorld()));
    tap("enterBtn");
    pass(0.5f);
    EXPECT_THAT(heard, ElementsAre("closed", "enter 0"));
}

using MiniGameScene = MiniGames;

TEST_F(MiniGameScene, passesItsWishesOnUntilItIsLeft) {
    launch();
    ASSERT_TRUE(games().enterMiniGameScene());
    EXPECT_FALSE(games().enterMiniGameScene()) << "a second tap";
    pass(1);
    // The values are read leniently. The sound button gets a word that isn't its own and counts as
    // off, a third number is ignored, an amount that is missing drops the wish, and " 3x" means
    // level 3.
    for (const auto& [name, value] : std::vector<std::pair<std::string, std::string>>{{"点击音乐按钮", "开启音乐"},
                                                                                      {"点击音效按钮", "开启音乐"},
                                                                                      {"改变道具数量", "星星,-5,9"},
                                                                                      {"改变道具数量", "星星"},
                                                                                      {"进入关卡", " 3x"}})
        notify("quitBtn", name, value);
    win();
    // Three wishes to leave, but the game around must hear of one exit.
    for (const char* name : {"退出场景", "退出场景", "通关场景"}) notify("quitBtn", name);
    pass(0.2f);
    EXPECT_THAT(heard, ElementsAre("enter 0", "music on", "sound off", "星星-5", "level 3 of 0 demo", "left 0 at 4"));
    EXPECT_EQ(stage().scene(), map);

    // What is won on one visit is won on the next.
    ASSERT_TRUE(games().enterMiniGameScene());
    pass(0.2f);
    // Level 3 was won on the visit before, so it counts as won without being played, and the star
    // that the scene gives for it is held back. After a short while changes go through again, as
    // the -2 shows.
    notify("quitBtn", "进入关卡", "3");
    notify("quitBtn", "改变道具数量", "星星,1");
    EXPECT_EQ(heard.back(), "enter 0") << "nor is its reward given again";
    pass(0.2f);
    notify("quitBtn", "改变道具数量", "星星,-2");
    EXPECT_EQ(heard.back(), "星星-2");

    // A level that is asked for twice is played twice.
    for (int times = 0; times < 2; ++times) {
        heard.clear();
        // Level 4 has not been won on an earlier visit. Winning it on this one doesn't make the
        // second request pass it over, unlike level 3 above.
        notify("quitBtn", "进入关卡", "4");
        EXPECT_THAT(heard, ElementsAre("level 4 of 0 demo"));
        win();
    }
    notify("quitBtn", "退出场景");
    pass(0.2f);

    // A win from the last visit comes too late.
    progress().levels().setStartLevelId(0, 9);
    ASSERT_TRUE(games().enterMiniGameScene());
    win();
    EXPECT_EQ(progress().levels().getStartLevelId(0), 9);
}

TEST_F(MiniGameScene, mayHaveAnswersOfItsOwn) {
    struct Handler : minigame::MGNotifyHandler {
        explicit Handler(std::vector<std::string>& heard) {
            // An empty function must be passed over and not called.
            _addCustomedFunc({});
            for (const char* wish : {"cake", "tea"}) {
                // The functions are asked in the order they were added until one returns true. So
                // "tea" is heard by cake first, and the exit by both before the base class gets
                // it.
                _addCustomedFunc([&heard, wish](const Notification& data) {
                    heard.push_back(wish);
                    return data.notifyName == wish;
                });
            }
        }
        void onNotifyDevelopment(const Notification& data) override {
            if (!_onCustomedNotify(data)) MGNotifyHandler::onNotifyDevelopment(data);
        }
    };
    launch();
    handler = new Handler(heard);
    ASSERT_TRUE(games().enterMiniGameScene());
    pass(1);
    // The functions above write down whatever they are asked, including wishes from the scene's
    // own beginning, so those are dropped here.
    heard.clear();
    for (const char* wish : {"cake", "tea", "退出场景"}) notify("quitBtn", wish);
    EXPECT_THAT(heard, ElementsAre("cake", "cake", "tea", "cake", "tea", "left 0 at 1"));
}

TEST_F(MiniGameScene, thatCannotBeReadLeavesThePlayerOnTheMap) {
    changeAssets().cut("demoScene.zyream");
    launch();
    EXPECT_FALSE(games().enterMiniGameScene());
    pass(0.2f);
    EXPECT_EQ(stage().scene(), map);
    // The entry is told before the scene turns out to be unreadable, so an exit must follow it to
    // keep the two in pairs.
    EXPECT_THAT(heard, ElementsAre("enter 0", "left 0 at 1"));
}

TEST_F(MiniGameScene, thatCannotBeginLeavesThePlayerOnTheMap) {
    // Here the file can be read but its starting function is not found, so the failure comes later
    // than in the test above. The outcome must be the same.
    ASSERT_TRUE(changeAssets().garble("demoScene.zyream", "进入场景"));
    launch();
    EXPECT_FALSE(games().enterMiniGameScene());
    pass(0.2f);
    EXPECT_EQ(stage().scene(), map);
    EXPECT_THAT(heard, ElementsAre("enter 0", "left 0 at 1"));
}

}   // namespace
