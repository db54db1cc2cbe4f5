/*
 * Mutes the game's audio while an interstitial ad is open and ends the muting when it closes.
 */
#include "game/app/delegates/CorvaneDelegateImpl.h"

#include "game/app/sound/AudioPlayer.h"

void CorvaneDelegateImpl::corvaneInterstitialAdOpen() {
    AudioPlayer::getInstance()->muteForAd();
}

void CorvaneDelegateImpl::corvaneInterstitialAdClose() {
    AudioPlayer::getInstance()->endMuteForAd();
}
