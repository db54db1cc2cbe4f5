#include "engine/base/Json.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneAdStatistics.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneLevelStatistics.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneServerConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/UrlEncodeHelper.h"
#include "game/corvane_sdk/CorVaneClass/Tool/retention/CorvaneRetained.h"
#include "tests/sdk/SdkTest.h"
#include "tests/support/LocalServer.h"

#include <mutex>

using engine::Json;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The makers' servers in one, with a line for each exchange.
class Gateways {
public:
    std::string hosts() const {
        std::string text = "[hosts]\n";
        for (const char* key : {"ad_push", "ad_track", "other_reports", "ad_account", "level_data", "retention"}) {
            const std::string address = _server.address();
            text += std::string(key) + "=" + address.substr(0, address.size() - 1) + "\n";
        }
        return text;
    }

    // What came since the last time: act, then the data as the server reads it.
    std::vector<std::string> take() {
        const std::lock_guard lock(_mutex);
        return std::exchange(_seen, {});
    }
    size_t count() {
        const std::lock_guard lock(_mutex);
        return _seen.size();
    }

    std::string adVersion = "12", adJson, time = R"({"data":1728000777})", status = R"({"status":1})";

private:
    LocalServer::Reply answer(const LocalServer::Request& request) {
        const std::string& query = request.body.empty() ? request.target : request.body;
        const std::string path = request.target.substr(0, request.target.find('?'));
        const size_t start = query.find("act="), data = query.find("&data=");
        const std::string act = query.substr(start + 4, data - start - 4);
        const std::lock_guard lock(_mutex);
        _seen.push_back(request.method + " " + path + " " + act + " " +
                        UrlEncodeHelper::url_decode(query.substr(data + 6)));
        if (act == "303") return {.body = time};
        if (path == "/adsaccount/www/gateway.php")
            return {.body = R"({"data":{"adJson":")" + adJson + R"(","adVersion":")" + adVersion + R"("}})"};
        return {.body = status};
    }

    std::mutex _mutex;
    std::vector<std::string> _seen;
    LocalServer _server{[this](const LocalServer::Request& request) { return answer(request); }};
};

class StartTest : public SdkTest {
protected:
    void startSdk(int64_t time = kFirstStart) {
        start(gateways.hosts(), time);
        CorvaneSdk::getInstance()->init(&delegate, 11, 11);
    }

    // Frames at real speed until the servers have seen so many requests, and their replies are in.
    std::vector<std::string> exchanges(size_t count) {
        EXPECT_TRUE(runner->runUntil([&] { return gateways.count() >= count; }, 10));
        EXPECT_FALSE(runner->runUntil([&] { return gateways.count() > count; }, 0.6));
        return gateways.take();
    }

    Gateways gateways;
};

