#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthStatistic.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneAdStatistics.h"
#include "tests/ads/AdsTest.h"

using namespace ad::event;
using engine::settings;

namespace {

class ConversionsTest : public AdsTest {
protected:
    ConversionsTest() { network = "{'units':{'banner':{'fill':false}}}"; }

    static AdWorthEventDataUtils& data() { return *AdWorthEventDataUtils::getInstance(); }
    static void show(const std::string& adKey, ad::AdType type) {
        ad::AdWorthUtils::getInstance()->hasDisplayPlacement(adKey, type, "");
    }
    static void earn(float usd) { ad::AdWorthDataUtils::getInstance()->addUserTotalAdWorthForAdType("x", usd * 1000); }

    void setEvents(const std::string& events, const std::string& extras = "{}") {
        files["ad_worth_event.json"] =
            quoted("{'extras':{'condition_config':" + extras + "},'events':{" + events + "}}");
    }
    Lines conversions() { return take({"EventUserAdWorthEventAllIn1", "logFacebookCustomEvent"}); }
    static void moment() { AdWorthEventUtils::getInstance()->sendEventsInTimePoint(AWESendingTime::adShow); }

    static bool holds(const std::string& conditions) { return allOf(json(conditions))(AdWorthEvent()); }
};

TEST_F(ConversionsTest, countMoneyOnceThroughKillsAndDays) {
    startAndLoad();
    askForVideo();
    pass(0.5f);
    say(native::kShown, {"rv1"});   // twice
    EXPECT_THAT(conversions(), IsEmpty());

    // Killed under the ad, before the conversion went out. Offline it waits, and a new day keeps it too.
    device.isOnline = false;
    startAndLoad(kFirstStart + 100);
    EXPECT_THAT(conversions(), IsEmpty());
    device.isOnline = true;
    startAndLoad(kFirstStart + 200);
    EXPECT_THAT(conversions(), ElementsAre("EventUserAdWorthEventAllIn1(3, 0.012)"));
    askForVideo();
    pass(0.5f);
    engine::clock().advance(kDay);
    pass(15);
    EXPECT_THAT(conversions(), ElementsAre("EventUserAdWorthEventAllIn1(3, 0.012)"));
    EXPECT_THAT(data().worthLevels, ElementsAre(100, 200, 300));
    EXPECT_THAT(
        data().showsSinceReport.getAdShowInfoInMins(),
        ElementsAre(testing::Pair("v_count", "2"), testing::Pair("v_type", "300"), testing::Pair("v_value", "24.000")));
    pass(1);

    startAndLoad(kFirstStart + 2 * kDay);
    EXPECT_THAT(conversions(), IsEmpty());
    EXPECT_EQ(data().showsSinceReport.count(), 0);
    EXPECT_EQ(ad::AdWorthStatistic::getInstance()->adWorth(ad::ShowVideo, "admob"), 24);
    EXPECT_EQ(ad::AdWorthStatistic::getInstance()->adShow_All(), 2);
    EXPECT_EQ(CorvaneAdStatistics::getInstance()->queryInterVideoShowCount(0, kFirstStart + 150), 1);
    EXPECT_EQ(settings().getText("adwdu_daily_worth"), "24");
    EXPECT_EQ(settings().getInt("demo_first_worth"), 2);
}

// He played for 25 minutes on the first day, stayed away on the second, and has played for 5 on the third.
TEST_F(ConversionsTest, haveConditionsOfEveryKind) {
    setEvents("'1':{'eventName':'one','conditions':{},'sendingTime':['gameStart'],'sendPlatform':{}},"
              "'2':{'conditions':{'otherEvent':{'value':[3]}}},'3':{'conditions':{'otherEvent':{'value':[2]}}}");
    startAndLoad();
    engine::clock().advance(25 * 60 - 10);
    CorvaneSdk::getInstance()->applicationDidEnterBackground();
    start(kFirstStart + 2 * kDay);
    data().addWorthKey(4);
    for (int i = 0; i < 19; ++i) show(i < 9 ? "in1" : "in2", ad::Interstitial_Admob);   // 84 in all
    show("rv1", ad::Video_Admob);
    data().updateTimeStampSec(1, 600);
    data().interShouldShow();
    settings().setBool("mine", true);
    engine::clock().advance(5 * 60);
    data().updateCommonValue();

    struct Case {
        std::string kind, holds, fails;
    };
    for (const Case& c : std::vector<Case>{
             {"showInterstitialAd", "'value':19", "'value':19,'relp':'NE'"},
             {"showVideoAd", "'value':2,'relp':'LT'", "'value':1,'relp':'LT'"},
             {"showAdInMins", "'value':20,'relp':'LE'", "'relp':'GE'"},
             {"userLevel", "'value':2", "'value':2,'relp':'GT'"},
             {"interPre20AvgEcpm", "'value':4.4,'relp':'GT'", "'value':4.5,'relp':'GT'"},
             {"worthInterval", "'key':4,'value':0.095,'relp':'GE'", "'key':4,'value':0.1,'relp':'GE'"},
             {"weightWorth", "'key':4,'value':0.095,'relp':'GE'", "'value':0,'relp':'GE'"},
             {"firstDayPlayTime", "'value':25", "'value':24,'relp':'gt'"},
             {"playTimeMins", "'value':20,'coef':1.5", "'value':20"},
             {"averageDailyTime", "'value':15", "'relp':'GE'"},
             {"todayPlayTime", "'value':5", "'value':30"},
             {"timeInterval", "'key':1,'value':20,'relp':'GE'", "'key':1,'value':21,'relp':'GE'"},
             {"timeLimit", "'value':49,'unit':'hour','relp':'LT'", "'value':49,'relp':'LT'"},
             {"loginAndPlayOnce", "'start':2,'end':2", "'start':0,'end':2"},
             {"loginInRange", "'start':0,'end':2147483647,'count':2", "'start':2,'end':1,'count':0"},
             {"todayInRange", "'start':2,'end':2,'isUTC':false", "'start':0,'end':1"},
             {"totalLoginDay", "'value':2", "'value':3"},
             {"anyDayPlayTime", "'start':0,'end':2,'value':5,'relp':'GE','count':2",
              "'start':0,'end':2,'value':6,'relp':'GE','count':2"},
             {"userGroup", "'value':11", ""},
             {"countrys", "'include':['JP','US']", "'include':[]"},
             {"connectionRate", "'value':1", "'value':1,'relp':'LT'"},
             {"custom", "'key':'mine'", "'key':'other'"},
             {"otherEvent", "'value':[9,2,1]", "'value':[2,3]"},
             {"hasBeenSent", "'idx':1,'value':true", "'idx':2,'value':true"},
             {"hasBeenSent", "'name':'one','value':true", "'value':true"},
             {"or", "'nonsense':{},'firstDayPlayTimeOver20':{}", "'costRecovery':{},'default':{}"},
             {"and", "'onlyOnceADay':{}", "'or':{}"},
         }) {
        SCOPED_TRACE(c.kind);
        EXPECT_TRUE(holds("{'" + c.kind + "':{" + c.holds + "}}"));
        EXPECT_FALSE(holds("{'" + c.kind + "':{" + c.fails + "}}"));
    }
    earn(1.2f);
    EXPECT_TRUE(holds("{'costRecovery':{}}"));
}

TEST_F(ConversionsTest, carryTheValueThatTheirTypeNames) {
    struct Case {
        std::string platform, sent;
    };
    const std::string payout = ",'worthUpdate':{'key':1,'update':'minusInterval','value':0.5}";
    for (const Case& c : std::vector<Case>{
             {"'facebook':{'idx':3,'send':'normal'}" + payout, "AllIn1(3, 1.2)"},
             {"'facebook':{'idx':3,'send':'interval'}" + payout, "AllIn1(3, 0.5)"},
             {"'facebook':{'idx':3,'send':'x100'}" + payout, "AllIn1(3, 120)"},
             {"'facebook':{'idx':3,'send':'multiple','value':2}" + payout, "AllIn1(3, 2.4)"},
             {"'facebook':{'idx':3,'send':'fixed','value':2}", "AllIn1(3, 2)"},
             {"'facebook':{'idx':3,'send':'normal'}", "AllIn1(3, 0)"},
             {"'facebookCustom':{'name':'a ${LvAvgEcpm}*${x}%20','send':'fixed','value':2.7}",
              "('a 25*25%20', 2, '{}')"},
             {"'facebookCustom':{'name':'${day2WorthLevel}'}" + payout, "('Day2_Value2_5', 0, '{}')"},
             {"'firebase':{'name':'worth${x}','send':'normal'}" + payout, "'value':1.2"},
         }) {
        SCOPED_TRACE(c.platform);
        setEvents("'1':{'sendingTime':['adShow'],'conditions':{},'sendPlatform':{" + c.platform + "}}");
        start();
        data().updataUnsendWorthUSD(1, 1.2f);
        data().setV3SendedWorthLevel(1, 2.5f);
        settings().setFloat("adwedu_pre_20_inter_avg_ecpm", 3.49f);
        moment();
        EXPECT_FLOAT_EQ(data().getUnsendWorthUSD(1), c.platform.ends_with(payout) ? 0.7f : 1.2f);
        Lines sent = take({"SendGoogleAnalyticsEventLog(\"worth\""});
        start();   // the queue outlasts the run
        pass(4);
        if (sent.empty()) sent = conversions();
        EXPECT_THAT(sent, ElementsAre(HasSubstr(c.sent)));
    }
}

TEST_F(ConversionsTest, complainAtOnceOfWhatTheyCantSend) {
    for (const std::string platform :
         {"'facebook':{'idx':3,'send':'norml'}", "'googles2s':'SESION_START'", "'timeUpdate':{'update':'totalTime'}",
          "'worthUpdate':{'key':1,'update':'clear'}", "'facebookCustom':{'name':'a','send':7}"}) {
        SCOPED_TRACE(platform);
        setEvents("'1':{'conditions':{'or':{}},'sendPlatform':{" + platform + "}}");
        start();
        EXPECT_THAT(complaints, ElementsAre(HasSubstr("ad_worth_event.json: an unknown")));
    }
}

TEST_F(ConversionsTest, addPurchasesUntilTheyAreReported) {
    start();
    const auto sum = [] { return settings().getFloat("AdWorthEventDataUtils_Purchase_increase_value"); };
    for (const float amount : {2.5f, -1.f, 1.f}) data().updatePurchaseIncreaseValue(amount);
    EXPECT_EQ(sum(), 3.5f);
    data().clearPurchaseIncreaseAfterEventSend();
    EXPECT_EQ(sum(), 0);
}

TEST_F(ConversionsTest, changeTheirRulesAndKeepTheirDistance) {
    setEvents(R"('1':{'eventName':'e','conditions':{},'minContinuousSendingInterval':60,
                      'sendPlatform':{'facebook':{'idx':1}},
                      'trigger':{'hasBeenSent':{'value':true}},
                      'changed':{'sendPlatform':{'facebook':{'idx':2}}}},
                 '2':{'init':{'countrys':{'include':['JP']}},'conditions':{},'sendPlatform':{'facebook':{'idx':8}}},
                 '3':{'sendingTime':['dayFirstLogin','never'],'conditions':{'onlyOnceADay':{}},
                      'sendPlatform':{'facebook':{'idx':3}}})");
    const auto sent = [](int index) { return "EventUserAdWorthEventAllIn1(" + std::to_string(index) + ", 0)"; };
    start();
    pass(100, 1);
    EXPECT_THAT(conversions(), ElementsAre(sent(3), sent(1), sent(2)));
    EXPECT_THAT(complaints, SizeIs(1));
    engine::clock().advance(kDay);
    pass(10, 1);
    EXPECT_THAT(conversions(), ElementsAre(sent(3), sent(2)));
    startAndLoad(kFirstStart + kDay + 120);
    EXPECT_THAT(conversions(), IsEmpty());
    startAndLoad(kFirstStart + 400 * kDay);   // an evening with a wrong clock
    conversions();
    startAndLoad(kFirstStart + 2 * kDay);
    EXPECT_THAT(conversions(), ElementsAre(sent(3), sent(2)));
}

