#include "engine/base/Json.h"
#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/AdSource/AdSourceUtils.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleRemoteConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Privacy/CorvaneLanguage.h"
#include "game/corvane_sdk/CorVaneClass/Privacy/CorvanePrivacy.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneAdStatistics.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneLevelStatistics.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GTUser.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GameTimeDataMonitor.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"
#include "game/corvane_sdk/CorVaneClass/Tool/retention/CorvaneRetained.h"
#include "tests/sdk/SdkTest.h"

using engine::Json;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class StatisticsTest : public SdkTest {
protected:
    void startSdk(int64_t time = kFirstStart) {
        start("", time);
        CorvaneSdk::getInstance()->init(&delegate, 11, 11);
    }
    static void at(int64_t time) { engine::clock().setNow(double(time)); }
};

TEST_F(StatisticsTest, countAPlayedLevelEverywhere) {
    startSdk();
    auto* levels = CorvaneLevelStatistics::getInstance();
    const float before = LevelActionStatistics::getInstance()->getLastFiveLevelAverageTime();
    EXPECT_EQ(before, 50);
    at(kFirstStart + 100);
    levels->levelStart_statistics(2, 7);
    at(kFirstStart + 200);
    levels->levelFinish_statistics(2, 7, 30, 0, 0, 0, 0, "");
    at(kFirstStart + 300);
    levels->levelStart_statistics(2, 8);
    at(kFirstStart + 320);
    levels->levelFail_statistics(2, 8, 0, 0, "");

    CorvaneFile* file = CorvaneFile::getInstance();
    EXPECT_EQ(file->getMaxLevel(), 7);
    EXPECT_EQ(file->getPlayNumForLevel(7), 1);
    EXPECT_EQ(file->getLevelFailNum(8), 1);
    EXPECT_EQ(file->gLSN(), 3);   // the first launch counts as level 0
    EXPECT_EQ(file->gLFN(), 1);
    EXPECT_EQ(file->getLevelTotalTimeSec(), 120);
    EXPECT_EQ(file->getGameTotalTimeSec(), 320);
    EXPECT_EQ(levels->getCurEnterLevelTimeSec(), kFirstStart + 300);
    EXPECT_EQ(LevelActionStatistics::getInstance()->getLastFiveLevelAverageTime(), (100 + 20 + 3 * 50) / 5);

    // The game is put away in the middle of a level and never comes back.
    levels->levelStart_statistics(2, 8);
    at(kFirstStart + 400);
    CorvaneSdk::getInstance()->applicationDidEnterBackground();
    CorvaneSdk::getInstance()->applicationDidEnterBackground();   // told twice, counted once
    EXPECT_EQ(file->getGameTotalTimeSec(), 400);
    EXPECT_EQ(CorvaneRetained::getInstance()->getUseSecForDay(kFirstStart / kDay), 400);
    startSdk(kFirstStart + 5000);
    EXPECT_EQ(LevelActionStatistics::getInstance()->getLastFiveLevelAverageTime(), (100 + 20 + 80 + 2 * 50) / 5);
}

TEST_F(StatisticsTest, leaveANightInTheBackgroundOutOfALevel) {
    startSdk();
    auto* levels = CorvaneLevelStatistics::getInstance();
    for (const bool isKilled : {false, true}) {
        levels->levelStart_statistics(2, 7);
        engine::clock().advance(30);
        CorvaneSdk::getInstance()->applicationDidEnterBackground();
        engine::clock().advance(8 * 3600);
        CorvaneSdk::getInstance()->applicationWillEnterForeground();
        engine::clock().advance(10);
        if (!isKilled) levels->levelFail_statistics(2, 7, 0, 0, "");
    }
    CorvaneSdk::getInstance()->applicationDidEnterBackground();
    startSdk(kFirstStart + kDay);
    EXPECT_EQ(LevelActionStatistics::getInstance()->getLastFiveLevelAverageTime(), (40 + 40 + 3 * 50) / 5);
}

