/*
 * Drives an edit box with simulated taps, text and keys, then compares its text and a log of what
 * its delegate heard. Desk puts one box on a touch screen and joins it to a Writer, whose
 * callbacks append to a single string, so that one comparison shows both which calls came and in
 * what order. Desk runs a frame after typed text or a key, so a test can read the result at once.
 */
#include "engine/controls/EditBox.h"

#include "tests/engine/controls/TouchScreen.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

struct Writer : EditBoxDelegate {
    std::string log;
    // Lets a test act from inside the text callback; while it is empty, the callback just logs.
    std::function<void()> changed;

    void editBoxEditingDidBegin(EditBox*) override { log += "begin "; }
    void editBoxEditingDidEnd(EditBox*) override { log += "end "; }
    void editBoxTextChanged(EditBox*, const std::string& text) override {
        log += "[" + text + "] ";
        if (changed) changed();
    }
    void editBoxReturn(EditBox*) override { log += "return "; }
    void editBoxEditingDidEndWithAction(EditBox*, EndAction action) override {
        log += "action" + std::to_string(int(action)) + " ";
    }
};

struct Desk : TouchScreen {
    Writer writer;
    // The base part with runner and stage is built before this member, so the stage is already
    // running when the box is created.
    EditBox* box = EditBox::create({200, 40}, nullptr);

    Desk() {
        box->setDelegate(&writer);
        put(box, {200, 200});
    }
    void type(const std::string& text) {
        runner.type(text);
        runner.step();
    }
    void press(Key key) {
        runner.press(key);
        runner.step();
    }
};

TEST(EditBox, takesTextBetweenTapAndReturn) {
    Desk desk;
    // No tap has opened the box yet, so these letters are lost; the same word after return shows
    // that the box has let go of the keyboard.
    desk.type("lost");
    desk.play("down 200 200, up");
    desk.type("花a");
    desk.press(Key::backspace);
    desk.press(Key::enter);
    desk.type("lost");
    EXPECT_EQ(desk.box->getText(), "花");
    EXPECT_EQ(desk.writer.log, "begin [花a] [花] end return action2 ");
}

TEST(EditBox, opensWithItsTextMarked) {
    const auto tap = [](Desk& desk) { desk.play("down 200 200, up"); };
    struct Case {
        const char* what;
        std::function<void(Desk&)> happens;
        const char* text;   // in the end
    };
    for (const auto& c : {
             // The mark lasts for the first letters alone: "Zo" replaces "Ann", and "é" is then
             // added. A second tap or an arrow lifts the mark and keeps the text, so Backspace
             // takes one letter: Ann, An, and with the "a" Ana.
             Case{"letters replace it", [](Desk& desk) { desk.type("Zo"), desk.type("é"); }, "Zoé"},
             Case{"one that is no letter doesn't", [](Desk& desk) { desk.type("\t"); }, "Ann"},
             Case{"Backspace clears it", [](Desk& desk) { desk.press(Key::backspace); }, ""},
             Case{"return keeps it", [](Desk& desk) { desk.press(Key::enter); }, "Ann"},
             Case{"a second tap keeps it", [&](Desk& desk) { tap(desk), desk.type("a"); }, "Anna"},
             Case{"an arrow too",
                  [](Desk& desk) { desk.press(Key::right), desk.press(Key::backspace), desk.type("a"); }, "Ana"},
             Case{"the same each time",
                  [&](Desk& desk) { desk.type("Zoé"), desk.press(Key::enter), tap(desk), desk.type("Eve"); }, "Eve"},
         }) {
        SCOPED_TRACE(c.what);
        Desk desk;
        desk.box->setText("Ann");
        tap(desk);
        c.happens(desk);
        EXPECT_EQ(desk.box->getText(), c.text);
    }
}

TEST(EditBox, endsWithATapElsewhere) {
    Desk desk;
    // The second tap lands inside the open box, which stays open and reports no second begin.
    desk.play("down 200 200, up, down 210 200, up");
    EXPECT_TRUE(desk.box->isOpen());
    desk.play("down 20 20, up");
    EXPECT_FALSE(desk.box->isOpen());
    EXPECT_EQ(desk.writer.log, "begin end action1 ");
}

TEST(EditBox, takesNoMoreThanItsLength) {
    Desk desk;
    desk.box->setMaxLength(3);
    // The limit counts characters, not bytes: the three that remain take nine bytes in UTF-8.
    desk.box->setText("花园花园");
    EXPECT_EQ(desk.box->getText(), "花园花");
    desk.play("down 200 200, up, down 200 200, up");   // to write on
    // The second tap has lifted the mark, so this would be a fourth character and is refused; on
    // marked text it would replace the other three.
    desk.type("x");
    EXPECT_EQ(desk.writer.log, "begin ") << "code and refused letters change nothing for the delegate";

    // What the player's panel does: it gives the box the text that the box reports.
    desk.box->setText("");
    // Setting the text from within the report must not report again, or the two would call each
    // other without end. The typed line break is dropped, and the other letters arrive as one
    // report.
    desk.writer.changed = [&] { desk.box->setText(desk.box->getText()); };
    desk.type("a\nb");
    EXPECT_EQ(desk.writer.log, "begin [ab] ");
}

TEST(EditBox, mayBeEndedWhileItIsTypedInto) {
    Desk desk;
    desk.play("down 200 200, up");
    // The scene loses the box in the middle of its own callback. The keyboard must be free
    // afterwards, and the delegate hears no end.
    desk.writer.changed = [&] { desk.scene->clear(); };
    desk.type("a");
    EXPECT_FALSE(events().isKeyboardTaken());
    EXPECT_EQ(desk.writer.log, "begin [a] ");
}

TEST(EditBox, beginsOnTheSideFromWhichItIsRead) {
    Desk desk;
    const Node* label = desk.box->getChildren()[0];
    desk.box->setText("Ann");
    // The margin is 5 points on the side where reading begins: the left edge for Latin letters,
    // and 200 - 5 = 195 for the right edge of Arabic ones.
    EXPECT_FLOAT_EQ(label->boxInParent().left(), 5);
    desk.box->setText("\u0627\u0628");
    EXPECT_FLOAT_EQ(label->boxInParent().right(), 195);
}

TEST(EditBox, showsWhatFits) {
    Desk desk;
    std::string text;
    for (int i = 0; i < 100; ++i) text += "wide ";
    desk.box->setText(text);
    for (Node* child : desk.box->getChildren()) EXPECT_LE(child->getContentSize().width, 200);
    desk.box->setText("secret");
    desk.box->setInputFlag(EditBox::password);
    auto* label = dynamic_cast<Label*>(desk.box->getChildren()[0]);
    ASSERT_NE(label, nullptr);
    EXPECT_EQ(label->getString(), "••••••");
}

}   // namespace
}   // namespace engine
