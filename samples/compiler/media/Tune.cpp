#include "samples/compiler/media/Tune.h"

#include "samples/compiler/media/Program.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <numbers>
#include <optional>
#include <sstream>

namespace samples {

namespace {

constexpr int kRate = 44100;
constexpr double kTurn = 2 * std::numbers::pi;

using Samples = std::vector<float>;

// The same noise in every build.
class Noise {
public:
    float next() {
        _state = _state * 1664525u + 1013904223u;
        return float(int32_t(_state)) / 2147483648.f;
    }

private:
    uint32_t _state = 12345;
};

// A tone and its overtones; each one dies away on its own.
struct Partial {
    double ratio, level, fade;   // seconds until a third is left
};

template <size_t N> Samples ring(double pitch, double seconds, const Partial (&partials)[N], double attack) {
    Samples samples(size_t(seconds * kRate));
    for (const Partial& partial : partials) {
        double hertz = pitch * partial.ratio;
        if (hertz > kRate / 2.5) continue;
        for (size_t i = 0; i < samples.size(); ++i) {
            double time = double(i) / kRate;
            samples[i] += float(partial.level * std::sin(kTurn * hertz * time) * std::exp(-time / partial.fade) *
                                std::min(1.0, time / attack) * std::min(1.0, (seconds - time) / 0.03));
        }
    }
    return samples;
}

// A nylon string: its sharpness is gone long before its tone.
Samples pluck(double pitch, double) {
    return ring(pitch, 1.6,
                {{1, 0.5, 0.55}, {2, 0.3, 0.36}, {3, 0.17, 0.24}, {4, 0.1, 0.16}, {5, 0.07, 0.11}, {7, 0.04, 0.06}},
                0.003);
}

Samples mallet(double pitch, double) {
    return ring(pitch, 0.9, {{1, 0.8, 0.22}, {3.93, 0.22, 0.06}, {9.2, 0.07, 0.02}}, 0.002);
}

Samples bell(double pitch, double) {
    return ring(pitch, 1.8, {{1, 0.55, 0.5}, {2, 0.2, 0.35}, {2.76, 0.14, 0.25}, {5.4, 0.07, 0.12}}, 0.002);
}

Samples hum(double pitch, double seconds) {
    Samples samples = ring(pitch, seconds + 0.5, {{1, 0.5, 99}, {2, 0.09, 99}, {1.004, 0.3, 99}}, 0.35);
    for (size_t i = 0; i < samples.size(); ++i)
        samples[i] *= float(std::min(1.0, double(samples.size() - i) / kRate / 0.6));
    return samples;
}

// Air that swells and sinks; the pitch is where its colour lies at the loudest moment.
Samples breath(double pitch, double seconds) {
    Samples samples(size_t(seconds * kRate));
    Noise noise;
    double low = 0, band = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        double swell = std::sin(std::numbers::pi * double(i) / double(samples.size()));
        double tune = 2 * std::sin(std::numbers::pi * pitch * (0.35 + 0.65 * swell) / kRate);
        low += tune * band;
        band += tune * (noise.next() - low - 0.7 * band);
        samples[i] = float(band * swell * swell);
    }
    return samples;
}

Samples tick(double pitch, double) {
    return ring(pitch, 0.08, {{1, 0.8, 0.012}, {2.4, 0.3, 0.006}}, 0.0005);
}

struct Instrument {
    std::string_view name;
    Samples (*play)(double pitch, double seconds);
};

constexpr Instrument kInstruments[] = {{"pluck", pluck}, {"mallet", mallet}, {"bell", bell},
                                       {"hum", hum},     {"breath", breath}, {"tick", tick}};

// "C5", "F#3", "Bb4": A4 has 440 hertz.
std::optional<double> pitchOf(std::string_view name) {
    static constexpr std::string_view kLetters = "C D EF G A B";
    size_t step = name.empty() || name[0] == ' ' ? std::string_view::npos : kLetters.find(name[0]);
    if (step == std::string_view::npos) return std::nullopt;
    int half = int(step);
    name.remove_prefix(1);
    if (name.starts_with('#') || name.starts_with('b')) {
        half += name[0] == '#' ? 1 : -1;
        name.remove_prefix(1);
    }
    if (name.size() != 1 || name[0] < '0' || name[0] > '9') return std::nullopt;
    return 440 * std::pow(2, (half + 12 * (name[0] - '0') - 57) / 12.0);
}

std::optional<double> numberOf(std::string_view word) {
    double number = 0;
    auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (error != std::errc() || end != word.data() + word.size()) return std::nullopt;
    return number;
}

void readPitches(const std::string& word, Tune::Note& note, const Value& source) {
    note.pitches.clear();
    if (word == "-") return;
    std::istringstream names(word);
    for (std::string name; std::getline(names, name, '+');) {
        auto pitch = pitchOf(name);
        if (!pitch) source.fail("\"" + name + "\" is no note");
        note.pitches.push_back(*pitch);
    }
}

void readVoice(const Value& source, Tune& tune) {
    Tune::Note note;
    std::istringstream notes(source.asText());
    for (std::string text; std::getline(notes, text, ',');) {
        std::istringstream words(text);
        std::string word;
        if (!(words >> word)) source.fail("a note is missing between commas");
        readPitches(word, note, source);
        bool timed = false;
        while (words >> word) {
            auto instrument = std::find_if(std::begin(kInstruments), std::end(kInstruments),
                                           [&](const Instrument& i) { return i.name == word; });
            if (instrument != std::end(kInstruments)) {
                note.instrument = int(instrument - std::begin(kInstruments));
                timed = true;
                continue;
            }
            auto number = numberOf(word);
            if (!number || *number <= 0) source.fail("\"" + word + "\" is neither a number nor an instrument");
            (timed ? note.volume : note.seconds) = *number;
            timed = true;
        }
        if (note.seconds <= 0 || note.seconds > 60) source.fail("the first note tells its seconds, 60 at most");
        tune.notes.push_back(note);
        note.start += note.seconds;
    }
    tune.seconds = std::max(tune.seconds, note.start);
}

Samples mixTune(const Tune& tune) {
    auto length = size_t(std::lround(tune.seconds * kRate));
    Samples mix(length);
    for (const auto& note : tune.notes) {
        for (double pitch : note.pitches) {
            Samples sound = kInstruments[note.instrument].play(pitch, note.seconds);
            auto start = size_t(note.start * kRate);
            if (!tune.loop) mix.resize(std::max(mix.size(), start + sound.size()));
            for (size_t i = 0; i < sound.size(); ++i) mix[(start + i) % mix.size()] += sound[i] * float(note.volume);
        }
    }
    return mix;
}

}   // namespace

