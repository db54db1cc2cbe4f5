/*
 * Lays out saves as older versions of the game left them, runs the updater over them and checks
 * what the player finds. The old form keeps player, tasks and furniture as separate settings, and
 * the updater goes by the version mark to decide what to bring over. Some tests call the updater
 * directly through update(), others launch the game and look at the map as well. The tables that
 * translate old names are small ones written by the tests, so the expected results can be read off
 * next to them.
 */
#include "engine/base/Json.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "game/app/updates/UserDataUpdater.h"
#include "game/base_world/downloads/MapResDownloadDataManager.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/merge6/Classes/merge6/config/Constants.h"
#include "game/minigames/MiniGame2System.h"
#include "game/proto/MapResDownload.pb.h"
#include "tests/app/HomeTest.h"

#include <gmock/gmock.h>

using engine::settings;
using testing::ElementsAre;

namespace {

class OldSavesTest : public HomeTest {
protected:
    // The game has run on this device before.
    void SetUp() override {
        // Asking once whether this is the first launch uses up that answer, so the run after
        // start() no longer takes the device for new. Without it the old settings would be met by
        // a new install.
        HomeTest::SetUp();
        CorvaneFile::getInstance()->isFirstLaunchGame();
        start();
    }

    static int version() { return settings().getInt(UserDataUpdater::kVersionKey); }
    static void keepPlayerTheOldWay() {
        settings().setText("STORAGE_KEY_PLAYERNAME", "Ann");
        settings().setInt("STORAGE_KEY_STARNUM", 7);
        settings().setInt("STORAGE_KEY_MAXLEVEL", 12);
    }
    static void expectPlayer() {
        EXPECT_EQ(player().getPlayerName(), "Ann");
        EXPECT_EQ(player().getStarNum(), 7);
        EXPECT_EQ(player().getMaxLevel(), 12);
        EXPECT_EQ(settings().getInt(merge6::kHomeLevelKey), 12);   // that a tap opens
    }
    // An old task was a setting under its own name with its progress as JSON.
    static void finishTheOldWay(const std::string& task) { settings().setText(task, R"({"finish":1,"curStage":1})"); }

