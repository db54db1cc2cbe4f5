#pragma once

#include <cmath>
#include <cstdint>
#include <string>

// A WAV file with a tone of 440 Hz, or of nothing at volume 0.
inline std::string wavFile(double seconds, int rate = 48000, int channels = 2, double volume = 0.5) {
    const auto frames = uint32_t(std::lround(seconds * rate));
    const uint32_t size = frames * uint32_t(channels) * 2;
    std::string file;
    const auto number = [&](uint32_t value, int bytes) {
        for (int i = 0; i < bytes; ++i) file += char(value >> 8 * i);
    };
    file += "RIFF", number(36 + size, 4), file += "WAVEfmt ", number(16, 4), number(1, 2);
    number(uint32_t(channels), 2), number(uint32_t(rate), 4), number(uint32_t(rate * channels * 2), 4);
    number(uint32_t(channels * 2), 2), number(16, 2), file += "data", number(size, 4);
    for (uint32_t i = 0; i < frames; ++i)
        for (int c = 0; c < channels; ++c)
            number(uint32_t(std::lround(32767 * volume * std::cos(2 * M_PI * 440 * i / rate))), 2);
    return file;
}

// Frames of MPEG 1 layer III at 44,100 samples a second that hold nothing: 1152 samples each.
inline std::string silentMp3(int frames) {
    std::string file;
    for (int i = 0; i < frames; ++i) file += "\xFF\xFB\x90" + std::string(414, '\0');
    return file;
}
