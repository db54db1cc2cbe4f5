#include "engine/textures/Textures.h"
#include "game/base_world/map/BlockNodeDisplayMgr.h"
#include "game/base_world/nodes/BlockTextureMgr.h"
#include "game/zyream/script/NotifyDevelopmentDelegate.h"
#include "tests/world/WorldTest.h"

using namespace bworld;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class Blocks : public WorldTest {
protected:
    void play(const std::string& behavior, float delay = 0, bool hidden = false, const std::string& name = "sofa") {
        block(name).runBehavior(behavior, delay, hidden, [this, behavior] { ended.push_back(behavior); });
    }
    // Each timeline that the sofa begins meanwhile.
    std::string watch(float seconds) {
        std::string seen;
        for (int frame = 0; frame < int(seconds * 60); ++frame) {
            runner->step();
            if (seen.empty() || seen.back() != timeline("sofa")) seen += timeline("sofa");
        }
        return seen;
    }

    Words ended;
};

}   // namespace

// --- Playing ---

TEST_F(Blocks, playTheirBehaviorsAndReportOnce) {
    addBehavior("loop", "seq", {"b", "c"}).set_is_loop(true);
    addBehavior("chance", "ran", {"a", "b", "c"}).mutable_timelines(2)->set_ratio(5);
    addBehavior("still", "SEQ", {"b"}).set_is_loop(true);
    addBehavior("empty", "seq", {}).set_is_loop(true);
    addBehavior("misspelt", "seq", {"z"});
    struct Case {
        const char *behavior, *seen;
    };
    for (const Case& c : {Case{"样式2", "bc"}, Case{"loop", "bcbc"}, Case{"chance", "c"}, Case{"still", "a"},
                          Case{"empty", "a"}, Case{"misspelt", "a"}, Case{"unknown", "a"}}) {
        open();
        ended.clear();
        const BlockNode* before = node("sofa");
        play(c.behavior);
        EXPECT_EQ(watch(1.05f), c.seen) << c.behavior;
        EXPECT_THAT(ended, ElementsAre(c.behavior));
        EXPECT_EQ(node("sofa"), before);   // the same scene file
        takeLog();
    }
}

TEST_F(Blocks, areNotCutShortByTheEndOfWhatTheyPlayedBefore) {
    open();
    play("样式2");
    runner->run(0.2f);
    play("样式1");
    EXPECT_EQ(watch(0.45f), "a");
    EXPECT_THAT(ended, IsEmpty());
    runner->run(0.15f);
    EXPECT_THAT(ended, ElementsAre("样式1"));
}

TEST_F(Blocks, doNotLoopOverWhatWasBegunAtTheirEnd) {
    addBehavior("loop", "seq", {"b"}).set_is_loop(true);
    open();
    block("sofa").runBehavior("loop", 0, false, [&] { play("样式1"); });
    EXPECT_EQ(watch(1.5f), "ba");
}

TEST_F(Blocks, waitUnseenForADelayedBehaviorUnlessANewerOneComes) {
    open();
    play("样式2", 0.5f, true);
    lookAt(kSofa + Vec2(100, 100));   // showing it anew doesn't give it away
    EXPECT_FALSE(isSeen("sofa"));
    EXPECT_EQ(watch(0.5f), "ab");
    EXPECT_TRUE(isSeen("sofa"));

    play("样式3", 0.2f, true);
    play("样式1");
    EXPECT_TRUE(isSeen("sofa"));
    runner->run(1);
    EXPECT_THAT(ended, ElementsAre("样式1"));
}

TEST_F(Blocks, farAwayCostNoPictureAndShowTheirLastTimelineWhenTheyAreFound) {
    addBehavior("loop", "seq", {"b", "c"}).set_is_loop(true);
    open();
    const int timers = runner->counts().timers;
    play("loop", 0, false, "tree");
    runner->run(0.1f);
    EXPECT_THAT(ended, ElementsAre("loop"));
    EXPECT_FALSE(node("tree")->_isCreatedUINode() || node("tree")->getParent());
    EXPECT_EQ(runner->counts().timers, timers);

    lookAt(kTree);
    EXPECT_EQ(timeline("tree"), 'b');
    runner->run(0.3f);
    EXPECT_EQ(timeline("tree"), 'c');
}

TEST_F(Blocks, tryAMissingPictureOnceAndAgainWhenFilesHaveCome) {
    addBehavior("late", "seq", {"b"}).set_res("late.zyream");
    open();
    registry().getObject("sofa")->setIsStateChanged(true);
    play("late");
    lookAt(kSofa + Vec2(100, 100));
    EXPECT_THAT(ended, ElementsAre("late"));
    EXPECT_THAT(takeLog(), ElementsAre(HasSubstr("late.zyream")));

    folder.write("late.zyream", folder.read("box.zyream"));
    BlockNodeDisplayMgr::getInstance()->refreshDisplayBlockNodes();
    runner->run(0.1f);
    ASSERT_TRUE(isSeen("sofa"));
    EXPECT_EQ(timeline("sofa"), 'b');
}