TEST_F(StartTest, tellsTheServersWhoIsHereAndGoesOnAtTheNextStart) {
    // The texts are scrambled by the game's own tool, as the servers do.
    start();
    gateways.adJson = CorvaneTool::getInstance()->encrypt(R"({"ad":{"pages":[]},"parameters":"{\"GV\":\"3\"}"})");
    std::vector<std::string> calls;
    startSdk();
    java->setWitness([&](const std::string& call) { calls.push_back(call); });

    const std::string uid = CorvaneFile::getInstance()->getRandomUUID();
    ASSERT_EQ(uid.size(), 50u);
    std::vector<std::string> seen = exchanges(3);
    ASSERT_EQ(seen.size(), 3u);
    std::ranges::sort(seen);   // the first travels beside the others
    EXPECT_EQ(seen[0], "GET /adsaccount/www/gateway.php 105 "
                       R"({"sdkVersion":"3","appVersion":"1","adVersion":"0","packname":"com.plumvale.game","uid":")" +
                           uid + "\"}");
    EXPECT_EQ(seen[1], "GET /remain/www/wwwroot/gateway.php 303 1&test=1");

    // The report of the first day: 76 items, known to the server by their places.
    const std::string start = "POST /remain/www/wwwroot/gateway.php 304 [", end = "]&test=1";
    ASSERT_TRUE(seen[2].starts_with(start) && seen[2].ends_with(end)) << seen[2];
    const Json report = Json::parse(seen[2].substr(start.size(), seen[2].size() - start.size() - end.size()));
    EXPECT_EQ(report["p"].toText(), "com.plumvale.game");
    const Json::List& items = report["i"].toList();
    ASSERT_EQ(items.size(), 76u);
    EXPECT_EQ(items[0].toText(), uid);
    EXPECT_EQ(items[1].toInt(), 1728000777);
    EXPECT_EQ(Json(Json::List(items.begin() + 12, items.begin() + 20)).write(),
              R"([1,1,"desktop","1080x1920","de","US","11",""])");
    EXPECT_EQ(items[20].toText().size(), 31u);   // no device id yet: the scrambled nothing
    EXPECT_EQ(items[71].toInt(), 8192);
    EXPECT_EQ(items[75].toInt(), 11);

    // What the replies changed.
    EXPECT_EQ(CorvaneFile::getInstance()->getServerConfigAdVersion(), 12);
    EXPECT_EQ(CorvaneServerConfig::getInstance()->getParametersForKey("GV"), "3");
    EXPECT_FALSE(CorvaneRetained::getInstance()->isIntervalSendDayFinished());

    // The launcher asks for a device id, which comes from the Java side.
    CorvaneSdk::getInstance()->requestDeviceId();
    runner->step();
    EXPECT_EQ(CorvaneFile::getInstance()->getDeviceId(), java->getDeviceId());

    // Ten minutes of play; the day's report is done, so nothing more goes out.
    engine::clock().setNow(double(kFirstStart + 600));
    CorvaneSdk::getInstance()->applicationDidEnterBackground();
    EXPECT_THAT(gateways.take(), IsEmpty());

    // The next day on the same store.
    startSdk(kFirstStart + kDay);
    EXPECT_EQ(CorvaneServerConfig::getInstance()->getParametersForKey("GV"), "3");
    EXPECT_EQ(CorvaneFile::getInstance()->getRandomUUID(), uid);
    EXPECT_EQ(CorvaneFile::getInstance()->getLoginGameNum(), 2);
    EXPECT_FALSE(CorvaneFile::getInstance()->isFirstLaunchGame());
    seen = exchanges(3);
    ASSERT_EQ(seen.size(), 3u);
    std::ranges::sort(seen);
    EXPECT_THAT(seen[0], testing::HasSubstr(R"("adVersion":"12")"));
    // What yesterday was: its date by the server's clock, seconds, logins, group.
    EXPECT_EQ(seen[1], "GET /remain/www/wwwroot/gateway.php 305 "
                       R"([{"i":[20001,1728000777,600,1,11],"p":"com.plumvale.game"}]&test=1)");
    const Json second = Json::parse(seen[2].substr(start.size(), seen[2].size() - start.size() - end.size()));
    EXPECT_EQ(second["i"][2].toInt(), 1);      // the first day after the first
    EXPECT_EQ(second["i"][14].toText(), "");   // the device is known by now
    EXPECT_EQ(second["i"][20].toText(), java->getDeviceId());
    EXPECT_EQ(second["i"][72].toInt(), 600);

    // A third start on that day has nothing to add but the question for the ads' configuration.
    startSdk(kFirstStart + kDay + 3600);
    EXPECT_THAT(exchanges(1), ElementsAre(testing::HasSubstr("/adsaccount/")));

    device.appVersion = 2;   // for which the server may have something else
    startSdk(kFirstStart + kDay + 7200);
    EXPECT_THAT(exchanges(1), ElementsAre(testing::HasSubstr(R"("appVersion":"2","adVersion":"0")")));
}

TEST_F(StartTest, asksTheJavaSideInItsOrder) {
    start(gateways.hosts());
    std::vector<std::string> order;
    java->setWitness([&](const std::string& call) {
        // The store is asked all the time, and so is the package's name.
        for (const char* frequent : {"get", "set", "isNet"}) {
            if (call.starts_with(frequent) && call != "setGameLaunchFinished()" && call != "getTotalMemory()") return;
        }
        order.push_back(call);
    });
    CorvaneSdk::getInstance()->init(&delegate, 11, 11);
    CorvaneSdk::getInstance()->requestDeviceId();
    EXPECT_THAT(order, ElementsAre("remoteConfigFetchAndActivate()", "nativeCanRequestAds()", "setGameLaunchFinished()",
                                   "getTotalMemory()", "requestInstallSource()",
                                   "SetGoogleAnalyticsUserID(\"" + CorvaneFile::getInstance()->getRandomUUID() + "\")",
                                   "nativeRequestConsentInfoUpdate()", "requestDeviceId()"));
}

