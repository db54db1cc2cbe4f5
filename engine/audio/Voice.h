#pragma once

#include "engine/audio/Mixer.h"
#include "engine/audio/MusicReader.h"

#include <memory>
#include <vector>

namespace engine {

// How loud a sound is on each side, 0 to 1.
struct Loudness {
    float left = 1, right = 1;
    Loudness operator*(float factor) const { return {left * factor, right * factor}; }
};

// One sound as it plays.
class Voice {
public:
    std::shared_ptr<const SoundData> data;   // null until it is decoded: the voice waits
    bool loop = false;

    // Goes on by `frames` and adds them to `samples`, which may be null: then nobody hears it. A change of loudness
    // takes the whole call, so that it doesn't click. False at its end.
    bool play(float* samples, size_t frames, Loudness loudness);

    // In place of `play`, for a voice that stops or pauses: one that is heard goes on for this call, and sinks to
    // nothing.
    void fadeAway(float* samples, size_t frames);
    bool isHeard() const { return _isHeard; }   // at the end of the last call

private:
    const int16_t* nextSamples(size_t frames);

    std::unique_ptr<MusicReader> _music;   // once packed music is heard
    size_t _next = 0;
    Loudness _loudness{-1, -1};   // none yet
    bool _isHeard = false;
};

// Sounds that are over for the game, but not yet for the ear: cut off in the middle of a wave, they would click.
class LeavingVoices {
public:
    void add(Voice voice);
    void fill(float* samples, size_t frames);   // the last that is heard of them

private:
    std::vector<Voice> _voices;
};

}   // namespace engine
