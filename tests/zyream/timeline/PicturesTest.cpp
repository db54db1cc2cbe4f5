// Tracks that change pictures: of sprites and of skeletons.

#include "engine/files/Files.h"
#include "engine/images/Image.h"
#include "engine/skeleton/SkeletonNode.h"
#include "engine/sprites/Sprite.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"
#include "tests/support/TempFolder.h"
#include "tests/zyream/timeline/Timeline.h"

using namespace engine;
using namespace zyream;
using testing::ElementsAre;

namespace {

class PicturesTest : public TimelineTest {
protected:
    PicturesTest() { files().addSearchPath(folder.path()); }

    Texture* addTexture(const std::string& name) {
        // The file holds plain text and no picture. The pixels, 16 x 8 at four bytes each, go
        // straight into the cache under the file's full path.
        folder.write(name, "is in the cache");
        return textures().put(Image::fromPixels(Bytes(16 * 8 * 4, 255), 16, 8), folder / name);
    }
    // "on.png" and "off.png" in a sheet of this name.
    void addSheet(const std::string& name) {
        // Both names get the same 8 x 8 rectangle, so pixels couldn't tell them apart. That is why
        // shown() answers with names.
        const Dict frame{{"frame", "{{0,0},{8,8}}"}, {"offset", "{0,0}"}, {"sourceSize", "{8,8}"}};
        // Only the name ending in .png is given here, yet the tests look the frames up under the
        // same name ending in .plist.
        spriteFrames().addFrames(Dict{{"frames", Dict{{"on.png", frame}, {"off.png", frame}}},
                                      {"metadata", Dict{{"format", 2}, {"textureFileName", name + ".png"}}}},
                                 addTexture(name + ".png"));
    }
    // Needs a Sprite as root: the cast to a reference throws on another kind of node. A sprite
    // without a frame gives an empty text.
    std::string shown() const {
        const SpriteFrame* frame = dynamic_cast<Sprite&>(*root).getSpriteFrame();
        return frame ? frame->getSheetName() + " " + frame->getKeyName() : "";
    }

    TempFolder folder;
};

TEST_F(PicturesTest, changeAtTheirKeyframesAndAfterMerging) {
    addSheet("lamps");
    use(Sprite::create());
    addSequence(1, "blink", 0.2f);
    addSequence(2, "rest", 0.2f);
    const auto find = [](const char* name) { return spriteFrames().find(name, {"lamps.plist"}); };
    Moment off{0, ValueList{"lamps.plist", "off.png"}}, on{0.2f, ValueList{"lamps.plist", "on.png"}};
    // The value names sheet and picture, while the object holds the frame itself.
    off.object = find("off.png");
    on.object = find("on.png");
    animate(root, 1, "displayFrame", {off, on});
    for (const auto& keyframe : manager->getNodeSequences(root).at(1).find("displayFrame")->getKeyframes())
        manager->addDisplayFrameKeykframe(keyframe);
    // The picture to rest with is given as a frame, then by its names. "rest" has no track for
    // pictures, so it must fall back to this one.
    manager->setObject(find("on.png"), root, "displayFrame");
    manager->addSpriteFrameForNode(root, "displayFrame", "on.png", "lamps.plist");

    // The first picture is read before a step, so it must come with the start. Three steps reach
    // 0, 0.1 and 0.2, where "on.png" is due. The second "blink" brings back "off.png", otherwise
    // the sprite would show "on.png" already and "rest" would prove nothing.
    const auto play = [&] {
        std::vector<std::string> pictures;
        manager->runAnimations("blink");
        pictures.push_back(shown());
        steps(3);
        pictures.push_back(shown());
        manager->runAnimations("blink");
        manager->runAnimations("rest");
        pictures.push_back(shown());
        return pictures;
    };
    EXPECT_THAT(play(), ElementsAre("lamps.plist off.png", "lamps.plist on.png", "lamps.plist on.png"));

    addSheet("merged");
    manager->setReaderPlist({}, {"merged.plist"});
    manager->resetSpriteFrameOfAllChildrenAnimation();
    EXPECT_THAT(play(), ElementsAre("merged.plist off.png", "merged.plist on.png", "merged.plist on.png"));

    // "on.png" is in two sheets by now, and no sheet is called "others.plist". With an empty sheet
    // name, the lookup has to settle on the one in the first list.
    manager->setReaderPlist({"lamps.plist"}, {"others.plist"});
    const SpriteFrame* frame = manager->getSpriteFrameByName("on.png", "", false);
    EXPECT_TRUE(frame && frame->getSheetName() == "lamps.plist") << "what names no sheet and wasn't merged stays";
}

TEST_F(PicturesTest, letSkeletonsStandThenPlay) {
    folder.write("figure.skel", R"({"size": [10, 10], "bones": [{"name": "arm"}], "slots": [], "skins": {},
        "animations": {"wave": {"seconds": 1, "bones": {"arm": {"turn": [[0, 30], [1, 90]]}}}}})");
    folder.write("figure.atlas", R"({"pages": [{"image": "figure.png", "regions": {}}]})");
    addTexture("figure.png");
    use(SkeletonNode::create("figure.skel", "figure.atlas"));
    auto& figure = dynamic_cast<SkeletonNode&>(*root);
    addSequence(1, "in", 1);
    const auto frame = [](const char* name) { return Dict{{"animation", name}, {"progress", 0.f}, {"loop", true}}; };
    // Two steps reach 0.1, where "wave" starts to loop; two more reach 0.3, where "Null" empties
    // the track again. Before the first keyframe nothing plays.
    animate(root, 1, "frame", {{0.1f, frame("wave")}, {0.3f, frame("Null")}});
    manager->runAnimations("in");
    EXPECT_EQ(figure.track(0), nullptr);
    steps(2);
    ASSERT_NE(figure.track(0), nullptr);
    EXPECT_TRUE(figure.track(0)->isLoop());
    steps(2);
    EXPECT_EQ(figure.track(0), nullptr);
}

}   // namespace