Tune readTune(const Value& source) {
    Tune tune;
    if (source.isList())
        for (const Value& voice : source.items()) readVoice(voice, tune);
    else
        readVoice(source, tune);
    if (tune.notes.empty()) source.fail("a sound has at least one note");
    return tune;
}

std::string playTune(const Tune& tune) {
    Samples samples = mixTune(tune);
    std::string length = std::to_string(samples.size()) + "s";
    std::vector<std::string> command = {"sox", "-V1", "-t",   "f32", "-r", std::to_string(kRate),
                                        "-c",  "1",   "-",    "-C",  "5",  "-t",
                                        "ogg", "-",   "gain", "-12"};
    auto add = [&](std::initializer_list<const char*> words) {
        command.insert(command.end(), words.begin(), words.end());
    };
    if (tune.loop) {
        // Played twice, of which the second time is kept: it begins with the room's answer to the end.
        samples.insert(samples.end(), samples.begin(), samples.begin() + ptrdiff_t(samples.size()));
        add({"reverb", "35", "50", "70", "trim", length.c_str(), length.c_str(), "norm", "-9"});
    } else {
        std::string end = std::to_string(samples.size() + kRate * 15 / 100) + "s";
        add({"pad", "0", "0.15", "reverb", "18", "60", "40", "fade", "q", "0.002", end.c_str(), "0.15", "norm", "-5"});
    }
    return runProgram(command, {reinterpret_cast<const char*>(samples.data()), samples.size() * sizeof(float)});
}

}   // namespace samples
