#pragma once

#include "engine/base/Single.h"

namespace ad {

// Writes down what happens to ads, for the makers' log.
class AdWorthLogSender {
public:
    static AdWorthLogSender* getInstance() { return engine::Single<AdWorthLogSender>::get(); }

    void onAppPause() {}
    void onAppResume() {}
    void onAdSourceGot() {}
    void onLevelStart() {}
};

}   // namespace ad
