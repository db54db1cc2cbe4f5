/*
 * Exercises ZyrWise, through which events, banks, switches, states and parameters reach the sound
 * Player, on a Runner without graphics. The fixture fills a temporary asset folder with small
 * banks and starts a Runner on it. Tests then judge a call by its result, by the state of the
 * Player beneath, and by ends, a counter that callbacks raise. Callbacks come while the runner
 * advances, so a test posts, runs for a chosen time and compares the counter. Two further tests go
 * without the fixture: one posts the events of the sample banks, the other stores numbers with
 * JsonData.
 */
#include "game/audio/ZyrWise.h"

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/nodes/Scene.h"
#include "game/audio/PloxWwise.h"
#include "game/zyream/script/ScriptPort.h"
#include "game/zyream/timeline/SoundPort.h"
#include "kits/sound/NameHash.h"
#include "kits/sound/Player.h"
#include "tests/support/Banks.h"
#include "tests/support/Sounds.h"
#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace engine;
using sound::Bus;

namespace {

// The sound comes from wavFile(0.2): after running 0.1 it still plays, after 0.3 it is over. The
// times in the tests below are chosen around that.
constexpr const char* kPlay = R"({"play": "short.ogg", "bus": "effects"})";
// "song" loops, so its callbacks come after a stop and not by waiting. The four mute events carry
// no sound, they switch one bus each.
const std::map<std::string, std::string> kEvents{
    {"pop", kPlay},
    {"song", R"({"play": "short.ogg", "bus": "music", "loop": true})"},
    {"muteBGM", R"({"mute": "music"})"},
    {"unmuteBGM", R"({"unmute": "music"})"},
    {"muteSFX", R"({"mute": "effects"})"},
    {"unmuteSFX", R"({"unmute": "effects"})"},
};
const std::map<std::string, std::string> kOtherEvents{{"ding", kPlay}, {"drive", kPlay}};
// Tab-separated sections, each closed by an empty line. The Notes column links a group to the
// event that owns it: ding owns Combo and Weather, drive owns Speed. Setting a value in a group
// also plays its owner, which setsSwitchesStatesAndParameters depends on.
constexpr const char* kGroups = "Switch Group\tID\tName\t\t\tWwise Object Path\tNotes\r\n"
                                "\t55\tCombo\t\t\t\\test\\Combo\tding\r\n\r\n"
                                "Switch\tID\tName\tSwitch Group\r\n\t56\tCombo3\tCombo\r\n\r\n"
                                "State Group\tID\tName\t\t\tWwise Object Path\tNotes\r\n"
                                "\t57\tWeather\t\t\t\\test\\Weather\tding\r\n\r\n"
                                "State\tID\tName\tState Group\r\n\t58\tRain\tWeather\r\n\r\n"
                                "Game Parameter\tID\tName\t\t\tWwise Object Path\tNotes\r\n"
                                "\t59\tSpeed\t\t\t\\test\\Speed\tdrive\r\n\r\n";

class ZyrWiseTest : public testing::Test {
protected:
    // Several tests provoke errors on purpose, so the log is silenced first. The files are in
    // place before start() because the runner is given this folder.
    ZyrWiseTest() {
        setLogSink([](const std::string&) {});
        assets.write("Res_Sound/Init.bnk", bankFile({}));
        assets.write("Res_Sound/short.ogg", wavFile(0.2));
        assets.write("Res_Sound/Main.bnk", bankFile(kEvents));
        assets.write("Res_Sound/Main.txt", bankTable(kEvents));
        assets.write("Res_Sound/Other.bnk", bankFile(kOtherEvents));
        assets.write("Res_Sound/Other.txt", bankTable(kOtherEvents, kGroups));
        start();
    }
    // The runner goes first, so that anything logged while it shuts down still meets the silent
    // sink.
    ~ZyrWiseTest() override {
        runner = nullptr;
        setLogSink({});
    }

    // The old runner is released on its own line because make_unique would otherwise build the new
    // one while the old one still lives. Both folders stay the same, so a second call acts like a
    // restart of the application with its saves kept.
    void start() {
        runner = nullptr;
        runner =
            std::make_unique<Runner>(StartOptions{.graphics = false, .assets = assets.path(), .saves = saves.path()});
        files().addSearchPath("Res_Sound", true);
    }

