/*
 * Checks how a TarnixSpine plays animations, tells their ends, goes on to the next and passes on
 * events. The fixture builds the figure from skeleton text with nothing to draw, so only names and
 * times matter. Tests start an animation, let tenths of a second pass and compare `noted`, which
 * the callbacks fill. The last test instead reads the figure from a scene file, with its loader
 * registered first.
 */
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "game/zyr_utils/Tarnix/TarnixSpine.h"
#include "game/zyream/timeline/SoundPort.h"
#include "tests/zyream/SceneTest.h"

#include <gmock/gmock.h>
#include <string>
#include <vector>

namespace zyrutils {
namespace {

using testing::ElementsAre;

// A figure without parts that can wave for half a second, jump for a second and hum.
class FigureTest : public testing::Test {
protected:
    // A constructor can't use ASSERT_TRUE, so a figure that couldn't be made is passed over here
    // and each test checks it first.
    FigureTest() {
        engine::SkeletonSheet* sheet = engine::SkeletonSheet::parse(R"({"pages": []})", "a.atlas");
        engine::SkeletonData* data = engine::SkeletonData::parse(R"({"size": [1, 1], "bones": [{"name": "root"}],
            "slots": [], "skins": {}, "animations": {"wave": {"seconds": 0.5}, "jump": {"seconds": 1},
            "hum": {"seconds": 1, "events": [[0.2, "Play_hum.wav", "hum.wav"], [0.4, "breath"]]}}})",
                                                                 "a.skel", sheet);
        figure = TarnixSpine::createWithData(data);
        engine::stage().run(engine::Scene::create());
        if (figure) engine::stage().scene()->add(figure);
        runner.step(0.1f);
    }

    // Small steps instead of one long one, so that ends and events come one after another, as in
    // play.
    void steps(int tenths) {
        for (int i = 0; i < tenths; ++i) runner.step(0.1f);
    }
    TarnixSpine::Done note(const std::string& what) {
        return [this, what] { noted.push_back(what); };
    }

    // The fixed seed makes the choices by chance the same in each run.
    engine::Runner runner{{.graphics = false, .seed = 1}};
    engine::RefPtr<TarnixSpine> figure;
    std::vector<std::string> noted;
};

TEST_F(FigureTest, tellsTheEndOfWhatItPlays) {
    ASSERT_TRUE(figure);
    figure->playAnim("wave", note("looped"), false, true);
    // 1.2 s hold the loop's ends at 0.5 s and 1.0 s; the third would come at 1.5 s.
    steps(12);
    EXPECT_THAT(noted, ElementsAre("looped", "looped"));

    noted.clear();
    // Still a loop, but the last argument lets only its first end be told.
    figure->playAnim("wave", note("once"), false, true, 0, true);
    steps(12);
    EXPECT_THAT(noted, ElementsAre("once"));

    // The third argument takes the figure off its parent at the end of the animation.
    figure->playAnim("wave", note("last"), true);
    steps(8);
    EXPECT_THAT(noted, ElementsAre("once", "last"));
    EXPECT_FALSE(figure->getParent());
}

TEST_F(FigureTest, startsTheNextAnimationFromTheEndOfADelayedOne) {
    ASSERT_TRUE(figure);
    figure->playAnim("jump", {}, false, true);
    // Runs inside the end of the delayed wave, so the callback set here must survive the clearing
    // up of the old one.
    const auto goOn = [this] { figure->playAnim("wave", note("waved"), false, false, 0, true); };
    figure->playAnim("wave", goOn, false, false, 0.5f, true);
    steps(3);
    EXPECT_EQ(figure->getRunningSequenceName(), "jump");
    // 2.3 s in all: 0.5 s of delay and two waves of 0.5 s are over after about 1.5 s.
    steps(20);
    EXPECT_THAT(noted, ElementsAre("waved"));
}

TEST_F(FigureTest, tellsEachEndAndRunsBackwards) {
    ASSERT_TRUE(figure);
    figure->playAnimN(
        "wave", [this](engine::Node* node) { noted.push_back(node == figure ? "waved" : "who?"); }, false, true);
    steps(12);
    EXPECT_THAT(noted, ElementsAre("waved", "waved"));

    noted.clear();
    figure->playBackAnim("jump", note("back"), true);
    steps(5);
    // The tolerance allows for one step of 0.1 s more or less.
    EXPECT_NEAR(figure->track(0)->getTime(), 0.5f, 0.11f);
    EXPECT_THAT(noted, testing::IsEmpty());
    steps(7);
    EXPECT_THAT(noted, ElementsAre("back"));
    EXPECT_FALSE(figure->getParent());
}

