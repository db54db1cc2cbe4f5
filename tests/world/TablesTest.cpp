/*
 * Feeds altered tables and saves to the world and checks what it makes of them: map geometry,
 * object data, groups, fault reports, and progress kept over a restart. A test edits the messages,
 * has them written, starts an engine and then asks the game's singletons. The number of log lines
 * is part of the result, because the fixture fails on lines that a test leaves untaken.
 */
#include "game/base_world/saves/UserData.h"
#include "game/base_world/tables/ObjectMap.h"
#include "tests/world/WorldTest.h"

#include <filesystem>

using namespace bworld;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

using WorldTables = WorldTest;

TEST_F(WorldTables, layOutTheMapInWholePoints) {
    objectproto::MapInfo& info = *objects.mutable_map_info();
    put(info.mutable_map_size(), 2047.9f, 1023.5f);
    put(info.mutable_map_offset(), {-10.7f, 3.2f});
    put(info.mutable_areas(0)->add_grids(), {3, 14});
    info.add_areas()->set_id("home");   // the first of a name counts
    open();

    const ObjectMap& land = *ObjectMap::getInstance();
    EXPECT_EQ(land.getMapSize(), engine::Size(2047, 1023));
    // -10.7 becomes -10, so fractions are cut toward zero and not rounded down to -11.
    EXPECT_EQ(land.getInitMapOffset(), Vec2(-10, 3));
    // The area holds (6, 11) from World and (3, 14) from here. The lowest x and the lowest y are
    // taken separately, so the corner (3, 11) is itself no cell of the area.
    EXPECT_EQ(land.getObjectAreas().at("home").bottomGrid, Vec2(3, 11));
    EXPECT_EQ(land.getGridPos({250, 99}), Vec2(2, 0));
    // With display cells of 100 x 100, -50 / 100 is cut to 0 and -150 / 100 to -1, so column 0
    // also takes in places just left of the origin.
    EXPECT_EQ(land.getGridPos({-50, -150}), Vec2(0, -1));
    // People are drawn above the carpets of their area, and above all areas where they stand in none.
    EXPECT_EQ(map().getMapRhombusGrid()->getDefaultZOrder({3, 14}), 20501);
    // The 20501 for (3, 14) is the area's 20000, plus the carpet layer's end of 500, plus 1. The
    // cell (1, 0) belongs to no area.
    EXPECT_EQ(map().getMapRhombusGrid()->getDefaultZOrder({1, 0}), 1020000);
}

TEST_F(WorldTables, tellWhatAnObjectIs) {
    row("sofa").set_type("worn");
    auto& properties = *row("sofa").mutable_customproperties();
    properties["seats"].set_int_value(3);
    properties["age"].set_float_value(0);
    // Indexing a protobuf map adds the key with no value set. Such a property is left out of the
    // Dict, while "age" stays although its value is 0.
    properties["unset"];
    addBehavior("样式1", "seq", {}).set_res_tex("house.a.plist");
    assets.mutable_assets()->at("box").mutable_behaviors()->at("样式2").set_res_tex("later.plist");
    put(objects.mutable_map_info()->mutable_map_offset(), {-100, -100});
    writeTables();
    startEngine();
    registry().parseFile();

    EXPECT_THAT(registry().getAllObjectNames(), ElementsAre("sofa", "tree"));
    EXPECT_EQ(registry().getObjectDescMap().at("sofa"), "worn");
    EXPECT_EQ(registry().getCustomProperties("sofa"), (engine::Dict{{"seats", 3}, {"age", 0.f}}));
    // The image name is the atlas name up to its first dot, plus ".webp". The atlas of 样式2 is
    // absent because the sofa starts in 样式1.
    EXPECT_THAT(registry().getPreloadImages(), ElementsAre("house.webp"));
    EXPECT_EQ(registry().getBlockTextrueFileName("sofa", "sofa"), "house.a.plist");
    EXPECT_THAT(registry().getObject("tree")->getPreloadImages(), IsEmpty());   // not in the first view
}

