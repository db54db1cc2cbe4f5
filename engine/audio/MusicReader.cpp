/*
 * Keeps long music as the bytes of its file and decodes it in pieces. `keepPacked` decides whether
 * a file qualifies, by opening it once; a reader opens it again and keeps it open. vorbisfile
 * reads through the callbacks of `File`, which walk the bytes in memory like a file with a
 * position.
 */
#include "engine/audio/MusicReader.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstdio>
#include <cstring>

namespace engine {

namespace {

constexpr int64_t kFewestFrames = 10 * SoundData::kRate;

}   // namespace

// Ogg Vorbis in memory, open for seeking.
struct MusicReader::File {
    explicit File(ByteSpan content) : bytes(content) {
        isOpen = ov_open_callbacks(this, &vorbis, nullptr, 0, {read, seek, nullptr, tell}) == 0;
    }
    // vorbisfile holds the address of this object, so it must stay where it is.
    File(const File&) = delete;
    File& operator=(const File&) = delete;
    ~File() {
        if (isOpen) ov_clear(&vorbis);
    }

    static size_t read(void* to, size_t size, size_t count, void* self) {
        File& file = *static_cast<File*>(self);
        const size_t taken = std::min(size * count, file.bytes.size() - file.position);
        if (taken) std::memcpy(to, file.bytes.data() + file.position, taken);
        file.position += taken;
        return size ? taken / size : 0;
    }

    static int seek(void* self, ogg_int64_t offset, int whence) {
        File& file = *static_cast<File*>(self);
        const auto from = ogg_int64_t(whence == SEEK_CUR ? file.position : whence == SEEK_END ? file.bytes.size() : 0);
        // Tested before adding, so nothing overflows. In 100 bytes at position 40, an offset of 60
        // reaches the end and is allowed; 61 is refused.
        if (offset < -from || offset > ogg_int64_t(file.bytes.size()) - from) return -1;
        file.position = size_t(from + offset);
        return 0;
    }

    static long tell(void* self) { return long(static_cast<File*>(self)->position); }

    ByteSpan bytes;
    size_t position = 0;
    OggVorbis_File vorbis{};
    bool isOpen = false;
};

std::shared_ptr<const SoundData> MusicReader::keepPacked(ByteSpan bytes) {
    File file(bytes);
    if (!file.isOpen || ov_streams(&file.vorbis) != 1) return nullptr;
    const vorbis_info* info = ov_info(&file.vorbis, -1);
    const int64_t frames = ov_pcm_total(&file.vorbis, -1);
    // A failed `ov_pcm_total` gives a negative number, which counts as too short here.
    if (!info || info->rate != SoundData::kRate || info->channels != 2 || frames < kFewestFrames) return nullptr;
    auto music = std::make_shared<SoundData>();
    music->packed.assign(bytes.begin(), bytes.end());
    music->packedFrames = size_t(frames);
    return music;
}

// `_file` looks into the bytes that `_music` owns, so `_music` is declared first: it is set up
// before and goes after.
MusicReader::MusicReader(std::shared_ptr<const SoundData> music) :
    _music(std::move(music)), _file(std::make_unique<File>(_music->packed)) {}

MusicReader::~MusicReader() = default;

std::span<const int16_t> MusicReader::read(size_t first, size_t frames) {
    _samples.assign(2 * frames, 0);
    // Calls for 1,024 frames at 0 and then at 1,024 need no seek between them; a loop's jump back
    // to 0 does.
    if (!_file->isOpen || (first != _next && ov_pcm_seek(&_file->vorbis, ogg_int64_t(first)) != 0)) return _samples;
    _next = first + frames;
    std::span<char> room(reinterpret_cast<char*>(_samples.data()), _samples.size() * sizeof(int16_t));
    while (!room.empty()) {
        // One call may give less than the room holds, so it takes several to fill it.
        const long size = ov_read(&_file->vorbis, room.data(), int(room.size()), 0, 2, 1, nullptr);
        if (size == OV_HOLE) continue;   // a damaged page; the sound goes on after it
        if (size <= 0) break;
        room = room.subspan(size_t(size));
    }
    return _samples;
}

}   // namespace engine
