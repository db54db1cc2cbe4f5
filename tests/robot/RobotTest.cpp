#include "host/robot/Robot.h"

#include "engine/actions/act.h"
#include "engine/app/Application.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/events/Touch.h"
#include "engine/text/Label.h"
#include "host/robot/Stock.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

#include <filesystem>

namespace {

using engine::Label;
using engine::Node;
using engine::Size;
using engine::Touch;
using engine::TouchEvent;
using engine::TouchListener;
using engine::Vec2;
using testing::AllOf;
using testing::HasSubstr;

// A room with a lamp to tap, a ball to drag, and a sign that tells what happened.
class Room : public engine::Application {
public:
    bool applicationDidFinishLaunching() override {
        auto* scene = engine::Scene::create();
        sign = Label::create("Good morning", "", 20);
        sign->setPosition({300, 900});
        scene->add(sign);

        Node* lamp = addThing(scene, "lamp", {100, 100});
        touch(lamp)->ended = [this](Touch*, TouchEvent*) {
            sign->setString("Lamp on");
            sign->run(engine::act::sequence(engine::act::delay(2), engine::act::hide()));
        };
        Node* ball = addThing(scene, "red ball", {300, 300});
        touch(ball)->moved = [ball](Touch* finger, TouchEvent*) { ball->setPosition(finger->getLocation()); };
        engine::stage().run(scene);
        return true;
    }
    void applicationDidEnterBackground() override {}
    void applicationWillEnterForeground() override {}

    Label* sign = nullptr;

private:
    static Node* addThing(Node* scene, const char* name, Vec2 place) {
        auto* node = Node::create();
        node->setContentSize({80, 80});
        node->setAnchorPoint({0.5f, 0.5f});
        node->setPosition(place);
        scene->add(node, 0, name);
        return node;
    }

    static TouchListener* touch(Node* node) {
        auto* listener = TouchListener::create(node, true);
        listener->began = [node](Touch* finger, TouchEvent*) {
            return node->boxInWorld().contains(finger->getLocation());
        };
        return listener;
    }
};

class RobotTest : public testing::Test {
protected:
    RobotTest() {
        engine::StartOptions options;
        options.saves = folder.path();
        options.paintWhenAsked = true;
        runner.emplace(options);
        runner->launch(std::make_unique<Room>());
    }

    bool play(const std::string& script) {
        const std::string path = folder.write("script", script);
        testing::internal::CaptureStderr();
        robot::Robot robot(*runner, folder.path());
        robot::teachStock(robot);
        robot.learn("litter",
                    [](robot::Robot&, const robot::Robot::Words&) { engine::stage().scene()->add(Node::create()); });
        const auto steps = robot::readScript(path);
        const bool well = steps && robot.play(*steps);
        told = testing::internal::GetCapturedStderr();
        return well;
    }

    TempFolder folder;
    std::optional<engine::Runner> runner;
    std::string told;
};

TEST_F(RobotTest, playsLikeAPerson) {
    EXPECT_TRUE(play(R"(
        # Remarks and empty lines are nothing to do.
        see Good morning
        tap lamp
        see Lamp on
        gone Lamp on

        tap red ball
        drag "red ball" 500 700
        drag 500 700 lamp
        shot end
    )")) << told;
    EXPECT_TRUE(std::filesystem::exists(folder / "end.png"));
}

TEST_F(RobotTest, tellsWhatWasThereInstead) {
    struct Case {
        const char* script;
        const char* reason;
    };
    for (const auto& c : {
             Case{"see Good evening", "\"Good evening\" isn't on the screen"},
             Case{"gone lamp", "\"lamp\" is still on the screen"},
             Case{"tap sofa", "\"sofa\" isn't on the screen"},
             Case{"drag red ball lamp", "\"red\" isn't on the screen"},
             Case{"drag \"red ball\" lamp sign", "too many words"},
             Case{"drag lamp", "a place is missing"},
             Case{"wait long", "a number of seconds"},
             Case{"see $nonsense", "no text has the key"},
             Case{"dance", "no such step"},
         }) {
        SCOPED_TRACE(c.script);
        EXPECT_FALSE(play(std::string("wait 0.1\n") + c.script));
        EXPECT_THAT(told, AllOf(HasSubstr("script:2: "), HasSubstr(c.reason), HasSubstr("red ball"),
                                HasSubstr("\"Good morning\""), HasSubstr("failed.png")));
    }
}

TEST_F(RobotTest, doesOtherScriptsAndTellsWhereTheyFail) {
    folder.write("light", "tap lamp\nsee Lamp on");
    EXPECT_TRUE(play("do light")) << told;
    folder.write("hide", "see Lamp on\ngone Lamp on");
    EXPECT_FALSE(play("do hide 2"));
    EXPECT_THAT(told, HasSubstr("hide:1: see Lamp on"));

    for (const auto& [script, reason] :
         {std::pair("do nothing", "nothing: can't be read"), std::pair("do light often", "a number of times"),
          std::pair("do script", "in a circle")}) {
        EXPECT_FALSE(play(script));
        EXPECT_THAT(told, HasSubstr(reason));
    }
}

TEST_F(RobotTest, noticesWhatPilesUp) {
    EXPECT_TRUE(play("stock\ndrag \"red ball\" 500 700\nstock")) << told;
    EXPECT_FALSE(play("stock\nlitter\nstock"));
    EXPECT_THAT(told, HasSubstr("nodes have piled up"));
}

TEST_F(RobotTest, learnsStepsOfAGame) {
    robot::Robot robot(*runner, folder.path());
    robot::Robot::Words heard;
    robot.learn("greet", [&](robot::Robot&, const robot::Robot::Words& words) { heard = words; });
    EXPECT_TRUE(robot.play(*robot::readScript(folder.write("script", "greet lamp 3"))));
    EXPECT_THAT(heard, testing::ElementsAre("lamp", "3"));
}

}   // namespace
