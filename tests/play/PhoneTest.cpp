#include "host/Phone.h"

#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

// The home merges the pictures of its furniture anew only when the app was updated, so a designer's change has to be
// one.
TEST(Phone, isUpdatedWithEachChangeOfTheResources) {
    using namespace std::chrono_literals;
    const TempFolder assets;
    host::Options options{.assets = assets.path()};
    const auto drawAt = [&](std::filesystem::file_time_type time) {
        std::filesystem::last_write_time(assets.write("sofa.webp", ""), time);
        return host::Phone::device(options).appVersion;
    };
    assets.write("lamp.webp", "");
    const auto now = std::filesystem::file_time_type::clock::now();
    const int before = drawAt(now - 1h);
    EXPECT_EQ(drawAt(now - 1min), before);
    EXPECT_GT(drawAt(now + 1min), before);
    options.headless = true;
    EXPECT_EQ(drawAt(now + 1h), 1) << "the same on every machine";
}
