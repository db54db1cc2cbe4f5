/*
 * Compiles the description of a home into three packed tables: objects, assets and looks.
 * WorldCompiler lays out the map first, because the things need its area, its rim and its lowest
 * corner. Then it takes the things one by one: it checks and measures a row, and from the result
 * fills the tables under the thing's name. The names made by lookName tie the tables together, as
 * they serve for sequences, behaviours, states and styles alike.
 */
#include "samples/compiler/World.h"

#include "game/proto/AssetConfig.pb.h"
#include "game/proto/BuildingData.pb.h"
#include "game/proto/DrawingOrder.h"
#include "game/proto/MapObjects.pb.h"
#include "samples/compiler/Pack.h"

#include <algorithm>

namespace samples {

namespace {

using Cells = std::vector<Point>;

constexpr Point kStep{50, 25};   // from cell to cell of the floor: half a diamond
constexpr int kDisplayCell = 400;
constexpr int kAboveEdge = 100;   // of a picture lies the middle of its thing's cell
constexpr int kRoomToMove = 80;   // round a picture, for what sways and flies up
// Bounds the looks of a thing and is also the number of look states that addObject fills.
constexpr size_t kMostLooks = 3;
constexpr const char* kArea = "home";
constexpr const char* kWorn = "旧样式";   // the state of a thing that no story has restored yet

struct Layer {
    const char* name;
    int begin, end;
};
// The two ranges don't touch, so what is flat stays below what stands, whatever the order within a
// layer.
constexpr Layer kFlat{"地毯层", 0, 50000}, kStanding{"物件层", 100000, 200000};

// What a row may hold. readThing refuses other words, so a new one must be added here too.
constexpr std::string_view kThingsWords[] = {"cell", "foot", "flat", "walls", "looks", "icons"};

Point operator+(Point a, Point b) {
    return {a.x + b.x, a.y + b.y};
}

// The cell (76, 103) has its middle at (3800, 2575).
Point middleOf(Point cell) {
    return {cell.x * kStep.x, cell.y * kStep.y};
}

// So many tenths of a cell's size, round its middle. The lowest corner lies a point aside: the floor counts a place
// straight below a cell's middle to the neighbour.
Outline diamond(Point cell, int tenths) {
    // 10 tenths reach 50 points sideways and 25 up, the whole cell; 6 tenths reach 30 and 15.
    const Point middle = middleOf(cell), reach{kStep.x * tenths / 10, kStep.y * tenths / 10};
    return {middle + Point{1, -reach.y}, middle + Point{reach.x, 0}, middle + Point{0, reach.y},
            middle + Point{-reach.x, 0}};
}

// A finger that just misses a small thing still means it.
Outline widened(const Outline& outline) {
    constexpr int kSlack = 16;
    std::vector<Point> corners;
    // Puts four points round each corner, 16 away to the left, right, bottom and top. The hull
    // round them is the old outline grown by 16 points along the axes and by somewhat less across
    // slanting edges.
    for (const Point corner : outline) {
        for (const Point way : {Point{-kSlack, 0}, Point{kSlack, 0}, Point{0, -kSlack}, Point{0, kSlack}})
            corners.push_back(corner + way);
    }
    return convexHull(std::move(corners));
}

// Counts from 1: index 0 gives "样式1".
std::string lookName(size_t index) {
    return "样式" + std::to_string(index + 1);
}

Point readPoint(const Value& source) {
    if (source.items().size() != 2) source.fail("two numbers belong here");
    return {source.items()[0].asInt(), source.items()[1].asInt()};
}

// Reads a cell relative to from, but checks the sum. From (76, 103) the offset [1, -1] leads to
// the cell (77, 102), while [1, 0] leads to (77, 103), whose sum 180 is even. So offsets between
// cells have even sums.
Point readCell(const Value& source, Point from = {}) {
    const Point cell = from + readPoint(source);
    if ((cell.x + cell.y) % 2 == 0) source.fail("that is a corner, no cell: x + y must be odd");
    return cell;
}

template <class Message> void put(Message* target, Point point) {
    target->set_x(float(point.x));
    target->set_y(float(point.y));
}

template <class List> void put(List* target, const std::vector<Point>& points) {
    for (const Point point : points) put(target->Add(), point);
}

// A size has a width and a height instead of x and y. For it, this plain function is preferred to
// the template above.
void put(objectproto::Size* target, Point size) {
    target->set_width(float(size.x));
    target->set_height(float(size.y));
}

// One row of the source.
struct Thing {
    std::string name;
    // Refers into the source, which must outlive the thing.
    const Value& row;
    Point cell;
    Cells foot;        // on the map
    Outline outline;   // round all its looks, from its anchor
    // Counted from the middle of the thing's cell, like the outline. They begin at zero and grow
    // with each look.
    Point low, high;   // the corners of all their pictures
};

// Good for one run: the tables and the taken cells pile up in its members.
class WorldCompiler {
public:
    WorldCompiler(const Names& names, const Silhouettes& silhouettes) : _names(names), _silhouettes(silhouettes) {}

