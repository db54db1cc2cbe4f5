#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapter.h"

class CorvaneAd;

namespace ad {

// The unit of the makers' own games. It needs no network: its ads lie on the device, and a screen of the game shows
// them and reports back as a network would.
class AdAdapterCorvane : public AdAdapter {
public:
    // Opens that screen, which the SDK doesn't know. Without one there are no house ads.
    using Opener = void (*)(CorvaneAd* placement, int index, AdAdapterCorvane* adapter);
    static void setOpener(Opener opener) { _opener = opener; }

    bool isHasAd() const;   // each answer turns to the next one
    bool isReady() override { return ready; }
    void preload(AdPreloadListener* listener) override;   // answers before it returns
    void show(AdIntersitialShowListener* listener) override;

private:
    CorvaneAd* placement() const;   // null while house ads are off

    static inline Opener _opener = nullptr;
    bool ready = false;
};

}   // namespace ad
