/*
 * Checks how textures are kept small on devices with little memory: by freeing what nobody shows
 * and by using scaled copies of sheets. The manager picks its factors from the device's memory at
 * the start, so the tests set the memory first and start the game again. Copies are made in one
 * run and used in the next: old ones are checked before any sheet is loaded, new ones are made
 * afterwards. A tiny picture with two frames stands in for the sheets.
 */
#include "engine/textures/Textures.h"
#include "engine/files/Files.h"
#include "engine/sprites/Sprite.h"
#include "engine/textures/SpriteFrames.h"
#include "game/app/textures/TextureLiteManager.h"
#include "tests/app/AppTest.h"
#include "tests/support/Pictures.h"

namespace {

using engine::spriteFrames;
using engine::textures;

// Two frames of 4 by 4 side by side, matching the two letters that SetUp draws four times as
// large.
constexpr const char* kSheet = R"(<?xml version="1.0"?><plist version="1.0"><dict>
<key>frames</key><dict>
<key>left.png</key><dict><key>frame</key><string>{{0,0},{4,4}}</string><key>offset</key><string>{0,0}</string>
<key>rotated</key><false/><key>sourceColorRect</key><string>{{0,0},{4,4}}</string><key>sourceSize</key><string>{4,4}</string></dict>
<key>right.png</key><dict><key>frame</key><string>{{4,0},{4,4}}</string><key>offset</key><string>{0,0}</string>
<key>rotated</key><false/><key>sourceColorRect</key><string>{{0,0},{4,4}}</string><key>sourceSize</key><string>{4,4}</string></dict>
</dict><key>metadata</key><dict><key>format</key><integer>2</integer><key>textureFileName</key><string>fruit.png</string></dict>
</dict></plist>)";

class TexturesTest : public AppTest {
protected:
    void SetUp() override {
        // Folder, graphics and memory have to be set before the base class starts the game at the
        // end.
        assets = folder / "assets";
        graphics = true;
        device.memory = 2048;
        const std::string picture = pictures::png(pictures::fromLetters({"rg"}, 4));
        folder.write("assets/fruit.png", picture);
        folder.write("assets/fruit.plist", kSheet);
        folder.write("assets/alone.png", picture);
        // One picture in this list is never loaded, and unloading has to pass over it.
        folder.write("assets/minigame_res_unload.conf",
                     R"({"img": ["alone.png", "unknown.png"], "plist": ["fruit.png"], "atlas": []})");
        // There is no "atlas" here, and an incomplete list frees nothing, not even the pictures it
        // does name.
        folder.write("assets/story_res_unload.conf", R"({"img": ["alone.png"], "plist": ["fruit.png"]})");
        AppTest::SetUp();
    }

    static void load() {
        spriteFrames().addSheet("fruit.plist");
        textures().addImage("alone.png");
    }
    void unload(const Module& module) {
        TextureLiteManager::getInstance()->unloadTexture(module);
        runner->step();
    }
};

TEST_F(TexturesTest, freesWhatOnlyTheCachesHold) {
    load();
    runner->step();
    unload(modules::stories());   // its list lacks a part
    EXPECT_NE(textures().find("alone.png"), nullptr);

    engine::RefPtr<engine::Sprite> shown = engine::Sprite::fromFrame("left.png");
    runner->step();
    unload(modules::miniGames());
    EXPECT_EQ(textures().find("alone.png"), nullptr);
    EXPECT_NE(textures().find("fruit.png"), nullptr);
    // The sprite shows only the left frame, yet the right one stays too: a sheet is kept or freed
    // as a whole.
    EXPECT_NE(spriteFrames().find("right.png"), nullptr);

    shown = nullptr;
    unload(modules::miniGames());
    EXPECT_EQ(textures().find("fruit.png"), nullptr);
    EXPECT_EQ(spriteFrames().find("right.png"), nullptr);
}

TEST_F(TexturesTest, savesOnlyWhereMemoryIsShort) {
    struct Case {
        int memory;
        float merge, sheets;
        bool unloads, keepsFigures;
    };
    // Limits belong to the lower step: 2048 still gets 0.5 and 0.7, while 2049 gets 0.7 and 0.85.
    // Unloading ends by 4096, where sheets keep their full size but merging is still scaled by
    // 0.9.
    for (const Case& c :
         {Case{2048, 0.5f, 0.7f, true, false}, Case{2049, 0.7f, 0.85f, true, true}, Case{3072, 0.7f, 0.85f, true, true},
          Case{4096, 0.9f, 1, false, true}, Case{4097, 1, 1, false, true}}) {
        SCOPED_TRACE(c.memory);
        device.memory = c.memory;
        // The factors follow the memory found at the start, so each case needs a new one.
        start();
        const TextureLiteManager* lite = TextureLiteManager::getInstance();
        EXPECT_FLOAT_EQ(lite->getMergeScaleFactor(), c.merge);
        EXPECT_FLOAT_EQ(lite->getTextureScaleFactor(), c.sheets);
        EXPECT_EQ(lite->isTextureUnloadEnabled(), c.unloads);
        EXPECT_EQ(lite->isCharacterRbCacheEnabled(), c.keepsFigures);
    }
}