    // Looked up on each call and not stored, so that a test that calls start() halfway doesn't
    // hold on to something from the previous runner.
    static ZyrWise& wise() { return *ZyrWise::getInstance(); }
    static sound::Player* player() { return Single<sound::Player>::peek(); }
    // The callbacks share one counter, so a test tells them apart by arithmetic alone. They
    // capture this and must not be called after the fixture is gone.
    ZyrWise::Callback count() {
        return [this] { ++ends; };
    }

    // Declared before runner, and so destroyed after it: the folders outlast whatever the runner
    // still reads or writes.
    TempFolder assets, saves;
    std::unique_ptr<Runner> runner;
    int ends = 0;
};

}   // namespace

TEST_F(ZyrWiseTest, remembersThePlayersSwitches) {
    EXPECT_TRUE(wise().isBGMEnable() && wise().isSFXEnable());
    // Both switches are in the settings as 1 although nobody has set them yet.
    EXPECT_EQ(settings().getText("_2021_02_27_ZyrWise"), R"({"1":1,"2":1})");
    wise().setBGMEnable(false);
    EXPECT_TRUE(player()->isMuted(Bus::music) && engine::audio().isMuted(Bus::music));
    EXPECT_FALSE(player()->isMuted(Bus::effects) || engine::audio().isMuted(Bus::effects));

    // What follows must come from the saves, since the runner that knew about the change is gone.
    start();
    EXPECT_FALSE(wise().isBGMEnable());
    EXPECT_TRUE(player()->isMuted(Bus::music));   // before any sound
    EXPECT_FALSE(player()->isMuted(Bus::effects));

    wise().setBGMEnable(true);
    // The stash holds "on", the next call turns music off, and applying the stash brings "on"
    // back, in the Player too.
    wise().stashBGMStatus();
    wise().setBGMEnable(false);
    wise().applyStashedBGMStatus();
    EXPECT_TRUE(wise().isBGMEnable());
    EXPECT_FALSE(player()->isMuted(Bus::music));
}

TEST_F(ZyrWiseTest, postsAnEventAgainOnlyWhenForcedOrOver) {
    const ZVReturn first = wise().postEvent("pop", false, count());
    EXPECT_TRUE(first.ok);
    // Status 3 means a fresh start, 2 that the event plays already and nothing was added, 1 that
    // force started another beside it.
    EXPECT_EQ(first.status, 3);
    EXPECT_NE(first.playingID, 0u);

    const ZVReturn second = wise().postEvent("pop", false, count());
    EXPECT_TRUE(second.ok);
    EXPECT_EQ(second.status, 2);
    // Still ok, but without a sound of its own: there is no playingID to stop, and the callback
    // given here is dropped.
    EXPECT_EQ(second.playingID, 0u);

    EXPECT_EQ(wise().postEvent("pop", true, count()).status, 1);
    runner->run(0.1f);
    EXPECT_EQ(ends, 0);
    runner->run(0.2f);
    // The first and the forced post end, the second never began. With its callback kept, this
    // would be 3.
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(wise().postEvent("pop", false, {}).status, 3);

    const ZVReturn unknown = wise().postEvent("", false, count());
    EXPECT_FALSE(unknown.ok);
    // The text says that the event doesn't exist and asks whether setState() or setSwitch() was
    // meant. The log may hold earlier text, so its end is compared.
    EXPECT_TRUE(
        wise().getLog().error.ends_with("Error:(Event)不存在,请检查你调用的是否应当是 setState()/setSwitch()\n"));
}

TEST_F(ZyrWiseTest, stopsByNameByResultAndAll) {
    wise().postEvent("song", true, count());
    wise().postEvent("song", true, count());
    const ZVReturn third = wise().postEvent("song", true, count());
    // A default result names no sound, so it must not stop any of the three loops.
    wise().stop(ZVReturn());
    // The end is put off: none has come after 0.1, one has by 0.3, which fits 200 as milliseconds.
    wise().stop(third, 200);
    runner->run(0.1f);
    EXPECT_EQ(ends, 0);
    runner->run(0.2f);
    EXPECT_EQ(ends, 1);
    wise().stop("song");
    wise().stop("unknown");
    runner->run(0.1f);
    // Stopping by name takes both loops that are left, 1 + 2 = 3. The unknown name changes
    // nothing.
    EXPECT_EQ(ends, 3);
    wise().postEvent("song", true, count());
    wise().stopAllEvent();
    runner->run(0.1f);
    EXPECT_EQ(ends, 4);
}

