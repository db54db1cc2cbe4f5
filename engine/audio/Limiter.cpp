#include "engine/audio/Limiter.h"

#include "engine/audio/Mixer.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// Of the whole gain in each frame: so slow that it doesn't follow single waves.
constexpr float kRecovery = 2.f / SoundData::kRate;

}   // namespace

void Limiter::apply(std::span<float> samples) {
    for (size_t i = 0; i + 1 < samples.size(); i += 2) {
        const float peak = std::max({std::abs(samples[i]), std::abs(samples[i + 1]), 1.f});
        _gain = std::min(_gain + kRecovery, 1 / peak);
        samples[i] *= _gain;
        samples[i + 1] *= _gain;
    }
}

}   // namespace engine