TEST_F(FigureTest, endsWhatItDoesNotKnowAndMovesOn) {
    ASSERT_TRUE(figure);
    figure->playAnim("jump", note("jumped"), false, true);
    figure->playAnim("dance", note("danced"));
    steps(15);
    // The unknown animation ends at once and leaves "jump" running, but its callback has replaced
    // the old one: "jumped" is missing although the loop has passed its end at 1 s.
    EXPECT_THAT(noted, ElementsAre("danced"));
    EXPECT_EQ(figure->getRunningSequenceName(), "jump");

    // The second list holds weights. The unknown name is by far the likelier choice, and still the
    // figure must come to "wave".
    figure->playAnimInRangeWithArray({"dance", "wave"}, {100, 1});
    steps(15);
    EXPECT_EQ(figure->getRunningSequenceName(), "wave");

    figure->playAnim("dance", {}, true);
    steps(3);
    EXPECT_FALSE(figure->getParent());
}

TEST_F(FigureTest, makesItsSoundsUnlessThePlayerWantsNone) {
    ASSERT_TRUE(figure);
    bool isOn = true;
    zyream::SoundPort::plug().isSFXEnable = [&] { return isOn; };
    zyream::SoundPort::plug().postEvent = [this](const std::string& event, bool) { noted.push_back(event); };
    for (const bool on : {true, false}) {
        isOn = on;
        figure->playAnim("hum");
        figure->setEventCallBack([this](engine::Track*, const char* event) { noted.push_back(event); });
        steps(12);
    }
    // With sound on, the event with a file goes to postEvent without its ".wav", and only "breath"
    // reaches the event callback. With sound off, "breath" alone is left.
    EXPECT_THAT(noted, ElementsAre("Play_hum", "breath", "breath"));
}

TEST_F(FigureTest, idlesByChance) {
    ASSERT_TRUE(figure);
    // Weight 0 rules "wave" out. 2.5 s is longer than two jumps, so the choice has to hold when it
    // is made again.
    figure->playAnimInRangeWithArray({"wave", "jump"}, {0, 1});
    steps(25);
    EXPECT_EQ(figure->getRunningSequenceName(), "jump");
    // "wave" is the only animation whose name has "wa" in it.
    figure->playAnimInRange("wa");
    steps(25);
    EXPECT_EQ(figure->getRunningSequenceName(), "wave");
}

using SceneFigureTest = SceneTest;

TEST_F(SceneFigureTest, movesAsItsFileSays) {
    folder.write("a.atlas", R"({"pages": []})");
    folder.write("a.skel", R"({"size": [1, 1], "bones": [{"name": "root"}], "slots": [], "skins": {},
        "animations": {"wave": {"seconds": 0.5}}})");
    const auto library = zyream::NodeLoaderLibrary::getInstance();
    library->registerNodeLoader("Figure", engine::RefPtr<zyream::NodeLoader>::adopt(new TarnixSpineLoader));
    for (const float scale : {2.f, 0.f}) {
        SceneFile scene("Figure");
        for (const auto& [name, text] :
             {std::pair{"jsonName", "a.skel"}, {"atlasName", "a.atlas"}, {"curAnimName", "wave"}})
            scene.set(scene.root(), name, zyream::PropertyKind::String).set_intvalue(scene.text(text));
        scene.set(scene.root(), "spineScale", zyream::PropertyKind::FloatScale).set_floatvalue(scale);
        scene.set(scene.root(), "loop", zyream::PropertyKind::Check).set_boolvalue(true);
        const auto* figure = readAs<TarnixSpine>(scene);
        ASSERT_TRUE(figure);
        EXPECT_EQ(figure->getRunningSequenceName(), scale > 0 ? "wave" : "");
        // At scale 0 nothing plays and there may be no track, hence the test for null before
        // isLoop(). The empty log below shows that this is no error.
        EXPECT_EQ(figure->track(0) && figure->track(0)->isLoop(), scale > 0);
    }
    EXPECT_THAT(logged, testing::IsEmpty());
}

}   // namespace
}   // namespace zyrutils
