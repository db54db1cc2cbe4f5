/*
 * Checks layers and buttons that are read from small scene files: their members, timelines,
 * keyframe calls, ways of leaving and clicks. ScreenTest gives the empty scene and the helpers;
 * the fixtures built on it write their files in the constructor, so that Layer() can find them by
 * name without the ending. Callbacks fill `noted`, and the tests compare it after a number of
 * tenths. Button tests hand control events straight to the button's handler instead of making
 * touches.
 */
#include "engine/app/Stage.h"
#include "engine/controls/Control.h"
#include "engine/images/Image.h"
#include "engine/sprites/Sprite.h"
#include "engine/textures/Textures.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"
#include "game/zyr_utils/Tarnix/TarnixBtn.h"
#include "tests/zyream/SceneTest.h"

namespace zyrutils {
namespace {

using engine::Control;
using testing::ElementsAre;
using testing::IsEmpty;

// Files with timelines, read and put on stage; time goes in tenths of a second.
class ScreenTest : public SceneTest {
protected:
    ScreenTest() {
        engine::stage().run(engine::Scene::create());
        runner.step(0.1f);
    }

    // Each name lasts so long; "spark" is called at 0.2 s.
    static void addTimeline(SceneFile& scene, const std::string& name, float seconds) {
        auto& sequence = *scene.file.add_sequences();
        sequence.set_name(scene.text(name));
        // Counted after the sequence was added, so ids start at 0 and match the order in the file.
        // The -1 below is therefore no sequence's id: nothing follows this one.
        sequence.set_sequenceid(scene.file.sequences_size() - 1);
        sequence.set_chainedsequenceid(-1);
        sequence.set_duration(seconds);
        auto& call = *sequence.add_callbackkeyframes();
        call.set_time(0.2f);
        call.set_name(scene.text("spark"));
        call.set_callbacktype(1);
    }

    // Lets null through, so that the test can report it. The reference keeps the layer alive after
    // it has left the stage, when tests still ask for its parent.
    template <class T> engine::RefPtr<T> show(T* layer) {
        if (layer) engine::stage().scene()->add(layer);
        return layer;
    }

    void steps(int tenths) {
        for (int i = 0; i < tenths; ++i) runner.step(0.1f);
    }
    std::function<void()> note(const std::string& what) {
        return [this, what] { noted.push_back(what); };
    }

