#include "game/app/BigFile.h"

#include "engine/app/Runner.h"
#include "engine/files/Files.h"
#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

namespace {

std::string scrambled(std::string text) {
    const engine::Runner runner({.graphics = false});
    BigFile().rc4_crypt(reinterpret_cast<unsigned char*>(text.data()), long(text.size()));
    return text;
}

TEST(PackedResources, areFoundUnderTheirOwnNames) {
    const TempFolder assets, saves;
    assets.write("bin/Data/mainData", scrambled(R"({
        "path": {"ui/a.png": {"fileName": "x/y/z.bin"}, "b.png": {"fileName": "b.bin"}, "gone.png": {"fileName": "no.bin"}},
        "decode": {"x/y/z.bin": 1, "plain.txt": null}})"));
    assets.write("x/y/z.bin", scrambled("a picture"));
    assets.write("b.bin", "another");
    assets.write("plain.txt", "a text");
    saves.write("x/y/z.bin", "saved");

    const engine::Runner runner({.graphics = false, .assets = assets.path(), .saves = saves.path()});
    engine::Files& files = engine::files();
    EXPECT_FALSE(files.exists("ui/a.png"));
    BigFile::getInstance();
    EXPECT_EQ(files.text("ui/a.png"), "a picture");
    EXPECT_EQ(files.fullPath("b.png"), "assets/b.bin");
    EXPECT_EQ(files.text("b.png"), "another");
    EXPECT_EQ(files.text("plain.txt"), "a text");
    EXPECT_EQ(files.text(saves / "x/y/z.bin"), "saved");
    EXPECT_FALSE(files.exists("gone.png"));
}

TEST(PackedResources, areWhatTheySeemWithoutAReadableMap) {
    const TempFolder assets;
    assets.write("bin/Data/mainData", "no map");
    assets.write("a.txt", "a text");
    const engine::Runner runner({.graphics = false, .assets = assets.path()});
    BigFile::getInstance();
    EXPECT_EQ(engine::files().text("a.txt"), "a text");
}

// Files are packed elsewhere, so the scrambling may never change.
TEST(PackedResources, areScrambledAsEver) {
    EXPECT_EQ(scrambled("Plumvale"), "\216\224\252\267\347\057\007\066");
    const std::string longText(1000, 'x');
    EXPECT_EQ(scrambled(scrambled(longText)), longText);
}

}   // namespace
