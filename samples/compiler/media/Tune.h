#pragma once

#include "samples/compiler/Source.h"

#include <string>
#include <vector>

namespace samples {

// Small sounds written as notes: "C5 0.08 pluck, G5 0.1" is a C, then a G.
//
// A note is a pitch, or several joined by "+", or "-" for silence; the seconds until the next one; an
// instrument; a volume from 0 to 1. What a note leaves out stays as it was. Instruments: pluck (a soft
// string), mallet (wood), bell, hum (a quiet chord below), breath (moving air), tick.
struct Tune {
    struct Note {
        std::vector<double> pitches;   // in hertz; none in a pause
        double start = 0, seconds = 0, volume = 1;
        int instrument = 0;
    };

    std::vector<Note> notes;
    double seconds = 0;   // to the end of the last note's time; its sound may ring on
    bool loop = false;    // then the ringing goes on at the start, and no seam is heard
};

// `source` is a text, or a list of texts that sound together.
Tune readTune(const Value& source);

// The tune as an Ogg Vorbis file.
std::string playTune(const Tune& tune);

}   // namespace samples