TEST_F(StartTest, waitsForNobodyAndLosesNothingWithoutANetwork) {
    start("[hosts]\nretention=http://127.0.0.1:1\nad_account=http://127.0.0.1:1\n");
    CorvaneSdk::getInstance()->init(&delegate, 11, 11);
    CorvaneRetained* retained = CorvaneRetained::getInstance();
    runner->run(1);
    EXPECT_TRUE(retained->isIntervalSendDayFinished());
    CorvaneSdk::getInstance()->applicationDidEnterBackground();

    // Later on the same day, with a network: the report of the day goes out after all.
    startSdk(kFirstStart + 3600);
    const std::vector<std::string> seen = exchanges(3);
    EXPECT_THAT(seen, testing::Contains(testing::HasSubstr(" 304 [")));
    EXPECT_FALSE(CorvaneRetained::getInstance()->isIntervalSendDayFinished());
}

TEST_F(StartTest, countsAReportForTheDayThatItTells) {
    startSdk();
    EXPECT_TRUE(runner->runUntil([&] { return gateways.count() == 3; }, 10));
    engine::clock().setNow(double(kFirstStart + kDay));   // midnight passes before the reply comes
    EXPECT_TRUE(runner->runUntil([] { return CorvaneRetained::getInstance()->getSendDay() != 0; }, 10));
    EXPECT_EQ(CorvaneRetained::getInstance()->getSendDay(), kFirstStart / kDay);
    EXPECT_TRUE(CorvaneRetained::getInstance()->isIntervalSendDayFinished());
}

TEST_F(StartTest, sendsOneReportWhileNothingChanges) {
    startSdk();
    EXPECT_TRUE(runner->runUntil([&] { return gateways.count() == 3; }, 10));
    CorvaneSdk::getInstance()->applicationDidEnterBackground();   // before the reply comes
    CorvaneSdk::getInstance()->applicationWillEnterForeground();
    CorvaneRetained::getInstance()->setIntSpare(0, 1);
    CorvaneRetained::getInstance()->handSendRequest();
    EXPECT_THAT(exchanges(4), testing::SizeIs(4));
    EXPECT_FALSE(CorvaneRetained::getInstance()->isIntervalSendDayFinished());
}

// Two evenings without a network, the second one over midnight; then days away.
TEST_F(StartTest, tellsOfEachDayOnceThereIsANetwork) {
    for (const int64_t time : {kFirstStart, kFirstStart / kDay * kDay + 2 * kDay - 30}) {
        start("", time);
        CorvaneSdk::getInstance()->init(&delegate, 11, 11);
        engine::clock().advance(70);
        CorvaneSdk::getInstance()->applicationDidEnterBackground();
    }
    startSdk(kFirstStart + 5 * kDay);
    exchanges(3);
    CorvaneSdk::getInstance()->applicationDidEnterBackground();
    CorvaneSdk::getInstance()->applicationWillEnterForeground();
    const auto report = [](int day, const char* figures) {
        return "GET /remain/www/wwwroot/gateway.php 305 [{\"i\":[20005," +
               std::to_string(1728000777 - (5 - day) * kDay) + "," + figures +
               ",11],\"p\":\"com.plumvale.game\"}]&test=1";
    };
    EXPECT_THAT(exchanges(3), ElementsAre(report(0, "70,1"), report(1, "0,1"), report(2, "70,0")));
    CorvaneSdk::getInstance()->applicationDidEnterBackground();
    CorvaneSdk::getInstance()->applicationWillEnterForeground();
    EXPECT_THAT(exchanges(0), IsEmpty());
}

TEST_F(StartTest, goesOnReportingAfterAnEveningWithTheClockAYearAhead) {
    startSdk();
    exchanges(3);
    startSdk(kFirstStart + 365 * kDay);
    exchanges(3);
    startSdk(kFirstStart + kDay);
    std::vector<std::string> seen = exchanges(2);
    std::ranges::sort(seen);
    ASSERT_EQ(seen.size(), 2u);
    EXPECT_THAT(seen[1], testing::HasSubstr(" 304 [{\"i\":[\"" + CorvaneFile::getInstance()->getRandomUUID() +
                                            "\",1728000777,1,0,"));   // the first day after the first
}

TEST_F(StartTest, tellsNoDayAgainAfterAnEveningWithTheClockFarBehind) {
    const auto play = [&](int day, size_t count) {
        startSdk(kFirstStart + day * kDay);
        engine::clock().advance(60);
        std::vector<std::string> seen = exchanges(count);
        std::erase_if(seen, [](const std::string& line) { return line.find(" 305 ") == line.npos; });
        CorvaneSdk::getInstance()->applicationDidEnterBackground();
        return seen.size();
    };
    for (const int day : {0, 1, 2}) play(day, 3);
    play(-900, 2);
    EXPECT_EQ(play(3, 4), 2) << "that evening, and the last day before it";
}

