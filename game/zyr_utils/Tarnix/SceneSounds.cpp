/*
 * Carries out the sound commands in a scene's notifications. A table leads each name to its
 * handler, and a map from file to audio id lets later commands find what an earlier one started. A
 * sound that fades out moves from that map to a set of ids, where the commands no longer reach it.
 */
#include "game/zyr_utils/Tarnix/SceneSounds.h"

#include "engine/app/Services.h"
#include "engine/audio/Audio.h"
#include "engine/schedule/Scheduler.h"
#include "game/zyr_utils/Tarnix/Answers.h"
#include "game/zyr_utils/Tarnix/SoundSwitches.h"
#include "game/zyream/script/ScriptNumbers.h"

using namespace engine;

namespace zyrutils {

namespace {

constexpr float kFadeSeconds = 2, kShortestFade = 0.1f;
constexpr float kSilence = 0.01f;

float numberOr(float fallback, const std::vector<std::string>& words, size_t index) {
    return index < words.size() ? zyream::readNumber(words[index]) : fallback;
}

// One key for each audio id, so that several sounds can fade at the same time.
std::string fadeKey(int id) {
    return "MiniGameSystem_stopAudioByVolume0" + std::to_string(id);
}

}   // namespace

// The timers hold `this` and have to go first. Their sounds would otherwise play on at the volume
// they had reached.
SceneSounds::~SceneSounds() {
    if (!services()) return;
    scheduler().cancelAll(this);
    for (const int id : _fading) audio().stop(id);
}

bool SceneSounds::onNotification(const VorbelNotifyData& data) {
    static constexpr Answer<SceneSounds> kAnswers[] = {
        {kPlaySound, &SceneSounds::onPlay},      {kPlayMusic, &SceneSounds::onPlay},
        {kSetVolume, &SceneSounds::onSetVolume}, {kStop, &SceneSounds::onStop},
        {kFadeOut, &SceneSounds::onFadeOut},
    };
    return answer(*this, kAnswers, data);
}

// Forgets the sounds that play once as well, but lets them run out.
void SceneSounds::stopLoops() {
    for (const auto& [file, sound] : std::exchange(_playing, {}))
        if (sound.loops) audio().stop(sound.id);
}

void SceneSounds::onPlay(const VorbelNotifyData& data) {
    const auto words = data.words();
    const Bus bus = data.notifyName == kPlayMusic ? Bus::music : Bus::effects;
    if (words.empty() || !(bus == Bus::music ? isMusicOn() : isSoundOn())) return;
    // "a.mp3,0.5,1" plays at half volume in a loop; "a.mp3" alone plays once at full volume.
    const bool loops = zyream::toWhole(numberOr(0, words, 2)) != 0;
    const int id = audio().play(words[0], loops, numberOr(1, words, 1), bus);
    const int before = forget(words[0]);
    // If the new sound got the same id as the old one, stopping the old would silence it.
    if (before != id) audio().stop(before);
    _playing[words[0]] = {id, loops};
}

void SceneSounds::onSetVolume(const VorbelNotifyData& data) {
    const auto words = data.words();
    if (words.size() < 2) return;
    const auto playing = _playing.find(words[0]);
    if (playing != _playing.end()) audio().setVolume(playing->second.id, zyream::readNumber(words[1]));
}

void SceneSounds::onStop(const VorbelNotifyData& data) {
    const auto words = data.words();
    if (!words.empty()) audio().stop(forget(_stopBy == StopBy::wholeText ? data.notifyParam : words[0]));
}

void SceneSounds::onFadeOut(const VorbelNotifyData& data) {
    const auto words = data.words();
    if (words.empty()) return;
    // Forgotten before it fades: if the file is played again meanwhile, that is a new sound and
    // the fade goes on.
    const int id = forget(words[0]);
    if (!audio().isPlaying(id)) return;

    const float seconds = numberOr(kFadeSeconds, words, 1);
    // From volume 0.8 in 2 seconds the speed is 0.4 a second. Zero or negative seconds become the
    // shortest fade, which also avoids dividing by zero.
    const float speed = audio().getVolume(id) / (seconds > 0 ? seconds : kShortestFade);
    _fading.insert(id);
    scheduler().every(this, fadeKey(id), 0, [this, id, speed](float passed) {
        const float volume = audio().getVolume(id) - speed * passed;
        audio().setVolume(id, volume);
        if (volume > kSilence) return;
        audio().stop(id);
        _fading.erase(id);
        // Cancelled last, as nothing that the timer captured is used after this.
        scheduler().cancel(this, fadeKey(id));
    });
}

int SceneSounds::forget(const std::string& file) {
    const auto playing = _playing.extract(file);
    return playing ? playing.mapped().id : Audio::kInvalid;
}

}   // namespace zyrutils
