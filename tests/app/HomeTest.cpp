/*
 * Plays the whole game by scripts of taps, holds and drags, and compares what is in sight and what
 * is saved with what a player should find. A test usually prepares the saves first, through the
 * shortcuts or beginFirstDay(), then launches, which leads to the map, and plays on from there.
 * The saves outlive a run: start() sets up the next run over the same folder, and killAndRestart()
 * does so as if the program had been killed. A damaged or changed file is written into that folder
 * before the launch that is to meet it.
 */
#include "tests/app/HomeTest.h"

#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/files/Settings.h"
#include "engine/images/Image.h"
#include "engine/sprites/Sprite.h"
#include "engine/textures/SpriteFrames.h"
#include "game/app/debug/DebugFeatureUIController.h"
#include "game/app/delegates/BaseWorldDelegateImpl.h"
#include "game/app/delegates/MiniGameDelegateImpl.h"
#include "game/app/map/MapUIController.h"
#include "game/audio/ZyrWise.h"
#include "game/base_world/WorldNames.h"
#include "game/base_world/map/BlockLayer.h"
#include "game/base_world/objects/ObjectSys.h"
#include "game/building/BuildingNames.h"
#include "game/proto/MapObjects.pb.h"
#include "host/robot/Sight.h"
#include "kits/sound/SoundEngine.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <numeric>

