/*
 * Checks what the SDK remembers about a player and how its settings, server parameters and
 * database behave. Most tests call start(), use the singletons, then call start() again over the
 * same folder to see what a later run finds, fetching the singletons anew each time. The device's
 * version and the clock are set by hand, so days pass at once. Where a test needs a new player, it
 * deletes the Java side's settings file first.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneServerConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/DeviceIdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Tool/SQLiteManager.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/ServerSendController.h"
#include "tests/sdk/SdkTest.h"

#include <csignal>
#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using CountersTest = SdkTest;

TEST_F(CountersTest, surviveAKill) {
    // The child is forked before anything is started here, so what the parent reads later can only
    // have come from the files.
    const pid_t game = fork();
    if (game == 0) {
        // The child needs only the Java side, with its settings in the file that the parent's
        // start() will read.
        java.emplace(folder / "saves/java.settings");
        CorvaneFile* file = CorvaneFile::getInstance();
        file->isFirstLaunchGame();
        file->addGameTotalTimeSec(40);
        file->addGameTotalTimeSec(2);
        file->setMaxLevel(8);
        file->setMaxLevel(5);
        file->addPlayNumForLevel(7);
        file->addPlayNumForLevel(7);
        file->addAdPackage("com.one");
        file->addAdPackage("com.two");
        file->addAdPackage("com.one");
        // SIGKILL can't be caught, so no destructor or exit handler runs. Whatever was not written
        // by the calls themselves is lost.
        kill(getpid(), SIGKILL);
    }
    int state = 0;
    waitpid(game, &state, 0);
    // Makes sure that the child came as far as its kill and didn't end some other way, or the
    // numbers below would mean nothing.
    ASSERT_TRUE(WIFSIGNALED(state));

    start();
    CorvaneFile* file = CorvaneFile::getInstance();
    EXPECT_FALSE(file->isFirstLaunchGame());
    // 40 + 2 seconds add up. The highest level stays 8 after a later 5, level 7 was played twice,
    // and a package added again is listed once.
    EXPECT_EQ(file->getGameTotalTimeSec(), 42);
    EXPECT_EQ(file->getMaxLevel(), 8);
    EXPECT_EQ(file->getPlayNumForLevel(7), 2);
    EXPECT_EQ(file->getAdPackageSet(), R"(["com.one","com.two"])");
    // The stored text must not show the package names in plain form, though getAdPackageSet()
    // gives them back.
    EXPECT_EQ(file->getPlatformStringForKey("CorvaneAdPackageSet").find("com.one"), std::string::npos);
}

TEST_F(CountersTest, tellTheFirstRunAndItsVersionForever) {
    device.appVersion = 3;
    start();
    CorvaneFile* file = CorvaneFile::getInstance();
    EXPECT_TRUE(file->isFirstLaunchGame());
    // Asked twice, since the first answer must not use the flag up: it holds for the whole run.
    EXPECT_TRUE(file->isFirstLaunchGame());
    EXPECT_EQ(file->getFirstVersionCode(), 3);
    EXPECT_EQ(file->getFirstLaunchSec(), kFirstStart);
    // -1 means that the player has not been drawn yet; a draw gives 0 or 1.
    EXPECT_EQ(file->getLevelStatisticsUserState(), -1);
    file->setServerConfig("{}");

    device.appVersion = 4;
    start("", kFirstStart + 99);
    file = CorvaneFile::getInstance();
    EXPECT_FALSE(file->isFirstLaunchGame());
    EXPECT_EQ(file->getFirstVersionCode(), 3);
    EXPECT_EQ(file->getFirstLaunchSec(), kFirstStart);
    EXPECT_EQ(file->getServerConfig(), "");   // the old version's is none of the new one's
}

TEST_F(CountersTest, keepTheDeviceIdOnceFound) {
    start();
    EXPECT_EQ(DeviceIdUtils::getDeviceId(), "");
    // An id of this form doesn't count as found, so the Java side's is given instead. The first
    // real one replaces it and then stays, whatever is set later.
    CorvaneFile::getInstance()->setDeviceId(std::string(50, 'm'));   // made up
    EXPECT_EQ(DeviceIdUtils::getDeviceId(), java->getDeviceId());
    CorvaneFile::getInstance()->setDeviceId("real");
    EXPECT_EQ(DeviceIdUtils::getDeviceId(), "real");
    CorvaneFile::getInstance()->setDeviceId("other");
    EXPECT_EQ(DeviceIdUtils::getDeviceId(), "real");
}

TEST_F(CountersTest, holdReportsBackOnOlderInstalls) {
    start();
    // The days below are counted from this first launch, at kFirstStart.
    CorvaneFile::getInstance()->getFirstLaunchSec();
    auto* controller = ServerSendController::getInstance();
    const auto type = ServerSendController::SERVER_RETENTION;
    EXPECT_TRUE(controller->isSendCheckOk(type));
    struct Case {
        int day, seconds;
        bool isFine;
    };
    // The wait after a sent report grows with the age of the install: a second is enough on day 2,
    // 300 seconds are needed on days 3 and 5, and 600 on day 6. A clock set back before the
    // install, day -1, holds the report even after 900.
    for (const Case& c : {Case{2, 1, true}, Case{3, 299, false}, Case{3, 300, true}, Case{5, 300, true},
                          Case{6, 599, false}, Case{6, 600, true}, Case{-1, 900, false}}) {
        engine::clock().setNow(double(kFirstStart + c.day * kDay));
        controller->onSendSuccess(type);
        engine::clock().setNow(double(kFirstStart + c.day * kDay + c.seconds));
        EXPECT_EQ(controller->isSendCheckOk(type), c.isFine) << c.day << " " << c.seconds;
    }
    ad::AdUtils::shared()->setAdShowing(true);
    // A pause caused by an ad is no real pause and must not clear the waiting time. The last case
    // left the report held back, so the difference shows.
    controller->resetAllOnPause();
    EXPECT_FALSE(controller->isSendCheckOk(type));
    ad::AdUtils::shared()->setAdShowing(false);
    controller->resetAllOnPause();
    EXPECT_TRUE(controller->isSendCheckOk(type));
}

TEST_F(CountersTest, haveDefaultsWithoutAppTxt) {
    start();
    CorvaneAppConfig* app = CorvaneAppConfig::getInstance();
    EXPECT_TRUE(app->isUseAdSdk());
    EXPECT_EQ(app->getFacebookRefreshTime(), 50);
    EXPECT_TRUE(app->isLoggingOpen(true));
    EXPECT_THAT(app->getAdTestGroup(), IsEmpty());
    EXPECT_EQ(app->getAdSourceStartAppVersion(), 1);

    device.appVersion = 9;
    // The list of groups has a repeated 3 and a comma at its end; it comes out sorted, each number
    // once, with nothing for the empty last part.
    start("adSourceStartAppVersion=5\n[AD]\nisUseAdSdk=false\n[facebookbid]\nRefreshTime=12.5\n"
          "[ab_test]\ngroup=3,1,3,\n[is_test_open]\nmany=0x10\n");
    app = CorvaneAppConfig::getInstance();
    EXPECT_FALSE(app->isUseAdSdk());
    EXPECT_EQ(app->getFacebookRefreshTime(), 12.5f);
    EXPECT_THAT(app->getAdTestGroup(), ElementsAre(1, 3));
    EXPECT_EQ(app->getAdSourceStartAppVersion(), 1);   // found once, for good
}

TEST_F(CountersTest, drawPlayersIntoTheStatisticsOnce) {
    // A share of 1000 takes every player and 0 takes none, so the draw has a sure result. The
    // backslashes are for the outer JSON, where the parameters are themselves a string: the first
    // two shares arrive as text, the third as a number.
    for (const char* share : {"\\\"1000\\\"", "\\\"0\\\"", "1000"}) {
        SCOPED_TRACE(share);
        std::filesystem::remove(folder / "saves/java.settings");
        folder.write("assets/ad.json", std::string(R"({"parameters":"{\"LSR\":)") + share + R"(,\"IFU\":\"1\"}"})");
        start();
        CorvaneServerConfig::getInstance()->init(0);
        const int state = share == std::string("\\\"1000\\\"");   // a number is no text, and reads as nothing
        EXPECT_EQ(CorvaneFile::getInstance()->getLevelStatisticsUserState(), state);
        // A share between the two sure ones: a second draw could turn out otherwise, so the state
        // must stay as first drawn.
        folder.write("assets/ad.json", R"({"parameters":"{\"LSR\":\"500\"}"})");
        CorvaneServerConfig::getInstance()->reloadConfig();
        EXPECT_EQ(CorvaneFile::getInstance()->getLevelStatisticsUserState(), state);
        end();
    }
}

TEST_F(CountersTest, forceAnUpdateOnlyWhenTheServerNamesAnApp) {
    start();
    std::vector<std::string> forced;
    java->setWitness([&](const std::string& call) {
        if (call.starts_with("forceUpdate")) forced.push_back(call);
    });
    CorvaneServerConfig* config = CorvaneServerConfig::getInstance();
    // None of these three may force an update: the first names no app, the second says "true"
    // where "1" is needed, and the third is broken JSON.
    config->updateJsonParameters(R"({"parameters":"{\"IFU\":\"1\"}"})");
    config->updateJsonParameters(R"({"parameters":"{\"IFU\":\"true\",\"FUTPN\":\"com.a\"}"})");
    config->updateJsonParameters("{");
    EXPECT_THAT(forced, IsEmpty());
    config->updateJsonParameters(R"({"parameters":"{\"IFU\":\"1\",\"FUTPN\":\"com.a\"}"})");
    EXPECT_THAT(forced, ElementsAre(R"(forceUpdateGame("com.a"))"));
}

// Tools and tests run without a writable folder.
TEST_F(CountersTest, leaveNothingInTheCurrentFolder) {
    const std::filesystem::path before = std::filesystem::current_path();
    // Writing a file creates the folder, which becomes the current one, so that a database opened
    // by a relative path would show up in it.
    folder.write("here/keep", "");
    std::filesystem::current_path(folder / "here");
    {
        // No saves folder is given, yet the table must work for as long as this runner lives. Its
        // block ends before the folder is looked at.
        engine::Runner bare({.graphics = false});
        EXPECT_EQ(SQLiteManager::getInstance()->createTable("create table kept (a)", "kept"), 0);
        EXPECT_TRUE(SQLiteManager::getInstance()->tableIsExist("kept"));
    }
    std::filesystem::current_path(before);
    EXPECT_FALSE(std::filesystem::exists(folder / "here/database.db"));
}

TEST_F(CountersTest, quoteNamesInTheDatabase) {
    start();
    SQLiteManager* database = SQLiteManager::getInstance();
    // Unquoted, this name would end its string early, drop a table, or make a condition that is
    // true for any row.
    const std::string name = "odd \"name\"; drop table kept; --' or '1'='1";
    ASSERT_EQ(database->createTable("create table kept (a)", "kept"), 0);
    EXPECT_FALSE(database->tableIsExist(name));
    EXPECT_EQ(database->createTable("create table plain (a, 'b c')", "plain"), 0);
    EXPECT_EQ(database->alterTableName("plain", name), 0) << database->getErrorMsg();
    EXPECT_TRUE(database->tableIsExist(name));
    // The column's name has a space and must match as a whole: "b c" is there, "b" is not.
    EXPECT_TRUE(database->tableColumnIsExist(name, "b c"));
    EXPECT_FALSE(database->tableColumnIsExist(name, "b"));
    EXPECT_FALSE(database->tableColumnIsExist("gone", "a"));
    // The drop inside the odd name was never run as a statement.
    EXPECT_TRUE(database->tableIsExist("kept"));

    // quoted() doubles the apostrophe, so the text is stored as it was and the next query, with ''
    // written by hand, finds it.
    EXPECT_EQ(database->insertData("insert into kept values (" + SQLiteManager::quoted("it's; ") + ")"), 0);
    EXPECT_EQ(database->getDataCount("select * from kept where a = 'it''s; '"), 1);
    // -1 tells a failed query from one that finds no rows, which gives 0. A later query that
    // succeeds also sets the error code back to 0.
    EXPECT_EQ(database->getDataCount("select * from nothing"), -1);
    EXPECT_THAT(database->getErrorMsg(), testing::HasSubstr("nothing"));
    EXPECT_EQ(database->getDataCount("select * from kept where a = 1"), 0);
    EXPECT_EQ(database->getErrorCode(), 0);
}

}   // namespace
