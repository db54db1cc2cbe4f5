#include "engine/app/Stage.h"
#include "engine/nodes/Layer.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConditionGameResume.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneLevelStatistics.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/zyr_utils/CorvaneAd/ZyrAdLayerController.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"
#include "game/zyream/script/BTManger.h"
#include "tests/ads/AdsTest.h"

using engine::scheduler;
using engine::stage;

namespace {

class ShowTest : public AdsTest {
protected:
    static bool hasCard() { return stage().overlay()->childNamed("adCard"); }
    static int shows() { return ad::AdWorthDataUtils::getInstance()->getUserTotalAdShow(); }

    void goAway(float seconds) {
        CorvaneSdk::getInstance()->applicationDidEnterBackground();
        engine::clock().advance(seconds);
        CorvaneSdk::getInstance()->applicationWillEnterForeground();
    }

    // Shown, closed, rewarded, failed; quiet for 11 s; in the background for so long that loaded ads expire.
    static constexpr std::string_view kEvents = "scrfqb";
    void happen(char event, const std::string& adKey) {
        if (event == 's') say(native::kShown, {adKey});
        if (event == 'c') say(native::kClosed, {adKey});
        if (event == 'r') say(native::kRewarded, {adKey});
        if (event == 'f') say(native::kLost, {adKey});
        if (event == 'q') pass(11, 1);
        if (event == 'b') goAway(1300);
    }

    static std::vector<std::string> allOrders(size_t longest) {
        std::vector<std::string> orders{""};
        for (size_t i = 0; orders[i].size() < longest; ++i) {
            for (const char event : kEvents) orders.push_back(orders[i] + event);
        }
        return orders;
    }

