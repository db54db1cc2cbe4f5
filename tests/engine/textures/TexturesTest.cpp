#include "engine/textures/Textures.h"

#include "engine/app/EngineConfig.h"
#include "engine/app/Runner.h"
#include "engine/files/Files.h"
#include "engine/images/Image.h"
#include "engine/textures/SpriteFrames.h"
#include "tests/support/Pictures.h"
#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// An engine without graphics, with pictures of different widths in its package.
class TexturesTest : public testing::Test {
protected:
    TexturesTest() {
        package.write("one.png", picture("r"));
        package.write("ui/two.png", picture("rg"));
        package.write("empty.png", picture("rgb"));
        package.write("text.png", "levels, not a picture");
        runner = std::make_unique<Runner>(options());
    }

    StartOptions options() const {
        StartOptions options;
        options.graphics = false;
        options.assets = package.path();
        options.saves = saves.path();
        return options;
    }

    static std::string picture(std::string_view row) {
        const std::string png = pictures::png(pictures::fromLetters({row}));
        releaseList::drain();
        return png;
    }

    // What an asynchronous request answers, in the order of arrival: the picture's width, 0 for null.
    std::function<void(Texture*)> note(const std::string& name) {
        return [this, name](Texture* texture) {
            answers.push_back(name + std::to_string(texture ? texture->getPixelsWide() : 0));
        };
    }

    using Answers = std::vector<std::string>;
    TempFolder package, saves;
    std::unique_ptr<Runner> runner;
    Answers answers;
};

}   // namespace

TEST_F(TexturesTest, keepsEachFileOnceUnderBothItsNames) {
    files().addSearchPath("ui");
    Texture* texture = textures().addImage("two.png");
    ASSERT_TRUE(texture);
    EXPECT_EQ(texture->getPath(), "assets/ui/two.png");
    EXPECT_EQ(textures().addImage("assets/ui/two.png"), texture);
    EXPECT_EQ(textures().find("ui/two.png"), texture);
    EXPECT_NE(texture->getName(), textures().addImage("one.png")->getName());
    runner->step();
    EXPECT_EQ(texture->getReferenceCount(), 1);

    textures().remove("assets/ui/two.png");
    EXPECT_EQ(textures().find("two.png"), nullptr);
    textures().remove("two.png");   // harmless
}

TEST_F(TexturesTest, showsAPlaceholderButNeverFilesIt) {
    EXPECT_EQ(textures().addImage("late.png"), nullptr);
    EngineConfig::setDefaultEmptyPic("empty.png");
    Texture* placeholder = textures().addImage("late.png");
    ASSERT_TRUE(placeholder);
    EXPECT_TRUE(textures().isPlaceholder(placeholder));
    EXPECT_EQ(textures().addImage("(null).tiff"), nullptr);
    EXPECT_EQ(textures().find("late.png"), nullptr);
    spriteFrames().put("late.png", SpriteFrame::create(placeholder, Rect(0, 0, 1, 1)));
    EXPECT_EQ(spriteFrames().find("late.png"), nullptr);

    saves.write("late.png", picture("rgby"));
    files().addSearchPath(saves.path());
    EXPECT_EQ(textures().addImage("late.png")->getPixelsWide(), 4);
}

TEST_F(TexturesTest, answersEveryAsynchronousRequestOnce) {
    textures().addImageAsync("one.png", note("a"));
    textures().addImageAsync("assets/one.png", note("b"));
    textures().addImageAsync("ui/two.png", note("c"));
    textures().addImageAsync("missing.png", note("missing"));
    textures().addImageAsync("text.png", note("text"));
    EXPECT_EQ(answers, Answers({"missing0"}));
    runner->step();
    EXPECT_EQ(answers, Answers({"missing0", "a1", "b1", "c2", "text0"}));
    textures().addImageAsync("one.png", note("cached"));
    EXPECT_EQ(answers.back(), "cached1");
    runner->run(0.1f);
    EXPECT_EQ(answers.size(), 6u);
    EXPECT_EQ(textures().find("one.png")->getReferenceCount(), 1);
}

TEST_F(TexturesTest, joinsALoadUnderWay) {
    textures().addImageAsync("one.png", note("a"));
    Texture* texture = textures().addImage("one.png");
    ASSERT_TRUE(texture);
    EXPECT_TRUE(answers.empty());
    textures().removeUnused();   // somebody still waits for it
    runner->step();
    EXPECT_EQ(answers, Answers({"a1"}));
    EXPECT_EQ(textures().find("one.png"), texture);
}

TEST_F(TexturesTest, endsWithLoadsUnderWay) {
    for (int i = 0; i < 20; ++i) textures().addImageAsync(i % 2 ? "one.png" : "ui/two.png", note("never"));
    runner = nullptr;
    EXPECT_TRUE(answers.empty());
    EXPECT_EQ(Texture::countLive(), 0);
}

TEST_F(TexturesTest, letsGoOnlyOfWhatNobodyUses) {
    const RefPtr<Texture> used = textures().addImage("one.png");
    textures().addImage("ui/two.png");
    textures().addImage("empty.png");
    runner->step();
    textures().removeUnused({"one.png", "ui/two.png", "missing.png"});
    EXPECT_TRUE(textures().find("one.png"));
    EXPECT_FALSE(textures().find("ui/two.png"));
    EXPECT_TRUE(textures().find("empty.png"));
    textures().removeUnused();
    EXPECT_FALSE(textures().find("empty.png"));
    EXPECT_EQ(used->getReferenceCount(), 2);
}
