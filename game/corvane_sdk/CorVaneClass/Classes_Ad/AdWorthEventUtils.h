#pragma once

#include "engine/base/Single.h"

namespace ad::event {

// Tells ad networks what their players are worth, at the moments that a configuration names.
class AdWorthEventUtils {
public:
    static AdWorthEventUtils* getInstance() { return engine::Single<AdWorthEventUtils>::get(); }

    void sendTotalWorthForEventByGame() {}
};

}   // namespace ad::event
