#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdFlowLogHandle.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdBidderFactory.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/AdPoolPreloader.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/PreloadStrategyStatic.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterFactory.h"
#include "tests/ads/AdsTest.h"

namespace {

class PreloadTest : public AdsTest {
protected:
    // Both directions, without the store and analytics.
    std::string transcript() {
        std::string text;
        for (const std::string& line :
             take({"init", "preload", "show", "hide", "bid", "destruct", "notify", "native", "< "})) {
            if (!line.starts_with("< nativeOnAdStartLoading") && !line.starts_with("< nativeRemote"))
                text += line + '\n';
        }
        return text;
    }

    static std::string lines(const std::string& indented) {
        std::string text;
        for (const std::string& line : engine::split(indented, "\n")) {
            if (const size_t begin = line.find_first_not_of(' '); begin != line.npos) text += line.substr(begin) + '\n';
        }
        return text;
    }

    static std::string bidRequest(const std::string& bestInterstitial) {
        return "notifyStartAdmobBidRequest('{'banner_platform':'admob','banner_price':0.5," + bestInterstitial +
               ",'project_id':'','rv_platform':'admob','rv_price':12,'timing_type':0}')\n";
    }

    static std::string onePool(const std::string& page, const std::string& strategy) {
        return "{'pools':{'admob':{'a':2,'b':1}},'pools_load_strategy':{'admob':{'root':'a','strategy':" + strategy +
               "}},'pages':{'" + page + "':{'ctrl':{},'pools':['admob']}}}";
    }
};

// The player starts the game, watches a video and finishes a level. Among the interstitials, the first pool's dearer
// unit has no fill and its bidder no bid; the other bidder offers more than anybody.
TEST_F(PreloadTest, goesThroughAnEveningInEachOfItsOrders) {
    const auto single = [](const std::string& key, const std::string& page) {
        return "{'pools':{'admob':{'" + key + "':1}},'pools_load_strategy':{'admob':{'root':'" + key +
               "','strategy':{'" + key + "':{}}}},'pages':{'" + page + "':{'ctrl':{},'pools':['admob']}}}";
    };
    const std::string interstitialSection = R"({'pools':{'admob':{'in1':2,'in2':1},'unity':{'un1':1}},
        'bidders':{'admob':{'inA':1},'facebook':{'inB':1}},
        'pools_load_strategy':{'admob':{'root':'in1','strategy':{'in1':{'fail':1,'fail_next':'in2'},'in2':{}}},
                               'unity':{'root':'un1','strategy':{'un1':{}}}},
        'pages':{'Before':{'ctrl':{},'pools':['admob','unity','facebook']}}})";
    files["ad_worth.json"] = quoted("{'countries':{'US':{'bn1':0.5,'in1':6,'in2':3,'un1':4,'rv1':12}}}");
    network = R"({'units':{'bn1':{'delay':0.1},'rv1':{'delay':0.6},'inB':{'delay':0.8,'price':8},'un1':{'delay':1},
                           'in1':{'delay':1.2,'fill':false},'in2':{'delay':0.8},'inA':{'delay':2.3}}})";

    const std::string launch = R"(
        nativeCanRequestAds()
        initPlatformAdpters(0, 'desktop')
        init('bn1', 'bn1', 400)
        init('in1', 'in1', 100)
        init('in2', 'in2', 100)
        init('un1', 'un1', 105)
        init('inA', 'inA', 114)
        init('inB', 'inB', 109)
        init('rv1', 'rv1', 300)
        notifyAddRequestTiming(0, 9)
        notifyAddRequestTiming(1, 9)
        notifyAddRequestTiming(2, 9)
        nativeRequestConsentInfoUpdate()
        < nativeOnUpdateCanRequestAds(true, true)
        preload('bn1')
    )";
    const std::string bannerAndVideoLoad = R"(
        preload('rv1')
        < nativeOnAdLoaded('bn1')
        show('bn1')
        < nativeOnAdShow('bn1')
        preload('bn1')
        notifyAddRequestTiming(0, 0)
        < nativeOnAdLoaded('bn1')
        < nativeOnAdLoaded('rv1')
    )";
    const std::string askBoth = "bidQueryPrice('inA')\n bidQueryPrice('inB')\n";
    const std::string offer = "< nativeCallbackOnPriceReady('inB', 8)\n";
    const std::string noOffer = "< nativeCallbackOnPriceError('inA', 'no bid')\n";
    const std::string noFill = "< nativeOnAdLoadError('in1', true, 'no fill')\n";
    const std::string win = "bidNotifyWin('inB', 4)\n preload('inB')\n";
    const auto loaded = [](const std::string& key) { return "< nativeOnAdLoaded('" + key + "')\n"; };
    const auto preload = [](const std::string& key) { return "preload('" + key + "')\n"; };
    const std::string bestIsPool = bidRequest("'inter_platform':'unity','inter_price':4");
    const std::string bestIsBid = bidRequest("'inter_platform':'facebook','inter_price':8");
    const std::string shows = R"(
        show('rv1')
        < nativeOnAdShow('rv1')
        notifyAddRequestTiming(2, 6)
        < nativeOnVideoAdRewardGot('rv1')
        preload('rv1')
        < nativeOnAdClosed('rv1')
        < nativeOnAdLoaded('rv1')
        show('inB')
        < nativeOnAdShow('inB')
        notifyAddRequestTiming(1, 3)
    )" + bestIsPool + "< nativeOnAdClosed('inB')\n";

    struct Case {
        std::string type, asked, answered, afterTheShow;
    };
    for (const Case& c : {
             Case{"parallel", askBoth + preload("un1"),
                  offer + loaded("un1") + noOffer + preload("in1") + noFill + preload("in2") + loaded("in2") + win +
                      bestIsPool + loaded("inB"),
                  askBoth + offer + noOffer + preload("in1") + noFill + win + loaded("inB")},
             Case{"serial", preload("un1"),
                  loaded("un1") + askBoth + offer + noOffer + preload("in1") + noFill + preload("in2") + bestIsBid +
                      loaded("in2") + win + loaded("inB"),
                  askBoth + offer + noOffer + preload("in1") + noFill + win + loaded("inB")},
             Case{"parallel_and_auction_by_admob", preload("in1") + preload("un1") + askBoth,
                  offer + loaded("un1") + noFill + preload("in2") + loaded("in2") + noOffer + win + loaded("inB") +
                      bestIsPool,
                  preload("in1") + askBoth + offer + noFill + noOffer + win + loaded("inB")},
         }) {
        SCOPED_TRACE(c.type);
        files["ad.json"] = config(single("bn1", "banner"), interstitialSection, single("rv1", "Gift"), c.type);
        start();
        runner->run(12);
        askForVideo();
        runner->run(5);
        interstitials().show("Before", {});
        runner->run(10);
        EXPECT_EQ(transcript(), lines(launch + c.asked + bannerAndVideoLoad + c.answered + shows + c.afterTheShow));
    }
}

