/*
 * Compiles small worlds written as JSON text and reads the resulting tables back through their
 * protobuf messages. Each world goes through compile(), which adds the same floor and names and
 * gives one outline for whatever picture is asked for, so no image file is needed. One test checks
 * cells, order and looks, one the message for each mistake, and the last gives silhouetteOf() a
 * picture drawn in memory.
 */
#include "samples/compiler/World.h"

#include "game/proto/BuildingData.pb.h"
#include "game/proto/MapObjects.pb.h"
#include "samples/compiler/media/Picture.h"

#include <gmock/gmock.h>

using namespace samples;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

// Every picture is a post, 60 wide and 200 high, that stands on the middle of its cell.
std::map<std::string, std::string> compile(const std::string& things) {
    Names names;
    names.sheets = {{"a.png", "world.plist"}, {"icon.png", "icons.plist"}};
    // The looks of a thing take these names in order: the lamp's second look becomes 样式2, while
    // the rug has no name left for a second one.
    names.scenes["obj_lamp"].sequences = {"样式1", "样式2"};
    names.scenes["obj_rug"].sequences = {"样式1"};
    const std::string map = R"({"size": [2000, 2000], "offset": [0, 0], "floor": {"top": [10, 21], "cells": [4, 3]}})";
    return compileWorld(parseSource("{\"map\": " + map + ", \"things\": {" + things + "}}", "world.json"), names,
                        [](const Value&) {
                            return Silhouette{100, 320, {{20, 100}, {80, 100}, {80, 300}, {20, 300}}};
                        });
}

template <class List> std::vector<Point> cellsOf(const List& list) {
    std::vector<Point> cells;
    for (const auto& cell : list) cells.push_back({int(cell.x()), int(cell.y())});
    return cells;
}

}   // namespace

TEST(World, putsThingsOnTheirCellsAndInTheirOrder) {
    const auto tables = compile(R"(
        "lamp": {"cell": [10, 19], "foot": [[0, 0], [1, -1]], "looks": ["a.png", "a.png"], "icons": ["icon.png", "icon.png"]},
        "rug": {"cell": [10, 19], "flat": 7, "walls": true, "looks": ["a.png"]})");
    objectproto::MapObjects objects;
    ASSERT_TRUE(objects.ParseFromString(tables.at("object_config.pb")));
    EXPECT_EQ(objects.map_info().areas(0).grids_size(), 12);

    const objectproto::Block& lamp = objects.objects().at("lamp").blockpool().at("lamp");
    // The foot is relative to the cell: (10, 19) with (1, -1) added is (11, 18).
    EXPECT_THAT(cellsOf(lamp.obstacle_grids()), ElementsAre(Point{10, 19}, Point{11, 18}));
    EXPECT_EQ(lamp.zorder(), 200000 - 3000 + 30);   // 2 rows and 3 columns from the floor's least, (8, 16)
    // The post rises from its cell towards greater y, so it covers (10, 27) and leaves (10, 15),
    // below its foot, free.
    EXPECT_THAT(cellsOf(lamp.overlay_grids()), testing::AllOf(Contains(Point{10, 27}), Not(Contains(Point{10, 15}))));
    EXPECT_THAT(cellsOf(lamp.grids().at("default").points()), testing::IsSupersetOf({Point{0, 0}, Point{1, 1}}));
    EXPECT_EQ(lamp.behaviortrees().at("base"), "block_base");

    const objectproto::Block& rug = objects.objects().at("rug").blockpool().at("rug");
    EXPECT_EQ(rug.zorder(), 7);
    // The walls are a ring one cell wide round the floor: 4 by 3 cells grow to 6 by 5, and without
    // the floor's own 12 there are 18 left.
    EXPECT_EQ(rug.obstacle_grids_size(), 6 * 5 - 12);
    EXPECT_EQ(rug.behaviortrees().at("base"), "block_tap");

    buildingdataproto::BuildingDataConfig looks;
    ASSERT_TRUE(looks.ParseFromString(tables.at("building_data_config.pb")));
    EXPECT_EQ(looks.building_datas().at("lamp").new_styles(1).state(), "样式2");
    EXPECT_EQ(looks.building_datas().at("rug").new_styles_size(), 0);
}

TEST(World, refusesWhatCouldNotStand) {
    struct Case {
        const char *things, *wrong;
    };
    // Each world breaks one rule, and the message must name it. 10 + 20 is even, while 10 + 19 and
    // 11 + 18 are both 29. In the last world the lamp's foot, (11, 18) with (-1, 1) added, falls
    // on the rug's cell (10, 19).
    for (const Case& c : {
             Case{R"("rug": {"cell": [10, 20], "flat": 1, "looks": ["a.png"]})", "must be odd"},
             Case{R"("rug": {"cell": [10, 19], "looks": ["a.png"]})", "either"},
             Case{R"("rug": {"cell": [10, 19], "flat": 1, "looks": ["a.png", "a.png"]})", "样式2"},
             Case{R"("hat": {"cell": [10, 19], "flat": 1, "looks": ["a.png"]})", "obj_hat"},
             Case{R"("rug": {"cell": [10, 19], "flat": 1, "looks": ["a.png"], "icons": []})", "one icon"},
             Case{R"("rug": {"cell": [10, 19], "feet": []})", "no \"feet\""},
             Case{R"("rug": {"cell": [10, 19], "foot": [[0, 0]], "looks": ["a.png"]},
                     "lamp": {"cell": [11, 18], "foot": [[-1, 1]], "looks": ["a.png"]})",
                  "\"rug\" stands there"},
         })
        EXPECT_THAT([&] { compile(c.things); }, testing::ThrowsMessage<SourceError>(HasSubstr(c.wrong)));
}

TEST(Silhouette, goesRoundWhatIsSolidAndLeavesShadowsOut) {
    Picture picture(40, 40);
    for (int y = 0; y < 40; ++y) {
        // Only the fourth byte of each pixel, its alpha, is set: 255 for the solid block and 80
        // for the shadow round it. Rows are stored from the top and the outline counts y from the
        // bottom, hence 39 - y.
        for (int x = 0; x < 40; ++x) picture.row(39 - y)[x * 4 + 3] = x >= 10 && x < 20 && y >= 8 && y <= 24 ? 255 : 80;
    }
    EXPECT_THAT(silhouetteOf(picture).outline, ElementsAre(Point{10, 8}, Point{20, 8}, Point{20, 24}, Point{10, 24}));
}
