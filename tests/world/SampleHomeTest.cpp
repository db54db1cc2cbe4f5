/*
 * Loads the game's full home tables in place of the small box home and checks that floor grid,
 * furniture and path finder agree with one another. SetUp edits the parsed tables and lets open()
 * write them out and start the world on them. The tests then walk the floor cells or the
 * registry's names and compare answers that the game reaches by different ways, such as drawing
 * order and place on the floor.
 */
#include "game/base_world/tables/ObjectMap.h"
#include "game/zyr_utils/tools/Geometry.h"
#include "tests/world/WorldTest.h"

using namespace bworld;

namespace {

// The game's own tables, far from the window.
class SampleHome : public WorldTest {
protected:
    void SetUp() override {
        // This first engine serves to read the assets; open() below replaces it with one that runs
        // on the edited tables.
        startEngine();
        ASSERT_TRUE(objects.ParseFromString(engine::files().text("object_config.pb")));
        ASSERT_TRUE(assets.ParseFromString(engine::files().text("asset_config.pb")));
        // Without a tree entry Thing makes no agent, so the furniture runs no behaviour tree.
        for (auto& [name, object] : *objects.mutable_objects()) object.clear_behaviortrees();
        for (auto& [name, asset] : *assets.mutable_assets()) {
            for (auto& [look, behavior] : *asset.mutable_behaviors()) behavior.set_is_merge(false);
        }
        open();
    }

    static const Cells& floorCells() { return ObjectMap::getInstance()->getObjectAreas().at("home").grids; }
    static zyrutils::MapRhombusGrid& floor() { return *map().getMapRhombusGrid(); }

    // Whether the picture of somebody who stands there meets that of the block.
    static bool overlaps(Vec2 cell, const Block& thing) {
        // Tries 3 columns of 10 heights, 10 to 190 above the centre of the cell, in the block's
        // own coordinates. The block must have an overlay area, since at(0) needs one.
        for (const float x : {-25.f, 0.f, 25.f}) {
            for (float y = 10; y < 200; y += 20) {
                const Vec2 point = floor().getGridCenter(cell) + Vec2(x, y) - thing.getPosition();
                if (zyrutils::isPointInPolygon(point, thing.getOverlayArea().at(0))) return true;
            }
        }
        return false;
    }

    // Whether `near` lies toward the viewer from `far`: straight, or along the floor's boards either way, or between.
    static bool isInFront(Vec2 near, Vec2 far) { return far.y - near.y >= std::abs(far.x - near.x); }
};

}   // namespace

TEST_F(SampleHome, drawsPeopleBehindAndInFrontOfItsFurnitureAsTheyStand) {
    int compared = 0;
    for (const Vec2 cell : floorCells()) {
        if (floor().isGridOccupied(cell)) continue;
        bool isBehindSomething = false;
        const int z = floor().getGridZorder(cell, isBehindSomething);
        for (const std::string& name : registry().getAllObjectNames()) {
            const Block& thing = block(name);
            SCOPED_TRACE(name + " and " + engine::toText(cell));
            if (thing.getOverlayArea().empty()) {
                EXPECT_GT(z, thing.getBlockZOrder());
            } else if (overlaps(cell, thing)) {
                const Cells& foot = thing.getObstacleGrids();
                // For a person on (5, 5) the foot cell (7, 8) is 3 up and 2 aside, so the person
                // is in front; (9, 8) is 4 aside and counts neither way.
                const bool inFront = std::ranges::any_of(foot, [&](Vec2 own) { return isInFront(cell, own); });
                const bool behind = std::ranges::any_of(foot, [&](Vec2 own) { return isInFront(own, cell); });
                // Beside the foot neither may hold, and round a corner of it both; then no order
                // is demanded.
                if (inFront == behind) continue;
                EXPECT_EQ(z > thing.getBlockZOrder(), inFront);
                ++compared;
            }
        }
    }
    // Guards against a pass in which nearly all pairs were skipped.
    EXPECT_GT(compared, 100);
}

TEST_F(SampleHome, hasAWayFromItsDoorToEachFreePlaceThatStaysIndoors) {
    for (const Vec2 cell : floorCells()) {
        if (floor().isGridOccupied(cell)) continue;
        std::vector<zyrutils::RhombusPathNode> way;
        EXPECT_EQ(floor().findAPath({76, 111}, cell, way), zyrutils::kPathFound) << engine::toText(cell);
        // A path may be found and still lead through the outside, so its steps are checked too.
        for (const auto& step : way) EXPECT_THAT(floorCells(), testing::Contains(step.pos)) << engine::toText(cell);
    }
}

TEST_F(SampleHome, givesEachStandingThingTheCellsAndOrderThatTheGameWouldWorkOut) {
    for (const std::string& name : registry().getAllObjectNames()) {
        Block& thing = block(name);
        if (thing.getBottomArea().empty()) continue;
        // A copy, so that setRotate cannot change the expected cells along with the actual ones.
        const Cells foot = thing.getObstacleGrids();
        const int z = thing.getBlockZOrder();
        thing.setRotate(0);
        EXPECT_EQ(thing.getBlockZOrder(), z) << name;
        EXPECT_THAT(thing.getObstacleGrids(), testing::UnorderedElementsAreArray(foot)) << name;
        EXPECT_TRUE(thing.hasTouchedByPoint(thing.getPosition())) << name;   // where the robot taps
    }
}
