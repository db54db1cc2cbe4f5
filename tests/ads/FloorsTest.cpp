#include "engine/files/Codec.h"
#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdFlowLogHandle.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/AlgoReleaseCandidate.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/StrategyConfigUtils.h"
#include "tests/ads/AdsTest.h"
#include "tests/support/Archive.h"
#include "tests/support/LocalServer.h"
#include "tests/support/PriceModel.h"

#include <set>

using namespace ad;
using Spacing = ADSAIterator::Spacing;
using Floors = std::vector<int>;

namespace {

TEST(Floors, areCombinedInFullOrAtRandom) {
    struct Case {
        int lo, hi;
        Spacing spacing;
        size_t count;
        Floors first, last;   // of those that aren't drawn
        int gap, highest;
    };
    for (const Case& c : {
             Case{5, 4, Spacing::whereItFits, 1, {}, {}, 1, 0},
             Case{10, 12, Spacing::whereItFits, 1, {10, 11, 12}, {10, 11, 12}, 1, 12},
             Case{0, 7, Spacing::whereItFits, 8, {0, 1, 2, 3, 4, 5, 6}, {1, 2, 3, 4, 5, 6, 7}, 1, 7},
             Case{0, 12, Spacing::whereItFits, 1, {0, 2, 4, 6, 8, 10, 12}, {0, 2, 4, 6, 8, 10, 12}, 2, 12},
             Case{1, 15, Spacing::whereItFits, 36, {1, 3, 5, 7, 9, 11, 13}, {3, 5, 7, 9, 11, 13, 15}, 2, 15},
             Case{0, 30, Spacing::whereItFits, 1000, {}, {}, 2, 30},
             Case{0, 30, Spacing::none, 1000, {}, {}, 1, 29},
         }) {
        SCOPED_TRACE(testing::Message() << c.lo << " to " << c.hi);
        std::vector<Floors> all;
        int gap = 99, highest = 0;
        for (ADSAIterator it(c.lo, c.hi, 7, 1000, c.spacing, 1); it.hasNext();) {
            const Floors& floors = all.emplace_back(it.getNextVector());
            for (size_t i = 1; i < floors.size(); ++i) gap = std::min(gap, floors[i] - floors[i - 1]);
            if (!floors.empty()) highest = std::max(highest, floors.back());
        }
        ASSERT_EQ(all.size(), c.count);
        EXPECT_EQ(highest, c.highest);
        EXPECT_EQ(highest ? gap : 1, c.gap);
        EXPECT_GE(std::set(all.begin(), all.end()).size(), c.count < 1000 ? c.count : 990);
        if (c.count == 1000) continue;
        EXPECT_EQ(all.front(), c.first);
        EXPECT_EQ(all.back(), c.last);
    }
}

TEST(Floors, areWalkedFromTheMiddle) {
    Floors up, down;
    for (int position = 0; position < 7; ++position) {
        up.push_back(AlgoBase::getNextIndexWithSuccess(position, 7));
        down.push_back(AlgoBase::getNextIndexWithFailure(position, 7));
    }
    EXPECT_THAT(up, ElementsAre(1, 2, -1, 5, 6, 6, -1));
    EXPECT_THAT(down, ElementsAre(0, 0, 0, 1, 0, 4, 5));
}

TEST(Floors, areMadeToRise) {
    const auto valid = [](Floors floors, int low, int high) {
        AlgoReleaseCandidate::_genValidResult(floors, low, high);
        return floors;
    };
    EXPECT_THAT(valid({5, 5, 5}, 0, 20), ElementsAre(5, 6, 7));
    EXPECT_THAT(valid({3, 9, 30, 30}, 0, 25), ElementsAre(3, 9, 24, 25));
    EXPECT_THAT(valid({20, 20, 20, 21, 22, 22, 24}, 20, 24), ElementsAre(20, 21, 22, 23, 24));
    EXPECT_THAT(AlgoReleaseCandidate::_pdfTransform({0.9, 0.8, 0.85, 0.7, 0.75}),
                testing::Pointwise(testing::DoubleNear(1e-9), std::vector{0.2, 0.2, 0.25, 0.3, 0.3}));
}

class FloorsTest : public AdsTest {
protected:
    FloorsTest() {
        files["app.txt"] = "[ad_init]\nuse_dy_pricing=true";
        files["ad.json"] = config("", pricemodel::section());
    }

