/*
 * Draws one skeleton twice, at rest and in the middle of an animation, and compares the screen
 * with the golden picture "skeleton". Two pictures go into the texture cache under the names the
 * sheet asks for; then the sheet is parsed, and after it the skeleton data, which takes its parts
 * from the sheet. Both nodes are made from the same data and differ only in their place and in
 * what they play.
 */
#include "engine/nodes/Layer.h"
#include "engine/skeleton/SkeletonNode.h"
#include "engine/textures/Textures.h"
#include "tests/support/Golden.h"
#include "tests/support/Pictures.h"
#include "tests/support/Screen.h"

#include <algorithm>

using namespace engine;

namespace {

Image* turnedClockwise(const Image* image) {
    const int width = image->getWidth(), height = image->getHeight();
    Bytes pixels(image->getPixels().size());
    // The pixel at x, y goes to row x, column height - 1 - y, and a row of the result is height
    // pixels long. In a picture 18 high the top left pixel lands at the right end of the top row.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            std::copy_n(&image->getPixels()[size_t(y * width + x) * 4], 4,
                        &pixels[size_t(x * height + height - 1 - y) * 4]);
    return Image::fromPixels(std::move(pixels), height, width);
}

}   // namespace

// The same letter stored upright and lying on its side must look the same on its bone.
TEST(SkeletonPictures, hangPartsOnTheirBones) {
    Screen screen(150, 90);
    screen.scene->add(ColorLayer::create({90, 90, 90, 255}));
    textures().put(pictures::letterF(2), "upright.png");
    textures().put(turnedClockwise(pictures::letterF(2)), "turned.png");
    SkeletonSheet* sheet = SkeletonSheet::parse(R"({"pages": [
        {"image": "upright.png", "regions": {"upright": {"rect": [0, 0, 18, 18]}, "bar": {"rect": [2, 0, 14, 2]}}},
        {"image": "turned.png", "regions": {"turned": {"rect": [0, 0, 18, 18], "turned": true}}}]})",
                                                "parts.atlas");
    SkeletonData* data = SkeletonData::parse(R"({"bones": [
        {"name": "root", "at": [20, 15]}, {"name": "a", "parent": "root", "at": [0, 20]},
        {"name": "b", "parent": "a", "at": [25, 0]}],
        "slots": [{"name": "bar", "bone": "root", "show": "x"}, {"name": "a", "bone": "a", "show": "x"},
                  {"name": "b", "bone": "b", "show": "x"}],
        "skins": {"default": {"bar": {"x": {"region": "bar", "scale": [3, 2], "at": [15, 4]}},
                              "a": {"x": {"region": "upright"}}, "b": {"x": {"region": "turned"}}}},
        "animations": {"lean": {"seconds": 1, "bones": {"a": {"turn": [[0, 0], [1, 60]]}},
                                "slots": {"a": {"color": [[0, 255, 160, 160, 255]]}, "b": {"color": [[0, 255, 255, 255, 128]]}},
                                "order": [[0, ["a", "b", "bar"]]]}}})",
                                             "parts.skel", sheet);
    for (const bool leans : {false, true}) {
        SkeletonNode* node = SkeletonNode::create(data);
        ASSERT_TRUE(node);
        node->setPosition(leans ? 75.f : 5.f, 10);
        // Half of the second turns bone "a" by 30 of its 60 degrees. The animation also tints one
        // letter, fades the other and draws the bar last, though its slot comes first.
        if (leans) node->play(0, "lean", false)->setTime(0.5f);
        screen.scene->add(node);
    }
    screen.runner.step();
    EXPECT_TRUE(looksLike("skeleton", screen.look()));
}
