// What ads cost the frame in which they show, the tick of the conversion events, and the worker that picks floors.

#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/AlgoDataCollection.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/AlgoReleaseCandidate.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/StrategyConfigUtils.h"
#include "tests/support/AdInstall.h"
#include "tests/support/PriceModel.h"

#include <benchmark/benchmark.h>

namespace {

// From the network's event to the last value stored: under 1 ms.
void bookAShownAd(benchmark::State& state) {
    AdInstall install;
    install.network = "{'units':{'video':{'opens':false}}}";
    install.start();
    install.java->setWitness({});
    // Only the stretch from the shown event to the written settings is on the clock. Opening the
    // video and closing it again are preparation that each round needs, so both run while timing
    // is paused.
    for (auto _ : state) {
        state.PauseTiming();
        install.pass(12, 1);
        install.videos().showVideo("Gift", {}, {});
        state.ResumeTiming();
        install.say(javaside::adnative::kShown, {"rv1"});
        engine::Settings::writeAll();
        state.PauseTiming();
        // The muted game is taken as the sign that a video is up. Without this check, a round in
        // which none opened would pass for a very fast booking.
        if (!install.game.isMuted) return state.SkipWithError("no video was shown");
        install.say(javaside::adnative::kClosed, {"rv1"});
        state.ResumeTiming();
    }
}
BENCHMARK(bookAShownAd)->Iterations(500)->Unit(benchmark::kMicrosecond);

// Each has five conditions, of which only the last fails: under 0.5 ms.
void tickWithAHundredConversionEvents(benchmark::State& state) {
    std::string events;
    for (int id = 0; id < 100; ++id) {
        // Only entries after the first begin with a comma: '0': and then ,'1': and so on, so the
        // joined text has none to spare.
        events += (id ? ",'" : "'") + std::to_string(id) + R"(':{'eventName':'e','sendPlatform':{},'conditions':{
            'countrys':{'include':['JP','US']},'hasBeenSent':{'value':false},'timeInterval':{'key':1,'value':0,'relp':'GE'},
            'todayPlayTime':{'value':0,'relp':'GE'},'worthInterval':{'key':1,'value':5,'relp':'GE'}}})";
    }
    AdInstall install;
    install.files["ad_worth_event.json"] = AdInstall::quoted("{'events':{" + events + "}}");
    install.start();
    install.java->setWitness({});
    for (auto _ : state) ad::event::AdWorthEventUtils::getInstance()->tick();
}
BENCHMARK(tickWithAHundredConversionEvents)->Unit(benchmark::kMicrosecond);

// With 31 prices and a model of 200 trees: under 20 ms.
template <class Algorithm> void pickPriceFloors(benchmark::State& state) {
    AdInstall install;
    for (const auto& [name, text] : pricemodel::files(pricemodel::trained(15, 100))) {
        install.files["dynamic_ad/" + name] = text;
    }
    install.start();
    engine::settings().setInt("ZyrDypricingAlgoRunType", 2);   // the longest search
    // The run type changes after start(), so the configuration is loaded again before the
    // algorithm is built and prepared. None of this is timed.
    ad::AdConfig::reloadAdConfig();
    ad::StrategyConfigUtils::getInstance()->initConfigFile();
    Algorithm algorithm(ad::ShowInterstitial, "admob");
    install.pass(1);
    algorithm.prepare();
    // DoNotOptimize keeps the compiler from dropping a result that nobody reads.
    for (auto _ : state) benchmark::DoNotOptimize(algorithm.getPreloadFloors({.maxSuccessIndex = 28}));
    // Errors are gathered after the loop, off the clock. A single complaint marks the run as
    // failed and shows the first text, so a search that gave up early isn't taken for a fast one.
    algorithm.reportError();
    if (!install.complaints.empty()) state.SkipWithError(install.complaints[0].c_str());
}
BENCHMARK(pickPriceFloors<ad::AlgoDataCollection>)->Unit(benchmark::kMicrosecond);
BENCHMARK(pickPriceFloors<ad::AlgoReleaseCandidate>)->Unit(benchmark::kMicrosecond);

}   // namespace
