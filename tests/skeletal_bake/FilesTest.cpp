/*
 * Follows baked animations from recording to the file and back. The first tests feed slots and
 * models by hand, frame by frame, and look at what is kept. The others read, write and replace
 * files through ZyrBakeSpineIO and the keeper returned by manage(), which holds loaded files by
 * name. A file read asynchronously reaches the keeper only in a step of the runner, and a changed
 * file only at the next load after filesVersion has gone up. Destroying the keeper forces the next
 * load to start from the file.
 */
#include "engine/app/EngineConfig.h"
#include "engine/textures/SpriteFrames.h"
#include "game/proto/ZyrSpineBake.pb.h"
#include "game/skeletal_bake/SkeletonFrames.h"
#include "game/skeletal_bake/ZyrBakeSpineIO.h"
#include "kits/java/JavaSide.h"
#include "tests/skeletal_bake/Puppet.h"

#include <cstring>

using namespace engine;
using ::testing::ElementsAre;

namespace {

RefPtr<ZyrSlotBakeModel> makeSlot() {
    return RefPtr<ZyrSlotBakeModel>::adopt(new ZyrSlotBakeModel("arm", 0));
}

// One triangle with a corner at (x, y).
void show(ZyrSlotBakeModel& slot, const char* attachment, Texture* texture, float x, float y, Color4 color = {}) {
    // The other two corners stay at (0, 0), so they take part in the slot's bounds. The vertices
    // live only as long as this call, so the slot has to take what it needs before bakeFrameInfo
    // returns.
    static constexpr uint16_t kIndices[] = {0, 1, 2};
    const Vertex vertices[] = {{Vec3(x, y, 0), color, {}}, {{}, color, {1, 0}}, {{}, color, {1, 1}}};
    slot.startBakeOneFrame();
    slot.bakeFrameInfo(attachment, texture, BlendFunc::premultiplied(), {vertices, kIndices, 3, 3});
}

}   // namespace

// --- Recording ---

TEST_F(Puppet, keepsOnlyWhatChanges) {
    const auto slot = makeSlot();
    show(*slot, "arm", texture, -1.7f, 2.9f);
    show(*slot, "arm", texture, -1.2f, 2.1f);
    slot->startBakeOneFrame();
    slot->bakeFrameSkip();
    show(*slot, "fist", texture, 5, 2, {255, 255, 255, 128});
    slot->finishBake();

    using Slot = ZyrSlotBakeModel;
    // Positions are cut to whole numbers towards zero: -1.7 and -1.2 both become -1, and 2.9 and
    // 2.1 both become 2. The second frame therefore changes nothing, and only two sets of
    // positions are kept for four frames.
    EXPECT_THAT(slot->getFrameChangeArr(), ElementsAre(0, 0, Slot::kSkipped, Slot::kPos | Slot::kAlpha));
    ASSERT_EQ(slot->getPosArray().size(), 2u);
    EXPECT_EQ(slot->getPosArray()[0][0], (BAKE_POS_INT{-1, 2}));
    EXPECT_THAT((std::vector{slot->getMinXPos(), slot->getMinYPos(), slot->getMaxXPos(), slot->getMaxYPos()}),
                ElementsAre(-1, 0, 5, 2));
    // Frames count from 1. Numbers outside 1 to 4 are treated like skipped frames.
    EXPECT_TRUE(slot->getFrameSkip(3));
    EXPECT_FALSE(slot->getFrameSkip(4));
    for (const int none : {0, 5, -1}) EXPECT_TRUE(slot->getFrameSkip(none));

    BKAE_FRAME_PLAY play;
    // The play state has to be set up before the first getTriangles. Frame 4 is then asked for
    // directly, without frames 1 to 3 before it.
    slot->initBKAE_FRAME_PLAY(play);
    Vertex out[3];
    slot->getTriangles(4, play, {10, 0}, 0.25f, out, true);
    EXPECT_EQ(out[0].position, Vec3(10.5f, 2, 0));   // a quarter of the way from -1 to 5
    // Positions are blended but alpha is not: it has the full value of frame 4, though only a
    // quarter of the way is done.
    EXPECT_EQ(out[0].color.a, 128);
}

