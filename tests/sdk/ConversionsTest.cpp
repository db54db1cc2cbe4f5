/*
 * Runs the SDK against a local server and compares the requests that reach it with the exact text
 * expected. The server notes each request and answers with whatever status the test has put into
 * code, so a test can refuse a report, change the status and see the report come again. Tests
 * start the SDK with startSdk() or start(), then take what has arrived with told(), which also
 * empties the list for the next step.
 */
#include "game/corvane_sdk/CorVaneClass/AdSource/Conversions.h"

#include "engine/base/Log.h"
#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/AdSource/AdSourceUtils.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneNet.h"
#include "tests/sdk/SdkTest.h"
#include "tests/support/LocalServer.h"

#include <mutex>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class ConversionsTest : public SdkTest {
protected:
    // The space shows whether the id is encoded: it must arrive as id+1.
    ConversionsTest() { device.advertisingId = "id 1"; }

    std::string hosts() const {
        return "[hosts]\ngoogle_conversions=" + _network.address("/google") +
               "\nunity_events=" + _network.address("/unity") + "\n";
    }
    void startSdk(int64_t time = kFirstStart) {
        start(hosts(), time);
        CorvaneSdk::getInstance()->init(&delegate, 11, 11);
    }
    static void comeBack() {
        CorvaneSdk::getInstance()->applicationDidEnterBackground();
        CorvaneSdk::getInstance()->applicationWillEnterForeground();
    }

    // What the network was told since the last time; it has answered.
    std::vector<std::string> told(size_t count) {
        // Requests are noted by the server's handler while the test waits, so the list is read
        // only under the lock. The lock is held just for the look, or the handler could not add to
        // the list.
        const auto seen = [&] {
            const std::lock_guard lock(_mutex);
            return _seen.size();
        };
        EXPECT_TRUE(runner->runUntil([&] { return seen() >= count; }, 10));
        // Having waited for enough requests, this waits a little longer for one too many. With a
        // count of 0 the first wait ends at once, and this one alone shows that nothing was sent.
        EXPECT_FALSE(runner->runUntil([&] { return seen() > count; }, 0.3));
        const std::lock_guard lock(_mutex);
        return std::exchange(_seen, {});
    }

    // A request is noted as method, target and body with spaces between, so a GET without a body
    // ends in a space.
    static std::string session(int64_t time, const std::string& more = "") {
        return "GET /unity?advertising_id=id+1&tracking_enabled=1&platform=android&store_id=com.plumvale.game&ts=" +
               std::to_string(time) + "&install_ts=" + std::to_string(kFirstStart) + "&was_conversion_attributed=1" +
               more + " ";
    }

    // Set by the test and read by the server's handler, hence atomic.
    std::atomic<int> code{200};

private:
    std::mutex _mutex;
    std::vector<std::string> _seen;
    // Declared last, so it is destroyed first: its handler uses the list, the lock and the status
    // code, which must outlive it.
    LocalServer _network{[this](const LocalServer::Request& request) -> LocalServer::Reply {
        const std::lock_guard lock(_mutex);
        _seen.push_back(request.method + ' ' + request.target + ' ' + request.body);
        return {code, "taken"};
    }};
};