TEST_F(StatisticsTest, tellAnalyticsAndConversionsOfALevel) {
    startSdk();
    std::vector<std::string> sent;
    java->setWitness([&](const std::string& call) {
        if (call.starts_with("SendGoogle")) sent.push_back(call);
    });
    at(kFirstStart + 2 * 3600);
    CorvaneLevelStatistics::getInstance()->levelStart_statistics(2, 7);
    CorvaneLevelStatistics::getInstance()->levelFinish_statistics(2, 7, 30, 0, 0, 0, 0, "");
    EXPECT_THAT(sent, ElementsAre(AllOf(HasSubstr("ANA_kce_LevelStart"), HasSubstr(R"("zyrctm_level":7)")),
                                  AllOf(HasSubstr("ANA_kce_LevelEnd"), HasSubstr(R"("zyrctm_moves":30)"))));
    sent.clear();
    CorvaneLevelStatistics::getInstance()->levelStart_statistics(2, -1001);   // of a tale
    EXPECT_THAT(sent, ElementsAre(HasSubstr(R"("zyrctm_level":-1001)")));
    EXPECT_TRUE(ad::event::AdWorthEventDataUtils::getInstance()->checkUserRetuenAfterHours(2));
    EXPECT_FALSE(ad::event::AdWorthEventDataUtils::getInstance()->checkUserRetuenAfterHours(3));
    java->setWitness({});
}

TEST_F(StatisticsTest, loseNoPlayTimeToAClockThatIsSetBack) {
    startSdk();
    auto* levels = CorvaneLevelStatistics::getInstance();
    for (const int64_t end : {kFirstStart + 100, kFirstStart - 3000}) {
        levels->levelStart_statistics(2, 7);
        at(end);
        levels->levelFail_statistics(2, 7, 0, 0, "");
        EXPECT_EQ(CorvaneFile::getInstance()->getLevelTotalTimeSec(), 100);
        EXPECT_EQ(CorvaneFile::getInstance()->getGameTotalTimeSec(), 100);
    }
}

TEST_F(StatisticsTest, knowEachDayOfThePlayer) {
    startSdk();
    at(kFirstStart + 60);
    CorvaneSdk::getInstance()->applicationDidEnterBackground();
    at(kFirstStart + 3 * kDay);   // asleep
    CorvaneSdk::getInstance()->applicationWillEnterForeground();
    at(kFirstStart + 3 * kDay + 30);
    CorvaneSdk::getInstance()->applicationDidEnterBackground();

    startSdk(kFirstStart + 4 * kDay);
    auto* days = GameTimeDataMonitor::getInstance();
    EXPECT_EQ(days->getPlayTimeInDaySec(0, true), 60);
    EXPECT_EQ(days->getPlayTimeInDaySec(2, true), 0);
    EXPECT_EQ(days->getPlayTimeInDaySec(3, false), 30);
    EXPECT_EQ(days->getPlayTimeInDaySec(9, true), -1);
    EXPECT_EQ(days->getTotalLoginDays(true), 3);
    EXPECT_FALSE(days->isLoginDayUTC(1));
    EXPECT_EQ(days->getLastLoginDay(true), 3);

    auto* user = gtuser2::GTUser::getInstance();
    EXPECT_EQ(user->getTodayIndex(), 4);
    EXPECT_EQ(user->getSomeDayGameTime(0), 60);
    EXPECT_EQ(user->getSomeDayGameTime(3), 30);
    EXPECT_TRUE(user->isOneDayUserLoginAndPlay(0));
    EXPECT_FALSE(user->isOneDayUserLoginAndPlay(1));
    EXPECT_TRUE(user->isOneDayUserLoginAndPlay(3));
    EXPECT_EQ(user->getUserTotalUseCount(), 2);
    EXPECT_EQ(user->getUserTotalUseDays(), 3);
    at(kFirstStart + kDay - 60);   // midnight was long ago
    EXPECT_EQ(user->getTodayIndex(), 0);
    at(kFirstStart + 900 * kDay);
    EXPECT_EQ(user->getTodayIndex(), -1);
    user->customInt(1, 5);   // beyond the last record: nothing to write to
}