// A refused event must not count as playing.
TEST_F(ZyrWiseTest, playsAnEventOnceItsBankHasArrived) {
    saves.write("late.txt", bankTable({{"late", kPlay}}));
    // The table is whole and the bank is not, so the name can be read while the bank fails to
    // load.
    saves.write("late.bnk", "torn");
    const std::string path = saves / "late.bnk";
    EXPECT_EQ(wise().postEventByBnk(path, "late", {}, false).playingID, 0u);
    saves.write("late.bnk", bankFile({{"late", kPlay}}));
    saves.write("short.ogg", wavFile(0.2));
    const ZVReturn result = wise().postEventByBnk(path, "late", {}, false);
    // It would be 2 if the failed try had been noted as playing. The same path must also be read
    // again and not be remembered as bad.
    EXPECT_EQ(result.status, 3);
    EXPECT_NE(result.playingID, 0u);
}

TEST_F(ZyrWiseTest, postsFromABankByItsPath) {
    const ZVReturn result = wise().postEventByBnk("Other.bnk", "drive", {{"Volume", 3}, {"Pitch", 4}}, true);
    EXPECT_TRUE(result.ok);
    EXPECT_TRUE(result.warn.starts_with("Tip:drive(Event)"));
    // The values belong to the one sound just posted, so they are read back through its playingID
    // and not from the listener.
    EXPECT_EQ(player()->getParameterOf(result.playingID, "Pitch"), 4);

    EXPECT_EQ(wise().postEventByBnk("none.bnk", "drive", count()).error, "Error : 找不到文件`none.bnk`!\n");
    // Init.bnk exists, so this fails a step later than none.bnk: the first message says that the
    // file wasn't found, this one that Init.txt isn't read and that parsing failed.
    EXPECT_EQ(wise().postEventByBnk("Init.bnk", "drive", count()).error,
              "Warn:不读取Init.txt\nError : 解析失败`Init.bnk`!\n");
    EXPECT_TRUE(wise().postEventByBnk("Other.bnk", "ding", count()).ok);
    runner->run(0.5f);
    // Three callbacks were handed over, but the two failed posts drop theirs, so this one is
    // ding's.
    EXPECT_EQ(ends, 1);

    const ZVZyreamInfo info = wise().getEventsByBnk("Other.bnk");
    ASSERT_EQ(info.events.size(), 2u);
    // Searched by name, so the test doesn't depend on the order in which events are listed.
    const auto drive = std::ranges::find(info.events, "drive", &ZVZyreamEvent::name);
    ASSERT_EQ(drive->params.size(), 1u);
    EXPECT_EQ(drive->params[0].name, "Speed");
    // kGroups gives Speed no range, yet 100 is reported as its maximum.
    EXPECT_EQ(drive->params[0].max, 100);
}

TEST_F(ZyrWiseTest, findsBanksInFoldersThatAreAddedLater) {
    const std::string path = saves.write("more/More.bnk", bankFile({{"more", kPlay}}));
    saves.write("more/More.txt", bankTable({{"more", kPlay}}));
    saves.write("more/short.ogg", wavFile(0.2));
    EXPECT_NE(wise().postEventByBnk(path, "more", count()).playingID, 0u);
    // Posting by a full path has added the bank's folder to both lists as a side effect, behind
    // Res_Sound. The copies are taken after that, to show that adding a known folder neither
    // doubles nor reorders anything.
    const auto folders = PloxWwise::GetInstance()->getSearchPaths();
    const auto paths = files().getSearchPaths();
    wise().addSearchPath("Main.bnk");   // known already, and in front
    EXPECT_EQ(PloxWwise::GetInstance()->getSearchPaths(), folders);
    EXPECT_EQ(files().getSearchPaths(), paths);
    EXPECT_EQ(folders, (std::vector<std::string>{"Res_Sound", saves / "more"}));
}

