#pragma once

#include "engine/audio/Mixer.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

namespace sound {

using engine::Bus;

// A sound file of a bank. It is decoded when it is first played, and stays until the bank goes; music, until it ends.
struct Media {
    enum class State { asleep, decoding, ready, broken };

    std::string file;
    State state = State::asleep;
    std::shared_ptr<const engine::SoundData> data;
};

// What the events of one file do; FORMAT.md describes it.
struct Bank {
    enum class Action { play, stop, mute, unmute };
    struct Event {
        Action action = Action::play;
        std::string group;                                     // whose switch chooses what is played; "": none
        std::map<std::string, std::shared_ptr<Media>> media;   // by the switch's value; "" for all others
        bool loop = false;
        float volume = 1;
        Bus bus = Bus::effects;
        uint32_t stopped = 0;   // the event whose sounds end

        std::shared_ptr<Media> mediaFor(const std::string& value) const;   // null: nothing is heard
    };

    std::unordered_map<uint32_t, Event> events;

    // `folder`, with "/" at its end, is where the sounds lie. Null when the text is no bank; single events that make
    // no sense are left out.
    static std::shared_ptr<Bank> parse(std::string_view text, const std::string& folder);
};

}   // namespace sound
