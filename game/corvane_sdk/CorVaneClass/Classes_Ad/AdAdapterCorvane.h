#pragma once

#include "engine/base/Ref.h"

namespace ad {

// The ads' view of a house ad: hears what happens to it on the screen.
class AdAdapterCorvane : public engine::Ref {
public:
    virtual void sdkCallbackOnAdShow() {}
    virtual void sdkCallbackOnAdClicked() {}
    virtual void sdkCallbackOnAdClosed() {}
};

}   // namespace ad