TEST_F(Puppet, findsTheDrawOrderOfEachFrame) {
    const auto model = RefPtr<ZyrAnimationBakeModel>::adopt(new ZyrAnimationBakeModel("order", "turn"));
    for (int i = 0; i < 2; ++i) {
        const auto slot = RefPtr<ZyrSlotBakeModel>::adopt(new ZyrSlotBakeModel("s" + std::to_string(i), i));
        model->addSlotByName(slot);
    }
    const std::vector<int> plain{0, 1}, turned{1, 0};
    for (const auto* order : {&plain, &turned, &turned, &plain}) {
        model->drawOneFrame();
        model->updateDrawOrder(*order);
        // Both slots get a picture in each frame, as slots that never show are dropped.
        for (const auto& [key, slot] : model->getSlotArr())
            slot->bakeFrameInfo("x", texture, {}, skeleton->slotPicture(0).triangles);
    }
    model->setBakeFinish(1);
    // Two different orders are kept, and three places where the order changes: frames 1, 2 and 4.
    // Frame 3 repeats the order of frame 2 and adds nothing.
    EXPECT_EQ(model->getDrawOrderArr().size(), 2u);
    EXPECT_EQ(model->getDrawOrderArrIndex().size(), 3u);
    int cursor = 0;
    std::string seen;
    // The order recorded in frame 2 shows from frame 3 on, and that of frame 4 in frame 5, which
    // gives 0, 0, 1, 1, 0. The last two look-ups jump back and forth with the same cursor, so it
    // must not rely on rising frames.
    for (const int frame : {1, 2, 3, 4, 5, 1, 3}) {
        const auto* first = model->getSlotByDrawOrder(0, frame, cursor);
        ASSERT_TRUE(first);
        seen += std::to_string(first->getSlotIndex());
    }
    EXPECT_EQ(seen, "0011001");   // a new order shows on the way from its frame to the next
    EXPECT_FALSE(model->getSlotByDrawOrder(2, 1, cursor));
}

TEST_F(Puppet, dropsSlotsThatNeverShow) {
    const auto* jump = manage()->getAnimateByName("puppet", "jump");
    ASSERT_TRUE(jump);
    EXPECT_EQ(jump->getSlotCount(), 3);   // no hat
    // The remaining slots keep their keys, so there is a gap at 1. Code that goes through the
    // slots can't count from 0 to getSlotCount().
    EXPECT_THAT(jump->getAllSlotKey(), ElementsAre(0, 2, 3));
    EXPECT_EQ(manage()->getAnimateByName("puppet", "walk")->getSlotCount(), 4);
    EXPECT_EQ(jump->getRightTopPos(), Vec2(9, 69));
    EXPECT_EQ(jump->getLeftBottom(), Vec2(-9, 0));
}

// --- Files ---