    std::map<std::string, std::string> run(const Value& source) {
        // Must come first: addObject writes into the area that this creates, and fillBlock reads
        // _rim and _bottomCell.
        layOutMap(source.at("map"));
        for (const auto& [name, row] : source.at("things").members()) {
            const Thing thing = readThing(name, row);
            addAsset(thing);
            addObject(thing);
            addLooks(thing);
        }
        return {{kObjectTable, pack(_objects)},
                {"asset_config.pb", pack(_assets)},
                {"building_data_config.pb", pack(_looks)}};
    }

private:
    void layOutMap(const Value& map) {
        objectproto::MapInfo* info = _objects.mutable_map_info();
        put(info->mutable_map_size(), readPoint(map.at("size")));
        put(info->mutable_map_offset(), readPoint(map.at("offset")));
        if (const Value* focus = map.find("focus")) {
            if (focus->items().size() != 2) focus->fail("two corners belong here");
            put(info->mutable_focus_from(), readPoint(focus->items()[0]));
            put(info->mutable_focus_to(), readPoint(focus->items()[1]));
        }
        put(info->mutable_visible_grid_size(), {kDisplayCell, kDisplayCell});
        // Twice the step is a whole diamond, 100 wide and 50 high.
        put(info->mutable_character_grid_size(), kStep + kStep);
        for (const Layer& layer : {kFlat, kStanding}) {
            objectproto::Layer* added = info->add_layers();
            added->set_id(layer.name);
            added->set_zorder_begin(layer.begin);
            added->set_zorder_end(layer.end);
        }

        const Point top = readCell(map.at("floor").at("top")), count = readPoint(map.at("floor").at("cells"));
        Cells floor;
        // Goes one cell beyond the floor on all four sides, and these extra cells form the rim. A
        // floor of 13 by 12 has 156 cells and a rim of 15 * 14 - 156 = 54.
        for (int right = -1; right <= count.x; ++right) {
            for (int left = -1; left <= count.y; ++left) {
                const bool isRim = right < 0 || left < 0 || right == count.x || left == count.y;
                (isRim ? _rim : floor).push_back(top + Point{right - left, -right - left});
            }
        }
        // The least x belongs to the left corner of the floor and the least y to the bottom one,
        // so this pair needn't be a cell of the floor. With the top (77, 114) and 13 by 12 cells
        // it is (66, 91).
        _bottomCell = top + Point{1 - count.y, 2 - count.x - count.y};
        info->add_areas()->set_id(kArea);
        put(info->mutable_areas(0)->mutable_grids(), floor);
    }