TEST_F(ZyrWiseTest, setsSwitchesStatesAndParameters) {
    // Group and number are joined to the switch's name: "Combo" and 3 give "Combo3", which kGroups
    // lists under Combo.
    EXPECT_TRUE(wise().setSwitchBySerialNum("Combo", 3));
    EXPECT_EQ(player()->getSwitch("Combo", ZyrWise::kListener), "Combo3");
    EXPECT_EQ(wise().postEvent("ding", false, {}).status, 2);   // the owner plays
    runner->run(0.5f);

    // The state's name is enough: the table leads from Rain to Weather, and from there to ding,
    // whose end calls the callback.
    EXPECT_TRUE(wise().postEventByState("Rain", false, count()));
    EXPECT_EQ(player()->getState("Weather"), "Rain");
    runner->run(0.5f);
    EXPECT_EQ(ends, 1);
    // Without a group the name must be in the table, and Snow isn't. The next call names its
    // group, so Wind is accepted although the table doesn't list it either.
    EXPECT_FALSE(wise().setState("Snow", true));
    EXPECT_TRUE(wise().setState("Weather", "Wind"));
    EXPECT_EQ(player()->getState("Weather"), "Wind");
    EXPECT_FALSE(wise().setSwitch("Combo4", true));

    wise().setParameter("Speed", 7);
    EXPECT_EQ(player()->getParameter("Speed", ZyrWise::kListener), 7);
    const ZVReturn ding = wise().postEvent("ding", true, {});
    EXPECT_TRUE(wise().setParameterByEvent("ding", "Speed", 8).ok);   // and its owner drives
    // The value is set on the sound that ding has playing, and so it is read by playingID, while
    // setParameter() above set it on the listener.
    EXPECT_EQ(player()->getParameterOf(ding.playingID, "Speed"), 8);
    EXPECT_EQ(wise().postEvent("drive", false, {}).status, 2);
}

TEST_F(ZyrWiseTest, countsWhoNeedsABank) {
    EXPECT_EQ(wise().retainBank("", {}), 13);
    wise().retainBank("Other", {});
    wise().retainBank("Other", {});
    // Two retains need two releases. Without a callback both calls take effect at once, so
    // hasBank() is checked with no frame in between.
    wise().releaseBank("Other", {});
    EXPECT_TRUE(player()->hasBank("Other"));
    wise().releaseBank("Other", {});
    EXPECT_FALSE(player()->hasBank("Other"));

    // Later, and everybody hears of it.
    wise().retainBank("Other", count());
    wise().retainBank("Other", count());
    // One of two holders lets go before the load is reported. The other still needs the bank, and
    // both callbacks come.
    wise().releaseBank("Other", {});
    runner->run(0.1f);
    EXPECT_EQ(ends, 2);
    // The bank is loaded by now, but the callback still comes.
    wise().retainBank("Other", count());
    runner->run(0.1f);
    EXPECT_EQ(ends, 3);
    // There are two holders here, 2 - 1 + 1. This leaves one, which makes the next release the
    // last.
    wise().releaseBank("Other", {});

    // Who wants it back while it goes gets it back.
    wise().releaseBank("Other", count());
    wise().retainBank("Other", count());
    runner->run(0.1f);
    // The release and the retain both report, 3 + 2 = 5, and the bank ends up loaded.
    EXPECT_EQ(ends, 5);
    EXPECT_TRUE(player()->hasBank("Other"));

    wise().retainBank("None", count());
    runner->run(0.1f);
    // A bank that can't be found leaves its callback uncalled. The log is the place to learn of
    // it.
    EXPECT_EQ(ends, 5);
    EXPECT_TRUE(wise().getLog().error.find("None(Bank Name)") != std::string::npos);
}

