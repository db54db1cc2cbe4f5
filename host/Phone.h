#pragma once

#include "host/Options.h"
#include "kits/java/JavaSide.h"
#include "kits/java/ads/AdLayer.h"

#include <optional>

namespace robot {
class Robot;
}

namespace host {

// Lets this computer be the phone that the Java side speaks of: its memory, its country and its network, and test ads
// in the place of real ones. Each change of the resources is an update of the app. It lives inside the Runner's life.
//
// A run by script or without a window is the same on every machine: a fixed device that is online, and no ads unless
// the options ask for them.
class Phone {
public:
    static javaside::Device device(const Options& options);

    Phone(javaside::JavaSide& java, const Options& options);
    ~Phone();

    // False, after saying why, when the options name a network that can't be read.
    bool startAds();

    // Adds the steps `online`, `offline`, and `away SECONDS`: a trip to the background.
    void teach(robot::Robot& robot);

private:
    javaside::JavaSide& _java;
    const Options& _options;
    std::optional<javaside::AdLayer> _ads;
};

}   // namespace host
