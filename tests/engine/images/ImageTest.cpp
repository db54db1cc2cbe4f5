/*
 * Checks that Image tells PNG, WebP and JPEG by their bytes, delivers the expected pixels and
 * refuses broken input. The samples are encoded here with the engine's own PNG writer, libjpeg and
 * libwebp, so both sides of each comparison are known. Whether PNG colours are multiplied by alpha
 * is a setting shared by all images, and the test that changes it has to change it back. Tests
 * that make images end by draining the release list.
 */
#include "engine/images/Image.h"
#include "tests/support/Pictures.h"

#include <gtest/gtest.h>
#include <jpeglib.h>
#include <webp/encode.h>

#include <cstdlib>

using namespace engine;

namespace {

Bytes pixelsOf(std::initializer_list<uint8_t> values) {
    return Bytes(values);
}

std::string jpegOfGrey(int width, int height) {
    jpeg_compress_struct jpeg{};
    jpeg_error_mgr errors{};
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    unsigned char* out = nullptr;
    unsigned long size = 0;
    // libjpeg allocates the buffer and sets out and size for good only in jpeg_finish_compress.
    // The caller has to free it.
    jpeg_mem_dest(&jpeg, &out, &size);
    jpeg.image_width = JDIMENSION(width);
    jpeg.image_height = JDIMENSION(height);
    jpeg.input_components = 1;
    jpeg.in_color_space = JCS_GRAYSCALE;
    jpeg_set_defaults(&jpeg);
    jpeg_start_compress(&jpeg, TRUE);
    Bytes row(size_t(width), 128);
    for (int y = 0; y < height; ++y) {
        JSAMPROW line = row.data();
        jpeg_write_scanlines(&jpeg, &line, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    const std::string text(reinterpret_cast<char*>(out), size);
    free(out);
    return text;
}

std::string webpOf(const Bytes& rgba, int width, int height) {
    uint8_t* out = nullptr;
    // Lossless, so the pixels can be compared exactly. The fourth argument is the length of a row
    // in bytes, and the buffer belongs to libwebp's WebPFree.
    const size_t size = WebPEncodeLosslessRGBA(rgba.data(), width, height, width * 4, &out);
    const std::string text(reinterpret_cast<char*>(out), size);
    WebPFree(out);
    return text;
}

}   // namespace

TEST(Image, tellsPicturesByTheirContent) {
    const Bytes clear = pixelsOf({200, 100, 50, 127}), solid = pixelsOf({1, 2, 3, 4, 5, 6});
    const std::string png = std::string(asText(images::encodePng(clear, 1, 1, true)));
    struct Case {
        const char* what;
        std::string bytes;
        Bytes pixels;   // empty: no picture
    };
    for (const auto& c : {
             // Each colour is multiplied by alpha / 255 and rounded: 200 * 127 / 255 is 99.6 and
             // gives 100, 100 gives 50 and 50 gives 25. Alpha itself stays 127.
             Case{"png with alpha comes premultiplied", png, {100, 50, 25, 127}},
             Case{"png without", std::string(asText(images::encodePng(solid, 2, 1, false))), solid},
             Case{"webp with alpha", webpOf(clear, 1, 1), {100, 50, 25, 127}},
             Case{"grey jpeg", jpegOfGrey(1, 1), {128, 128, 128}},
             Case{"text", "levels, not a picture", {}},
             Case{"nothing", "", {}},
             Case{"a torn png", png.substr(0, png.size() / 2), {}},
             Case{"only a head", "\x89PNG\r\n\x1a\n", {}},
             Case{"a torn webp", webpOf(clear, 1, 1).substr(0, 20), {}},
         }) {
        SCOPED_TRACE(c.what);
        const Image* image = Image::fromBytes(asBytes(c.bytes), "sample");
        ASSERT_EQ(image != nullptr, !c.pixels.empty());
        if (!image) continue;
        EXPECT_EQ(image->getPixels(), c.pixels);
        EXPECT_EQ(image->getPath(), "sample");
        // Of these samples, those with alpha come premultiplied and those without don't.
        EXPECT_EQ(image->hasAlpha(), image->isPremultiplied());
    }
    releaseList::drain();
}

TEST(Image, keepsPngColoursOnRequest) {
    const Bytes straight = pixelsOf({200, 100, 50, 127});
    const Bytes png = images::encodePng(straight, 1, 1, true);
    // The call returns the setting it replaces: true at first, and false when it is set back
    // below. Left at false, it would change the pixels that later tests get.
    EXPECT_TRUE(Image::premultiplyPng(false));
    EXPECT_EQ(Image::fromBytes(png)->getPixels(), straight);
    EXPECT_FALSE(Image::fromBytes(png)->isPremultiplied());
    EXPECT_FALSE(Image::premultiplyPng(true));
    EXPECT_TRUE(Image::fromBytes(png)->isPremultiplied());
    releaseList::drain();
}

TEST(Image, refusesPixelsThatDontFitTheSize) {
    // 2 x 2 pixels take 12 or 16 bytes, so 15 and 17 fit neither. The last two would pass a check
    // of the product alone: -1 * -1 * 4 is 4, and in 32 bits the huge size wraps to 0.
    for (const auto& [width, height, bytes] :
         {std::tuple{2, 2, 15}, {2, 2, 17}, {0, 2, 0}, {-1, -1, 4}, {1 << 30, 1 << 30, 0}})
        EXPECT_EQ(Image::fromPixels(Bytes(size_t(bytes)), width, height), nullptr) << width << " x " << height;
}
