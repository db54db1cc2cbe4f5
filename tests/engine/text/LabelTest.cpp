/*
 * Checks the sizes labels report, without drawing anything. The expected sizes are worked out from
 * the measures of one font, given as fractions of the font size, so they hold for every size
 * tried. Labels are asked right after their setters, with no frame in between.
 */
#include "engine/text/Label.h"

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/nodes/Scene.h"

#include <gtest/gtest.h>

#include <cmath>

namespace engine {
namespace {

constexpr const char* kFont = "DejaVu Sans";
constexpr float kDigit = 1303 / 2048.f;   // width of its digits, in font sizes
constexpr float kLine = 2384 / 2048.f;    // from line to line

// Keeps a runner without graphics for as long as a test needs labels.
struct Desk {
    Runner runner;
    Desk() : runner(options()) {}
    static StartOptions options() {
        StartOptions options;
        options.graphics = false;
        return options;
    }
};

TEST(Label, hasItsSizeAsSoonAsASetterReturns) {
    Desk desk;
    struct Case {
        const char *what, *text;
        float size;
        Size limits;
        // A limit given to the label becomes its size, as in the case of 70 by 90. The wrapped
        // text gets three lines because two groups of four digits need over 101 points, more than
        // its 70.
        float columns, rows;   // in digits and lines; below 0: exactly so many points
    };
    for (const auto& c : {
             Case{"nothing", "", 20, {}, 0, 0},
             Case{"one line", "1234", 20, {}, 4, 1},
             Case{"another size", "1234", 50, {}, 4, 1},
             Case{"two lines", "123456\n12", 20, {}, 6, 2},
             Case{"wrapped", "1234 1234 1234", 20, {70, 0}, -70, 3},
             Case{"in a box", "1234", 20, {70, 90}, -70, -90},
             Case{"no size", "1234", 0, {}, 0, 0},
             Case{"a size that is none", "1234", NAN, {}, 0, 0},
         }) {
        SCOPED_TRACE(c.what);
        Label* label = Label::create();
        label->setDimensions(c.limits.width, c.limits.height);
        label->setString(c.text);
        label->setFont(kFont, c.size);
        const Size size = label->getContentSize();
        // NAN > 0 is false, so a size that isn't a number counts as 0 here, just like no size.
        const float points = c.size > 0 ? c.size : 0;
        EXPECT_NEAR(size.width, c.columns < 0 ? -c.columns : c.columns * kDigit * points, 0.01f);
        EXPECT_NEAR(size.height, c.rows < 0 ? -c.rows : c.rows * kLine * points, 0.01f);
    }
}

TEST(Label, letsItsHeightFollowTheTextWhenAsked) {
    Desk desk;
    Label* label = Label::create("1234 1234", kFont, 20);
    label->setDimensions(70, 500);
    label->setOverflow(Label::Overflow::resizeHeight);
    // The text needs two lines at a width of 70, and the 500 given as height no longer counts.
    // With lines of 40 it becomes 80.
    EXPECT_NEAR(label->getContentSize().height, 2 * kLine * 20, 0.01f);
    label->setLineHeight(40);
    EXPECT_FLOAT_EQ(label->getContentSize().height, 80);
    EXPECT_EQ(label->countLines(), 2);
}

TEST(Label, beginsOnTheSideFromWhichItIsRead) {
    Desk desk;
    Label* label = Label::create("a b", kFont, 20);
    label->setDimensions(200, 0);
    EXPECT_EQ(label->getTextBox().left(), 0);
    // The box is still 200 wide; the Arabic letters alone move the text to its right edge.
    label->setString("\u0627\u0628 \u062a\u062b");
    EXPECT_FLOAT_EQ(label->getTextBox().right(), 200);
}

TEST(Label, findsFontsByNameAndByFile) {
    Desk desk;
    const float fallback = Label::create("Wide", kFont, 20)->getContentSize().width;
    EXPECT_NE(Label::create("Wide", "Quicksand-Bold.ttf", 20)->getContentSize().width, fallback);
    EXPECT_EQ(Label::create("Wide", "DejaVuSans.ttf", 20)->getContentSize().width, fallback);
    // An unknown font measures like the fallback, but the label keeps the name it was given.
    EXPECT_EQ(Label::create("Wide", "No Such Font", 20)->getContentSize().width, fallback);
    EXPECT_EQ(Label::create("Wide", "No Such Font", 20)->getFontName(), "No Such Font");
    EXPECT_GT(Label::create("花", "Quicksand-Bold", 20)->getContentSize().width, 15);
    // Equal widths show that both syllables come from a font that really has them.
    EXPECT_EQ(Label::create("가", kFont, 20)->getContentSize().width,
              Label::create("나", kFont, 20)->getContentSize().width)
        << "some fonts have the first Korean syllable alone";
}

}   // namespace
}   // namespace engine
