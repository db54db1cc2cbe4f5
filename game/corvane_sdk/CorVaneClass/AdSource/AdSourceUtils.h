#pragma once

#include "engine/base/Single.h"

#include <string>

namespace adsource {

// Where the player came from: a channel, the place and the picture that he tapped there, the country, and what it cost.
struct Source {
    std::string channel, subChannelFrom, subChannelCreative, country;
    float price = 0;
    int priority = 0;   // the highest wins, for good
};

// Finds out which advertisement brought the player here.
class AdSourceUtils : public engine::Singleton<AdSourceUtils> {
public:
    AdSourceUtils();
    ~AdSourceUtils();

    // Only for installs of the versions that app.txt names. Answers come later.
    void requestAllSource();
    void onSourceGot(const Source& source);

    // "" and 0 as long as nothing is known.
    const std::string& getCurrentChannel() const { return _source.channel; }
    const std::string& getCurrentSubChannelFrom() const { return _source.subChannelFrom; }
    const std::string& getCurrentSubChannelCreative() const { return _source.subChannelCreative; }
    const std::string& getCurrentCountry() const { return _source.country; }
    const std::string& getCountryCode() const { return _source.country; }
    float getCurrentPrice() const { return _source.price; }

private:
    Source _source;
};

}   // namespace adsource
