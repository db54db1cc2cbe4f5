#include "engine/audio/Loudspeaker.h"

#include "engine/base/Log.h"

#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <mutex>
#include <utility>

namespace engine {

namespace {

constexpr int kFramesAtOnce = 1024;   // 21 ms

std::atomic<bool> isAnyOpen{false};

struct SecondInput {
    std::mutex mutex;   // held while it fills
    MixerInput fill;
};
SecondInput& secondInput() {
    static SecondInput input;
    return input;
}

}   // namespace

void setMixerInput(MixerInput fill) {
    const std::lock_guard lock(secondInput().mutex);
    secondInput().fill.swap(fill);
}

bool hasSoundDevice() {
    return isAnyOpen;
}

Loudspeaker::Loudspeaker(MixerInput player) : _player(std::move(player)) {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
        log("No sound: %s", SDL_GetError());
        return;
    }
    SDL_AudioSpec wanted{};
    wanted.freq = SoundData::kRate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = kFramesAtOnce;
    wanted.callback = fill;
    wanted.userdata = this;
    _device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (!_device) {
        log("No sound: %s", SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return;
    }
    isAnyOpen = true;
    pause(false);
}

Loudspeaker::~Loudspeaker() {
    if (!_device) return;
    isAnyOpen = false;
    SDL_CloseAudioDevice(_device);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Loudspeaker::pause(bool on) {
    if (_device) SDL_PauseAudioDevice(_device, on);
}

void Loudspeaker::fill(void* self, uint8_t* bytes, int size) {
    auto* samples = reinterpret_cast<float*>(bytes);
    const int count = size / int(sizeof(float));
    std::fill_n(samples, count, 0.f);
    static_cast<Loudspeaker*>(self)->_player(samples, count / 2);
    {
        const std::lock_guard lock(secondInput().mutex);
        if (secondInput().fill) secondInput().fill(samples, count / 2);
    }
    for (int i = 0; i < count; ++i) samples[i] = std::clamp(samples[i], -1.f, 1.f);
}

}   // namespace engine