    std::vector<std::string> noted;
};

class TarnixLayerTest : public ScreenTest {
protected:
    // The badge says price 1 for itself and the panel says 3 where it embeds it, so the value read
    // later tells which of the two counts.
    TarnixLayerTest() {
        SceneFile badge("TarnixLayer");
        addTimeline(badge, "shine", 0.5f);
        badge.custom(badge.root(), "price", zyream::PropertyKind::Integer).set_intvalue(1);
        write("badge.zyream", badge);

        SceneFile panel("TarnixLayer");
        addTimeline(panel, "in", 1);
        // Two members share the name "icon", but only the first is a sprite: getSprite("icon")
        // would find nothing if the second took its place.
        panel.member(panel.add(panel.root(), "QxSprite"), "icon");
        panel.member(panel.add(panel.root(), "QxNode"), "icon");
        auto& place = panel.embed(panel.root(), "badge.zyream");
        panel.member(place, "badge");
        panel.custom(place, "price", zyream::PropertyKind::Integer).set_intvalue(3);
        write("panel.zyream", panel);
    }
};

TEST_F(TarnixLayerTest, knowsItsMembersAndTheirTimelines) {
    const auto panel = show(TarnixLayer::Layer("panel"));
    ASSERT_TRUE(panel);
    EXPECT_TRUE(panel->getSprite("icon")) << "the first of a name stays";
    EXPECT_FALSE(panel->getLabel("icon"));
    EXPECT_FALSE(panel->getByName("nothing"));
    TarnixLayer* badge = panel->getCoreLayer("badge");
    ASSERT_TRUE(badge);
    EXPECT_TRUE(badge->isValidAnim("shine"));
    // "in" is a timeline of the panel; an embedded layer knows only its own.
    EXPECT_FALSE(badge->isValidAnim("in"));
    EXPECT_FLOAT_EQ(badge->getAnimTime("shine"), 0.5f);
    EXPECT_EQ(badge->getCustomeProperty("price").toInt(), 3) << "who embeds a file has the last word";

    // Puts a white picture of 4 x 4 pixels, 4 bytes each, under a name that has no file. The
    // reference holds the texture while the test needs it.
    const engine::RefPtr<engine::Texture> picture =
        engine::textures().put(engine::Image::fromPixels(engine::Bytes(4 * 4 * 4, 255), 4, 4), "photo.png");
    EXPECT_TRUE(panel->setCBSpriteName("icon", "photo.png"));
    EXPECT_EQ(panel->getSprite("icon")->getSpriteFrame()->getTexture(), picture.get());
    EXPECT_FALSE(panel->setCBSpriteName("icon", "missing.png"));
    // The member exists, but it is a layer and not a sprite.
    EXPECT_FALSE(panel->setCBSpriteName("badge", "photo.png"));
}

TEST_F(TarnixLayerTest, isNothingWithoutAFileOfItsKind) {
    write("other.zyream", SceneFile("QxNode"));
    EXPECT_FALSE(TarnixLayer::Layer("other"));
    EXPECT_FALSE(TarnixLayer::Layer("missing"));
    // The file can be read, but its root is a TarnixLayer: the wrong class gives null too.
    EXPECT_FALSE(TarnixBtn::Layer("badge"));
}

TEST_F(TarnixLayerTest, callsBackWhenATimelineIsOver) {
    const auto panel = show(TarnixLayer::Layer("panel"));
    ASSERT_TRUE(panel);
    panel->playAnim("in", [this](float) { noted.push_back("in"); });
    // An unknown timeline tells its end without stopping "in" or taking its callback, which still
    // comes after 1 s.
    panel->playAnim("no such", [this](float) { noted.push_back("at once"); });
    steps(3);
    EXPECT_THAT(noted, ElementsAre("at once"));
    steps(10);
    EXPECT_THAT(noted, ElementsAre("at once", "in"));

    panel->playAnimAndRemoveSelf("in");
    // 0.8 s is short of the timeline's 1 s and 1.4 s is past it.
    steps(8);
    EXPECT_TRUE(panel->getParent());
    steps(6);
    EXPECT_FALSE(panel->getParent());
}

TEST_F(TarnixLayerTest, leavesWithoutTheTimelineThatItShouldPlayFirst) {
    const auto panel = show(TarnixLayer::Layer("panel"));
    panel->playAnimAndRemoveSelf("no such timeline");
    steps(1);
    EXPECT_FALSE(panel->getParent());
}

TEST_F(TarnixLayerTest, hearsTheKeyframesOfAllLayersOnStage) {
    const auto first = show(TarnixLayer::Layer("panel")), second = show(TarnixLayer::Layer("panel"));
    ASSERT_TRUE(first && second);
    first->setTimelineCallback("spark", note("first"));
    second->setTimelineCallback("spark", note("second"));
    first->playAnim("in");
    second->playAnim("in");
    second->playAnim("in");   // resolves the name again
    steps(5);
    // Each of the two running timelines calls "spark" once and both layers hear both calls: 2 x 2
    // notes. Playing "in" twice on the second layer starts it afresh and adds no call. The order
    // between layers is left open.
    EXPECT_THAT(noted, testing::UnorderedElementsAre("first", "first", "second", "second"));

    noted.clear();
    second->leave();
    first->playAnim("in");
    steps(5);
    // The layer that left neither calls nor hears any more, though the test still holds it.
    EXPECT_THAT(noted, ElementsAre("first"));
}

TEST_F(TarnixLayerTest, tellsItsPoolWhenItLeavesButNotWhenItMoves) {
    const auto panel = show(TarnixLayer::Layer("panel"));
    ASSERT_TRUE(panel);
    panel->setCbOnExit([this](const std::string& file, TarnixLayer* layer) {
        noted.push_back(file);
        // Clears the callback while it is running, which the layer has to bear. The note is made
        // first, since what the lambda has caught may go with it.
        layer->setCbOnExit({});   // as a pool does
    });
    panel->playAnim("in", [this](float) { noted.push_back("in"); });
    engine::Node* other = engine::Node::create();
    engine::stage().scene()->add(other);
    panel->changeToOtherParent(other);
    steps(13);
    // The move to another parent told no exit and didn't break off the timeline, whose callback
    // came after 1 s.
    EXPECT_THAT(noted, ElementsAre("in"));
    panel->leave();
    EXPECT_THAT(noted, ElementsAre("in", "panel"));
}

// --- Buttons ---

class TarnixBtnTest : public ScreenTest {
protected:
    // Both timelines call "spark", so "played" stands for either. The control's tag 7 comes back
    // as the number in "click 7".
    TarnixBtnTest() {
        SceneFile file("TarnixBtn");
        for (const char* name : {"tap", "release"}) addTimeline(file, name, 0.5f);
        write("button.zyream", file);
        button = show(TarnixBtn::Layer("button"));
        control->setTag(7);
        if (!button) return;
        button->_cbClick = [this](TarnixBtn*, int tag) { noted.push_back("click " + std::to_string(tag)); };
        button->setTimelineCallback("spark", note("played"));
    }