TEST_F(Blocks, withScriptsEndByTheirNotificationAndTellTheirDelegate) {
    struct Listener : AssetVorbelDelegate {
        explicit Listener(Words& heard) : heard(heard) {}
        void onVorbelNotify(BlockVorbel*, const zyrutils::VorbelNotifyData& data) override {
            heard.push_back(data.notifyName);
        }
        Words& heard;
    };
    _assetVorbelDelegateCreators["ear"] = [this] { return std::make_unique<Listener>(heard); };
    writeScene("bell", R"({"root": {"class": "QxNode"},
                           "script": {"func ring": ["notify ding", "wait 0.3", "notify 动画播放完成"]}})");
    assetproto::Behavior& ring = addBehavior("ring", "seq", {"unknown", "ring"});
    ring.set_res("bell.zyream");
    ring.set_has_vorbel(true);
    ring.set_vorbel_delegate_key("ear");
    open();
    registry().getObject("sofa")->setIsStateChanged(true);
    play("ring");
    runner->run(0.2f);
    EXPECT_THAT(ended, IsEmpty());
    runner->run(0.3f);
    EXPECT_THAT(heard, ElementsAre("ding", "动画播放完成"));
    EXPECT_THAT(ended, ElementsAre("ring"));
    takeLog();
}

TEST_F(Blocks, withSkeletonsPlayToTheEndOfEachAnimation) {
    assetproto::Behavior& walk = addBehavior("walk", "seq", {"unknown", "走路"});
    walk.set_res_type("spine");
    walk.set_res("mary.skel");
    walk.set_res_tex("mary.atlas");
    open();
    play("walk");   // in no hurry: it ends unseen, and the figure follows
    runner->run(0.2f);
    EXPECT_TRUE(isSeen("sofa"));

    play("walk");
    runner->run(0.2f);
    EXPECT_EQ(ended.size(), 1u);
    runner->run(3);
    EXPECT_EQ(ended.size(), 2u);
    takeLog();
}

TEST_F(Blocks, shareTheTexturesOfFiguresUntilNobodyShowsThem) {
    startEngine();
    const std::string name = "character_mary.webp";
    BlockTextureMgr* textures = BlockTextureMgr::getInstance();
    for (const std::string& each : {name, std::string("missing.webp")}) textures->loadImageAsync(each);
    EXPECT_TRUE(textures->isLoadedForImage("missing.webp"));   // nobody waits for it
    EXPECT_FALSE(textures->isLoadedForImage(name));
    runner->run(0.1f);

    engine::RefPtr<engine::Texture> shown = engine::textures().find(name);
    textures->removeTextureForImage(name);
    EXPECT_TRUE(textures->isLoadedForImage(name) && engine::textures().find(name));
    shown = nullptr;
    // The thread that has read it lets go in its own time.
    ASSERT_TRUE(runner->runUntil([&] { return engine::textures().find(name)->getReferenceCount() == 1; }, 10));
    textures->removeTextureForImage(name);
    EXPECT_FALSE(textures->isLoadedForImage(name) || engine::textures().find(name));
}

TEST_F(Blocks, giveCapturesThatAreOnNoMapAndOutliveThem) {
    open();
    const engine::RefPtr<BlockNode> capture = registry().createCaptureBlockNode("tree", "tree");
    ASSERT_TRUE(capture);
    EXPECT_TRUE(capture->_isCreatedUINode() && capture->isVisible() && !capture->getParent());
    EXPECT_EQ(capture->getPosition(), kTree);
    registry().removeObject("tree");
    runner->step();
    EXPECT_FALSE(capture->getBlockHolder());
}

// --- Place ---

TEST_F(Blocks, areScaledAndThenTurnedClockwiseWithTheirObject) {
    addBlock(row("sofa"), "cushion", {100, 0}, {"样式1"});
    open();
    registry().setObjectScale("sofa", 2, 1);
    registry().setObjectRotate("sofa", 90);
    registry().setBlockScale("sofa", "cushion", 1, 3);   // doesn't move its anchor

    EXPECT_LT(node("cushion")->getPosition().distance(kSofa + Vec2(0, -200)), 0.01f);
    EXPECT_EQ(Vec2(node("cushion")->getScaleX(), node("cushion")->getScaleY()), Vec2(2, 3));
    EXPECT_EQ(node("cushion")->getRotation(), 90);
    EXPECT_LT(registry().getClickArea("sofa", "cushion")[0][1].distance({-150, -100}), 0.01f);   // was (50, -50)
}

