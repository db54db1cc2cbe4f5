#include "engine/app/Runner.h"
#include "engine/files/Codec.h"
#include "engine/files/Files.h"
#include "game/base_world/downloads/MapResDownloadDataManager.h"
#include "game/base_world/downloads/MapResDownloadManager.h"
#include "game/proto/MapResDownload.pb.h"
#include "tests/support/Archive.h"
#include "tests/support/LocalServer.h"

#include <gmock/gmock.h>

#include <mutex>
#include <optional>

using namespace bworld;
using testing::ElementsAre;
using Reply = LocalServer::Reply;

namespace {

constexpr const char* kPassword = "open sesame";

// An install whose table lists what the test says, and a server that the test can make misbehave.
class DownloadsTest : public testing::Test, public MapResDownloadDelegate {
protected:
    DownloadsTest() :
        server([this](const LocalServer::Request& request) {
            const std::lock_guard lock(_mutex);
            return _replies.at(request.target);
        }) {
        folder.write("assets/app.txt", std::string("[map_download]\narchive_password=") + kPassword);
        folder.write("saves/keep", "");
    }

    void listArchive(const std::string& name, const std::string& bytes) {
        auto& zip = (*table.mutable_zip_infos())[name];
        zip.set_url(server.address("/" + name + ".zip"));
        zip.set_zip_md5(engine::codec::md5(std::string_view(bytes)));
        serve(name, {.body = bytes});
    }
    // Its one file is NAME.txt.
    std::string listGoodArchive(const std::string& name, const std::string& text = "good") {
        const std::string bytes = archiveOf({{name + "/" + name + ".txt", text}}, kPassword);
        listArchive(name, bytes);
        return bytes;
    }
    void listArea(const std::string& name, const std::vector<std::string>& zips, const std::string& version = "1") {
        auto& area = (*table.mutable_area_infos())[name];
        area.set_vers(version);
        area.mutable_zips()->Assign(zips.begin(), zips.end());
    }
    void serve(const std::string& name, const Reply& reply) {
        const std::lock_guard lock(_mutex);
        _replies["/" + name + ".zip"] = reply;
    }

    void launch() {
        runner.reset();
        folder.write("assets/map_res_download_config.pb", table.SerializeAsString());
        runner.emplace(engine::StartOptions{.graphics = false, .assets = folder / "assets", .saves = folder / "saves"});
        downloads().initMapResDownloadFolder();
    }
    MapResDownloadManager& downloads() { return *MapResDownloadManager::getInstance(); }
    void ask(const std::string& area) {
        downloads().registerDelegate(area, "test", this);
        downloads().downloadAreaRes(area);
    }
    // Pauses pass quickly meanwhile.
    bool waitUntil(const std::function<bool()>& f) {
        return runner->runUntil([&] { return runner->step(10), f(); }, 20);
    }
    bool comes(const std::string& area) {
        return waitUntil([&] { return downloads().isReadyForAreaRes(area); });
    }

