#pragma once

#include "engine/audio/Voice.h"
#include "engine/threads/Worker.h"
#include "kits/sound/Bank.h"
#include "kits/sound/Types.h"

#include <array>
#include <map>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace sound {

// All that sounds through banks, from the start of the sound engine to its end.
//
// Every event that was accepted ends with exactly one callback: when its sound is over, after a stop with its fade,
// when its bank or its object goes, at the latest when the player does. Events that only stop or mute end at the next
// render. Callbacks come in the order of the ends, on a thread of the player's own.
//
// Sounds play on the engine's mixer. Without a device they only keep their length on the engine's clock.
class Player {
public:
    Player();
    ~Player();   // no callback comes afterwards

    AKRESULT load(const std::string& file, uint32_t& id);
    AKRESULT unload(const std::string& file);
    uint32_t loadLater(const std::string& file, BankCallback callback, void* cookie);
    void unloadLater(const std::string& file, BankCallback callback, void* cookie);

    void addObject(Object object);   // one that is there stays as it is
    bool removeObject(Object object);
    void setDefaultListeners(std::set<Object> listeners);
    bool addListener(Object object, Object listener);
    bool removeListener(Object object, Object listener);
    bool setPosition(Object object, const AkSoundPosition& position);

    // The number of what plays now; 0 when no loaded bank has the event, or there is no such object.
    uint32_t post(uint32_t event, Object object, EventCallback callback, void* cookie);
    void stop(uint32_t playing, int fadeMilliseconds);
    void stopAll(Object object);

    bool setSwitch(const std::string& group, const std::string& value, Object object);
    void setState(const std::string& group, const std::string& value);
    bool setParameter(const std::string& name, float value, Object object);
    bool setParameterOf(uint32_t playing, const std::string& name, float value);

    void render();   // time goes on, and ends are reported
    void suspend();
    void wake();

    // What was set last.
    std::string getSwitch(const std::string& group, Object object) const;
    std::string getState(const std::string& group) const;
    std::optional<float> getParameter(const std::string& name, Object object) const;
    std::optional<float> getParameterOf(uint32_t playing, const std::string& name) const;
    std::optional<AkSoundPosition> getPosition(Object object) const;
    bool isMuted(Bus bus) const;
    bool hasBank(const std::string& name) const;

    // For the mixer: adds what is heard now.
    void fill(float* samples, int frames);

private:
    struct Emitter {
        std::set<Object> listeners;
        std::optional<AkSoundPosition> position;   // none: in the middle
        std::map<std::string, std::string> switches;
        std::map<std::string, float> parameters;
    };
    struct Post {
        PostedEvent event;
        EventCallback callback = nullptr;
        void* cookie = nullptr;
    };
    struct Playing {
        Post post;
        std::shared_ptr<const Bank> bank;
        const Bank::Event* event = nullptr;
        std::shared_ptr<Media> media;   // null: nothing is heard
        engine::Voice voice;
        long fade = 0, fadeLeft = 0;   // in samples; no fade: 0
        std::map<std::string, float> parameters;
        bool isOver = false;
    };

    void decode(const std::shared_ptr<Media>& media);
    void forgetUnlessPlayed(Media& media);
    static void fadeOut(Playing& playing, int fadeMilliseconds);
    void act(const Bank::Event& event);   // what it does besides playing
    void goOn(Playing& playing, float* samples, size_t frames);
    engine::Loudness loudnessOf(const Playing& playing) const;
    void report(std::vector<Post> ended);

    mutable std::mutex _mutex;   // of all that follows up to the threads
    std::map<uint32_t, std::shared_ptr<Bank>> _banks;
    std::map<Object, Emitter> _emitters;
    std::set<Object> _defaultListeners;
    std::map<uint32_t, Playing> _playing;
    engine::LeavingVoices _leaving;
    std::map<std::string, std::string> _states;
    std::array<bool, 2> _muted{};   // by bus
    bool _isSuspended = false;
    double _time = 0, _owed = 0;   // of the last render; samples that no sound has played yet

    const bool _hasDevice;
    engine::Worker _decoder, _reporter;
};

}   // namespace sound
