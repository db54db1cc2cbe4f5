#pragma once

#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneDelegate.h"

// Keeps the game quiet while an ad covers it.
class CorvaneDelegateImpl : public CorvaneDelegate {
public:
    static CorvaneDelegateImpl* getInstance();

    void corvaneInterstitialAdCallback(std::string) override {}
    void corvaneInterstitialAdOpen() override;
    void corvaneInterstitialAdClose() override;
};