    Thing readThing(const std::string& name, const Value& row) {
        for (const auto& [word, value] : row.members())
            if (std::ranges::find(kThingsWords, word) == std::end(kThingsWords))
                value.fail("a thing has no \"" + word + "\"");
        Thing thing{name, row, readCell(row.at("cell"))};
        if (const Value* foot = row.find("foot")) {
            for (const Value& item : foot->items()) {
                thing.foot.push_back(readCell(item, thing.cell));
                // try_emplace keeps the first owner, so the message can name it. A cell listed
                // twice in one foot is refused as well.
                const auto [taken, isFree] = _taken.try_emplace(thing.foot.back(), name);
                if (!isFree) item.fail("\"" + taken->second + "\" stands there already");
            }
        }
        // Both sides are true when a thing has neither, and both are false when it has both. An
        // empty "foot" counts as none.
        if (thing.foot.empty() == !row.find("flat")) row.fail("a thing has either a \"foot\" or is \"flat\"");
        measureLooks(thing);
        return thing;
    }

    // Joins the looks into one outline and one box, so that touching and covering don't depend on
    // the look that is shown.
    void measureLooks(Thing& thing) const {
        const Value& looks = thing.row.at("looks");
        if (looks.items().empty() || looks.items().size() > kMostLooks) looks.fail("a thing has one to three looks");
        std::vector<Point> corners;
        for (const Value& look : looks.items()) {
            const Silhouette form = _silhouettes(look);
            // The picture's lower left corner, seen from the middle of the cell: a picture 300
            // wide begins at (-150, -100).
            const Point origin{-form.width / 2, -kAboveEdge};
            for (const Point corner : form.outline) corners.push_back(origin + corner);
            // The pictures are centred, so the right edge mirrors the left one. Looks of 300 by
            // 200 and 200 by 260 give low (-150, -100) and high (150, 160).
            thing.low = {std::min(thing.low.x, origin.x), origin.y};
            thing.high = {-thing.low.x, std::max(thing.high.y, origin.y + form.height)};
        }
        thing.outline = convexHull(std::move(corners));
    }

    void addAsset(const Thing& thing) {
        assetproto::Asset& asset = (*_assets.mutable_assets())[thing.name];
        const std::string scene = "obj_" + thing.name;
        const std::vector<Value>& looks = thing.row.at("looks").items();
        for (size_t i = 0; i < looks.size(); ++i) {
            // The result is dropped; the lookup is there for its check. The texts carry the look's
            // place, so a mistake in the scene or its sequence can be reported at the look that
            // needs it.
            _names.scene(Value::text(looks[i].place(), scene)).sequence(Value::text(looks[i].place(), lookName(i)));
            assetproto::Behavior& behavior = (*asset.mutable_behaviors())[lookName(i)];
            behavior.set_type("seq");
            behavior.set_res_type("zyream");
            behavior.set_res(scene + ".zyream");
            behavior.set_res_tex(_names.sheetOf(looks[i]));
            behavior.set_is_merge(true);
            assetproto::Timeline* timeline = behavior.add_timelines();
            timeline->set_tl(lookName(i));
            timeline->set_ratio(1);
        }
        put(asset.add_click_area()->mutable_vertices(), widened(thing.outline));
        // What is flat can be touched, but covers nobody and bars no cell.
        if (thing.foot.empty()) return;
        put(asset.add_overlay_area()->mutable_vertices(), thing.outline);
        // Well inside their cells, so that no corner counts for a neighbour.
        for (const Point cell : thing.foot) {
            // Asset areas count from the thing's own cell, so that cell is subtracted. The foot
            // cell [1, -1] gets a diamond round (50, -25).
            const Outline inner = diamond({cell.x - thing.cell.x, cell.y - thing.cell.y}, 6);
            put(asset.add_bottom_area()->mutable_vertices(), inner);
            put(asset.add_obstacle_area()->mutable_vertices(), inner);
        }
    }