TEST_F(WorldTables, giveEachPlayerTheObjectsOfTheirGroup) {
    // addThing put the thing in the default group; the bench trades that for "B", and the draft
    // below ends up in no group, so it shows for the last case alone.
    addThing("bench", {}).set_groups(0, "B");
    addThing("draft", {}).clear_groups();
    struct Case {
        const char* group;
        Words seen;
    };
    for (const Case& c : {Case{"", {"sofa", "tree"}}, Case{"A", {"sofa", "tree"}}, Case{"B", {"bench", "sofa", "tree"}},
                          Case{"联调地编", {"bench", "draft", "sofa", "tree"}}}) {
        group = c.group;
        open();
        // The order counts too: the bench was added last but comes first, as the names are sorted.
        EXPECT_EQ(registry().getAllObjectNames(), c.seen) << c.group;
    }
}

TEST_F(WorldTables, thatAreBrokenGiveOneLogLineAndAnEmptyPlace) {
    // Both helpers look the entry up anew on each call, since every case assigns the tables afresh
    // and a stored reference would not survive that.
    const auto sofaBlock = [&]() -> objectproto::Block& { return row("sofa").mutable_blockpool()->at("sofa"); };
    const auto firstLook = [&]() -> auto& {
        return assets.mutable_assets()->at("box").mutable_behaviors()->at("样式1");
    };
    struct Case {
        const char* logged;
        std::function<void()> before, after;   // writing the tables
    };
    // "before" damages the messages, "after" the files made from them; either may be left out. The
    // last case also erases the tree, which shares the asset "box" and so the changed look.
    const Case cases[] = {
        {"boxes.pb is missing", {}, [&] { std::filesystem::remove(folder / "boxes.pb"); }},
        {"boxes.pb is damaged", {}, [&] { folder.write("boxes.pb", folder.read("boxes.pb").substr(0, 200)); }},
        {"box_assets.pb is damaged", {}, [&] { folder.write("box_assets.pb", "\xff\xff"); }},
        {"the map in boxes.pb", [&] { objects.mutable_map_info()->clear_visible_grid_size(); }},
        {"the map in boxes.pb", [&] { put(objects.mutable_map_info()->mutable_map_size(), 9e5f, 9e5f); }},
        {"\"sofa\" is damaged", [&] { row("sofa").set_scale_x(NAN); }},
        {"kind \"boat\"", [&] { row("sofa").set_desc("boat"); }},
        {"no asset \"gone\"", [&] { sofaBlock().set_asset_id("gone"); }},
        {"lost", [&] { row("sofa").set_state_machine("lost"); }},
        {"lost.zyream", [&] { firstLook().set_res("lost.zyream"); }},
        {"kind \"film\"", [&] { firstLook().set_res_type("film"), objects.mutable_objects()->erase("tree"); }},
    };
    const auto soundObjects = objects;
    const auto soundAssets = assets;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.logged);
        objects = soundObjects;
        assets = soundAssets;
        zyrutils::call(c.before);
        writeTables();
        zyrutils::call(c.after);
        startEngine();
        registry().parseFile();
        openMap();
        runner->run(0.2f);
        // Taps where the sofa would stand, to show that input on a broken home adds no further log
        // line.
        runner->tap(kSofa);
        runner->run(0.2f);
        EXPECT_FALSE(isSeen("sofa"));
        // One matcher means exactly one line, so a fault reported again at a later step fails.
        // Taking the log also empties it for the next case.
        EXPECT_THAT(takeLog(), ElementsAre(HasSubstr(c.logged)));
    }
}

TEST_F(WorldTables, blocksWithoutASoundTreeAreSeenButDeaf) {
    folder.write("garbled.xml", R"(<tree agent="bworld::AssetAgent"><call name="fly"/></tree>)");
    for (const char* name : {"sofa", "tree"})
        (*row(name).mutable_blockpool()->at(name).mutable_behaviortrees())["base"] = "garbled";
    // The lamp has no tree and the sofa a garbled one. Both lie under the same tap, so the silence
    // speaks for both.
    addThing("lamp", kSofa).mutable_blockpool()->at("lamp").clear_behaviortrees();
    open();
    runner->tap(kSofa);
    runner->run(0.1f);
    EXPECT_TRUE(isSeen("sofa") && isSeen("lamp"));
    EXPECT_THAT(heard, IsEmpty());
    // "garbled" is reported once, although two blocks name it.
    EXPECT_THAT(takeLog(), ElementsAre(HasSubstr("names no tree"), HasSubstr("garbled")));
}

