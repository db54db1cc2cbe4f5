/*
 * Asks the functions plugged into the sound port whether effects and music are wanted, and starts
 * a file only on a yes. A missing function counts as yes, so sounds play before anyone has plugged
 * one in.
 */
#include "game/zyr_utils/Tarnix/SoundSwitches.h"

#include "engine/audio/Audio.h"
#include "game/zyream/timeline/SoundPort.h"

using engine::Audio;
using zyream::SoundPort;

namespace zyrutils {

bool isSoundOn() {
    const auto& ask = SoundPort::plug().isSFXEnable;
    return !ask || ask();
}

bool isMusicOn() {
    const auto& ask = SoundPort::plug().isBGMEnable;
    return !ask || ask();
}

int playSound(const std::string& file, bool loop, float volume) {
    return isSoundOn() ? engine::audio().play(file, loop, volume) : Audio::kInvalid;
}

int playMusic(const std::string& file, bool loop, float volume) {
    return isMusicOn() ? engine::audio().play(file, loop, volume, engine::Bus::music) : Audio::kInvalid;
}

}   // namespace zyrutils
