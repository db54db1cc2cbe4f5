/*
 * Tests CorvaneTool and the helpers around it, from scrambled texts and random draws to launch
 * times, test groups and unpacking. The fixture starts a run before each test and then fetches the
 * tool, so a test that starts or ends a run itself has to fetch it again. Tests of time move the
 * engine clock by hand instead of waiting, and tests of files work below the fixture's folder. The
 * log sink and the log mode are shared by the whole program, so the test that changes them puts
 * them back.
 */
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include "engine/app/Runner.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/TextTools.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/UrlEncodeHelper.h"
#include "tests/sdk/SdkTest.h"

#include <zip.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

class ToolTest : public SdkTest {
protected:
    void SetUp() override {
        SdkTest::SetUp();
        start();
        tool = CorvaneTool::getInstance();
    }

    struct Entry {
        std::string name, text;
    };
    // Writes a zip below folder and returns its full path. ZIP_CREATE makes a missing file but
    // opens one that exists, so a caller that uses a name twice has to remove the old archive in
    // between.
    std::string archive(const char* name, const std::vector<Entry>& entries, const char* password = nullptr) {
        const std::string path = folder / name;
        zip_t* zip = zip_open(path.c_str(), ZIP_CREATE, nullptr);
        for (const Entry& entry : entries) {
            if (entry.name.ends_with('/')) {
                zip_dir_add(zip, entry.name.c_str(), 0);
                continue;
            }
            // The last 0 leaves the memory with the entry, and libzip reads it only in zip_close,
            // so the entries must live unchanged until then.
            zip_source_t* source = zip_source_buffer(zip, entry.text.data(), entry.text.size(), 0);
            const auto index = zip_uint64_t(zip_file_add(zip, entry.name.c_str(), source, 0));
            if (password) zip_file_set_encryption(zip, index, ZIP_EM_TRAD_PKWARE, password);
        }
        zip_close(zip);
        return path;
    }

    CorvaneTool* tool;
};

TEST_F(ToolTest, scramblesTextsInTheFormThatServersKnow) {
    struct Case {
        std::string text;
        size_t length;   // a filler before each ten letters
    };
    // The lengths follow from the filler: 28 letters fall into groups of 10, 10 and 8, which with
    // one filler each make 31. In the same way 32 letters in four groups make 36.
    for (const Case& c :
         {Case{"", 31}, Case{"abc", 36}, Case{R"({"名":"星"})", 49}, Case{std::string(5000, 'x'), 62}}) {
        const std::string sent = tool->encrypt(c.text);
        EXPECT_EQ(sent.size(), c.length) << c.text;
        EXPECT_EQ(sent.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_="),
                  sent.npos);
        EXPECT_EQ(tool->decrypt(sent), c.text);
    }
    // decrypt gives the text only up to its first zero byte, while compress and decompress keep
    // all nine bytes of the binary one below.
    EXPECT_EQ(tool->decrypt(tool->encrypt(std::string("before\0after", 12))), "before");
    const std::string binary("zero\0byte", 9);
    EXPECT_EQ(tool->decompress(tool->compress(binary)), binary);
    for (const char* none : {"", "x", "hello world", "!!!!", "AAAAAAAAAAAAAAAAAAAAAAAA"}) {
        EXPECT_EQ(tool->decrypt(none), "") << none;
        EXPECT_EQ(tool->decompress(none), "") << none;
    }
}

TEST_F(ToolTest, encodesForAddresses) {
    EXPECT_EQ(UrlEncodeHelper::url_encode("a b&c"), "a+b%26c");
    EXPECT_EQ(UrlEncodeHelper::url_encode("é~-"), "%C3%A9~-");
    const std::string all = "{\"i\":[1,2],\"p\":\"名\"} 100%";
    EXPECT_EQ(UrlEncodeHelper::url_decode(UrlEncodeHelper::url_encode(all)), all);
    // A percent sign without two hex digits behind it is kept as it is.
    EXPECT_EQ(UrlEncodeHelper::url_decode("50%"), "50%");
}

TEST_F(ToolTest, writesNumbersWithZerosInFront) {
    EXPECT_EQ(rt_num2string(7, 3), "007");
    // The width counts the minus sign, so four places hold the sign and three digits. A number
    // longer than its width is not cut, as the next line shows with 13 digits for a width of 3.
    EXPECT_EQ(rt_num2string(-7, 4), "-007");
    EXPECT_EQ(rt_num2string(int64_t(1) << 40, 3), "1099511627776");
}

