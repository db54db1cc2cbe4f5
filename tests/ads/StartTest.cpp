#include "engine/files/Codec.h"
#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneLevelStatistics.h"
#include "tests/ads/AdsTest.h"
#include "tests/support/LocalServer.h"

#include <mutex>

namespace {

class AdStartTest : public AdsTest {
protected:
    static bool hasStarted() { return ad::AdUtils::shared()->isInited(); }
    static float priceOf(const std::string& adKey) { return ad::AdWorthUtils::getInstance()->getEcpmForAdKey(adKey); }

    // A server for one key of app.txt, which answers requests for `script` and says "{}" to others.
    void serve(const std::string& key, const std::string& script, const std::string& reply, int code = 200) {
        _asked.clear();
        _server.emplace([=, this](const LocalServer::Request& request) -> LocalServer::Reply {
            if (request.target.find(script) == std::string::npos) return {.body = "{}"};
            const std::lock_guard lock(_mutex);
            _asked.push_back(request.target);
            return {code, reply};
        });
        const std::string address = _server->address();
        files["app.txt"] = "[hosts]\n" + key + "=" + address.substr(0, address.size() - (key == "country"));
    }
    Lines asked() {
        const std::lock_guard lock(_mutex);
        return _asked;
    }
    bool waitFor(const std::function<bool()>& f) { return runner->runUntil(f, 20); }

private:
    std::mutex _mutex;
    Lines _asked;
    std::optional<LocalServer> _server;
};

TEST_F(AdStartTest, asksNoNetworkWithoutConsentWhereItIsNeeded) {
    struct Case {
        const char *consent, *country;
        bool starts;
    };
    for (const Case& c : {
             Case{"unreachable", "", false},
             Case{"unreachable", "DE", false},
             Case{"unreachable", "de", false},
             Case{"unreachable", "US", true},
             Case{"refused", "US", false},
             Case{"asked", "DE", true},
         }) {
        SCOPED_TRACE(std::string(c.consent) + " in " + c.country);
        network = std::string("{'consent':'") + c.consent + "'}";
        country = c.country;
        start();
        EXPECT_FALSE(hasStarted());
        pass(12);
        EXPECT_EQ(hasStarted(), c.starts);
        EXPECT_EQ(take({"init", "preload", "notify", "bid"}).empty(), !c.starts);
    }
}

TEST_F(AdStartTest, asksAgainWhenTheNetworkReturnsAndStopsWhenConsentIsTakenBack) {
    network = "{'consent':'asked'}";
    country = "FR";
    device.isOnline = false;
    startAndLoad();
    EXPECT_FALSE(hasStarted());
    java->setOnline(true);
    pass(10);
    EXPECT_TRUE(videos().hasVideo("Gift"));

    calls.clear();
    say(native::kConsent, {true, false});
    EXPECT_FALSE(videos().hasVideo("Gift") || interstitials().isReady("Before"));
    pass(60, 1);
    EXPECT_THAT(take({"show", "hide", "preload", "notify"}), ElementsAre("hideBanner('bn1')"));
}

TEST_F(AdStartTest, breaksOffWhatItIsDoingWhenConsentIsTakenBack) {
    network = "{'units':{'all':{'delay':4},'bn1':{'delay':0.5},'rv1':{'fill':false},'inB':{'price':8}}}";
    start();
    const std::string samples = engine::files().text("ad.json");
    for (const std::string order : {"parallel", "serial"}) {
        SCOPED_TRACE(order);
        files["ad.json"] = engine::replaceAll(samples, "parallel", order);
        start();
        pass(7);   // the banner shows; pools and bidders wait for their answers
        calls.clear();
        say(native::kConsent, {true, false});
        EXPECT_THAT(take({"hide"}), ElementsAre("hideBanner('bn1')"));
        pass(60, 1);
        EXPECT_THAT(take({"show", "preload", "bid"}), IsEmpty());

        say(native::kConsent, {true, true});
        interstitials().show("Before", {});
        pass(60, 1);
        EXPECT_THAT(take({"show(\"bn", "bidNotifyWin"}), SizeIs(2)) << "he has changed his mind";
    }
}

TEST_F(AdStartTest, letsNoLateCountryOverruleARefusal) {
    network = "{'consent':'unreachable'}";
    country = "";
    startAndLoad();
    say(native::kConsent, {true, false});
    ad::AdWorthUtils::storeCountry("US");
    ad::AdWorthUtils::getInstance()->refreshOnCountryChanged();
    EXPECT_FALSE(hasStarted());
}

TEST_F(AdStartTest, believesOnlyACountry) {
    struct Case {
        std::string reply, country;
    };
    network = "{'consent':'unreachable'}";
    country = "";
    for (const Case& c :
         {Case{"<b>", ""}, Case{"U S", ""}, Case{"", ""}, Case{std::string(2 << 20, 'A'), ""}, Case{"de\n", "DE"}}) {
        SCOPED_TRACE(c.reply.substr(0, 5));
        serve("country", "/adsaccount/www/getCountry.php", c.reply);
        start();
        ASSERT_TRUE(waitFor([&] { return !complaints.empty() || !ad::AdWorthUtils::getInstance()->_country.empty(); }));
        EXPECT_EQ(ad::AdWorthUtils::getInstance()->_country, c.country);
        EXPECT_THAT(complaints, SizeIs(c.country.empty()));
        EXPECT_FALSE(hasStarted());
    }
    serve("country", "/adsaccount/www/getCountry.php", "US");   // he has moved
    network = "{}";
    start();
    EXPECT_TRUE(waitFor([] { return priceOf("rv1") == 12; }));
}

TEST_F(AdStartTest, staysOffForABrokenConfiguration) {
    std::string crowd;
    for (int i = 0; i < 2000; ++i) crowd += (i ? ",'u" : "'u") + std::to_string(i) + "':1";
    const std::string pages = "'pages':{}", strategy = "'pools_load_strategy':{}";
    for (const std::string& text : {
             std::string("{\"ad\":"),
             std::string("[1]"),
             config("") + std::string(2 << 20, ' '),
             quoted("{'ad':{'platform_ids':[],'global':{}}}"),
             config("{'pools':{}," + strategy + "}"),
             config("", "{'pools':{}," + pages + "}"),
             config("", "", "{'pools':{}," + strategy + ",'pages':{'Gift':{'ctrl':{}}}}"),
             config("{'pools':{},'pools_load_strategy':{'admob':{'root':'a','strategy':{}}}," + pages + "}"),
             config("{'pools':{'admob':{" + crowd + "}}," + strategy + "," + pages + "}"),
         }) {
        SCOPED_TRACE(text.substr(0, 300));
        files["ad.json"] = text;
        startAndLoad();
        heard.clear();
        askForVideo();
        EXPECT_THAT(heard, ElementsAre("nothing"));
        EXPECT_THAT(take({"init", "preload"}), IsEmpty());
        EXPECT_THAT(complaints, ElementsAre(HasSubstr("ad.json")));
    }
}

// A page may name networks that have no units now, or no ads of its kind.
TEST_F(AdStartTest, complainsOfUnknownNetworks) {
    files["ad.json"] = config(R"({'pools':{'admob':{'a':1},'pangle':{},'unity':{'u':1}},'pools_load_strategy':{},
        'bidders':{'facebok':{'f':1}},
        'pages':{'Home':{'ctrl':{},'pools':['admob','pangle','ironsource','amazon','corvane','admbo']}}})");
    startAndLoad();
    EXPECT_THAT(complaints,
                ElementsAre(HasSubstr("banner pools: unknown network unity"),
                            HasSubstr("bidders: unknown network facebok"), HasSubstr("pages: unknown network admbo")));
}