TEST_F(ConversionsTest, countADayOnWhichThePlayerOnlyComesBackFromTheBackground) {
    for (const auto& [day, condition] : std::map<int, std::string>{
             {1, "'totalLoginDay':{'value':2}"}, {2, "'loginInRange':{'start':2,'end':2,'count':1}"}}) {
        SCOPED_TRACE(condition);
        setEvents("'1':{'sendingTime':['dayFirstLogin'],'sendPlatform':{'facebook':{'idx':1}},'conditions':{" +
                  condition + "}}");
        startAndLoad(kFirstStart + (day - 1) * kDay);
        CorvaneSdk::getInstance()->applicationDidEnterBackground();
        engine::clock().advance(kDay);
        calls.clear();
        CorvaneSdk::getInstance()->applicationWillEnterForeground();
        pass(10);
        EXPECT_THAT(conversions(), SizeIs(1));
    }
}

TEST_F(ConversionsTest, tellOfAStartWhenTheNetworkComes) {
    setEvents("'1':{'sendingTime':['gameStart'],'conditions':{},'sendPlatform':{'facebook':{'idx':1}}},"
              "'2':{'sendingTime':['dayFirstLogin'],'conditions':{},'sendPlatform':{'facebook':{'idx':2}}}");
    startAndLoad();
    CorvaneSdk::getInstance()->applicationDidEnterBackground();
    device.isOnline = false;
    startAndLoad(kFirstStart + kDay);
    EXPECT_THAT(conversions(), IsEmpty());
    java->setOnline(true);
    pass(20);
    EXPECT_THAT(conversions(), SizeIs(2));
}