TEST_F(TexturesTest, showsSmallCopiesOfSheetsFromTheNextStartOn) {
    folder.write("assets/plist_scale.conf", R"({"fruit.png": "1"})");
    device.memory = 2048;
    // The first round finds no copy and makes one at its end; the second finds it, scaled by the
    // 0.7 that belongs to 2048.
    for (const float ratio : {1.0f, 0.7f}) {
        start();
        TextureLiteManager::getInstance()->checkCleanPlistScaleSaveDir();
        ASSERT_TRUE(spriteFrames().addSheet("fruit.plist", "fruit.png"));
        EXPECT_FLOAT_EQ(spriteFrames().find("left.png")->getScaleRatio(), ratio);
        // Only the small copy has a path that begins with the test's folder, which tells it from
        // the large picture.
        EXPECT_EQ(textures().find("fruit.png")->getPath().starts_with(folder.path()), ratio < 1);
        TextureLiteManager::getInstance()->checkPlistScale();
        // Gives the copy time to be finished before the next start looks for it.
        runner->run(0.2f);
    }
}

TEST_F(TexturesTest, keepsSmallCopiesWhosePictureHasAnotherName) {
    // Without its last extension this is "fruit.hd", which isn't the name of the sheet, "fruit".
    folder.write("assets/fruit.hd.png", folder.read("assets/fruit.png"));
    folder.write("assets/plist_scale.conf", R"({"fruit.hd.png": "1"})");
    for (const float ratio : {1.0f, 0.7f}) {
        start();
        TextureLiteManager::getInstance()->checkCleanPlistScaleSaveDir();
        ASSERT_TRUE(spriteFrames().addSheet("fruit.plist"));
        EXPECT_FLOAT_EQ(spriteFrames().find("left.png")->getScaleRatio(), ratio);
        TextureLiteManager::getInstance()->checkPlistScale();
        runner->run(0.2f);
    }
}

TEST_F(TexturesTest, freesALargePictureThatItsSmallCopyReplacesBeforeItIsUsed) {
    folder.write("assets/plist_scale.conf", R"({"fruit.png": "1"})");
    start();
    TextureLiteManager::getInstance()->checkCleanPlistScaleSaveDir();
    textures().addImage("fruit.png");
    TextureLiteManager::getInstance()->checkPlistScale();
    runner->run(0.2f);
    // No frame uses the large picture yet, so it can go at once, and the sheet below gets the
    // small copy without another start.
    EXPECT_EQ(textures().find("fruit.png"), nullptr);
    ASSERT_TRUE(spriteFrames().addSheet("fruit.plist"));
    EXPECT_FLOAT_EQ(spriteFrames().find("left.png")->getScaleRatio(), 0.7f);
}

// The record lies on the disk as the game wrote it, with one sheet that is still the same and two that aren't.
TEST_F(TexturesTest, dropsSmallCopiesOfSheetsThatHaveChanged) {
    pvtexturescaledataproto::TextureScaleData record;
    // All three are recorded with "1". The list further down still has "1" for the first, "2" for
    // the second and nothing for the third, so only the first copy may stay.
    for (const char* name : {"same", "changed", "gone"}) {
        (*record.mutable_texturescalemd5s())[std::string(name) + ".webp"] = "1";
        for (const char* kind : {".webp", ".plist"})
            folder.write(std::string("saves/Scale_Plist/") + name + kind, "small");
    }
    folder.write("saves/pv_texture_scale_data.dat", record.SerializeAsString());
    folder.write("assets/plist_scale.conf", R"({"same.webp": "1", "changed.webp": "2", "new.webp": "1"})");
    folder.write("assets/same.plist", "large");
    start();

    TextureLiteManager::getInstance()->checkCleanPlistScaleSaveDir();
    // While the copy is valid, it is found before the large file of the same name in the assets.
    EXPECT_EQ(engine::files().text("same.plist"), "small");
    // The assets have no such file, so finding none means that the copy is gone.
    EXPECT_FALSE(engine::files().exists("changed.webp"));
    EXPECT_FALSE(engine::files().exists("gone.plist"));

    device.memory = 8192;   // the player has moved to a better device
    start();
    TextureLiteManager::getInstance()->checkCleanPlistScaleSaveDir();
    EXPECT_EQ(engine::files().text("same.plist"), "large");
    // A message without entries is serialized to no bytes at all, so an empty file is an empty
    // record.
    EXPECT_TRUE(folder.read("saves/pv_texture_scale_data.dat").empty());
}

}   // namespace