TEST_F(Puppet, writesAnimationsThenIndexThenItsPlace) {
    const Bytes file = files().bytes(folder / "puppet.rb");
    int32_t trailer[2];
    ASSERT_GT(file.size(), sizeof trailer);
    // The last eight bytes hold two numbers: where the index starts, which is also the length of
    // all animations before it, and how long the index is. They are copied because they need not
    // be aligned in the file.
    std::memcpy(trailer, &file[file.size() - 8], sizeof trailer);
    ASSERT_EQ(size_t(trailer[0]) + size_t(trailer[1]) + 8, file.size());

    ZyrSpineBakeProto::BakeDataIndex index;
    ASSERT_TRUE(index.ParseFromArray(&file[size_t(trailer[0])], trailer[1]));
    int64_t sum = 0;
    for (const auto& [name, place] : index.dataindex()) {
        ZyrSpineBakeProto::ZyrAnimationBakeModel message;
        ASSERT_TRUE(message.ParseFromArray(&file[size_t(place.offset())], int(place.size())));
        EXPECT_EQ(message.animatename(), name);
        EXPECT_EQ(message.filename(), "puppet");
        EXPECT_EQ(message.slotarr().at(0).texfilenamearr(0), "letter.png");
        sum += place.size();
    }
    // The sizes of the animations add up to the start of the index, so nothing else stands before
    // it.
    EXPECT_EQ(sum, trailer[0]);

    // Read and written again, it says the same but for the textures, which files name only for people.
    ZyrAnimationBakeModel* walk = manage()->getAnimateByName("puppet", "walk");
    ASSERT_TRUE(ZyrBakeSpineIO::getInstance()->write(folder / "again.rb", {{"walk", walk}}));
    manage()->loadAnimationFile("again", folder.path(), false);
    const auto* again = manage()->getAnimateByName("again", "walk");
    ASSERT_TRUE(again);
    EXPECT_EQ(again->getTotalBakeFrame(), 31);
    // The 31 frames have 30 steps of 1/30 s between them, so the last one is due at 1 s.
    EXPECT_EQ(again->getLastDrawOverTime(), 1);
    EXPECT_EQ(again->getBoneAttachs(), walk->getBoneAttachs());
    EXPECT_EQ(again->getDrawOrderArr(), walk->getDrawOrderArr());
    for (const auto& [key, slot] : walk->getSlotArr()) {
        EXPECT_EQ(again->getSlotFromKey(key)->getPosArray(), slot->getPosArray());
        EXPECT_EQ(again->getSlotFromKey(key)->getFrameChangeArr(), slot->getFrameChangeArr());
    }
}

TEST_F(Puppet, readsFilesWholeOrPiecewiseOnEitherThread) {
    const javaside::JavaSide java(folder / "java.settings");
    for (const bool kept : {false, true})
        for (const bool piecewise : {false, true})
            for (const bool async : {false, true}) {
                SCOPED_TRACE(::testing::Message() << kept << piecewise << async);
                EngineConfig::setCharacterRbCache(kept);
                // Each of the eight rounds needs an empty keeper, or it would find the animations
                // of the round before.
                ZyrSpineBakeManage::destoryInstance();
                if (async) {
                    manage()->loadAnimationFileAsync("puppet", "", piecewise);
                    // Asking twice for the same file, or for one that doesn't exist, must not
                    // disturb the first request.
                    manage()->loadAnimationFileAsync("puppet", "", piecewise);
                    manage()->loadAnimationFileAsync("missing", "", piecewise);
                    // Nothing can be found before the runner's next step, however quickly the file
                    // has been read.
                    EXPECT_FALSE(manage()->getAnimateByName("puppet", "walk"));
                    screen.runner.step();
                    // What isn't kept is only read ahead.
                    EXPECT_EQ(manage()->getAnimateByName("puppet", "walk") != nullptr, kept || !piecewise);
                }
                // Whatever was or wasn't read ahead, a direct load has the animations ready when
                // it returns.
                manage()->loadAnimationFile("puppet", "", piecewise);
                ZyrAnimationBakeModel* walk = manage()->getAnimateByName("puppet", "walk");
                ASSERT_TRUE(walk);
                EXPECT_EQ(manage()->getAnimateByName("puppet", "walk"), walk);
                EXPECT_FALSE(manage()->getAnimateByName("puppet", "fly"));
            }
    // A file that is still being read when the keeper ends comes to nobody.
    ZyrSpineBakeManage::destoryInstance();
    manage()->loadAnimationFileAsync("puppet", "", false);
    ZyrSpineBakeManage::destoryInstance();
    screen.runner.step();
    // manage() makes a new keeper here, which must not receive what the destroyed one had asked
    // for.
    EXPECT_FALSE(manage()->getAnimateByName("puppet", "walk"));
}

TEST_F(Puppet, canLetFilesGoAndFindThemLater) {
    ZyrBakeNode* node = add();
    node->playAnimation("walk", true);
    manage()->releaseAimationFile("puppet");
    EXPECT_FALSE(manage()->getAnimateByName("puppet", "walk"));
    screen.runner.run(0.5f);
    EXPECT_GT(node->getSpeechPos().x, 10) << "who plays an animation keeps it";
    manage()->loadAnimationFile("puppet", "", false);
    EXPECT_TRUE(manage()->getAnimateByName("puppet", "walk"));

    // This load fails as there is no late.rb yet. The failure must not be remembered, or the
    // second load would not look at the file again.
    manage()->loadAnimationFile("late", folder.path(), false);
    folder.write("late.rb", folder.read("puppet.rb"));
    manage()->loadAnimationFile("late", folder.path(), false);
    EXPECT_TRUE(manage()->getAnimateByName("late", "walk"));
}