TEST_F(AdStartTest, playsOnWithBrokenPricesAndEvents) {
    for (const char* name : {"ad_worth.json", "ad_amazon_worth.json", "ad_worth_event.json"}) {
        for (const std::string& text : {std::string("{\"a\":"), std::string("7"), "{}" + std::string(2 << 20, ' ')}) {
            SCOPED_TRACE(name + (": " + text.substr(0, 9)));
            files = {{name, text}};
            heard.clear();
            startAndLoad();
            watchVideo();
            EXPECT_THAT(heard, ElementsAre("reward"));
            EXPECT_THAT(complaints, ElementsAre(HasSubstr(name)));
        }
        std::filesystem::remove(folder / "changed/" + name);
    }
}

TEST_F(AdStartTest, showsAdsOfEveryKindInACountryWithoutPrices) {
    for (const char* where : {"BR", ""}) {
        SCOPED_TRACE(where);
        std::filesystem::remove_all(folder / "saves");
        country = where;
        heard.clear();
        startAndLoad();
        EXPECT_EQ(priceOf("rv1"), 0);
        watchVideo();
        interstitials().show("After", hear("closed"));
        pass(60);
        EXPECT_THAT(heard, ElementsAre("reward", "closed"));
        EXPECT_THAT(take({"show("}), testing::IsSupersetOf({"show('rv1')", "show('in1')", "show('bn1')"}));
        EXPECT_THAT(complaints, IsEmpty());
        kill();
    }
}

