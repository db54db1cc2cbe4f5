/*
 * Plays small stories through stories() and compares the Theatre's notes with the expected order.
 * A test puts plots into draft, playDraft() writes them as a file and plays it, and events,
 * furniture and people leave a note when they are reached. An event named "wait" stays open until
 * endEvent() is called, which lets a test stop a story, force it to stop or queue another in the
 * middle. A final note tells whether the story succeeded or failed, and its absence means that it
 * still runs or was stopped.
 */
#include "engine/events/Events.h"
#include "game/base_story/Classes/Module/StoryMessages.h"
#include "game/base_story/Classes/Module/data/StoryTexts.h"
#include "game/proto/ObjectEvent.pb.h"
#include "game/zyream/timeline/SoundPort.h"
#include "tests/base_story/StoryDraft.h"
#include "tests/base_story/Theatre.h"

#include <gmock/gmock.h>

namespace base_story {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Notes = std::vector<std::string>;

class Plots : public testing::Test, public Theatre {
protected:
    bool playDraft(const std::string& name = "tale") {
        // Takes the draft and leaves an empty one, so that the next story can be drawn up while
        // this one runs without inheriting its plots.
        write(name + ".pb", std::exchange(draft, {}).message);
        return play(name);
    }

    // The event "mend" of furniture: what is sent in each step, and its mount point.
    void teachFurniture(const std::vector<std::pair<std::string, std::string>>& steps) {
        // Must come before the story is played. A mount point is a name that other plots can wait
        // for: "a@up" is reached once the step with "up" in plot a is over. "plot结束" ends the plot
        // there, even if steps follow.
        bs_object_event_proto::ObjectEventConfig table;
        auto& event = (*(*table.mutable_tables())["restored"].mutable_table())["mend"];
        for (const auto& [name, mountPoint] : steps) {
            auto* step = event.add_datas();
            step->set_event_name(name);
            step->set_mount_point(mountPoint);
        }
        write("物件事件配置.pb", table);
    }

    void addSpeed(const std::string& id, float speed) {
        draft.add(id, "变速播放").mutable_story_speed_data()->set_speed(speed);
    }

