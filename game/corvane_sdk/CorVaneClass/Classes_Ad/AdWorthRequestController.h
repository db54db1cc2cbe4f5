#pragma once

#include "engine/base/Single.h"

namespace ad {

// Asks for new prices at some level starts.
class AdWorthRequestController {
public:
    static AdWorthRequestController* getInstance() { return engine::Single<AdWorthRequestController>::get(); }

    void onLevelStart(int) {}
};

}   // namespace ad
