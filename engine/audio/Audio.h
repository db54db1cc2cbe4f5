#pragma once

#include "engine/audio/Mixer.h"

#include <functional>
#include <memory>
#include <string>

namespace engine {

// Plays sound files: ogg, mp3 and wav. Without a device, sounds keep their length on the engine's clock.
// Unknown ids do nothing.
//
// No frame waits for a sound: what isn't in memory is decoded by a thread and starts a moment later. Short sounds stay
// in memory once played, long ones only when they were preloaded.
class Audio {
public:
    static constexpr int kInvalid = -1;

    explicit Audio(bool device);
    ~Audio();

    // kInvalid when it can't.
    int play(const std::string& file, bool loop = false, float volume = 1, Bus bus = Bus::effects);
    void stop(int id);
    void stopAll();
    float getVolume(int id) const;   // 0 for an unknown or ended id, so that fades end
    void setVolume(int id, float volume);
    bool isPlaying(int id) const;
    void setMuted(Bus bus, bool on);   // its sounds go on unheard, also those that start meanwhile
    bool isMuted(Bus bus) const;

    void preload(const std::string& file, std::function<void(bool ok)> f = {});   // exactly once, later
    void forget(const std::string& file);

    // For the Runner.
    void step(float seconds);
    void pause();
    void resume();

private:
    struct State;
    std::unique_ptr<State> _state;
};

Audio& audio();

}   // namespace engine
