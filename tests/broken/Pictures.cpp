/*
 * Encodes a small pattern as png, webp and jpeg, writes a sprite sheet's property list, and reads
 * damaged forms of both. Pictures are decoded and the result is checked for agreement between its
 * size, pixels and error, with an abort if they do not fit. Sheets are added to and removed from a
 * frame store of their own in changing order, with frames looked up and drawn from in between.
 */
#include "tests/broken/Pictures.h"

#include "engine/files/Files.h"
#include "engine/images/Decoders.h"
#include "engine/sprites/FramePicture.h"
#include "engine/textures/SpriteFrames.h"

#include <cstdlib>
#include <jpeglib.h>
#include <webp/encode.h>
#include <zlib.h>

using namespace engine;

namespace {

Bytes bytesOf(std::string_view text) {
    return {text.begin(), text.end()};
}

Bytes someJpeg(int side, bool progressive) {
    jpeg_compress_struct jpeg{};
    jpeg_error_mgr errors{};
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    unsigned char* out = nullptr;
    unsigned long size = 0;
    // With a null buffer libjpeg allocates one itself. The final pointer and size are there only
    // after jpeg_finish_compress(), and the buffer is the caller's to free.
    jpeg_mem_dest(&jpeg, &out, &size);
    jpeg.image_width = jpeg.image_height = JDIMENSION(side);
    jpeg.input_components = 3;
    jpeg.in_color_space = JCS_RGB;
    // Derives its settings from the colour space, which therefore has to be set before. The
    // progressive script comes after, or the defaults would undo it.
    jpeg_set_defaults(&jpeg);
    if (progressive) jpeg_simple_progression(&jpeg);
    jpeg_start_compress(&jpeg, TRUE);
    for (int y = 0; y < side; ++y) {
        Bytes row;
        for (int x = 0; x < side * 3; ++x) row.push_back(uint8_t(x * y));
        JSAMPROW line = row.data();
        jpeg_write_scanlines(&jpeg, &line, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    const Bytes bytes(out, out + size);
    free(out);
    return bytes;
}

Bytes someWebp(const Bytes& rgba, int side, bool lossless) {
    uint8_t* out = nullptr;
    // The stride is in bytes, four to a pixel. The buffer belongs to libwebp's allocator, so it is
    // copied and given back with WebPFree.
    const size_t size = lossless ? WebPEncodeLosslessRGBA(rgba.data(), side, side, side * 4, &out)
                                 : WebPEncodeRGBA(rgba.data(), side, side, side * 4, 80, &out);
    const Bytes bytes(out, out + size);
    WebPFree(out);
    return bytes;
}

void check(const images::Decoded& picture) {
    const size_t wanted = size_t(picture.width) * size_t(picture.height) * (picture.alpha ? 4 : 3);
    // A picture without an error needs exactly its bytes and at least one: 20 by 20 makes 1600
    // with alpha and 1200 without. A picture with an error must bring no pixels.
    if (picture.error.empty() ? picture.pixels.size() != wanted || wanted == 0 : !picture.pixels.empty()) std::abort();
}

// A png whose checksums fit, or nothing behind them would ever be tried.
Bytes withChecksums(ByteSpan bytes) {
    Bytes png(bytes.begin(), bytes.end());
    const auto number = [&](size_t at) {
        return uint32_t(png[at]) << 24 | uint32_t(png[at + 1]) << 16 | uint32_t(png[at + 2]) << 8 | png[at + 3];
    };
    // Chunks follow the 8 byte signature: length, type, data, checksum. A first chunk of 13 data
    // bytes starts at 8 and has its checksum at 29, taken over the 17 bytes of type and data; the
    // next starts at 33.
    for (size_t at = 8; at + 12 <= png.size();) {
        const size_t end = at + 8 + number(at);
        // A length that points past the end stops the walk, and the bytes from there on stay as
        // they are.
        if (end + 4 > png.size()) break;
        const auto checksum = uint32_t(crc32_z(0, &png[at + 4], end - at - 4));
        for (int i = 0; i < 4; ++i) png[end + i] = uint8_t(checksum >> (24 - 8 * i));
        at = end + 4;
    }
    return png;
}

}   // namespace

std::vector<Bytes> pictureSamples() {
    constexpr int kSide = 20;
    Bytes rgba;
    for (int i = 0; i < kSide * kSide * 4; ++i) rgba.push_back(uint8_t(i * i >> 3));
    return {images::encodePng(rgba, kSide, kSide, true),
            images::encodePng(Bytes(rgba.begin(), rgba.begin() + kSide * kSide * 3), kSide, kSide, false),
            someWebp(rgba, kSide, true),
            someWebp(rgba, kSide, false),
            someJpeg(kSide, false),
            someJpeg(kSide, true)};
}

void readPicture(ByteSpan bytes) {
    check(images::decode(bytes));
    // The plain bytes are tried first, for the way a wrong checksum is met, and then the mended
    // copy, for what lies behind.
    if (images::kindOf(bytes) == images::Kind::png) check(images::decode(withChecksums(bytes)));
}

std::vector<Bytes> sheetSamples() {
    // Two spellings of a frame's keys, mixed in one sheet. "a.png" also claims "b.png" as an
    // alias, which is a frame of its own there, so the names collide.
    const Dict newer{{"spriteOffset", "{1,-2}"},
                     {"spriteSize", "{3,4}"},
                     {"spriteSourceSize", "{9,9}"},
                     {"textureRect", "{{1,2},{3,4}}"},
                     {"textureRotated", true},
                     {"scaleRatio", 0.5},
                     {"aliases", ValueList{"b.png", "c.png"}}};
    const Dict older{{"frame", "{{1,2},{3,4}}"}, {"offset", "{0,1}"}, {"rotated", false}, {"sourceSize", "{5,6}"}};
    return {bytesOf(plist::write(Dict{
        {"frames", Dict{{"a.png", newer}, {"b.png", older}, {"d.png", older}}},
        {"metadata", Dict{{"format", 3}, {"textureFileName", "a.webp"}, {"plist", "a.plist"}, {"scaleRatio", 2}}},
    }))};
}

void readSheet(ByteSpan bytes) {
    const Dict sheet = plist::parse(asText(bytes)).toDict();
    // A single pixel is enough: the rectangles of the sheet reach beyond it, and that case is
    // wanted here too.
    const uint8_t pixel[4] = {};
    Texture* texture = Texture::fromPixels(pixel, 1, 1, {1, 1}, true);
    SpriteFrames frames;
    for (int round = 0; round < 2; ++round) {
        frames.addFrames(sheet, texture);
        for (const char* name : {"a.png", "b.png", "c.png", "d.png"})
            if (const SpriteFrame* frame = frames.find(name, {"x/a.plist"})) (void)FramePicture(*frame, {7, 7}, true);
        // Taken out singly first, so that removing the sheet's frames meets a name that is already
        // gone. The second round then adds everything again after a removal.
        frames.remove("b.png");
        frames.removeFrames(sheet);
    }
    frames.addFrames(sheet, texture);
    frames.removeUnused();
    // Comes after removeUnused(), so the sheet is removed by name when some or all of its frames
    // may have gone.
    frames.removeSheet("a.plist");
    releaseList::drain();
}