TEST_F(ZyrWiseTest, letsSoundsFollowTheirNodes) {
    Scene* scene = Scene::create();
    Node* node = Node::create();
    scene->add(node);
    stage().run(scene);
    const Size visible = stage().getVisibleSize();
    // Emitter positions are measured from the middle of the visible area, so this node should be
    // heard at (10, -20).
    node->setPosition({visible.width / 2 + 10, visible.height / 2 - 20});

    EXPECT_TRUE(wise().post3DEvent("pop", node, count()));
    EXPECT_TRUE(wise().post3DEvent("pop", node, count()));   // sounds already
    EXPECT_TRUE(wise().post3DEvent("unknown", node, count()));
    // One frame carries the node's position to the player.
    runner->step();
    // Event and node together make the id, which is why a second pop on this node finds the first.
    const uint64_t id = zv::EmitterCache::idOf("pop", node);
    ASSERT_TRUE(player()->getPosition(id));
    EXPECT_EQ(player()->getPosition(id)->position.x, 10);
    EXPECT_EQ(player()->getPosition(id)->position.y, -20);

    node->leave();   // the sound keeps it
    runner->run(0.5f);
    // Three posts returned true, but one made a sound: the second found its pair sounding already,
    // and the third names no known event.
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(player()->getPosition(id));
}

TEST_F(ZyrWiseTest, startsAnewAfterAReset) {
    wise().postEvent("pop", true, count());
    wise().retainBank("Other", count());
    // A playing sound and a bank on its way are both pending here, and the reset has to drop both
    // callbacks.
    wise().clearAndReset();
    EXPECT_FALSE(AK::SoundEngine::IsInitialized());
    runner->run(0.5f);
    EXPECT_EQ(ends, 0);   // what was on its way is dropped

    // No explicit start is needed: the next post brings the engine up again.
    EXPECT_TRUE(wise().postEvent("pop", false, count()).ok);
    runner->run(0.5f);
    EXPECT_EQ(ends, 1);

    // From inside a callback, with another end on its way.
    wise().postEvent("pop", true, [this] { ++ends, wise().clearAndReset(), wise().postEvent("pop", false, count()); });
    wise().postEvent("pop", true, count());
    runner->run(1);
    // From 1: the first callback makes it 2, then resets, which drops the other pop, and posts a
    // new one, whose end makes it 3. A callback that survived the reset would make it 4.
    EXPECT_EQ(ends, 3);
}

TEST_F(ZyrWiseTest, keepsItsSoundEngineWhenStartedTwice) {
    EXPECT_TRUE(ZyrWise::getInstance()->initWwise());
    EXPECT_TRUE(AK::SoundEngine::IsInitialized());
}

TEST_F(ZyrWiseTest, goesOnSilentlyWithoutASoundEngine) {
    AK::MemoryMgr::Init({});   // somebody else's: the start fails
    // A post still returns ok, so callers go on as usual, but nothing plays and the callback
    // doesn't come. The switches below keep working as well.
    EXPECT_TRUE(wise().postEvent("pop", false, count()).ok);
    wise().setBGMEnable(false);
    EXPECT_FALSE(wise().isBGMEnable());
    runner->run(0.5f);
    EXPECT_EQ(ends, 0);
    EXPECT_FALSE(AK::SoundEngine::IsInitialized());
}

TEST_F(ZyrWiseTest, standsStillInTheBackgroundAndEndsWithTheApplication) {
    wise().postEvent("pop", true, count());
    wise().applicationDidEnterBackground();
    // Far longer than the sound, so an end here would mean that time went on in the background.
    runner->run(1);
    EXPECT_EQ(ends, 0);
    wise().applicationWillEnterForeground();
    runner->run(0.5f);
    EXPECT_EQ(ends, 1);

    wise().postEvent("pop", true, count());
    wise().applicationWillTerminate();
    runner->run(0.5f);
    // Ending the application drops the callback of the sound that was playing.
    EXPECT_EQ(ends, 1);
}

TEST_F(ZyrWiseTest, soundsForTimelinesAndScripts) {
    (void)wise();
    // The instance is asked for above, before the plugs are used. Status 2 on the next line proves
    // that the port started the sound.
    zyream::SoundPort::plug().postEvent("pop", true);
    EXPECT_EQ(wise().postEvent("pop", false, {}).status, 2);
    zyream::SoundPort::plug().postEventByBnk("Other.bnk", "ding", {{"Speed", 5}}, true);
    EXPECT_EQ(wise().postEvent("ding", false, {}).status, 2);
    const auto posted = zyream::ScriptPort::plug().postEventByBnk("Other.bnk", "ding");
    EXPECT_EQ(posted.error, "");
    EXPECT_TRUE(posted.warning.starts_with("Tip:"));
    // The script port hands errors back to the script, apart from warnings.
    EXPECT_NE(zyream::ScriptPort::plug().postEventByBnk("None.bnk", "ding").error, "");
}

