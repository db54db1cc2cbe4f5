#pragma once

#include "engine/base/Single.h"

#include <string>

namespace ad {

// What ads are worth in the player's country. Without ads there is nothing to value.
class AdWorthUtils {
public:
    static AdWorthUtils* getInstance() { return engine::Single<AdWorthUtils>::get(); }

    void readEcpmFromServer() {}
    void refreshOnCountryChanged(const std::string&) {}

    std::string _country;   // "" as long as nobody has looked it up
};

}   // namespace ad
