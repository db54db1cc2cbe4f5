/*
 * Ties together what one show type needs: its section of pools, bidders and pages, the auction
 * over them, and the preloader that keeps them in stock. `init` builds these from the
 * configuration and starts the first preload. The other methods look up pages, pass events on to
 * the preloader or the pools, and report why an ad did not show.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdShowUtils.h"

#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/AdPreloader.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdUtilsReader.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"

namespace ad {

AdShowUtils::AdShowUtils(AdShowType showType) : _showType(showType), _section(std::make_unique<AdSection>()) {}

// Stands here, where the included headers make the types behind the owning pointers complete.
AdShowUtils::~AdShowUtils() = default;

void AdShowUtils::init(const engine::Json& config) {
    // The section must be filled first. The auction gets its pools and bidders, and the preloader
    // keeps references to them and to the auction, so none of these may be replaced alone later.
    AdUtilsReader::read(_showType, config, *_section);
    _auction = std::make_unique<AdAuction>(_showType, _section->pools, _section->bidders);
    _preloader = AdPreloader::create(_showType, *_auction, _section->pools, _section->bidders);
    _preloader->firstPreloadAllPool();
}

void AdShowUtils::preloadAllAdWithPageCheckFalse() {
    // Only for players whom no page serves yet. With a lowest page level of 8, a highest level of
    // 7 preloads and 8 returns. Needs `init` before it.
    if (CorvaneFile::getInstance()->getMaxLevel() >= _section->lowestPageLevel) return;
    _preloader->preloadAllAd();
    _preloader->sendBeforeLevelEndAdRequest();
}

void AdShowUtils::reloadModel() {
    for (const auto& [name, pool] : _section->pools) {
        // Not every pool has a strategy; those without are passed over.
        if (pool.poolPreloader) pool.poolPreloader->reloadModel();
    }
}

void AdShowUtils::onPause() {
    // A pause may come before `init`, when there is no preloader yet.
    if (_preloader) _preloader->sendOnPauseEvent();
}

const std::vector<AdPoolItem>& AdShowUtils::getAllPoolMap() const {
    return _section->poolItems;
}

std::vector<std::string> AdShowUtils::getPageNames() const {
    std::vector<std::string> names;
    for (const auto& [name, page] : _section->pages) names.push_back(name);
    return names;
}

bool AdShowUtils::isServing() {
    return AdUtils::shared()->isInited() && AdConfig::canRequestAd();
}

// The pointer leads into the section and is good only as long as the page stays there.
const AdPage* AdShowUtils::findPage(const std::string& name) const {
    const auto found = _section->pages.find(name);
    return found == _section->pages.end() ? nullptr : &found->second;
}

// Null for an unknown page as well as for a closed one; `findPage` tells the two apart.
const AdPage* AdShowUtils::findOpenPage(const std::string& name) const {
    const AdPage* page = findPage(name);
    return page && page->isCheckChainOK() ? page : nullptr;
}

void AdShowUtils::reportFailure(const char* reason) const {
    zyrAnalytics::ZyrGoogleAnalytics::getInstance()->onAdShowFailed(_showType, reason);
}

void AdShowUtils::reportNothingLoaded() const {
    // Asks for the network at the time of the report, which need not be how it was when the
    // loading failed.
    reportFailure(CorvanePlatform::getInstance()->isNetworkAvailable() ? "no_loaded" : "no_network");
}

}   // namespace ad
