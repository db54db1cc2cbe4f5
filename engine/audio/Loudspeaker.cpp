/*
 * Opens the SDL device, whose thread then calls `fill` for each block: clear it, let the player
 * add its sounds, then the second input, then limit the sum. `pause` just sets a flag, which
 * `fill` compares with the block before to tell when to fade. The second input is shared by the
 * whole program and has its own mutex.
 */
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

void fade(std::span<float> samples, bool isRising) {
    for (size_t i = 0; i < samples.size(); ++i) {
        const float passed = float(i) / float(samples.size());
        samples[i] *= isRising ? passed : 1 - passed;
    }
}

}   // namespace

void setMixerInput(MixerInput fill) {
    const std::lock_guard lock(secondInput().mutex);
    // The old function moves into the parameter, so it is destroyed after the lock is released.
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
    wanted.callback = [](void* self, uint8_t* bytes, int size) {
        static_cast<Loudspeaker*>(self)->fill({reinterpret_cast<float*>(bytes), size_t(size) / sizeof(float)});
    };
    wanted.userdata = this;
    _device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (!_device) {
        log("No sound: %s", SDL_GetError());
        // `_device` is 0 here, so the destructor will return early and can't do this.
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return;
    }
    isAnyOpen = true;
    // SDL opens a device paused; from here on its thread may call `fill`.
    SDL_PauseAudioDevice(_device, false);
}

Loudspeaker::~Loudspeaker() {
    if (!_device) return;
    isAnyOpen = false;
    SDL_CloseAudioDevice(_device);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Loudspeaker::fill(std::span<float> samples) {
    std::ranges::fill(samples, 0.f);
    const bool isPaused = _isPaused, wasPaused = std::exchange(_wasPaused, isPaused);
    if (isPaused && wasPaused) return;

    const int frames = int(samples.size() / 2);
    _player(samples.data(), frames);
    {
        const std::lock_guard lock(secondInput().mutex);
        if (secondInput().fill) secondInput().fill(samples.data(), frames);
    }
    _limiter.apply(samples);
    // The first paused block is still played and sinks; the first one after a pause rises. Between
    // them the player isn't asked, so its voices keep their places.
    if (isPaused != wasPaused) fade(samples, wasPaused);
}

}   // namespace engine
