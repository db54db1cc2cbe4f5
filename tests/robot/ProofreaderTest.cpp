#include "host/robot/Proofreader.h"

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/nodes/Layer.h"
#include "engine/text/Label.h"
#include "host/robot/Robot.h"
#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr char kTable[] = R"(<plist version="1.0"><dict>
<key>limit</key><dict><key>en</key><string>Limit</string><key>de</key><string>Höchstgeschwindigkeit</string></dict>
<key>new</key><dict><key>en</key><string>New</string></dict>
</dict></plist>)";

// Words in the middle of a card, in a game that is played in English.
struct Card {
    Node* card = ColorLayer::create(Color4(255, 255, 255), {400, 100});
    Label* words = write("Limit", 200);

    Label* write(const char* text, float x) {
        Label* label = Label::create(text, "DejaVu Sans", 20);
        label->setPosition(x, 50);
        card->add(label);
        return label;
    }
};

std::string findings(void (*change)(Card&)) {
    const TempFolder assets;
    assets.write("ZyrLocalization.plist", kTable);
    Runner runner({.graphics = false, .assets = assets.path()});
    Scene* scene = Scene::create();
    Card card;
    change(card);
    scene->add(card.card);
    stage().run(scene);
    runner.step();

    const std::string before = card.words->getString();
    std::string found;
    try {
        robot::proofread(engine::stage().scene());
    } catch (const robot::Robot::Failure& failure) {
        found = failure.reason;
    }
    EXPECT_EQ(card.words->getString(), before);
    return found;
}

TEST(Proofreader, findsWhatDoesNotFitInAnotherLanguage) {
    struct Case {
        void (*change)(Card&);
        const char* found;
    };
    for (const auto& c : {
             Case{[](Card&) {}, ""},
             Case{[](Card& c) { c.words->setDimensions(150, 0); }, R"("Höchstgeschwindigkeit" breaks inside a word)"},
             Case{[](Card& c) { c.words->setPositionX(340); }, R"("Höchstgeschwindigkeit" leaves its picture)"},
             Case{[](Card& c) { c.card->setPositionX(-150); }, R"("Höchstgeschwindigkeit" leaves the window)"},
             Case{[](Card& c) { c.write("50", 280); }, R"("Höchstgeschwindigkeit" runs into a neighbour)"},
             Case{[](Card& c) { c.words->setString("Stop"); }, R"("Stop" is no text of the game's table)"},
             Case{[](Card& c) { c.words->setString("New"); }, R"("New" lacks de)"},
             Case{[](Card& c) {
                      c.words->setPositionX(340);
                      c.card->setVisible(false);
                  },
                  R"("Höchstgeschwindigkeit" leaves its picture)"},
         })
        EXPECT_EQ(findings(c.change), c.found);
}

}   // namespace
