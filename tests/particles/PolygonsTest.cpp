/*
 * Checks the polygon helpers on small shapes whose corners, areas and merged outlines can be
 * worked out by hand. Boxes and nodes go in as floats and come out as ClipperLib points cut
 * towards zero. Two small functions supply squares and add up areas.
 */
#include "game/particles/polygons/LibPoly.h"

#include "engine/nodes/Node.h"
#include "engine/render/ShapeNode.h"

#include <gmock/gmock.h>

using namespace engine;
using ClipperLib::IntPoint;
using ::testing::ElementsAre;

namespace {

LibPoly::Path square(int x, int y, int side = 10) {
    return {{x, y}, {x + side, y}, {x + side, y + side}, {x, y + side}};
}

double area(const LibPoly::Paths& paths) {
    double sum = 0;
    for (const LibPoly::Path& path : paths) sum += std::abs(ClipperLib::Area(path));
    return sum;
}

}   // namespace

TEST(Polygons, comeFromBoxes) {
    Node* turned = Node::create();
    turned->setContentSize({10, 10});
    turned->setPosition(50.9f, 0.5f);
    turned->setRotation(90);
    LibPoly poly;
    poly.push_back(std::vector<Rect>{{10.7f, 20.2f, 5, 5}});
    // Turned by 90 degrees, the node reaches from y 0.5 down to -9.5, and -9.5 becomes -9 where
    // rounding down would give -10.
    poly.push_back(LibPoly::Nodes{turned}, false);
    EXPECT_THAT(poly.getPaths()[0],
                ElementsAre(IntPoint(10, 20), IntPoint(15, 20), IntPoint(15, 25), IntPoint(10, 25)));
    EXPECT_EQ(poly.getPaths()[1][0], IntPoint(50, -9)) << "an upright box, cut towards zero";
    // The offset is cut before it is added: 10 + 1 and 20 - 1. Adding first would give 18 for y.
    EXPECT_EQ(poly.offset({1.9f, -1.9f})->getPaths()[0][0], IntPoint(11, 19));
    EXPECT_EQ(poly.getBoundingBox(), Rect(10, -9, 50, 34));
    // With no points the limits keep their starting values, so the size is negative.
    EXPECT_EQ(LibPoly().getBoundingBox(), Rect(2147483648.f, 2147483648.f, -4294967296.f, -4294967296.f));
}

TEST(Polygons, mergeWithTheirNeighbours) {
    for (const auto& [gap, outlines] : {std::pair(1, 1), {3, 2}})
        EXPECT_EQ(LibPoly::pathsToPoly({square(0, 0), square(10 + gap, 0)}, 0, 1).size(), size_t(outlines)) << gap;
}

TEST(Polygons, areFilledWithTriangles) {
    const LibPoly::Path corner = {{0, 0}, {20, 0}, {20, 10}, {10, 10}, {10, 20}, {0, 20}};
    LibPoly::Path clockwise(corner.rbegin(), corner.rend());
    for (const LibPoly::Path& path : {square(3, 4), corner, clockwise}) {
        const LibPoly::Paths triangles = LibPoly::trianglize({path});
        // An outline of n points takes n - 2 triangles: two for the square, four for the corner.
        EXPECT_EQ(triangles.size(), path.size() - 2);
        EXPECT_EQ(area(triangles), area({path}));
    }
    EXPECT_TRUE(LibPoly::trianglize({{}, {{1, 1}}, {{0, 0}, {5, 0}, {9, 0}}}).empty()) << "nothing to fill";
}

TEST(Polygons, knowWhereTheyAre) {
    // A point on the edge counts as inside.
    EXPECT_TRUE(LibPoly::isPointInPoly({10, 5}, square(0, 0)));
    EXPECT_FALSE(LibPoly::isPointInPoly({11, 5}, square(0, 0)));
    EXPECT_THAT(LibPoly::polyCenter({square(0, 0), {}}), ElementsAre(Vec2(5, 5)));
    EXPECT_EQ(LibPoly::vec2IntPoint({-0.5f, NAN}), IntPoint(0, 0));
}

TEST(Polygons, addUpOnOneChild) {
    Node* parent = Node::create();
    EXPECT_EQ(LibPoly::draw({square(0, 0)}, parent), LibPoly::draw({square(9, 0)}, parent));
    EXPECT_EQ(parent->getChildren().size(), 1u);
}
