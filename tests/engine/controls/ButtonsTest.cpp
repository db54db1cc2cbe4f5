/*
 * Drives controls with scripted touches and checks what they report, how large they are and
 * whether they survive their own callbacks. A TouchScreen supplies runner and scene, puts a
 * control at a position and plays scripts such as "down 150 150, up". Callbacks write into local
 * strings or counters, which are then compared. Most controls are centred at (150, 150), so the
 * same touch hits them.
 */
#include "engine/actions/act.h"
#include "engine/controls/Button.h"
#include "engine/controls/Menu.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Widgets.h"
#include "tests/engine/controls/TouchScreen.h"
#include "tests/support/ScaleProbe.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

SpriteFrame* picture(float side) {
    // 2 × 2 white pixels of four bytes make 16. The size in points is given separately, so a tiny
    // texture serves for a picture of any side.
    const std::vector<uint8_t> pixels(16, 255);
    Texture* texture = Texture::fromPixels(pixels.data(), 2, 2, Size(side, side), true);
    return SpriteFrame::create(texture, Rect(0, 0, side, side));
}

// 100 × 100 points with its corner at (100, 100).
Button* squareButton() {
    Button* button = Button::create();
    button->setPreferredSize({100, 100});
    return button;
}

TEST(Button, tellsWhatTheFingerDoes) {
    struct Case {
        const char *what, *touches, *events;
    };
    for (const auto& c : {
             // The numbers are the event bits in the order in which they are sent. In the long
             // case, down sends 1, a move inside 2, the step out 16, a further move outside 4, the
             // way back in 8 and up 32. A release outside sends 64 and a cancel 128.
             Case{"a tap", "down 150 150, up", "1 32 "},
             Case{"beside it", "down 50 50, up", ""},
             Case{"its edge belongs to it", "down 100 200, up", "1 32 "},
             Case{"out and in again", "down 150 150, move 160 150, move 250 150, move 260 150, move 150 150, up",
                  "1 2 16 4 8 32 "},
             Case{"released outside", "down 150 150, move 250 150, up", "1 16 64 "},
             Case{"taken away", "down 150 150, cancel", "1 128 "},
             Case{"a second finger changes nothing", "down 150 150, down2 160 160, move2 300 300, up2, up", "1 32 "},
         }) {
        SCOPED_TRACE(c.what);
        TouchScreen screen;
        Button* button = screen.put(squareButton(), {150, 150});
        std::string events;
        button->addTarget(
            nullptr, [&](Ref*, uint32_t event) { events += std::to_string(event) + " "; }, Control::allEvents);
        screen.play(c.touches);
        EXPECT_EQ(events, c.events);
    }
}

// Switching a button off stops new presses, not the one under way: the first up still counts, the
// second tap does not.
TEST(Button, finishesAPressDuringWhichItWasSwitchedOff) {
    TouchScreen screen;
    Button* button = screen.put(squareButton(), {150, 150});
    int taps = 0;
    button->addTarget(
        nullptr, [&](Ref*, uint32_t) { ++taps; }, Control::upInside);
    screen.play("down 150 150");
    button->setEnabled(false);
    screen.play("move 150 150, up, down 150 150, up");
    EXPECT_EQ(taps, 1);
}

TEST(Button, takesTouchesOnlyWhereItCanBeSeenAndPressed) {
    TouchScreen screen;
    // The handle keeps the button alive while it changes from the scene to the scroll view.
    RefPtr<Button> button(screen.put(squareButton(), {150, 150}));
    int taps = 0;
    button->addTarget(
        nullptr, [&](Ref*, uint32_t) { ++taps; }, Control::upInside);
    const auto tapped = [&] {
        taps = 0;
        screen.play("down 150 150, up");
        return taps == 1;
    };
    EXPECT_TRUE(tapped());
    button->setEnabled(false);
    EXPECT_FALSE(tapped());
    button->setEnabled(true);
    screen.scene->setVisible(false);
    EXPECT_FALSE(tapped());
    screen.scene->setVisible(true);

    // In a scroll view that shows only the lower half of the screen's left side.
    ScrollView* view = screen.put(ScrollView::create({400, 140}));
    view->add(button);
    screen.runner.step();
    // The view reaches up to y = 140. The touch at 150 is inside the button, which spans 100 to
    // 200, but in its clipped part. Without clipping the same touch counts.
    EXPECT_FALSE(tapped());
    view->setClipping(false);
    EXPECT_TRUE(tapped());
}

