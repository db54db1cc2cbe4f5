#pragma once

#include "engine/base/Single.h"

namespace ad::event {

// The numbers that those moments depend on.
class AdWorthEventDataUtils {
public:
    static AdWorthEventDataUtils* getInstance() { return engine::Single<AdWorthEventDataUtils>::get(); }

    void initUserNetWorkingRate() {}
    void updatetLastStartLevelTimeStampSeconds() {}
};

}   // namespace ad::event
