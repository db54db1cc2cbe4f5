#pragma once

#include <string>

namespace ad {

// What the game asks for.
enum AdShowType { ShowBanner = 0, ShowInterstitial = 1, ShowVideo = 2, ShowUnknown = 998 };

// One network's format. The hundreds tell the family; "Bid" types name their price before each auction, the others'
// worth comes from tables. A configured ad unit is known by its ad key, a text.
enum AdType {
    Interstitial_Admob = 100,
    Interstitial_Facebook = 101,
    Interstitial_Chartboost_Bid = 102,
    Interstitial_Applovin = 103,
    Interstitial_Vungle = 104,
    Interstitial_Unity = 105,
    Interstitial_IronSource = 107,
    Interstitial_Facebook_Bid = 109,
    Interstitial_Criteo_Bid = 110,
    Interstitial_Pangle = 111,
    Interstitial_Pangle_Bid = 112,
    Interstitial_Amazon_Bid = 113,
    Interstitial_Admob_Bid = 114,
    Interstitial_Inmobi_Bid = 115,
    Interstitial_Fyber = 116,
    Interstitial_Verve = 117,
    Interstitial_Bigo_Bid = 118,
    Native_Corvane = 206,   // the makers' own games
    Video_Admob = 300,
    Video_Facebook = 301,
    Video_Chartboost_Bid = 302,
    Video_Vungle = 304,
    Video_Unity = 305,
    Video_Applovin = 306,
    Video_IronSource = 307,
    Video_Tapjoy = 308,
    Video_Facebook_Bid = 309,
    Video_Pangle = 310,
    Video_Pangle_Bid = 311,
    Video_Admob_Bid = 314,
    Video_Inmobi_Bid = 315,
    Video_Fyber = 316,
    Video_Verve = 317,
    Video_Bigo_Bid = 318,
    Banner_Admob = 400,
    Banner_Facebook = 401,
    Banner_Chartboost_Bid = 402,
    Banner_Facebook_Bid = 403,
    Banner_Smaato = 405,
    Banner_Applovin = 406,
    Banner_Pangle = 407,
    Banner_Pangle_Bid = 408,
    Banner_Amazon_Bid = 413,
    Banner_Admob_Bid = 414,
    Banner_Inmobi_Bid = 415,
    Banner_Fyber = 416,
    Banner_Verve = 417,
    Banner_Bigo_Bid = 418,
    AppOpen_Admob = 500,   // counts as an interstitial
    AdType_Unknown = 999,
};

// ShowUnknown for types that only analytics know.
AdShowType getAdShowTypeByAdType(AdType type);
std::string getAdshowTypeString(AdShowType type);   // "banner", "inter", "video", else "unknown"
std::string getAdshowTypeString(AdType type);

bool isAdTypeBannerAd(AdType type);
bool isAdTypeFacebookAd(AdType type);   // the bidding ones
bool isAdTypePangleAd(AdType type);
bool isAdBidder(AdType type);

// The name that analytics use; "" for a type without one.
std::string getAdTypeName(AdType type);

}   // namespace ad