namespace {

// The key must be in sight, for the result of the search is used at once. The list is kept in a
// variable so that the found entry still exists when its middle is taken.
engine::Vec2 placeOf(const char* key) {
    const auto things = robot::look();
    return std::ranges::find_if(things, [key](const auto& thing) { return thing.hasKey(key); })->middle();
}

// Given in the map's own coordinates, so the value changes when the map is dragged under a window
// that stays where it is. It needs the map's layer, so call it after the launch.
engine::Vec2 middleOfView() {
    return bworld::BlockLayer::getInstance()->getContainer()->toLocal(engine::stage().getVisibleRect().center());
}

TEST_F(HomeTest, keepsTheHouseInSightHoweverFarTheMapIsThrown) {
    shortcuts::skipFirstChapter();
    launch();
    // Reaches from 3399 to 4401 across and from 2399 to 2951 upwards, with its centre at (3900,
    // 2675).
    const engine::Rect house(3399, 2399, 1002, 552);
    for (const char* zoom : {"pinch 0.3", "pinch 5"}) {
        play(zoom);
        // Two opposite ways, 460 by 700 each, so that the map is driven to both ends of a
        // diagonal. Six throws make sure that it has come to its stop and is not merely under way.
        for (const char* way : {"drag 100 300 560 1000", "drag 500 1000 40 300"}) {
            for (int throws = 0; throws < 6; ++throws) play(way);
            EXPECT_TRUE(house.contains(middleOfView())) << zoom << ", " << way;
            // A corner of the house is about 572 from its centre (501 across, 276 up), so more
            // than 550 while still inside means that the view has come close to a corner. Without
            // this check a map that never moved would pass.
            EXPECT_GT(middleOfView().distance(house.center()), 550) << zoom << ", " << way;
        }
    }
}

TEST_F(HomeTest, keepsOnlyTheLookThatThePlayerConfirms) {
    shortcuts::skipFirstChapter();
    launch();
    // A tapped look is put on the sofa at once, and lookOf() reports it although nothing is
    // confirmed. The refusal below has to bring back look 2.
    play("hold sofa\ngone playBtn\ntap look3");
    EXPECT_EQ(lookOf("sofa"), 3);
    play("tap noBtn\nsee playBtn");
    EXPECT_EQ(lookOf("sofa"), 2);

    play("hold sofa\ntap look3");
    // Closes the window without any of its buttons. That has to count as a refusal, too.
    zyrutils::PopupMgr::getInstance()->closePopup(building::looks::kWindow);
    play("see playBtn");
    EXPECT_EQ(lookOf("sofa"), 2);

    // The old look is a choice like the others.
    for (const char* way : {"hold sofa\ntap look3\ntap look1", "hold sofa\ntap look3"}) {
        // The plant is left with a look that is tried on but not confirmed when the program is
        // killed, so after the restart it must have its old one while the sofa keeps the new.
        play(std::string(way) + "\ntap okBtn\nsee playBtn\nhold plant\ntap look3");
        killAndRestart();
        launch();
        // The last character of the way is the look chosen last: "look1" gives '1' - '0' = 1,
        // "look3" gives 3.
        EXPECT_EQ(lookOf("sofa"), std::string_view(way).back() - '0');
        EXPECT_EQ(lookOf("plant"), 2);
    }
}

TEST_F(HomeTest, fadesThroughTheDarkFromPageToPage) {
    // The mean of all bytes in the picture. The sum starts as a float, so the bytes are not added
    // up in their own small type.
    const auto light = [&] {
        const auto& pixels = runner->picture()->getPixels();
        return std::accumulate(pixels.begin(), pixels.end(), 0.f) / float(pixels.size());
    };
    shortcuts::skipFirstChapter();
    shortcuts::skipEntryStories();
    // Not launch(), which would tap the start button away before its fade could be watched.
    launchAsNewPlayer();
    // The ways build on one another: from the welcome page to the map, on to the mini game's page,
    // and back again.
    for (const char* way : {"see startBtn\nwait 1\ntap startBtn", "tap openBtn\nwait 1\ntap enterBtn", "tap quitBtn"}) {
        SCOPED_TRACE(way);
        play(way);
        float last = light(), darkest = last, greatestStep = 0;
        // Follows the fade frame by frame and keeps the darkest picture and the greatest change
        // between two neighbours.
        for (int frame = 0; frame < 90; ++frame) {
            runner->step();
            const float now = light();
            greatestStep = std::max(greatestStep, std::abs(now - last));
            darkest = std::min(darkest, now);
            last = now;
        }
        // The first limit asks for a dark moment on the way, the second forbids a cut: going from
        // 150 to 90 within one frame is a step of 60 and fails.
        EXPECT_LT(darkest, 100);
        EXPECT_LT(greatestStep, 30);
    }
}

TEST_F(HomeTest, opensTheFirstChaptersBoardWhenTheListOfMiniGamesHasClosed) {
    beginFirstDay(0);
    launch();
    // Leaving the mini game uncovers the list, which is still open. The board has to wait behind
    // it, and the second of waiting gives it time to appear wrongly.
    play("tap closeBtn\ngone closeBtn\ntap openBtn\ntap enterBtn\ntap quitBtn\nsee enterBtn\nwait 1");
    EXPECT_FALSE(building::BuildingSys::getInstance()->isTaskBoardOpen());
    // Closing the list now brings the board. The second visit opens and closes the list without
    // entering a game, and then no board may follow.
    play("tap closeBtn\nsee $task_sofa\ntap closeBtn\ngone closeBtn\ntap openBtn\ntap closeBtn\nwait 1");
    EXPECT_FALSE(building::BuildingSys::getInstance()->isTaskBoardOpen());
}

TEST_F(HomeTest, playsOneMusicAtATimeOnTheWayThroughAMiniGame) {
    // Joins the names of the events that are playing. Two at once give a longer text that equals
    // neither name, and silence gives an empty one, so a single comparison covers both mistakes.
    const auto music = [] {
        std::string playing;
        for (const char* event : {"PV_sound_game_musicOut", "Play_story_tender"})
            if (ZyrWise::getInstance()->getEventCache().isPlaying(AK::SoundEngine::GetIDFromString(event)))
                playing += event;
        return playing;
    };
    shortcuts::skipFirstChapter();
    launch();
    play("tap openBtn\ntap enterBtn\nwait 2");
    EXPECT_EQ(music(), "Play_story_tender");
    play("tap quitBtn\nwait 2");
    EXPECT_EQ(music(), "PV_sound_game_musicOut");
    // The list was left open underneath, so the way back in starts with enterBtn and not with
    // openBtn.
    play("tap enterBtn\nwait 1\ntap playBtn\nsee miniQuitBtn\nwait 2");
    EXPECT_EQ(music(), "");   // the level's own is a plain file
}

TEST_F(HomeTest, showsTheSwitchesAsAMiniGameHasLeftThem) {
    // Searches the visible sprites for one whose frame is the one the cache holds under this name,
    // so the picture itself is tested and not the state of a switch.
    const auto isInSight = [](const char* picture) {
        return std::ranges::any_of(robot::nodesInSight(), [picture](engine::Node* node) {
            const auto* sprite = dynamic_cast<engine::Sprite*>(node);
            return sprite && sprite->getSpriteFrame() == engine::spriteFrames().find(picture);
        });
    };
    shortcuts::skipFirstChapter();
    launch();
    play("tap openBtn\ntap enterBtn\nwait 2");
    // Changed through the mini game's delegate, not by a tap on the map's switch. The map has to
    // show it on the return, and the switch for sounds must stay as it was.
    MiniGameDelegateImpl::getInstance()->setMusicEnabled(false);
    play("tap quitBtn\ntap closeBtn\ngone closeBtn");
    EXPECT_TRUE(isInSight("icon_music_off.png"));
    EXPECT_TRUE(isInSight("icon_sound.png"));
}

TEST_F(HomeTest, givesTheButtonsBackWhenLooksCannotBeOffered) {
    for (const char* file : {building::looks::kFile, building::arrows::kFile, "building_data_config.pb"}) {
        SCOPED_TRACE(file);
        // Written before start(), so that the new run meets the damaged file from its beginning.
        folder.write(saves + "/" + file, "\x0a\xff damaged");
        start();
        shortcuts::skipFirstChapter();
        launch();
        // The hold can offer no looks here. If it kept the map's buttons locked, the tap on
        // taskBtn would open nothing.
        play("hold sofa\ntap taskBtn\nsee closeBtn");
    }
}

TEST_F(HomeTest, logsABrokenFileOnceHoweverManyThingsShareIt) {
    objectproto::MapObjects map;
    ASSERT_TRUE(map.ParseFromString(engine::files().text("object_config.pb")));
    // Points the "base" tree of all things at one name, so that many of them ask for the same
    // unreadable garbled.xml.
    for (auto& [name, thing] : *map.mutable_objects()) (*thing.mutable_behaviortrees())["base"] = "garbled";
    folder.write(saves + "/object_config.pb", map.SerializeAsString());

    for (const std::string file : {"garbled.xml", "furniture_show.fsm", "restored.fsm"}) {
        SCOPED_TRACE(file);
        folder.write(saves + "/" + file, "\x0a\xff damaged");
        start();
        shortcuts::skipFirstChapter();
        // Atomic, since a line may be logged by a thread other than the test's.
        std::atomic<int> lines = 0;
        // Without the ending, so a line counts whether it names the file or just what the file
        // describes: "garbled" finds both.
        const std::string name = engine::paths::withoutEnding(file);
        const engine::LogSink usual =
            engine::setLogSink([&](const std::string& line) { lines += line.find(name) != std::string::npos; });
        launch();
        // The sink refers to variables of this round, so it must be gone before the round ends.
        // This line is reached even if the launch fails, because an ASSERT leaves launch() and not
        // the test.
        engine::setLogSink(usual);
        EXPECT_EQ(lines, 1);
    }
}

TEST_F(HomeTest, opensTheMapWhereItWasLeft) {
    shortcuts::skipFirstChapter();
    launch();
    EXPECT_NEAR(middleOfView().distance({3900, 2625}), 0, 1);
    play("drag 200 600 450 800\npinch 1.8\nwait 1");
    // The map starts at a zoom of 0.75, and pinching by 1.8 should give 1.35.
    EXPECT_NEAR(bworld::BlockLayer::getInstance()->getZoom(), 0.75f * 1.8f, 0.05f);
    const engine::Vec2 left = middleOfView();
    // Proves that the map has really moved. Otherwise a run that always opens at the starting
    // place would pass the last check.
    EXPECT_GT(left.distance({3900, 2625}), 200);
    start();
    launch();
    EXPECT_NEAR(middleOfView().distance(left), 0, 1);
}

TEST_F(HomeTest, sendsWhoHasNoStarIntoALevel) {
    beginFirstDay(0);
    launch();
    // Without a star the task's button leads to a level instead of the story, and the task stays
    // open.
    play("see A new sofa\nwait 0.5\ntap doTask\nsee earn stars\ngone A new sofa");
    EXPECT_FALSE(isDone("t_sofa"));
}

TEST_F(HomeTest, chargesNothingForAStoryThatCannotBeTold) {
    folder.write(saves + "/s_sofa.pb", "\x0a\xff damaged");
    beginFirstDay(1);
    launch();
    // The board has to come back by itself after the failed story, and once more when it is closed
    // and opened by hand.
    play("see A new sofa\nwait 0.5\ntap doTask\nwait 3\nsee A new sofa\ntap closeBtn\ntap taskBtn\nsee A new sofa");
    EXPECT_EQ(player().getStarNum(), 1);
    EXPECT_FALSE(isDone("t_sofa"));
}

TEST_F(HomeTest, offersTheLooksOfAThingOnlyWhenATaskHasRestoredIt) {
    beginFirstDay(1);
    launch();
    // Goes from the untouched sofa through its task to the restored one. The waits before "gone
    // look3" give a window time to open, so its absence means something. The plant, whose task is
    // still open, must offer nothing even then.
    play("tap closeBtn\ngone closeBtn\nhold sofa\nwait 1\ngone look3\ntap taskBtn\nwait 1\ntap doTask\n"
         "see $s_sofa_2\nwait 1\ntap next\nsee $task_plant\ntap closeBtn\ngone closeBtn\n"
         "hold plant\nwait 1\ngone look3\nhold sofa\nsee look3");
}

TEST_F(HomeTest, offersTheLooksOfAThingWhenAStoryAsksForThem) {
    shortcuts::skipFirstChapter();
    launch();
    BaseWorldDelegateImpl::getInstance()->playStory("s_plant", {}, {});
    // Sent to the sofa directly, since a finger does not reach the map while a story plays.
    bworld::ObjectSys::getInstance()->sendEventToObject("sofa", bworld::names::kLongPress, {}, {});
    play("tap look3\ntap okBtn\ngone okBtn");
    EXPECT_EQ(lookOf("sofa"), 3);
}

// What a frame has changed is saved together, so a kill finds one of these moments.
TEST_F(HomeTest, booksStarTaskAndFurnitureInOneFrame) {
    beginFirstDay(1);
    launch();
    play("see A new sofa\nwait 0.5\ntap doTask\nsee $s_sofa_2\nwait 1\ntap next");
    // Runs up to the first frame in which the task is done. In each frame before it the star must
    // still be there and the sofa without a state, so none of the three can run ahead.
    for (int frame = 0; frame < 1200 && !isDone("t_sofa"); ++frame) {
        ASSERT_EQ(player().getStarNum(), 1);
        ASSERT_TRUE(bworld::UserData::getInstance()->getObjectState("sofa").empty());
        runner->step();
    }
    // Killed right in the frame that booked the task, so what is found afterwards was saved by
    // then.
    killAndRestart();
    launch();
    EXPECT_TRUE(isDone("t_sofa"));
    EXPECT_EQ(player().getStarNum(), 0);
    EXPECT_EQ(lookOf("sofa"), 2);
}

TEST_F(HomeTest, keepsFingersOffTheMapWhileAStoryPlays) {
    beginFirstDay(1);
    launch();
    // There stands the sofa.
    play("see A new sofa\nwait 0.5\ntap doTask\ngone A new sofa\nhold 280 560\nsee $s_sofa_2\nwait 1\ntap next\n"
         "see Something green\ngone look3");
    EXPECT_TRUE(isDone("t_sofa"));
    EXPECT_EQ(player().getStarNum(), 0);
    EXPECT_EQ(lookOf("sofa"), 2);
    // The task is counted once, although the map was touched while its story was starting.
    EXPECT_EQ(engine::settings().getInt("STORAGE_KEY_FOR_TASK_CNT"), 1);
}

TEST_F(HomeTest, goesOnWithoutTheWindowsThatCannotOpen) {
    for (const char* file : {"launchWelcome.zyream", "lyTaskPlayerName.zyream"})
        folder.write(saves + "/" + file, "bad");
    shortcuts::skipEntryStories();
    // Not launch(), which would wait for the start button of a welcome page that cannot open here.
    // That the map is reached shows in Mary's figure standing there.
    ASSERT_TRUE(runner->launch(std::make_unique<GameApplication>()));
    ASSERT_TRUE(runUntil([] { return building::BuildingSys::getInstance()->getCharacterNode("mary"); }));
    int ends = 0;
    MapUIController::getInstance()->popupPlayerNameBoard([&] { ++ends; });
    runner->run(0.1f);
    // The caller goes on from this callback, so it has to come exactly once even though no window
    // was shown.
    EXPECT_EQ(ends, 1);
}

// Between a long press and its looks lies the time in which the arrows turn.
TEST_F(HomeTest, opensOneWindowHoweverQuicklyTheNextThingIsTouched) {
    struct Touch {
        const char* key;
        // How long the finger stays down: 0.55 is a long press, 0.03 a tap.
        float seconds;
    };
    for (const auto& [first, second] : {
             std::pair(Touch{"sofa", 0.55f}, Touch{"plant", 0.55f}),
             {Touch{"sofa", 0.55f}, Touch{"openBtn", 0.03f}},
         }) {
        SCOPED_TRACE(std::string(first.key) + ", " + second.key);
        start();
        shortcuts::skipFirstChapter();
        launch();
        play("wait 1");
        // Taken before the first touch, because a window that opens changes what is in sight.
        const engine::Vec2 places[] = {placeOf(first.key), placeOf(second.key)};
        runner->touchDown(1, places[0]);
        runner->run(first.seconds);
        runner->touchUp(1, places[0]);
        runner->touchDown(1, places[1]);
        runner->run(second.seconds);
        runner->touchUp(1, places[1]);
        runner->run(1.5f);
        // The window of looks has a noBtn and the others a closeBtn, so counting these buttons
        // counts the open windows. Zero would be as wrong as two.
        const auto closesWindow = [](const auto& thing) { return thing.hasKey("noBtn") || thing.hasKey("closeBtn"); };
        EXPECT_EQ(std::ranges::count_if(robot::look(), closesWindow), 1);
    }
}

TEST_F(HomeTest, takesNoNameOfBlanks) {
    shortcuts::skipFirstChapter();
    launch();
    int ends = 0;
    MapUIController::getInstance()->popupPlayerNameBoard([&] { ++ends; });
    play("tap nameBox");
    // Empties the box of the name it offers, so that nothing but the blanks remains.
    for (int letters = 0; letters < 20; ++letters) runner->press(engine::Key::backspace);
    // The wide blank U+3000 has to count as a blank, too. The board stays open and its callback is
    // not called.
    play("type \"  \u3000\"\ntap okBtn\nwait 1\nsee nameBox");
    EXPECT_EQ(ends, 0);
    // The blank behind the name is dropped before it is saved.
    play("tap nameBox\ntype \"Ann \"\ntap okBtn\ngone nameBox");
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(player().getPlayerName(), "Ann");
    MapUIController::getInstance()->popupPlayerNameBoard({});
    play("see Ann\ntap diceBtn\ngone Ann");
}

TEST_F(HomeTest, asksForNoCupcakesWhenThePartyIsOver) {
    shortcuts::skipFirstChapter();
    launch();
    play("tap taskBtn\nsee $tasks_rest\ntap closeBtn\ngone closeBtn");
    // Set while the game runs, so the board must look at the chapter anew when it opens.
    bworld::UserData::getInstance()->setChapterFinish("r2", true);
    play("tap taskBtn\nsee $tasks_end");
}

TEST_F(HomeTest, opensNoWindowBehindALevelForASecondFinger) {
    shortcuts::skipFirstChapter();
    launch();
    play("wait 1");
    // Both places are looked up first, as a level that opens would hide the second button.
    const engine::Vec2 start = placeOf("playBtn"), like = placeOf("likeBtn");
    // Both buttons are down before either is let go. The first release opens the level, and the
    // second one comes when the map should no longer answer.
    runner->touchDown(1, start);
    runner->touchDown(2, like);
    runner->touchUp(1, start);
    runner->touchUp(2, like);
    // No second window may be waiting behind the level, yet the button has to work when it is
    // tapped later.
    play("see timeLabel\ntap quitBtn\nsee playBtn\ngone goodBtn\ntap likeBtn\nsee goodBtn");
}

TEST_F(HomeTest, letsMakersSetStarsLevelAndTask) {
    shortcuts::skipFirstChapter();
    // With four stars to begin with, 42 at the end shows that the number is set and not added,
    // which would give 46.
    player().changeStarNum(4);
    launch();
    DebugFeatureUIController::getInstance()->showDebugFeatureBtn();
    play("tap debugBtn\nsee Memory: \ntap starsBox\ntype 42\ntap starsBtn\ngone starsBtn\nsee 42");
    EXPECT_EQ(player().getStarNum(), 42);
    play("tap debugBtn\ntap levelBox\ntype 12\ntap levelBtn\ngone starsBtn\ntap playBtn\nsee levelNumber\nsee 12\n"
         "tap quitBtn\nsee playBtn");
    // The first taskBtn belongs to the makers' window, the second to the map, so the window must
    // be gone in between. Jumping to t_plant also completes the sofa's task and restores the sofa.
    play("tap debugBtn\ntap taskBox\ntype t_plant\ntap taskBtn\ngone starsBtn\ntap taskBtn\nsee Something green");
    EXPECT_TRUE(isDone("t_sofa"));
    EXPECT_EQ(lookOf("sofa"), 2);
}

}   // namespace
