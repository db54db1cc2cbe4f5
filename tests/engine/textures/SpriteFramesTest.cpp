#include "engine/textures/SpriteFrames.h"

#include "engine/app/EngineConfig.h"
#include "engine/app/Runner.h"
#include "engine/files/Files.h"
#include "engine/sprites/Sprite.h"
#include "engine/textures/Textures.h"
#include "tests/support/Pictures.h"
#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

Value frameOf(const std::string& rect, bool turned = false) {
    return Dict{{"frame", rect}, {"offset", "{1,2}"}, {"rotated", turned}, {"sourceSize", "{20,30}"}};
}

std::string sheet(const std::string& picture, Dict frames, Dict metadata = {}) {
    metadata["textureFileName"] = picture;
    return plist::write(Dict{{"frames", std::move(frames)}, {"metadata", std::move(metadata)}});
}

class SpriteFramesTest : public testing::Test {
protected:
    SpriteFramesTest() {
        for (const char* name : {"one.png", "two.png", "alone.png"})
            package.write(name, pictures::png(pictures::fromLetters({"rgbywkrgby", "rgbywkrgby"})));
        package.write("one.plist",
                      sheet("one.png", {{"both", frameOf("{{0,0},{2,2}}")}, {"first", frameOf("{{2,0},{2,2}}")}}));
        package.write("two.plist",
                      sheet("two.png", {{"both", frameOf("{{0,0},{3,2}}")}, {"second", frameOf("{{3,0},{2,2}}")}}));
        StartOptions options;
        options.graphics = false;
        options.assets = package.path();
        options.saves = saves.path();
        runner = std::make_unique<Runner>(options);
    }

    float widthOf(SpriteFrame* frame) { return frame ? frame->getRect().size.width : 0; }

    TempFolder package, saves;
    std::unique_ptr<Runner> runner;
};

}   // namespace

// The unloader compares these counts, so they are a promise.
TEST_F(SpriteFramesTest, countsExactlyOneReferenceForEachUse) {
    ASSERT_TRUE(spriteFrames().addSheet("one.plist"));
    runner->step();
    Texture* texture = textures().find("one.png");
    SpriteFrame* frame = spriteFrames().find("first");
    struct Use {
        const char* what;
        std::function<void()> f;
        int texture, frame;
    };
    RefPtr<Sprite> sprite, other;
    const Use uses[] = {
        {"only cached", [] {}, 1 + 2, 1},
        {"looked up", [] { spriteFrames().find("first", {"one.plist"}); }, 3, 1},
        {"shown", [&] { sprite = Sprite::fromFrame("first"); }, 3, 2},
        {"shown twice", [&] { other = Sprite::fromFrame(frame); }, 3, 3},
        {"changed", [&] { other->setSpriteFrame("both"); }, 3, 2},
        {"the whole texture shown", [&] { other->setTexture(texture); }, 4, 2},
        {"no longer shown", [&] { sprite = other = nullptr; }, 3, 1},
        {"taken out", [&] { spriteFrames().remove("both"); }, 2, 1},
    };
    for (const Use& use : uses) {
        SCOPED_TRACE(use.what);
        use.f();
        runner->step();
        EXPECT_EQ(texture->getReferenceCount(), use.texture);
        EXPECT_EQ(frame->getReferenceCount(), use.frame);
    }
}

