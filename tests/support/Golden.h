#pragma once

#include "engine/images/Decoders.h"
#include "engine/images/Image.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

// Pictures are tested with pictures:
//
//     EXPECT_TRUE(looksLike("progress", runner.picture()));
//
// compares with data/golden/progress.png of the test program, within a tolerance. A picture that differs is saved
// beside the test program as golden-failed/progress.png. When it is the right one, run the test again with
// GOLDEN=write, look at the new file, and commit it. Keep windows small: a golden picture has no more than 20 KB.
namespace golden {

struct Tolerance {
    int step = 10;          // by which a colour channel may differ, of 255
    double share = 0.005;   // of pixels that may differ by more: edges fall a little differently elsewhere
};

namespace detail {

inline engine::Bytes read(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    return engine::Bytes(std::istreambuf_iterator<char>(file), {});
}

inline void write(const std::filesystem::path& path, const engine::Image& image) {
    std::filesystem::create_directories(path.parent_path());
    const engine::Bytes png =
        engine::images::encodePng(image.getPixels(), image.getWidth(), image.getHeight(), image.hasAlpha());
    std::ofstream(path, std::ios::binary).write(reinterpret_cast<const char*>(png.data()), std::streamsize(png.size()));
}

// Golden pictures are small files: what a window shows is opaque anyway.
inline engine::RefPtr<engine::Image> withoutAlpha(const engine::Image& image) {
    if (!image.hasAlpha()) return const_cast<engine::Image*>(&image);
    engine::Bytes rgb;
    for (size_t i = 0; i < image.getPixels().size(); ++i)
        if (i % 4 != 3) rgb.push_back(image.getPixels()[i]);
    return engine::Image::fromPixels(std::move(rgb), image.getWidth(), image.getHeight(),
                                     engine::Image::Format::rgb888);
}

inline double shareOfDifferent(const engine::Image& a, const engine::Image& b, int step) {
    size_t different = 0;
    const engine::Bytes &left = a.getPixels(), &right = b.getPixels();
    for (size_t i = 0; i < left.size(); i += 3)
        for (size_t k = i; k < i + 3; ++k)
            if (std::abs(left[k] - right[k]) > step) {
                ++different;
                break;
            }
    return double(different) / (double(left.size()) / 3);
}

}   // namespace detail

// Whether two pictures are the same but for the tolerance.
inline testing::AssertionResult same(const engine::Image* a, const engine::Image* b, Tolerance tolerance = {}) {
    if (!a || !b) return testing::AssertionFailure() << "a picture is missing";
    if (a->getWidth() != b->getWidth() || a->getHeight() != b->getHeight())
        return testing::AssertionFailure() << a->getWidth() << " x " << a->getHeight() << " pixels instead of "
                                           << b->getWidth() << " x " << b->getHeight();
    const double share = detail::shareOfDifferent(*detail::withoutAlpha(*a), *detail::withoutAlpha(*b), tolerance.step);
    if (share <= tolerance.share) return testing::AssertionSuccess();
    return testing::AssertionFailure() << share * 100 << " % of the pixels differ";
}

}   // namespace golden

inline testing::AssertionResult looksLike(const std::string& name, const engine::Image* picture,
                                          golden::Tolerance tolerance = {}) {
    namespace fs = std::filesystem;
    const fs::path expected = fs::path(TEST_DATA) / "golden" / (name + ".png");
    if (!picture) return testing::AssertionFailure() << "there is no picture";
    const engine::RefPtr<engine::Image> seen = golden::detail::withoutAlpha(*picture);
    const char* mode = std::getenv("GOLDEN");
    if (mode && std::string(mode) == "write") {
        golden::detail::write(expected, *seen);
        if (fs::file_size(expected) > 20 * 1024) return testing::AssertionFailure() << expected << " is above 20 KB";
        return testing::AssertionSuccess();
    }
    const engine::RefPtr<engine::Image> wanted =
        engine::Image::decode(golden::detail::read(expected), expected.string(), false);
    testing::AssertionResult result = golden::same(seen, wanted, tolerance);
    if (result) return result;
    const fs::path failed = fs::absolute(fs::path("golden-failed") / (name + ".png"));
    golden::detail::write(failed, *seen);
    return result << "; see " << failed << " and " << expected;
}
