#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdBidderFactory.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/java/AdPlatformUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterFactory.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthStatistic.h"
#include "tests/ads/AdsTest.h"

using namespace ad;
using testing::Pair;

namespace {

class UnitsTest : public AdsTest {
protected:
    static AdAdapter* unit(AdShowType type, const std::string& adKey) {
        return AdAdapterFactory::getInstance()->getOrCreateAdapter(type, adKey, kAdmob);
    }
    static AdWorthStatistic& statistic() { return *AdWorthStatistic::getInstance(); }
};

TEST_F(UnitsTest, tellWhoeverWantsToHearOfALoad) {
    network = R"({'units':{'quick':{},'slow':{'delay':12},'empty':{'fill':false},'silent':{'answers':false}}})";
    start();
    for (const auto& [adKey, events] :
         std::map<std::string, Lines>{{"quick", {"starts", "loaded", "loaded too"}},
                                      {"slow", {"starts", "slow", "loaded", "loaded too"}},
                                      {"empty", {"starts", "failed"}},
                                      {"silent", {"starts", "slow", "too late"}}}) {
        SCOPED_TRACE(adKey);
        heard.clear();
        AdAdapter* ad = unit(ShowVideo, adKey);
        ad->registOnAdStartLoad("a", hear("starts"));
        ad->registOnAdStartLoad("a", hear("a second under the same key"));
        ad->registOnRequestDelayed("a", hear("slow"));
        ad->registOnRequestTimeout("a", hear("too late"));
        ad->registOnAdLoadFailed("a", hear("failed"));
        ad->registOnAdLoaded("a", [this, ad] {
            heard.push_back("loaded");
            ad->unregistOnAdLoaded("b");   // from the next time on
        });
        ad->registOnAdLoaded("b", hear("loaded too"));
        ad->preload();
        ad->scheduleRequestDelayChecker();
        pass(50, 1);
        EXPECT_EQ(heard, events);
    }
    heard.clear();
    unit(ShowVideo, "quick")->preload();
    pass(1);
    EXPECT_THAT(heard, ElementsAre("starts", "loaded"));
}

TEST_F(UnitsTest, reportToTheLastListenerWhenNoOtherIsNamed) {
    struct : AdPreloadListener {
        void onLoadSuccess(AdAdapter*) override { ++loads; }
        void onLoadTimeout(AdAdapter*) override { ++timeouts; }
        int loads = 0, timeouts = 0;
    } listener;
    start();
    for (const AdShowType type : {ShowVideo, ShowBanner}) {
        AdAdapter* ad = unit(type, getAdshowTypeString(type));
        ad->preload(&listener);
        pass(1);
        ad->preload();
        pass(1);
    }
    EXPECT_EQ(listener.loads, 4);
    layer->network.description = json("{'units':{'all':{'answers':false}}}");
    for (const char* adKey : {"video", "banner"}) unit(ShowVideo, adKey)->preload();
    pass(50, 1);
    EXPECT_EQ(listener.timeouts, 1) << "nobody watches the time of the banner";
}

TEST_F(UnitsTest, giveTheGameBackToWhoHasOnlyTwoFunctions) {
    network = "{'units':{'stuck':{'opens':false}}}";
    start();
    for (const auto& [adKey, events] : std::map<std::string, Lines>{
             {"good", {"shown", "closed", "reward", "closed", "end"}}, {"stuck", {"end"}}, {"not loaded", {"end"}}}) {
        SCOPED_TRACE(adKey);
        heard.clear();
        AdAdapter* ad = unit(ShowVideo, adKey);
        ad->registOnAdShow(hear("shown"));
        ad->registOnAdClosed(hear("closed"));
        if (adKey != "not loaded") ad->preload();
        pass(1);
        ad->showVideo(hear("reward"), hear("end"));
        pass(20);
        EXPECT_EQ(heard, events);
    }
}

TEST_F(UnitsTest, bidAndShowForNobody) {
    network = "{'units':{'all':{'price':5}}}";
    start();
    for (const AdShowType type : {ShowBanner, ShowInterstitial, ShowVideo}) {
        SCOPED_TRACE(getAdshowTypeString(type));
        AdBidder* bidder = AdBidderFactory::getInstance()->getOrCreateAdapter(type, kAdmob, getAdshowTypeString(type));
        bidder->requestPrice({});
        pass(1);
        bidder->preloadAd(nullptr);
        pass(1);
        ASSERT_TRUE(bidder->isCanShow());
        if (type == ShowBanner) bidder->showBanner(nullptr);
        if (type == ShowInterstitial) bidder->showAd(nullptr);
        if (type == ShowVideo) bidder->showVideo(nullptr);
        pass(10);
        EXPECT_EQ(bidder->getState(), AdBidderState::INIT);
    }
}

TEST_F(UnitsTest, reportWhatHappensToAnAdThatTheGameDraws) {
    start();
    AdAdapter* ad = unit(ShowInterstitial, "n");
    EXPECT_EQ(AdPlatformUtils::getNativeAdContent("n"), "");
    ad->nativeAdShow();
    ad->nativeAdClicked();
    ad->nativeAdChoiceClicked();
    ad->nativeAdClosed();
    EXPECT_THAT(take({"getNative", "nativeAd"}),
                ElementsAre("getNativeAdContent('n')", "nativeAdShow('n')", "nativeAdClicked('n')",
                            "nativeAdChoiceClicked('n')", "nativeAdClosed('n')"));
}

TEST_F(UnitsTest, areReportedByNetworkKindAndPriority) {
    start();
    statistic().init();
    const auto add = [](const std::string& adKey, AdShowType show, AdType type, const char* network, int priority) {
        statistic().insertValueToMap(adKey, {adKey, show, type, network, priority});
    };
    add("best", ShowInterstitial, Interstitial_Admob, "admob", 5);
    add("cheap", ShowInterstitial, Interstitial_Admob, "admob", 3);
    add("house", ShowInterstitial, Native_Corvane, "corvane", 1);
    add("other", ShowBanner, Banner_Smaato, "smaato", 1);
    for (int i = 0; i < 12; ++i) AdWorthDataUtils::getInstance()->addUserTotalAdWorthForAdType("best", i ? 0 : 2.5f);

    EXPECT_THAT(statistic().statisticMap(),
                ElementsAre(Pair(10101, 0), Pair(11203, 0), Pair(11205, 12), Pair(12201, 0), Pair(20101, 0),
                            Pair(21203, 0), Pair(21205, 2500), Pair(22201, 0)));
    EXPECT_EQ(statistic().adWorth_Max(ShowInterstitial, "admob"), 2.5f);
    EXPECT_EQ(statistic().adInterstitialAdWorthLevel("best"), AdWorthLevel::middle);
    EXPECT_EQ(statistic().adInterstitialAdWorthLevel("cheap"), AdWorthLevel::low);
    EXPECT_EQ(statistic().adInterstitialAdWorthType("house", false), ShowInterstitial);
    EXPECT_EQ(statistic().adInterstitialAdWorthType("house", true), ShowUnknown);
    EXPECT_EQ(statistic().getAdTypeByAdKey("nobody"), AdType_Unknown);
}

TEST_F(UnitsTest, areFoundNextBelowABid) {
    files["ad.json"] = config("", R"({'pools':{'admob':{'a':3,'x_b':2,'c':1,'d':0}},'pages':{},
        'bidders':{'facebook':{'inB':1},'bigo':{'inC':1}},'pools_load_strategy':{}})");
    files["ad_worth.json"] = quoted("{'countries':{'US':{'a':2.5,'b':2,'c':1}}}");
    network = "{'units':{'all':{'price':2.5}}}";
    startAndLoad();
    const auto nextBelow = [](const char* adKey) {
        return AdWorthUtils::getInstance()->getAdKeyPriceLessThanBidder(adKey);
    };
    EXPECT_EQ(nextBelow("inB"), "x_b");
    EXPECT_EQ(nextBelow("inC"), "inC") << "only one network's bids are compared";
    EXPECT_EQ(nextBelow("a"), "a");
    AdWorthUtils::getInstance()->setEcpmForAdKey("d", 2.25f);
    EXPECT_EQ(nextBelow("inB"), "d");
}

}   // namespace
