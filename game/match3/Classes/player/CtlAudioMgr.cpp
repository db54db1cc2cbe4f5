#include "game/match3/Classes/player/CtlAudioMgr.h"

#include "game/audio/ZyrWise.h"

#include <algorithm>

namespace {

constexpr int kMatchSounds = 5, kCascadeSounds = 12;
constexpr int kComboInterval = 50;   // milliseconds

}   // namespace

void CtlAudioMgr::preloadAduioBank() {
    ZyrWise::getInstance()->retainBank("rizor", {});
}

bool CtlAudioMgr::isBGMEnable() const {
    return ZyrWise::getInstance()->isBGMEnable();
}

void CtlAudioMgr::setBGMEnable(bool on) {
    ZyrWise::getInstance()->setBGMEnable(on);
}

bool CtlAudioMgr::isSFXEnable() const {
    return ZyrWise::getInstance()->isSFXEnable();
}

void CtlAudioMgr::setSFXEnable(bool on) {
    ZyrWise::getInstance()->setSFXEnable(on);
}

void CtlAudioMgr::playBGM() {
    ZyrWise::getInstance()->postEvent("Play_sound_game_musicIn", true, {});
}

void CtlAudioMgr::stopBGM() {
    ZyrWise::getInstance()->postEvent("Play_sound_game_musicIn_stop", true, {});
}

ZVReturn CtlAudioMgr::playEffect(const std::string& event, int milliseconds) {
    if (!isSFXEnable() || !ZyrWise::getInstance()->isDue(event, milliseconds)) return {};
    return ZyrWise::getInstance()->postEvent(event, true, {});
}

void CtlAudioMgr::stopEffect(const ZVReturn& sound) {
    if (sound.playingID && isSFXEnable()) ZyrWise::getInstance()->stop(sound);
}

void CtlAudioMgr::playMergeEffect() {
    if (!isSFXEnable() || !ZyrWise::getInstance()->isDue("playFallAudio1", kComboInterval)) return;
    playEffect("Play_sound_play_combo0_" + std::to_string(_matchSound + 1));
    _matchSound = (_matchSound + 1) % kMatchSounds;
}

void CtlAudioMgr::playFallEffect() {
    if (!isSFXEnable() || !ZyrWise::getInstance()->isDue("playFallAudio", kComboInterval)) return;
    if (_cascadeStep > 0) {
        playEffect("Play_sound_play_combo" + std::to_string(_cascadeStep));
        playMergeEffect();
    }
    _cascadeStep = std::min(_cascadeStep + 1, kCascadeSounds);
}