    // Its one block has its name, and so has the node by which the robot finds it.
    void addObject(const Thing& thing) {
        _objects.mutable_map_info()->mutable_areas(0)->add_objects(thing.name);
        objectproto::Object& object = (*_objects.mutable_objects())[thing.name];
        object.set_desc("家装");
        object.set_type(thing.name);
        object.set_area(kArea);
        put(object.mutable_position(), middleOf(thing.cell));
        object.set_scale_x(1);
        object.set_scale_y(1);
        // Icons mark a thing that a story restores. They choose its state machine here, its
        // block's tree in fillBlock, and whether it has the worn state.
        const bool isRestored = thing.row.find("icons");
        object.set_state_machine(isRestored ? "restored" : "furniture");
        object.add_groups("默认分组");
        (*object.mutable_behaviortrees())["base"] = "building_base";
        fillBlock((*object.mutable_blockpool())[thing.name], thing);

        // The machine has three states for every thing; those for which it has no look show its first.
        for (size_t i = 0; i < kMostLooks; ++i)
            showInState(object, lookName(i), thing, i < thing.row.at("looks").items().size() ? i : 0);
        if (isRestored) showInState(object, kWorn, thing, 0);
    }

    // Lets the thing's block play one look in the given state. "show" is the common name that the
    // state plays; the block maps it to the behaviour that addAsset has stored under the look's
    // name.
    static void showInState(objectproto::Object& object, const std::string& state, const Thing& thing, size_t look) {
        auto& shown = (*(*object.mutable_statemachineblocks())[state].mutable_substatemachineblocks())["显示"];
        shown.add_behaviors("show");
        objectproto::BlockInfo* use = shown.add_blocks();
        use->set_block_id(thing.name);
        (*use->mutable_behaviors())["show"] = lookName(look);
        (*use->mutable_behaviortimes())["show"] = 0;
        (*use->mutable_behaviorhiddens())["show"] = false;
    }

    void fillBlock(objectproto::Block& block, const Thing& thing) const {
        block.set_asset_id(thing.name);
        block.set_scale_x(1);
        block.set_scale_y(1);
        (*block.mutable_behaviortrees())["base"] = thing.row.find("icons") ? "block_base" : "block_tap";
        put((*block.mutable_grids())["default"].mutable_points(), displayCellsOf(thing));
        // Comes before the return for flat things, so a flat thing can have walls too.
        if (thing.row.boolOr("walls", false)) put(block.mutable_obstacle_grids(), _rim);
        if (thing.foot.empty()) {
            block.set_layer(kFlat.name);
            // readThing has made sure that a thing without a foot has this number. A rug with 130
            // gets the order 0 + 130.
            block.set_zorder(kFlat.begin + thing.row.at("flat").asInt());
            return;
        }
        // The front cell of the foot decides the order, counted from the floor's lowest corner.
        // For a foot on (76, 103) and (77, 102) the front is (77, 102), which is (11, 11) from the
        // corner (66, 91).
        const Point lowest = std::ranges::min(thing.foot, {}, &Point::y);
        block.set_layer(kStanding.name);
        block.set_zorder(
            bworld::drawingOrder(0, kStanding.end, float(lowest.x - _bottomCell.x), float(lowest.y - _bottomCell.y)));
        // Adds to the list, so the rim of a thing with walls stays in it.
        put(block.mutable_obstacle_grids(), thing.foot);
        put(block.mutable_overlay_grids(), cellsCoveredBy(thing));
    }

    // Lists the display squares that the pictures touch, with room left, right and above. Pictures
    // within (-150, -100) and (150, 100) round (3800, 2575) reach from x 3570 to 4030 and from y
    // 2475 to 2755, which gives the columns 8 to 10 in row 6.
    static Cells displayCellsOf(const Thing& thing) {
        const Point low = middleOf(thing.cell) + thing.low + Point{-kRoomToMove, 0};
        const Point high = middleOf(thing.cell) + thing.high + Point{kRoomToMove, kRoomToMove};
        Cells cells;
        for (int x = low.x / kDisplayCell; x <= high.x / kDisplayCell; ++x) {
            for (int y = low.y / kDisplayCell; y <= high.y / kDisplayCell; ++y) cells.push_back({x, y});
        }
        return cells;
    }