TEST(Button, growsUnderTheFingerAndKeepsItsOwnScale) {
    TouchScreen screen;
    RefPtr<Button> button(screen.put(squareButton(), {150, 150}));
    button->setScale(0.5f);
    const RefPtr<ScaleProbe> drawn(ScaleProbe::on(button));
    screen.play("down 150 150, wait 0.1");
    // A pressed button is drawn 1.1 times as large as its own scale: 0.5 × 1.1 = 0.55.
    EXPECT_NEAR(drawn->scale.x, 0.55f, 1e-5f);
    screen.play("up, wait 0.1");
    EXPECT_NEAR(drawn->scale.x, 0.5f, 1e-5f);

    // A panel that closes while its button is pressed can be opened again.
    screen.play("down 150 150, wait 0.1");
    // Leaving the scene ends the press without an up, so both highlight and growth have to be
    // taken back here.
    button->leave();
    EXPECT_FALSE(button->isHighlighted());
    screen.put(button.get(), {150, 150});
    EXPECT_NEAR(drawn->scale.x, 0.5f, 1e-5f);
}

// The press and an action both work on the size. Wherever the touch falls within the 0.2 s from
// 0.34 to 1, the result has to be the action's final 1, times 1.1 while held. A press that
// remembered the size at its start would bring back a half-grown button.
TEST(Button, hasTheSizeThatItsSceneGivesItWheneverItIsTouched) {
    struct Case {
        const char *what, *touches;
        float held;
    };
    for (const auto& c : {
             Case{"before it pops in", "down 150 150, wait 0.5", 1.1f},
             Case{"half-way", "wait 0.1, down 150 150, wait 0.5", 1.1f},
             Case{"and let go half-way", "wait 0.1, down 150 150, wait 0.05, up, wait 0.5", 1},
             Case{"at its end", "wait 0.18, down 150 150, wait 0.5", 1.1f},
         }) {
        SCOPED_TRACE(c.what);
        TouchScreen screen;
        Button* button = screen.put(squareButton(), {150, 150});
        button->setScale(0.34f);
        const ScaleProbe* drawn = ScaleProbe::on(button);
        button->run(act::scaleTo(0.2f, 1));
        screen.play(c.touches);
        EXPECT_NEAR(drawn->scale.x, c.held, 1e-5f);
        button->haltAll();   // as a timeline does that begins anew
        screen.play("up, wait 0.1");
        // Compared exactly: growing and shrinking must leave no rounding error in the scale.
        EXPECT_EQ(drawn->scale.x, 1);

        // Also while it is held, whatever that size is.
        screen.play("down 150 150, wait 0.1");
        button->setScaleX(1.1f);
        screen.play("wait 0.1, up, wait 0.1");
        // A scale set during the press is kept after it. Here x happens to be 1.1, the same as the
        // growth, and must still not be mistaken for it.
        EXPECT_EQ(drawn->scale, Vec2(1.1f, 1));
    }
}

TEST(Button, isAsBigAsItsTitleAndBackgroundWant) {
    TouchScreen screen;
    Button* button = Button::create("Play", "", 30);
    const Size title = button->getContentSize();
    EXPECT_GT(title.width, 30);
    EXPECT_EQ(title, button->getTitleLabel()->getContentSize());

    button->setBackgroundFrame(picture(90));
    EXPECT_EQ(button->getContentSize(), Size(90, 90));
    button->setPreferredSize({200, 50});
    // A preferred size beats the background's 90 × 90 even where it is smaller, and the background
    // is stretched to it.
    EXPECT_EQ(button->getContentSize(), Size(200, 50));
    EXPECT_EQ(button->getBackground()->getContentSize(), Size(200, 50));

    button->setTitle("Wait", Control::disabled);
    // A state without a title of its own falls back to the normal one.
    EXPECT_EQ(button->getTitle(Control::highlighted), "Play");
    button->setEnabled(false);
    EXPECT_EQ(button->getTitleLabel()->getString(), "Wait");
}

