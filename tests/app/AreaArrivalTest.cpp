#include "engine/files/Codec.h"
#include "engine/files/Files.h"
#include "engine/skeleton/SkeletonSheet.h"
#include "engine/textures/Textures.h"
#include "game/app/map/DownloadingUIController.h"
#include "game/app/map/MapUIController.h"
#include "game/app/texts/MultiLanguageManager.h"
#include "game/base_story/Classes/Module/BaseStorySystem.h"
#include "game/base_story/Classes/Module/data/StoryTables.h"
#include "game/base_world/downloads/MapResDownloadManager.h"
#include "game/building/BuildingNames.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"
#include "game/proto/MapObjects.pb.h"
#include "game/proto/MapResDownload.pb.h"
#include "game/proto/StateMachine.pb.h"
#include "game/proto/TaskChain.pb.h"
#include "game/zyream/reader/LocalizationMgr.h"
#include "game/zyream/script/BTManger.h"
#include "kits/behaviac/Agent.h"
#include "kits/behaviac/Log.h"
#include "tests/app/HomeTest.h"
#include "tests/support/Archive.h"
#include "tests/support/LocalServer.h"

namespace {

constexpr const char* kGarage = "r9车库";

using Contents = std::map<std::string, std::string>;   // of files, by their names

// The sofa stands in an area that has to be downloaded, from a server that is out of order at first.
class AreaArrivalTest : public HomeTest {
protected:
    void moveSofaIntoGarage(const std::string& screenshot, const Contents& more = {}) {
        objectproto::MapObjects map;
        ASSERT_TRUE(map.ParseFromString(engine::files().text("object_config.pb")));
        map.mutable_objects()->at("sofa").set_area(kGarage);
        if (more.contains("late.fsm")) map.mutable_objects()->at("sofa").set_state_machine("late");
        objectproto::Area* area = map.mutable_map_info()->add_areas();
        area->set_id(kGarage);
        area->set_zorder(500'000);
        area->add_objects("sofa");
        area->mutable_screenshots_info()->set_file_name(screenshot);
        area->mutable_screenshots_info()->set_scale(1);
        area->mutable_screenshots_info()->mutable_pos()->set_x(3800);
        area->mutable_screenshots_info()->mutable_pos()->set_y(2600);
        folder.write(saves + "/object_config.pb", map.SerializeAsString());

        const std::string password =
            CorvaneAppConfig::getInstance()->getConfigStringValue("map_download", "archive_password", "");
        Contents files{{"garage/obj_sofa.zyream", engine::files().text("obj_sofa.zyream")}};
        for (const auto& [name, text] : more) files["garage/" + name] = text;
        archive = archiveOf(files, password);
        map_res_download_proto::MapResDownloadConfig table;
        (*table.mutable_area_infos())[kGarage].set_vers("1");
        (*table.mutable_area_infos())[kGarage].add_zips("garage");
        (*table.mutable_zip_infos())["garage"].set_url(server.address("/garage.zip"));
        (*table.mutable_zip_infos())["garage"].set_zip_md5(engine::codec::md5(std::string_view(archive)));
        folder.write(saves + "/map_res_download_config.pb", table.SerializeAsString());
    }
    // An older version of the garage came in an earlier run.
    void keepOlderVersion(const Contents& files) {
        map_res_download_proto::MapResDownloadData record;
        (*record.mutable_area_vers_map())[kGarage] = "0";
        folder.write(saves + "/map_res_download_data.dat", record.SerializeAsString());
        for (const auto& [name, text] : files) folder.write(saves + "/Res_Map/" + name, text);
    }
    void mendServerAndWait() {
        isServing = true;
        const auto isHere = [this] {
            runner->step(10);
            return bworld::MapResDownloadManager::getInstance()->isReadyForAreaRes(kGarage);
        };
        ASSERT_TRUE(runner->runUntil(isHere, 60));
    }

    std::string archive;
    std::atomic<bool> isServing = false;
    LocalServer server{[this](const LocalServer::Request&) {
        return isServing ? LocalServer::Reply{.body = archive} : LocalServer::Reply{.code = 503};
    }};
};

TEST_F(AreaArrivalTest, letsATaskWaitForItsArea) {
    moveSofaIntoGarage("map_terrain_r.png");
    beginFirstDay(1);
    launch();
    play("see A new sofa\nwait 0.5\ntap doTask\nsee 0 Bps\ngone A new sofa\ntap closeBtn\ngone 0 Bps\n"
         "gone sofa\ntap areaBtn\nsee 0 %");
    EXPECT_EQ(player().getStarNum(), 1);
    mendServerAndWait();
    play("tap goBtn\ngone areaBtn\ntap taskBtn\nwait 1\ntap doTask\nsee $s_sofa_2\nwait 1\ntap next\nsee Something "
         "green");
    EXPECT_EQ(lookOf("sofa"), 2);
}

TEST_F(AreaArrivalTest, tellsAStoryThatNeedsNoPlayerWhenItsAreaIsHereAndThePlayerIsFree) {
    taskProtoBase::TaskConfig chain;
    ASSERT_TRUE(chain.ParseFromString(engine::files().text("taskChain.pb")));
    chain.mutable_itemmap()->at("t_sofa").mutable_linknode()->set_type("AUTO");
    folder.write(saves + "/taskChain.pb", chain.SerializeAsString());
    moveSofaIntoGarage("map_terrain_r.png");
    beginFirstDay(0);
    restore("plant");
    launch();
    play("wait 0.5\ntap closeBtn\ngone closeBtn\nhold plant\nsee look3");
    mendServerAndWait();
    const auto storyBegins = [this] {
        for (int second = 0; second < 2; ++second) runner->step(1);
        return base_story::BaseStorySystem::getInstance()->isPlaying();
    };
    EXPECT_FALSE(storyBegins());
    MapUIController::getInstance()->popTaskBoard();
    zyrutils::PopupMgr::getInstance()->closePopup(building::looks::kWindow);
    play("gone look3");
    EXPECT_FALSE(storyBegins());
    play("tap closeBtn\ngone closeBtn");
    EXPECT_TRUE(storyBegins());
}

TEST_F(AreaArrivalTest, showsTheBadgeAlsoWithoutThePictureOfTheArea) {
    moveSofaIntoGarage("missing.png");
    shortcuts::skipFirstChapter();
    launch();
    play("see areaBtn");
    mendServerAndWait();
    play("gone areaBtn\nhold sofa\nsee look3");
}

TEST_F(AreaArrivalTest, restoresAThingByTheMachineOfANewVersion) {
    const std::string machine = engine::files().text("restored.fsm");
    moveSofaIntoGarage("map_terrain_r.png", {{"restored.fsm", machine}});
    fsmproto::StateMachine older;
    ASSERT_TRUE(older.ParseFromString(machine));
    older.clear_transitions();
    keepOlderVersion({{"restored.fsm", older.SerializeAsString()}});
    beginFirstDay(1);
    launch();
    play("wait 0.5\ntap closeBtn\ngone closeBtn\nsee sofa");
    mendServerAndWait();
    play("tap taskBtn\nwait 1\ntap doTask\nsee $s_sofa_2\nwait 1\ntap next\nsee Something green");
    EXPECT_EQ(lookOf("sofa"), 2);
}

TEST_F(AreaArrivalTest, hasDecodedItsPicturesWhenItComesIntoSight) {
    struct : bworld::MapResDownloadDelegate {
        void onAreaResDownloadSuccess(const std::string&) override {
            isDecoded = engine::textures().find("world.webp");
        }
        bool isDecoded = false;
    } arrival;
    moveSofaIntoGarage("map_terrain_r.png", {{"late.fsm", engine::files().text("furniture.fsm")},
                                             {"world.webp", engine::files().text("world.webp")}});
    shortcuts::skipFirstChapter();
    launch();
    bworld::MapResDownloadManager::getInstance()->registerDelegate(kGarage, "test", &arrival);
    mendServerAndWait();
    EXPECT_TRUE(arrival.isDecoded);
    play("hold sofa\nsee look3");
}

TEST_F(AreaArrivalTest, keepsTheLookThatThePlayerIsTryingOn) {
    moveSofaIntoGarage("map_terrain_r.png");
    keepOlderVersion({});
    shortcuts::skipFirstChapter();
    launch();
    play("hold sofa\ntap look3");
    mendServerAndWait();
    EXPECT_EQ(lookOf("sofa"), 3);
    play("tap okBtn\nsee playBtn");
    killAndRestart();
    launch();
    EXPECT_EQ(lookOf("sofa"), 3);
}

TEST_F(AreaArrivalTest, forgetsWhatWasReadFromAnOlderVersion) {
    struct Case {
        const char *file, *text;   // % is the version
        std::function<std::string()> read;
    };
    std::string lastWord;
    const Case cases[] = {
        {"garage.plist", "<plist><dict><key>sign</key><dict><key>en</key><string>%</string></dict></dict></plist>",
         [] { return zyream::LocalizationMgr::getInstance()->getString("sign", "garage.plist"); }},
        {"story_lan_english.plist", "<plist><dict><key>sign</key><string>%</string></dict></plist>",
         [] { return MultiLanguageManager::getInstance()->getContent(engine::Language::english, "sign"); }},
        {"人物立绘配置.pb", "\n\n\n\1x\22\5\n\3%", [] { return base_story::tables::getCharacterName("x"); }},
        {"garage.atlas", R"({"pages": [{"image": "%"}]})",
         [] { return engine::SkeletonSheet::load("garage.atlas")->getPages().at(0); }},
        {"garage.xml", R"(<tree agent="behaviac::Agent"><call name="LogMessage" p0="%"/></tree>)",
         [&lastWord] {
             auto* reader = behaviac::Agent::Create<behaviac::Agent>();
             if (reader->btload("garage")) reader->btsetcurrent("garage");
             reader->btexec();
             reader->destroy_();
             return lastWord;
         }},
    };
    const auto filesOf = [&cases](const char* version) {
        Contents files;
        for (const Case& c : cases) {
            std::string text = c.text;
            files[c.file] = text.replace(text.find('%'), 1, version);
        }
        return files;
    };
    moveSofaIntoGarage("map_terrain_r.png", filesOf("new"));
    keepOlderVersion(filesOf("old"));
    engine::files().addSearchPath(engine::files().getWritablePath(), true);
    BTManger::getInstance()->startGame();
    behaviac::setLog([&lastWord](const std::string& line) { lastWord = line; });
    bworld::MapResDownloadManager::getInstance()->initMapResDownloadFolder();

    for (const Case& c : cases) EXPECT_EQ(c.read(), "old") << c.file;
    bworld::MapResDownloadManager::getInstance()->downloadAreaRes(kGarage);
    mendServerAndWait();
    for (const Case& c : cases) EXPECT_EQ(c.read(), "new") << c.file;
    behaviac::setLog({});
}

TEST(DownloadPage, tellsTheSpeedInTheUnitThatFits) {
    for (const auto& [speed, text] :
         {std::pair(1023.9, "1023 Bps"), {1024, "1 KBps"}, {1048575, "1023 KBps"}, {1048576, "1 MBps"}})
        EXPECT_EQ(DownloadingUIController::speedText(speed), text);
}

}   // namespace