    // Those of the floor that its picture hides, wholly or in part. The floor puts somebody behind a thing that covers
    // the cell before their feet, so the cells that border on the front of its foot count too.
    static Cells cellsCoveredBy(const Thing& thing) {
        // Takes points counted from the thing's cell, as the outline is.
        const auto isHidden = [&](Point place) { return isInside(place, thing.outline); };
        const auto isFoot = [&](Point cell) { return std::ranges::find(thing.foot, cell) != thing.foot.end(); };
        Cells cells;
        for (int x = thing.low.x / kStep.x - 1; x <= thing.high.x / kStep.x + 1; ++x) {
            for (int y = thing.low.y / kStep.y; y <= thing.high.y / kStep.y + 1; ++y) {
                // x and y are offsets from a cell, so only even sums lead to another cell.
                if ((x + y) % 2 != 0) continue;
                const Point cell = thing.cell + Point{x, y};
                // The middle and the corners of a slightly smaller diamond stand for the cell. The
                // last two tests look at its upper neighbours: if one is a foot cell, this cell
                // lies directly in front of the foot.
                if (isHidden(middleOf({x, y})) || std::ranges::any_of(diamond({x, y}, 8), isHidden) ||
                    isFoot(cell + Point{-1, 1}) || isFoot(cell + Point{1, 1}))
                    cells.push_back(cell);
            }
        }
        // People are wider than half a cell. With these, who stands just beside it and further back is behind it, too.
        const auto [left, right] = std::ranges::minmax(thing.foot, {}, &Point::x);
        // Takes the lower left neighbour of the leftmost foot cell and the lower right one of the
        // rightmost. For (76, 103) and (77, 102) these are (75, 102) and (78, 101). The foot
        // mustn't be empty here; fillBlock returns earlier for flat things.
        for (const Point beside : {left + Point{-1, -1}, right + Point{1, -1}}) {
            if (!std::ranges::count(cells, beside)) cells.push_back(beside);
        }
        return cells;
    }

    void addLooks(const Thing& thing) {
        // This access creates the entry, so a thing without icons is in the table too, with no
        // styles.
        buildingdataproto::BuildingData& data = (*_looks.mutable_building_datas())[thing.name];
        const Value* icons = thing.row.find("icons");
        if (!icons) return;
        // Also keeps front() below valid, since measureLooks has refused a thing without looks.
        if (icons->items().size() != thing.row.at("looks").items().size()) icons->fail("each look needs one icon");
        data.set_icon_plist(_names.sheetOf(icons->items().front()));
        for (size_t i = 0; i < icons->items().size(); ++i) {
            const Value& icon = icons->items()[i];
            // The table holds a single sheet for a thing, taken from the first icon.
            if (_names.sheetOf(icon) != data.icon_plist()) icon.fail("the icons of one thing lie in one sheet");
            buildingdataproto::NewStyle* style = data.add_new_styles();
            style->set_name(lookName(i));
            // The state that addObject has filled for this look.
            style->set_state(lookName(i));
            style->set_icon(icon.asText());
        }
    }

    const Names& _names;
    const Silhouettes& _silhouettes;
    objectproto::MapObjects _objects;
    assetproto::AssetConfig _assets;
    buildingdataproto::BuildingDataConfig _looks;
    Point _bottomCell;                     // the least x and y of the floor
    Cells _rim;                            // the cells round the floor
    // Shared by the whole run, so that things are checked against each other.
    std::map<Point, std::string> _taken;   // cells, with who stands on them
};

}   // namespace

std::map<std::string, std::string> compileWorld(const Value& source, const Names& names,
                                                const Silhouettes& silhouettes) {
    return WorldCompiler(names, silhouettes).run(source);
}

}   // namespace samples