TEST(Menu, activatesTheItemOnWhichAFingerStartsAndEnds) {
    struct Case {
        const char *what, *touches, *activated;
    };
    for (const auto& c : {
             Case{"the front one", "down 150 150, up", "front "},
             Case{"the back one, where it looks out", "down 110 150, up", "back "},
             Case{"slid off", "down 150 150, move 300 300, up", ""},
             Case{"off and back", "down 150 150, move 300 300, move 160 160, up", "front "},
             Case{"taken away", "down 150 150, cancel", ""},
             Case{"none there", "down 300 300, move 150 150, up", ""},
         }) {
        SCOPED_TRACE(c.what);
        TouchScreen screen;
        Menu* menu = Menu::create();
        std::string activated;
        for (const char* name : {"back", "front"}) {
            ImageItem* item = ImageItem::create(picture(100));
            // The items are 100 wide and overlap: back spans 100 to 200, front 130 to 230. A touch
            // at 150 hits both and goes to front, which was added later; at 110 only back is
            // there.
            item->setPosition(name[0] == 'b' ? 150 : 180, 150);
            // The name is captured by value, because the loop variable changes before the callback
            // runs.
            item->setCallback([&, name](Ref*) { activated += std::string(name) + " "; });
            menu->add(item);
        }
        ImageItem* disabled = ImageItem::create(picture(400));
        // Added last and larger than the others, the disabled item must not take the touches meant
        // for those behind it.
        disabled->setEnabled(false);
        menu->add(disabled);
        screen.put(menu);
        screen.play(c.touches);
        EXPECT_EQ(activated, c.activated);
    }
}

TEST(CheckBox, switchesWithEachTap) {
    TouchScreen screen;
    CheckBox* box = CheckBox::create();
    box->setPicture(CheckBox::background, picture(100));
    box->setPicture(CheckBox::frontCross, picture(50));
    std::string kinds;
    box->setCallback([&](Ref*, int kind) { kinds += std::to_string(kind) + " "; });
    screen.put(box, {150, 150});
    // The pictures are kept apart from the ordinary children, so code that walks through those
    // does not meet them.
    EXPECT_TRUE(box->getChildren().empty());

    screen.play("down 150 150, up, down 150 150, up, down 150 150, move 300 300, up");
    // 0 reports switching on and 1 switching off. The third touch slides off before it ends and
    // changes nothing.
    EXPECT_EQ(kinds, "0 1 ");
    box->setSelected(true);
    EXPECT_EQ(kinds, "0 1 ") << "code tells nobody";
}

TEST(Widget, leavesProtectedChildrenWithoutParent) {
    TouchScreen screen;
    const RefPtr<Node> child(Node::create());
    {
        const auto widget = RefPtr<Widget>::adopt(new Widget);
        widget->addProtectedChild(child);
        EXPECT_EQ(child->getParent(), widget);
    }
    // The child outlives the widget, so its pointer to the parent must be cleared, and leaving
    // once more must do no harm.
    EXPECT_EQ(child->getParent(), nullptr);
    child->leave();
}

TEST(Slider, followsTheFinger) {
    TouchScreen screen;
    Slider* slider = Slider::create();
    slider->setAdaptSize(false);
    slider->setContentSize({200, 40});
    slider->setBar(picture(10));
    std::string log;
    slider->setCallback(
        [&](Ref*, int kind) { log += std::to_string(kind) + ":" + std::to_string(slider->getPercent()) + " "; });
    screen.put(slider, {200, 200});
    screen.play("down 150 200, move 150 210, move 200 200, move 900 200, up");
    // The slider spans x from 100 to 300. Down reports 1 with the old percentage, then 0 with the
    // new one: (150 - 100) / 200 = 25. The move to 150 210 changes only y and reports nothing. 900
    // is held at 100, and up reports 2.
    EXPECT_EQ(log, "1:0 0:25 0:50 0:100 2:100 ");
    log.clear();
    screen.play("down 100 200, cancel");
    // A cancel reports 3 and leaves the slider where the finger had moved it.
    EXPECT_EQ(log, "1:100 0:0 3:0 ");
}

