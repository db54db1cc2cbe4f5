#include "game/base_world/areas/ObjectAreaMgr.h"
#include "game/base_world/objects/BaseObjectExt.h"
#include "tests/texture_merge/Sheets.h"
#include "tests/world/World.h"

#include <gtest/gtest.h>

namespace bworld {
namespace {

// Boxes whose first two looks come from one sheet, and whose third from another.
class AreaAtlases : public testing::Test, public World {
protected:
    AreaAtlases() {
        sheets::write(folder, "plain", {{"plain.png"}});
        sheets::write(folder, "fancy", {{"fancy.png"}});
        for (auto& [look, behavior] : *(*assets.mutable_assets())["box"].mutable_behaviors()) {
            behavior.set_res_tex(look == "样式3" ? "fancy.plist" : "plain.plist");
            behavior.set_is_merge(true);
        }
        addThing("box", {300, 300});
    }

    void openMerging() {
        writeTables();
        startEngine();
        BaseWorldSys::getInstance()->setMergeTextureEnable(true);
        ObjectSys::getInstance()->parseFile();
        openMap();
    }

    static void choose(const char* look) {
        BaseWorldSys::getInstance()->sendEventToObject("box", look, {}, {});
        BaseWorldSys::getInstance()->saveUserData();
    }
    static const ObjectArea& area(const char* name = "home") {
        return ObjectAreaMgr::getInstance()->getObjectAreas().at(name);
    }
    static bool isInAtlas(const char* frame) { return engine::spriteFrames().find(frame, {"merge_areahome.plist"}); }
};

TEST_F(AreaAtlases, areMadeAnewOnlyForALookFromAnotherScene) {
    openMerging();
    runner->run(1);
    choose("SELECT2");
    runner->run(1);
    EXPECT_EQ(area().mergeCount, 1u);
    EXPECT_TRUE(isInAtlas("plain.png"));

    choose("SELECT3");
    runner->run(1);
    EXPECT_EQ(area().mergeCount, 2u);
    EXPECT_TRUE(isInAtlas("fancy.png"));
    EXPECT_FALSE(isInAtlas("plain.png"));

    openMerging();
    runner->run(1);
    EXPECT_EQ(area().mergeCount, 2u);
    EXPECT_TRUE(isInAtlas("fancy.png"));
}

TEST_F(AreaAtlases, takeInALookThatChangesWhileTheyAreMade) {
    openMerging();
    for (int frame = 0; frame < 10 && area().mergeState == ObjectArea::MergeState::unexamined; ++frame) runner->step();
    ASSERT_EQ(area().mergeState, ObjectArea::MergeState::requested);
    choose("SELECT3");
    runner->run(1);
    EXPECT_TRUE(isInAtlas("fancy.png"));
}

TEST_F(AreaAtlases, leaveASheetUntilTheLastAreaThatShowsItIsMerged) {
    objects.mutable_map_info()->add_areas()->set_id("yard");
    addThing("crate", {400, 300}).set_area("yard");
    openMerging();
    for (int frame = 0; frame < 60 && area().mergeCount + area("yard").mergeCount == 0; ++frame) runner->step();
    EXPECT_TRUE(engine::spriteFrames().isLoaded("plain.plist"));
    runner->run(1);
    EXPECT_EQ(area().mergeCount + area("yard").mergeCount, 2u);
    EXPECT_FALSE(engine::spriteFrames().isLoaded("plain.plist"));
}

TEST_F(AreaAtlases, ofAnAreaOutOfSightAreLoadedBeforeItIsDrawn) {
    objects.mutable_map_info()->add_areas()->set_id("yard");
    addThing("crate", {9000, 9000}).set_area("yard");
    for (int run = 0; run < 2; ++run) {
        openMerging();
        runner->run(1);
        EXPECT_EQ(area("yard").mergeState, ObjectArea::MergeState::ready);
        EXPECT_EQ(area("yard").mergeCount, 1u);
    }
}

TEST_F(AreaAtlases, areMadeAndMadeAnewOnDemand) {
    writeTables();
    startEngine();
    BaseWorldSys::getInstance()->setMergeTextureEnable(true);
    ObjectSys::getInstance()->parseFile();
    ObjectAreaMgr* areas = ObjectAreaMgr::getInstance();
    BaseObject* box = ObjectSys::getInstance()->getObject("box");
    areas->checkAndMergingAllArea(0);
    runner->run(1);
    EXPECT_EQ(area().mergeCount, 1u);
    EXPECT_TRUE(areas->isMergedInArea(box, "plain.png"));

    box->getExt()->addExtMergeTextureInfo("fancy.plist", {});
    for (int i = 0; i < 2; ++i) areas->updateAreaWithChangedObject(box);
    runner->run(0.4f);
    EXPECT_FALSE(areas->isMergedInArea(box, "fancy.png"));
    runner->run(1);
    EXPECT_TRUE(areas->isMergedInArea(box, "fancy.png"));
    EXPECT_EQ(area().mergeCount, 2u);
}

}   // namespace
}   // namespace bworld
