#include "samples/compiler/media/Media.h"

#include "engine/images/Image.h"
#include "kits/sound/NameHash.h"
#include "samples/compiler/Source.h"
#include "samples/compiler/media/PictureFile.h"
#include "samples/compiler/media/Sheet.h"
#include "tests/support/TempFolder.h"

#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>

namespace samples {
namespace {

namespace fs = std::filesystem;

// A small set of sources in a folder of its own.
class MediaTest : public testing::Test {
protected:
    MediaTest() {
        write("shapes/box.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="{w}" height="{h}">)"
                                R"(<rect x="2" width="{w-2}" height="{h/2}" fill="{fill}"/></svg>)");
        write("shapes/broken.svg", "<svg>\n<rect width=\"{w+x}\"/></svg>");
        writeEmptySources();
    }

    void writeEmptySources() {
        write("pictures.json", "{}");
        write("sounds.json", R"({"player": {}, "banks": {}})");
        write("puppets.json", R"({"bodies": {}, "puppets": {}})");
    }
    void write(const std::string& name, const std::string& text) { _folder.write("samples/" + name, text); }
    Media compile() { return compileMedia({_folder / "samples", output(""), _folder / "notes"}); }
    std::string output(const std::string& name) const { return _folder / "out/" + name; }

    // "pictures.json:3: …", or "" when all went well.
    std::string complaint() {
        try {
            compile();
            return "";
        } catch (const std::exception& error) {
            const std::string text = error.what(), folder = _folder / "samples/";
            return text.starts_with(folder) ? text.substr(folder.size()) : text;
        }
    }

private:
    TempFolder _folder;
};

// A picture with soft edges, unlike the others, that leaves some of its border empty.
Picture leaf(int width, int height, int seed) {
    Picture picture(width, height);
    for (int y = seed % 3; y < height - seed % 4; ++y) {
        for (int x = seed % 5; x < width - seed % 2; ++x) {
            uint8_t* pixel = picture.row(y) + x * 4;
            pixel[3] = uint8_t(1 + (x * 37 + y * 11 + seed) % 255);
            for (int c = 0; c < 3; ++c) pixel[c] = uint8_t((x * 5 + y * 7 + c * 50 + seed * 13) % (pixel[3] + 1));
        }
    }
    return picture;
}

// The numbers of a text such as {{1,2},{30,40}}.
std::vector<int> numbersIn(const std::string& text, const std::string& key) {
    std::vector<int> numbers;
    const char* at = text.c_str() + text.find("<string>", text.find("<key>" + key + "</key>")) + 8;
    for (; *at != '<'; ++at) {
        if (*at != '-' && !isdigit(*at)) continue;
        char* end = nullptr;
        numbers.push_back(int(std::strtol(at, &end, 10)));
        at = end - 1;
    }
    return numbers;
}

// As the game shows a frame: the part of the sheet, put back into its untrimmed picture by the offset.
Picture cutOut(const std::string& plist, const Picture& sheet, const std::string& name) {
    std::string frame = plist.substr(plist.find("<key>" + name + "</key>"));
    auto rect = numbersIn(frame, "textureRect"), offset = numbersIn(frame, "spriteOffset");
    auto size = numbersIn(frame, "spriteSourceSize");
    Picture picture(size[0], size[1]);
    int left = (size[0] - rect[2]) / 2 + offset[0], top = (size[1] - rect[3]) / 2 - offset[1];
    picture.lay(sheet.cut({rect[0], rect[1], rect[2], rect[3]}), left, top);
    return picture;
}

TEST(SheetTest, givesEveryPictureBackFromItsFile) {
    std::vector<NamedPicture> pictures;
    for (int i = 0; i < 60; ++i)
        pictures.push_back({"leaf" + std::to_string(i) + ".png", leaf(90 + i * 7 % 400, 110 + i * 31 % 390, i)});
    pictures.push_back({"twin.png", pictures[5].picture});
    pictures.push_back({"nothing.png", Picture(30, 41)});
    pictures.push_back({"large.png", leaf(2044, 300, 7)});

    auto sheets = packSheets(pictures);
    EXPECT_GT(sheets.size(), 1u) << "more than one sheet can hold";
    size_t frames = 0;
    for (const Sheet& sheet : sheets) {
        EXPECT_LE(std::max(sheet.picture.width(), sheet.picture.height()), 2048);
        std::string plist = describeSheet(sheet, "leaves.webp");
        Picture loaded = decodeWebp(encodeWebp(sheet.picture));
        for (const auto& [name, picture] : pictures) {
            if (plist.find("<key>" + name + "</key>") == std::string::npos) continue;
            EXPECT_EQ(cutOut(plist, loaded, name), picture) << name;
            ++frames;
        }
    }
    EXPECT_EQ(frames, pictures.size());
}

TEST(PictureTest, looksInTheGameAsItWasDrawn) {
    Picture picture = leaf(64, 64, 3);
    for (const std::string& file : {encodePng(picture), encodeWebp(picture)}) {
        auto image = engine::Image::decode({reinterpret_cast<const uint8_t*>(file.data()), file.size()}, "leaf", true);
        ASSERT_TRUE(image);
        ASSERT_EQ(image->getPixels().size(), 64u * 64 * 4);
        EXPECT_TRUE(std::equal(image->getPixels().begin(), image->getPixels().end(), picture.row(0)));
    }
    EXPECT_EQ(decodePng(encodePng(picture)), picture);
}

TEST_F(MediaTest, tellsWhereAMistakeStands) {
    struct Case {
        const char *file, *text, *complaint;
    };
    for (const Case& c : {
             Case{"pictures.json", "{\"ui\": {\n\"a.png\": {\"shape\": \"bax\", \"size\": [9, 9]}}}",
                  "pictures.json:2: there is no shape \"bax\""},
             Case{"pictures.json", "{\"ui\": {\"a.png\": {\"emoji\": \"A\", \"size\": [9, 9]}}}",
                  "pictures.json:1: the emoji font has no picture of \"A\""},
             Case{"pictures.json", "{\"ui\": {\"a.png\": {\"shape\": \"box\",\n\n\"sise\": [9, 9]}}}",
                  "pictures.json:3: a recipe knows no \"sise\""},
             Case{"pictures.json", "{\"ui\": {\"a.png\": {\"shape\": \"box\", \"size\": [9, 9], \"fill\": \"lief\"}}}",
                  "pictures.json:1: \"lief\" is neither a colour of the palette nor #RRGGBB"},
             Case{"pictures.json", "{\"ui\": {\"a.png\": {\"shape\": \"broken\", \"size\": [9, 9]}}}",
                  "shapes/broken.svg:2: {w+x} is neither a colour nor a sum of w, h and s"},
             Case{"sounds.json", "{\"player\": {\n\"a\": \"C5 0.1 pluck, H5\"}, \"banks\": {}}",
                  "sounds.json:2: \"H5\" is no note"},
             Case{"sounds.json", "{\"player\": {}, \"banks\": {\"b\": {\"x\": {\"stop\": \"y\"}}}}",
                  "sounds.json:1: there is no event \"y\" to stop"},
             Case{"sounds.json",
                  "{\"player\": {}, \"banks\": {\"b\": {\"x\": {\"play\": \"C5 0.1 pluck\",\n\"lop\": true}}}}",
                  "sounds.json:2: an event has no \"lop\""},
             Case{"puppets.json",
                  "{\"bodies\": {\"b\": {\"parts\":\n{\"leg\": {\"parent\": \"hip\"}}, \"animations\": {}}},"
                  "\"puppets\": {\"p\": {\"body\": \"b\"}}}",
                  "puppets.json:2: each part's \"parent\" is another part, and none is its own ancestor"},
         }) {
        SCOPED_TRACE(c.text);
        writeEmptySources();
        write(c.file, c.text);
        EXPECT_EQ(complaint(), c.complaint);
    }
}

TEST_F(MediaTest, makesOnlyWhatChanged) {
    write("pictures.json", R"({"ui": {"a.png": {"shape": "box", "size": [20, 20], "fill": "leaf"}},
                               "old": {"b.png": {"emoji": "🍎", "size": [20, 20], "shadow": true}},
                               "single": {"c.png": {"shape": "box", "size": [8, 8]}}})");
    Media media = compile();
    EXPECT_THAT(media.sheetOf, testing::ElementsAre(testing::Pair("a.png", "ui.plist"),
                                                    testing::Pair("b.png", "old.plist"), testing::Pair("c.png", "")));