    void put(const std::map<std::string, std::string>& all) {
        for (const auto& [name, text] : all) files["dynamic_ad/" + name] = text;
    }

    // Units above this index have no ads.
    void fillUpTo(int dearest) {
        network = "{'units':{'all':{'fill':false}";
        for (int i = 0; i <= dearest; ++i) network += ",'f" + std::to_string(i) + "':{'fill':true}";
        network += "}}";
    }

    // Of the last pass: pool, price, planned floors, tried floors, results, highest filled, run type.
    static Lines lastPass() {
        return engine::split(AdFlowLogHandle::share(ShowInterstitial)->getAdRequestInfos()["info_channel_1"], ";");
    }
    static Floors planned() {
        Floors floors;
        const engine::Json list = engine::Json::parse(lastPass().at(2));
        for (const engine::Json& floor : list.toList()) floors.push_back(floor.toInt());
        return floors;
    }

    static const std::string& model() {
        static const std::string text = pricemodel::trained(15);
        return text;
    }
    void startWithRunType(int runType) {
        start();
        engine::settings().setInt("ZyrDypricingAlgoRunType", runType);
        engine::settings().setInt("ZyrDypricingAlgoType", 2);
        startAndLoad();
    }
};

TEST_F(FloorsTest, climbWithWhatTheNetworkPaysByTheTable) {
    put(pricemodel::files());
    fillUpTo(8);
    start();
    EXPECT_FALSE(AdUtils::shared()->isInited()) << "a first launch waits for the remote configuration";
    pass(10);
    EXPECT_THAT(lastPass(), ElementsAre("admob", "0.0000", "[0,1,2,3,4,5]", "[3,5]", "11", "5", "1"));
    EXPECT_THAT(take({"init("}), ElementsAre("init('f3', 'f3', 100)", "init('f5', 'f5', 100)"));
    EXPECT_TRUE(interstitials().isReady("Before"));

    startAndLoad();   // up to five steps above the best so far
    EXPECT_THAT(planned().back(), testing::AllOf(testing::Gt(5), testing::Le(10)));
    EXPECT_EQ(java->store.getInt("interMaxOutputFloor"), planned().back());
    EXPECT_EQ(StrategyConfigUtils::getInstance()->getMaxFloor(ShowInterstitial), planned().back());
    EXPECT_EQ(engine::settings().getInt("ps_preload_count_admob_1"), 2);
    EXPECT_THAT(complaints, IsEmpty());
}

TEST_F(FloorsTest, lieWhereTheModelExpectsAFill) {
    put(pricemodel::files(model()));
    fillUpTo(15);
    for (const int runType : {1, 2, 3}) {
        SCOPED_TRACE(runType);
        startWithRunType(runType);
        EXPECT_EQ(AdConfig::current()._nowAdStrategyStr, "dynamic_rc_" + std::to_string(runType));
        const Floors floors = planned();
        ASSERT_THAT(floors, SizeIs(7));
        EXPECT_GE(floors.front(), 2) << "none below ecpm_unset";
        EXPECT_THAT(floors, testing::Contains(15)) << "the last price that fills is worth most";
        EXPECT_TRUE(interstitials().isReady("Before"));
        EXPECT_THAT(complaints, IsEmpty());
    }
}

TEST_F(FloorsTest, areSpreadWideWhenFilesAreBroken) {
    std::string binary = pricemodel::trained(15, 2, "deprecated");
    binary[531] = '\xC4';   // a leaf with a child
    // Only those who decode names find a sound list in it.
    std::string twoLists = model();
    const size_t list = twoLists.find("\"left_children\":[1,"), end = twoLists.find(']', list) + 1;
    twoLists.insert(end, ",\"left_childre\\u006e\"" + twoLists.substr(list + 15, end - list - 15));
    twoLists.replace(list + 17, 1, "9999999");
    struct Case {
        std::string file, text;
        bool withModel;
    };
    for (const Case& c : {
             Case{"config_dc.json", R"({"inter":{"admob":{"Max_layer":40,"Parameters":{"0":[1]}}}})", false},
             Case{"config_dc.json", R"({"inter":{"admob":{"Max_layer":3}}})", false},
             Case{"config_channel_idx.json", R"({"admob":[]})", false},
             Case{"xgb_inter_admob.txt", "", true},
             Case{"xgb_inter_admob.txt", model().substr(0, 300), true},
             Case{"xgb_inter_admob.txt", engine::replaceAll(model(), "\"left_children\":[1,", "\"left_children\":[0,"),
                  true},
             Case{"xgb_inter_admob.txt", engine::replaceAll(model(), "\"tree_info\":[0,", "\"tree_info\":[9999999,"),
                  true},
             Case{"xgb_inter_admob.txt",
                  engine::replaceAll(model(), "\"categories_nodes\":[]", "\"categories_nodes\":[0]"), true},
             Case{"xgb_inter_admob.txt", twoLists, true},
             Case{"xgb_inter_admob.txt", binary, true},
         }) {
        SCOPED_TRACE(c.file + ": " + c.text.substr(0, 50));
        put(pricemodel::files(c.withModel ? model() : ""));
        put({{c.file, c.text}});
        startWithRunType(2);
        EXPECT_THAT(planned(), ElementsAre(4, 6, 8, 10, 15, 21, 27));
        EXPECT_THAT(take({"SendGoogleAnalyticsEventLog(\"ANA_kce_Algorithm_Error"}), SizeIs(1));
        EXPECT_THAT(complaints, SizeIs(1));
    }
    files["ad.json"] = config("", "{'pools':{'admob':['f0','f1']},'pages':{}}");
    startAndLoad();
    EXPECT_THAT(planned(), ElementsAre(1)) << "a short pool";
}

TEST_F(FloorsTest, getNewModelsFromAnArchiveThatStaysInItsFolder) {
    const auto bundle = pricemodel::files(model());
    const auto with = [&](const std::string& name) {
        auto all = bundle;
        all[name] = "x";
        return archiveOf(all, "");
    };
    const std::string good = archiveOf(bundle, "");
    struct Case {
        const char* what;
        std::string archive;
        bool isAnnounced, isTaken;
    };
    for (const Case& c : {
             Case{"another one", good, false, false},
             Case{"no archive", "PK", true, false},
             Case{"out of the folder", with("z/../../settings"), true, false},
             Case{"into another", with("z/z"), true, false},
             Case{"as it should be", good, true, true},
         }) {
        SCOPED_TRACE(c.what);
        const LocalServer server([&](const auto&) -> LocalServer::Reply { return {.body = c.archive}; });
        const std::string md5 = engine::codec::md5(c.isAnnounced ? c.archive : "");
        device.remoteConfig["DyPricingConfig"] = quoted("{'11':{'strategy':'rc','runType':3},'RCFiles':{'url':'" +
                                                        server.address() + "','md5':'" + md5 + "','ver':5}}");
        folder.write("saves/dynamic_ad/rc_config_1700000000.zip.tmp", "of a game that ended meanwhile");
        start();
        runner->step();
        ASSERT_TRUE(runner->runUntil([] { return !AdConfig::current()._isDownloading; }, 20));
        EXPECT_THAT(complaints, SizeIs(!c.isTaken));
        EXPECT_THAT(engine::files().list(folder / "saves/dynamic_ad"), SizeIs(c.isTaken ? bundle.size() + 1 : 0));
        EXPECT_EQ(StrategyConfigUtils::getInstance()->getModelConfigVersion(), c.isTaken ? 5 : 0);
    }
    startAndLoad();
    EXPECT_EQ(AdConfig::current()._nowAdStrategyStr, "dynamic_rc_3");
    EXPECT_THAT(planned(), testing::Contains(15));
}

TEST_F(FloorsTest, takeASoundModelAfterABrokenOne) {
    put(pricemodel::files("{"));
    startWithRunType(3);
    folder.write("changed/dynamic_ad/xgb_inter_admob.txt", model());
    StrategyConfigUtils::getInstance()->setModelConfigVersion(2);
    AdUtils::shared()->remoteConfigUpdateCompleted();
    interstitials().show("Before", {});
    pass(10);
    EXPECT_NE(planned().front(), 4);
    EXPECT_EQ(StrategyConfigUtils::getInstance()->getModelCurVersion(), 2);
}

TEST_F(FloorsTest, knowANewSessionByHalfAnHourAway) {
    start();
    const auto sessionAfter = [](int seconds) {
        AdUtils::shared()->onPause();
        engine::clock().advance(seconds);
        AdUtils::shared()->onResume();
        return StrategyConfigUtils::getInstance()->_sessionNum;
    };
    EXPECT_EQ(sessionAfter(1799), 1);
    EXPECT_EQ(sessionAfter(1800), 2);
    start();
    EXPECT_EQ(sessionAfter(0), 3);
}

}   // namespace
