// Whatever the ads' files and servers say, the player who asks for an ad gets his game back.
#include "tests/broken/Readers.h"

#include "engine/files/Codec.h"
#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/TreeModel.h"
#include "game/corvane_sdk/CorVaneClass/CorvaneAd/CorvaneAd.h"
#include "game/corvane_sdk/CorVaneClass/CorvaneAd/HouseAd.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneLevelStatistics.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "tests/broken/ads/Samples.h"
#include "tests/support/AdInstall.h"
#include "tests/support/LocalServer.h"
#include "tests/support/PriceModel.h"

using namespace engine;

namespace {

// What is no JSON gets no further than its parser, and isn't worth a start.
bool isJson(ByteSpan bytes) {
    return !Json::parse(asText(bytes)).isNull();
}

void start(AdInstall& install) {
    install.network = "{'units':{'inB':{'price':8},'rvB':{'price':20},'bnB':{'priceKey':'key'},'bn1':{'fill':false}}}";
    install.start();
}

// A level with a video in it and an ad behind it; each is answered once. Then a night away.
void play(AdInstall& install) {
    int videos = 0, interstitials = 0;
    CorvaneLevelStatistics* levels = CorvaneLevelStatistics::getInstance();
    install.pass(12, 1);
    levels->levelStart_statistics(1, 1);
    const auto answer = [&] { ++videos; };
    AdInstall::videos().showVideo("Gift", answer, answer);
    install.pass(12, 1);
    levels->levelFinish_statistics(1, 1, 9, 0, 0, 0, 0, "");
    AdInstall::interstitials().show("Before", [&] { ++interstitials; });
    install.pass(12, 1);
    if (videos != 1 || interstitials != 1) std::abort();

    CorvaneSdk::getInstance()->applicationDidEnterBackground();
    engine::clock().advance(AdInstall::kDay);
    CorvaneSdk::getInstance()->applicationWillEnterForeground();
    install.pass(60, 5);
}

void playWith(ByteSpan bytes, std::initializer_list<const char*> names) {
    if (!isJson(bytes)) return;
    AdInstall install;
    for (const char* name : names) install.files[name] = asText(bytes);
    start(install);
    play(install);
}

void readMediation(ByteSpan bytes) {
    playWith(bytes, {"ad.json"});
}

void readPrices(ByteSpan bytes) {
    playWith(bytes, {"ad_worth.json", "ad_amazon_worth.json"});
}

void readConversions(ByteSpan bytes) {
    playWith(bytes, {"ad_worth_event.json"});
}

// As the answer to both questions for prices.
void readPriceReply(ByteSpan bytes) {
    if (!isJson(bytes)) return;
    const LocalServer server([bytes](const LocalServer::Request& request) -> LocalServer::Reply {
        const bool isFleeting = request.target.starts_with("/getsmaatoecpm");
        return {.body = isFleeting ? codec::toBase64(bytes) : std::string(asText(bytes))};
    });
    AdInstall install;
    install.files["app.txt"] = "[hosts]\necpm=" + server.address();
    start(install);
    install.runner->runUntil([] { return false; }, 0.05f);   // for the replies
    play(install);
}

// By the table, and by a model in each of its ways.
void readFloors(ByteSpan bytes) {
    if (!isJson(bytes)) return;
    static const auto sound = pricemodel::files(pricemodel::trained(15, 1));
    const Json files = Json::parse(asText(bytes));
    AdInstall install;
    install.files["app.txt"] = "[ad_init]\nuse_dy_pricing=true";
    install.files["ad.json"] = AdInstall::config("", pricemodel::section());
    for (const auto& [name, text] : sound) install.files["dynamic_ad/" + name] = text;
    for (const char* name : {"config_channel_idx.json", "config_dc.json", "config_rc.json", "ad_worth.json"})
        install.files[std::string("dynamic_ad/") + name] = files[name].write();
    start(install);
    for (const auto& [algorithm, runType] : {std::pair(1, 1), {2, 1}, {2, 2}, {2, 3}}) {
        settings().setInt("ZyrDypricingAlgoType", algorithm);
        settings().setInt("ZyrDypricingAlgoRunType", runType);
        start(install);
        play(install);
    }
}

void readModel(ByteSpan bytes) {
    constexpr size_t kColumns = 11;
    ad::TreeModel model;
    if (!model.load(bytes).empty()) return;
    std::vector<float> rows;
    for (int index = 0; index < pricemodel::kPrices; ++index) rows.insert(rows.end(), kColumns, float(index));
    std::vector<double> chances;
    (void)model.predict(rows, kColumns, chances);
}

void readHouseAds(ByteSpan bytes) {
    if (!isJson(bytes)) return;
    AdInstall install;
    start(install);
    CorvaneFile::getInstance()->setAdDataArrayString("7", std::string(asText(bytes)));
    CorvaneAd placement("7");
    for (int turn = 0; turn < 4; ++turn) {
        const Json data = placement.getValidAdResData();
        if (data.isNull() == placement.isHasAd() || data != placement.getAdResData(placement.getCurShowAdIndex()))
            std::abort();
        HouseAd(placement.getAdId(), data).openStorePage();
    }
}

constexpr Reader kReaders[] = {
    {"mediation", mediationSamples, readMediation},        //
    {"prices", priceSamples, readPrices},                  //
    {"priceReply", priceReplySamples, readPriceReply},     //
    {"conversions", conversionSamples, readConversions},   //
    {"floors", floorSamples, readFloors},                  //
    {"model", modelSamples, readModel},                    //
    {"houseAds", houseAdSamples, readHouseAds},            //
};

}   // namespace

std::span<const Reader> allReaders() {
    return kReaders;
}
