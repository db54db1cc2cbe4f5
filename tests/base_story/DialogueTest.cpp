/*
 * Checks dialogues on two levels. The DialogueWords tests give drawn steps to the functions that
 * choose animation words, and compare them as one line made by told(). The Dialogues tests play
 * whole chats in the Theatre, tap by name through audience, and check words, portraits and end
 * callbacks. step() serves both, so a drawing reads the same in a table of cases and in a played
 * chat.
 */
#include "game/base_story/Classes/Module/animations/TemplateAnim.h"
#include "game/base_story/Classes/Module/dialogue/DialogueAnimParams.h"
#include "game/base_story/Classes/Module/dialogue/DialogueManager.h"
#include "tests/base_story/Audience.h"
#include "tests/base_story/Theatre.h"
#include "tests/support/Allocations.h"

#include <gtest/gtest.h>

#include <sstream>

namespace base_story {
namespace {

// "mary< MARY jack - | - - -": who speaks and from which side, then both lists. Capitals stand out, "-" is a gap, and
// a "!" after a name makes a happy face.
DialogInfo step(const std::string& drawing, const std::string& words = "") {
    DialogInfo info{.words = words};
    std::istringstream in(drawing);
    std::string word;
    in >> word;
    // With any other last character, such as ".", the talker's side keeps its default.
    if (word.ends_with('<')) info.talker = TalkerDirection::left;
    if (word.ends_with('>')) info.talker = TalkerDirection::right;
    // The last character is cut off whatever it is, so a drawing must begin with a word that ends
    // in a mark. "<" alone gives a speaker without a name.
    info.talkerName = word.substr(0, word.size() - 1);
    for (auto* side = &info.firstCharacters; in >> word;) {
        if (word == "|") {
            side = &info.secondCharacters;
            continue;
        }
        // The words are "happy" and "ordinary". The first letter decides whether the character
        // stands out.
        CharacterInfo character{"", word.ends_with('!') ? "开心" : "平常", std::isupper(word[0]) != 0};
        // Keeps the letters alone: "MARY!" becomes "mary", and "-" becomes an empty id that still
        // takes up its place in the list.
        for (const char letter : word)
            if (std::isalpha(letter)) character.characterId += char(std::tolower(letter));
        side->push_back(character);
    }
    return info;
}

// The three words for all, then "slot:move/scale/fade" for each slot that has any.
std::string told(const DialogueAnimParams& params) {
    std::string text = params.dialogueUI + "," + params.dialogueBox + "," + params.characterUI;
    for (size_t slot = 0; slot < params.moves.size(); ++slot) {
        const std::string words = params.moves[slot] + "/" + params.scales[slot] + "/" + params.fades[slot];
        // A slot without any words gives "//" and is left out.
        if (words != "//") text += " " + std::to_string(slot) + ":" + words;
    }
    return text;
}

TEST(DialogueWords, everythingComesFirstAndGoesLast) {
    struct Case {
        const char *step, *opens, *closes;
    };
    // Slots count through the first list and on into the second: in "A - - | - b -", b is slot 4.
    // In the last row a would be slot 6, and nothing is told for it.
    for (const Case& c : {
             Case{"a< A - - | - b -", "入场动画,左侧入场,大 0:入场/大/待机 4:入场/小/待机",
                  "退场动画,左侧退场, 0:退场// 4:退场//"},
             Case{"a> a | -", "入场动画,右侧入场,小 0:入场/小/待机", "退场动画,右侧退场, 0:退场//"},
             Case{"< - - | a", "入场动画,无标签进入,大 2:入场/小/待机", "退场动画,无标签退出, 2:退场//"},
             Case{"a. - - - - | - - a", "入场动画,,大", "退场动画,,"},
         }) {
        EXPECT_EQ(told(paramsToOpen(step(c.step))), c.opens);
        EXPECT_EQ(told(paramsToClose(step(c.step))), c.closes);
    }
}

TEST(DialogueWords, betweenStepsOnlyTheDifferencesMove) {
    struct Case {
        const char *before, *now, *out, *in;
    };
    // A change has two halves, first out and then in. From "A b" to "a B" slot 0 shrinks and slot
    // 1 grows in the first half, and the second brings in the new name. Where B replaces a, a
    // leaves in the first half and B enters in the second.
    for (const Case& c : {
             Case{"a< A -", "a< A -", ",", ","},
             Case{"a< A -", "a> A! -", ", 0://切换", "右侧入场,"},
             Case{"a< A b -", "b< a B -", ", 0:/缩小/切换 1:/放大/切换", "左侧入场,"},
             Case{"a> a -", "> B -", ", 0:退场//", "无标签进入, 0:入场/大/待机"},
             Case{"> a b | -", "a> a - | -", ",放大 1:退场//", "右侧入场,"},
             Case{"a. a - | -", "b< a b | -", ",缩小", ", 1:入场/小/待机"},
             Case{"a< a | -", "b. - | b", ", 0:退场//", ", 1:入场/小/待机"},
             Case{"< a b", "> a", ",放大 1:退场//", ","},
         }) {
        SCOPED_TRACE(std::string(c.before) + " to " + c.now);
        EXPECT_EQ(told(paramsToSwitchOut(step(c.before), step(c.now))), std::string("待机动画,") + c.out);
        EXPECT_EQ(told(paramsToSwitchIn(step(c.before), step(c.now))), std::string("待机动画,") + c.in);
    }
}

class Dialogues : public testing::Test, public Theatre {
protected:
    Dialogues() { robot::learnNames(); }

