#pragma once

#include "samples/compiler/media/Tune.h"

#include <string>
#include <vector>

namespace samples {

// What a sound event does; `kits/sound/FORMAT.md` describes the files.
struct SoundEvent {
    std::string name;
    Tune tune;                             // to play, unless it has no notes
    std::string stops;                     // else the event whose sounds it ends
    std::string bus;                       // "music" or "effects"
    bool mutes = false, unmutes = false;   // the bus
    double volume = 1;
};

struct SoundBank {
    std::string name;
    std::vector<SoundEvent> events;
};

struct NamedTune {
    std::string name;
    Tune tune;
};

// sounds.json: "player" has the sounds that the game asks for by file name, "banks" the events:
//
//   "Play_pop": "C5 0.08 pluck"
//   "Play_song": {"play": ["C4 1 pluck, G4", "C3 2 hum"], "bus": "music", "loop": true, "volume": 0.7}
//   "Play_song_stop": {"stop": "Play_song"}, "muteBGM": {"mute": "music"}, "unmuteBGM": {"unmute": "music"}
struct SoundSource {
    std::vector<NamedTune> player;
    std::vector<SoundBank> banks;
};

SoundSource readSounds(const Value& source);

std::string bankFile(const SoundBank& bank);
std::string bankTable(const SoundBank& bank);   // the list of its events by name

}   // namespace samples