TEST_F(AdStartTest, takesItsSetupFromAfarBeforeTheApps) {
    struct Case {
        const char *what, *app, *remote, *file;
    };
    const char* tested =
        "[ab_test]\nopen=true\ngroup=0,3\n[ab_test_0]\nfile_path=test.json\n[ad_init]\nfile_path=app.json";
    for (const Case& c : {
             Case{"nobody says", "", "", "ad.json"},
             Case{"the app", "[ab_test]\nopen=true\ngroup=3\n[ad_init]\nfile_path=app.json", "", "app.json"},
             Case{"a test group", tested, "", "test.json"},
             Case{"half an entry", tested, "{'0':{'mediation':'m','file_path':'far.json'}}", "test.json"},
             Case{"out of the game", "", "{'0':{'mediation':'m','file_path':'../x','use_dy_pricing':false}}",
                  "ad.json"},
             Case{"a file that came with a later version", "",
                  "{'0':{'mediation':'m','file_path':'later.json','use_dy_pricing':false}}", "ad.json"},
             Case{"from afar", tested, "{'0':{'mediation':'m','file_path':'far.json','use_dy_pricing':false}}",
                  "far.json"},
         }) {
        SCOPED_TRACE(c.what);
        files["app.txt"] = c.app;
        files["far.json"] = config("");
        device.remoteConfig["MediationType"] = quoted(c.remote);
        start();
        EXPECT_EQ(ad::AdConfig::getAdConfigFileName(), c.file);
    }
}

TEST_F(AdStartTest, keepsTheServersPricesAndRefusesNonsense) {
    serve("ecpm", "getecpm.php", quoted("{'a':{'rv1':1,'ABC':2.5},'b':{'rv1':20}}"));
    start();
    ASSERT_TRUE(waitFor([] { return priceOf("rv1") == 20; }));
    EXPECT_EQ(asked().front(), "/getecpm.php?packagename=com.plumvale.game&country=US");
    EXPECT_EQ(priceOf("admob_ABC"), 2.5f);
    EXPECT_EQ(priceOf("x_y_ABC"), 0);

    // An update of the game brings a new unit.
    files["ad_worth.json"] = quoted("{'countries':{'US':{'rv1':12,'new':7}}}");
    struct Case {
        std::string reply;
        int code = 200;
    };
    for (const Case& c : {Case{"<html>"}, Case{"{'a':{'rv1':'free'}}"}, Case{"{'a':{'more':1,'rv1':1e300}}"},
                          Case{"{'a':{'rv1':1}}", 500}, Case{"{'a':{'rv1':1}}" + std::string(2 << 20, ' ')}}) {
        SCOPED_TRACE(c.reply.substr(0, 30));
        serve("ecpm", "getecpm.php", quoted(c.reply), c.code);
        start();
        ASSERT_TRUE(waitFor([&] { return !complaints.empty(); }));
        EXPECT_THAT(complaints, SizeIs(1));
        EXPECT_EQ(priceOf("rv1"), 20);
        EXPECT_EQ(priceOf("new"), 7);
    }
    EXPECT_EQ(priceOf("more"), 1) << "the rest of a table counts";
}

TEST_F(AdStartTest, refreshesFleetingPricesAtSomeLevelStarts) {
    files["ad.json"] = config(R"({'pools':{'smaato':{'s1':2,'s2':1},'pangle':{'p1':1}},'pages':{},
        'pools_load_strategy':{'smaato':{'root':'s1','strategy':{'s1':{}}}}})");
    files["ad_worth.json"] = quoted("{'countries':{'US':{'s2':0.2,'p1':0.3}}}");
    const auto levelStarts = [](int level) { CorvaneLevelStatistics::getInstance()->levelStart_statistics(1, level); };
    const std::string reply = quoted("{'banner':1.5,'inter':-1,'floor_prices':{'inters':{'k1':2,'k2':'x'}}}");
    start();   // the first launch reports a level 0

    serve("ecpm", "getsmaatoecpm.php", "?!");
    startAndLoad();
    EXPECT_THAT(take({"preload"}), IsEmpty()) << "no price, no request";
    levelStarts(1);
    ASSERT_TRUE(waitFor([&] { return !complaints.empty(); }));
    EXPECT_EQ(priceOf("s2"), 0.2f);

    serve("ecpm", "getsmaatoecpm.php", engine::codec::toBase64(engine::asBytes(reply)));
    start();
    levelStarts(10);
    ASSERT_TRUE(waitFor([] { return priceOf("k1") == 2; }));
    EXPECT_THAT((std::vector{priceOf("s1"), priceOf("s2"), priceOf("p1"), priceOf("k2")}),
                ElementsAre(1.5f, -999, -999, 0));
    ad::AdWorthUtils::getInstance()->hasDisplayPlacement("p1", ad::Banner_Pangle, "");
    EXPECT_EQ(ad::AdWorthDataUtils::getInstance()->getUserTotalAdWorth(), 0);

    levelStarts(15);   // too soon
    engine::clock().advance(200);
    levelStarts(14);   // too near
    EXPECT_FALSE(runner->runUntil([&] { return asked().size() > 1; }, 0.3f));
    levelStarts(15);
    EXPECT_TRUE(waitFor([&] { return asked().size() == 2; }));
    EXPECT_EQ(asked().back(), "/getsmaatoecpm.php?country=US&packagename=com.plumvale.game");
}

}   // namespace