    // A reward counts unless the game has been told before that there is none.
    static bool isRewarded(const std::string& order) {
        const std::string before = order.substr(0, order.find('r'));
        return before != order && before.find('c') == before.npos &&
               before.substr(0, before.find('s')).find_first_of("fq") == before.npos;
    }
};

TEST_F(ShowTest, answersEachRequestOnceWhateverTheNetworkSays) {
    const auto section = [](const std::string& units) {
        return "{" + units + ",'pages':{'P':{'ctrl':{},'pools':['admob','facebook']}}}";
    };
    const auto pool = [&](const std::string& key) {
        return section("'pools':{'admob':{'" + key + "':1}},'pools_load_strategy':{'admob':{'root':'" + key +
                       "','strategy':{'" + key + "':{}}}}");
    };
    const auto bidder = [&](const std::string& key) {
        return section("'pools':{},'pools_load_strategy':{},'bidders':{'facebook':{'" + key + "':1}}");
    };
    network = "{'units':{'all':{'opens':false,'price':5}}}";   // we speak for it

    for (const bool bids : {false, true}) {
        files["ad.json"] = bids ? config("", bidder("in"), bidder("rv")) : config("", pool("in"), pool("rv"));
        startAndLoad();
        ad::AdUtils::shared()->setCustomOnResume([](std::string&) {});
        for (const std::string& order : allOrders(3)) {
            for (const std::string adKey : {"rv", "in"}) {
                SCOPED_TRACE(adKey + (bids ? " of a bidder: " : ": ") + order);
                const bool isVideo = adKey == "rv";
                const auto isReady = [&] { return isVideo ? videos().hasVideo("P") : interstitials().isReady("P"); };
                if (!isReady() && !isVideo) interstitials().show("P", {});   // in vain, which has one loaded
                pass(10, 1);
                ASSERT_TRUE(isReady());

                heard.clear();
                const int showsBefore = shows();
                if (isVideo)
                    askForVideo("P");
                else
                    interstitials().show("P", hear("nothing"));
                for (const char event : order) happen(event, adKey);
                pass(150, 5);
                ASSERT_THAT(heard, ElementsAre(isVideo && isRewarded(order) ? "reward" : "nothing"));
                ASSERT_EQ(shows() - showsBefore, order.find('s') != order.npos);
                ASSERT_FALSE(game.isMuted || videos().isShowing() || interstitials().isShowing());
                calls.clear();
            }
        }
    }
}

TEST_F(ShowTest, givesTheGameBackWhenAVideoNeverOpens) {
    network = "{'units':{'video':{'opens':false}}}";
    startAndLoad();
    askForVideo();
    pass(9);
    EXPECT_THAT(heard, IsEmpty());
    EXPECT_FALSE(askForVideo()) << "one at a time";
    pass(2);
    EXPECT_THAT(heard, ElementsAre("nothing"));

    layer->network.description = json("{}");
    EXPECT_FALSE(videos().hasVideo("Gift"));
    pass(2);
    watchVideo();
    EXPECT_THAT(heard, ElementsAre("nothing", "reward"));
}

// On a phone the reward comes first, and the player closes the ad when he likes. Some networks tell late that it was
// shown.
TEST_F(ShowTest, keepsTheVideoThatLoadsBetweenRewardAndClose) {
    struct Case {
        std::string before, after;   // the next one has loaded
    };
    network = "{'units':{'all':{'opens':false,'price':5}}}";   // we speak for it
    for (const std::string units :
         {"'pools':{'admob':{'a':1}},'pools_load_strategy':{'admob':{'root':'a','strategy':{'a':{}}}}",
          "'pools':{},'pools_load_strategy':{},'bidders':{'facebook':{'a':1}}"}) {
        for (const Case& c : {Case{"sr", "c"}, Case{"r", "sc"}, Case{"r", "cs"}}) {
            SCOPED_TRACE(units + ": " + c.before + ", " + c.after);
            files["ad.json"] =
                config("", "", "{" + units + ",'pages':{'Gift':{'ctrl':{},'pools':['admob','facebook']}}}");
            startAndLoad();
            askForVideo();
            for (const char event : c.before) happen(event, "a");
            pass(5);
            ASSERT_TRUE(videos().hasVideo("Gift"));
            for (const char event : c.after) happen(event, "a");
            EXPECT_TRUE(videos().hasVideo("Gift"));
        }
    }
}

TEST_F(ShowTest, stopsTheGameUnderACard) {
    startAndLoad();
    float played = 0;
    int touches = 0;
    stage().run(engine::Scene::create());
    stage().scene()->every("clock", 0, [&](float seconds) { played += seconds; });
    engine::TouchListener::create(stage().scene(), true)->began = [&](auto*, auto*) { return ++touches > 0; };
    scheduler().setTimeScale(0.5f);

    askForVideo();
    pass(2);
    runner->tap({30, 30});
    EXPECT_TRUE(hasCard() && game.isMuted);
    EXPECT_EQ(played + float(touches), 0);
    pass(2);
    EXPECT_THAT(heard, ElementsAre("reward"));
    EXPECT_FALSE(hasCard() || game.isMuted);
    EXPECT_EQ(scheduler().getTimeScale(), 0.5f);

    pass(4);
    askForVideo();
    scheduler().setTimeScale(2);
    pass(1);
    EXPECT_EQ(scheduler().getTimeScale(), 0);
    runner->tap({340, 360});   // "close"
    pass(1);
    EXPECT_THAT(heard, ElementsAre("reward", "nothing"));
    EXPECT_EQ(scheduler().getTimeScale(), 2);
}

TEST_F(ShowTest, answersAllWhoWaitForAnInterstitialAndKeepsTheGap) {
    startAndLoad();
    interstitials().show("Before", [&] {
        heard.push_back("first");
        interstitials().show("After", hear("too soon"));
    });
    interstitials().show("After", hear("second"));
    pass(2);
    EXPECT_THAT(heard, IsEmpty());
    pass(2);
    EXPECT_THAT(heard, ElementsAre("first", "too soon", "second"));
    engine::clock().setNow(kFirstStart - kDay);   // the gap doesn't go by the calendar
    pass(28);
    EXPECT_FALSE(interstitials().isReady("After"));
    pass(2);
    EXPECT_TRUE(interstitials().isReady("After"));

    heard.clear();
    interstitials().disableAdPage("After");
    interstitials().show("After", hear("disabled"));
    interstitials().show("Nowhere", hear("unknown"));
    askForVideo();
    interstitials().show("Before", hear("under a video"));
    EXPECT_THAT(heard, ElementsAre("disabled", "unknown", "under a video"));
}

TEST_F(ShowTest, countsAClickAsValidAfterFiveSeconds) {
    network = "{'seconds':8,'units':{'inB':{'price':8}}}";
    for (const float before : {1.f, 5.f}) {
        startAndLoad();
        interstitials().show("Before", {});
        pass(before);
        runner->tap({340, 640});
        pass(9);
    }
    EXPECT_EQ(CorvaneFile::getInstance()->getTotalInterstitialAdClickNum_facebook(), 2);
    EXPECT_EQ(CorvaneFile::getInstance()->getTotalInterstitialAdValidClickNum_facebook(), 1);
}

TEST_F(ShowTest, opensAPageFromItsLevelAndDayOn) {
    files["ad.json"] = config("", "", R"({'pools':{'admob':{'rv1':1}},
        'pools_load_strategy':{'admob':{'root':'rv1','strategy':{'rv1':{}}}},
        'pages':{'Level':{'ctrl':{'level':3},'pools':['admob']},'Day':{'ctrl':{'d':2},'pools':['admob']}}})");
    startAndLoad();
    EXPECT_FALSE(videos().hasVideo("Level") || videos().hasVideo("Day"));
    CorvaneFile::getInstance()->setMaxLevel(3);
    EXPECT_TRUE(videos().hasVideo("Level"));
    startAndLoad(kFirstStart + kDay);
    EXPECT_TRUE(videos().hasVideo("Day"));
}

