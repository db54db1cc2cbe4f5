#pragma once

#include "engine/audio/Limiter.h"
#include "engine/audio/Mixer.h"

#include <atomic>
#include <span>

namespace engine {

// The sound device while it is open. Its thread asks the player, then the mixer's second input.
class Loudspeaker {
public:
    explicit Loudspeaker(MixerInput player);
    ~Loudspeaker();   // waits until the device's thread has ended

    bool isOpen() const { return _device != 0; }
    void pause(bool on) { _isPaused = on; }   // the sound sinks and rises without a click

private:
    void fill(std::span<float> samples);

    MixerInput _player;
    uint32_t _device = 0;
    std::atomic<bool> _isPaused{false};

    // Of the device's thread.
    Limiter _limiter;
    bool _wasPaused = false;
};

}   // namespace engine