TEST_F(ToolTest, drawsInsideTheRange) {
    for (int i = 0; i < 200; ++i) {
        // Both ends belong to the range.
        EXPECT_THAT(tool->randomInt(3, 5), testing::AllOf(testing::Ge(3), testing::Le(5)));
        EXPECT_THAT(tool->randomFloat(-1, 1), testing::AllOf(testing::Ge(-1), testing::Le(1)));
    }
    EXPECT_EQ(tool->randomInt(5, 5), 5);
    EXPECT_EQ(tool->randomInt(5, 4), 5);   // an empty range
    EXPECT_EQ(tool->randomInt(INT32_MIN, INT32_MIN), INT32_MIN);
    EXPECT_EQ(tool->randomString(50).size(), 50u);
    EXPECT_EQ(tool->randomString(-3), "");
    // Eight values are asked of a range with five numbers: each number comes once, in any order,
    // and the other three places stay 0. A range that is upside down, like 3 to 1 below, gives
    // nothing but zeros.
    const std::vector<int> mixed = tool->randomIntVector(1, 5, 8);
    EXPECT_THAT(std::vector(mixed.begin(), mixed.begin() + 5), UnorderedElementsAre(1, 2, 3, 4, 5));
    EXPECT_THAT(std::vector(mixed.begin() + 5, mixed.end()), ElementsAre(0, 0, 0));
    EXPECT_THAT(tool->randomIntVector(3, 1, 2), ElementsAre(0, 0));
}

TEST_F(ToolTest, takesPathsApart) {
    const auto apart = [&](const std::string& path) {
        return std::vector{tool->getFileNameForPath(path), tool->getFileNameNoSuffix(path), tool->getSuffix(path)};
    };
    // Both kinds of slash part the file name from its folder, but only the last dot starts the
    // suffix. Without the suffix the folder stays in front, and a name without a dot is its own
    // suffix.
    EXPECT_THAT(apart("a/b\\c.tar.gz"), ElementsAre("c.tar.gz", "a/b\\c.tar", "gz"));
    EXPECT_THAT(apart("plain"), ElementsAre("plain", "plain", "plain"));
    EXPECT_FALSE(tool->isPath("c.png"));
    folder.write("some/one.txt", "");
    folder.write("some/deep/two.txt", "");
    const std::string here = std::filesystem::current_path();
    // Only the names directly inside the folder are listed, so two.txt, one level deeper, is
    // missing.
    EXPECT_THAT(tool->getFilePathVector(folder / "some"), ElementsAre("one.txt"));
    EXPECT_THAT(tool->getFilePathVector(folder / "nowhere"), IsEmpty());
    EXPECT_EQ(std::filesystem::current_path(), here);
}

TEST_F(ToolTest, logsOnlyWhenAsked) {
    std::vector<std::string> lines;
    // The new sink writes to a local list, so the old one must be back before this test ends.
    const engine::LogSink old = engine::setLogSink([&](const std::string& line) { lines.push_back(line); });
    CorvaneTool::AdLog("%d", 1);
    CorvaneTool::SetLogMode(true);
    CorvaneTool::AdLog("%d%%", 2);
    CorvaneTool::AweLog("%s", "three");
    CorvaneTool::SetLogMode(false);
    engine::setLogSink(old);
    EXPECT_THAT(lines, ElementsAre("【AD】2%", "【AWE】three"));
}

TEST_F(ToolTest, countsDaysSinceTheFirstLaunch) {
    // The results don't matter here. The calls come while the clock still shows the first launch,
    // before the loop moves it on.
    CorvaneFile::getInstance()->getFirstLaunchMin();
    CorvaneFile::getInstance()->getFirstLaunchSec();
    struct Case {
        int64_t minutes;
        // day counts spans of 24 hours from 1, so it turns at minute 1440. dayUtc counts midnights
        // from 0: after a launch at 01:00 the first one comes 1380 minutes later.
        int day, dayUtc;
    };
    // The first launch was an hour after midnight.
    for (const Case& c : {Case{0, 1, 0}, Case{1379, 1, 0}, Case{1380, 1, 1}, Case{1439, 1, 1}, Case{1440, 2, 1}}) {
        engine::clock().setNow(double(kFirstStart + c.minutes * 60));
        EXPECT_EQ(tool->getIntervalDayForFirstLaunch(), c.day) << c.minutes;
        EXPECT_EQ(tool->getIntervalDayForFirstLaunchUTC(), c.dayUtc) << c.minutes;
    }
}

TEST_F(ToolTest, countsOnAfterJanuary2038) {
    CorvaneFile::getInstance()->getFirstLaunchSec();
    engine::clock().setNow(double(INT32_MAX));
    // The start is the last second that fits into 32 signed bits and the end lies 60 beyond it, so
    // times cut to 32 bits would not differ by 60.
    tool->setStartTime("level");
    engine::clock().setNow(double(INT32_MAX) + 60);
    EXPECT_EQ(tool->getIntervalTimeForStart("level"), 60);
    EXPECT_EQ(tool->getIntervalSecForFirstLaunch(), INT32_MAX - kFirstStart + 60);
}