TEST_F(ShowTest, greetsOnlyAPlayerWhoLeftByHimself) {
    struct Case {
        const char* what;
        std::function<void()> before;
        bool isGreeted;
    };
    for (const Case& c : {
             Case{"by himself", [] {}, true},
             Case{"for a store page", [] { CorvanePlatform::getInstance()->showSelfMarket(); }, false},
             Case{"to write a mail", [] { CorvanePlatform::getInstance()->sendMail("a@b.c", "", ""); }, false},
             Case{"sent by an ad", [] { say(native::kPauseByAd, {}); }, false},
             Case{"in a video", [&] { askForVideo(); }, false},
         }) {
        SCOPED_TRACE(c.what);
        startAndLoad();
        c.before();
        goAway(20);
        pass(6);
        EXPECT_THAT(take({"show(\"in"}), SizeIs(c.isGreeted));
    }
}

TEST_F(ShowTest, hasAVideoForWhoeverComesBackAfterALongBreak) {
    struct Case {
        const char* what;
        float before, after;
    };
    files["ad.json"] = config("", "", R"({'pools':{'admob':{'rv1':1}},'bidders':{'facebook':{'rvB':1}},
        'pools_load_strategy':{'admob':{'root':'rv1','strategy':{'rv1':{}}}},
        'pages':{'Gift':{'ctrl':{},'pools':['admob','facebook']}}})");
    network = "{'units':{'rvB':{'delay':10,'fill':false}}}";
    for (const Case& c : {Case{"all have answered", 20, 2}, Case{"a bidder is still to answer", 8, 15}}) {
        SCOPED_TRACE(c.what);
        start();
        pass(c.before);
        goAway(1300);
        pass(c.after);
        EXPECT_TRUE(videos().hasVideo("Gift"));
    }
}

TEST_F(ShowTest, saysAtOnceThatThereIsNoVideo) {
    struct Case {
        const char *what, *app, *network;
        bool isOnline;
    };
    for (const Case& c : {
             Case{"ads are off", "[ad]\nisUseAdSdk=false", "{}", true},
             Case{"offline", "", "{}", false},
             Case{"no fill", "", "{'units':{'all':{'fill':false}}}", true},
             Case{"no answer", "", "{'units':{'all':{'answers':false}}}", true},
             Case{"no consent", "", "{'consent':'refused'}", true},
         }) {
        SCOPED_TRACE(c.what);
        files["app.txt"] = c.app;
        network = c.network;
        device.isOnline = c.isOnline;
        startAndLoad();
        heard.clear();
        EXPECT_FALSE(videos().hasVideo("Gift") || interstitials().isReady("Before"));
        askForVideo();
        interstitials().show("Before", hear("on"));
        EXPECT_THAT(heard, ElementsAre("nothing", "on"));
    }
}

