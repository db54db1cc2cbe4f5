#pragma once

#include "engine/base/Json.h"

#include <string>

namespace javaside {

// How the desktop's make-believe ad network behaves, as a file describes it:
//
//   {"consent": "given", "seconds": 3,
//    "units": {"all": {"delay": 0.5}, "banner": {"fill": false}, "in1": {"price": 8}}}
//
// A unit is what "all" says, then what its format says ("banner", "interstitial", "video"), then what its ad key says.
struct AdNetwork {
    enum class Format { banner, interstitial, video, unknown };

    enum class Consent {
        given,   // in an earlier run
        asked,   // the player agrees when he is asked
        refused,
        unreachable,   // the question can't be put
    };

    struct Unit {
        bool fill = true;       // it has an ad
        bool answers = true;    // else loads and prices are never answered
        bool opens = true;      // else nothing follows a show
        float delay = 0.5f;     // seconds until an answer
        float price = 0;        // of a bidder, in dollars for a thousand shows; 0: it doesn't bid
        std::string priceKey;   // that a bidder names beside its price, or in its place
    };

    static Format formatOf(int adType);

    Consent consent() const;
    float seconds() const;   // that a full-screen ad lasts
    Unit unit(const std::string& adKey, Format format) const;

    engine::Json description;
};

}   // namespace javaside
