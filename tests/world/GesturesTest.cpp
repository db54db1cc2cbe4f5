#include "game/base_world/behaviors/AssetTouchAgent.h"
#include "tests/world/WorldTest.h"

using namespace bworld;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// With the game's own trees.
class Gestures : public WorldTest {
protected:
    void press(Vec2 place, float seconds, Vec2 slip = {}) {
        runner->touchDown(0, place);
        runner->step();
        runner->touchMove(0, place + slip);
        runner->run(seconds);
        runner->touchUp(0, place + slip);
    }
    // "sofa single_click" for each that has reached an object.
    Words arrived() {
        runner->run(0.7f);
        Words events;
        for (const std::string& line : std::exchange(heard, {})) {
            if (line.starts_with("start ")) events.push_back(line.substr(6));
        }
        return events;
    }
};

}   // namespace

TEST_F(Gestures, areTapsAndLongPressesAndNothingElse) {
    struct Case {
        const char* what;
        std::function<void()> fingers;
        Words events;
    };
    const auto down = [&](int finger, float seconds) { runner->touchDown(finger, kSofa), runner->run(seconds); };
    const Case cases[] = {
        {"a tap", [&] { press(kSofa, 0.1f); }, {"sofa single_click"}},
        {"a long press", [&] { press(kSofa, 0.8f); }, {"sofa 长按TOUCH"}},
        {"beside it", [&] { press(kSofa + Vec2(0, 80), 0.1f); }, {}},
        {"a drag",
         [&] {
             press(kSofa, 0.1f, {-30, 0});
         },
         {}},
        {"a slow drag",
         [&] {
             press(kSofa, 0.8f, {-30, 0});
         },
         {}},
        {"two fingers", [&] { down(1, 0.1f), press(kSofa, 0.8f), runner->touchUp(1, kSofa); }, {}},
        {"a finger that the system takes", [&] { down(0, 0.1f), runner->touchCancel(0); }, {}},
        {"a level that opens under the finger",
         [&] {
             down(0, 0.1f), engine::stage().push(engine::Scene::create()), runner->run(0.1f), runner->touchUp(0, kSofa),
                 engine::stage().pop();
         },
         {}},
    };
    open();
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        c.fingers();
        EXPECT_EQ(arrived(), c.events);
        // Whatever it was, the next tap counts.
        map().stopAutoScroll();
        map().setContentOffset({});
        press(kSofa, 0.1f);
        EXPECT_THAT(arrived(), ElementsAre("sofa single_click"));
    }
}

TEST_F(Gestures, landOnTheFrontMostThingThatIsThereAndWantsThem) {
    objectproto::Block& cat = addThing("cat", kSofa).mutable_blockpool()->at("cat");
    cat.set_zorder(5);
    (*cat.mutable_behaviortrees())["base"] = "block_tap";
    open();
    press(kSofa, 0.1f);
    EXPECT_THAT(arrived(), ElementsAre("cat single_click"));
    press(kSofa, 0.8f);
    EXPECT_THAT(arrived(), ElementsAre("sofa 长按TOUCH"));
    registry().setObjectShow("cat", false);
    press(kSofa, 0.1f);
    EXPECT_THAT(arrived(), ElementsAre("sofa single_click"));
}

TEST_F(Gestures, tellAnObjectsTreeWhereInTheWindowTheyWere) {
    folder.write("quiet.xml", R"(<tree agent="bworld::AssetAgent"><test var="actionType" Equal=""/></tree>)");
    (*row("tree").mutable_behaviortrees())["base"] = "quiet";
    open();
    map().setZoom(2);
    lookAt(kTree);
    press({412.5f, 600}, 0.1f);
    arrived();
    EXPECT_EQ(static_cast<Thing*>(registry().getObject("tree"))->agent->data,
              (Agent::Data{{"actType", "single_click"},
                           {"touchEvent", "1"},
                           {"touchLocationX", "412.5000000"},
                           {"touchLocationY", "600.0000000"}}));
}

TEST_F(Gestures, maySeeTheirBlockOrTheirManagerEnd) {
    open();
    runner->touchDown(0, kSofa);
    runner->step();
    AssetTouchMgr* gestures = AssetTouchMgr::getInstance();
    EXPECT_TRUE(gestures->isHasDetectReceiver(0, kSofa));
    registry().removeObject("sofa");
    runner->step();
    gestures->handleTouchEvent(0, kSofa, AssetTouchEvent_SUCCESS);
    AssetTouchMgr::destroyInstance();
    runner->touchUp(0, kSofa);
    EXPECT_THAT(arrived(), IsEmpty());
}

TEST_F(Gestures, knowWhenAnotherHasWon) {
    open();
    const OwnedAgent<AssetTouchAgent> tap(behaviac::Agent::Create<AssetTouchAgent>()),
        hold(behaviac::Agent::Create<AssetTouchAgent>());
    hold->detectType = 1;
    hold->setDetectStatus(SUCCESS);
    hold->setDetectStatus(FAILURE);
    EXPECT_EQ(hold->getDetectStatus(), SUCCESS);
    EXPECT_EQ(tap->getDetectStatus(), INVALID);
    EXPECT_TRUE(tap->isHasSuccessDetect());
    EXPECT_FALSE(hold->isHasSuccessDetect());

    const Location a{4, 5}, b{1, 9};
    EXPECT_EQ(tap->getDistance(&a, &b), 5);
    EXPECT_EQ(tap->getDistance(&a, nullptr), 0);
}
