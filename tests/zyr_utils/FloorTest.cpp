#include "game/zyr_utils/floor/MapRhombusGrid.h"
#include "game/zyr_utils/tools/Geometry.h"

#include <gmock/gmock.h>
#include <optional>

using namespace zyrutils;
using engine::Vec2;
using testing::ElementsAre;

namespace {

struct Item : RhombusableItem {
    std::string name;
    std::vector<Vec2> stands, covers, walkable;
    int z = 0;
    bool crossable = false;

    Item(std::string name, std::vector<Vec2> stands, std::vector<Vec2> covers = {}, int z = 0, bool crossable = false) :
        name(std::move(name)), stands(std::move(stands)), covers(std::move(covers)), z(z), crossable(crossable) {}

    int getCurZOrder() override { return z; }
    Vec2 getCenterPosition() override { return {}; }
    const std::vector<Vec2>& getVisibleArea() override { return covers; }
    const std::vector<Vec2>& getPedestalArea() override { return stands; }
    const std::vector<Vec2>& getWalkableArea() override { return walkable; }
    bool isCrossable() override { return crossable; }
    std::string getRhombusableItemName() override { return name; }
};

engine::RefPtr<MapRhombusGrid> newFloor(int columns, int rows) {
    auto floor = engine::RefPtr<MapRhombusGrid>::adopt(new MapRhombusGrid);
    floor->initialize({columns * 100.f, rows * 50.f}, {100, 50}, false);
    return floor;
}

TEST(Floor, knowsWhereItsCellsLie) {
    const auto floor = newFloor(4, 3);
    EXPECT_EQ(floor->getGridCenter({3, 2}), Vec2(150, 50));
    EXPECT_EQ(floor->getGridCenter({-3, 0}), Vec2(-150, 0));
    EXPECT_EQ(floor->getGridCenter({2, 2}), Vec2());   // a corner
    EXPECT_THAT(floor->getGridPointsAt({3, 2}),
                ElementsAre(Vec2(100, 50), Vec2(150, 75), Vec2(200, 50), Vec2(150, 25)));

    struct Case {
        Vec2 place, cell;
    };
    for (const Case& c : {Case{{150, 50}, {3, 2}}, Case{{40, 5}, {1, 0}}, Case{{10, 24}, {0, 1}}, Case{{60, 5}, {1, 0}},
                          Case{{90, 20}, {2, 1}}, Case{{0, 10}, {0, 1}}})
        EXPECT_EQ(floor->getGridPosition(c.place), c.cell) << c.place.x << ", " << c.place.y;

    for (const Vec2 none : {Vec2(8, 1), Vec2(2, 2), Vec2(-1, 0), Vec2(0, 7)}) EXPECT_TRUE(floor->isGridOccupied(none));
    EXPECT_FALSE(floor->isGridOccupied({7, 4}));
}

TEST(Floor, knowsWhatStandsOnIt) {
    const auto floor = newFloor(4, 3);
    Item sofa("sofa", {{3, 2}, {4, 1}}, {{3, 2}, {3, 4}}), cat("cat", {{4, 1}}, {}, 0, true);
    floor->itemAdded(&cat);
    floor->itemAdded(&sofa);
    EXPECT_TRUE(floor->isGridOccupied({3, 2}));
    EXPECT_FALSE(floor->isGridOccupied({3, 4}));
    EXPECT_EQ(floor->getCntInOverlay({3, 4}), 1);
    EXPECT_EQ(floor->getCntInOverlay({-5, 5}), 0);   // counts nothing from the row before
    EXPECT_THAT(floor->getItemsInGrid({4, 1}), ElementsAre("cat", "sofa"));
    EXPECT_THAT(floor->getItemsInGrid({3, 2}), ElementsAre("sofa", "sofa"));
    EXPECT_EQ(floor->getItem("cat"), &cat);

    CellSet around;
    floor->findAdjEmptyPoses(&sofa, {}, around);
    EXPECT_THAT(around, ElementsAre(Vec2(2, 1), Vec2(2, 3), Vec2(3, 0), Vec2(4, 3), Vec2(5, 0), Vec2(5, 2)));

    floor->itemRemoved(&cat);
    EXPECT_TRUE(floor->isGridOccupied({4, 1}));   // the sofa still stands there
    floor->itemRemoved(&sofa);
    EXPECT_FALSE(floor->isGridOccupied({4, 1}));
    EXPECT_EQ(floor->getItem("sofa"), nullptr);
    EXPECT_EQ(floor->getCntInOverlay({3, 4}), 0);
}

TEST(Floor, drawsFrontBeforeBack) {
    const auto floor = newFloor(4, 6);
    floor->setDefaultZOrder(10);
    floor->addArea({{1, 0}}, 500);
    bool behind = true;
    EXPECT_EQ(floor->getGridZorder({1, 0}, behind), 509);
    EXPECT_EQ(floor->getGridZorder({3, 4}, behind), 19);
    EXPECT_FALSE(behind);

    // A tree in front of the cell, whose crown covers it.
    Item tree("tree", {{3, 0}}, {{3, 2}, {3, 4}}, 100);
    floor->itemAdded(&tree);
    EXPECT_EQ(floor->getGridZorder({3, 4}, behind), 99);
    EXPECT_TRUE(behind);
    EXPECT_EQ(floor->getGridZorder({3, 4}, behind, &tree), 19);   // the tree itself isn't behind itself
    EXPECT_EQ(floor->getGridZorder({3, 4}, behind, nullptr, true), 19);
    EXPECT_FALSE(behind);
    // In front of the tree: its crown begins two rows behind.
    EXPECT_EQ(floor->getGridZorder({2, 1}, behind), 100 + 1 + 9);
}

// The digits are the steps: 0 to 3 over the edges (up left, up right, down right, down left), 4 to 7 over the corners
// (left, right, up, down). Of several ways that are equally good it must always be the same one.
TEST(Floor, findsWays) {
    constexpr const char* kMap[] = {
        ". . . . . . . .",    //
        " . . . . . . . .",   //
        ". . # # # # . .",    //
        " . . . . . # . .",   //
        ". . . . . # . .",    //
        " # # . . . . . .",   //
        ". . . # . . c .",    // c: another character
        " . . . # . c . c",   //
        ". . . . # . c .",    //
        " . . . . . . . .",
    };
    const auto floor = newFloor(8, 5);
    std::vector<Item> items;
    for (int row = 0; row < 10; ++row) {
        const std::string_view line = kMap[9 - row];
        for (size_t x = 0; x < line.size(); ++x)
            if (line[x] == '#' || line[x] == 'c')
                items.push_back({"", {Vec2(float(x), float(row))}, {}, 0, line[x] == 'c'});
    }
    for (Item& item : items) floor->itemAdded(&item);

    constexpr Vec2 kSteps[] = {{-1, 1}, {1, 1}, {1, -1}, {-1, -1}, {-2, 0}, {2, 0}, {0, 2}, {0, -2}};
    const auto stepsOf = [&](const std::vector<RhombusPathNode>& path) {
        std::string steps;
        for (size_t i = 1; i < path.size(); ++i)
            steps += char('0' + (std::ranges::find(kSteps, path[i].pos - path[i - 1].pos) - kSteps));
        return steps;
    };
    struct Case {
        Vec2 from, to;
        const char *walking, *withCorners, *pushing, *flying;   // pushing: through other characters
    };
    for (const Case& c : {
             Case{{1, 0}, {1, 0}, "", "", "", ""},
             Case{{1, 0}, {9, 0}, "1111122223", "5555", "1111122223", "22221111"},
             Case{{0, 5}, {8, 5}, "11222112", "5555", "11222112", "22221111"},
             Case{{2, 3}, {7, 6}, "21111", "5111", "21111", "11112"},
             Case{{13, 2}, {0, 1}, "100333000333330", "74444440", "0033000333330", "3333333000000"},
             Case{{0, 9}, {15, 0}, "22222112221122322", "555555577772", "222221122222212", "222222222222111"},
             Case{{9, 0}, {13, 2}, "10111223", "556", "1112", "1112"},
         }) {
        SCOPED_TRACE(testing::Message() << c.from.x << ":" << c.from.y << " to " << c.to.x << ":" << c.to.y);
        std::vector<RhombusPathNode> walking, withCorners, pushing, flying;
        EXPECT_EQ(floor->findAPath(c.from, c.to, walking), kPathFound);
        EXPECT_EQ(floor->findAPath(c.from, c.to, pushing, true), kPathFound);
        EXPECT_EQ(floor->findFlyAPath(c.from, c.to, flying), kPathFound);
        floor->setAllowCornerStep(true);
        EXPECT_EQ(floor->findAPath(c.from, c.to, withCorners), kPathFound);
        floor->setAllowCornerStep(false);
        EXPECT_EQ(stepsOf(walking), c.walking);
        EXPECT_EQ(stepsOf(withCorners), c.withCorners);
        EXPECT_EQ(stepsOf(pushing), c.pushing);
        EXPECT_EQ(stepsOf(flying), c.flying);
        EXPECT_EQ(walking.front().pos, c.from);
        EXPECT_EQ(walking.back().pos, c.to);
    }

    std::vector<RhombusPathNode> none;
    EXPECT_EQ(floor->findAPath({1, 0}, {12, 1}, none), kPathTargetBlocked);
    EXPECT_EQ(floor->findAPath({1, 0}, {12, 1}, none, false, true), kPathTargetBlockedMarked);
    EXPECT_EQ(floor->findFlyAPath({1, 0}, {17, 0}, none), kPathTargetOutside);
    EXPECT_EQ(floor->findFlyAPath({1, 0}, {4, 4}, none), kPathNone);   // a corner
    Item wall("wall", {{1, 8}, {1, 6}});
    floor->itemAdded(&wall);
    EXPECT_EQ(floor->findAPath({1, 0}, {0, 7}, none), kPathNone);
    EXPECT_TRUE(none.empty());
}

TEST(Floor, knowsTheCellsBelowAShape) {
    const auto floor = newFloor(4, 4);
    // Its upper corner touches the corner that cell 3:2 shares with three others.
    const std::vector<Vec2> kite{{1150, 1075}, {1160, 1060}, {1150, 1045}, {1140, 1060}};
    EXPECT_THAT(getRhombusGridFromPolygon({1000, 1000}, kite, floor, true),
                ElementsAre(Vec2(2, 3), Vec2(3, 2), Vec2(3, 4), Vec2(4, 3)));
    EXPECT_THAT(getRhombusGridFromPolygon({1000, 1000}, kite, floor, false), ElementsAre(Vec2(3, 2)));

    // Damaged outlines end at the floor's edge, and a floor without cells has none to give.
    const std::vector<Vec2> endless{{-1e30f, -1e30f}, {1e30f, -1e30f}, {0, 1e30f}};
    for (const Vec2 cell : getRhombusGridFromPolygon({}, endless, floor, true))
        EXPECT_TRUE(cell.x <= floor->getLastCell().x && cell.y <= floor->getLastCell().y);
    EXPECT_TRUE(getRhombusGridFromPolygon({}, {{0, 0}, {NAN, 100}, {100, 100}}, floor, true).empty());
    const auto bare = engine::RefPtr<MapRhombusGrid>::adopt(new MapRhombusGrid);
    EXPECT_TRUE(getRhombusGridFromPolygon({1000, 1000}, kite, bare, true).empty());

    const std::vector<Vec2> square{{0, 0}, {4, 0}, {4, 4}, {0, 4}};
    for (const Vec2 in : {Vec2(0, 0), Vec2(2, 0), Vec2(1, 3)}) EXPECT_TRUE(isPointInPolygon(in, square));
    for (const Vec2 out : {Vec2(5, 0), Vec2(-1, 4)}) EXPECT_FALSE(isPointInPolygon(out, square));
}

}   // namespace