    StoryDraft draft;
};

TEST_F(Plots, startWhenThoseInFrontAreOver) {
    struct Case {
        const char* what;
        void (*write)(StoryDraft&);
        Notes notes;
    };
    // Plots go by id and not by the order of adding, but one that has just been freed goes first:
    // a, z, b. A plot of an unknown kind counts as over, while a missing front or a ring leaves
    // plots that can't begin, and the story fails. Rows without a last note are still held up by
    // "wait".
    for (const Case& c : {
             Case{"in the order of their ids",
                  [](StoryDraft& d) { d.event("b"), d.event("c"), d.event("a"); },
                  {"a", "b", "c", "tale succeeded"}},
             Case{"who is freed comes before the rest",
                  [](StoryDraft& d) { d.event("a"), d.event("b"), d.event("z", {"a"}); },
                  {"a", "z", "b", "tale succeeded"}},
             Case{"all in front",
                  [](StoryDraft& d) {
                      // By default all fronts must be over, so z has no note while "wait" is open.
                      d.event("a"), d.event("wait"), d.event("z", {"a", "wait"});
                  },
                  {"a", "wait"}},
             Case{"the first in front",
                  [](StoryDraft& d) {
                      // One front is enough here. Once a is over z is free, and it goes even
                      // before "wait".
                      d.event("a"), d.event("wait"), d.event("z", {"a", "wait"}).set_front_mode("MinTime");
                  },
                  {"a", "z", "wait"}},
             Case{"one that nobody waits for",
                  [](StoryDraft& d) { d.event("wait").set_wait_finish(false), d.event("z", {"wait@middle"}); },
                  {"wait", "z", "tale succeeded"}},
             Case{"an unknown type is left out",
                  [](StoryDraft& d) { d.add("a", "角色 "), d.event("z", {"a"}); },
                  {"z", "tale succeeded"}},
             Case{"an unknown mode",
                  [](StoryDraft& d) { d.event("a").set_front_mode("maxtime"), d.event("z", {"a"}); },
                  {"z", "tale succeeded"}},
             Case{"an unknown move",
                  [](StoryDraft& d) { d.add("a", "镜头移动"), d.event("z", {"a"}); },
                  {"z", "tale succeeded"}},
             Case{"a front that isn't there",
                  [](StoryDraft& d) { d.event("a"), d.event("z", {"y"}); },
                  {"a", "tale failed"}},
             Case{"the first of none", [](StoryDraft& d) { d.event("a").set_front_mode("MinTime"); }, {"tale failed"}},
             Case{"a ring", [](StoryDraft& d) { d.event("a", {"b"}), d.event("b", {"a"}); }, {"tale failed"}},
         }) {
        SCOPED_TRACE(c.what);
        c.write(draft);
        // True for the failing rows as well: it tells that the story was begun, not how it ended.
        EXPECT_TRUE(playDraft());
        EXPECT_EQ(takeNotes(), c.notes);
        // Rows that hang on "wait" must finish once it is over.
        if (stories().isPlaying()) endEvent("wait");
        EXPECT_FALSE(stories().isPlaying());
        takeNotes();
    }
}

TEST_F(Plots, aStopWaitsForWhatRunsAndTellsNobody) {
    draft.event("late").set_delay(1.5f);
    draft.event("wait");
    draft.event("z", {"wait"});
    playDraft("first");
    draft.event("next");
    // False means that it didn't begin now. It is kept and starts when the first has made way, as
    // the last line shows.
    EXPECT_FALSE(playDraft("second"));

    stories().stopStory();
    endEvent("wait");
    // "late" begins at 1.5 and is waited for although the story was stopped. z stays out even
    // though its front is over, and the first story reports no end.
    runner.run(1.4f);
    EXPECT_THAT(takeNotes(), ElementsAre("wait"));
    runner.run(0.2f);
    EXPECT_THAT(takeNotes(), ElementsAre("late", "next", "second succeeded"));
}

TEST_F(Plots, aForcedStopMakesWayAtOnceWhateverRuns) {
    engine::events().listen(message::kEntered, [&] { noted.push_back("enter"); });
    engine::events().listen(message::kLeft, [&] { noted.push_back("leave"); });
    draft.event("a");
    draft.event("late").set_delay(1);
    draft.event("wait");
    draft.event("z", {"wait"});
    playDraft("first");
    EXPECT_THAT(stories().getFinishedPlots(), ElementsAre("a"));
    EXPECT_THAT(stories().getRunningPlots(), ElementsAre("late", "wait"));
    EXPECT_THAT(stories().getWaitingPlots(), ElementsAre("z"));
    draft.event("next");
    playDraft("second");

    stories().forceStopStory();
    // The plot belongs to a story that is gone, so its end must neither start z nor disturb the
    // second story.
    endEvent("wait");
    runner.run(2);
    EXPECT_THAT(noted, ElementsAre("enter", "a", "wait", "leave", "enter", "next", "leave", "second succeeded"));
    EXPECT_THAT(stories().getRunningPlots(), IsEmpty());
}

TEST_F(Plots, aForcedStopByAPlotKeepsTheRestOfItsTurnFromBeginning) {
    auto& postEvent = zyream::SoundPort::plug().postEvent;
    // Stops the story from inside a plot's own beginning, while b is still due in the same turn.
    const auto before = std::exchange(postEvent, [](const std::string&, bool) { stories().forceStopStory(); });
    draft.add("a", "背景音乐");
    draft.event("b");
    playDraft();
    // The plug is shared by the whole program, so the next test must find the old one.
    postEvent = before;
    EXPECT_THAT(noted, IsEmpty());
    EXPECT_FALSE(stories().isPlaying());
}

TEST_F(Plots, aStoryFailsOnceAndMakesWayEvenWhenNobodyStopsIt) {
    draft.object("a", "nothing", "装修");
    draft.object("b", "sofa", "unknown");
    draft.event("z", {"a", "b"});
    write("tale.pb", draft.message);
    // Played directly and with callbacks that take notes and do nothing else, so no stopStory()
    // helps the failed story to make way. Two plots go wrong, yet one failure is told.
    stories().playStory(
        "tale", [&] { noted.push_back("succeeded"); }, [&] { noted.push_back("failed"); });
    EXPECT_THAT(noted, ElementsAre("failed"));
    EXPECT_FALSE(stories().isPlaying());
}

TEST_F(Plots, aStopFromAFailureSparesTheStoryThatItAskedFor) {
    draft.event("wait");
    write("other.pb", draft.message);
    // Cut off after 12 bytes, so that it can't be read as a message.
    write("damaged.pb", draft.message.SerializeAsString().substr(0, 12));
    for (const char* story : {"missing", "damaged"}) {
        EXPECT_FALSE(stories().playStory(story, {}, [&] {
            play("other");
            // Meant for the story that has just failed. It must not hit "other", which was asked
            // for a moment before and still has to succeed.
            stories().stopStory();
        }));
        endEvent("wait");
        EXPECT_THAT(takeNotes(), ElementsAre("wait", "other succeeded"));
    }
}

TEST_F(Plots, aForgottenCallbackEndsItsPlotAndALateOneDoesNoHarm) {
    draft.event("wait");
    draft.event("wait too", {"wait"});
    playDraft();
    // Destroys the callback without calling it. That must count as the plot's end, or the story
    // would hang for good.
    waitingEvents.clear();
    runner.run(0.05f);
    const auto done = waitingEvents.at("wait too");
    // The copy is called twice: the first call ends the plot and the story, the second finds
    // nothing left to end.
    done();
    done();
    EXPECT_THAT(noted, ElementsAre("wait", "wait too", "tale succeeded"));
}

TEST_F(Plots, aThingGoesThroughItsStepsAndOthersJoinInAtMountPoints) {
    teachFurniture({{"lift", "up"}, {"drop", "down"}});
    draft.object("a", "sofa", "mend");
    // Joins in between the two steps, once "lift" is over, and doesn't wait for the whole plot.
    draft.event("cheer", {"a@up"});
    playDraft();
    runner.run(0.6f);
    EXPECT_THAT(takeNotes(), ElementsAre("sofa lift", "cheer", "sofa drop"));
    runner.run(0.6f);
    EXPECT_THAT(takeNotes(), ElementsAre("tale succeeded")) << "though no step says so";
}

TEST_F(Plots, aStepThatIsRefusedFailsTheStory) {
    // "drop" is not sent any more: a refusal breaks the chain and fails the story.
    teachFurniture({{"lift", "up"}, {"refused", "stuck"}, {"drop", "plot结束"}});
    draft.object("a", "sofa", "mend");
    playDraft();
    runner.run(2);
    EXPECT_THAT(noted, ElementsAre("sofa lift", "sofa refused", "tale failed"));
}

TEST_F(Plots, aStepThatIsRefusedBehindItsPlotsEndFailsTheStoryToo) {
    // The plot is over after "lift", which frees "wait", but its steps go on. The refusal behind
    // that point must still reach the story.
    teachFurniture({{"lift", "plot结束"}, {"refused", ""}});
    draft.object("a", "sofa", "mend");
    draft.event("wait", {"a"});
    playDraft();
    runner.run(2);
    endEvent("wait");
    EXPECT_THAT(noted, ElementsAre("sofa lift", "wait", "sofa refused", "tale failed"));
    EXPECT_FALSE(stories().isPlaying());
}

TEST_F(Plots, aFakePlayLeavesOnlyTheThingsChanged) {
    teachFurniture({{"lift", "up"}, {"drop", "plot结束"}});
    // The order of the notes comes from the fronts: sofa (c), then the event, then plant (a), with
    // no wait for the delay of 9 or for the mount point. d has a missing front and is not carried
    // out, though getObjectList() still names its sofa.
    draft.object("a", "plant", "mend", {"wait@never"});
    draft.event("wait", {"c"}).set_delay(9);
    draft.object("c", "sofa", "mend");
    draft.object("d", "sofa", "mend", {"missing"});
    write("tale.pb", draft.message);
    stories().fakePlayStory("tale");
    EXPECT_THAT(noted, ElementsAre("sofa lift at once", "plant lift at once"));
    EXPECT_THAT(stories().getObjectList("tale"), ElementsAre("plant", "sofa", "sofa"));
    EXPECT_THAT(stories().getObjectList("missing"), IsEmpty());
}

TEST_F(Plots, peopleBelongToTheStoryFromTheirFirstEventToItsEnd) {
    // Returns the data so that a caller can add parameters. Without them Jack appears at 右下, while
    // Mary's 左 is passed on.
    const auto direct = [&](const char* id, const char* who, const char* event, const StoryDraft::Fronts& fronts) {
        auto* data = draft.add(id, "角色", fronts).mutable_character_data();
        data->set_character_id(who);
        data->set_event(event);
        return data;
    };
    (*direct("a", "mary", "出现", {})->mutable_params())["方位"] = "左";
    direct("b", "mary", "跳舞", {"a"});
    direct("c", "mary", "unknown", {"b"});
    direct("d", "nobody", "出现", {"c"});
    direct("e", "jack", "出现", {"d"});
    playDraft();
    runner.run(1.2f);
    // Mary joins once, at her first event, and is kept for the second. The unknown event and the
    // unknown person are passed over without holding up Jack. Both people are freed before the
    // success is told.
    EXPECT_THAT(noted, ElementsAre("mary joins", "mary 闪现 方位=左", "mary 循环动作 动作=摇摆", "jack joins",
                                   "jack 闪现 方位=右下", "jack is free", "mary is free", "tale succeeded"));
}

TEST_F(Plots, theSpeedOutlastsAStoryUnlessThatIsBrokenOff) {
    addSpeed("a", 2);
    addSpeed("b", -1);
    playDraft();
    // The speed below zero is ignored, and the 2 stays although the story is over.
    EXPECT_EQ(engine::scheduler().getTimeScale(), 2);

    addSpeed("a", 3);
    addSpeed("b", 4);
    draft.object("c", "nothing", "装修");
    playDraft();
    // The failure takes back both 3 and 4, down to the 2 from before this story.
    EXPECT_EQ(engine::scheduler().getTimeScale(), 2);

    addSpeed("a", 3);
    draft.event("wait");
    playDraft();
    // Somebody else changes the speed during the story. It is no longer the story's 3, so breaking
    // off must not put 2 in its place.
    engine::scheduler().setTimeScale(0);
    stories().stopStory();
    endEvent("wait");
    EXPECT_EQ(engine::scheduler().getTimeScale(), 0) << "somebody else's stays";
}

TEST_F(Plots, musicIsPostedWithoutWaitingForIt) {
    auto& postEvent = zyream::SoundPort::plug().postEvent;
    const auto before = std::exchange(postEvent, [&](const std::string& event, bool) { noted.push_back(event); });
    draft.add("a", "背景音乐").mutable_bgm_data()->set_zyrwise_event("Play_waltz");
    playDraft();
    postEvent = before;
    EXPECT_THAT(noted, ElementsAre("Play_waltz", "tale succeeded"));
}

TEST_F(Plots, textsComeInThePlayersLanguageElseInEnglishElseAsTheirKeys) {
    texts[engine::Language::english] = {{"both", "Hello"}, {"english", "@name@, oh @name@!"}};
    texts[engine::Language::german] = {{"both", "Hallo"}};
    engine::device().setLanguageCode("de-DE");
    // The name contains the placeholder itself. Text that was put in must not be searched again,
    // or the replacing would not come to an end.
    playerName = "@name@ II";
    EXPECT_EQ(getContent("both"), "Hallo");
    EXPECT_EQ(getContent("english"), "@name@ II, oh @name@ II!");
    EXPECT_EQ(getContent("none"), "none");
}

}   // namespace
}   // namespace base_story
