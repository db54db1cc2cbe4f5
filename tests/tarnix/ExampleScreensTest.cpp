/*
 * Plays the game's sample screens through a runner without graphics and checks what they tell and
 * when they leave. Each test starts on an empty scene and moves time on by stepping the runner.
 * Callbacks put names into `noted`, so a check of that list covers both what was told and in which
 * order. The last test repeats opening and closing a thousand times and compares the runner's
 * counts.
 */
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"
#include "game/zyr_utils/Tarnix/StarFlight.h"
#include "game/zyr_utils/Tarnix/VorbelPopupLayer.h"
#include "game/zyr_utils/popups/PopupMgr.h"
#include "game/zyream/script/BTManger.h"

#include <gmock/gmock.h>
#include <string>
#include <vector>

namespace zyrutils {
namespace {

using testing::ElementsAre;

// The game's own sample screens on stage.
class ExampleScreens : public testing::Test {
protected:
    ExampleScreens() {
        BTManger::getInstance()->startGame();
        engine::stage().run(engine::Scene::create());
        runner.step();
    }

    // Answers a bare pointer: a test that still asks the popup something after it has left must
    // hold a RefPtr. The name "window" is the one to give to closePopup().
    VorbelPopupLayer* popUp(const std::string& file) {
        auto* popup = VorbelPopupLayer::create(
            "window", file, [this] { noted.push_back("closed"); },
            [this](const VorbelNotifyData& data) { noted.push_back(data.notifyName); });
        engine::stage().scene()->add(popup);
        popup->popup();
        return popup;
    }

    // Until nothing is on stage that wasn't there before.
    void passUntilEmpty() {
        // Gives up after 200 steps, so that a node that never leaves makes the next check fail
        // instead of hanging the test.
        for (int i = 0; i < 200 && !engine::stage().scene()->getChildren().empty(); ++i) runner.step();
        runner.step();
    }

    engine::Runner runner{{.graphics = false, .assets = ASSETS}};
    std::vector<std::string> noted;
};

// The mini-game's button asks for a level, and four seconds after the answer its script tells that it is finished.
TEST_F(ExampleScreens, aScriptThatAsksGoesOnUnlessItsAnswerIsKept) {
    // With `keeps` the script waits until the test calls goOn(); without it the script goes on by
    // itself after ask().
    struct Screen : engine::Ref {
        void ask(const VorbelNotifyData& data) {
            if (keeps) goOn = data.keepAnswer();
        }
        void finish() { isFinished = true; }
        bool keeps = false, isFinished = false;
        std::function<void()> goOn;
    };
    static constexpr Answer<Screen> kAnswers[] = {{"进入关卡", &Screen::ask}, {"通关场景", &Screen::finish}};
    for (const bool keeps : {false, true}) {
        const auto screen = engine::RefPtr<Screen>::adopt(new Screen);
        screen->keeps = keeps;
        ZUVorbelLayer* layer = ZUVorbelLayer::createVorbelLayer("demoScene");
        engine::stage().scene()->add(layer);
        layer->registerOnNotify(answering(screen.get(), kAnswers));
        layer->getVorbelZyrManager()->runBehaviacWithButtonClick("playBtn");
        runner.run(4.2f);
        // 4.2 s is just over the script's four. Unkept, the answer starts them at once and the
        // first run covers them; kept, they start with goOn() below and need the second run.
        EXPECT_EQ(screen->isFinished, !keeps);
        if (keeps) screen->goOn();
        runner.run(4.2f);
        EXPECT_TRUE(screen->isFinished);
        layer->leave();
    }
}

TEST_F(ExampleScreens, fadeWithTheirParents) {
    engine::stage().scene()->setCascadeOpacityEnabled(true);
    const VorbelPopupLayer* popup = popUp("popupLayer_noStarByTask");
    engine::stage().scene()->setOpacity(100);
    // No step was taken since setOpacity(), so the value must pass down at once. Exactly 100 means
    // that no node on the way stops or lessens it.
    EXPECT_EQ(popup->getVorbelLayer()->getRoot()->getDisplayedOpacity(), 100);
}

TEST_F(ExampleScreens, aStarTellsItsLandingOnceEvenWithoutItsFile) {
    for (const char* file : {"IG_MapStarFly.zyream", "missing.zyream"}) {
        int landings = 0;
        // The StarFlight is a temporary, gone after this statement, so the flight has to go on
        // without it. `landings` is caught by reference and must outlive the flight.
        StarFlight{file, {10, 10}, {300, 500}, [&] { ++landings; }}.start(engine::stage().scene());
        passUntilEmpty();
        EXPECT_EQ(landings, 1) << file;
        EXPECT_TRUE(engine::stage().scene()->getChildren().empty());
    }
}

TEST_F(ExampleScreens, aPopupOpensAndClosesByItsScripts) {
    const engine::RefPtr<VorbelPopupLayer> popup = popUp("popupLayer_noStarByTask");
    ASSERT_TRUE(popup->getVorbelLayer());
    // Told within popUp(), before any step.
    EXPECT_THAT(noted, ElementsAre("初始化程序变量"));
    runner.run(0.5f);
    PopupMgr::getInstance()->closePopup("window");
    EXPECT_TRUE(popup->getParent()) << "it leaves when its timeline is over";
    passUntilEmpty();
    EXPECT_FALSE(popup->getParent());
    EXPECT_THAT(noted, ElementsAre("初始化程序变量", "closed"));
}

TEST_F(ExampleScreens, aPopupThatCantBeReadLetsTheNextOneOpen) {
    popUp("missing");
    // Also within popUp(): the failed popup has told its end and given its name back before any
    // step.
    EXPECT_THAT(noted, ElementsAre("closed"));
    EXPECT_FALSE(PopupMgr::getInstance()->_existWindowName("window"));
    passUntilEmpty();
    EXPECT_THAT(engine::stage().scene()->getChildren(), testing::SizeIs(0));
}

TEST_F(ExampleScreens, leaveNothingBehindAfterAThousandTimes) {
    const auto openAll = [&] {
        auto* page = ZUVorbelLayer::createVorbelLayer("launchWelcome");
        engine::stage().scene()->add(page);
        page->runBehaviacWhitFunName("进入页面");
        popUp("popupLayer_noStarByTask");
        auto* effect = readScreen<TarnixLayer>("锁盒子", {screenClass<TarnixLayer>("TarnixLoader")});
        engine::stage().scene()->add(effect);
        effect->playAnim("默认状态", [](float) {});
        runner.step();
        // One in the middle of closing, one by its end, one at once.
        page->getVorbelZyrManager()->runBehaviacWithButtonClick("startBtn");
        runner.step();
        page->leave();
        effect->playAnimAndRemoveSelf("解锁动画");
        PopupMgr::getInstance()->closePopup("window");
        while (!engine::stage().scene()->getChildren().empty()) runner.step(0.1f);
        runner.step();
        runner.step();
    };
    openAll();   // loads sheets, trees and fonts, which stay
    // Counted after one full round, so what stays loaded is in both counts. One node left behind
    // in each round would make `after` 1000 higher.
    const engine::Runner::Counts before = runner.counts();
    for (int i = 0; i < 1000; ++i) openAll();
    const engine::Runner::Counts after = runner.counts();
    EXPECT_EQ(after.nodes, before.nodes);
    EXPECT_EQ(after.timers, before.timers);
    EXPECT_EQ(after.actions, before.actions);
    EXPECT_EQ(after.listeners, before.listeners);
    EXPECT_EQ(after.textures, before.textures);
}

}   // namespace
}   // namespace zyrutils
