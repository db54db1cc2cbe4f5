#pragma once

#include <string>

// How the SDK calls the game back. The game hands its own to CorvaneSdk::init and keeps it for the whole run.
class CorvaneDelegate {
public:
    virtual ~CorvaneDelegate() = default;

    virtual void corvaneInterstitialAdCallback(std::string text) = 0;   // from the Java side
    virtual void corvaneInterstitialAdOpen() = 0;                       // an ad covers the screen …
    virtual void corvaneInterstitialAdClose() = 0;                      // … and is gone again
    virtual void bannerFirstShowCallback() {}                           // the first banner is ready
};