TEST_F(ShowTest, showsHouseAdsWhenNoNetworkHasOne) {
    files["ad.json"] = config("", R"({'pools':{'corvane':{'7':1}},
        'pools_load_strategy':{'corvane':{'root':'7','strategy':{'7':{}}}},
        'pages':{'Before':{'ctrl':{},'pools':['corvane']}}})");
    ZyrAdLayerController::offerToAds();
    start();
    BTManger::getInstance()->startGame();
    stage().run(engine::Scene::create());
    CorvaneFile::getInstance()->setAdDataArrayString("7", R"([{"packname":"com.one","name":"One"}])");
    pass(6);
    interstitials().show("Before", hear("closed"));
    pass(200, 1);
    EXPECT_THAT(heard, IsEmpty()) << "it stays as long as the player likes";
    auto* screen = dynamic_cast<zyrutils::ZUVorbelLayer*>(stage().overlay()->getChildren().begin()->get());
    ASSERT_TRUE(screen);
    screen->getVorbelZyrManager()->runBehaviacWithButtonClick("closeBtn");
    pass(1);
    EXPECT_THAT(heard, ElementsAre("closed"));
    EXPECT_FALSE(game.isMuted || ad::AdConditionGameResume::shared()->nativeAdShowing);
    EXPECT_TRUE(interstitials().isReady("Before"));
    EXPECT_THAT(complaints, IsEmpty());
}

// --- Banners ---

TEST_F(ShowTest, swapsTheBannerWhileBothWantIt) {
    const auto screen = [&] { return take({"show(", "showBanner", "hideBanner"}); };
    start();
    banner().visibleShow();   // there is none yet
    pass(10);
    EXPECT_THAT(screen(), ElementsAre("show('bn1')"));
    layer->network.description = json("{'units':{'bn1':{'fill':false}}}");
    pass(100);
    EXPECT_THAT(screen(), ElementsAre("show('bn1')", "hideBanner('bn1')", "show('bn2')"));

    banner().visibleHide();
    banner()._setHide();
    banner().visibleShow();
    pass(100);
    EXPECT_THAT(screen(), ElementsAre("hideBanner('bn2')", "hideBanner('bn2')"));
    EXPECT_FALSE(stage().overlay()->childNamed("adStrip")->isVisible());
    banner()._setShow();
    EXPECT_THAT(screen(), ElementsAre("showBanner('bn2')"));
    EXPECT_EQ(game.firstBanners, 1);
}

TEST_F(ShowTest, countsEachPictureOfABannerThatRefreshesItself) {
    startAndLoad();
    const int before = shows();
    say(native::kShown, {"bn1"});
    EXPECT_EQ(shows(), before + 1);
    banner()._setHide();
    say(native::kClosed, {"bn1"});
    EXPECT_TRUE(banner().isVisible());
}

TEST_F(ShowTest, swapsTheBannerAsOftenAsItIsTold) {
    startAndLoad();
    const auto swaps = [&](float seconds) {
        calls.clear();
        pass(seconds, 1);
        return take({"show("}).size();
    };
    banner().setScheduleAutoRefresh(5);   // it has begun
    EXPECT_EQ(swaps(30), 0);
    banner().resetScheduleAutoRefresh(10);
    EXPECT_EQ(swaps(11), 1);
    EXPECT_EQ(swaps(45), 0) << "the next banner has its own time again";
}

TEST_F(ShowTest, givesALevelsBannerTheWholeLevel) {
    files["ad.json"] = config(R"({'pools':{'admob':{'bn1':1}},'bidders':{'facebook':{'bnB':1}},
        'pools_load_strategy':{'admob':{'root':'bn1','strategy':{'bn1':{}}}},
        'pages':{'banner':{'ctrl':{},'pools':['admob','facebook']}}})");
    network = "{'units':{'bnB':{'price':2}}}";
    const auto levelStarts = [&] {
        CorvaneLevelStatistics::getInstance()->levelStart_statistics(1, 1);
        return take({"show(", "showBanner", "hideBanner"});
    };
    startAndLoad();
    EXPECT_THAT(levelStarts(), ElementsAre("show('bn1')", "hideBanner('bn1')", "show('bnB')"));
    pass(20);
    EXPECT_THAT(levelStarts(), IsEmpty()) << "too soon for the next";
    pass(100);
    layer->network.description = json("{}");   // no more bids
    EXPECT_THAT(levelStarts(), ElementsAre("show('bnB')"));
    pass(100);
    EXPECT_THAT(levelStarts(), ElementsAre("hideBanner('bnB')", "showBanner('bn1')"));
    pass(50);
    EXPECT_THAT(take({"show("}), ElementsAre("show('bn1')")) << "the timer runs again";
}

}   // namespace