TEST_F(ConversionsTest, knowTheAdsOfEarlierRunsWhenTheGameStarts) {
    const std::string video = "{'showVideoAd':{'value':1}}";
    setEvents("'1':{'sendingTime':['dayFirstLogin'],'conditions':" + video +
              ",'sendPlatform':{'facebook':{'idx':1}}},"
              "'2':{'sendingTime':['gameStart'],'init':" +
              video + ",'conditions':{},'sendPlatform':{'facebook':{'idx':2}}}");
    startAndLoad();
    watchVideo();
    EXPECT_THAT(conversions(), IsEmpty());
    CorvaneSdk::getInstance()->applicationDidEnterBackground();
    startAndLoad(kFirstStart + kDay);
    EXPECT_THAT(conversions(), SizeIs(2));
}

TEST_F(ConversionsTest, weighAShowByItsDay) {
    setEvents(R"('1':{'conditions':{'weightWorth':{'key':1,'type':{'w':'loginDay'}}}},
                 '2':{'conditions':{'weightWorth':{'key':2,'type':{'w':'loginDayMax'}}}},
                 '3':{'conditions':{'weightWorth':{'key':3,'type':{'w':'dayTimeExcDay0','v':'dayTime'}}}})",
              "{'weightWorth':{'w':{'0':2,'3':5},'v':{'0':10}}}");
    struct Case {
        int day;
        std::vector<float> weights;
    };
    for (const Case& c : {Case{0, {2, 2, 5}}, Case{2, {2, 2, 20}}, Case{3, {5, 5, 20}}, Case{4, {1, 5, 20}}}) {
        SCOPED_TRACE(c.day);
        start(kFirstStart + c.day * kDay);
        for (const int key : {1, 2, 3}) data().updataWorthClear(key);
        earn(1);
        EXPECT_EQ((std::vector{data().getUnsendWorthUSD(1), data().getUnsendWorthUSD(2), data().getUnsendWorthUSD(3)}),
                  c.weights);
    }
    EXPECT_EQ(data().getSumOfTheDailyValue(), 4000);
    EXPECT_FLOAT_EQ(data().getSumOfTheDailyValueComponentsUSD(), 4.f / 3);
    EXPECT_EQ(settings().getFloat("adwdu_213_oldTotal2"), 1000);
}

