#pragma once

#include "engine/base/Json.h"

#include <string>

// One of the makers' other games, as a screen shows it. The makers hear of each show and each tap.
class HouseAd {
public:
    HouseAd() = default;
    HouseAd(std::string placementId, const engine::Json& data);   // an entry of that placement's list

    const std::string& getName() const { return _name; }   // cut to what fits a button

    void reportShow() const;
    void openStorePage() const;   // for a tap

private:
    std::string payload(const char* event) const;

    std::string _placementId, _package, _name;
};