TEST_F(ToolTest, keepsTestGroupsForTheInstall) {
    // A single candidate makes the draw certain, so 11 can be expected both now and after the
    // second start.
    const int candidates[] = {11};
    EXPECT_EQ(tool->getABCTestForFirstLaunchRandom("group", candidates, 1), 11);
    const int drawn = tool->getABTestRandomValue("ads", 1, 20);
    EXPECT_THAT(drawn, testing::AllOf(testing::Ge(1), testing::Le(20)));
    EXPECT_EQ(tool->getABTestRandomValue("none", std::set<int>()), 0);
    start();
    tool = CorvaneTool::getInstance();
    EXPECT_EQ(tool->getABCTestForFirstLaunchRandom("group", candidates, 1), 11);
    // A group that was not drawn at the first launch is not drawn later either; its value is 0.
    EXPECT_EQ(tool->getABCTestForFirstLaunchRandom("a later idea", candidates, 1), 0);
    EXPECT_EQ(tool->getABTestRandomValue("ads", 1, 20), drawn);
    // 77 lies outside 1 to 20, so the kept value cannot be among the new candidates and a new one
    // is drawn.
    EXPECT_EQ(tool->getABTestRandomValue("ads", std::set<int>{77}), 77);   // the old group is gone
}

TEST_F(ToolTest, unpacksOnlyWhatStaysInItsFolder) {
    struct Case {
        const char* what;
        std::vector<Entry> entries;
        const char* password;
        bool isFine;
    };
    // Archives unpack into the folder they lie in. From area, "../evil.txt" would land directly in
    // folder, which is where the loop looks for it.
    std::filesystem::create_directory(folder / "area");
    for (const Case& c : {
             Case{"good", {{"new/", ""}, {"new/one.txt", "1"}, {"two.txt", std::string(5000, '2')}}, nullptr, true},
             Case{"with a password", {{"two.txt", "secret"}}, "key", true},
             Case{"with another password", {{"two.txt", "secret"}}, "lock", false},
             Case{"upwards", {{"two.txt", "2"}, {"../evil.txt", "x"}}, nullptr, false},
             Case{"absolute", {{"/tmp/evil.txt", "x"}}, nullptr, false},
             Case{"into a missing folder", {{"gone/one.txt", "1"}}, nullptr, false},
         }) {
        SCOPED_TRACE(c.what);
        std::filesystem::remove(folder / "area/two.txt");
        const std::string path = archive("area/a.zip", c.entries, c.password);
        // Any archive with a password is opened with "key", so the one locked with "lock" meets a
        // wrong password.
        EXPECT_EQ(tool->unCompress(path.c_str(), c.password ? "key" : ""), c.isFine);
        EXPECT_EQ(std::filesystem::exists(path), !c.isFine);   // a failed one can be tried again
        // In the case "upwards", two.txt stands before the bad entry and must be absent all the
        // same: one bad entry keeps the good ones out, too.
        EXPECT_EQ(std::filesystem::exists(folder / "area/two.txt"), c.isFine);
        EXPECT_FALSE(std::filesystem::exists(folder / "evil.txt"));
        // A refused archive is still there, and the next zip_open would add its entries to it.
        std::filesystem::remove(path);
    }
    EXPECT_EQ(folder.read("area/new/one.txt"), "1");
    EXPECT_FALSE(tool->unCompress(nullptr, ""));
    EXPECT_FALSE(tool->unCompress((folder / "missing.zip").c_str(), ""));
    EXPECT_FALSE(tool->loadZIP("missing.zip", ""));
    EXPECT_FALSE(engine::files().exists("missing.zip"));   // nothing stands in the way of the next try
}

TEST_F(ToolTest, leavesPackagedArchivesAloneWithoutAFolderOfItsOwn) {
    const std::string path = archive("assets/ads.zip", {{"one.txt", "1"}});
    // The run from SetUp has to end before another takes its place. The new one is given an assets
    // folder but no folder to write to, so loadZIP must refuse and neither unpack beside the
    // archive nor remove it.
    end();
    engine::StartOptions options;
    options.graphics = false;
    options.assets = folder / "assets";
    runner.emplace(options);
    EXPECT_FALSE(CorvaneTool::getInstance()->loadZIP("ads.zip", ""));
    EXPECT_TRUE(std::filesystem::exists(path));
    EXPECT_FALSE(std::filesystem::exists(folder / "assets/one.txt"));
}

}   // namespace
