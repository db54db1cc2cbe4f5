/*
 * Turns png, jpeg and webp bytes into rows of 8-bit RGB or RGBA without gaps, and pixels into png
 * or webp. The leading bytes choose the library, the sides are checked before memory is taken for
 * the pixels, and an error text makes `decode` drop the pixels. libpng and libjpeg report errors
 * through a callback that must not return, so for these one function holds the setjmp and does the
 * work, while its caller owns the library's structs and frees them on either outcome. libwebp
 * answers with return values and needs no such pair.
 */
#include "engine/images/Decoders.h"

#include <jpeglib.h>
#include <png.h>
#include <webp/decode.h>
#include <webp/encode.h>

#include <algorithm>
#include <csetjmp>
#include <cstring>

namespace engine::images {

namespace {

// Beyond this no graphics side takes them; a broken or hostile header must not ask for gigabytes.
constexpr int kLongestSide = 16384;
// 67108864 pixels, at most 256 MiB as RGBA: 8192 x 8192 just fits, and so does 16384 x 4096, but
// not 16384 x 4097.
constexpr int64_t kMostPixels = int64_t(1) << 26;

// Both sides are bounded before they are multiplied, so the product can't overflow. Taking 64 bits
// also keeps the unsigned sizes of png and jpeg from arriving as negative numbers.
bool fits(int64_t width, int64_t height) {
    return width > 0 && height > 0 && width <= kLongestSide && height <= kLongestSide && width * height <= kMostPixels;
}

void reserve(Decoded& out, int width, int height, bool alpha) {
    out.width = width;
    out.height = height;
    out.alpha = alpha;
    // Sets the size, not just the capacity, since the libraries write through raw pointers. The
    // cast comes first so that the whole product is made in size_t; 3 x 2 with alpha gives 24
    // bytes.
    out.pixels.resize(size_t(width) * height * (alpha ? 4 : 3));
}

// --- png ---

struct PngSource {
    ByteSpan bytes;
    size_t offset = 0;
};

void readPngBytes(png_structp png, png_bytep to, png_size_t count) {
    auto* source = static_cast<PngSource*>(png_get_io_ptr(png));
    // `offset` never passes the size, so the subtraction can't wrap, whereas adding `count` to
    // `offset` might. png_error doesn't return, so nothing is copied after it.
    if (count > source->bytes.size() - source->offset) png_error(png, "ends too early");
    std::memcpy(to, source->bytes.data() + source->offset, count);
    source->offset += count;
}

// Serves reading and writing. The reason is copied into the caller's string before the jump,
// because libpng may have put it together in a local buffer that the jump discards.
void failPng(png_structp png, png_const_charp reason) {
    *static_cast<std::string*>(png_get_error_ptr(png)) = reason;
    png_longjmp(png, 1);
}

void ignorePngWarning(png_structp, png_const_charp) {}

// Errors jump back into this function, so it owns nothing that would need a destructor.
void readPngRows(png_structp png, png_infop info, PngSource& source, Decoded& out) {
    // A jump lands here with the reason already stored in `out.error`, which is how the caller
    // learns of it.
    if (setjmp(png_jmpbuf(png))) return;
    png_set_read_fn(png, &source, readPngBytes);
    png_read_info(png, info);
    const png_uint_32 width = png_get_image_width(png, info), height = png_get_image_height(png, info);
    if (!fits(width, height)) png_error(png, "too big");
    // These steps bring each colour type to 8-bit RGB or RGBA: palettes, low depths and
    // transparency chunks are expanded, 16 bits are scaled to 8, and gray becomes three channels.
    // A 16-bit gray picture with alpha thus goes from 2 channels to 4. They must be requested
    // before png_read_update_info, or the channel count below would still be the file's.
    png_set_expand(png);
    png_set_scale_16(png);
    png_set_gray_to_rgb(png);
    const int passes = png_set_interlace_handling(png);
    png_read_update_info(png, info);
    const int channels = png_get_channels(png, info);
    if (channels != 3 && channels != 4) png_error(png, "unknown channels");
    reserve(out, int(width), int(height), channels == 4);
    // An interlaced file takes 7 passes, others take one. Each pass adds to what the earlier ones
    // left, so it has to get the same rows again.
    for (int pass = 0; pass < passes; ++pass) {
        for (png_uint_32 y = 0; y < height; ++y)
            png_read_row(png, out.pixels.data() + size_t(y) * width * channels, nullptr);
    }
}

void decodePng(ByteSpan bytes, Decoded& out) {
    PngSource source{bytes};
    png_structp png = png_create_read_struct(PNG_LIBPNG_VER_STRING, &out.error, failPng, ignorePngWarning);
    png_infop info = png ? png_create_info_struct(png) : nullptr;
    if (info) {
        readPngRows(png, info, source, out);
    } else {
        out.error = "no memory";
    }
    png_destroy_read_struct(&png, &info, nullptr);
}

// --- jpeg ---

struct JpegErrors : jpeg_error_mgr {
    std::jmp_buf back;
    char reason[JMSG_LENGTH_MAX];
};

void failJpeg(j_common_ptr jpeg) {
    // `err` points to the base part of our JpegErrors, as set in `decodeJpeg`, so the cast finds
    // the jump buffer and the reason behind it.
    auto* errors = static_cast<JpegErrors*>(jpeg->err);
    errors->format_message(jpeg, errors->reason);
    std::longjmp(errors->back, 1);
}

// Warnings end here as well as traces: a jpeg that libjpeg can patch up, such as one cut short,
// still gives pixels and no error.
void ignoreJpegMessage(j_common_ptr, int) {}

bool readJpegRows(jpeg_decompress_struct& jpeg, JpegErrors& errors, ByteSpan bytes, Decoded& out) {
    if (setjmp(errors.back)) return false;
    // Comes after setjmp because creating can already fail through the callback. The caller hands
    // in a zeroed struct, so destroying it works even then.
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, bytes.data(), bytes.size());
    jpeg_read_header(&jpeg, TRUE);
    if (!fits(jpeg.image_width, jpeg.image_height)) {
        std::strcpy(errors.reason, "too big");
        return false;
    }
    // Reading the header sets a default here, so this must stand between the header and the start.
    // A gray picture comes out as three channels; a colour space that libjpeg can't turn into RGB
    // ends in `failJpeg`.
    jpeg.out_color_space = JCS_RGB;
    jpeg_start_decompress(&jpeg);
    reserve(out, int(jpeg.output_width), int(jpeg.output_height), false);
    // jpeg_read_scanlines moves `output_scanline` on by itself, and the next row's address follows
    // from it.
    while (jpeg.output_scanline < jpeg.output_height) {
        JSAMPROW row = out.pixels.data() + size_t(jpeg.output_scanline) * jpeg.output_width * 3;
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_decompress(&jpeg);
    return true;
}

void decodeJpeg(ByteSpan bytes, Decoded& out) {
    jpeg_decompress_struct jpeg{};
    JpegErrors errors{};
    // This fills in all the callbacks, so our own two have to be set after it.
    jpeg.err = jpeg_std_error(&errors);
    errors.error_exit = failJpeg;
    errors.emit_message = ignoreJpegMessage;
    if (!readJpegRows(jpeg, errors, bytes, out)) out.error = errors.reason;
    jpeg_destroy_decompress(&jpeg);
}

// --- webp ---

void decodeWebp(ByteSpan bytes, Decoded& out) {
    WebPBitstreamFeatures features;
    // Animations are refused, since the simple decoding calls below take single pictures only.
    if (WebPGetFeatures(bytes.data(), bytes.size(), &features) != VP8_STATUS_OK || features.has_animation) {
        out.error = "broken header";
        return;
    }
    if (!fits(features.width, features.height)) {
        out.error = "too big";
        return;
    }
    reserve(out, features.width, features.height, features.has_alpha);
    const auto decode = features.has_alpha ? WebPDecodeRGBAInto : WebPDecodeRGBInto;
    const int row = features.width * (features.has_alpha ? 4 : 3);
    if (!decode(bytes.data(), bytes.size(), out.pixels.data(), out.pixels.size(), row)) out.error = "broken content";
}

// --- writing ---

void appendPngBytes(png_structp png, png_bytep from, png_size_t count) {
    auto* bytes = static_cast<Bytes*>(png_get_io_ptr(png));
    bytes->insert(bytes->end(), from, from + count);
}

// Given a null instead, libpng would use its own flush, which takes the io pointer for a FILE.
void flushNothing(png_structp) {}

// `pixels` must hold width x height x 4 bytes, or x 3 without alpha; this isn't checked here.
// `out` belongs to the caller, so it survives a jump, with whatever was appended before it.
bool writePngRows(png_structp png, png_infop info, const Bytes& pixels, int width, int height, bool alpha, Bytes& out) {
    if (setjmp(png_jmpbuf(png))) return false;
    png_set_write_fn(png, &out, appendPngBytes, flushNothing);
    png_set_IHDR(png, info, width, height, 8, alpha ? PNG_COLOR_TYPE_RGB_ALPHA : PNG_COLOR_TYPE_RGB, PNG_INTERLACE_NONE,
                 PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_write_info(png, info);
    for (int y = 0; y < height; ++y) png_write_row(png, pixels.data() + size_t(y) * width * (alpha ? 4 : 3));
    png_write_end(png, info);
    return true;
}

bool startsWith(ByteSpan bytes, std::string_view text, size_t offset = 0) {
    return bytes.size() >= offset + text.size() && std::memcmp(bytes.data() + offset, text.data(), text.size()) == 0;
}

void swapRedAndBlue(Bytes& rgba) {
    for (size_t i = 0; i < rgba.size(); i += 4) std::swap(rgba[i], rgba[i + 2]);
}

}   // namespace

Kind kindOf(ByteSpan bytes) {
    if (startsWith(bytes, "\x89PNG\r\n\x1a\n")) return Kind::png;
    if (startsWith(bytes, "\xff\xd8\xff")) return Kind::jpeg;
    // RIFF also begins other kinds of file, so the name at offset 8 decides; the four bytes
    // between hold a length.
    if (startsWith(bytes, "RIFF") && startsWith(bytes, "WEBP", 8)) return Kind::webp;
    return Kind::none;
}

Decoded decode(ByteSpan bytes) {
    Decoded out;
    out.kind = kindOf(bytes);
    switch (out.kind) {
    case Kind::png: decodePng(bytes, out); break;
    case Kind::jpeg: decodeJpeg(bytes, out); break;
    case Kind::webp: decodeWebp(bytes, out); break;
    case Kind::none: out.error = bytes.empty() ? "no such file" : "neither png nor jpeg nor webp"; break;
    }
    // Only the pixels are dropped. Width and height may stay set after a late failure, so callers
    // have to test `error`.
    if (!out.error.empty()) out.pixels.clear();
    return out;
}

Bytes encodePng(const Bytes& pixels, int width, int height, bool alpha) {
    Bytes out;
    std::string error;
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, &error, failPng, ignorePngWarning);
    png_infop info = png ? png_create_info_struct(png) : nullptr;
    // After a failure `out` may hold the beginning of a file, hence the clearing. The reason in
    // `error` is not passed on.
    if (!info || !writePngRows(png, info, pixels, width, height, alpha, out)) out.clear();
    png_destroy_write_struct(&png, &info);
    return out;
}

Bytes encodeWebp(Bytes& rgba, int width, int height) {
    constexpr int kQuickest = 0;
    WebPConfig config;
    WebPPicture picture;
    if (!WebPConfigInit(&config) || !WebPConfigLosslessPreset(&config, kQuickest) || !WebPPictureInit(&picture))
        return {};
    config.exact = 1;   // else it would change what is clear
    WebPMemoryWriter writer;
    WebPMemoryWriterInit(&writer);
    // Lossless coding works on the argb words; without this flag the picture would count as YUV.
    picture.use_argb = 1;
    picture.argb = reinterpret_cast<uint32_t*>(rgba.data());
    picture.argb_stride = width;
    picture.width = width;
    picture.height = height;
    picture.writer = WebPMemoryWrite;
    picture.custom_ptr = &writer;
    Bytes out;
    // The encoder wants words of the form AARRGGBB, which a little-endian machine stores as B, G,
    // R, A. The bytes 10 20 30 FF become 30 20 10 FF and are read as FF102030. The second swap
    // runs after a failure too, so the caller gets the pixels back unchanged.
    swapRedAndBlue(rgba);   // as the encoder's words lie in memory
    if (WebPEncode(&config, &picture)) out.assign(writer.mem, writer.mem + writer.size);
    swapRedAndBlue(rgba);
    // Frees only what the picture allocated itself; `argb` was set by hand and remains the
    // caller's.
    WebPPictureFree(&picture);
    WebPMemoryWriterClear(&writer);
    return out;
}

void premultiply(Bytes& rgba) {
    for (size_t i = 0; i < rgba.size(); i += 4) {
        // With the added 1, full alpha multiplies by 256 and changes nothing, and alpha 0 gives 0.
        // At alpha 127 a value of 200 becomes 200 x 128 >> 8 = 100.
        const unsigned alpha = rgba[i + 3] + 1u;
        for (int channel = 0; channel < 3; ++channel) rgba[i + channel] = uint8_t(rgba[i + channel] * alpha >> 8);
    }
}

void unpremultiply(Bytes& rgba) {
    for (size_t i = 0; i < rgba.size(); i += 4) {
        // The same added 1 keeps the divisor above zero. At alpha 127, 100 goes back to 100 x 256
        // / 128 = 200, but so does what was 201, since the low bits are lost. The cap is for
        // colours above their alpha: 200 there would give 400.
        const unsigned alpha = rgba[i + 3] + 1u;
        for (int channel = 0; channel < 3; ++channel)
            rgba[i + channel] = uint8_t(std::min(255u, rgba[i + channel] * 256u / alpha));
    }
}

}   // namespace engine::images
