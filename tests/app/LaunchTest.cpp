/*
 * Follows the program from its launch to the welcome page, in windows of several shapes, with
 * little and much memory, and with interruptions on the way. The remaining tests start at the
 * welcome page and check what must survive other events there, such as the map's buttons after a
 * story and the sound switches after an ad. A change of the window's size or the device's memory
 * is followed by start(), which sets up a run with it.
 */
#include "engine/app/Stage.h"
#include "engine/audio/Audio.h"
#include "engine/events/Events.h"
#include "engine/images/Image.h"
#include "engine/nodes/Scene.h"
#include "engine/textures/Textures.h"
#include "game/app/GameApplication.h"
#include "game/app/debug/Shortcuts.h"
#include "game/app/delegates/CorvaneDelegateImpl.h"
#include "game/app/map/MapUIController.h"
#include "game/app/sound/AudioPlayer.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GameTimeDataMonitor.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"
#include "game/texture_merge/MergeHelper.h"
#include "tests/app/AppTest.h"

#include <memory>
#include <utility>

namespace {

class LaunchTest : public AppTest {
protected:
    LaunchTest() { graphics = true; }

    void launch() { ASSERT_TRUE(runner->launch(std::make_unique<GameApplication>())); }
    // The top node tells that the map's interface has been built. The half second after it lets
    // the page settle before a test acts on it.
    void launchToWelcomePage() {
        launch();
        ASSERT_TRUE(runUntil([] { return MapUIController::getInstance()->getTopNode() != nullptr; }));
        runner->run(0.5f);
    }
    // Reads the variable that the map's own scripts go by. It is a text, and 是 means yes.
    bool isMapClickable() {
        VorbelErrorInfo error;
        const auto* scripts = MapUIController::getInstance()->createMapUI(nullptr)->getVorbelZyrManager();
        return scripts->getCoderString("P-可否点击", error) == "是";
    }
};

TEST_F(LaunchTest, showsTheWholeDesignInEachWindow) {
    struct Case {
        const char* what;
        int width, height;
        engine::Size visible;
    };
    // The design of 680 by 1200 has to fit in whole, so the tighter side sets the scale and the
    // other one gains room: 270 by 480 keeps the width and shows 680 * 480 / 270 = 1208.889 in
    // height, while 300 by 400 keeps the height and shows 1200 * 300 / 400 = 900 in width.
    for (const Case& c : {Case{"as drawn", 340, 600, {680, 1200}}, Case{"tall", 270, 480, {680, 1208.889f}},
                          Case{"wide", 480, 270, {2133.333f, 1200}}, Case{"broad", 300, 400, {900, 1200}}}) {
        SCOPED_TRACE(c.what);
        width = c.width, height = c.height;
        start();
        launch();
        runner->step();
        EXPECT_NEAR(engine::stage().getVisibleSize().width, c.visible.width, 0.01f);
        EXPECT_NEAR(engine::stage().getVisibleSize().height, c.visible.height, 0.01f);
    }
}

TEST_F(LaunchTest, goesFromTheLoadingPageIntoTheDarkBeforeATale) {
    width = 68, height = 120;
    start();
    launch();
    runner->step();
    const auto corner = [&] { return runner->picture()->getPixels()[0]; };
    const uint8_t dark = 0x2E;
    uint8_t shade = corner();
    ASSERT_TRUE(runUntil([&] {
        // Keeps the new shade and compares it with the one before. The difference is an int, so a
        // frame that grows brighter gives a negative number and passes; a fall of 60 or more is a
        // jump.
        const uint8_t before = std::exchange(shade, corner());
        EXPECT_LT(before - shade, 60) << "a jump";
        return shade == dark;
    }));
    // The dark has to last for a while, without a flash of another page in between.
    for (int frame = 0; frame < 12; ++frame) {
        EXPECT_EQ(corner(), dark) << "frame " << frame;
        runner->step();
    }
}

TEST_F(LaunchTest, survivesLeavingAtAnyMoment) {
    launch();
    for (int frame = 0; frame < 60; ++frame) {   // from before the SDK starts until the welcome page
        runner->enterBackground();
        runner->enterForeground();
        runner->step();
    }
    // Shows that the game was set up completely in spite of the interruptions.
    EXPECT_NE(merge6::Merge6GameSystem::getInstance()->getMerge6GameDelegate(), nullptr);
    start();   // ends in the middle
    launch();
    runner->run(0.15f);
}

TEST_F(LaunchTest, loadsMatch3BeforehandOnlyWhereThereIsMemory) {
    for (const int memory : {8192, 2048}) {
        SCOPED_TRACE(memory);
        device.memory = memory;
        start();
        shortcuts::skipEntryStories();
        launchToWelcomePage();
        bool isIdle = false;
        // Waiting for idleness makes the second case meaningful: with little memory the texture
        // must be missing because it was left out, not because it is still on its way.
        tp::MergeHelper::getInstance()->whenIdle([&] { isIdle = true; });
        ASSERT_TRUE(runUntil([&] { return isIdle; }));
        runner->run(0.5f);
        EXPECT_EQ(engine::textures().find("m3_bg_0.png") != nullptr, memory == 8192);
    }
}

TEST_F(LaunchTest, countsTheEndOfTheProgramAsLeaving) {
    launchToWelcomePage();
    runner->run(3);   // too short for the count that comes by itself
    int leavings = 0;
    engine::events().listen(engine::kAppEnterBackground, [&] { ++leavings; });
    start();
    // start() ends the running program first, and that has to reach listeners like a change to the
    // background.
    EXPECT_EQ(leavings, 1);
    launchToWelcomePage();
    // The seconds of the first run were saved on leaving and are found by the second.
    EXPECT_GE(GameTimeDataMonitor::getInstance()->getTodayPlayTimeSecUTC(), 3);
}

TEST_F(LaunchTest, showsTheMapsButtonsOnceAllHaveGivenItFree) {
    launchToWelcomePage();
    MapUIController* map = MapUIController::getInstance();
    EXPECT_TRUE(isMapClickable());
    // The story and the window each hold the map back. Closing the window gives back its own hold
    // and not the story's, so the buttons stay locked until showMapUI().
    map->hideMapUI();   // a story
    map->onStartPopup("a window");
    map->onEndPopup("a window");
    EXPECT_FALSE(isMapClickable());
    map->showMapUI();
    EXPECT_TRUE(isMapClickable());
}

TEST_F(LaunchTest, givesThePlayersSoundSwitchesBackAfterAnAd) {
    launchToWelcomePage();
    CorvaneDelegateImpl* ads = CorvaneDelegateImpl::getInstance();
    AudioPlayer* sounds = AudioPlayer::getInstance();
    for (const auto& [music, effects] : {std::pair(true, true), {true, false}, {false, true}, {false, false}}) {
        SCOPED_TRACE(testing::Message() << "music " << music << ", effects " << effects);
        sounds->setMusicEnabled(music);
        sounds->setSoundEnabled(effects);
        ads->corvaneInterstitialAdOpen();
        // The second opening finds the switches already off and must not take that for the
        // player's choice, or closing would leave the game silent.
        ads->corvaneInterstitialAdOpen();   // one over the other
        EXPECT_FALSE(sounds->getMusicEnabledState() || sounds->getSoundEnabledState());
        EXPECT_TRUE(engine::audio().isMuted(engine::Bus::music));   // a level's, too
        ads->corvaneInterstitialAdClose();
        ads->corvaneInterstitialAdClose();
        EXPECT_EQ(engine::audio().isMuted(engine::Bus::music), !music);
        EXPECT_EQ(sounds->getMusicEnabledState(), music);
        EXPECT_EQ(sounds->getSoundEnabledState(), effects);
    }

    // The effects are still off from the last round. The kill comes while the ad has both switches
    // off, so finding the music on again shows that the ad's silence was not saved as the player's
    // wish.
    sounds->setMusicEnabled(true);
    ads->corvaneInterstitialAdOpen();
    runner->step();
    killAndRestart();
    launchToWelcomePage();
    EXPECT_TRUE(AudioPlayer::getInstance()->getMusicEnabledState());
    EXPECT_FALSE(AudioPlayer::getInstance()->getSoundEnabledState());
}

}   // namespace