    bool talk(const std::vector<DialogInfo>& steps) {
        return dialogues.play(steps, [this] { ++ends; });
    }
    void goOn() {
        // A fatal assertion leaves this helper but not the test that called it.
        ASSERT_TRUE(audience::tap("next"));
        // Long enough for the old step to leave and the new one to arrive, so that the next tap
        // counts.
        runner.run(0.6f);
    }
    // Portraits and pictures.
    static int countAnims(const engine::Node* node) {
        // Counts the node itself and everything below it. Gaps have no animation and add nothing.
        int count = dynamic_cast<const TemplateAnim*>(node) ? 1 : 0;
        for (const engine::Node* child : node->getChildren()) count += countAnims(child);
        return count;
    }

    // The steps show 2, 3 and 1 portraits, so a count tells which one is up. The last has no
    // speaker, and the second holds the place for the player's name.
    const std::vector<DialogInfo> chat{
        step("mary< MARY! - - | jack - -", "Good morning"),
        step("jack> mary kitty - | JACK - -", "Hello, @name@"),
        step("< - - - | miller - -", "A knock"),
    };
    DialogueManager dialogues;
    int ends = 0;
};

TEST_F(Dialogues, nameTheSpeakerInThePlayersLanguage) {
    texts[engine::device().getLanguage()]["Mary"] = "Мэри";
    ASSERT_TRUE(talk(chat));
    runner.run(0.6f);
    EXPECT_TRUE(audience::sees("Мэри"));
}

TEST_F(Dialogues, goFromStepToStepByTapsOnceNothingMoves) {
    ASSERT_TRUE(talk(chat));
    EXPECT_FALSE(talk(chat)) << "one at a time";
    // Tapped before a single frame has passed, while the dialogue is still opening.
    runner.tap({340, 600});
    runner.run(0.6f);
    EXPECT_TRUE(audience::sees("Good morning")) << "the tap came too early";
    EXPECT_TRUE(audience::sees("Mary"));
    EXPECT_EQ(countAnims(top), 2);

    goOn();
    EXPECT_TRUE(audience::sees("Hello, Robin"));
    EXPECT_EQ(audience::count("Jack"), 1);
    // Leftovers from the first step would make it 5.
    EXPECT_EQ(countAnims(top), 3) << "the old faces are gone";

    goOn();
    EXPECT_TRUE(audience::sees("A knock"));
    // Without a speaker neither name plate may be left showing its placeholder.
    EXPECT_FALSE(audience::sees("leftName") || audience::sees("rightName"));
    EXPECT_EQ(countAnims(top), 1);

    goOn();
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(top->getChildren().empty());
}

TEST_F(Dialogues, waitForThePlayerWithoutAskingForMemory) {
    ASSERT_TRUE(talk(chat));
    runner.run(10);   // every loop has gone round
    EXPECT_EQ(allocationsIn([&] { runner.run(10); }), 0);
}

TEST_F(Dialogues, aSkipAtAnyMomentEndsOnceAndLeavesTheNextOneAlone) {
    // The skip comes 0 to 28 frames after a tap on "next", so it falls at different moments of the
    // change between steps.
    for (int frames = 0; frames < 30; frames += 2) {
        SCOPED_TRACE(frames);
        ends = 0;
        // The first dialogue must have made room before it calls back, or this one would be
        // refused.
        dialogues.play(chat, [&] { EXPECT_TRUE(talk({step("kitty< KITTY", "Me too")})); });
        runner.run(0.5f);
        audience::tap("next");
        for (int i = 0; i < frames; ++i) runner.step();
        audience::tap("skip");
        runner.run(0.5f);
        EXPECT_TRUE(audience::sees("Me too"));
        EXPECT_EQ(countAnims(top), 1);

        audience::tap("next");
        audience::tap("skip");
        // "next" on the last step has begun the closing. A skip on top of it must neither end the
        // dialogue early nor end it twice.
        EXPECT_EQ(ends, 0) << "no skipping while it closes";
        runner.run(0.3f);
        ASSERT_EQ(ends, 1);
    }
}

TEST_F(Dialogues, aStoppedOneTellsNobodyAndMakesRoom) {
    dialogues.stop();   // nothing
    ASSERT_TRUE(talk(chat));
    runner.run(0.6f);
    dialogues.stop();
    // Checked without a frame in between: stop() clears the stage at once, and a new dialogue is
    // accepted right after it.
    EXPECT_TRUE(top->getChildren().empty());
    EXPECT_TRUE(talk(chat));
    runner.run(0.6f);
    EXPECT_EQ(ends, 0);
}

TEST_F(Dialogues, aPictureStaysUntilAStepSaysOtherwise) {
    std::vector<DialogInfo> steps(3, step("<"));
    steps[0].cg = {"emoji", "heart"};
    // The middle step keeps its default and so keeps the picture. The last one has none of its own
    // and lets go of the old, which gives 1, 1, 0.
    steps[0].keepCurrentCG = steps[2].keepCurrentCG = false;
    talk(steps);
    runner.run(0.6f);
    EXPECT_EQ(countAnims(top), 1);
    goOn();
    EXPECT_EQ(countAnims(top), 1);
    goOn();
    EXPECT_EQ(countAnims(top), 0);
}

TEST_F(Dialogues, withoutStepsNothingOpens) {
    EXPECT_FALSE(talk({}));
    EXPECT_TRUE(top->getChildren().empty());
}

}   // namespace
}   // namespace base_story