    auto mark = [&](const char* name) { std::ofstream(output(name)) << "left alone"; };
    mark("ui.plist");
    mark("c.png");
    write("pictures.json", R"({"ui": {"a.png": {"shape": "box", "size": [20, 20], "fill": "leaf"}},
                               "single": {"c.png": {"shape": "box", "size": [8, 9]}}})");
    media = compile();
    EXPECT_EQ(media.sheetOf.size(), 2u);
    EXPECT_EQ(readFile(output("ui.plist")), "left alone");
    EXPECT_EQ(decodePng(readFile(output("c.png"))).height(), 9);
    EXPECT_FALSE(fs::exists(output("old.webp"))) << "no source makes it any more";
}

TEST_F(MediaTest, fillsASheetFromAllModules) {
    write("pictures.json", R"({"ui.png": {"a.png": {"shape": "box", "size": [20, 20]}}})");
    write("map/pictures.json", R"({"ui.png": {"hill.png": {"shape": "hill", "size": [20, 20]}}})");
    write("map/shapes/hill.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="{w}" height="{h}"/>)");
    EXPECT_THAT(compile().sheetOf,
                testing::ElementsAre(testing::Pair("a.png", "ui.plist"), testing::Pair("hill.png", "ui.plist")));
    EXPECT_GT(decodePng(readFile(output("ui.png"))).width(), 20);
}

