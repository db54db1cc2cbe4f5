#pragma once

#include "engine/audio/Mixer.h"

namespace engine {

// The sound device while it is open. Its thread asks the player, then the mixer's second input.
class Loudspeaker {
public:
    explicit Loudspeaker(MixerInput player);
    ~Loudspeaker();   // waits until the device's thread has ended

    bool isOpen() const { return _device != 0; }
    void pause(bool on);

private:
    static void fill(void* self, uint8_t* bytes, int size);

    MixerInput _player;
    uint32_t _device = 0;
};

}   // namespace engine
