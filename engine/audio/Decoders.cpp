/*
 * Picks a decoder by the first bytes of the content and brings what it gives into the mixer's
 * form: 16 bits, two channels, 48,000 frames a second. Each decoder describes its samples in a
 * `Raw`, whose `isFit` bounds rate, channels and length, and `convert` does the rest. Ogg can go
 * two ways past this: long music that `MusicReader` takes stays packed, and samples already in the
 * mixer's form are moved instead of copied. Whatever can't be read ends as null, which the
 * overload that takes a name logs.
 */
#include "engine/audio/Mixer.h"
#include "engine/audio/MusicReader.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

#include <SDL.h>
#include <mpg123.h>
#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstring>
#include <memory>
#include <utility>

namespace engine {

namespace {

// What a file says about itself must not fill the memory.
constexpr size_t kLongestSeconds = 600;
// 28,800,000 frames, or 115 MB once they are two channels of 16 bits.
constexpr size_t kMostFrames = kLongestSeconds * SoundData::kRate;

using Sound = std::shared_ptr<const SoundData>;

// Samples as a decoder gives them.
struct Raw {
    SDL_AudioFormat format = AUDIO_S16SYS;
    int rate = 0, channels = 0;

    bool isAsMixed() const { return format == AUDIO_S16SYS && rate == SoundData::kRate && channels == 2; }
    size_t frameSize() const { return size_t(channels) * SDL_AUDIO_BITSIZE(format) / 8; }
    bool isFit(size_t frames) const {
        // Length is limited in seconds too, since a low rate needs few frames: at 8,000 a second,
        // 4,800,000 frames are already 600 seconds and refused.
        return rate >= 4000 && rate <= 192000 && channels >= 1 && channels <= 8 && frames > 0 &&
               frames <= kMostFrames && frames / size_t(rate) < kLongestSeconds;
    }
};

Sound convert(const Raw& raw, const void* samples, size_t size) {
    const size_t frames = raw.frameSize() ? size / raw.frameSize() : 0;
    if (!raw.isFit(frames)) return nullptr;
    size = frames * raw.frameSize();

    auto sound = std::make_shared<SoundData>();
    if (raw.isAsMixed()) {
        sound->samples.resize(frames * 2);
        std::memcpy(sound->samples.data(), samples, size);
        return sound;
    }
    const std::unique_ptr<SDL_AudioStream, decltype(&SDL_FreeAudioStream)> stream(
        SDL_NewAudioStream(raw.format, uint8_t(raw.channels), raw.rate, AUDIO_S16SYS, 2, SoundData::kRate),
        SDL_FreeAudioStream);
    if (!stream || SDL_AudioStreamPut(stream.get(), samples, int(size)) != 0) return nullptr;
    // Without this the stream would hold back its last samples, waiting for more input.
    SDL_AudioStreamFlush(stream.get());
    // The exact length, so that loops don't limp.
    sound->samples.resize((frames * SoundData::kRate + size_t(raw.rate) / 2) / size_t(raw.rate) * 2);
    // The size above is rounded to the nearest frame: 1,000 frames at 22,050 become 2,177, so
    // 4,354 samples. Should the stream give fewer, the rest is silence.
    SDL_AudioStreamGet(stream.get(), sound->samples.data(), int(sound->samples.size() * sizeof(int16_t)));
    return sound;
}

// `size` bytes at `offset`, lowest first.
uint32_t numberAt(ByteSpan bytes, size_t offset, size_t size) {
    uint32_t number = 0;
    // The bytes 0x80, 0xBB give 0xBB80, which is 48,000.
    for (size_t i = 0; i < size; ++i) number |= uint32_t(bytes[offset + i]) << 8 * i;
    return number;
}

// --- Ogg Vorbis ---

size_t readOgg(void* to, size_t size, size_t count, void* from) {
    auto& rest = *static_cast<ByteSpan*>(from);
    const size_t taken = std::min(size * count, rest.size());
    if (taken) std::memcpy(to, rest.data(), taken);
    rest = rest.subspan(taken);
    return size ? taken / size : 0;
}

// As the head of the last page tells it; 0 without one.
size_t framesOfOgg(ByteSpan bytes) {
    constexpr size_t kPosition = 6;
    const size_t page = asText(bytes).rfind("OggS");
    // Without a page `rfind` gives the largest number, which fails the first test.
    return page < bytes.size() && page + kPosition + 4 <= bytes.size() ? numberAt(bytes, page + kPosition, 4) : 0;
}

Sound decodeOgg(ByteSpan bytes) {
    if (Sound music = MusicReader::keepPacked(bytes)) return music->frames() < kMostFrames ? music : nullptr;

    // Has to come before the file is opened: `readOgg` takes what it has read off the front of
    // this same `bytes`.
    const size_t length = framesOfOgg(bytes);
    OggVorbis_File file{};
    if (ov_open_callbacks(&bytes, &file, nullptr, 0, {readOgg, nullptr, nullptr, nullptr}) != 0) return nullptr;
    const std::unique_ptr<OggVorbis_File, decltype(&ov_clear)> closing(&file, ov_clear);

    const vorbis_info* info = ov_info(&file, -1);
    if (!info) return nullptr;
    const int channels = info->channels, heard = std::min(channels, 2);
    const Raw raw{AUDIO_S16SYS, int(info->rate), heard};
    if (!raw.isFit(1)) return nullptr;

    // The sound may be long: its samples get their room at once, and are not copied.
    std::vector<int16_t> samples;
    // The file's own length is just a hint: one that isn't fit gets no room ahead, and a wrong one
    // still decodes.
    if (raw.isFit(length)) samples.reserve(length * size_t(heard));
    int part = 0, firstPart = -1;
    int16_t buffer[4096];
    for (;;) {
        const long size = ov_read(&file, reinterpret_cast<char*>(buffer), sizeof buffer, 0, 2, 1, &part);
        if (size == OV_HOLE) continue;   // a damaged page; the sound goes on after it
        if (size <= 0) break;
        if (firstPart < 0) firstPart = part;
        if (part != firstPart) break;   // what is chained on may have other channels
        const size_t frames = size_t(size) / sizeof(int16_t) / size_t(channels);
        // Of more than two channels the first two are moved together in place. With six, frame 1
        // goes from 6 and 7 to 2 and 3; the source is ahead of the target, so nothing is
        // overwritten unread.
        for (size_t i = 1; channels > heard && i < frames; ++i)
            std::copy_n(buffer + i * size_t(channels), heard, buffer + i * size_t(heard));
        samples.insert(samples.end(), buffer, buffer + frames * size_t(heard));
        if (!raw.isFit(samples.size() / size_t(heard))) return nullptr;
    }
    if (raw.isAsMixed() && !samples.empty()) return std::make_shared<SoundData>(SoundData{std::move(samples)});
    return convert(raw, samples.data(), samples.size() * sizeof(int16_t));
}

// --- MP3 ---

Sound decodeMp3(ByteSpan bytes) {
    // A static local is set up once, even when several threads decode at the same time.
    static const bool ready = mpg123_init() == MPG123_OK;
    const std::unique_ptr<mpg123_handle, decltype(&mpg123_delete)> decoder(
        ready ? mpg123_new(nullptr, nullptr) : nullptr, mpg123_delete);
    mpg123_handle* mp3 = decoder.get();
    if (!mp3) return nullptr;
    mpg123_param(mp3, MPG123_ADD_FLAGS, MPG123_QUIET, 0);
    // Below, each rate is allowed again, but just as 16 bits: the decoder then keeps the file's
    // rate, and `convert` does the resampling.
    mpg123_format_none(mp3);
    const long* rates = nullptr;
    size_t count = 0;
    mpg123_rates(&rates, &count);
    for (size_t i = 0; i < count; ++i) mpg123_format(mp3, rates[i], MPG123_MONO | MPG123_STEREO, MPG123_ENC_SIGNED_16);
    if (mpg123_open_feed(mp3) != MPG123_OK || mpg123_feed(mp3, bytes.data(), bytes.size()) != MPG123_OK) return nullptr;

    Raw raw;
    Bytes samples;
    uint8_t buffer[16384];
    for (;;) {
        size_t size = 0;
        const int result = mpg123_read(mp3, buffer, sizeof buffer, &size);
        samples.insert(samples.end(), buffer, buffer + size);
        if (result == MPG123_NEW_FORMAT) {
            long rate = 0;
            int encoding = 0;
            if (raw.rate) break;   // another sound follows
            mpg123_getformat(mp3, &rate, &raw.channels, &encoding);
            raw.rate = int(rate);
            if (!raw.isFit(1)) return nullptr;
        } else if (result != MPG123_OK) {
            break;   // the end, or damage: what came so far can be heard
        }
        // The one more lets the first round pass, where the format is known but no samples have
        // come: `isFit` refuses 0 frames.
        if (raw.rate && !raw.isFit(samples.size() / raw.frameSize() + 1)) return nullptr;
    }
    return convert(raw, samples.data(), samples.size());
}

// --- WAV ---

SDL_AudioFormat wavFormat(uint32_t kind, uint32_t bits) {
    constexpr uint32_t kWhole = 1, kFloat = 3;
    if (kind == kFloat) return bits == 32 ? AUDIO_F32LSB : 0;
    if (kind != kWhole) return 0;
    return bits == 8 ? AUDIO_U8 : bits == 16 ? AUDIO_S16LSB : bits == 32 ? AUDIO_S32LSB : 0;
}

Sound decodeWav(ByteSpan bytes) {
    constexpr size_t kFileHead = 12, kPartHead = 8, kFormatSize = 16, kKindOfExtended = 24;
    constexpr uint32_t kExtended = 0xFFFE;
    // Format 0 means that no usable "fmt " part has come yet; a "data" part is then refused.
    Raw raw{0};
    for (size_t at = kFileHead; at + kPartHead <= bytes.size();) {
        const std::string_view name = asText(bytes.subspan(at, 4));
        const size_t size = numberAt(bytes, at + 4, 4);
        // A part that claims more than the file has is cut to what is there.
        const ByteSpan part = bytes.subspan(at + kPartHead, std::min(size, bytes.size() - at - kPartHead));
        if (name == "fmt " && part.size() >= kFormatSize) {
            uint32_t kind = numberAt(part, 0, 2);
            if (kind == kExtended && part.size() >= kKindOfExtended + 2) kind = numberAt(part, kKindOfExtended, 2);
            // The rate is held down so that it fits an int; `isFit` refuses anything above 192,000
            // anyway.
            raw = {wavFormat(kind, numberAt(part, 14, 2)), int(std::min(numberAt(part, 4, 4), 1000000u)),
                   int(numberAt(part, 2, 2))};
        } else if (name == "data") {
            return raw.format ? convert(raw, part.data(), part.size()) : nullptr;
        }
        // Parts begin at even places: one of 5 bytes takes 8 + 5 + 1 = 14.
        at += kPartHead + size + size % 2;
    }
    return nullptr;
}

}   // namespace

Sound decodeSound(ByteSpan bytes) {
    const std::string_view text = asText(bytes);
    if (bytes.size() < 4 || bytes.size() > INT32_MAX) return nullptr;
    if (text.starts_with("OggS")) return decodeOgg(bytes);
    if (text.starts_with("RIFF")) return decodeWav(bytes);
    // An MP3 begins with an ID3 tag or with a frame, whose first eleven bits are all set.
    if (text.starts_with("ID3") || (bytes[0] == 0xFF && bytes[1] >= 0xE0)) return decodeMp3(bytes);
    return nullptr;
}

Sound decodeSound(const std::string& name) {
    const Sound sound = decodeSound(files().bytes(name));
    if (!sound) log("The sound \"%s\" can't be read", name.c_str());
    return sound;
}

}   // namespace engine
