/*
 * Starts the ads once and afterwards passes the app's coming and going on to the banner,
 * interstitial and video utilities. `init` and `remoteConfigUpdateCompleted` both lead to
 * `initAdUitls`, which loads the configuration, hands it to the networks and utilities and then
 * sets `inited`. Preloading and model reloads do nothing before that. A return to the game runs
 * through `onEnterForeground`, which may set a short timer that ends in `showOnResume`.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"

#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConditionGameResume.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdmobBidPreloader.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/StrategyConfigUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/java/AdPlatformUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdUtilsReader.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/OutsideData.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthUtils.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneServerConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <algorithm>

using engine::Json;
using engine::RefPtr;

namespace ad {

namespace {

// Names of the two timers in `_timers`; each can be cancelled without touching the other.
constexpr std::string_view kWaitForFetch = "adutils_wait_for_fetch", kOnResume = "ad_game_onResume";
constexpr int kShortestBannerInterval = 30;

// The words that the configuration may use for "preload_type". Another word matches no row and
// leaves `adPreloaderType` as it was, at first `parallel`.
constexpr std::pair<std::string_view, AdPreloaderType> kPreloadTypes[] = {
    {"serial", AdPreloaderType::serial},
    {"parallel", AdPreloaderType::parallel},
    {"parallel_and_auction_by_admob", AdPreloaderType::parallelAndAuctionByAdmob},
};

void _initPlatformAppId(const Json& networks) {
    for (const Json& network : networks.toList()) {
        const int number = network["p"].toInt();
        // A network without "extra" takes the shorter call, so the absent value isn't passed on as
        // a text.
        if (network.has("extra"))
            AdPlatformUtils::initPlatformAdpters(number, network["aid"].toText(), network["extra"].toText());
        else
            AdPlatformUtils::initPlatformAdpters(number, network["aid"].toText());
    }
}

}   // namespace

AdUtils* AdUtils::shared() {
    return engine::Single<AdUtils>::get();
}

// The utilities exist from here on, though without their configuration, so `onPause` and
// `isShowing` can reach them before the start.
AdUtils::AdUtils() :
    adUtilsVideo(RefPtr<AdUtilsVideo>::adopt(new AdUtilsVideo)),
    adUtilsInterstitial(RefPtr<AdUtilsInterstitial>::adopt(new AdUtilsInterstitial)),
    adUtilsBanner(RefPtr<AdUtilsBanner>::adopt(new AdUtilsBanner)) {}

// --- Start ---

void AdUtils::init() {
    if (!CorvaneAppConfig::getInstance()->isUseAdSdk()) return;
    if (CorvaneFile::getInstance()->isFirstLaunchGame() && AdConfig::current()._isDynamic)
        _delayInit();
    else
        initAdUitls();
}

void AdUtils::_delayInit() {
    // A wait that is already running is kept, so a second `init` doesn't set the ten seconds anew.
    // The timer and the remote configuration race, and the first of them starts the ads.
    if (!_timers.isSet(kWaitForFetch)) _timers.once(kWaitForFetch, 10, [this] { initAdUitls(); });
}

void AdUtils::remoteConfigUpdateCompleted() {
    // The configuration has come before the start, so there is nothing left to wait for. This
    // starts the ads even if no timer was set.
    if (!inited) {
        _timers.cancel(kWaitForFetch);
        return initAdUitls();
    }
    const AdConfig::State& config = AdConfig::current();
    StrategyConfigUtils* strategy = StrategyConfigUtils::getInstance();
    // A tree model is loaded again only when the one in use is older: version 3 against a
    // configured 4 reloads, 4 against 4 doesn't.
    if (config._isDynamic && config._dyPricingAlgorithm == AdStrategyType::treeModel &&
        strategy->getModelCurVersion() < strategy->getModelConfigVersion()) {
        reloadModel();
    }
}

void AdUtils::initAdUitls() {
    if (inited || !CorvaneAppConfig::getInstance()->isUseAdSdk()) return;
    // Without consent `inited` stays false, so a later call can try again. The log says that the
    // user hasn't agreed to the GDPR privacy policy yet.
    if (!AdConfig::canRequestAd()) return CorvaneTool::AdLog("AdUtils::用户未同意[GDPR]隐私政策,暂不可初始化");
    AdConfig::reloadAdConfig();
    CorvaneServerConfig::getInstance()->reloadConfig();
    AdWorthUtils::getInstance()->refreshOnAdStrategyChanged();
    if (inited) return;   // the country has come to light, and who waited for it has started us

    // Held in a local for the whole start, because `config` may refer into it.
    const Json document = CorvaneServerConfig::getInstance()->getJsonServerConfig();
    const Json& config = document["ad"];
    // A faulty configuration ends the start before a network or utility has seen it, and `inited`
    // stays false.
    if (const std::string fault = AdUtilsReader::findFault(config); !fault.empty()) {
        return complain(AdConfig::getAdConfigFileName(), fault);
    }
    // Read once, so that `initConfigFile` and `dropConfigCache` below run as a pair. The cache
    // goes only after the three utilities and the bid preloader have had their turn.
    const bool isDynamic = AdConfig::current()._isDynamic;
    if (isDynamic) StrategyConfigUtils::getInstance()->initConfigFile();
    _initPlatformAppId(config["platform_ids"]);
    _readGlobalConfig(config["global"]);
    adUtilsBanner->init(config["banners"]);
    adUtilsInterstitial->init(config["interstitials"]);
    adUtilsVideo->init(config["videos"]);
    AdmobBidPreloader::getInstance()->startRequest();
    if (isDynamic) StrategyConfigUtils::getInstance()->dropConfigCache();
    configVersion = document.has("version") ? document["version"].toText() : "7.2.0";
    // Set after the utilities have their configuration, since `reloadModel`,
    // `preloadAllAdWithPageCheckFalse` and `onEnterForeground` take it as leave to use them.
    inited = true;
    adUtilsVideo->keepInStock();
    event::AdWorthEventDataUtils::getInstance()->initUserNetWorkingRate();   // the pages are known now
}

void AdUtils::_readGlobalConfig(const Json& global) {
    showGap = global["showGap"].toInt();
    // Shorter intervals are raised to the minimum: 20 becomes 30, while 60 stays.
    bannerChangeInterval = std::max(global["bci"].toInt(), kShortestBannerInterval);
    if (global.has("request_time_out")) requestTimeOut = global["request_time_out"].toInt();
    for (const auto& [name, type] : kPreloadTypes) {
        if (global["preload_type"].toText() == name) adPreloaderType = type;
    }
}

// --- The app comes and goes ---

void AdUtils::onPause() {
    CorvaneTool::AdLog("onPause,进入后台");
    // `onEnterForeground` looks for this mark and greets nobody without it.
    AdConditionGameResume::shared()->setOnPauseState(true);
    StrategyConfigUtils::getInstance()->onPause();
    for (AdShowUtils* utils : all()) utils->onPause();
}

void AdUtils::onResume() {
    // Comes first, because it reads the state of the pause before the condition handles its own
    // resume.
    onEnterForeground();
    AdConditionGameResume::shared()->onResume();
}

void AdUtils::onEnterForeground() {
    CorvaneTool::AdLog("onResume,进入前台");
    adShowing = adShowingVideo = false;
    StrategyConfigUtils::getInstance()->onResume();
    if (inited) adUtilsVideo->restock();   // the timer that looks after the stock has slept, too
    AdConditionGameResume* condition = AdConditionGameResume::shared();
    if (!condition->getOnPauseState()) return CorvaneTool::AdLog("后台返回不生效，没有onPause");
    // Cleared before the checks that follow, so one pause leads to one greeting at most; a
    // greeting that is refused isn't made up for later.
    condition->setOnPauseState(false);
    // Who left in the middle of an ad comes back to it, and isn't greeted by a second one when it ends.
    if (adUtilsVideo->isShowing() || adUtilsInterstitial->isShowing()) return;
    // The short delay leaves room for `setAdShowingVideo` to cancel the greeting.
    if (inited && condition->isResumeCanShow()) _timers.once(kOnResume, 0.3f, [this] { showOnResume(); });
}

void AdUtils::showOnResume() {
    CorvaneTool::AdLog("AdUtils_onResume_show");
    // The function gets `onResumePage` itself by reference, so a page that it writes there also
    // holds for later returns.
    if (customOnResume)
        customOnResume(onResumePage);
    else
        adUtilsInterstitial->show(onResumePage, {});
}

// Who comes back and asks for a video at once has been greeted.
void AdUtils::setAdShowingVideo(bool showing) {
    adShowingVideo = showing;
    if (showing) _timers.cancel(kOnResume);
}

// --- For all three kinds ---

void AdUtils::preloadAllAdWithPageCheckFalse() {
    if (!inited) return;
    for (AdShowUtils* utils : all()) utils->preloadAllAdWithPageCheckFalse();
}

void AdUtils::reloadModel() {
    if (!inited) return;
    for (AdShowUtils* utils : all()) utils->reloadModel();
    // Comes after the utilities have reloaded; `remoteConfigUpdateCompleted` compares this version
    // the next time.
    StrategyConfigUtils::getInstance()->updateModelCurVersion();
}

AdShowUtils* AdUtils::utilsFor(AdShowType type) const {
    // The show type is the index into `all()`: ShowVideo is 2 and gives the third entry, while
    // ShowUnknown, 998, gives null.
    return type <= ShowVideo ? all()[type] : nullptr;
}

// The order must follow the values of AdShowType, banner 0, interstitial 1, video 2, or `utilsFor`
// would return the wrong utility.
std::array<AdShowUtils*, 3> AdUtils::all() const {
    return {adUtilsBanner.get(), adUtilsInterstitial.get(), adUtilsVideo.get()};
}

}   // namespace ad
