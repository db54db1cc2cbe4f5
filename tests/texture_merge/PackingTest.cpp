#include "engine/app/Runner.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"
#include "game/texture_merge/TPUtils.h"
#include "game/texture_merge/packer/PackImages.h"
#include "game/texture_merge/packer/Sources.h"
#include "tests/texture_merge/Sheets.h"

#include <gmock/gmock.h>

namespace pkr {
namespace {

using engine::files;
using engine::spriteFrames;
using testing::ElementsAre;
using testing::IsEmpty;

class Packing : public testing::Test {
protected:
    Packing() { files().addSearchPath(sources.path()); }

    std::vector<PackedPage> pack(PackCfg cfg) {
        cfg.outputName = "out";
        std::vector<PackedPage> result;
        int calls = 0;
        packImages(cfg, [&](std::vector<PackedPage> pages) { result = std::move(pages), ++calls; });
        runner.run(0.3f);
        EXPECT_EQ(calls, 1);
        return result;
    }

    std::vector<std::string> written() const {
        std::vector<std::string> names;
        for (const std::string& path : files().list(target.path())) names.push_back(path.substr(target.path().size()));
        return names;
    }

    TempFolder sources, saves, target;
    engine::Runner runner{{.graphics = false, .saves = saves.path()}};
};

TEST_F(Packing, takesTheFramesAskedForOntoAsManyPagesAsNeeded) {
    sheets::write(sources, "a", {{"one", {29, 29}}, {"unwanted"}, {"two", {29, 29}}});
    const engine::Bytes grey(29 * 29 * 3, 128);
    sources.write("in/loose.png", engine::asText(engine::images::encodePng(grey, 29, 29, false)));
    const auto pages = pack({.plists = {{"a.plist", {"two", "unknown", "one"}}, {"missing.plist"}},
                             .images = {"in/loose.png", "missing.png"},
                             .maxWidth = 64,
                             .maxHeight = 33,
                             .outputDir = target.path(),
                             .useWebp = false});
    ASSERT_THAT(written(), ElementsAre("out-0.plist", "out-0.png", "out-1.plist", "out-1.png"));
    ASSERT_TRUE(spriteFrames().addSheet(pages[0].plistPath) && spriteFrames().addSheet(pages[1].plistPath));
    for (const char* name : {"one", "two", "also two", "loose.png"}) EXPECT_TRUE(spriteFrames().find(name)) << name;
    EXPECT_FALSE(spriteFrames().find("unwanted"));
    const uint8_t* pixel = &pages[1].pixels.bytes[(10 * 64 + 10) * 4];
    EXPECT_THAT(std::vector(pixel, pixel + 4), ElementsAre(128, 128, 128, 255));
}

TEST_F(Packing, aJobThatFailsTellsSoAndLeavesNoFiles) {
    sheets::write(sources, "good", {{"one"}});
    sheets::write(sources, "torn", {{"two", {40, 40}}});
    sources.write("torn.png", "no picture");
    for (PackCfg cfg : {
             PackCfg{.plists = {{"missing.plist"}}},
             PackCfg{.plists = {{"good.plist"}}, .images = {"torn.png"}},
             PackCfg{.plists = {{"good.plist"}, {"torn.plist"}}, .maxWidth = 44, .maxHeight = 44},
             PackCfg{.plists = {{"good.plist"}}, .maxWidth = 16, .maxHeight = 16},
         }) {
        cfg.outputDir = target.path();
        EXPECT_THAT(pack(cfg), IsEmpty());
        EXPECT_THAT(written(), IsEmpty());
    }
    EXPECT_THAT(pack({.plists = {{"good.plist"}}, .outputDir = sources / "good.png/"}), IsEmpty());

    target.write("out.plist/in the way", "");
    EXPECT_THAT(pack({.plists = {{"good.plist"}}, .outputDir = target.path()}), IsEmpty());
    EXPECT_THAT(written(), ElementsAre("out.plist/"));
}

TEST_F(Packing, aSmallerCopyThatArrivesMeanwhileIsNotMixedWithItsSheet) {
    sheets::write(sources, "sofa", {{"seat", {28, 12}}, {"leg"}});
    const engine::Bytes wanted = pack({.plists = {{"sofa.plist"}}}).at(0).pixels.bytes;

    TempFolder copies;
    files().addSearchPath(copies.path(), true);
    files().setHooks({.decode = [&](const std::string& file, engine::Bytes&) {
        if (file == sources / "sofa.plist") sheets::write(copies, "sofa", {{"seat", {14, 6}}, {"leg", {10, 6}}});
    }});
    EXPECT_EQ(pack({.plists = {{"sofa.plist"}}}).at(0).pixels.bytes, wanted);
    EXPECT_TRUE(files().exists(copies / "sofa.plist"));
}

TEST_F(Packing, scaledCopiesComeInTurnAndShowAsBigAsTheirSheets) {
    sheets::write(sources, "ui/hud", {{"in/bar", {40, 12}, true, 4}});
    sheets::write(sources, "torn", {{"two"}});
    sheets::write(sources, "last", {{"three"}});
    sources.write("torn.png", "no picture");
    std::vector<std::string> done;
    for (const std::string name : {"ui/hud", "missing", "torn", "last"})
        tp::TPUtils::getInstance()->scalePlistAndWebpAsync(
            name + ".png", name + ".plist", 0.5f, [&done, name] { done.push_back(name); }, target.path());
    runner.run(0.5f);
    EXPECT_THAT(done, ElementsAre("ui/hud", "last"));

    files().addSearchPath(target.path(), true);
    ASSERT_TRUE(spriteFrames().addSheet("ui/hud.plist"));
    const engine::SpriteFrame* frame = spriteFrames().find("in/bar");
    ASSERT_TRUE(frame);
    EXPECT_EQ(frame->getRect().size, engine::Size(20, 6));
    EXPECT_EQ(frame->logicalSize(), engine::Size(44, 16));
    EXPECT_EQ(frame->logicalOffset(), engine::Vec2(2, -2));
}

TEST_F(Packing, canBeDoneWhileTheCallerWaits) {
    sheets::write(sources, "hud", {{"bar", {40, 12}}});
    tp::TPUtils* scaler = tp::TPUtils::getInstance();
    EXPECT_TRUE(scaler->scalePlistAndWebpSync("hud.png", "hud.plist", 0.5f, target.path()));
    EXPECT_THAT(written(), ElementsAre("hud.plist", "hud.png"));
    EXPECT_FALSE(scaler->scalePlistAndWebpSync("missing.png", "missing.plist", 0.5f, target.path()));
    EXPECT_FALSE(scaler->scalePlistAndWebpSync("hud.png", "hud.plist", 0.5f, sources / "hud.png/"));
}

TEST_F(Packing, tellsThePagesSizesWithoutMakingThem) {
    sheets::write(sources, "a", {{"one", {29, 29}}, {"two", {29, 29}}});
    const auto pages = pack({.plists = {{"a.plist"}}, .layoutOnly = true, .outputDir = target.path()});
    ASSERT_EQ(pages.size(), 1u);
    EXPECT_EQ(pages[0].pixels.width, 64);
    EXPECT_EQ(pages[0].pixels.height, 33);
    EXPECT_THAT(written(), IsEmpty());
}

TEST_F(Packing, findsTheLoosePicturesOfAFolder) {
    for (const char* name : {"a.webp", "b.PNG", "c.png", "d.jpg", "e.jpg.txt", "f.png/g.png"}) sources.write(name, "");
    EXPECT_THAT(getImagesFromDir(sources.path()),
                ElementsAre(sources / "a.webp", sources / "c.png", sources / "d.jpg"));
}

TEST_F(Packing, texturesThatNobodyShowsGoALittleLater) {
    sheets::write(sources, "a", {{"one"}});
    sheets::write(sources, "b", {{"two"}});
    const engine::RefPtr<engine::Texture> shown = engine::textures().addImage("a.png");
    engine::textures().addImage("b.png");
    removeUnusedTexturesDely();
    EXPECT_TRUE(engine::textures().find("b.png"));
    runner.run(0.2f);
    EXPECT_FALSE(engine::textures().find("b.png"));
    EXPECT_TRUE(engine::textures().find("a.png"));
}

TEST_F(Packing, aSheetThatIsStoredUnderAnotherNameKeepsItsPicture) {
    sheets::write(sources, "ui/shop", {{"one"}});
    std::filesystem::rename(sources / "ui/shop.plist", sources / "1.bin");
    std::filesystem::rename(sources / "ui/shop.png", sources / "2.bin");
    files().setHooks({.mapName = [this](std::string& folder, std::string& file) {
        if (folder != sources / "ui/" || file == "shop.webp") return;
        folder = sources.path();
        file = file == "shop.plist" ? "1.bin" : "2.bin";
    }});
    EXPECT_TRUE(spriteFrames().addSheet("ui/shop.plist"));
    EXPECT_EQ(pack({.plists = {{"ui/shop.plist"}}}).size(), 1u);
}

}   // namespace
}   // namespace pkr
