/*
 * Checks speech bubbles, cut scenes and template animations as they appear on a running theatre. A
 * test feeds a `SpeechBubblePlayer`, a `CGManager` or a whole drafted story, lets the engine run
 * for some seconds, then looks at the texts on the screen, at the children of `top` or of a
 * person, or at the troupe's notes. Tables and stories are written to the theatre's folder before
 * they are played. The seconds matter: they must suffice for what is expected, yet in the middle
 * of a test they must catch the show still running.
 */
#include "game/base_story/Classes/Module/animations/CGManager.h"
#include "game/base_story/Classes/Module/bubbles/SpeechBubblePlayer.h"
#include "game/proto/TemplateAnim.pb.h"
#include "tests/base_story/Audience.h"
#include "tests/base_story/StoryDraft.h"
#include "tests/base_story/Theatre.h"

#include <gmock/gmock.h>

namespace base_story {
namespace {

using testing::ElementsAre;

SpeakInfo words(const std::string& text, SpeechBubbleStyle style = SpeechBubbleStyle::dialog) {
    return {SpeechBubbleType::words, style, text};
}

class Shows : public testing::Test, public Theatre {
protected:
    Shows() { robot::learnNames(); }

    // What is said, in its order, until all bubbles are gone.
    std::vector<std::string> listen(float seconds) {
        // Looks twice a second and keeps a text at its first sighting, so one that stays or comes
        // back is listed once. A text seen for less than half a second could slip through.
        std::vector<std::string> said;
        for (float time = 0; time < seconds; time += 0.5f) {
            runner.run(0.5f);
            // A new bubble must not join one that is still there.
            EXPECT_LE(people["mary"]->getChildren().size(), 1u);
            for (const robot::Thing& thing : robot::look())
                if (!thing.text.empty() && std::ranges::count(said, thing.text) == 0) said.push_back(thing.text);
        }
        EXPECT_TRUE(people["mary"]->getChildren().empty());
        return said;
    }