TEST_F(StatisticsTest, rememberPagesThatWereDueForAnAd) {
    startSdk();
    auto* user = gtuser2::GTUser::getInstance();
    user->shouldDisplayPlacement("Before");
    java->setOnline(false);
    user->shouldDisplayPlacement("Before");
    user->shouldDisplayPlacement("Other");
    startSdk(kFirstStart + kDay);
    EXPECT_EQ(gtuser2::GTUser::getInstance()->getInterShouldShowCount({"Before", "Gone"}), (int64_t(1) << 32) + 2);

    auto* ads = CorvaneAdStatistics::getInstance();
    ads->recordAdShow("unknown'; drop table ad_show; --", true, 1.5f);
    EXPECT_EQ(ads->queryInterVideoShowCount(0, INT32_MAX), 0);   // of no known kind
}

TEST_F(StatisticsTest, sendEventsOfTheGamesOwn) {
    startSdk();
    std::vector<std::string> sent;
    java->setWitness([&](const std::string& call) {
        if (call.starts_with("SendGoogle")) sent.push_back(call);
    });
    zyrAnalytics::ZyrGoogleAnalytics::getInstance()->onZyrANACustomEvent(
        "level", std::map<std::string, Json>{{"moves", 3}, {"won", true}});
    EXPECT_THAT(sent, ElementsAre(R"(SendGoogleAnalyticsEventLog("ANA_kce_level", "{"ad_strategy":"static",)"
                                  R"("event_type_int":31,"log_index":1,"mediation":"inhouse",)"
                                  R"("user_group":11,"zyrctm_event_name":"level","zyrctm_firstver":1,)"
                                  R"("zyrctm_moves":3,"zyrctm_won":true}"))"));
}

TEST_F(StatisticsTest, takeTheBestSourceOfThePlayer) {
    device.source = {"search", "top", "cat", "FR", 0.25f, 2};
    startSdk();
    auto* source = adsource::AdSourceUtils::getInstance();
    EXPECT_EQ(source->getCurrentChannel(), "");
    runner->step();
    EXPECT_EQ(source->getCurrentChannel(), "search");
    source->onSourceGot({"late", "", "", "DE", 1, 1});
    startSdk();
    EXPECT_EQ(adsource::AdSourceUtils::getInstance()->getCountryCode(), "FR");
    EXPECT_EQ(adsource::AdSourceUtils::getInstance()->getCurrentPrice(), 0.25f);
}

TEST_F(StatisticsTest, fetchRemoteSettings) {
    device.remoteConfig = {{"good", R"({"a":1})"}, {"bad", "{"}};
    start();
    auto* config = zyrgoogle::ZyrGoogleRemoteConfig::getInstance();
    int fetches = 0;
    config->registeFetchCallBack([&] { ++fetches; });
    EXPECT_EQ(fetches, 0);
    runner->step();
    EXPECT_EQ(fetches, 1);
    Json json;
    EXPECT_EQ(config->getJson("good", json), "");
    EXPECT_NE(config->getJson("bad", json), "");
    EXPECT_NE(config->getJson("missing", json), "");
    EXPECT_EQ(json["a"].toInt(), 1);
}

