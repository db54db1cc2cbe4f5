/*
 * Turns the object table into the map, its areas and the objects that stand in them. `read` runs
 * as a job on the reader and fills only `_map` and `_objects`; `parseFile` waits for it and then
 * does what needs the delegate and the shared registries. The map is installed before the objects,
 * because each object is added to an area that comes from it. A damaged map leaves nothing of the
 * table, while a damaged object is left out alone.
 */
#include "game/base_world/tables/ObjectParser.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/WorldNames.h"
#include "game/base_world/areas/ObjectAreaMgr.h"
#include "game/base_world/objects/ObjectSys.h"
#include "game/base_world/tables/TableReading.h"
#include "game/proto/MapObjects.pb.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <unordered_set>

namespace bworld {

using engine::Size;
using engine::Vec2;

namespace {

constexpr float kMostCells = 4e6f;   // of either grid

std::string tableName() {
    BaseWorldDelegate* delegate = BaseWorldSys::getInstance()->getBaseWorldDelegate();
    const std::string name = delegate ? delegate->getObjectConfigFileName() : std::string();
    return name.empty() ? "object_config.pb" : name;
}

// --- The map ---

Size wholeSize(RowReader& row, const objectproto::Size& size) {
    // Cut to whole numbers before `canBeTiled` looks at them, so a cell 0.9 wide becomes 0 and the
    // map is refused.
    return {std::trunc(row.number(size.width())), std::trunc(row.number(size.height()))};
}

// The cell's sides are tested first, which keeps the divisions below from dividing by zero. A map
// of 10000 by 10000 with cells of 5 by 5 has 2000 * 2000 = 4e6 cells and just passes; with cells
// of 4 by 4 it has 6.25e6 and is refused. A map of size zero passes.
bool canBeTiled(Size map, Size cell) {
    return map.width >= 0 && map.height >= 0 && cell.width > 0 && cell.height > 0 &&
           (map.width / cell.width) * (map.height / cell.height) <= kMostCells;
}

ObjectMap::ObjectArea readArea(RowReader& row, const objectproto::Area& area) {
    ObjectMap::ObjectArea result{.name = area.id(),
                                 .zorder = row.zOrder(area.zorder()),
                                 .extra = area.extra(),
                                 .objects = {area.objects().begin(), area.objects().end()},
                                 .screenshotFile = area.screenshots_info().file_name(),
                                 .screenshotScale = row.number(area.screenshots_info().scale()),
                                 .screenshotPosition = row.point(area.screenshots_info().pos()),
                                 .grids = row.points(area.grids())};
    // Worked out once the cells are in `result`; an area without cells gets (0,0).
    result.bottomGrid = ObjectMap::getBottomGridFromArea(result.grids);
    return result;
}

// One `RowReader` goes through the sizes, layers and areas, so one bad number in any of them
// refuses the whole map.
std::optional<ObjectMap> readMap(const objectproto::MapInfo& info) {
    RowReader row;
    ObjectMap map;
    map.setMapSize(wholeSize(row, info.map_size()));
    map.setGridSize(wholeSize(row, info.visible_grid_size()));
    map.setRhombusGridSize(wholeSize(row, info.character_grid_size()));
    const Vec2 offset = row.point(info.map_offset());
    map.setInitOffset({std::trunc(offset.x), std::trunc(offset.y)});
    const Vec2 from = row.point(info.focus_from()), to = row.point(info.focus_to());
    // The second point must lie beyond the first on both axes, otherwise no focus area is set:
    // (0,0) to (0,500) has no width and sets none.
    if (from.x < to.x && from.y < to.y) map.setFocusArea({from, engine::Size(to - from)});

    ObjectMap::Layers layers;
    // `insert` keeps the first layer of an id and ignores later ones; `emplace` below does the
    // same for areas.
    for (const objectproto::Layer& layer : info.layers())
        layers.insert({layer.id(), {layer.id(), row.zOrder(layer.zorder_begin()), row.zOrder(layer.zorder_end())}});
    map.setObjectLayers(std::move(layers));
    ObjectMap::Areas areas;
    for (const objectproto::Area& area : info.areas()) areas.emplace(area.id(), readArea(row, area));
    map.setObjectAreas(std::move(areas));

    // Both grids lie over the same map, and each has to pass by itself.
    const bool hasCells =
        canBeTiled(map.getMapSize(), map.getGridSize()) && canBeTiled(map.getMapSize(), map.getRhombusGridSize());
    if (!row.isSound() || !hasCells) return std::nullopt;
    return map;
}

// --- One object ---

ObjectInfo::StateMachineBlock readState(const objectproto::StateMachineBlock& state) {
    ObjectInfo::StateMachineBlock result;
    for (const auto& [name, inner] : state.substatemachineblocks()) {
        // Makes the entry even if the inner state has no blocks. For `getObjectBlocks` that gives
        // the same empty result as an unknown state.
        ObjectInfo::SubStateMachineBlock& target = result.subStateMachineBlocks[name];
        target.behaviors.assign(inner.behaviors().begin(), inner.behaviors().end());
        for (const objectproto::BlockInfo& use : inner.blocks()) {
            target.blocks.push_back({.blockId = use.block_id(),
                                     .behaviors = {use.behaviors().begin(), use.behaviors().end()},
                                     .behaviorTimes = {use.behaviortimes().begin(), use.behaviortimes().end()},
                                     .behaviorHiddens = {use.behaviorhiddens().begin(), use.behaviorhiddens().end()}});
        }
    }
    return result;
}

BlockInfo readBlock(RowReader& row, const objectproto::Block& block) {
    BlockInfo::Setup setup{.assetId = block.asset_id(),
                           .layerName = block.layer(),
                           .offset = row.point(block.offset()),
                           .zorder = row.zOrder(block.zorder()),
                           .scaleX = row.number(block.scale_x()),
                           .scaleY = row.number(block.scale_y()),
                           .rotateAngle = row.number(block.rotate_angle()),
                           .behaviorTreeNames = {block.behaviortrees().begin(), block.behaviortrees().end()},
                           .bottomArea = row.polygons(block.bottom_area()),
                           .obstacleArea = row.polygons(block.obstacle_area()),
                           .obstacleGrids = row.points(block.obstacle_grids()),
                           .overlayGrids = row.points(block.overlay_grids()),
                           .overrideBottomArea = block.override_bottom_area(),
                           .overrideObstacleArea = block.override_obstacle_area()};
    // Filled separately because the table wraps each list of cells in a message, so the pairs
    // can't be copied over as those of `behaviorTreeNames` are.
    for (const auto& [behavior, cells] : block.grids()) setup.occupiedGrids[behavior] = row.points(cells.points());
    return BlockInfo(std::move(setup));
}

// Each value keeps the type that the table gave it. A property named without a value gets no
// entry, so it looks the same as one that isn't named.
engine::Dict readProperties(const objectproto::Object& object) {
    engine::Dict properties;
    for (const auto& [name, value] : object.customproperties()) {
        switch (value.Value_case()) {
        case objectproto::BaseValue::kIntValue: properties[name] = value.int_value(); break;
        case objectproto::BaseValue::kFloatValue: properties[name] = value.float_value(); break;
        case objectproto::BaseValue::kBoolValue: properties[name] = value.bool_value(); break;
        case objectproto::BaseValue::kStringValue: properties[name] = value.string_value(); break;
        case objectproto::BaseValue::VALUE_NOT_SET: break;
        }
    }
    return properties;
}

// Map makers see everything. Others see an object if one of its groups is the default group or
// their own: a player of group "b" sees {"a", "b"} but not {"a"}. A player without a group sees
// only what is in the default group, and an object without groups is seen by map makers alone.
bool isSeenBy(const std::string& playersGroup, const ObjectInfo& object) {
    if (playersGroup == names::kMapMakersGroup) return true;
    return std::ranges::any_of(object.getGroupIds(), [&](const std::string& group) {
        return group == names::kDefaultGroup || (!playersGroup.empty() && group == playersGroup);
    });
}

// Null both without a delegate and for an unknown type; `_initObjects` logs and skips the object
// in either case.
ObjectFactory* _getObjectFactory(BaseWorldDelegate* delegate, const std::string& type) {
    if (!delegate) return nullptr;
    const auto found = delegate->getObjectFactorys().find(type);
    return found == delegate->getObjectFactorys().end() ? nullptr : found->second;
}

}   // namespace

void ObjectParser::loadConfigFileDataAsync() {
    _hasBegun = true;
    // Asked here, on the caller's thread, and copied into the job, which thus has no need of the
    // delegate.
    const std::string name = tableName();
    _reader.add([this, name, path = engine::files().fullPath(name)] { read(name, path); });
}

// `_map` and `_objects` belong to the job until `finish` returns, so nothing may touch them
// earlier. The map must come before the objects, whose areas it sets up.
void ObjectParser::parseFile() {
    if (!_hasBegun) loadConfigFileDataAsync();
    _reader.finish();
    _hasBegun = false;
    _initObjectMap();
    _initObjects();
}

// Only builds the description; nothing is registered. The same `RowReader` serves the object and
// all blocks of its pool, so a bad number in one block makes the whole object null.
std::unique_ptr<ObjectInfo> ObjectParser::createObjectInfo(const std::string& name, const objectproto::Object& object) {
    RowReader row;
    ObjectInfo::Setup setup{.name = name,
                            .type = object.desc(),   // the table has these two crosswise
                            .desc = object.type(),
                            .areaName = object.area(),
                            .position = row.point(object.position()),
                            .scaleX = row.number(object.scale_x()),
                            .scaleY = row.number(object.scale_y()),
                            .rotateAngle = row.number(object.rotate_angle()),
                            .stateMachineName = object.state_machine(),
                            .behaviorTrees = {object.behaviortrees().begin(), object.behaviortrees().end()},
                            .customProperties = readProperties(object),
                            .groupIds = {object.groups().begin(), object.groups().end()}};
    for (const auto& [state, blocks] : object.statemachineblocks()) setup.stateMachineBlocks[state] = readState(blocks);
    for (const auto& [blockName, block] : object.blockpool()) setup.blockPool.emplace(blockName, readBlock(row, block));
    if (row.isSound()) return ObjectInfo::create(std::move(setup));
    engine::log("world: the object \"%s\" is damaged", name.c_str());
    return nullptr;
}

// Empties both results first, so that each early return leaves an empty map and no objects instead
// of those of an earlier load.
void ObjectParser::read(const std::string& name, const std::string& fullPath) {
    _map = {};
    _objects.clear();
    objectproto::MapObjects table;
    if (!readTable(name, fullPath, table)) return;
    // Checked before any object is read, so there are never objects without a sound map.
    std::optional<ObjectMap> map = readMap(table.map_info());
    if (!map) return engine::log("world: the map in %s is damaged", name.c_str());
    _map = std::move(*map);
    for (const auto& [objectName, object] : table.objects()) {
        if (auto info = createObjectInfo(objectName, object)) _objects.push_back(std::move(info));
    }
    // A protobuf map has no fixed order. Sorting by name makes the order in which `_initObjects`
    // creates the objects depend on the table alone.
    std::ranges::sort(_objects, {}, &ObjectInfo::getObjectName);
}

void ObjectParser::_initObjectMap() {
    ObjectAreaMgr::Areas areas;
    // Has to happen before the next line, which moves `_map` away.
    for (const auto& [name, area] : _map.getObjectAreas()) areas[name] = {.name = name, .zOrderBase = area.zorder};
    *ObjectMap::getInstance() = std::move(_map);
    ObjectAreaMgr::getInstance()->setObjectAreas(std::move(areas));
}

void ObjectParser::_initObjects() {
    BaseWorldDelegate* delegate = BaseWorldSys::getInstance()->getBaseWorldDelegate();
    const std::string playersGroup = delegate ? delegate->getObjectAbTestGroupId() : std::string();
    ObjectSys* registry = ObjectSys::getInstance();
    // Shared by all objects. Names within one pool are unique as map keys, so a repeat means that
    // two objects use the same name. Objects skipped earlier in the loop don't count.
    std::unordered_set<std::string> blockNames;

    // Takes the list out of the member, so a second `parseFile` can't create the same objects from
    // it again.
    for (std::unique_ptr<ObjectInfo>& info : std::exchange(_objects, {})) {
        // Skipped without a log line, since an object meant for another group is no mistake in the
        // table.
        if (!isSeenBy(playersGroup, *info)) continue;
        ObjectFactory* factory = _getObjectFactory(delegate, info->getObjectType());
        if (!factory) {
            engine::log("world: nothing makes \"%s\", an object of the kind \"%s\"", info->getObjectName().c_str(),
                        info->getObjectType().c_str());
            continue;
        }
        for (const auto& [name, block] : info->getBlockPool()) {
            // Only logged; the object is still created.
            if (!blockNames.insert(name).second)
                engine::log("world: two blocks are called \"%s\", only one at a time is seen", name.c_str());
        }
        // The description is handed over here, so its blocks are gone through before, and the area
        // name below is asked of the object.
        BaseObject* object = factory->createObject(registry->getMaxObjectIdx(), std::move(info));
        // An object that the registry turns down doesn't get into an area either.
        if (registry->addObject(object))
            ObjectAreaMgr::getInstance()->addBaseObjectToArea(object->getAreaName(), object);
    }
    // Comes after the loop, when the areas have received all their objects.
    ObjectAreaMgr::getInstance()->readMergeAreaObjectData();
}

}   // namespace bworld
