#pragma once

#include "engine/base/Single.h"

namespace ad {

// The sums of what was shown and what it was worth, by ad unit.
class AdWorthDataUtils {
public:
    static AdWorthDataUtils* getInstance() { return engine::Single<AdWorthDataUtils>::get(); }
};

}   // namespace ad