TEST_F(StatisticsTest, markDaysAndMoveOlderFiguresOver) {
    start();
    java->store.setInt("ReturnFirstVersionCode", 2);
    java->store.setInt("ReturnClientLoginDay2", 19000);
    java->store.setInt("ReturnUseTime_19999", 70);
    java->store.setInt("ReturnLoginDay_19999", 3);
    java->store.setInt("ReturnUnitLoginDay2_9", INT32_MIN);   // the last of all bits
    java->store.setText("Return_StringSpareList_1", "spare");
    CorvaneRetained::getInstance()->init();
    start();   // and all of it is in the store already
    CorvaneRetained* retained = CorvaneRetained::getInstance();
    retained->init();
    EXPECT_EQ(retained->getFirstVersionCode(), 2);
    EXPECT_EQ(retained->getUseSecForDay(19999), 70);
    EXPECT_EQ(retained->getLoginNumForDay(19999), 3);
    EXPECT_EQ(java->store.getText("ZYRReturnArray"), "0,0,0,0,0,0,0,0,0,-2147483648");
    EXPECT_EQ(java->store.getText("ZYRStringSpare"), R"(["","spare","",""])");
    retained->createReturnArray();   // 1000 days on: all later days share the last bit
    EXPECT_EQ(java->store.getInt("ReturnIntervalLoginDay2"), 320);
    java->store.setText("ZYRReturnArray", "1,2,3");
    retained->init();
    EXPECT_EQ(java->store.getText("ZYRReturnArray"), "0,0,0,0,0,0,0,0,0,0");
}

TEST_F(StatisticsTest, moveTheOtherSystemsFiguresOverOnce) {
    start();
    java->store.setInt("ZYRFirstVersion", 6);
    java->store.setText("ZYRSecForDays", R"({"19999":"70","20000":"5"})");
    java->store.setText("ZYRNumForDays", R"({"19999":"3"})");
    java->store.setText("c2_sfd", R"({"20000":40})");
    for (int i = 0; i < 2; ++i) {
        CorvaneRetained* retained = CorvaneRetained::getInstance();
        retained->initRetainedFromPlatformDataIOS();
        EXPECT_EQ(retained->getFirstVersionCode(), 6);
        EXPECT_EQ(retained->getUseSecForDay(19999), 70);
        EXPECT_EQ(retained->getUseSecForDay(20000), 40);   // newer than the older figure
        EXPECT_EQ(retained->getLoginNumForDay(19999), 3);
        java->store.setText("ZYRSecForDays", R"({"19999":"1"})");
    }
    EXPECT_EQ(java->store.getText("c1_nfd"), R"({"19999":3})");
}

TEST_F(StatisticsTest, goOnAtOnceWithoutAds) {
    start();
    ad::AdUtils* ads = ad::AdUtils::shared();
    ads->init();
    std::vector<std::string> calls;
    ads->adUtilsInterstitial->show("Before", [&] { calls.push_back("closed"); });
    ads->adUtilsVideo->showVideo(
        "Gift", [&] { calls.push_back("reward"); }, [&] { calls.push_back("no video"); });
    ads->adUtilsInterstitial->show("Before", nullptr);
    EXPECT_THAT(calls, ElementsAre("closed", "no video"));
    EXPECT_FALSE(ads->adUtilsVideo->hasVideo("Gift"));
    EXPECT_FALSE(ads->adUtilsInterstitial->isReady("Before"));
}

TEST_F(StatisticsTest, askForPrivacyInTheFirstRunOnly) {
    start();
    CorvanePrivacy::getInstance()->init("https://example.com/privacy");
    EXPECT_EQ(androidPrivacyUrl, "https://example.com/privacy");
    EXPECT_EQ(CorvaneLanguage::getInstance()->get(CorvaneLanguage::Text::agree), "Zustimmen");
    EXPECT_EQ(CorvaneFile::getInstance()->getPrivacyPromptState(), 1);
    EXPECT_FALSE(ad::AdUtils::shared()->adUtilsBanner->isVisible());
    start();
    CorvanePrivacy::getInstance()->init("");
    EXPECT_EQ(CorvaneFile::getInstance()->getPrivacyPromptState(), 0);
    EXPECT_TRUE(ad::AdUtils::shared()->adUtilsBanner->isVisible());
}

}   // namespace
