/*
 * Renders sprites, nine-slices, progress nodes and streaks on small screens. Whole screens are
 * compared with golden pictures; where one pixel settles the matter it is read straight from the
 * image, at (row * width + column) * 4. Some textures are built from letters, each standing for a
 * square of one colour. The nodes are set up first and drawn when the screen is looked at or its
 * runner steps.
 */
#include "engine/nodes/Layer.h"
#include "engine/sprites/NineSlice.h"
#include "engine/sprites/ProgressNode.h"
#include "engine/sprites/Sprite.h"
#include "engine/sprites/Streak.h"
#include "tests/support/Golden.h"
#include "tests/support/Pictures.h"
#include "tests/support/Screen.h"

using namespace engine;

namespace {

// Returns the node in its own type, so that a setter of that type can follow in the same
// expression.
template <class T> T* put(Node* parent, T* node, float x, float y) {
    node->setPosition(x, y);
    parent->add(node);
    return node;
}

}   // namespace

TEST(SpritePictures, blendAndFade) {
    Screen screen(120, 80);
    screen.scene->add(GradientLayer::create({40, 40, 120, 255}, {200, 120, 40, 255}, {1, 0}));
    // Each letter becomes a square of 10 by 10 pixels, so both textures are 20 by 20; a dot is
    // clear.
    Texture* solid = Texture::fromImage(pictures::fromLetters({"rg", "bw"}, 10));
    Texture* halfClear = Texture::fromImage(pictures::fromLetters({"r.", ".w"}, 10));

    put(screen.scene, Sprite::fromTexture(solid), 15, 60);
    put(screen.scene, Sprite::fromTexture(solid), 45, 60)->setOpacity(128);
    put(screen.scene, Sprite::fromTexture(solid), 75, 60)->setColor({255, 128, 128});
    put(screen.scene, Sprite::fromTexture(solid), 105, 60)->setBlendFunc(BlendFunc::additive());
    put(screen.scene, Sprite::fromTexture(halfClear), 15, 20);
    // Parent and child are both at 128 with cascading on, so this one shows how the two opacities
    // combine.
    Node* parent = put(screen.scene, Node::create(), 45, 20);
    parent->setCascadeOpacityEnabled(true);
    parent->setOpacity(128);
    put(parent, Sprite::fromTexture(solid), 0, 0)->setOpacity(128);
    Sprite* turned = put(screen.scene, Sprite::fromTexture(solid), 75, 20);
    turned->setRotation(30);
    turned->setScale(1.2f, 0.8f);
    put(screen.scene, ColorLayer::create({255, 255, 255, 100}, {20, 20}), 95, 10);
    EXPECT_TRUE(looksLike("blending", screen.look()));
}

TEST(SpritePictures, showFramesAsTheyWereBeforePacking) {
    // The same picture of 36 points, in a sheet once whole, once trimmed, turned and at half size.
    Screen screen(130, 90);
    screen.scene->add(ColorLayer::create({90, 90, 90, 255}));
    Texture* whole = Texture::fromImage(pictures::letterF(4));
    Texture* packed = Texture::fromImage(pictures::fromLetters(
        {
            "..........",
            "..wwwwwww.",
            "..wkkkkkw.",   // the F's stem, upright in the picture, lies along the top
            "..wwwkwkw.",
            "..wwwkwkw.",
            "..wwwwwkw.",
            "..wwwwwkw.",
            "..wwwwwww.",
        },
        2));
    // The cells are 2 pixels wide, so the part starts at 4, 2 and measures 14 by 14. At a scale of
    // 0.5 that is 28 points out of the 36 of the whole picture, 18 / 0.5. The 4 points missing on
    // each side are the trimmed border.
    SpriteFrame* frame = SpriteFrame::create(packed, {4, 2, 14, 14}, true, {0, 0}, {18, 18}, 0.5f);
    for (const auto& [x, flipX, flipY] : {std::tuple{22.f, false, false}, {65.f, true, false}, {108.f, false, true}}) {
        Sprite* upper = put(screen.scene, Sprite::fromTexture(whole), x, 66);
        Sprite* lower = put(screen.scene, Sprite::fromFrame(frame), x, 24);
        // The size must be that of the whole picture, not of the 28 points that were packed.
        EXPECT_EQ(lower->getContentSize(), upper->getContentSize());
        for (Sprite* sprite : {upper, lower}) {
            sprite->setFlippedX(flipX);
            sprite->setFlippedY(flipY);
        }
    }
    EXPECT_TRUE(looksLike("frames", screen.look()));
}

TEST(SpritePictures, growWithoutStretchingTheirCorners) {
    Screen screen(130, 90);
    screen.scene->add(ColorLayer::create({90, 90, 90, 255}));
    Texture* texture = Texture::fromImage(pictures::letterF(2));
    struct Case {
        float x, y;
        Size size;
        float inset;
    };
    // In the slice of 70 by 50 an inset of 2 leaves 66 by 46 to stretch, while an inset of 0
    // leaves no corners to keep. The third is lower than the texture's 18, and the last has
    // exactly its size.
    for (const Case& c : {Case{40, 60, {70, 50}, 2}, Case{105, 60, {40, 50}, 0}, Case{30, 17, {50, 10}, 2},
                          Case{90, 17, {18, 18}, 2}}) {
        NineSlice* slice = put(screen.scene, NineSlice::create(), c.x, c.y);
        slice->setTexture(texture);
        slice->setInsets(c.inset, c.inset, c.inset, c.inset);
        slice->setContentSize(c.size);
    }
    // It shares the screen with the others, so anything it still draws after the reset would show
    // in the comparison.
    NineSlice* gone = put(screen.scene, NineSlice::create(), 65, 45);
    gone->setTexture(texture);
    gone->reset();
    EXPECT_TRUE(looksLike("nine-slice", screen.look()));
}