TEST_F(PreloadTest, followsItsWayThroughAPoolAndAlwaysEnds) {
    struct Case {
        const char *what, *strategy, *network;
        Lines loads;
        bool hasVideo;
    };
    for (const Case& c : {
             Case{"stops at a success", "{'a':{'fail':1,'fail_next':'b'},'b':{}}", "{}", {"a"}, true},
             Case{"on after a time-out",
                  "{'a':{'fail':1,'fail_next':'b'},'b':{}}",
                  "{'units':{'a':{'answers':false}}}",
                  {"a", "b"},
                  true},
             Case{"a late ad counts", "{'a':{}}", "{'units':{'a':{'delay':50}}}", {"a"}, true},
             Case{"a circle", "{'a':{'suc':1,'suc_next':'b'},'b':{'suc':1,'suc_next':'a'}}", "{}", {"a", "b"}, true},
             Case{"to nowhere", "{'a':{'fail':1,'fail_next':'x'}}", "{'units':{'a':{'fill':false}}}", {"a"}, false},
             Case{"no root", "{'b':{}}", "{}", {}, false},
         }) {
        SCOPED_TRACE(c.what);
        files["ad.json"] = config("", "", onePool("Gift", c.strategy));
        network = c.network;
        start();
        pass(60, 1);
        Lines wanted;
        for (const std::string& key : c.loads) wanted.push_back("preload('" + key + "')");
        EXPECT_EQ(take({"preload"}), wanted);
        EXPECT_THAT(ad::AdFlowLogHandle::share(ad::ShowVideo)->getAdRequestInfos(), SizeIs(2)) << "the pass is over";
        EXPECT_EQ(videos().hasVideo("Gift"), c.hasVideo);
    }
}

TEST_F(PreloadTest, tellsOfEachLoadOfAPass) {
    network = "{'units':{'b':{'fill':false}}}";
    start();
    const char* way = R"({'root':'a','strategy':{'a':{'suc':1,'suc_next':'b'},'b':{'fail':1,'fail_next':'c'},'c':{}}})";
    ad::AdPoolPreloader pool(ad::ShowVideo, ad::kAdmob, std::make_unique<ad::PreloadStrategyStatic>(json(way)));
    pool.start(
        0, [&](const auto& loaded) { heard.push_back(std::to_string(loaded.size())); }, hear("one more"));
    pass(5);
    EXPECT_THAT(heard, ElementsAre("one more", "one more", "2"));
    const ad::AdFlowLogHandle* log = ad::AdFlowLogHandle::share(ad::ShowVideo);
    EXPECT_EQ(log->getAdPlatformRequestInfo(ad::kAdmob).results, "101");
    EXPECT_EQ(log->getAdPlatformRequestInfo("unity").results, "");
}

TEST_F(PreloadTest, triesAgainThreeMinutesAfterFindingNoNetwork) {
    device.isOnline = false;
    start();
    pass(100, 1);
    java->setOnline(true);
    pass(80, 1);
    EXPECT_THAT(take({"preload"}), IsEmpty());
    pass(15, 1);
    EXPECT_TRUE(interstitials().isReady("Before"));
}

