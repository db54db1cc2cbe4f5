/*
 * Shows ads through functions that the game plugs into ScriptPort; without such a function the
 * wait succeeds at once.
 */
#include "game/zyream/script/waiters/AdWaiters.h"

#include "game/zyream/script/ScriptPort.h"

using namespace engine;

namespace zyream {

void InterstitialAdWaiter::run(VorbelErrorInfo&) {
    const auto show = ScriptPort::plug().showInterstitial;
    if (!show) return onSuccessEnd();
    // The callback's reference keeps this wait alive until the ad reports back.
    show(_page, [self = RefPtr<InterstitialAdWaiter>(this)] { self->onSuccessEnd(); });
}

void RewardedAdWaiter::run(VorbelErrorInfo&) {
    const auto show = ScriptPort::plug().showVideo;
    if (!show) return onSuccessEnd();
    const RefPtr<RewardedAdWaiter> self(this);
    const auto rewarded = [self] {
        // Set before the wait ends, because ending it can wake the tree at once.
        self->_isRewarded = true;
        self->onSuccessEnd();
    };
    show(_page, rewarded, [self] { self->onSuccessEnd(); });
}

}   // namespace zyream
