/*
 * Turns the asset table into `AssetInfo` objects in two steps. A job on the reader parses the file
 * and collects the sound assets in `_assets`, without touching the `AssetMgr`. `parseFile` waits
 * for that job and then moves the assets into the manager on the caller's thread.
 * `createAssetInfo` puts a single asset through the same check, but without the reader.
 */
#include "game/base_world/tables/AssetParser.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/tables/AssetMgr.h"
#include "game/base_world/tables/TableReading.h"
#include "game/proto/AssetConfig.pb.h"

namespace bworld {

namespace {

// The fixed name serves both when there is no delegate and when the delegate gives an empty name.
std::string tableName() {
    BaseWorldDelegate* delegate = BaseWorldSys::getInstance()->getBaseWorldDelegate();
    const std::string name = delegate ? delegate->getAssetConfigFileName() : std::string();
    return name.empty() ? "asset_config.pb" : name;
}

// Any other word, the empty one included, counts as normal.
kAssetBehaviorType typeNamed(const std::string& word) {
    if (word == "seq") return kAssetBehaviorSequence;
    return word == "ran" ? kAssetBehaviorRandom : kAssetBehaviorNormal;
}

// The outlines are given by position and later looked up by `kAssetAreaType`, so their order here
// must match that enum.
template <class Message> AssetAreas readAreas(RowReader& row, const Message& message) {
    return {row.polygons(message.click_area()), row.polygons(message.bottom_area()),
            row.polygons(message.obstacle_area()), row.polygons(message.overlay_area())};
}

AssetBehaviorInfo readBehavior(RowReader& row, const assetproto::Behavior& behavior) {
    AssetBehaviorInfo::Setup setup{.resType = behavior.res_type(),
                                   .resName = behavior.res(),
                                   .resTexture = behavior.res_tex(),
                                   .isMerge = behavior.is_merge(),
                                   .hasVorbel = behavior.has_vorbel(),
                                   .vorbelDelegateKey = behavior.vorbel_delegate_key(),
                                   .type = typeNamed(behavior.type()),
                                   .isLoop = behavior.is_loop(),
                                   .isOverrideAreas = behavior.override_areas(),
                                   .areas = readAreas(row, behavior)};
    for (const assetproto::Timeline& timeLine : behavior.timelines())
        setup.timeLines.push_back({timeLine.tl(), int(row.number(float(timeLine.ratio())))});
    return AssetBehaviorInfo(std::move(setup));
}

}   // namespace

void AssetParser::loadConfigFileDataAsync() {
    _hasBegun = true;
    // Name and path are worked out before the job starts and copied into it, so the job itself
    // never asks the delegate.
    const std::string name = tableName();
    _reader.add([this, name, path = engine::files().fullPath(name)] {
        assetproto::AssetConfig table;
        readTable(name, path, table);
        // Drops what an earlier load left behind, so that two loads don't add up.
        _assets.clear();
        for (const auto& [id, asset] : table.assets()) {
            if (std::optional<AssetInfo> info = _createAssetInfo(id, asset)) _assets.push_back(std::move(*info));
        }
    });
}

void AssetParser::parseFile() {
    if (!_hasBegun) loadConfigFileDataAsync();
    _reader.finish();
    // Lets a later call read the table anew.
    _hasBegun = false;
    for (AssetInfo& asset : std::exchange(_assets, {})) {
        // Has to be a copy: `getAssetId` refers into the asset, which the next line moves away.
        const std::string id = asset.getAssetId();
        AssetMgr::getInstance()->addAssetInfo(id, std::move(asset));
    }
}

void AssetParser::createAssetInfo(const std::string& assetId, const assetproto::Asset& asset) {
    if (std::optional<AssetInfo> info = _createAssetInfo(assetId, asset))
        AssetMgr::getInstance()->addAssetInfo(assetId, std::move(*info));
}

// One `RowReader` goes through all behaviours and the asset's own outlines, so one bad number in
// any of them leaves out the whole asset.
std::optional<AssetInfo> AssetParser::_createAssetInfo(const std::string& assetId, const assetproto::Asset& asset) {
    RowReader row;
    AssetInfo::Behaviors behaviors;
    for (const auto& [name, behavior] : asset.behaviors()) behaviors.emplace(name, readBehavior(row, behavior));
    AssetAreas areas = readAreas(row, asset);
    if (row.isSound()) return AssetInfo(assetId, std::move(behaviors), std::move(areas));
    engine::log("world: the asset \"%s\" is damaged", assetId.c_str());
    return std::nullopt;
}

}   // namespace bworld
