/*
 * Reads the table of looks from a protobuf file into a map by object name, and looks up styles by
 * state. The constructor fills the map and nothing changes it later; callers get copies.
 */
#include "game/building/objects/BuildingObjectInfo.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "game/proto/BuildingData.pb.h"

#include <algorithm>

namespace building {

namespace {

constexpr const char* kTableFile = "building_data_config.pb";

}   // namespace

int BuildingObjectInfo::indexOfState(const std::string& state) const {
    // When two looks share a state, the first in the table's order is found.
    const auto found = std::ranges::find(newStyles, state, &NewStyle::state);
    return found == newStyles.end() ? -1 : int(found - newStyles.begin());
}

BuildingObjectParser::BuildingObjectParser() {
    const engine::Bytes bytes = engine::files().bytes(kTableFile);
    buildingdataproto::BuildingDataConfig config;
    if (!config.ParseFromArray(bytes.data(), int(bytes.size()))) {
        engine::log("home: %s is damaged", kTableFile);
        // The map stays empty, so each object is then treated as one without looks.
        return;
    }
    for (const auto& [name, data] : config.building_datas()) {
        BuildingObjectInfo& info = _table[name] = {{}, data.icon_plist(), data.building_type()};
        for (const auto& style : data.new_styles())
            info.newStyles.push_back({style.name(), style.state(), style.icon()});
    }
}

BuildingObjectInfo BuildingObjectParser::createBuildingObjectInfo(const std::string& objectName) const {
    const auto found = _table.find(objectName);
    return found == _table.end() ? BuildingObjectInfo() : found->second;
}

}   // namespace building
