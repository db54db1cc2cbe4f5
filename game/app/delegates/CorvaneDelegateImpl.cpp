#include "game/app/delegates/CorvaneDelegateImpl.h"

#include "engine/base/Single.h"
#include "game/app/sound/AudioPlayer.h"

CorvaneDelegateImpl* CorvaneDelegateImpl::getInstance() {
    return engine::Single<CorvaneDelegateImpl>::get();
}

void CorvaneDelegateImpl::corvaneInterstitialAdOpen() {
    AudioPlayer::getInstance()->muteForAd();
}

void CorvaneDelegateImpl::corvaneInterstitialAdClose() {
    AudioPlayer::getInstance()->endMuteForAd();
}
