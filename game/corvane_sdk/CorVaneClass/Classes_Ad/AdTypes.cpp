/*
 * Answers what an ad type is from one constant table: which kind of show it serves, whether it
 * bids and what analytics call it. The queries go through `kindOf`, which falls back to a neutral
 * row when a number isn't listed. The Facebook and Pangle checks are the exception and compare
 * with short lists of their own. Nothing here changes at run time, so the calls need no order.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTypes.h"

#include <algorithm>
#include <iterator>

namespace ad {

namespace {

// One row of the table. `show` is set by hand and not derived from the hundreds of the type:
// Native_Corvane is 206 and AppOpen_Admob is 500, yet both serve as interstitials.
struct Kind {
    AdType type;
    AdShowType show;
    // Taken from the row, not from the enumerator's name: Interstitial_Criteo_Bid has false here,
    // together with ShowUnknown.
    bool isBidder;
    // Must not be null, because `getAdTypeName` builds a std::string from it. It can't be derived
    // from the enumerator either: interstitials say "Pangel" where videos and banners say
    // "Pangle".
    const char* name;   // in analytics, whose readers know these spellings
};

// The order of rows is free, but a type belongs here once, since the search stops at the first
// match. An enumerator added without a row still compiles and then behaves like an unknown type:
// no show type, no bidding, empty name.
constexpr Kind kKinds[] = {
    {Interstitial_Admob, ShowInterstitial, false, "AdType_Interstitial_Admob"},
    {Interstitial_Facebook, ShowUnknown, false, "AdType_Interstitial_Facebook"},
    {Interstitial_Chartboost_Bid, ShowInterstitial, true, "AdType_Interstitial_Chartboost_Bid"},
    {Interstitial_Applovin, ShowInterstitial, false, "AdType_Interstitial_Applovin"},
    {Interstitial_Vungle, ShowInterstitial, false, "AdType_Interstitial_Vungle"},
    {Interstitial_Unity, ShowInterstitial, false, "AdType_Interstitial_Unity"},
    {Interstitial_IronSource, ShowInterstitial, false, "AdType_Interstitial_IronSource"},
    {Interstitial_Facebook_Bid, ShowInterstitial, true, "AdType_Interstitial_Facebook_Bid"},
    {Interstitial_Criteo_Bid, ShowUnknown, false, "AdType_Interstitial_Criteo_Bid"},
    {Interstitial_Pangle, ShowInterstitial, false, "AdType_Interstitial_Pangel"},
    {Interstitial_Pangle_Bid, ShowInterstitial, true, "AdType_Interstitial_Pangel_Bid"},
    {Interstitial_Amazon_Bid, ShowInterstitial, true, "AdType_Interstitial_Amazon_Bid"},
    {Interstitial_Admob_Bid, ShowInterstitial, true, "AdType_Interstitial_Admob_Bid"},
    {Interstitial_Inmobi_Bid, ShowInterstitial, true, "AdType_Interstitial_Inmobi_Bid"},
    {Interstitial_Fyber, ShowInterstitial, false, "AdType_Interstitial_Fyber"},
    {Interstitial_Verve, ShowInterstitial, false, "AdTYpe_Interstitial_Verve"},
    {Interstitial_Bigo_Bid, ShowInterstitial, true, "AdType_Interstitial_Bigo_Bid"},
    {Native_Corvane, ShowInterstitial, false, "AdType_Native_Corvane"},
    {Video_Admob, ShowVideo, false, "AdType_Video_Admob"},
    {Video_Facebook, ShowUnknown, false, "AdType_Video_Facebook"},
    {Video_Chartboost_Bid, ShowVideo, true, "AdType_Video_Chartboost_Bid"},
    {Video_Vungle, ShowVideo, false, "AdType_Video_Vungle"},
    {Video_Unity, ShowVideo, false, "AdType_Video_Unity"},
    {Video_Applovin, ShowUnknown, false, "AdType_Video_Applovin"},
    {Video_IronSource, ShowVideo, false, "AdType_Video_IronSource"},
    {Video_Tapjoy, ShowUnknown, false, "AdType_Video_Tapjoy"},
    {Video_Facebook_Bid, ShowVideo, true, "AdType_Video_Facebook_Bid"},
    {Video_Pangle, ShowVideo, false, "AdType_Video_Pangle"},
    {Video_Pangle_Bid, ShowVideo, true, "AdType_Video_Pangle_Bid"},
    {Video_Admob_Bid, ShowVideo, true, "AdType_Video_Admob_Bid"},
    {Video_Inmobi_Bid, ShowVideo, true, "AdType_Video_Inmobi_Bid"},
    {Video_Fyber, ShowVideo, false, "AdType_Video_Fyber"},
    {Video_Verve, ShowVideo, false, "AdType_Video_Verve"},
    {Video_Bigo_Bid, ShowVideo, true, "AdType_Video_Bigo_Bid"},
    {Banner_Admob, ShowBanner, false, "AdType_Banner_Admob"},
    {Banner_Facebook, ShowUnknown, false, "AdType_Banner_Facebook"},
    {Banner_Chartboost_Bid, ShowBanner, true, "AdType_Banner_Chartboost_Bid"},
    {Banner_Facebook_Bid, ShowBanner, true, "AdType_Banner_Facebook_Bid"},
    {Banner_Smaato, ShowBanner, false, "AdType_Banner_Smaato"},
    {Banner_Applovin, ShowUnknown, false, "AdType_Banner_Applovin"},
    {Banner_Pangle, ShowBanner, false, "AdType_Banner_Pangle"},
    {Banner_Pangle_Bid, ShowBanner, true, "AdType_Banner_Pangle_Bid"},
    {Banner_Amazon_Bid, ShowBanner, true, "AdType_Banner_Amazon_Bid"},
    {Banner_Admob_Bid, ShowBanner, true, "AdType_Banner_Admob_Bid"},
    {Banner_Inmobi_Bid, ShowBanner, true, "AdType_Banner_Inmobi_Bid"},
    {Banner_Fyber, ShowBanner, false, "AdType_Banner_Fyber"},
    {Banner_Verve, ShowBanner, false, "AdType_Banner_Verve"},
    {Banner_Bigo_Bid, ShowBanner, true, "AdType_Banner_Bigo_Bid"},
    {AppOpen_Admob, ShowInterstitial, false, ""},
    {AdType_Unknown, ShowUnknown, false, "AdType_Unknown"},
};

// Stands in for numbers without a row, such as 106. Its name is empty, whereas the listed
// AdType_Unknown has the name "AdType_Unknown".
constexpr Kind kUnknown{AdType_Unknown, ShowUnknown, false, ""};

// Walks the table and compares only the `type` field. The result refers to a constant that lives
// as long as the program, so callers may hold on to it.
const Kind& kindOf(AdType type) {
    const auto* found = std::ranges::find(kKinds, type, &Kind::type);
    return found == std::end(kKinds) ? kUnknown : *found;
}

// The size is deduced from the braced list at the call, so a list can grow without a count to keep
// in step.
template <size_t n> bool isOneOf(AdType type, const AdType (&types)[n]) {
    return std::ranges::find(types, type) != std::end(types);
}

}   // namespace

AdShowType getAdShowTypeByAdType(AdType type) {
    return kindOf(type).show;
}

std::string getAdshowTypeString(AdShowType type) {
    switch (type) {
    case ShowBanner: return "banner";
    case ShowInterstitial: return "inter";
    case ShowVideo: return "video";
    default: return "unknown";
    }
}

// Goes from type to show type to text: AppOpen_Admob gives "inter", but Interstitial_Facebook
// gives "unknown", because its row has ShowUnknown.
std::string getAdshowTypeString(AdType type) {
    return getAdshowTypeString(getAdShowTypeByAdType(type));
}

// Banner_Facebook and Banner_Applovin yield false, as their rows have ShowUnknown.
bool isAdTypeBannerAd(AdType type) {
    return getAdShowTypeByAdType(type) == ShowBanner;
}

bool isAdTypeFacebookAd(AdType type) {
    return isOneOf(type, {Interstitial_Facebook_Bid, Video_Facebook_Bid, Banner_Facebook_Bid});
}

// Unlike the Facebook check, this takes the types with and without bidding. A new Pangle type has
// to be added here as well as to the table.
bool isAdTypePangleAd(AdType type) {
    return isOneOf(type, {Interstitial_Pangle, Interstitial_Pangle_Bid, Video_Pangle, Video_Pangle_Bid, Banner_Pangle,
                          Banner_Pangle_Bid});
}

bool isAdBidder(AdType type) {
    return kindOf(type).isBidder;
}

// An empty result doesn't prove that the type is unlisted: AppOpen_Admob has a row with an empty
// name.
std::string getAdTypeName(AdType type) {
    return kindOf(type).name;
}

}   // namespace ad
