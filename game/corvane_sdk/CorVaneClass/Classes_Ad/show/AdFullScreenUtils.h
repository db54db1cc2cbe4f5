#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdShowUtils.h"

#include <functional>

namespace ad {

class AdAdapter;

// What interstitials and videos have in common: one request at a time, which the game waits for, and the counting of
// shows and clicks.
class AdFullScreenUtils : public AdShowUtils {
public:
    using Callback = std::function<void()>;
    using AdShowUtils::AdShowUtils;

    // From a request that was taken until its answer.
    bool isShowing() const { return _isShowing; }
    std::string getCurrentShowingPageName() const override { return _pageName; }

protected:
    void beginRequest(const std::string& page);
    // False for an ad that an earlier request gave up on: what it says answers nobody.
    bool endRequest(const AdAdapter* adapter);

    void countShow(const AdAdapter* adapter) const;
    void countClick() const;
    // The screen and the sound are the game's again. Answers whether the player has followed the ad for a while.
    bool countClose() const;

    const AdAdapter* _adapter = nullptr;   // of the open request

private:
    void setShowing(bool showing);

    bool _isShowing = false;
    std::string _pageName = "Unknown";
};

}   // namespace ad