TEST_F(MediaTest, writesBanksWithTheirTables) {
    write("sounds.json", R"({"player": {"tap": "C5 0.05 mallet"}, "banks": {"Init": {}, "sample": {
        "Play_song": {"play": "C4 0.2 pluck", "bus": "music", "loop": true, "volume": 0.5},
        "Play_song_stop": {"stop": "Play_song"}, "muteBGM": {"mute": "music"}}}})");
    EXPECT_EQ(compile().bankOf.at("muteBGM"), "sample");
    EXPECT_THAT(readFile(output("tap.ogg")), testing::StartsWith("OggS"));
    EXPECT_THAT(readFile(output("Res_Sound/Play_song.ogg")), testing::StartsWith("OggS"));
    EXPECT_FALSE(fs::exists(output("Res_Sound/Init.txt")));

    std::string song = std::to_string(sound::nameHash("Play_song"));
    Value events = parseSource(readFile(output("Res_Sound/sample.bnk")), "sample.bnk").at("events");
    EXPECT_EQ(events.at(song).at("play").asText(), "Play_song.ogg");
    EXPECT_TRUE(events.at(song).at("loop").asBool());
    EXPECT_EQ(events.at(std::to_string(sound::nameHash("play_SONG_stop"))).at("stop").asNumber(),
              sound::nameHash("Play_song"));
    EXPECT_THAT(readFile(output("Res_Sound/sample.txt")),
                testing::AllOf(testing::StartsWith("Event\tID\tName"),
                               testing::HasSubstr("\t" + song + "\tPlay_song\t"), testing::EndsWith("\r\n\r\n")));
}

TEST_F(MediaTest, writesPuppetsThatShareTheirTexturesLayout) {
    write("puppets.json", R"({"bodies": {"b": {"size": [50, 90],
        "parts": {"arm": {"parent": "body", "at": [5, 60], "size": [10, 30], "pivot": [5, 28]}, "body": {},
                  "head": {"parent": "body", "size": [40, 44]}},
        "pictures": {"arm": {"shape": "box", "size": [10, 30]}, "head": {"emoji": "🍎", "size": [40, 44]}},
        "animations": {"wave": {"seconds": 1, "parts": {"arm": {"turn": [[0, 0], [0.6, 90], [1, 0]]}}}}}},
        "puppets": {"p": {"body": "b", "pictures": {}},
                    "q": {"body": "b", "pictures": {"head": {"emoji": "🍋", "size": [40, 44]}}}}})");
    compile();
    Value skeleton = parseSource(readFile(output("p.skel")), "p.skel");

    EXPECT_EQ(skeleton.at("bones").items()[0].at("name").asText(), "body") << "parents come first";
    EXPECT_EQ(skeleton.at("slots").items()[0].at("name").asText(), "arm") << "drawn in the source's order";
    const Value& middle = skeleton.at("skins").at("default").at("arm").at("arm").at("at");
    EXPECT_EQ(middle.items()[1].asNumber(), 15 - 28) << "the picture hangs below the joint";

    const auto& keys = skeleton.at("animations").at("wave").at("bones").at("arm").at("turn").items();
    EXPECT_EQ(keys.back().items()[0].asNumber(), 1);
    EXPECT_LT(keys[1].items()[1].asNumber(), 10) << "starts softly";

    std::string atlas = readFile(output("q.atlas"));
    atlas.replace(atlas.find("character_q"), 11, "character_p");
    EXPECT_EQ(atlas, readFile(output("p.atlas"))) << "any puppet's texture serves the same figure";
    EXPECT_NE(readFile(output("character_p.webp")), readFile(output("character_q.webp")));
}

}   // namespace
}   // namespace samples
