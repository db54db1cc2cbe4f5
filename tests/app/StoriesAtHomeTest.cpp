/*
 * Plays the stories of the home with short scripts of taps and waits, then asks what the player
 * sees and what the game has kept. Stories, tasks and object events are changed by writing files
 * into the saves folder before the launch, so that they are read in place of the game's own.
 * Several tests kill the game in the middle of a story, since task, star and furniture may only be
 * kept together.
 */
#include "engine/files/Files.h"
#include "game/app/delegates/BaseStoryDelegateImpl.h"
#include "game/base_story/Classes/Module/BaseStorySystem.h"
#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/WorldNames.h"
#include "game/base_world/characters/Character.h"
#include "game/proto/ObjectEvent.pb.h"
#include "game/proto/TaskChain.pb.h"
#include "tests/app/HomeTest.h"
#include "tests/base_story/Audience.h"
#include "tests/base_story/StoryDraft.h"

namespace {

using base_story::BaseStorySystem;

class StoriesAtHome : public HomeTest {
protected:
    // Tapping on whenever a dialogue is there.
    void watchToTheEnd() {
        // At most 120 beats of half a second, so a story that hangs fails the assertion below
        // after a minute instead of blocking the run.
        for (int beat = 0; beat < 120 && BaseStorySystem::getInstance()->isPlaying(); ++beat) {
            runner->run(0.5f);
            audience::tap("next");
        }
        // A failed assertion leaves only this helper; the calling test goes on.
        ASSERT_FALSE(BaseStorySystem::getInstance()->isPlaying());
    }
};

TEST_F(StoriesAtHome, giveMapAndButtonsBackWhateverIsMissing) {
    for (const char* file : {"s_open.pb", "character_mary.json", "对话总.zyream"}) {
        SCOPED_TRACE(file);
        // A folder for each round, so that neither progress nor the damaged file of the last one
        // is carried over.
        saves = std::string("without ") + file;
        folder.write(saves + "/" + file, "\x0a\xff damaged");
        start();
        restore("sofa");
        launch();
        watchToTheEnd();
        play("wait 1\ndismiss closeBtn\ngone closeBtn\nsee playBtn\nhold sofa\nsee look3");
    }
}

TEST_F(StoriesAtHome, giveBackTheButtonsThatTheyHadHiddenWhenTheyFail) {
    base_story::StoryDraft story;
    story.event("隐藏地图UI");
    story.object("stumble", "nothing", "显示", {"隐藏地图UI"});
    // Showing the buttons hangs on the stumbling step, so if that fails, the story itself never
    // gives them back.
    story.event("显示地图UI", {"stumble"});
    story.event("late").set_delay(0.5f);
    // Hides the buttons once more half a second later, so giving them back a single time at the
    // first failure isn't enough.
    story.plot("late").mutable_custom_data()->mutable_event_data()->set_event("隐藏地图UI");
    folder.write(saves + "/s_open.pb", story.message.SerializeAsString());
    launch();
    watchToTheEnd();
    play("wait 1\nsee playBtn");
    EXPECT_FALSE(isDone(firstchapter::kOpeningTask));
}

TEST_F(StoriesAtHome, theFirstEveningIsToldAgainAfterAKill) {
    launch();
    play("see What a lovely house\nwait 0.5\ntap next\nsee poor old sofa");
    killAndRestart();
    launch();
    play("see What a lovely house\nwait 0.5\ntap skip\nsee $task_sofa");
    EXPECT_TRUE(isDone(firstchapter::kOpeningTask));
}

TEST_F(StoriesAtHome, aKillLeavesTaskStarAndSofaTogether) {
    beginFirstDay(1);
    launch();
    play("see A new sofa\nwait 0.5\ntap doTask\ngone A new sofa\nwait 3");
    // The new sofa already stands there before the kill, so look 0 further down means that it was
    // taken back.
    ASSERT_EQ(lookOf("sofa"), 2);
    killAndRestart();
    launch();
    EXPECT_FALSE(isDone("t_sofa"));
    EXPECT_EQ(player().getStarNum(), 1);
    EXPECT_EQ(lookOf("sofa"), 0);

    play("see A new sofa\nwait 0.5\ntap doTask\ngone A new sofa");
    // The one difference from the first try: the story ends before the kill, and now all three
    // changes stay.
    watchToTheEnd();
    killAndRestart();
    launch();
    EXPECT_TRUE(isDone("t_sofa"));
    EXPECT_EQ(player().getStarNum(), 0);
    EXPECT_EQ(lookOf("sofa"), 2);
}

TEST_F(StoriesAtHome, offerTheMiniGameAndOnlyThenTheTaskThatWaitsForIt) {
    beginFirstDay(1);
    bworld::UserData::getInstance()->setSubTaskFinish("t_sofa_1", true);
    bworld::UserData::getInstance()->setTaskFinish("t_sofa", true);
    launch();
    play("see $task_plant\nwait 0.5\ntap doTask\nsee $s_plant_1\nwait 3\nsee enterBtn\nwait 1");
    EXPECT_TRUE(isDone("t_plant"));
    // The offer is open at this point, and the board has to wait until it is closed.
    EXPECT_FALSE(building::BuildingSys::getInstance()->isTaskBoardOpen());
    play("tap closeBtn\nsee $task_party");
}

// The first one asks for the board with its last word, and a kill finds the second.
TEST_F(StoriesAtHome, playByThemselvesWithoutATaskBoardOverThem) {
    taskProtoBase::TaskConfig chain;
    ASSERT_TRUE(chain.ParseFromString(engine::files().text("taskChain.pb")));
    // These tasks start by themselves, and at() insists that the chain already has them instead of
    // adding empty ones.
    for (const char* task : {"t_sofa", "t_plant"})
        chain.mutable_itemmap()->at(task).mutable_linknode()->set_type("AUTO");
    folder.write(saves + "/taskChain.pb", chain.SerializeAsString());
    base_story::StoryDraft first, second;
    first.event("任务新手完成");
    // Nine seconds outlast the two waited below, so this story is still playing when it is looked
    // for.
    second.event("nothing").set_delay(9);
    folder.write(saves + "/s_sofa.pb", first.message.SerializeAsString());
    folder.write(saves + "/s_plant.pb", second.message.SerializeAsString());
    beginFirstDay(0);
    for (const char* start : {"the first", "after a kill"}) {
        SCOPED_TRACE(start);
        launch();
        play("wait 2");
        EXPECT_TRUE(isDone("t_sofa"));
        EXPECT_TRUE(BaseStorySystem::getInstance()->isPlaying());
        EXPECT_FALSE(building::BuildingSys::getInstance()->isTaskBoardOpen());
        killAndRestart();
    }
}

TEST_F(StoriesAtHome, mendAThingAlsoForWhoDeclinesAnotherLook) {
    bs_object_event_proto::ObjectEventConfig events;
    ASSERT_TRUE(events.ParseFromString(engine::files().text("物件事件配置.pb")));
    auto& steps = events.mutable_tables()->at("restored").mutable_table()->at("装修");
    // Added at the end, so the long press comes after the steps that the table already has.
    steps.add_datas()->set_event_name(bworld::names::kLongPress);
    folder.write(saves + "/物件事件配置.pb", events.SerializeAsString());
    beginFirstDay(1);
    launch();
    play("see A new sofa\nwait 0.5\ntap doTask\ntap look3\ntap noBtn\nsee $s_sofa_2\nwait 1\ntap next\n"
         "see Something green");
    EXPECT_EQ(player().getStarNum(), 0);
    EXPECT_EQ(lookOf("sofa"), 2);
}

TEST_F(StoriesAtHome, callBackWhoHasLeftAndKeepBubblesOverTheirHeads) {
    shortcuts::skipFirstChapter();
    launch();
    BaseStoryDelegateImpl& game = *BaseStoryDelegateImpl::getInstance();
    game.sendOneOffEventToCharacter(game.characterBeginPlotSegment("jack"), "jack", "退场", {}, {});
    runner->run(2);
    ASSERT_FALSE(game.getCharacterNode("jack"));
    // 0 stands for no segment, given for a name the game doesn't know.
    EXPECT_EQ(game.characterBeginPlotSegment("stranger"), 0);

    const int segment = game.characterBeginPlotSegment("jack");
    game.sendOneOffEventToCharacter(segment, "jack", "闪现", {{"坐标", "80:101"}, {"方位", "左下"}}, {});
    runner->run(0.2f);
    // The test holds its own reference, so the bubble can still be asked for its parent after it
    // is taken down.
    const engine::RefPtr<engine::Node> bubble = engine::Node::create();
    game.playSpeechBubble("jack", bubble, nullptr, 100, 50);
    game.sendOneOffEventToCharacter(segment, "jack", "走", {{"坐标", "77:98"}}, {});
    runner->run(2);
    // Cell 77:98 lies at 77 * 50 = 3850 and 98 * 25 = 2450, with the bubble 220 above. Left behind
    // at 80:101 it would be at 4000 and 2745, outside both tolerances.
    EXPECT_NEAR(bubble->getPositionX(), 3850, 20);
    EXPECT_NEAR(bubble->getPositionY(), 2450 + 220, 30);
    game.stopSpeechBubble("jack");
    EXPECT_FALSE(bubble->getParent());
}

}   // namespace
