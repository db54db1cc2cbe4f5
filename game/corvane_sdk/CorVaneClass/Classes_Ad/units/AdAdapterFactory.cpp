/*
 * Turns a network's name and a show type into an ad type, and makes the unit of the class that
 * this type needs. Pools come in through getOrCreateAdapter, which looks up the type first;
 * bidders bring their own type. Both end in the same map, so a pool and a bidder with the same ad
 * key share one unit.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterFactory.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterBanner.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterCorvane.h"

#include <algorithm>

namespace ad {

namespace {

// The three types stand in the order of AdShowType, which is their index: "unity" gives
// Video_Unity for ShowVideo and AdType_Unknown for ShowBanner.
constexpr NetworkTypes kNetworks[] = {
    {kCorvane, {Native_Corvane, Native_Corvane, Native_Corvane}},
    {kAdmob, {Banner_Admob, Interstitial_Admob, Video_Admob}},
    {"admob_open", {AdType_Unknown, AppOpen_Admob, AdType_Unknown}},
    {"unity", {AdType_Unknown, Interstitial_Unity, Video_Unity}},
    {"ironsource", {AdType_Unknown, Interstitial_IronSource, Video_IronSource}},
    {"smaato", {Banner_Smaato, AdType_Unknown, AdType_Unknown}},
    {"pangle", {Banner_Pangle, Interstitial_Pangle, Video_Pangle}},
    {"fyber", {Banner_Fyber, Interstitial_Fyber, Video_Fyber}},
    {"verve", {Banner_Verve, Interstitial_Verve, Video_Verve}},
};

AdAdapter* newAdapter(AdType type) {
    if (isAdTypeBannerAd(type)) return new AdAdapterBanner;
    if (type == Native_Corvane) return new AdAdapterCorvane;
    return new AdAdapter;
}

}   // namespace

AdType NetworkTypes::find(std::span<const NetworkTypes> networks, AdShowType showType, std::string_view name) {
    const auto found = std::ranges::find(networks, name, &NetworkTypes::name);
    // The range check must come before the index, as the types end with ShowVideo.
    return found == networks.end() || showType > ShowVideo ? AdType_Unknown : found->types[showType];
}

AdType AdAdapterFactory::adTypeForPlatform(AdShowType showType, const std::string& platform) {
    return NetworkTypes::find(kNetworks, showType, platform);
}

AdAdapter* AdAdapterFactory::getAdapter(const std::string& adKey) const {
    const auto found = _adapters.find(adKey);
    return found == _adapters.end() ? nullptr : found->second.get();
}

AdAdapter* AdAdapterFactory::getOrCreateAdapter(AdShowType showType, const std::string& adKey,
                                                const std::string& platform) {
    return getOrCreateBidderAdapter(adTypeForPlatform(showType, platform), adKey, platform);
}

AdAdapter* AdAdapterFactory::getOrCreateBidderAdapter(AdType type, const std::string& adKey,
                                                      const std::string& platform) {
    // The index makes an empty entry for a new key; for a known one the type and platform of this
    // call are ignored.
    engine::RefPtr<AdAdapter>& adapter = _adapters[adKey];
    if (adapter) return adapter;
    adapter = engine::RefPtr<AdAdapter>::adopt(newAdapter(type));
    adapter->init(type, adKey, platform);
    return adapter;
}

}   // namespace ad