TEST_F(Puppet, takesANewVersionOfItsFileWhenItIsNextLoaded) {
    // The references keep both animations alive after the keeper has let go of the file they came
    // from.
    const RefPtr<ZyrAnimationBakeModel> walk = manage()->getAnimateByName("puppet", "walk"),
                                        jump = manage()->getAnimateByName("puppet", "jump");
    // The jump is written under the name "walk", so the frame count below tells the new file from
    // the old one. The new file has no "bow", and finding one shows that the old version is still
    // in use.
    ASSERT_TRUE(ZyrBakeSpineIO::getInstance()->write(folder / "puppet.rb", {{"walk", jump}}));
    ++engine::filesVersion;
    EXPECT_EQ(manage()->getAnimateByName("puppet", "walk"), walk) << "who is on stage goes on as before";
    EXPECT_TRUE(manage()->getAnimateByName("puppet", "bow"));
    // The second load comes without a new version and must keep what the first one brought.
    for (int i = 0; i < 2; ++i) {
        manage()->loadAnimationFile("puppet", folder.path(), false);
        const auto* newWalk = manage()->getAnimateByName("puppet", "walk");
        ASSERT_TRUE(newWalk);
        EXPECT_EQ(newWalk->getTotalBakeFrame(), jump->getTotalBakeFrame());
    }
    folder.write("puppet.rb", "damaged");
    ++engine::filesVersion;
    manage()->loadAnimationFile("puppet", folder.path(), false);
    // A file that can't be read doesn't push out the version that was loaded before it.
    EXPECT_TRUE(manage()->getAnimateByName("puppet", "walk"));
}

TEST_F(Puppet, bakingAddsToAFileAndLeavesOthersAlone) {
    folder.write("other.rb", folder.read("puppet.rb"));
    manage()->loadAnimationFile("other", folder.path(), false);
    manage()->getAnimateByName("other", "walk");
    const std::string before = folder.read("other.rb");

    manage()->startBake("puppet");
    // The model is never handed to the keeper by this test. Made between startBake and
    // endBakeSaveToFile, under the file name that is being baked, it gets into the file all the
    // same.
    const auto model = RefPtr<ZyrAnimationBakeModel>::adopt(new ZyrAnimationBakeModel("puppet", "rest"));
    model->drawOneFrame();
    model->setBakeFinish(1);
    EXPECT_TRUE(manage()->endBakeSaveToFile(folder.path()));
    EXPECT_EQ(folder.read("other.rb"), before);
    // The names below must come from the saved file and not from what was still in memory.
    ZyrSpineBakeManage::destoryInstance();
    manage()->loadAnimationFile("puppet", folder.path(), false);
    std::vector<std::string> names{"mine"};
    // The names are added behind those already in the list, so "mine" stays in front.
    manage()->fetchAnimations("puppet", names);
    EXPECT_THAT(names, ElementsAre("mine", "bow", "jump", "rest", "slide", "walk"));
}

TEST_F(Puppet, partsOfSkeletonsAreSpriteFramesToo) {
    createSpriteFrame(SkeletonSheet::parse(R"({"pages": [{"image": "letter.png", "regions": {
        "arm": {"rect": [2, 4, 4, 10], "turned": true, "offset": [1, 0], "size": [12, 6]}}}]})",
                                           "puppet.atlas"));
    const SpriteFrame* frame = spriteFrames().find("arm.png");
    ASSERT_TRUE(frame);
    // The sheet gives 4 by 10. For a turned region the frame has width and height exchanged, so it
    // is 10 by 4 at the same corner.
    EXPECT_EQ(frame->getRect(), Rect(2, 4, 10, 4));
    EXPECT_TRUE(frame->isTurned());
    EXPECT_EQ(frame->getTexture(), texture.get());
}