TEST_F(ConversionsTest, stepThroughWorthLevelsAndMoveBackups) {
    start();
    data().updataUnsendWorthUSD(1, 2.5f);
    const std::string level = "{'worthLevel':{'key':1,'base':{'US':150}}}";
    EXPECT_TRUE(holds(level));
    CorvaneSdk::getInstance()->applicationDidEnterBackground();
    start();
    EXPECT_EQ(data().getV3SendedWorthLevel(1), 200);
    EXPECT_TRUE(holds(level));
    EXPECT_FALSE(holds(level));

    const auto both = [] { return std::vector{data().getUnsendWorthUSD(1), data().getUnsendWorthUSD(1000)}; };
    data().updataUnsendWorthUSD(1000, 4);
    EXPECT_TRUE(holds("{'replenishWorth':{'key':1,'condition':{},'active':{'or':{}}}}"));
    EXPECT_THAT(both(), ElementsAre(2.5f, 1.5f));
    const std::string special =
        "{'special0':{'key':1,'value':1,'relp':'GE','c1':{'s':0,'e':0,'v':1},'c2':{'s':0,'e':1,'v':0.5}}}";
    EXPECT_TRUE(holds(special));
    EXPECT_THAT(both(), ElementsAre(2.5f, 1.5f)) << "no show yet";
    show("in2", ad::Interstitial_Admob);
    EXPECT_TRUE(holds(special));
    EXPECT_THAT(both(), ElementsAre(testing::FloatEq(4.006f), 0));
}