TEST_F(StartTest, keepsAPagesShowsUntilTheServerHasThem) {
    const auto show = [&](int day, const std::string& hosts) {
        start(hosts, kFirstStart + day * kDay);
        for (int i = 0; i <= day; ++i) CorvaneAdStatistics::getInstance()->sendAdPositionShow("Before");
        runner->step();
    };
    const auto told = [&](size_t count) {
        std::vector<std::string> days;
        for (const std::string& line : exchanges(count)) {
            const Json report = Json::parse(CorvaneTool::getInstance()->decrypt(line.substr(line.rfind("data=") + 5)));
            days.push_back(report["day"].write() + ": " + report["count"].write());
        }
        std::ranges::sort(days);
        return days;
    };
    show(0, gateways.hosts());
    show(1, "");
    show(2, gateways.hosts());
    EXPECT_THAT(told(2), ElementsAre("0: 1", "1: 2"));
    show(3, gateways.hosts());
    EXPECT_THAT(told(1), ElementsAre("2: 3"));
}

TEST_F(StartTest, reportsAShootingLevelShotByShot) {
    startSdk();
    exchanges(3);
    CorvaneSdk* sdk = CorvaneSdk::getInstance();
    sdk->setIsUserBehaviorData(true);
    engine::clock().setNow(double(kFirstStart + 100));
    auto* levels = CorvaneLevelStatistics::getInstance();
    levels->levelStart_statistics(2, 7);
    for (const float seconds : {1.25f, 0.5f}) {
        sdk->levelShootStart();
        engine::clock().advance(seconds);
        sdk->levelShootEnd();
    }
    engine::clock().advance(10);
    levels->levelFinish_statistics(2, 7, 2, 0, 0, 0, 0, "");
    std::vector<std::string> seen = exchanges(4);
    ASSERT_EQ(seen.size(), 4u);
    std::ranges::sort(seen);   // the player, the game, the level at its start and at its end
    const auto report = [&](size_t i) {
        return Json::parse(CorvaneTool::getInstance()->decrypt(seen[i].substr(seen[i].rfind(' ') + 1)));
    };
    const auto with = [](const char* text) { return testing::HasSubstr(text); };
    EXPECT_THAT(report(0).write(), testing::AllOf(with(R"("deviceName":"desktop")"), with(R"("firstVersion":1)"),
                                                  with(R"("language":"de")"), with(R"("osVersion":"11")")));
    EXPECT_THAT(report(1).write(), testing::AllOf(with(R"("launches":1)"), with(R"("maxLevel":7)"),
                                                  with(R"("playSeconds":111)"), with(R"("totalSeconds":111)")));
    const bool isFirstEnd = report(2)["playSeconds"].toInt() > 0;
    EXPECT_EQ(report(isFirstEnd ? 3 : 2)["shots"].toText(), "");
    const Json end = report(isFirstEnd ? 2 : 3);
    EXPECT_EQ(end["level"].toInt(), 7);
    EXPECT_EQ(end["plays"].toInt(), 1);
    EXPECT_EQ(end["playSeconds"].toInt(), 11);
    EXPECT_EQ(end["shots"].toText(), "1,1250,@10000,10000,0,0,0,0,0,0,0,2,500,@10000,10000,0,0,0,0,0,0,0");
}

// Replies that are none leave everything as it was, and the report due.
TEST_F(StartTest, changesNothingForABadReply) {
    start();
    const std::string good = CorvaneTool::getInstance()->encrypt(R"({"ad":{}})");
    struct Case {
        const char* what;
        std::string adJson, time, status;
    };
    for (const Case& c : {
             Case{"no JSON", "\n{", "<html>", "<html>"},
             Case{"of other kinds", "[1]", R"({"data":"soon"})", R"({"status":"1"})"},
             Case{"a time before all", "x", R"({"data":-5})", ""},
             Case{"too long", std::string(size_t(9) << 20, 'a'), "{\"data\":0," + std::string(size_t(9) << 20, ' '),
                  ""},
         }) {
        SCOPED_TRACE(c.what);
        gateways.adJson = c.adJson;
        gateways.time = c.time;
        gateways.status = c.status;
        startSdk();
        exchanges(2);
        EXPECT_EQ(CorvaneFile::getInstance()->getServerConfigAdVersion(), 0);
        EXPECT_EQ(CorvaneServerConfig::getInstance()->getServerConfig(), "");
        EXPECT_EQ(CorvaneRetained::getInstance()->getServerLoginDate(), 0);
        EXPECT_TRUE(CorvaneRetained::getInstance()->isIntervalSendDayFinished());
        end();
        gateways.take();
    }
}

}   // namespace