    void onAreaResDownloadSuccess(const std::string& area) override {
        arrived.push_back(area);
        if (onArrival) onArrival();
    }
    std::set<std::string> onAreaResInstalled(const std::string&) override {
        wasAskedForPictures = true;
        return firstPictures;
    }
    void onAreaResDownloadPercent(const std::string&, const int& percent) override {
        if (percents.empty() || percents.back() != percent) percents.push_back(percent);
    }

private:
    std::mutex _mutex;
    std::map<std::string, Reply> _replies;

protected:
    TempFolder folder;
    LocalServer server;
    map_res_download_proto::MapResDownloadConfig table;
    std::vector<std::string> arrived;
    std::vector<int> percents;
    std::set<std::string> firstPictures;
    bool wasAskedForPictures = false;
    std::function<void()> onArrival;
    std::optional<engine::Runner> runner;
};

TEST_F(DownloadsTest, bringsAreasInOrderAndKnowsThemAtTheNextLaunch) {
    for (const char* name : {"cars", "tools", "water"}) listGoodArchive(name);
    listArea("garage", {"cars", "tools"});
    listArea("pool", {"water"});
    listArea("shed", {"tools"});
    launch();
    EXPECT_TRUE(downloads().isReadyForAreaRes("came with the game"));
    for (const char* area : {"garage", "pool", "garage"}) ask(area);
    ASSERT_TRUE(comes("pool"));
    EXPECT_THAT(arrived, ElementsAre("garage", "pool"));
    EXPECT_THAT(percents, ElementsAre(0, 50, 100, 0, 100));
    EXPECT_FALSE(std::filesystem::exists(folder / "saves/Res_Map_Tmp"));

    launch();
    EXPECT_TRUE(downloads().isReadyForAreaRes("garage"));
    EXPECT_EQ(engine::files().text("tools.txt"), "good");
    EXPECT_FALSE(downloads().isReadyForAreaRes("shed"));
    ask("shed");   // its archive came with the garage
    EXPECT_TRUE(downloads().isReadyForAreaRes("shed"));
    EXPECT_EQ(server.countRequests(), 3);
}

TEST_F(DownloadsTest, waitsForTheFirstPicturesOfAnArea) {
    for (const char* name : {"cars", "tools"}) listGoodArchive(name);
    listArea("garage", {"cars"});
    listArea("shed", {"tools"});
    firstPictures = {"missing.png", "cars.txt"};   // neither is one
    launch();
    ask("garage");
    ASSERT_TRUE(comes("garage"));
    EXPECT_THAT(arrived, ElementsAre("garage"));

    wasAskedForPictures = false;
    ask("shed");
    // Looks between frames: in one more, the pictures could be there.
    ASSERT_TRUE(runner->runUntil([&] { return wasAskedForPictures; }, 20));
    EXPECT_FALSE(downloads().isReadyForAreaRes("shed"));
    launch();   // the game has ended meanwhile
    ask("shed");
    EXPECT_TRUE(downloads().isReadyForAreaRes("shed"));
}

TEST_F(DownloadsTest, fetchesOnlyWhatANewVersionHasChanged) {
    for (const char* name : {"cars", "tools"}) listGoodArchive(name);
    listArea("garage", {"cars", "tools"});
    launch();
    ask("garage");
    ASSERT_TRUE(comes("garage"));

    listGoodArchive("cars", "newer");
    listArea("garage", {"cars", "tools"}, "2");
    launch();
    EXPECT_FALSE(downloads().isReadyForAreaRes("garage"));
    ask("garage");
    ASSERT_TRUE(comes("garage"));
    EXPECT_EQ(engine::files().text("cars.txt"), "newer");
    EXPECT_EQ(server.countRequests(), 3);
}

TEST_F(DownloadsTest, letsOthersPassWhileTheServerMisbehavesAndComesWhenItCan) {
    const std::string good = listGoodArchive("cars");
    listGoodArchive("water");
    struct Case {
        const char* what;
        Reply reply;
    };
    for (const Case& c :
         {Case{"other bytes", {.body = archiveOf({{"cars/cars.txt", "evil"}}, kPassword)}},
          Case{"breaks off", {.body = good, .stopAfter = good.size() / 2}}, Case{"gone", {.code = 404}}}) {
        SCOPED_TRACE(c.what);
        runner.reset();
        std::filesystem::remove_all(folder / "saves");
        folder.write("saves/keep", "");
        listArea("garage", {"cars"});
        listArea("pool", {"water"});
        serve("cars", c.reply);
        launch();
        arrived.clear();
        ask("garage");
        downloads().downloadAreaRes("pool");
        ASSERT_TRUE(comes("pool"));
        EXPECT_FALSE(downloads().isReadyForAreaRes("garage"));
        EXPECT_FALSE(engine::files().exists("cars.txt"));
        EXPECT_EQ(percents.back(), 0);

        serve("cars", {.body = good});
        ASSERT_TRUE(comes("garage"));   // without being asked for again
        EXPECT_THAT(arrived, ElementsAre("garage"));
    }
}

// Their digests are right.
TEST_F(DownloadsTest, neverTakesABadArchiveForWhole) {
    const std::string whole = archiveOf({{"bad/a.txt", "first"}, {"bad/b.txt", std::string(5000, 'b')}}, kPassword);
    std::string secondFileDamaged = whole;
    secondFileDamaged[whole.find("bad/b.txt") + 30] ^= 0x55;
    const std::map<std::string, std::string> cases = {
        {"half of it", whole.substr(0, whole.size() / 2)},
        {"half of its files", secondFileDamaged},
        {"a way out of its folder", archiveOf({{"bad/a.txt", "first"}, {"../escaped.txt", "evil"}}, kPassword)},
        {"another folder", archiveOf({{"other/a.txt", "first"}}, kPassword)},
        {"another password", archiveOf({{"bad/a.txt", "first"}}, "guess")},
    };
    for (const auto& [what, bytes] : cases) {
        SCOPED_TRACE(what);
        listArchive("bad", bytes);
        listGoodArchive("water", what);
        listArea("garage", {"bad"});
        listArea("pool", {"water"}, what);
        launch();
        ask("garage");
        ask("pool");
        ASSERT_TRUE(comes("pool"));
        EXPECT_FALSE(downloads().isReadyForAreaRes("garage"));
        EXPECT_EQ(MapResDownloadDataManager::getInstance()->getZipVers("bad"), "");
        EXPECT_FALSE(engine::files().exists("a.txt"));
        EXPECT_FALSE(std::filesystem::exists(folder / "saves/escaped.txt"));
    }
}

TEST_F(DownloadsTest, keepsWhatHasComeWhenTheGameEndsDuringASlowDownload) {
    listGoodArchive("cars");
    const std::string tools = listGoodArchive("tools");
    serve("tools", {.body = tools, .stopAfter = 10, .hangs = true});
    listArea("garage", {"cars", "tools"});
    launch();
    ask("garage");
    ASSERT_TRUE(waitUntil([&] {
        return server.countRequests() == 2 && !MapResDownloadDataManager::getInstance()->getZipVers("cars").empty();
    }));

    struct : MapResDownloadDelegate {
        int percent = -1;
        void onAreaResDownloadPercent(const std::string&, const int& now) override { percent = now; }
    } latecomer;
    EXPECT_FALSE(downloads().registerDelegate("garage", "test", &latecomer));
    EXPECT_TRUE(downloads().registerDelegate("garage", "late", &latecomer));
    EXPECT_EQ(latecomer.percent, 50);

    serve("tools", {.body = tools});
    launch();
    EXPECT_FALSE(downloads().isReadyForAreaRes("garage"));
    ask("garage");
    ASSERT_TRUE(comes("garage"));
    EXPECT_EQ(server.countRequests(), 3);
}

TEST_F(DownloadsTest, tellsNobodyWhoHasLeftMeanwhile) {
    listGoodArchive("cars");
    listArea("garage", {"cars"});
    launch();
    auto badge = std::make_unique<MapResDownloadDelegate>();
    downloads().registerDelegate("garage", "z: told last", badge.get());
    onArrival = [&] {
        downloads().removeDelegate("garage", "z: told last");
        badge = nullptr;
    };
    ask("garage");
    ASSERT_TRUE(comes("garage"));
    EXPECT_EQ(badge, nullptr);
}

TEST_F(DownloadsTest, fetchesAnAreaAgainWhenItsRecordIsDamaged) {
    listGoodArchive("cars");
    listArea("garage", {"cars"});
    listArea("with a misprint", {"cars", "unknown"});
    folder.write("saves/map_res_download_data.dat", "\x0a\xff\xff");
    launch();
    ask("with a misprint");
    ask("garage");
    ASSERT_TRUE(comes("garage"));
    EXPECT_FALSE(downloads().isReadyForAreaRes("with a misprint"));
}

}   // namespace
