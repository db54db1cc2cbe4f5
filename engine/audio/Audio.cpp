/*
 * Each sound file gets one cache entry under its full path, and each playing of it a voice under
 * an id. A voice whose sound isn't in memory is registered without data, waits through `decode`,
 * and gets its data in `start`. The voices move on in one of two ways: `fill` mixes them on the
 * device's thread, or `goOn` counts them forward while no device is open. The mutex covers what
 * `fill` touches; the cache entries are used without it.
 */
#include "engine/audio/Audio.h"

#include "engine/app/EngineConfig.h"
#include "engine/app/Services.h"
#include "engine/audio/Loudspeaker.h"
#include "engine/audio/Voice.h"
#include "engine/base/Life.h"
#include "engine/base/Log.h"
#include "engine/files/FileCache.h"
#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/threads/Tasks.h"
#include "engine/threads/Worker.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <mutex>
#include <utility>
#include <vector>

namespace engine {

namespace {

constexpr double kShortSeconds = 10;   // such sounds stay in memory

using Sound = std::shared_ptr<const SoundData>;

// The full path, "" when there is no such file.
std::string pathOf(const std::string& file) {
    if (EngineConfig::isAndroidMp3ReplaceOgg()) {
        const std::string path = files().fullPath(paths::withoutEnding(file) + ".ogg");
        if (!path.empty()) return path;
    }
    return files().fullPath(file);
}

}   // namespace

struct Audio::State {
    struct File {
        Sound kept;
        std::weak_ptr<const SoundData> playing;   // a long sound, as long as somebody plays it
        bool isPreloaded = false;
        std::vector<std::function<void(const Sound&)>> waiting;   // while it is decoded

        // Null when nothing is kept and the last voice has let go of a long sound: the next `play`
        // then decodes it again.
        Sound data() const { return kept ? kept : playing.lock(); }
    };
    struct Playing {
        Voice voice;
        float volume = 1;
        Bus bus = Bus::effects;
        bool isNew = true;   // its first frame is its time 0
    };

    FileCache<std::map<std::string, std::shared_ptr<File>>> files;   // by full path
    Worker decoder;
    int lastId = 0;
    double passed = 0;   // samples that the engine's clock went on, and that no voice has played yet

    std::mutex mutex;   // of what the device's thread plays
    std::map<int, Playing> playing;
    LeavingVoices leaving;
    std::array<bool, 2> muted{};   // by bus

    std::unique_ptr<Loudspeaker> loudspeaker;
    Life life;

    std::shared_ptr<File> fileAt(const std::string& path) {
        auto& file = (*files)[path];
        if (!file) file = std::make_shared<File>();
        return file;
    }

    void decode(const std::string& path, const std::shared_ptr<File>& file, std::function<void(const Sound&)> f) {
        file->waiting.push_back(std::move(f));
        // The first who asks starts the decoder. A second `play` of the same file meanwhile makes
        // the list two long and just waits for the same result.
        if (file->waiting.size() > 1) return;
        auto sound = std::make_shared<Sound>();
        decoder.add([path, sound] { *sound = decodeSound(path); }, life.guard([file, sound] {
            file->playing = *sound;
            // `isPreloaded` is read when decoding is done, so a `preload` that comes meanwhile
            // still counts.
            if (*sound && (file->isPreloaded || (*sound)->seconds() <= kShortSeconds)) file->kept = *sound;
            // The list is emptied before the calls, so a callback that asks for this file again
            // can't change the list being walked.
            for (const auto& f : std::exchange(file->waiting, {})) f(*sound);
        }));
    }

    void start(int id, const Sound& sound) {
        const std::lock_guard lock(mutex);
        const auto found = playing.find(id);
        if (found == playing.end()) return;
        if (sound) {
            found->second.voice.data = sound;
        } else {
            playing.erase(found);
        }
    }

    // Lets all go on; those for which `play` answers false are over. The caller holds the mutex.
    template <class F> void playAll(F play) {
        for (auto each = playing.begin(); each != playing.end();)
            each = play(each->second) ? std::next(each) : playing.erase(each);
    }

    // On the device's thread.
    void fill(float* samples, int frames) {
        const std::lock_guard lock(mutex);
        int heard = 0;
        playAll([&](Playing& p) {
            const Loudness loudness = Loudness() * (muted[size_t(p.bus)] ? 0 : p.volume);
            // Ids are walked in rising order, so the 64 oldest voices are mixed, those still
            // waiting for data counted too. From the 65th on they get null and just move on.
            return p.voice.play(++heard > kMostHeard ? nullptr : samples, size_t(frames), loudness);
        });
        leaving.fill(samples, size_t(frames));
    }

