/*
 * Checks two ways out of the game: calls to the Java side and downloads. The first test makes a
 * long row of platform calls and looks only at the log, where a call that found no match on the
 * Java side leaves a line. The second asks a local server for files and follows the callback's
 * texts from progress to the end, counting the requests that really arrived.
 */
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"

#include "engine/base/Log.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneNet.h"
#include "tests/sdk/SdkTest.h"
#include "tests/support/LocalServer.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using PlatformTest = SdkTest;

// A name or a signature that the Java side doesn't know is lost with no more than a line in the log.
TEST_F(PlatformTest, callsOnlyWhatTheJavaSideHas) {
    start();
    std::vector<std::string> lost;
    // Set after start(), so only the calls below are listened to. Their results are thrown away:
    // what counts is that each one finds its match, and a failure shows the lines of all that
    // didn't.
    const engine::LogSink old = engine::setLogSink([&](const std::string& line) {
        if (line.starts_with("java: there is no ")) lost.push_back(line);
    });
    CorvanePlatform& platform = *CorvanePlatform::getInstance();
    const std::map<std::string, engine::Json> more{{"level", 3}};

    platform.getUserChannel();
    platform.getUserSubChannel();
    platform.getSubChannel();
    platform.getGoogleS2SAgent();
    platform.getLocalTimeZoneHour();
    platform.getScreenOrientation();
    platform.isInstalledApp("com.one");

    platform.setCanShowAdXall();
    platform.showUpdateGameDialog("com.one");
    platform.forceUpdateGame("com.one");
    platform.showMarket("com.one");
    platform.showMarketForCorvane("com.one");
    platform.showSelfMarket();
    platform.sendMail("hello@example.com", "Hello", "");
    platform.setLoadingFinished();
    platform.setMultipleTouchEnabled(true);
    platform.setReturnUserGroup(11);
    platform.setLogMode(false);
    platform.showGDPRPrivacySettings();
    platform.isPrivacySettingsButtonEnabled();

    platform.getGoogleRemoteConfigLong("key");
    platform.getGoogleRemoteConfigBool("key");
    platform.getGoogleRemoteConfigDouble("key");

    platform.UserDay0Mins20();
    platform.UserDay0Mins40();
    platform.UserDay0Mins60();
    platform.UserDay1Mins120();
    platform.UserEvery10Mins();
    platform.UserDay1Login();
    platform.UserAdWorthGet0005();
    platform.UserAdWorthChanged(0.5f);
    platform.UserAdWorthEventAllIn1(3, 0.5f);
    platform.UserAdWorthLogCustomerEvent("name", "value");
    // These two have the same name but different parameters, so both forms have to be called.
    platform.UserLogCustomerEvent("name", more);
    platform.UserLogCustomerEvent("name", 0.5f, more);
    platform.UserAdWorthTest11111();
    platform.UserAdWorthTest22222();
    platform.UserAdWorthTest33333();
    platform.UserAdWorthTest44444();
    platform.UserAdWorthTest55555();
    platform.sendFirebaseOnAdShowEvent("admob", "video", "Gift", 0.5f);
    platform.sendFacebookIAAEvent(0.5f);

    platform.getLongForKey("key");
    platform.setReturnIntSpareListForIndex(0, 5);
    platform.handSendReturnRequest();
    platform.resetReturnSendDay();
    // The sink writes into a local list, so it is removed as soon as the calls are done.
    engine::setLogSink(old);
    EXPECT_THAT(lost, IsEmpty());
}

TEST_F(PlatformTest, bringsEachFileOnce) {
    start();
    LocalServer server([](const LocalServer::Request& request) -> LocalServer::Reply {
        // The space in the file's name must arrive encoded; any other address gets a 404.
        return {request.target == "/an%20ad.png" ? 200 : 404, "pixels"};
    });
    std::vector<std::string> heard;
    const auto bring = [&](const char* file) {
        CorvaneNet::getInstance()->downloadFile(server.address(file), folder / "saves/ad.png",
                                                [&](const std::string& text) { heard.push_back(text); });
    };
    // Progress texts may come before the end, so a download is over only when the last text is
    // something else.
    const auto isOver = [&] { return !heard.empty() && !heard.back().starts_with("DOWNLOAD_PROGRESS"); };
    for (int i = 0; i < 2; ++i) {   // when it is over, the address is free again
        bring("/an ad.png");
        // Asked for again while the first download is under way, the file isn't fetched twice, and
        // the second callback hears nothing: only one progress and one success are heard.
        bring("/an ad.png");
        EXPECT_TRUE(runner->runUntil(isOver, 10));
        EXPECT_THAT(heard, ElementsAre("DOWNLOAD_PROGRESS100.00", "DOWNLOAD_SCUESS"));
        heard.clear();
    }
    EXPECT_EQ(folder.read("saves/ad.png"), "pixels");
    // A 404 ends in a single failure text, with no progress before it.
    bring("/gone.png");
    EXPECT_TRUE(runner->runUntil(isOver, 10));
    EXPECT_THAT(heard, ElementsAre("DOWNLOAD_FAIL"));
    // Five downloads were asked for and three requests made: one in each round of the loop, and
    // one for the missing file.
    EXPECT_EQ(server.countRequests(), 3);
}

}   // namespace
