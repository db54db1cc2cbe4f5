/*
 * Loads a real popup from the game's assets and plays it through: it is opened by a named script,
 * filled with a variable from code and closed by a tap. The screen must be on the stage and the
 * test must be its notify delegate before a script runs, which open() sees to.
 */
#include "engine/controls/Control.h"
#include "engine/text/Label.h"
#include "tests/zyream/SceneTest.h"
#include "tests/zyream/script/Scripts.h"

using namespace engine;
using namespace zyream;

namespace {

// A whole screen of the game as a player meets it: file, timelines and scripts together.
class PopupTest : public ScriptTest {
protected:
    RefPtr<VorbelZyrManager> open(const std::string& file) {
        files().addSearchPath(ASSETS "/");
        const auto reader = RefPtr<ZYRReader>::adopt(new ZYRReader(NodeLoaderLibrary::getInstance()));
        Node* screen = reader->readNodeGraphFromFile(file);
        // A file that can't be read gives a null manager, which the test asserts on before using
        // it.
        if (!screen) return nullptr;
        stage().scene()->add(screen);
        reader->getVorbelZyrManager()->setNotifyDelegate(this);
        return reader->getVorbelZyrManager();
    }
};

TEST_F(PopupTest, opensTellsAndCloses) {
    const RefPtr<VorbelZyrManager> popup = open("popupLayer_noStarByTask");
    ASSERT_TRUE(popup);
    // The variable is set while the script is notifying, so the steps after it already find the
    // text for the label.
    onSay["初始化程序变量"] = [&] { popup->setCoderDataVar("P-描述", "Two more stars"); };
    popup->runBehaviacWhitFunName("初始化面板");
    EXPECT_EQ(said, "初始化程序变量");
    VorbelErrorInfo error;
    auto* words = dynamic_cast<Label*>(popup->getNodeByKey("words", error));
    ASSERT_TRUE(words);
    EXPECT_EQ(words->getString(), "Two more stars");
    frames(30);

    said.clear();
    auto* button = dynamic_cast<Control*>(popup->getNodeByKey("closeBtn", error));
    ASSERT_TRUE(button);
    button->sendEvents(Control::upInside);
    EXPECT_EQ(said, "") << "first the panel shrinks";
    // The closing notification comes after the shrinking, not with the tap, so frames must pass
    // before it is heard.
    frames(30);
    EXPECT_EQ(said, "成功关闭面板");
}

}   // namespace
