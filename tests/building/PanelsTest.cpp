/*
 * Plays the building panels through their shared manager on a running engine and looks at what is
 * on the scene afterwards. The callbacks made by note add a word to asked, so one list shows which
 * of them came back and in what order. Each runner call lets the time pass that an animation needs
 * before the next check.
 */
#include "engine/controls/EditBox.h"
#include "engine/sprites/Sprite.h"
#include "engine/textures/SpriteFrames.h"
#include "game/building/BuildingNames.h"
#include "game/building/panels/BuildingUIManger.h"
#include "game/building/panels/NewTaskLayer.h"
#include "game/zyr_utils/Tarnix/TarnixLayer.h"
#include "game/zyr_utils/popups/PopupMgr.h"
#include "tests/building/BuildingTest.h"

using namespace building;
using testing::Contains;
using testing::ElementsAre;

namespace {

class PanelsTest : public BuildingTest {
protected:
    static BuildingUIManger& panels() { return *BuildingUIManger::getInstance(); }
    std::function<void()> note(const std::string& what) {
        // The word is copied into the callback, which may run long after the call that asked for
        // it.
        return [this, what] { asked.push_back(what); };
    }
};

TEST_F(PanelsTest, turnsTheArrowsOnceAndLeavesNobodyWaiting) {
    panels().openLongPressTips({100, 200}, note("overtaken"));
    runner->run(0.4f);
    panels().openLongPressTips({300, 400}, note("played"));
    // The second round is still to be seen after 0.4 seconds and gone after 0.8.
    runner->run(0.4f);
    const engine::Node* arrows = all<zyrutils::TarnixLayer>().at(0);
    EXPECT_TRUE(arrows->isVisible());
    EXPECT_EQ(arrows->getPosition(), engine::Vec2(300, 400));
    runner->run(0.4f);
    EXPECT_FALSE(arrows->isVisible());

    panels().openLongPressTips({}, note("broken off"));
    // Closing drops the callback of the round it breaks off: "broken off" is missing from the list
    // below.
    panels().closeLongPressTips({}, note("closed"));
    runner->run(1);
    home().setBuildingDelegate(nullptr);
    // Without a delegate the callback has to come within the call itself, as no time passes before
    // the check.
    panels().openLongPressTips({}, note("no place"));
    EXPECT_THAT(asked, ElementsAre("overtaken", "played", "closed", "no place"));
}

TEST_F(PanelsTest, handsATypedNameOfTenLettersToItsScripts) {
    ASSERT_TRUE(panels().openPlayerNameLayer("Ann", note("closed")));
    runner->run(0.5f);
    engine::EditBox* box = all<engine::EditBox>().at(0);
    runner->tap(box->boxInWorld().center());
    // The limit counts letters, not bytes: "Annélise-M" has ten letters, but eleven bytes in
    // UTF-8.
    runner->type("Annélise-Marie");
    runner->press(engine::Key::enter);
    runner->step();
    VorbelErrorInfo error;
    const auto* scripts = all<zyrutils::ZUVorbelLayer>().at(0)->getVorbelZyrManager();
    EXPECT_EQ(scripts->getCoderString(naming::kName, error), "Annélise-M");

    zyrutils::PopupMgr::getInstance()->closePopup(naming::kWindow);
    // The popup needs time to close before its callback and the empty scene can be checked.
    runner->run(0.5f);
    EXPECT_THAT(asked, ElementsAre("closed"));
    EXPECT_TRUE(scene->getChildren().empty());
}

TEST_F(PanelsTest, tellsOfTwoNewTasksAtMostOnOnePanel) {
    const auto tip = [](const char* words) { return NewTaskTipData{words, "task_plant.png", "bi-taskboard.plist"}; };
    const auto texts = [this] {
        std::vector<std::string> shown;
        for (const engine::Label* label : all<engine::Label>()) {
            // Labels that are there but hidden do not count, such as a second line without a task.
            if (label->isShown()) shown.push_back(label->getString());
        }
        return shown;
    };
    panels().showNewTaskLayer({});
    EXPECT_TRUE(scene->getChildren().empty());
    panels().showNewTaskLayer({tip("one"), tip("two"), tip("three")});
    EXPECT_THAT(texts(), ElementsAre("one", "two"));
    // One tip after two: the "two" of the call before must not stay on show.
    panels().showNewTaskLayer({tip("alone")});
    EXPECT_THAT(texts(), ElementsAre("alone"));
    EXPECT_THAT(all<engine::Sprite>(), Contains(testing::Property(&engine::Sprite::getSpriteFrame,
                                                                  engine::spriteFrames().find("task_plant.png"))));
}

}   // namespace