TEST_F(PreloadTest, loadsAnewWhatHasExpiredHoweverOftenItIsAsked) {
    startAndLoad();
    engine::clock().advance(1200);
    calls.clear();
    EXPECT_FALSE(videos().hasVideo("Gift"));
    for (int frame = 0; frame < 60; ++frame) {
        videos().hasVideo("Gift");
        runner->step();
    }
    EXPECT_THAT(take({"preload", "notifyVideo"}), ElementsAre("preload('rv1')", "notifyVideoNeedCheckBidIsExist(7)"));
    EXPECT_TRUE(videos().hasVideo("Gift"));
}

TEST_F(PreloadTest, replacesOldVideosBeforeAnybodyAsks) {
    struct Case {
        const char *what, *ctrl, *network;
        size_t loadsInAnHour;
        bool hasVideo;
    };
    for (const Case& c : {
             Case{"each keeps for 20 minutes", "'ctrl':{}", "{}", 3, true},
             Case{"no fill, no flood", "'ctrl':{}", "{'units':{'a':{'fill':false}}}", 12, false},
             Case{"a closed page", "'ctrl':{'level':3}", "{}", 1, false},
         }) {
        SCOPED_TRACE(c.what);
        files["ad.json"] = config("", "", engine::replaceAll(onePool("Gift", "{'a':{}}"), "'ctrl':{}", c.ctrl));
        network = c.network;
        start();
        pass(3590, 1);
        EXPECT_THAT(take({"preload"}), SizeIs(c.loadsInAnHour));
        EXPECT_EQ(videos().hasVideo("Gift"), c.hasVideo);
    }
}

// The pool's ad is worth 6 and loaded first; a bid must be 0.5 at least.
TEST_F(PreloadTest, takesABidAsItComes) {
    using enum ad::AdBidderState;
    struct Case {
        const char *what, *unit;
        Lines told;
        ad::AdBidderState state;
    };
    for (const Case& c : {
             Case{"wins", "'price':8", {"bidNotifyWin('inB', 6)"}, AD_READY},
             Case{"loses", "'price':5", {"bidNotifyLoss('inB', 6)"}, AUCTION_LOSS},
             Case{"just enough", "'price':0.5", {"bidNotifyLoss('inB', 6)"}, AUCTION_LOSS},
             Case{"too little", "'price':0.4", {}, INIT},
             Case{"nonsense", "'price':1e30", {}, REQUEST_PRICE_ERROR},
             Case{"with a cipher beside it", "'price':8,'priceKey':'xyz'", {"bidNotifyWin('inB', 6)"}, AD_READY},
             Case{"late, for the next auction", "'price':8,'delay':100", {}, PRICE_READY},
             Case{"too late", "'price':8,'delay':140", {"destructCallback('inB')"}, INIT},
         }) {
        SCOPED_TRACE(c.what);
        network = std::string("{'units':{'all':{'delay':4},'in1':{'delay':1},'inB':{") + c.unit + "}}}";
        start();
        pass(160, 1);
        EXPECT_EQ(take({"bidNotify", "destruct"}), c.told);
        EXPECT_EQ(ad::AdBidderFactory::getInstance()->getBidder("inB")->getState(), c.state);
    }
}

TEST_F(PreloadTest, looksAPriceKeyUp) {
    files["ad.json"] =
        config("", "{'pools':{},'pools_load_strategy':{},'bidders':{'amazon':{'a':1,'b':1,'c':1}},'pages':{}}");
    files["ad_amazon_worth.json"] = quoted("{'low':2,'high':7}");
    network = "{'units':{'a':{'priceKey':'low'},'b':{'priceKey':'high'},'c':{'priceKey':'unknown'}}}";
    startAndLoad();
    EXPECT_THAT(take({"bidNotify"}), ElementsAre("bidNotifyWin('b', 2)", "bidNotifyLoss('a', 7)"));
}

TEST_F(PreloadTest, tellsAnalyticsEachStepOnce) {
    network = "{'units':{'rv1':{'fill':false}}}";
    startAndLoad();
    calls.clear();
    askForVideo();
    pass(1);
    askForVideo("Nowhere");
    pass(3);
    askForVideo("Nowhere");
    EXPECT_THAT(
        take({"SendGoogleAnalyticsEventLog(\"ANA_kce_AdShow"}),
        ElementsAre(AllOf(HasSubstr("'zyrctm_flow_0':'4_300_2*6_300_2*4_300_1*5_300_1*12_300_1'"),
                          HasSubstr("'zyrctm_other_idx':'1_1_1'"), HasSubstr("'zyrctm_timing':'Gift'"),
                          HasSubstr("'zyrctm_ecpm':8")),
                    AllOf(HasSubstr("'zyrctm_flow_0':'14_300_1*14_300_1*"), HasSubstr("show_condition_check_fail"))));
}

}   // namespace
