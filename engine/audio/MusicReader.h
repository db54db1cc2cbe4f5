#pragma once

#include "engine/audio/Mixer.h"

#include <memory>
#include <span>

namespace engine {

// Decodes music piece by piece while it plays; as samples, a minute of it would take 11 MB. One thread at a time.
class MusicReader {
public:
    // Music that stays packed. Null unless `bytes` are a long Ogg Vorbis sound of the mixer's rate and channels.
    static std::shared_ptr<const SoundData> keepPacked(ByteSpan bytes);

    explicit MusicReader(std::shared_ptr<const SoundData> music);
    ~MusicReader();

    // The samples from frame `first` on, good until the next call. Going on from the last call is cheapest.
    // What can't be decoded is silence.
    std::span<const int16_t> read(size_t first, size_t frames);

private:
    struct File;

    std::shared_ptr<const SoundData> _music;
    std::unique_ptr<File> _file;
    std::vector<int16_t> _samples;
    size_t _next = 0;
};

}   // namespace engine
