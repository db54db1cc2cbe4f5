/*
 * Draws labels and scroll views and compares them with golden pictures, with each other or by the
 * amount of light in them. The same few texts are written on a plain window, on a scaled one and
 * in a scene that is pushed and popped, so the tests differ in the surroundings and not in the
 * content. Two nested scroll views serve in the same way to check clipping in a window and in a
 * canvas.
 */
#include "engine/controls/ScrollView.h"
#include "engine/nodes/Layer.h"
#include "engine/render/Canvas.h"
#include "engine/text/Label.h"
#include "tests/support/Golden.h"
#include "tests/support/Screen.h"
#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

Label* write(Node* on, const char* text, const char* font, float size, Vec2 place) {
    Label* label = Label::create(text, font, size);
    label->setPosition(place);
    on->add(label);
    return label;
}

// The three labels cover plain Latin, Arabic inside a Latin line, and Latin and Chinese wrapped in
// a box. Changing one of them changes the golden pictures of both window sizes.
void writeTexts(Node* on) {
    on->add(ColorLayer::create(Color4(40, 60, 80)));
    write(on, "Plumvale 1,234", "Quicksand-Bold", 22, {100, 105});
    write(on, "Go \u0645\u0631\u062d\u0628\u0627 \u0628\u0643\u0645 on", "DejaVu Sans", 16, {100, 80})
        ->setColor({255, 220, 80});
    Label* box = write(on, "Words wrap, 汉字之间也换行。", "Quicksand-Bold", 13, {100, 35});
    box->setDimensions(120, 60);
    box->setHorizontalAlignment(HAlign::right);
    box->setVerticalAlignment(VAlign::center);
    box->setOpacity(160);
}

TEST(LabelLook, writesAllScripts) {
    Screen screen(200, 120);
    writeTexts(screen.scene);
    // The picture compared below comes from a second look, when the texts have been drawn once
    // already.
    screen.look();
    EXPECT_TRUE(looksLike("texts", screen.look()));
}

// The same points on a window of twice the pixels: bigger letters, not bigger pixels.
TEST(LabelLook, staysSharpWhenTheWindowIsScaled) {
    Screen screen(400, 240);
    // 400 by 240 pixels for 200 by 120 points, so a point is 2 pixels wide.
    stage().setDesignSize({200, 120}, Fit::width);
    writeTexts(screen.scene);
    screen.look();
    EXPECT_TRUE(looksLike("texts-twice", screen.look()));
}

TEST(LabelLook, borrowsSignsAsHeavyAsItsOwnFont) {
    // Adds up the red of each pixel as a measure of how heavy the strokes are. Every call has a
    // screen of its own, so nothing from an earlier text is counted.
    const auto ink = [](const char* text, const char* font) {
        Screen screen(120, 60);
        write(screen.scene, text, font, 30, {60, 30});
        const Image* picture = screen.look();
        const Bytes& pixels = picture->getPixels();
        double sum = 0;
        for (size_t red = 0; red < pixels.size(); red += size_t(picture->getBytesPerPixel())) sum += pixels[red];
        return sum;
    };
    // These scripts are borrowed from other fonts. If the same substitute served both weights, the
    // sums would be equal and miss the factor of 1.2.
    for (const char* text : {"Играть", "العب", "开始"})
        EXPECT_GT(ink(text, "Quicksand-Bold"), 1.2 * ink(text, "Quicksand-Regular")) << text;
}

TEST(LabelLook, blendsBothWaysAlike) {
    Image* pictures[2];
    for (const bool straight : {false, true}) {
        Screen screen(100, 30);
        Label* label = write(screen.scene, "Blend", "Quicksand-Bold", 22, {50, 15});
        label->setOpacity(120);
        if (straight) label->setBlendFunc(BlendFunc::straight());
        pictures[straight] = screen.look();
        // The picture is needed after this screen is gone, so it is held here and released after
        // the comparison.
        pictures[straight]->retain();
    }
    EXPECT_TRUE(golden::same(pictures[0], pictures[1], {0, 0}));
    for (Image* picture : pictures) picture->release();
}