TEST_F(SpriteFramesTest, keepsFramesOfOneNameFromSeveralSheets) {
    ASSERT_TRUE(spriteFrames().addSheet("one.plist"));
    ASSERT_TRUE(spriteFrames().addSheet("two.plist"));
    const auto width = [&](const SpriteFrames::Sheets& sheets) { return widthOf(spriteFrames().find("both", sheets)); };
    EXPECT_EQ(width({}), 3);   // the one added last
    EXPECT_EQ(width({"one.plist"}), 2);
    EXPECT_EQ(width({"elsewhere/one.plist"}), 2);
    EXPECT_EQ(width({"one.plist", "two.plist"}), 3);
    EXPECT_EQ(width({"three.plist"}), 0);

    spriteFrames().remove("both");
    EXPECT_EQ(width({}), 2);
    EXPECT_FALSE(spriteFrames().isLoaded("two.plist"));
    const RefPtr<SpriteFrame> second = spriteFrames().find("second");
    ASSERT_TRUE(spriteFrames().addSheet("two.plist"));   // only what is missing
    EXPECT_EQ(width({}), 3);
    EXPECT_EQ(spriteFrames().find("second"), second);
    spriteFrames().removeSheet("two.plist");
    EXPECT_EQ(width({}), 2);
    EXPECT_EQ(spriteFrames().find("second"), nullptr);
}

TEST_F(SpriteFramesTest, filesFramesWithoutAFileUnderTheirOwnSheet) {
    Texture* texture = textures().addImage("one.png");
    const Dict merged = {{"frames", Dict{{"both", frameOf("{{0,0},{5,2}}")}}},
                         {"metadata", Dict{{"textureFileName", "merged-0.webp"}}}};
    spriteFrames().addSheet("one.plist");
    ASSERT_TRUE(spriteFrames().addFrames(merged, texture));
    EXPECT_EQ(widthOf(spriteFrames().find("both")), 5);
    EXPECT_EQ(widthOf(spriteFrames().find("both", {"merged-0.plist"})), 5);
    spriteFrames().removeFrames(merged);
    EXPECT_EQ(widthOf(spriteFrames().find("both")), 2);
}

TEST_F(SpriteFramesTest, readsBothFormsOfSheets) {
    const Dict newer = {{"spriteOffset", "{1,2}"},        {"spriteSize", "{4,2}"},  {"spriteSourceSize", "{20,30}"},
                        {"textureRect", "{{5,1},{4,2}}"}, {"textureRotated", true}, {"aliases", ValueList{"twin"}}};
    package.write("late.plist", "");
    saves.write("newer.plist", sheet("one.png", {{"frame", newer}}, {{"scaleRatio", 0.5}}));
    files().addSearchPath(saves.path());
    ASSERT_TRUE(spriteFrames().addSheet("newer.plist"));
    runner->step();
    const SpriteFrame* frame = spriteFrames().find("twin");
    ASSERT_TRUE(frame);
    EXPECT_EQ(frame, spriteFrames().find("frame"));
    EXPECT_EQ(frame->getReferenceCount(), 1);
    EXPECT_EQ(frame->getRect(), Rect(5, 1, 4, 2));
    EXPECT_TRUE(frame->isTurned());
    EXPECT_EQ(frame->logicalOffset(), Vec2(2, 4));
    EXPECT_EQ(frame->logicalSize(), Size(40, 60));
    EXPECT_EQ(frame->getSheetName(), "newer.plist");
}

TEST_F(SpriteFramesTest, saysWhatIsMissingAndTriesAgain) {
    saves.write("pictureless.plist", sheet("none.png", {{"a", frameOf("{{0,0},{1,1}}")}}));
    files().addSearchPath(saves.path());
    EXPECT_FALSE(spriteFrames().addSheet("late.plist"));
    EXPECT_FALSE(spriteFrames().addSheet("pictureless.plist"));
    saves.write("late.plist", sheet("one.png", {{"a", frameOf("{{0,0},{1,1}}")}}));
    EXPECT_TRUE(spriteFrames().addSheet("late.plist"));
}

TEST_F(SpriteFramesTest, filesAPictureAsFrameOnlyWhenSwitchedOn) {
    EXPECT_EQ(Sprite::fromFrame("alone.png"), nullptr);
    EngineConfig::setAutoAddSingleImage2Cache(true);
    const Sprite* sprite = Sprite::fromFrame("alone.png");
    ASSERT_TRUE(sprite);
    EXPECT_EQ(sprite->getSpriteFrame(), spriteFrames().find("alone.png"));
    EXPECT_EQ(sprite->getContentSize(), Size(10, 2));
}