    // As a member it is destroyed before the `Theatre` base, thus while the engine still exists.
    SpeechBubblePlayer bubbles;
};

TEST_F(Shows, newBubblesWaitForTheOneThatIsSeenAndReplaceTheRest) {
    bubbles.playSpeechBubbles({"mary", false, {1}, {words("one"), words("two")}});
    runner.run(1);
    // "one" is on show by now and may finish, while "two" has not begun and is dropped. "no frame"
    // must be passed over without holding up "four".
    bubbles.playSpeechBubbles(
        {"mary", false, {0.5f, 0}, {words("three"), words("no frame", SpeechBubbleStyle::imagine), words("four")}});
    EXPECT_THAT(listen(11), ElementsAre("one", "three", "four"));
}

TEST_F(Shows, bubblesGoOnAfterOneWasLostWithItsPlace) {
    bubbles.playSpeechBubbles({"mary", false, {}, {words("one")}});
    runner.run(1);
    // Takes the bubble away without telling the player, which must not go on waiting for it.
    people["mary"]->clear();
    bubbles.playSpeechBubbles({"mary", true, {}, {words("two"), words("three")}});
    EXPECT_THAT(listen(8), testing::UnorderedElementsAre("two", "three"));
}

TEST_F(Shows, aBubbleFitsItsWordsAndWrapsThemAtItsLimit) {
    const auto sizeOf = [&](const std::string& text) {
        bubbles.playSpeechBubbles({"mary", false, {}, {words(text)}});
        // Long enough for the new bubble to come up after the one before; otherwise `bubbleSize`
        // would still hold the older size.
        runner.run(3.5f);
        return bubbleSize;
    };
    const engine::Size oneLine = sizeOf("Hello");
    EXPECT_LT(oneLine.width, 150);
    const engine::Size twoLines = sizeOf("Hello, and what a lovely day it is");
    EXPECT_EQ(twoLines.width, 320 + 35);
    EXPECT_NEAR(twoLines.height, 2 * oneLine.height, 1);
}

TEST_F(Shows, aCutSceneThatIsReplacedEndsItsPlotAndSparesTheNewOne) {
    StoryDraft draft;
    for (const char* id : {"a", "b"}) {
        auto* cg = draft.add(id, "过场动画").mutable_cg_data();
        cg->set_asset_key("黑屏文字");
        cg->set_anim_name("in");
        (*cg->mutable_params())["文本"] = std::string("Night ") + id + " for @name@";
    }
    // Finds the plot that `add` made above. The delay lets "a" come first, so that "b" takes its
    // place.
    draft.plot("b").set_delay(2.39f);
    draft.event("first over", {"a"});
    write("tale.pb", draft.message);
    play("tale");
    runner.run(3.5f);
    // "first over" has "a" as its front plot, so this note shows that "a" has ended while the
    // words of "b" are on the screen. `@name@` has become the `playerName` of the troupe.
    EXPECT_THAT(takeNotes(), ElementsAre("first over"));
    EXPECT_TRUE(audience::sees("Night b for Robin"));
    runner.run(1.5f);
    EXPECT_THAT(takeNotes(), ElementsAre("tale succeeded"));
    EXPECT_TRUE(top->getChildren().empty());
}

TEST_F(Shows, scriptsAreAnsweredByWhomTheGameHasNamedFirst) {
    bs_template_anim_proto::TemplateAnimConfig table;
    for (const char* name : {"门铃代理", "黑屏转场代理"}) {
        auto& entry = (*table.mutable_template_anims())[name];
        entry.set_type("vorbel");
        entry.set_file_name("黑屏文字.zyream");
        entry.mutable_custom_data()->mutable_vorbel()->set_vorbel_delegate_name(name);
    }
    write("模版动画配置.pb", table);
    const auto answer = [&](TemplateAnim&, const auto& question) { noted.push_back(question.notifyParam); };
    for (const char* name : {"门铃代理", "黑屏转场代理"}) {
        stories().registerVorbelDelegate(name, answer);
        // An empty delegate must not displace the one registered before it, so "门铃代理" is still
        // noted. For "黑屏转场代理" even the answer registered here must stay unasked, hence the single
        // note expected below.
        stories().registerVorbelDelegate(name, {});
        CGManager pictures;
        pictures.play(top, {name, "in", {{"文本", name}}});
        runner.run(0.5f);
        EXPECT_TRUE(pictures.isPlaying());
    }
    EXPECT_THAT(noted, ElementsAre("门铃代理"));
}

TEST_F(Shows, eachKindOfAnimationEndsOnceOrIsRefused) {
    // "pose" has no length, yet it must end once, just like "hop" with its half second.
    write("ball.skel", R"({"bones": [{"name": "root"}], "animations": {"hop": {"seconds": 0.5}, "pose": {}}})");
    write("ball.atlas", R"({"pages": []})");
    bs_template_anim_proto::TemplateAnimConfig table;
    const auto list = [&](const char* name, const char* type, const char* file) {
        auto& entry = (*table.mutable_template_anims())[name];
        entry.set_type(type);
        entry.set_file_name(file);
        entry.set_texture_name("ball.atlas");
    };
    list("timeline", "zyream", "黑屏.zyream");
    list("figure", "spine", "ball.skel");
    list("scripts", "vorbel", "黑屏文字.zyream");
    // The kind is matched to the letter: with a capital S the entry is refused.
    list("no kind", "Spine", "ball.skel");
    list("no file", "vorbel", "missing.zyream");
    write("模版动画配置.pb", table);

    struct Case {
        AnimChoice choice;
        bool plays;
    };
    // An unknown animation name is refused by a timeline and a figure, whereas scripts accept it
    // and still end once.
    for (const Case& c : {
             Case{{"timeline", "in"}, true},
             Case{{"figure", "hop"}, true},
             Case{{"figure", "pose"}, true},
             Case{{"scripts", "in", {{"文本", "key"}}}, true},
             Case{{"scripts", "unknown"}, true},
             Case{{"timeline", "unknown"}, false},
             Case{{"figure", "unknown"}, false},
             Case{{"no kind", "hop"}, false},
             Case{{"no file", "in"}, false},
             Case{{"unlisted", "in"}, false},
         }) {
        SCOPED_TRACE(c.choice.assetKey + " " + c.choice.animName);
        // Made anew for each case. Its destruction must take the picture off `top`, or the
        // children counted below would add up from case to case.
        CGManager pictures;
        int ends = 0;
        EXPECT_EQ(pictures.play(top, c.choice, [&] { ++ends; }), c.plays);
        // The end must not be reported from within `play`, not even for a refused choice.
        EXPECT_EQ(ends, 0);
        runner.run(3);
        EXPECT_EQ(ends, int(c.plays));
        EXPECT_EQ(top->getChildren().size(), size_t(c.plays)) << "it stays until it is stopped";
    }
}

}   // namespace
}   // namespace base_story
