/*
 * Turns notifications with a comma-separated parameter into calls on the audio engine, and
 * remembers by name the id of the sound started last. A sound that fades moves from `_ids` to
 * `_fading`: its name is free to start anew while the old sound dies away under its id. The
 * destructor ends the fades that are still running and leaves the sounds in `_ids` alone.
 */
#include "game/merge6/Classes/merge6/scene/LevelSounds.h"

#include "engine/app/Services.h"
#include "engine/audio/Audio.h"
#include "engine/schedule/Scheduler.h"
#include "game/merge6/Classes/merge6/config/SceneNames.h"
#include "game/merge6/Classes/merge6/config/merge6Config.h"

#include <cstdlib>
#include <utility>
#include <vector>

using namespace engine;
namespace notify = merge6::notify;

namespace {

constexpr float kFadeSeconds = 2, kShortestFade = 0.1f;
constexpr float kSilence = 0.01f;

// What a number begins with counts; other texts read 0.
float number(const std::string& text) {
    return std::strtof(text.c_str(), nullptr);
}

// One key for each id, so several fades run side by side and each cancels only itself.
std::string fadeKey(int id) {
    return "MiniGameSystem_stopAudioByVolume0" + std::to_string(id);
}

}   // namespace

LevelSounds::~LevelSounds() {
    if (!services()) return;
    scheduler().cancelAll(this);
    for (const int id : _fading) audio().stop(id);
}

bool LevelSounds::onNotification(const std::string& name, const std::string& parameter) {
    const bool isSound = name == notify::kPlaySound, isMusic = name == notify::kPlayMusic;
    if (!isSound && !isMusic && name != notify::kSoundVolume && name != notify::kStopSound &&
        name != notify::kFadeSound)
        return false;

    merge6Config& config = *merge6Config::getInstance();
    std::string text = parameter;
    // Commas of full width separate too.
    const auto words = config.stringSplit(config.replace_all(text, "，", ","), ',');
    if (words.empty()) return true;
    const std::string& sound = words[0];
    if (isSound || isMusic) {
        const bool wanted = isSound ? config.soundOn : config.musicOn;
        // Without further words the volume is 1 and nothing loops: "a.mp3,0.5" plays once at 0.5,
        // "a.mp3,0.5,1" repeats.
        if (wanted)
            play(sound, words.size() > 2 && int(number(words[2])) != 0, words.size() > 1 ? number(words[1]) : 1);
    } else if (name == notify::kSoundVolume) {
        const auto playing = _ids.find(sound);
        if (words.size() > 1 && playing != _ids.end()) audio().setVolume(playing->second, number(words[1]));
    } else if (name == notify::kStopSound) {
        audio().stop(forget(sound));
    } else {
        const float seconds = words.size() > 1 ? number(words[1]) : kFadeSeconds;
        // Zero, negative or unreadable seconds become 0.1, since fade divides by them.
        fade(sound, seconds > 0 ? seconds : kShortestFade);
    }
    return true;
}

void LevelSounds::play(const std::string& name, bool loop, float volume) {
    const int id = merge6Config::getInstance()->playAudio(name, loop, volume);
    const int before = forget(name);
    // The new sound starts before the old one stops. If both have the same id, stopping would
    // silence the new one.
    if (before != id) audio().stop(before);
    _ids[name] = id;
}

int LevelSounds::forget(const std::string& name) {
    const auto playing = _ids.find(name);
    return playing == _ids.end() ? Audio::kInvalid : std::exchange(playing->second, Audio::kInvalid);
}

void LevelSounds::fade(const std::string& name, float seconds) {
    const int id = forget(name);
    if (!audio().isPlaying(id)) return;
    _fading.insert(id);
    // The fade is linear: from volume 0.8 over 2 seconds the speed is 0.4, so a call after 0.05
    // seconds takes off 0.02.
    const float speed = audio().getVolume(id) / seconds;
    scheduler().every(this, fadeKey(id), 0, [this, id, speed](float passed) {
        const float volume = audio().getVolume(id) - speed * passed;
        audio().setVolume(id, volume);
        if (volume > kSilence) return;
        audio().stop(id);
        _fading.erase(id);
        scheduler().cancel(this, fadeKey(id));
    });
}
