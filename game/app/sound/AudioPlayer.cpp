#include "game/app/sound/AudioPlayer.h"

#include "engine/files/Settings.h"
#include "game/app/ScriptVariables.h"
#include "game/audio/ZyrWise.h"

namespace {

// Set while an ad has switched everything off.
constexpr const char* kMutedKey = "K_MUTED_FOR_AD";

void post(const std::string& event) {
    ZyrWise::getInstance()->postEvent(event, true, {});
}

}   // namespace

void AudioPlayer::setSoundEnabled(const bool& on) {
    ZyrWise::getInstance()->setSFXEnable(on);
    tellScripts();
}

void AudioPlayer::setMusicEnabled(const bool& on) {
    ZyrWise::getInstance()->setBGMEnable(on);
    tellScripts();
}

bool AudioPlayer::getSoundEnabledState() const {
    return ZyrWise::getInstance()->isSFXEnable();
}

bool AudioPlayer::getMusicEnabledState() const {
    return ZyrWise::getInstance()->isBGMEnable();
}

void AudioPlayer::tellScripts() const {
    scriptvariables::set(scriptvariables::kSoundOn, getSoundEnabledState());
    scriptvariables::set(scriptvariables::kMusicOn, getMusicEnabledState());
}

void AudioPlayer::muteForAd() {
    if (engine::settings().getBool(kMutedKey)) return;   // a second ad over the first one
    ZyrWise* sounds = ZyrWise::getInstance();
    sounds->stashBGMStatus();
    sounds->stashSFXStatus();
    engine::settings().setBool(kMutedKey, true);
    setMusicEnabled(false);
    setSoundEnabled(false);
}

void AudioPlayer::endMuteForAd() {
    if (!engine::settings().getBool(kMutedKey)) return;
    ZyrWise* sounds = ZyrWise::getInstance();
    sounds->applyStashedBGMStatus();
    sounds->applyStashedSFXStatus();
    engine::settings().remove(kMutedKey);
    tellScripts();
}

void AudioPlayer::playMapBGM() {
    _mapMusic = MapMusic::playing;
    post("PV_sound_game_musicOut");
}

void AudioPlayer::stopMapBGM() {
    if (_mapMusic == MapMusic::playing) _mapMusic = MapMusic::stopped;
    post("PV_sound_game_musicOut_stop");
}

void AudioPlayer::resumeMapBGM() {
    if (_mapMusic == MapMusic::stopped) playMapBGM();
}

void AudioPlayer::playSFX(const std::string& event) {
    post(event);
}