TEST_F(Blocks, areDrawnByTheirLowestCorner) {
    objectproto::Area* yard = objects.mutable_map_info()->add_areas();
    yard->set_id("yard");
    yard->set_zorder(50000);
    put(yard->add_grids(), {8, 11});
    open();
    struct Case {
        Vec2 cell;
        const char* area;
        int z;
    };
    for (const Case& c : {Case{{6, 11}, "home", 22000}, Case{{8, 11}, "home", 22020}, Case{{8, 11}, "yard", 52000},
                          Case{{7, 12}, "home", 21010}, Case{{5, 10}, "home", 22990}}) {
        registry().setObjectArea("sofa", c.area);
        registry().setObjectPosition("sofa", Vec2(c.cell.x * 50 + 10, c.cell.y * 25 + 10));
        EXPECT_EQ(node("sofa")->getLocalZ(), c.z);
    }
    registry().setBlockLayerName("sofa", "sofa", "unknown");
    EXPECT_EQ(node("sofa")->getLocalZ(), 22990);
    registry().setBlockZOrder("sofa", "sofa", 7);
    EXPECT_EQ(node("sofa")->getLocalZ(), 7);
    EXPECT_EQ(registry().getBlockZOrder("sofa", "sofa"), 7);
    registry().setObjectLock("sofa", true);
    EXPECT_TRUE(registry().isLockByObject("sofa") && !registry().isLockByObject("tree"));
}

TEST_F(Blocks, takeTheFloorsCellsInTheStatesThatShowThem) {
    addBlock(row("sofa"), "cushion", {100, 0}, {"样式2"});
    open();
    registry().setOverlayGrids("sofa", "sofa", {{10, 11}});
    registry().setOverlayGrids("sofa", "cushion", {{20, 21}});
    const ObjectSys::StatePath secondLook{"样式2", "显示"};
    const Cells one{{7, 26}}, both{{7, 26}, {9, 26}}, oneCovered{{10, 11}}, bothCovered{{10, 11}, {20, 21}};
    EXPECT_EQ(registry().getObstacleGrids("sofa"), one);
    EXPECT_EQ(registry().getOverlayGrids("sofa"), oneCovered);
    EXPECT_EQ(registry().getObstacleGrids("sofa", secondLook), both);
    EXPECT_EQ(registry().getOverlayGrids("sofa", secondLook), bothCovered);

    const zyrutils::MapRhombusGrid* floor = map().getMapRhombusGrid();
    EXPECT_EQ(floor->getCntInOverlay({10, 11}), 1);
    EXPECT_EQ(floor->getCntInOverlay({20, 21}), 0);
    registry().handleFSMEvent("sofa", "SELECT2", {});
    EXPECT_EQ(floor->getCntInOverlay({20, 21}), 1);
    EXPECT_TRUE(floor->isGridOccupied({9, 26}));
}

TEST_F(Blocks, leaveNoGhostsOnTheFloorOrInTheWindow) {
    addThing("chair", {300, 275});
    put((*row("chair").mutable_blockpool()->at("chair").mutable_grids())["样式2"].add_points(), {30, 30});
    open();
    const engine::RefPtr<zyrutils::MapRhombusGrid> floor = map().getMapRhombusGrid();
    EXPECT_TRUE(floor->isGridOccupied({6, 11}));

    registry().setBlockOffset("chair", "chair", {100, 0});
    EXPECT_THAT(registry().getObstacleGrids("chair"), ElementsAre(Vec2(8, 11)));
    EXPECT_THAT(block("chair").getOccupiedGrids(), ElementsAre(Vec2(3, 2), Vec2(3, 3), Vec2(4, 2), Vec2(4, 3)));
    EXPECT_FALSE(floor->isGridOccupied({6, 11}));
    EXPECT_TRUE(floor->isGridOccupied({8, 11}));

    registry().handleFSMEvent("chair", "SELECT2", {});
    EXPECT_THAT(block("chair").getOccupiedGrids(), ElementsAre(Vec2(30, 30)));
    registry().removeObject("chair");
    lookAt(kTree);
    lookAt(kSofa);
    EXPECT_THAT(floor->getItemsInGrid({8, 11}), IsEmpty());

    // People keep the floor after the map has gone.
    registry().setObstacleGrids("sofa", "sofa", {{8, 11}});
    map().leave();
    runner->step();
    EXPECT_FALSE(floor->isGridOccupied({8, 11}));
}

TEST_F(Blocks, areHitInsideTheirOutline) {
    assetproto::Polygon* outline = assets.mutable_assets()->at("box").mutable_click_area(0);
    outline->Clear();
    for (const Vec2 corner : {Vec2(0, 0), Vec2(40, 0), Vec2(40, 20), Vec2(20, 20), Vec2(20, 40), Vec2(0, 40)})
        put(outline->add_vertices(), corner);
    open();
    for (const Vec2 in : {Vec2(10, 30), Vec2(30, 10), Vec2(10, 0), Vec2(0, 10)})
        EXPECT_TRUE(block("sofa").hasTouchedByPoint(kSofa + in)) << in.x << ", " << in.y;
    for (const Vec2 out : {Vec2(30, 30), Vec2(10, 40), Vec2(40, 10), Vec2(-1, 10)})
        EXPECT_FALSE(block("sofa").hasTouchedByPoint(kSofa + out)) << out.x << ", " << out.y;
}
