#include "samples/compiler/media/Banks.h"

#include "kits/sound/NameHash.h"

#include <map>
#include <sstream>

namespace samples {

namespace {

std::string readBus(const Value& source) {
    if (source.asText() != "music" && source.asText() != "effects") source.fail("a bus is \"music\" or \"effects\"");
    return source.asText();
}

Tune readPlay(const Value& source) {
    if (!source.isObject()) return readTune(source);
    Tune tune = readTune(source.at("play"));
    tune.loop = source.boolOr("loop", false);
    return tune;
}

SoundEvent readEvent(const Value::Member& member) {
    const Value& source = member.value;
    SoundEvent event;
    event.name = member.name;
    event.bus = "effects";
    if (!source.isObject() || source.find("play")) {
        event.tune = readPlay(source);
        if (!source.isObject()) return event;
        if (const Value* bus = source.find("bus")) event.bus = readBus(*bus);
        event.volume = source.numberOr("volume", 1);
        if (event.volume < 0 || event.volume > 1) source.fail("\"volume\" lies between 0 and 1");
    } else if (const Value* stop = source.find("stop")) {
        event.stops = stop->asText();
    } else if (const Value* mute = source.find("mute")) {
        event.mutes = true;
        event.bus = readBus(*mute);
    } else {
        event.unmutes = true;
        event.bus = readBus(source.at("unmute"));
    }
    return event;
}

// The game finds an event by its number alone, whatever the bank.
void checkNames(const Value& banks) {
    std::map<uint32_t, std::string> known;
    for (const auto& bank : banks.members())
        for (const auto& event : bank.value.members())
            if (auto [other, fresh] = known.emplace(sound::nameHash(event.name), event.name); !fresh)
                event.value.fail("\"" + event.name + "\" has the same number as \"" + other->second + "\"");
    for (const auto& bank : banks.members())
        for (const auto& event : bank.value.members())
            if (const Value* stop = event.value.isObject() ? event.value.find("stop") : nullptr)
                if (!known.contains(sound::nameHash(stop->asText())))
                    stop->fail("there is no event \"" + stop->asText() + "\" to stop");
}

}   // namespace

SoundSource readSounds(const Value& source) {
    SoundSource sounds;
    for (const auto& sound : source.at("player").members())
        sounds.player.push_back({sound.name, readPlay(sound.value)});
    const Value& banks = source.at("banks");
    checkNames(banks);
    for (const auto& member : banks.members()) {
        SoundBank& bank = sounds.banks.emplace_back(SoundBank{member.name, {}});
        for (const auto& event : member.value.members()) bank.events.push_back(readEvent(event));
    }
    return sounds;
}

std::string bankFile(const SoundBank& bank) {
    std::ostringstream text;
    text << "{\"events\": {";
    const char* comma = "\n";
    for (const SoundEvent& event : bank.events) {
        text << comma << "  \"" << sound::nameHash(event.name) << "\": {";
        if (event.mutes || event.unmutes)
            text << (event.mutes ? "\"mute\"" : "\"unmute\"") << ": \"" << event.bus << "\"}";
        else if (!event.stops.empty())
            text << "\"stop\": " << sound::nameHash(event.stops) << "}";
        else
            text << "\"play\": \"" << event.name << ".ogg\", \"bus\": \"" << event.bus
                 << "\", \"loop\": " << (event.tune.loop ? "true" : "false") << ", \"volume\": " << event.volume << "}";
        comma = ",\n";
    }
    text << "}}\n";
    return text.str();
}

std::string bankTable(const SoundBank& bank) {
    std::ostringstream text;
    text << "Event\tID\tName\t\t\tWwise Object Path\tNotes\r\n";
    for (const SoundEvent& event : bank.events)
        text << "\t" << sound::nameHash(event.name) << "\t" << event.name << "\t\t\t\\" << bank.name << "\\"
             << event.name << "\t\r\n";
    text << "\r\n";
    return text.str();
}

}   // namespace samples