TEST_F(ConversionsTest, reachGoogleWithoutATokenOrAnIdInAnyLog) {
    device.apiLevel = 33;
    std::vector<std::string> results, lines;
    const auto hear = [&](const std::string& result) { results.push_back(result); };
    const auto sendAll = [&] {
        SendGoogleEvent("se&cret", "link", hear, 3);
        SendCustomEvent("se&cret", "link", "a b", hear);
        SendGoogleEventInAppPurchase("se&cret", "link", hear, 1.5f);
        EXPECT_THAT(results, IsEmpty());   // never at once
        EXPECT_TRUE(runner->runUntil([&] { return results.size() == 3; }, 10));
        return std::exchange(results, {});
    };
    const engine::LogSink old = engine::setLogSink([&](const std::string& line) { lines.push_back(line); });

    start(hosts());
    CorvaneTool::SetLogMode(true);
    EXPECT_THAT(sendAll(), ElementsAre("taken", "taken", "taken"));
    const std::string player =
        "POST /google dev_token=se%26cret&link_id=link&advertising_id=id+1&app_version=1&api_version=33&";
    // The three requests are independent and may arrive in any order.
    EXPECT_THAT(told(3),
                testing::UnorderedElementsAre(player + "type=3", player + "name=a+b", player + "value=1.500000"));
    code = 500;
    EXPECT_THAT(sendAll(), testing::Each(CorvaneNet::kFailed));
    start();   // nobody is named
    EXPECT_THAT(sendAll(), testing::Each(CorvaneNet::kFailed));
    CorvaneTool::SetLogMode(false);
    // The sink writes into a local list, so the old one is put back before the test ends.
    engine::setLogSink(old);
    EXPECT_THAT(lines, testing::Contains("【AWE】Google hasn't taken type=3: 500"));
    // The token is se&cret as given and se%26cret when encoded; "cret" is in both, so either form
    // would be found.
    for (const char* secret : {"cret", "id 1", "id+1"}) {
        EXPECT_THAT(lines, testing::Not(testing::Contains(testing::HasSubstr(secret))));
    }
}

TEST_F(ConversionsTest, tellUnityOfEachSessionUntilItIsTaken) {
    startSdk();
    EXPECT_THAT(told(1), ElementsAre(session(kFirstStart)));   // of any player, once
    adsource::AdSourceUtils::getInstance()->onSourceGot({"unityads", "", "", "US", 1, 5});
    code = 503;
    startSdk(kFirstStart + 100);
    comeBack();   // while the first try is under way
    EXPECT_THAT(told(1), ElementsAre(session(kFirstStart + 100)));
    // Refused again, this time after a new start. Its request is taken off the list so that the
    // next count begins at nothing.
    startSdk(kFirstStart + 200);
    told(1);
    code = 200;
    comeBack();
    // Both refused sessions come, each with the time of its own start and not that of the retry.
    EXPECT_THAT(told(2), testing::UnorderedElementsAre(session(kFirstStart + 100), session(kFirstStart + 200)));
    comeBack();
    EXPECT_THAT(told(0), IsEmpty());
}

TEST_F(ConversionsTest, tellNobodyOfAPlayerWhoRefusesAnId) {
    startSdk();
    told(1);
    // The first start had an id, and its session is already off the list, so whatever came now
    // would be from the player without one.
    device.advertisingId = "";
    startSdk(kFirstStart + 100);
    EXPECT_THAT(told(0), IsEmpty());
}

TEST_F(ConversionsTest, tellUnityWhatItsPlayersEarn) {
    startSdk();
    told(1);
    auto* unity = UnityEventManager::GetUnityEventManager();
    unity->UnityPurchaseEventCountEcpm(12);
    runner->run(61);
    EXPECT_THAT(told(0), IsEmpty());   // another network brought this player
    adsource::AdSourceUtils::getInstance()->onSourceGot({"unityads", "", "", "US", 1, 5});
    const auto earnings = [&] {
        // Earnings are gathered and go out about once a minute of the game's time, so one request
        // carries all that was counted since the last one taken.
        runner->run(60);
        const std::vector<std::string> seen = told(1);
        return seen.empty() ? "" : seen[0].substr(seen[0].find("&ad_revenue=") + 12);
    };
    code = 503;
    // The figure is a thousandth of what was counted: 12 gives 0.012. These 12 were counted before
    // the player's source was known, and they aren't lost. As this request is refused, the next
    // holds 12 + 8, or 0.020, and once that is taken the count begins anew with 4.
    EXPECT_EQ(earnings(), "0.012000 ");
    unity->UnityPurchaseEventCountEcpm(8);
    code = 200;
    EXPECT_EQ(earnings(), "0.020000 ");   // with what wasn't taken
    unity->UnityPurchaseEventCountEcpm(4);
    EXPECT_EQ(earnings(), "0.004000 ");
}

}   // namespace
