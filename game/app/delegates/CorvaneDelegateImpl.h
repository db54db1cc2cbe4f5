#pragma once

#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneDelegate.h"

// Keeps the game quiet while an ad covers it.
class CorvaneDelegateImpl : public CorvaneDelegate, public engine::Singleton<CorvaneDelegateImpl> {
public:
    void corvaneInterstitialAdCallback(std::string) override {}
    void corvaneInterstitialAdOpen() override;
    void corvaneInterstitialAdClose() override;
};
