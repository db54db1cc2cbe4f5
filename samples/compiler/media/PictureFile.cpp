#include "samples/compiler/media/PictureFile.h"

#include <cstring>
#include <memory>
#include <png.h>
#include <stdexcept>
#include <webp/decode.h>
#include <webp/encode.h>

namespace samples {

namespace {

// The smallest straight value that the game's loader, value * (alpha + 1) / 256, turns back into this one.
std::vector<uint8_t> straight(const Picture& picture) {
    std::vector<uint8_t> pixels(size_t(picture.width()) * picture.height() * 4);
    if (!pixels.empty()) std::memcpy(pixels.data(), picture.row(0), pixels.size());
    for (size_t i = 0; i < pixels.size(); i += 4) {
        int whole = pixels[i + 3] + 1;
        for (int c = 0; c < 3; ++c) pixels[i + c] = uint8_t((pixels[i + c] * 256 + whole - 1) / whole);
    }
    return pixels;
}

void premultiply(Picture& picture) {
    for (int y = 0; y < picture.height(); ++y) {
        uint8_t* pixel = picture.row(y);
        for (int x = 0; x < picture.width(); ++x, pixel += 4)
            for (int c = 0; c < 3; ++c) pixel[c] = uint8_t(pixel[c] * (pixel[3] + 1) >> 8);
    }
}

}   // namespace

std::string encodePng(const Picture& picture) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(picture.width());
    image.height = png_uint_32(picture.height());
    image.format = PNG_FORMAT_RGBA;
    auto pixels = straight(picture);
    std::string bytes(PNG_IMAGE_PNG_SIZE_MAX(image), '\0');
    png_alloc_size_t size = bytes.size();
    if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, pixels.data(), 0, nullptr))
        throw std::runtime_error(std::string("a picture can't be written as PNG: ") + image.message);
    bytes.resize(size);
    return bytes;
}

std::string encodeWebp(const Picture& picture) {
    auto pixels = straight(picture);
    WebPConfig config;
    WebPPicture image;
    WebPMemoryWriter writer;
    WebPMemoryWriterInit(&writer);
    std::unique_ptr<WebPMemoryWriter, void (*)(WebPMemoryWriter*)> keepWriter(&writer, WebPMemoryWriterClear);
    if (!WebPConfigInit(&config) || !WebPConfigLosslessPreset(&config, 2) || !WebPPictureInit(&image))
        throw std::runtime_error("the WebP library is of another version");
    std::unique_ptr<WebPPicture, void (*)(WebPPicture*)> keepImage(&image, WebPPictureFree);
    config.exact = 1;
    image.use_argb = 1;
    image.width = picture.width();
    image.height = picture.height();
    image.writer = WebPMemoryWrite;
    image.custom_ptr = &writer;
    if (!WebPPictureImportRGBA(&image, pixels.data(), picture.width() * 4) || !WebPEncode(&config, &image))
        throw std::runtime_error("a picture can't be written as WebP: error " + std::to_string(image.error_code));
    return {reinterpret_cast<const char*>(writer.mem), writer.size};
}

Picture decodePng(std::string_view bytes) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size()))
        throw std::runtime_error(std::string("no PNG picture: ") + image.message);
    image.format = PNG_FORMAT_RGBA;
    Picture picture(int(image.width), int(image.height));
    if (!png_image_finish_read(&image, nullptr, picture.row(0), 0, nullptr))
        throw std::runtime_error(std::string("a damaged PNG picture: ") + image.message);
    premultiply(picture);
    return picture;
}

Picture decodeWebp(std::string_view bytes) {
    auto data = reinterpret_cast<const uint8_t*>(bytes.data());
    int width = 0, height = 0;
    if (!WebPGetInfo(data, bytes.size(), &width, &height)) throw std::runtime_error("no WebP picture");
    Picture picture(width, height);
    if (!WebPDecodeRGBAInto(data, bytes.size(), picture.row(0), size_t(width) * height * 4, width * 4))
        throw std::runtime_error("a damaged WebP picture");
    premultiply(picture);
    return picture;
}

}   // namespace samples