// What would overflow, hang or read beyond an end is found by the sanitizers and the test's time limit.
TEST_F(ConversionsTest, surviveFieldsOfAnySize) {
    const auto objectOf = [](const std::string& names, const std::string& value) {
        std::string members;
        for (const std::string& name : engine::split(names, " ")) members += ",'" + name + "':" + value;
        return '{' + members.substr(1) + '}';
    };
    std::string events, everybody = "0";
    for (int id = 1; id < 30; ++id) everybody += ',' + std::to_string(id);
    for (int id = 0; id < 30; ++id) {
        events += "'" + std::to_string(id) + "':{'conditions':{'otherEvent':{'value':[" + everybody + "]}}},";
    }
    int id = 100;
    for (const std::string value : {"2147483647", "-2147483648", "1e300", "'x'", "null"}) {
        std::string fields =
            objectOf("key value coef start end count idx name include type base condition active", value);
        fields.insert(1,
                      "'relp':'NE','unit':'hour','c1':" + objectOf("s e v", value) + ",'c2':{'s':0,'e':2147483647},");
        const std::string all = objectOf(
            "playTimeMins averageDailyTime timeInterval timeLimit loginAndPlayOnce loginInRange "
            "todayInRange anyDayPlayTime worthInterval weightWorth worthLevel special0 replenishWorth hasBeenSent",
            fields);
        const std::string update = "'key':" + value + ",'value':" + value;
        const std::string platform = "{'facebook':" + fields + ",'timeUpdate':{'update':'addInterval'," + update +
                                     "},'worthUpdate':{'update':'minusInterval'," + update + "}}";
        for (const auto& [kind, ignored] : engine::Json::Object(json(all).toObject())) {
            events += "'" + std::to_string(id++) + "':{'conditions':{'" + kind + "':" + fields +
                      "},'sendPlatform':" + platform + "},";
        }
    }
    setEvents(events + "'99':{'conditions':{'worthInterval':{'key':1,'value':0,'relp':'GT'}},'sendPlatform':"
                       "{'firebase':{'name':'sound'},'worthUpdate':{'key':1,'update':'zero'}}}");
    startAndLoad();
    watchVideo();
    EXPECT_THAT(heard, ElementsAre("reward"));
    EXPECT_THAT(take({"SendGoogleAnalyticsEventLog(\"sound"}), SizeIs(1));
}

TEST_F(ConversionsTest, mendTheQueueOfAnOlderVersion) {
    start();
    settings().setText("eventIndexVectorSaveKey_list", "8*3*8");
    settings().setText("eventSendWorthFloatSaveKey_list", "0.5");
    startAndLoad();
    EXPECT_THAT(conversions(), ElementsAre(HasSubstr("(8, 0.5)"), HasSubstr("(3, 0)"), HasSubstr("(8, 0)")));
}

}   // namespace