// Two letters from a picture: a red square as "A", a green one, lower, as "1".
TEST(LabelLook, writesWithBitmapFonts) {
    TempFolder folder;
    Bytes pixels;
    for (int y = 0; y < 16; ++y)
        for (int x = 0; x < 32; ++x)
            pixels.insert(pixels.end(), {uint8_t(x < 16 ? 255 : 0), uint8_t(x < 16 ? 0 : 255), 0, 255});
    folder.write("digits.png", asText(images::encodePng(pixels, 32, 16, true)));
    folder.write("digits.font", "font size=20 line=24 base=18 image=digits.png\n"
                                "char id=65 x=0 y=0 w=16 h=16 dx=0 dy=0 step=20\n"
                                "char id=49 x=16 y=0 w=16 h=16 dx=0 dy=4 step=20\n");
    // The assets are looked for in the temporary folder, where both the font and the picture it
    // names were written.
    StartOptions options = Screen::options(80, 40);
    options.assets = folder.path();
    Runner runner(options);
    Label* label = Label::fromBitmapFont("digits.font", "A1A");
    // Three steps of 20 make 60, and one line is 24 high. The font's own size is 20, so asking for
    // 40 further down doubles both.
    EXPECT_EQ(label->getContentSize(), Size(60, 24));
    label->setPosition(40, 20);
    Scene* scene = Scene::create();
    scene->add(label);
    stage().run(scene);
    runner.step();
    EXPECT_TRUE(looksLike("bitmap-font", runner.picture()));

    label->setBitmapFont("digits.font", {}, 40);
    EXPECT_EQ(label->getContentSize(), Size(120, 48));
    label->setBitmapFont("none.font", {}, 20);
    EXPECT_GT(label->getContentSize().width, 0) << "a missing font gives the system's";
}

// The inner view reaches from 35 to 75 and the outer one ends at 60, so only 25 points of its
// width may show: a clip has to be cut by the one around it.
ScrollView* nestedViews() {
    ScrollView* outer = ScrollView::create({60, 60});
    outer->add(ColorLayer::create(Color4(80, 160, 80), Size(300, 300)));
    ScrollView* inner = ScrollView::create({40, 40});
    inner->setPosition(35, 10);
    inner->add(ColorLayer::create(Color4(200, 80, 80), Size(300, 300)));
    write(inner, "inner words", "DejaVu Sans", 12, {30, 20});
    outer->add(inner);
    return outer;
}

TEST(ScrollViewLook, clipsOnAScaledWindow) {
    Screen screen(200, 200);
    // Clips are set in points but cut pixels: the view's 60 points from 10 on are the pixels from
    // 20 to 140.
    stage().setDesignSize({100, 100}, Fit::width);
    ScrollView* view = nestedViews();
    view->setPosition(10, 30);
    screen.scene->add(view);
    screen.look();
    EXPECT_TRUE(looksLike("clipped-window", screen.look()));
}

TEST(ScrollViewLook, clipsInACanvas) {
    Screen screen(200, 200);
    stage().setDesignSize({100, 100}, Fit::width);
    ScrollView* view = nestedViews();
    view->setPosition(10, 15);
    Canvas* canvas = Canvas::create(80, 90);
    canvas->begin(ColorF(0.2f, 0.2f, 0.6f));
    // The view is in no scene; the canvas draws it directly, and its clips must follow the canvas
    // of 80 by 90 and not the window.
    canvas->draw(view);
    canvas->end();
    EXPECT_TRUE(looksLike("clipped-canvas", canvas->picture()));
}

TEST(LabelLook, leavesNothingBehind) {
    Screen screen(100, 100);
    // One look at the empty screen comes first, so that the counts already hold what the screen
    // itself needs.
    screen.look();
    const Runner::Counts before = screen.runner.counts();
    Scene* scene = Scene::create();
    writeTexts(scene);
    scene->add(nestedViews());
    stage().push(scene);
    screen.runner.run(0.1f);
    // Without this the last comparison could pass because nothing had been made at all.
    EXPECT_NE(screen.runner.counts(), before);
    stage().pop();
    screen.runner.run(0.1f);
    EXPECT_EQ(screen.runner.counts(), before);
}

}   // namespace
}   // namespace engine