    // The tests' own tables lie among the saves.
    void update() {
        engine::files().addSearchPath(engine::files().getWritablePath(), true);
        UserDataUpdater::checkUserDataUpdate();
    }
};

// Uses HomeTest and not OldSavesTest, whose SetUp would make the device look used.
TEST_F(HomeTest, marksANewInstallWithTodaysVersion) {
    UserDataUpdater::checkUserDataUpdate();
    EXPECT_EQ(settings().getInt(UserDataUpdater::kVersionKey), 5);
}

TEST_F(OldSavesTest, bringsAPlayerOfTheFirstVersionHome) {
    keepPlayerTheOldWay();
    for (const char* task : {"m1_task_0_1", "t_sofa"}) finishTheOldWay(task);
    // The old looks count from 0 and today's from 1, so styleIdx 2 becomes look 3.
    settings().setText("obj_1", R"({"buildStep":1,"buildFinish":1,"styleIdx":2})");
    // The second launch finds the new version mark and has to leave the result of the first as it
    // is.
    for (int launches = 0; launches < 2; ++launches) {
        launch();
        play("see Something green\nsee 50\nsee 12");
        expectPlayer();
        EXPECT_EQ(version(), 5);
        EXPECT_EQ(lookOf("sofa"), 3);
        EXPECT_EQ(lookOf("plant"), 0);
        killAndRestart();
    }
}

TEST_F(OldSavesTest, keepsStarsAndLevelOfAPlayerWhoseNameIsDamaged) {
    keepPlayerTheOldWay();
    // The last byte begins a UTF-8 character that never ends. A name like this must not take the
    // stars and the level down with it.
    settings().setText("STORAGE_KEY_PLAYERNAME", "Ren\xc3");
    update();
    start();
    EXPECT_THAT(player().getPlayerName(), testing::StartsWith("Ren"));
    EXPECT_EQ(player().getStarNum(), 7);
    EXPECT_EQ(player().getMaxLevel(), 12);
}

TEST_F(OldSavesTest, leavesAloneWhatIsNoOldSave) {
    player().setPlayerName("Ann");
    player().changeStarNum(7);
    player().setMaxLevel(12);
    // Here 0 stands for no mark at all. The player is already saved the new way, so no mark may
    // lead to a loss.
    for (const int mark : {0, 2, 4, 5, 6}) {
        SCOPED_TRACE(mark);
        start();
        settings().set(UserDataUpdater::kVersionKey, mark ? engine::Value(mark) : engine::Value());
        update();
        expectPlayer();
        // 0 and 4 are brought to 5, and 5 stays. The updater leaves 2 and 6 alone, mark included.
        EXPECT_EQ(version(), mark == 2 || mark == 6 ? mark : 5);
    }
}

TEST_F(OldSavesTest, findsTheLevelWhenThePlayersFileIsLost) {
    // The level is also kept under the key that the home level goes by, and from there it can be
    // found again.
    settings().setInt(merge6::kHomeLevelKey, 12);
    update();
    EXPECT_EQ(player().getMaxLevel(), 12);
}

TEST_F(OldSavesTest, tellsOldPlayersOnlyTheFirstEntryStory) {
    keepPlayerTheOldWay();
    // Not launch(), which skips the entry stories that this test is about.
    launchAsNewPlayer();
    // Plays the first story's level to its end by dragging. After that the map must follow,
    // without the second story.
    play("see skip\nsee 03:00\nwait 1\ndrag 340 352 436 724\nwait 0.8\ndrag 436 768 436 516\nwait 0.8\n"
         "drag 340 768 244 308\nwait 0.8\ndrag 244 352 340 724\nwait 0.8\ndrag 340 352 244 516\nwait 0.8\n"
         "drag 340 768 436 516\nwait 0.8\nsee skip\ngone skip\nsee playBtn\nsee 12");
    expectPlayer();
}

TEST_F(OldSavesTest, findsEachThingsStateFromItsOldProgress) {
    // Three chapters in order: one that is done, one in which the player stands, and one not yet
    // reached. A thing's chapter decides how its old progress is read.
    folder.write(saves + "/V1ToV3TaskTrans.conf", R"([{"systemId": "p", "chapters": [
        {"chapterId": "done", "sections": [{"sectionId": "s1", "tasks": [{"taskId": "m1_task_57"}]}]},
        {"chapterId": "open", "sections": [{"sectionId": "s2", "tasks": [
            {"taskId": "t_open", "subTasks": [{"subTaskId": "step", "storyId": "story"}]}, {"taskId": "t_behind"}]}]},
        {"chapterId": "later", "sections": []}]}])");
    finishTheOldWay("m1_task_71");
    // Finished, but it lies behind t_open, which is not. Progress counts up to the first open
    // task, so this one has to be done again.
    finishTheOldWay("t_behind");
    // Stage 9 lies beyond the single step there is. The step's story counts as told, but the task
    // itself stays open.
    settings().setText("t_open", R"({"finish":0,"curStage":9})");

    struct Case {
        const char *what, *chapter, *machine, *progress, *state;
    };
    // In a finished chapter a thing is built even without progress of its own. Numbers beyond
    // today's lists end at the last entry: styleIdx 7 gives look 1 and buildStep 3 gives step 2.
    // In a chapter not yet reached even finished progress gives no state.
    const Case cases[] = {
        {"built", "done", "plain", "", "step 2"},
        {"chosen", "done", "looks", R"({"styleIdx":1})", "look 1"},
        {"a look that is gone", "done", "looks", R"({"styleIdx":7})", "look 1"},
        {"untouched", "open", "looks", "damaged", ""},
        {"half built", "open", "looks", R"({"buildStep":1})", "step 1"},
        {"a step more than today", "open", "plain", R"({"buildStep":3})", "step 2"},
        {"just chosen", "open", "looks", R"({"buildFinish":1})", "look 0"},
        {"not reached", "later", "looks", R"({"buildFinish":1})", ""},
        {"an unknown machine", "done", "other", "", ""},
    };
    engine::Json::Object things;
    for (const Case& c : cases) {
        // Each thing carries its old name, its machine and its chapter, and its old progress is a
        // setting under that old name.
        things[c.what] = engine::Json::Object{{"旧物件id", c.what}, {"主状态机", c.machine}, {"章id", c.chapter}};
        settings().setText(c.what, c.progress);
    }
    const std::string steps = R"("建造": [{"主状态": "step 0"}, {"主状态": "step 1"}, {"主状态": "step 2"}])";
    folder.write(saves + "/V1ToV3ObjectTrans.conf",
                 R"({"物件": )" + engine::Json(things).write() + R"(, "主状态机": {"plain": {)" + steps +
                     R"(}, "looks": {)" + steps + R"(, "三选一": [{"主状态": "look 0"}, {"主状态": "look 1"}]}}})");
    update();

    const bworld::UserData* world = bworld::UserData::getInstance();
    for (const Case& c : cases) {
        // The first entry of the path is the main state, and an empty path means untouched.
        const auto path = world->getObjectState(c.what);
        EXPECT_EQ(path.empty() ? "" : path.front(), c.state) << c.what;
    }
    EXPECT_TRUE(isDone("m1_task_57") && world->getChapterFinish("done") && world->getStoryFinish("story"));
    // The part stays open as long as one of its chapters is.
    EXPECT_FALSE(isDone("t_open") || isDone("t_behind") || world->getChapterFinish("later") ||
                 world->getPartFinish("p"));
}

