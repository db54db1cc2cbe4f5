#pragma once

#include "engine/base/Bytes.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// The player turns these off and on, each by itself.
enum class Bus { music, effects };

constexpr int kMostHeard = 64;   // of one player's sounds; more at once would only be noise, and go on unheard

// A whole sound in memory: 48,000 samples a second, left and right in turn.
struct SoundData {
    static constexpr int kRate = 48000;

    std::vector<int16_t> samples;
    Bytes packed = {};   // of music, in place of samples: its file, for a MusicReader
    size_t packedFrames = 0;

    size_t frames() const { return packed.empty() ? samples.size() / 2 : packedFrames; }
    double seconds() const { return double(frames()) / kRate; }
};

// Decodes ogg, mp3 or wav, told by content; null when it can't be read. Any thread.
std::shared_ptr<const SoundData> decodeSound(const std::string& name);
std::shared_ptr<const SoundData> decodeSound(ByteSpan bytes);

// What comes out of the loudspeaker. Besides the engine's own player a second source can be mixed in.
// `fill` adds to `frames` pairs of samples on the device's thread.
using MixerInput = std::function<void(float* samples, int frames)>;
void setMixerInput(MixerInput fill);   // waits until a running call of the old one has ended
bool hasSoundDevice();

}   // namespace engine