TEST_F(ZyrWiseTest, soundsOnceWhenManyTimelinesStartTogether) {
    (void)wise();
    const auto playing = [] { return wise().getEventCache().getPlayIDsByEvent(sound::nameHash("pop")).size(); };
    // Six forced posts in one frame make one sound, whether they name the bank or not. After 0.1
    // the first sound still plays, so the next six bring the count to 2.
    for (const size_t expected : {1, 2}) {
        for (int i = 0; i < 3; ++i) {
            zyream::SoundPort::plug().postEvent("pop", true);
            zyream::SoundPort::plug().postEventByBnk("Main.bnk", "pop", {}, true);
        }
        EXPECT_EQ(playing(), expected);
        runner->run(0.1f);
    }
}

TEST_F(ZyrWiseTest, endsTenThousandEvents) {
    std::vector<int> ended(10000);
    for (size_t i = 0; i < ended.size(); ++i) {
        // Each event has a counter of its own, so one that ends twice can't hide another that
        // doesn't end.
        wise().postEvent("pop", true, [&ended, i] { ++ended[i]; });
        // A frame after every hundredth post lets sounds end while new ones are still being
        // started.
        if (i % 100 == 0) runner->step();
    }
    runner->run(0.5f);
    EXPECT_EQ(std::count(ended.begin(), ended.end(), 1), 10000);
}

TEST(SampleBanks, playEveryEventOfTheGame) {
    setLogSink([](const std::string&) {});
    Runner runner({.graphics = false, .assets = ASSETS});
    files().addSearchPath("Res_Sound", true);
    int posted = 0, ended = 0;
    for (const char* bank : {"sample.bnk", "rizor.bnk"}) {
        for (const ZVZyreamEvent& event : ZyrWise::getInstance()->getEventsByBnk(bank).events) {
            SCOPED_TRACE(event.name);
            const ZVReturn result = ZyrWise::getInstance()->postEvent(event.name, true, [&] { ++ended; });
            EXPECT_NE(result.playingID, 0u);
            ++posted;
        }
    }
    // Guards the loop above: with empty banks it would check nothing and still pass.
    EXPECT_GT(posted, 40);
    runner.run(0.5f);
    // Ends whatever loops or lasts longer than 0.5, so that the callbacks can be compared with the
    // posts.
    ZyrWise::getInstance()->stopAllEvent();
    runner.run(0.1f);
    EXPECT_EQ(ended, posted);
    setLogSink({});
}

TEST(JsonData, keepsNumbers) {
    const TempFolder saves;
    Runner runner({.graphics = false, .saves = saves.path()});
    // The same rules hold for both stores, a file of its own and an entry in the settings.
    for (const bool useFile : {false, true}) {
        SCOPED_TRACE(useFile);
        zv::JsonData data;
        data.setup("numbers", useFile);
        EXPECT_EQ(data.get(2, 1), 1);
        data.set(2, 0);
        data.set(10, -5);

        zv::JsonData again;
        again.setup("numbers", useFile);
        EXPECT_EQ(again.loadData(), "");
        // A stored 0 must not be taken for a missing number, or the default 1 would come back.
        EXPECT_EQ(again.get(2, 1), 0);
        EXPECT_EQ(again.get(10, 1), -5);
        again.deleteData();
        // Deleting clears the store and not the numbers in memory. They last until loadData()
        // finds nothing, and then the default returns.
        EXPECT_EQ(again.get(10, 1), -5);
        again.loadData();
        EXPECT_EQ(again.get(10, 1), 1);
    }
    // Writes under the name that setup() gets below, so loadData() meets text that isn't JSON and
    // has to return an error.
    settings().setText("numbers", "abc");
    zv::JsonData data;
    data.setup("numbers", false);
    EXPECT_NE(data.loadData(), "");
}
