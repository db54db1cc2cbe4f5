#include "game/zyr_utils/loading/Downloader.h"

#include "engine/app/Runner.h"
#include "engine/files/Codec.h"
#include "tests/support/LocalServer.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

using namespace zyrutils;
using testing::ElementsAre;

namespace {

class DownloaderTest : public testing::Test, public DownloaderDelegate {
protected:
    DownloaderTest() :
        runner({.graphics = false, .saves = saves.path()}), server([](const LocalServer::Request& request) {
            if (request.target.starts_with("/missing")) return LocalServer::Reply{.code = 404};
            return LocalServer::Reply{.body = "bytes of " + request.target};
        }) {}

    std::string fileOf(const std::string& url) { return url.substr(url.rfind('/') + 1); }
    void write(const std::string& line) {
        log.push_back(line);
        if (onReport) onReport(line);
    }
    void onDownloadFileSuccess(const std::string& url) override { write("has " + fileOf(url)); }
    void onDownloadFileFail(const std::string& url, const std::string& error) override {
        EXPECT_FALSE(error.empty());
        write("lacks " + fileOf(url) + (error == "file md5 verify fail" ? ", other bytes" : ""));
    }
    void onDownloaderPercent(const int& percent) override { write(std::to_string(percent) + " %"); }
    void onDownloaderProgress(const int& done, const int& total) override {
        write(std::to_string(done) + " of " + std::to_string(total));
    }
    void onDownloaderSpeed(const double& speed) override {
        EXPECT_GE(speed, 0);
        ++finished;
    }

    bool ask(const std::string& file, const std::string& md5) {
        return downloader->downloadFileAndVerifyMd5(server.address(file), saves.path(), md5);
    }

    TempFolder saves;
    engine::Runner runner;
    LocalServer server;
    std::unique_ptr<Downloader> downloader = Downloader::create({.name = "area", .maxDownloadCnt = 1}, this);
    std::vector<std::string> log;
    std::function<void(const std::string&)> onReport;
    int finished = 0;
};

TEST_F(DownloaderTest, bringsABatchAndChecksIt) {
    // The name of the second one has an escape of its own, and letters that want one.
    EXPECT_TRUE(ask("/a.zip", engine::codec::md5(std::string_view("bytes of /a.zip"))));
    EXPECT_TRUE(ask("/b%20é.zip", "0123456789abcdef0123456789abcdef"));
    EXPECT_TRUE(ask("/missing.zip", ""));
    EXPECT_FALSE(ask("/a.zip", ""));   // under way
    ASSERT_TRUE(runner.runUntil([this] { return finished == 3; }, 20));
    EXPECT_THAT(log,
                ElementsAre("0 %", "0 of 1", "0 %", "0 of 2", "0 %", "0 of 3", "has a.zip", "33 %", "1 of 3",
                            "lacks b%20é.zip, other bytes", "66 %", "2 of 3", "lacks missing.zip", "100 %", "3 of 3"));
    EXPECT_EQ(saves.read("a.zip"), "bytes of /a.zip");
    EXPECT_EQ(saves.read("b%20é.zip"), "bytes of /b%20%C3%A9.zip");
}

TEST_F(DownloaderTest, takesAFailedFileOnceMore) {
    int tries = 0;
    onReport = [&](const std::string& line) {
        if (line == "lacks missing" && ++tries < 3) {
            EXPECT_TRUE(ask("/missing", ""));
        }
    };
    ask("/missing", "");
    ASSERT_TRUE(runner.runUntil([this] { return finished == 3; }, 20));
    EXPECT_EQ(log.back(), "3 of 3");
}

TEST_F(DownloaderTest, endsInsideAnyReport) {
    for (const char* end : {"0 %", "0 of 1", "has a", "100 %", "1 of 1"}) {
        SCOPED_TRACE(end);
        log.clear();
        onReport = [&](const std::string& line) {
            if (line == end) downloader = nullptr;
        };
        downloader = Downloader::create({}, this);
        downloader->downloadFile(server.address("/a"), saves.path());
        ASSERT_TRUE(runner.runUntil([this] { return !downloader; }, 20));
        runner.run(0.1f);
        EXPECT_EQ(log.back(), end);
    }
}

TEST_F(DownloaderTest, removesOnlyWhatItsArchivesWereUnpackedInto) {
    const TempFolder foreign;
    struct Case {
        const char *what, *storage, *file, *folder;
        bool stays;
    };
    for (const Case& c : {
             Case{"unpacked from the archive", "maps/", "a.zip", "maps/a/", false},
             Case{"a file without ending", "maps.new/", "a", "maps/", true},
             Case{"nothing but an ending", "maps/", ".zip", "maps/b/", true},
             Case{"the folder itself", "maps/", "..zip", "maps/b/", true},
             Case{"the folder above", "maps/", "...zip", "maps/b/", true},
         }) {
        SCOPED_TRACE(c.what);
        saves.write(std::string(c.storage) + "other.txt", "");
        saves.write(std::string(c.folder) + "photo.png", "mine");
        EXPECT_TRUE(downloader->downloadFile(server.address("/") + c.file, saves / c.storage));
        EXPECT_EQ(saves.read(std::string(c.folder) + "photo.png"), c.stays ? "mine" : "");
    }

    foreign.write("photos/photo.png", "mine");
    EXPECT_TRUE(downloader->downloadFile(server.address("/photos.zip"), foreign.path()));
    EXPECT_EQ(foreign.read("photos/photo.png"), "mine");

    for (const char* url : {"", "http://localhost/", "http://localhost/..", "http://localhost/."})
        EXPECT_FALSE(downloader->downloadFile(url, saves.path())) << url;
    EXPECT_FALSE(downloader->downloadFile(server.address("/c"), saves / "nowhere/"));
}

}   // namespace
