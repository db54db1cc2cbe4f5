#pragma once

#include "engine/base/RefPtr.h"
#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterCorvane.h"
#include "game/corvane_sdk/CorVaneClass/CorvaneAd/HouseAd.h"

class CorvaneAd;

namespace zyrutils {
class ZUVorbelLayer;
}

enum CorvaneAdType { CORVANE_AD_INTERSTITIAL = 0 };

// Shows a house ad over the whole game, one at a time, and tells its adapter what the player does.
class ZyrAdLayerController : public engine::Singleton<ZyrAdLayerController> {
public:
    // From now on the mediation can show house ads.
    static void offerToAds();

    // `index`: which of the placement's ads. One that can't be shown is closed at once.
    void openInterstitialAdLayer(CorvaneAdType type, CorvaneAd* ad, int index, ad::AdAdapterCorvane* adapter);

private:
    void tap();
    void close();

    engine::WeakPtr<zyrutils::ZUVorbelLayer> _layer;   // the stage's
    engine::RefPtr<ad::AdAdapterCorvane> _adapter;
    HouseAd _ad;
};
