/*
 * Moves a sound forward block by block and adds it to the mix, with its loudness sliding over the
 * block from the last value to the new one. The place moves on the same way when nobody hears it.
 * A heard voice that is stopped goes to `LeavingVoices`, which plays it for one more block down to
 * nothing.
 */
#include "engine/audio/Voice.h"

#include <algorithm>
#include <utility>

namespace engine {

bool Voice::play(float* samples, size_t frames, Loudness loudness) {
    if (!data) return true;
    const size_t length = data->frames();
    if (length == 0) return false;

    // A loop has no silence to begin with: its end rings on into its start.
    if (_loudness.left < 0) _loudness = loop ? Loudness{0, 0} : loudness;
    Loudness now = _loudness;
    const Loudness step{(loudness.left - now.left) / float(frames), (loudness.right - now.right) / float(frames)};
    _loudness = loudness;
    _isHeard = samples && loudness.left + loudness.right > 0;
    // A block that sinks to 0 is still mixed, or muting would click; the next silent one needs no
    // samples.
    const bool isMixed = _isHeard || (samples && now.left + now.right > 0);

    while (frames > 0) {
        if (_next == length) {
            if (!loop) return false;
            _next = 0;
        }
        // A sound of 500 frames in a block of 1,024 loops in steps of 500, 500 and 24.
        const size_t count = std::min(frames, length - _next);
        if (isMixed) {
            const int16_t* from = nextSamples(count);
            for (size_t i = 0; i < count; ++i) {
                *samples++ += float(*from++) * now.left / 32768;
                *samples++ += float(*from++) * now.right / 32768;
                now.left += step.left;
                now.right += step.right;
            }
        }
        _next += count;
        frames -= count;
    }
    return loop || _next < length;
}

void Voice::fadeAway(float* samples, size_t frames) {
    if (_isHeard) play(samples, frames, {0, 0});
}

const int16_t* Voice::nextSamples(size_t frames) {
    if (data->packed.empty()) return &data->samples[2 * _next];
    // Made when first heard, so muted music opens no decoder.
    if (!_music) _music = std::make_unique<MusicReader>(data);
    return _music->read(_next, frames).data();
}

void LeavingVoices::add(Voice voice) {
    if (voice.isHeard()) _voices.push_back(std::move(voice));
}

void LeavingVoices::fill(float* samples, size_t frames) {
    for (Voice& voice : _voices) voice.fadeAway(samples, frames);
    _voices.clear();
}

}   // namespace engine