TEST_F(WorldTables, ofTwoBlocksWithOneNameTheFirstKeepsItsPicture) {
    // Pictures are looked up by block name, so this second "sofa" competes with the first. Neither
    // the event nor the removal of its owner may take the first one's picture away.
    addBlock(row("tree"), "sofa", {}, {"样式1"});
    open();
    registry().handleFSMEvent("tree", "SELECT2", {});
    registry().removeObject("tree");
    EXPECT_TRUE(isSeen("sofa"));
    EXPECT_THAT(takeLog(), ElementsAre(HasSubstr("two blocks")));
}

using WorldSave = WorldTest;

TEST_F(WorldSave, keepsEachKindOfProgressApartOverARestart) {
    const std::string fromTheFuture = "\xa2\x06\x03new";   // field 100
    // Written before the engine starts, so that UserData loads a field it does not know and has to
    // carry it along when it saves.
    saves.write("world_sys_userdata.dat", fromTheFuture);
    startEngine();
    UserData* data = UserData::getInstance();
    // The same id "x" goes to several kinds of progress, so a mix-up between them would show
    // below.
    data->setTaskFinish("x", true);
    data->setSubTaskFinish({{"x", false}, {"y", true}});
    data->setTriggered("x", true);
    data->setObjectState("sofa", {"样式2", "显示"});
    data->setPlayerName("Ann");
    data->saveResMd5ToLocalData("a", "123");

    startEngine();
    data = UserData::getInstance();
    EXPECT_TRUE(data->getTaskFinish("x") && data->getSubTaskFinish("y"));
    EXPECT_FALSE(data->getSubTaskFinish("x") || data->getStoryFinish("x") || data->getSectionFinish("x") ||
                 data->getChapterFinish("x") || data->getPartFinish("x"));
    EXPECT_THAT(saves.read("world_sys_userdata.dat"), testing::EndsWith(fromTheFuture));

    // Clears tasks and subtasks; triggers, object states, the player's name and checksums must
    // stay.
    data->clearTaskData();
    EXPECT_FALSE(data->getTaskFinish("x") || data->getSubTaskFinish("y"));
    EXPECT_TRUE(data->getTriggered("x"));
    EXPECT_THAT(data->getObjectState("sofa"), ElementsAre("样式2", "显示"));
    EXPECT_EQ(data->getPlayerName() + data->getResMd5FromLocalData("a"), "Ann123");
}

TEST_F(WorldSave, ofAnotherVersionCountsAsFarAsItsStatesStillExist) {
    struct Case {
        Words saved;
        const char* look;
    };
    // The saved path is taken state by state. An unknown or absent inner state falls back to 显示,
    // an unknown outer one to 样式1, and names beyond the second level are ignored.
    for (const Case& c : {Case{{"样式2", "gone"}, "样式2"}, Case{{"样式3"}, "样式3"}, Case{{"gone", "显示"}, "样式1"},
                          Case{{"样式2", "显示", "more"}, "样式2"}}) {
        startEngine();
        UserData::getInstance()->setObjectState("sofa", c.saved);
        // open() starts yet another engine, so the state reaches the sofa through the save file
        // and not through memory.
        open();
        EXPECT_THAT(registry().getRunningStateNames("sofa"), ElementsAre(c.look, "显示"));
        EXPECT_TRUE(isSeen("sofa"));
    }
}

TEST_F(WorldSave, thatIsDamagedGivesANewHome) {
    saves.write("world_sys_userdata.dat", "\x12\xff");
    open();
    EXPECT_EQ(look("sofa"), "样式1");
    EXPECT_THAT(takeLog(), ElementsAre(HasSubstr("world_sys_userdata.dat")));
}