// Whatever a tap's callback does to the screen, the control it came from bears it.
TEST(Controls, mayBeEndedByTheirOwnCallbacks) {
    using Act = std::function<void()>;
    const auto makers = std::map<std::string, std::function<Node*(Act)>>{
        {"button",
         [](Act act) {
             Button* button = squareButton();
             button->addTarget(
                 nullptr, [act](Ref*, uint32_t) { act(); }, Control::upInside);
             return button;
         }},
        {"button, at once",
         [](Act act) {
             Button* button = squareButton();
             // With all events the callback runs as early as the down, so the control may be gone
             // while its touch is still going on.
             button->addTarget(
                 nullptr, [act](Ref*, uint32_t) { act(); }, Control::allEvents);
             return button;
         }},
        {"menu",
         [](Act act) {
             Menu* menu = Menu::create();
             ImageItem* item = ImageItem::create(picture(100));
             item->setCallback([act](Ref*) { act(); });
             menu->add(item);
             return menu;
         }},
        {"check box",
         [](Act act) {
             CheckBox* box = CheckBox::create();
             box->setPicture(CheckBox::background, picture(100));
             box->setCallback([act](Ref*, int) { act(); });
             return box;
         }},
        {"slider",
         [](Act act) {
             Slider* slider = Slider::create();
             slider->setBar(picture(100));
             slider->setTouchDown([act](Ref*) { act(); });
             slider->setCallback([act](Ref*, int) { act(); });
             return slider;
         }},
    };
    // Each kind of control is combined with each way to end it: taken out itself, with its panel,
    // with all of the scene's children, or by a change of scene.
    for (const auto& [name, make] : makers)
        for (const char* what : {"control", "panel", "all", "scene"}) {
            SCOPED_TRACE(name + " ends the " + what);
            TouchScreen screen;
            Node* panel = screen.put(Node::create());
            int calls = 0;
            // Declared before make is called, since the callback refers to it and reads it only
            // when a touch comes.
            Node* control = nullptr;
            control = make([&] {
                ++calls;
                // Wrapped in a string so that the characters are compared and not the pointers.
                if (what == std::string("control")) control->leave();
                if (what == std::string("panel")) panel->leave();
                if (what == std::string("all")) screen.scene->clear();
                if (what == std::string("scene")) stage().run(Scene::create());
            });
            control->setPosition(150, 150);
            panel->add(control);
            screen.runner.step();
            screen.play("down 150 150, move 151 151, up, down 150 150, up");
            // How often the callback runs depends on the control and on what it ended, so only the
            // first call is certain. Beyond that, the touches merely have to pass without a crash.
            EXPECT_GE(calls, 1);
        }
}

TEST(Control, forgetsTargetsThatHaveEnded) {
    TouchScreen screen;
    RefPtr<Button> button(squareButton());
    // Adopted, so that clearing this handle later ends the node at once.
    auto target = RefPtr<Node>::adopt(new Node);
    int calls = 0;
    button->addTarget(
        target, [&](Ref*, uint32_t) { ++calls; }, Control::valueChanged);
    // Removes its own target in the middle of a round. The third callback must then be skipped in
    // this same round, and the next round calls none of them, so calls stays at 1.
    button->addTarget(
        target, [&](Ref*, uint32_t) { button->removeTarget(target); }, Control::valueChanged);
    button->addTarget(
        target, [&](Ref*, uint32_t) { ADD_FAILURE() << "taken off a moment ago"; }, Control::valueChanged);
    button->sendEvents(Control::valueChanged);
    button->sendEvents(Control::valueChanged);
    EXPECT_EQ(calls, 1);
    button->addTarget(
        target, [&](Ref*, uint32_t) { ++calls; }, Control::valueChanged);
    // The button does not keep its targets alive. Once the node has ended its callback is passed
    // over, without anyone having removed it.
    target = nullptr;
    button->sendEvents(Control::valueChanged);
    EXPECT_EQ(calls, 1);
}

}   // namespace
}   // namespace engine