    // No time passes between the events; a test that needs some calls steps().
    void send(std::initializer_list<Control::Event> happenings) {
        for (const Control::Event event : happenings) button->OnClickCCBButton(control, event);
    }

    engine::RefPtr<Control> control = Control::create();
    engine::RefPtr<TarnixBtn> button;
};

TEST_F(TarnixBtnTest, clicksOnceUntilItsOwnerIsReady) {
    ASSERT_TRUE(button);
    // The second upInside has no touch of its own and must not add a click.
    send({Control::down, Control::upInside, Control::upInside});
    EXPECT_THAT(noted, IsEmpty()) << "the click comes a little later";
    steps(2);
    send({Control::down, Control::upInside});
    steps(2);
    // Looks for the click alone, because the timelines may have noted "played" as well.
    EXPECT_THAT(noted, testing::Contains("click 7").Times(1));

    // Without this the button would go on ignoring touches after its first click.
    button->ResetButton();
    send({Control::down, Control::dragInside, Control::upInside});
    steps(2);
    EXPECT_THAT(noted, testing::Contains("click 7").Times(2));
}

TEST_F(TarnixBtnTest, isNoClickWhenItWasScrolledAway) {
    ASSERT_TRUE(button);
    struct Case {
        float way;
        size_t clicks;
    };
    // A way of 50 is still a click, 51 up or down is not. The case that clicks comes last, since
    // the button takes no other click until ResetButton().
    for (const auto& c : {Case{51, 0}, Case{-51, 0}, Case{50, 1}}) {
        SCOPED_TRACE(c.way);
        noted.clear();
        button->setPosition({0, 0});
        send({Control::down});
        button->setPosition({0, c.way});
        send({Control::upInside});
        runner.step(0.05f);
        // 0.1 s is enough for the click but ends before a timeline reaches its "spark" at 0.2 s,
        // so `noted` holds clicks only.
        runner.step(0.05f);
        EXPECT_EQ(noted.size(), c.clicks);
    }
}

TEST_F(TarnixBtnTest, playsItsReleaseOnceForEachTouch) {
    ASSERT_TRUE(button);
    send({Control::down});
    steps(5);
    EXPECT_THAT(noted, ElementsAre("played")) << "tap";
    send({Control::dragOutside, Control::upOutside});
    steps(5);
    send({Control::cancelled});
    steps(5);
    // The second "played" is the release. Leaving the button and lifting the finger outside play
    // it once between them, and the late cancel adds none.
    EXPECT_THAT(noted, ElementsAre("played", "played"));
}

}   // namespace
}   // namespace zyrutils
