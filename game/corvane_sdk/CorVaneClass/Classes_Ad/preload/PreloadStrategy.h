#pragma once

#include <string>

namespace ad {

struct RequestInfo;

// Tells a pool which of its units to load next, and when a pass is over.
//
// A pass: `saveDataBeforeStart`, `start`, `saveDataAfterStart`; then, as long as there is a current ad, its key and one
// of the two results; last `makeRequestEndInfo`.
class PreloadStrategy {
public:
    virtual ~PreloadStrategy() = default;

    virtual void saveDataBeforeStart() {}
    // On a worker if the strategy needs one: then it touches nothing but itself.
    virtual void start(float price) = 0;
    virtual bool isNeedSubThread() const { return false; }
    virtual void saveDataAfterStart() {}

    virtual std::string getCurrentAdKey() = 0;
    virtual void onAdPreloadSuccess() = 0;
    virtual void onAdPreloadFailed() = 0;
    virtual void makeRequestEndInfo(RequestInfo&) const {}

    virtual void reloadModel() {}

    bool _hasCurrentAd = false;
};

}   // namespace ad