TEST(SpritePictures, showProgress) {
    Screen screen(170, 90);
    screen.scene->add(ColorLayer::create({90, 90, 90, 255}));
    Texture* texture = Texture::fromImage(pictures::letterF(4));
    struct Case {
        int type;
        float percentage;
        bool reverse;
        Vec2 midpoint, rate;
    };
    float x = 22, y = 66;
    for (const Case& c : {
             Case{ProgressNode::radial, 30, false, {0.5f, 0.5f}, {1, 1}},
             Case{ProgressNode::radial, 30, true, {0.5f, 0.5f}, {1, 1}},
             Case{ProgressNode::radial, 80, false, {0.25f, 0.5f}, {1, 1}},
             Case{ProgressNode::radial, 100, false, {0.5f, 0.5f}, {1, 1}},
             Case{ProgressNode::bar, 50, false, {0, 0.5f}, {1, 0}},
             Case{ProgressNode::bar, 50, false, {0.5f, 1}, {0, 1}},
             Case{ProgressNode::bar, 50, false, {0.5f, 0.5f}, {1, 1}},
             Case{ProgressNode::bar, 0, false, {0.5f, 0.5f}, {1, 1}},
         }) {
        ProgressNode* progress = put(screen.scene, ProgressNode::create(Sprite::fromTexture(texture)), x, y);
        progress->setType(c.type);
        progress->setMidpoint(c.midpoint);
        progress->setBarChangeRate(c.rate);
        progress->setReverse(c.reverse);
        progress->setPercentage(c.percentage);
        // At half opacity, a place covered twice would stand out.
        if (c.percentage == 100) progress->setOpacity(128);
        x += 42;
        // Four fit in a row, at 22, 64, 106 and 148; the next would be at 190, so the second row
        // begins.
        if (x > 170) x = 22, y = 24;
    }
    EXPECT_TRUE(looksLike("progress", screen.look()));
}

TEST(SpritePictures, sweepRoundAPlaceOnTheLeftEdge) {
    struct Case {
        Vec2 midpoint;
        float percentage;
    };
    // The pixel read below is in column 36 of row 8, counted from the top. Seen from the middle of
    // the left edge it lies about 72 degrees clockwise from straight up, within the 90 that 25
    // percent sweep. Seen from the top left corner it lies at about 103, within the 162 of 45
    // percent.
    for (const Case& c : {Case{{0, 0.5f}, 25}, Case{{0, 1}, 45}}) {
        SCOPED_TRACE(c.midpoint.y);
        Screen screen(40, 40);
        Texture* texture = Texture::fromImage(pictures::fromLetters({"w"}, 40));
        ProgressNode* progress = put(screen.scene, ProgressNode::create(Sprite::fromTexture(texture)), 20, 20);
        progress->setMidpoint(c.midpoint);
        progress->setPercentage(c.percentage);
        EXPECT_GT(screen.look()->getPixels()[(8 * 40 + 36) * 4], 0) << "the swept part has a hole";
    }
}

TEST(SpritePictures, aStreakGoesOnAfterABreak) {
    Screen screen(40, 40);
    Streak* streak = Streak::create(0.1f, 4, 10, {}, Texture::fromImage(pictures::fromLetters({"w"}, 4)));
    streak->setPosition(10, 20);
    screen.scene->add(streak);
    // Gives the streak a frame at its first place, so that there is something to go on from.
    screen.runner.step();
    // Keeps the streak alive between leaving the scene and being added again.
    const RefPtr<Streak> held = streak;
    streak->leave();
    screen.scene->add(streak);
    streak->setPosition(30, 20);
    const Image* picture = screen.look();
    EXPECT_GT(picture->getPixels()[(20 * 40 + 20) * 4], 0);   // between the two places
    // Twice the 0.1 seconds that the ribbon lasts.
    screen.runner.run(0.2f);
    EXPECT_EQ(screen.look()->getPixels()[(20 * 40 + 20) * 4], 0) << "the ribbon doesn't fade";
}

TEST(SpritePictures, leaveAStreakBehind) {
    Screen screen(120, 60);
    Streak* streak = Streak::create(0.5f, 4, 10, {255, 200, 80}, Texture::fromImage(pictures::fromLetters({"w"}, 4)));
    Node* parent = put(screen.scene, Node::create(), 10, 10);
    parent->add(streak);
    // The 21 places are 5 apart and get a frame each. With the parent at 10 they run from 10 to
    // 110, inside a screen 120 wide.
    for (int i = 0; i <= 20; ++i) {
        streak->setPosition(float(i * 5), 20 + 15 * std::sin(i / 3.f));
        screen.runner.step();
    }
    EXPECT_TRUE(looksLike("streak", screen.look()));
    // A second is longer than the 0.5 the ribbon lasts, so it has faded while the streak itself is
    // still in the scene.
    screen.runner.run(1);
    EXPECT_EQ(screen.runner.counts().drawCalls, 1);
    // Nothing is expected of this call but that it returns, with the ribbon already gone.
    streak->restart();
}