TEST_F(OldSavesTest, correctsTheTasksOfVersionThree) {
    settings().setInt(UserDataUpdater::kVersionKey, 3);
    keepPlayerTheOldWay();
    bworld::UserData* world = bworld::UserData::getInstance();
    // Task 744 of version three is expected as 751 afterwards. Of the two sub tasks one is taken
    // back and the other stays, so the correction must pick them singly.
    world->setTaskFinish({{"m1_task_744", true}, {"m1_task_300", true}});
    world->setSubTaskFinish({{"L3nYSNT2Ros7", true}, {"dyJFXfs66aa3", true}});
    update();
    expectPlayer();
    EXPECT_TRUE(isDone("m1_task_751"));
    EXPECT_FALSE(world->getSubTaskFinish("L3nYSNT2Ros7"));
    EXPECT_TRUE(world->getSubTaskFinish("dyJFXfs66aa3"));
    EXPECT_THAT(world->getObjectState("pv1-g1户外右侧园区-359-大树-1584"), ElementsAre("旧样式状态", "待机状态"));
}

TEST_F(OldSavesTest, keepsTheDownloadsOfVersionFourThatAreUpToDate) {
    map_res_download_proto::MapResDownloadConfig table;
    map_res_download_proto::MapResDownloadData old;
    for (const std::string area : {"garage", "pool", "never came"}) {
        (*table.mutable_area_infos())[area].set_vers("new");
        // The third area has no old version, so it must not appear as downloaded although its list
        // of things below is empty and nothing in it is out of date.
        if (area != "never came") (*old.mutable_area_vers_map())[area] = "old";
    }
    for (const char* zip : {"cars", "water", "chairs"}) (*table.mutable_zip_infos())[zip].set_zip_md5("digest");
    old.mutable_object_vers_map()->insert({{"car", "same"}, {"wave", "same"}, {"chair", "older"}, {"stool", "same"}});
    folder.write(saves + "/map_res_download_config.pb", table.SerializeAsString());
    folder.write(saves + "/map_res_download_data.dat", old.SerializeAsString());
    // An area or a zip is kept if all its things have the listed digest. The garage's car has it.
    // In the pool the chair is "older" instead of "newer", which costs the pool and the zip of
    // chairs, although the stool matches; the water's zip is kept.
    folder.write(saves + "/V4ToV5DownloadTrans.conf", R"({"never came": {},
        "garage": {"car": {"md5": "same", "classId": "cars"}},
        "pool": {"wave": {"md5": "same", "classId": "water"}, "chair": {"md5": "newer", "classId": "chairs"},
                 "stool": {"md5": "same", "classId": "chairs"}}})");
    settings().setInt(UserDataUpdater::kVersionKey, 4);
    update();
    // The new run reads the record from its file, so the checks see what was saved.
    start();
    const auto* record = bworld::MapResDownloadDataManager::getInstance();
    EXPECT_THAT(record->getDownloadedAreas(), ElementsAre("garage"));
    EXPECT_EQ(record->getAreaResVers("garage"), "new");
    EXPECT_EQ(record->getZipVers("water"), "digest");
    EXPECT_EQ(record->getZipVers("chairs"), "");
}

TEST_F(OldSavesTest, losesNothingElseWithADamagedFileOfTheHome) {
    keepPlayerTheOldWay();
    update();
    shortcuts::skipFirstChapter();
    bworld::UserData::getInstance()->setObjectState("sofa", {"样式3", "显示"});
    // The run has to end before the files are damaged, or its own saving might write over the
    // damage.
    end();
    for (const char* file : {"building_sys_userdata.dat", "building_ui_userdata.dat", "map_res_download_data.dat"})
        folder.write(saves + "/" + file, "\x0a\xff damaged");
    start();
    launch();
    play("see sofa\ntap taskBtn\nsee closeBtn");
    expectPlayer();
    // The sofa's look lies in none of the damaged files, so it must come through together with the
    // player.
    EXPECT_EQ(lookOf("sofa"), 3);
}

}   // namespace
