/*
 * Tries out the helpers that scenes lean on: sounds asked for by notification, a lid with its
 * button and timelines, touch listeners on plain nodes, the rating question, the privacy button
 * and resources loaded ahead. The tests send a notification or a tap, let the runner go on for a
 * moment and then look at what is playing, visible, loaded or written down. Calls to the Java side
 * end at a JavaSide object, whose witness notes them.
 */
#include "tests/merge6/level/Player.h"

#include "engine/audio/Audio.h"
#include "engine/controls/Control.h"
#include "engine/textures/Textures.h"
#include "game/merge6/Classes/merge6/board/GoodsSheets.h"
#include "game/merge6/Classes/merge6/scene/NodeTouches.h"
#include "game/merge6/Classes/merge6/scene/TarnixLoader.h"
#include "game/zyream/nodes/ZYRNodeButton.h"
#include "game/zyream/timeline/SoundPort.h"
#include "kits/java/JavaSide.h"

using namespace engine;
using testing::ElementsAre;
namespace notify = merge6::notify;

namespace {

using SceneTools = Player;

// Asks for the ids 0 to 99 and adds up the answers, so a sound with a higher id would not be
// counted.
int countSounds() {
    int count = 0;
    for (int id = 0; id < 100; ++id) count += audio().isPlaying(id);
    return count;
}

TEST_F(SceneTools, soundsPlayOnceEachAndFadeAway) {
    const std::string tune = "MergeRemoveRes_背景音乐.mp3";
    using zyrutils::SceneSounds;
    SceneSounds sounds;
    const auto tell = [&](std::string_view name, const std::string& value) {
        const bool taken = sounds.onNotification({.notifyName = std::string(name), .notifyParam = value});
        runner->step();
        return taken;
    };
    // With effects switched off the wish is still taken, but nothing sounds. Music doesn't ask
    // this switch, as the next lines show.
    zyream::SoundPort::plug().isSFXEnable = [] { return false; };
    EXPECT_TRUE(tell(SceneSounds::kPlaySound, tune));
    EXPECT_EQ(countSounds(), 0);
    // The numbers may be set off by full-width or plain commas. Asking for the same tune a second
    // time must not start it twice, so the count stays at 1.
    EXPECT_TRUE(tell(SceneSounds::kPlayMusic, tune + "，0.5，1"));
    EXPECT_TRUE(tell(SceneSounds::kPlayMusic, tune + ",1,1"));
    EXPECT_EQ(countSounds(), 1);
    // An empty function takes the switch away again, and the effect below may sound.
    zyream::SoundPort::plug().isSFXEnable = {};
    tell(SceneSounds::kPlaySound, "MergeRemoveRes_combo_5.mp3,1,1");

    // Both fade at the same time.
    tell(SceneSounds::kFadeOut, tune);
    // A fade of 0 seconds is over at once, while the tune, which came without a time, is still
    // fading after 0.2 seconds. That is why one sound is left at first and none later.
    tell(SceneSounds::kFadeOut, "MergeRemoveRes_combo_5.mp3,0");
    runner->run(0.2f);
    EXPECT_EQ(countSounds(), 1);
    runner->run(2);
    EXPECT_EQ(countSounds(), 0);
    // A name that isn't about sound is answered with false, which tells the caller that it was not
    // taken.
    EXPECT_FALSE(tell(notify::kQuit, ""));
}

// Whoever opens a mini-game's level plays its tune already.
TEST_F(SceneTools, onlyHomeLevelsBringTheirMusic) {
    game().createAdMerge6Game(map, 1001, {});
    runner->run(0.5f);
    EXPECT_EQ(countSounds(), 0);
    game().onAdMerge6GameQuit();
    openHomeLevel();
    EXPECT_EQ(countSounds(), 1);
}

TEST_F(SceneTools, aLidTellsItsOwnerOfOneTap) {
    TarnixLoader* lid = TarnixLoader::Layer(std::string(merge6::scene::kLock));
    ASSERT_TRUE(lid);
    map->add(lid);
    lid->setPosition({300, 600});
    std::vector<int> tags;
    lid->clickCallback = [&](TarnixLoader*, int tag) { tags.push_back(tag); };
    runner->step();
    runner->tap({300, 600});
    // The second tap comes before ResetButton() and must not be reported. After the reset one more
    // tap counts, which makes the second 104.
    runner->tap({300, 600});
    runner->run(0.3f);
    EXPECT_THAT(tags, ElementsAre(104));
    lid->ResetButton();
    runner->tap({300, 600});
    runner->run(0.3f);
    EXPECT_THAT(tags, ElementsAre(104, 104));
    // The delayed call arrives through the same clickCallback, with -1 in place of a button's tag.
    lid->clScheduOnce(0.2f);
    runner->run(0.3f);
    EXPECT_THAT(tags, ElementsAre(104, 104, -1));
    EXPECT_GT(lid->getAnimTime(std::string(merge6::scene::kUnlocks)), 0);
    // Unknown names are answered with 0 or null, so callers can ask for parts that a scene file
    // doesn't have.
    EXPECT_EQ(lid->getAnimTime("no such timeline"), 0);
    EXPECT_FALSE(lid->getSprite("no such node"));
}

TEST_F(SceneTools, plainNodesHearTouches) {
    std::string heard;
    const auto note = [&](const char* what) {
        // The listeners answer false throughout, yet the front node keeps touches inside its box
        // from the back one. So it is the flag given with the node that decides here, not this
        // answer.
        return [&heard, what](Touch*, TouchEvent*) {
            heard += what;
            return false;
        };
    };
    const auto tap = [&](Vec2 place) {
        heard.clear();
        runner->tap(place);
        runner->step();
        return heard;
    };
    const auto add = [&](int z) {
        Node* node = Node::create();
        node->setContentSize({100, 100});
        map->add(node, z);
        return node;
    };
    // Both nodes cover 0 to 100 in each direction and the front one has the higher z. At (100,100)
    // the front node keeps the touch for itself; at (101,100) it is told first, and then the back
    // node hears the beginning and the end.
    addSwallowTouchToNode_TarnixLoader(add(0), note("back "), note("ended "), false, {});
    Node* front = add(1);
    addSwallowTouchToNode_TarnixLoader(front, note("front "), {}, true, {});
    runner->step();
    EXPECT_EQ(tap({100, 100}), "front ") << "the edge counts";
    EXPECT_EQ(tap({101, 100}), "front back ended ") << "the others are told, and not kept";

    Node* child = Node::create();
    front->add(child, 5);
    addSingleTouchListener_TarnixLoader(child, note("child "), {}, {}, {}, true);
    // Switching off twice must be undone by switching on once. While the front node is off, a tap
    // inside it reaches neither its child nor the node behind it, but a tap beside it is passed on
    // as before.
    for (int twice = 0; twice < 2; ++twice) setNodeUserEnable_TarnixLoader(front, false);
    runner->step();
    EXPECT_EQ(tap({50, 50}), "");
    EXPECT_EQ(tap({200, 50}), "child front back ended ");
    setNodeUserEnable_TarnixLoader(front, true);
    runner->step();
    EXPECT_EQ(tap({50, 50}), "child front ");
}

TEST_F(SceneTools, thePlayerIsAskedOnceWhetherTheGameIsFun) {
    javaside::JavaSide java(saves / "java.settings");
    std::vector<std::string> calls;
    java.setWitness([&](const std::string& call) { calls.push_back(call); });
    // Has to be set before the level opens, since the question comes up within the first half
    // second and holds the game paused.
    settings().setInt(merge6::kHomeLevelKey, 10);
    const merge6Board* board = openHomeLevel()->getM6Board();
    runner->run(0.5f);
    EXPECT_TRUE(board->getGamePause());
    runner->tap({460, 460});   // thumbs up
    runner->run(1.5f);
    EXPECT_FALSE(board->getGamePause());
    EXPECT_THAT(calls, testing::Contains("showSelfMarket()"));

    tell(level(), notify::kQuit);
    runner->run(0.1f);
    EXPECT_FALSE(openHomeLevel()->getM6Board()->getGamePause());
}

TEST_F(SceneTools, thePrivacyButtonIsForThoseWhoHaveAChoice) {
    javaside::JavaSide java(saves / "java.settings");
    bool hasChoice = false;
    int asked = 0;
    // The answer reads hasChoice by reference, so the loop below can change it between two
    // notifications without providing the method anew.
    java.provide(javaside::kPlatform, "isPrivacySettingsButtonEnabled", "()Z", [&](auto&) {
        return java::Result{true, hasChoice, {}};
    });
    java.setWitness([&](const std::string& call) { asked += call == "showPrivacySettings()"; });
    openHomeLevel();
    auto* button = zyream::ZYRNodeButton::create();
    level()->add(button);
    // The same button is named twice on purpose. A listener added each time would make the single
    // press below count as two.
    for (const bool has : {false, true}) {
        hasChoice = has;
        level()->onNotifyDevelopment({.notifyName = std::string(notify::kPrivacyButton), .node = button});
        EXPECT_EQ(button->isVisible(), has);
    }
    button->sendEvents(Control::upInside);
    EXPECT_EQ(asked, 1) << "however often the scene has named it";
}

TEST_F(SceneTools, aLevelsPicturesComeAheadAndGoWithIt) {
    namespace sheets = board::goodssheets;
    sheets::prepareFor(22);
    runner->run(0.1f);
    EXPECT_TRUE(textures().find("goods-21.webp"));
    // Nothing runs between this request and unload(), so the pictures are not there yet. They must
    // not turn up afterwards, when nobody would let go of them.
    sheets::prepareFor(23);   // still on its way when the level goes
    sheets::unload();
    runner->run(0.1f);
    EXPECT_FALSE(textures().find("goods-21.webp"));
    EXPECT_FALSE(textures().find("goods-23.webp"));
}

TEST_F(SceneTools, thePreloadListMayComeFromAnyEditor) {
    // Four entries with mixed line ends, a repeated name, a trailing # and no line break at the
    // end. Each entry moves the progress by 1/4, the repeated one included, but the plist is kept
    // once.
    saves.write("list.txt", "gameUI.plist\r\ngameUI.plist\nMergeRemoveRes_combo_1.mp3#\nwall.png");
    ProController controller;
    std::vector<float> progress;
    // The second round starts again at 0.25 and must not add the plist to the list another time.
    for (int entry = 0; entry < 2; ++entry)
        controller.preloadResourcesWithLoading(saves / "list.txt", true, [&](float part) { progress.push_back(part); });
    EXPECT_THAT(progress, ElementsAre(0.25f, 0.5f, 0.75f, 1, 0.25f, 0.5f, 0.75f, 1));
    EXPECT_THAT(controller.getPlistFiles(), ElementsAre("gameUI.plist"));
}

}   // namespace
