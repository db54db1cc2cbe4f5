#pragma once

#include "engine/base/Ref.h"

namespace ad {

// Whether an ad may greet the player who comes back: only when he left by himself, and when no house ad is open.
class AdConditionGameResume : public engine::Ref {
public:
    static AdConditionGameResume* shared();

    // The game itself is about to send the player elsewhere, to a store page for one.
    void resumeBySdk();
    bool isResumeCanShow();
    void onResume();   // the next trip is the player's own again

    void setOnPauseState(bool paused) { onPauseState = paused; }
    bool getOnPauseState() const { return onPauseState; }

    bool nativeAdShowing = false;   // a house ad covers the screen

private:
    bool isUserPause = true, onPauseState = false;
};

}   // namespace ad