    void goOn(float seconds) {
        // The rounding error is carried over: 484.8 samples make 485 frames and leave -0.2 for the
        // next step, so the sounds don't drift from the clock.
        passed += double(seconds) * SoundData::kRate;
        const long frames = std::lround(passed);
        passed -= double(frames);
        if (frames <= 0) return;
        const std::lock_guard lock(mutex);
        playAll([&](Playing& p) {
            // A voice without data stays new, since the test for data comes first. Once it has
            // some, its first step is skipped and not counted as time played.
            if (!p.voice.data || std::exchange(p.isNew, false)) return true;
            return p.voice.play(nullptr, size_t(frames), {});
        });
    }
};

Audio::Audio(bool device) : _state(std::make_unique<State>()) {
    if (!device) return;
    State* state = _state.get();
    _state->loudspeaker = std::make_unique<Loudspeaker>([state](float* to, int frames) { state->fill(to, frames); });
}

Audio::~Audio() {
    // Closing the device waits for its thread, which holds a bare pointer to the state. So this
    // comes before the state's members go.
    _state->loudspeaker = nullptr;
}

int Audio::play(const std::string& file, bool loop, float volume, Bus bus) {
    const std::string path = pathOf(file);
    if (path.empty()) {
        log("There is no sound \"%s\"", file.c_str());
        return kInvalid;
    }
    const auto known = _state->fileAt(path);
    const Sound sound = known->data();
    const int id = ++_state->lastId;
    {
        const std::lock_guard lock(_state->mutex);
        State::Playing& playing = _state->playing[id];
        playing.voice.data = sound;
        playing.voice.loop = loop;
        playing.volume = std::clamp(volume, 0.f, 1.f);
        playing.bus = bus;
    }
    // The voice must be in the map by now, since `start` drops the result for an id it can't find;
    // and the lock must be free, since `start` takes it.
    if (!sound) _state->decode(path, known, [this, id](const Sound& decoded) { _state->start(id, decoded); });
    return id;
}

void Audio::stop(int id) {
    const std::lock_guard lock(_state->mutex);
    if (auto stopped = _state->playing.extract(id)) _state->leaving.add(std::move(stopped.mapped().voice));
}

void Audio::stopAll() {
    const std::lock_guard lock(_state->mutex);
    for (auto& [id, stopped] : _state->playing) _state->leaving.add(std::move(stopped.voice));
    _state->playing.clear();
}

float Audio::getVolume(int id) const {
    const std::lock_guard lock(_state->mutex);
    const auto found = _state->playing.find(id);
    return found == _state->playing.end() ? 0 : found->second.volume;
}

void Audio::setVolume(int id, float volume) {
    const std::lock_guard lock(_state->mutex);
    const auto found = _state->playing.find(id);
    if (found != _state->playing.end()) found->second.volume = std::clamp(volume, 0.f, 1.f);
}

bool Audio::isPlaying(int id) const {
    const std::lock_guard lock(_state->mutex);
    return _state->playing.contains(id);
}

void Audio::setMuted(Bus bus, bool on) {
    const std::lock_guard lock(_state->mutex);
    _state->muted[size_t(bus)] = on;
}

bool Audio::isMuted(Bus bus) const {
    const std::lock_guard lock(_state->mutex);
    return _state->muted[size_t(bus)];
}

void Audio::preload(const std::string& file, std::function<void(bool ok)> f) {
    if (!f) f = [](bool) {};
    const std::string path = pathOf(file);
    if (path.empty()) {
        log("There is no sound \"%s\"", file.c_str());
        runOnEngineThread([f = std::move(f)] { f(false); });
        return;
    }
    const auto known = _state->fileAt(path);
    known->isPreloaded = true;
    if (const Sound sound = known->data()) {
        // A long sound that is held just by its voices would go with the last of them; from here
        // on the entry holds it too.
        known->kept = sound;
        runOnEngineThread([f = std::move(f)] { f(true); });
    } else {
        _state->decode(path, known, [f = std::move(f)](const Sound& decoded) { f(decoded != nullptr); });
    }
}

void Audio::forget(const std::string& file) {
    // Voices hold their own reference and play on. A decode under way holds the entry itself, and
    // still starts its voices.
    _state->files->erase(pathOf(file));
}

void Audio::step(float seconds) {
    // With an open device its thread moves the voices; doing it here too would make them end too
    // early.
    if (!_state->loudspeaker || !_state->loudspeaker->isOpen()) _state->goOn(seconds);
}

void Audio::pause() {
    if (_state->loudspeaker) _state->loudspeaker->pause(true);
}

void Audio::resume() {
    if (_state->loudspeaker) _state->loudspeaker->pause(false);
}

Audio& audio() {
    return *services()->audio;
}

}   // namespace engine
