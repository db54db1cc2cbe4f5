#pragma once

#include "engine/base/Single.h"

#include <map>
#include <string>
#include <vector>

namespace building {

struct NewStyle {
    std::string name;
    std::string state;   // the outermost one of the thing's machine while it has this look
    std::string icon;
};

// The looks that a thing of the home can have.
struct BuildingObjectInfo {
    std::vector<NewStyle> newStyles;
    std::string iconPlist;
    std::string buildingType;

    int indexOfState(const std::string& state) const;   // -1 when no look has it
};

// Reads "building_data_config.pb", once.
class BuildingObjectParser : public engine::Singleton<BuildingObjectParser> {
public:
    BuildingObjectParser();

    // A thing that the table doesn't list has no looks to choose from.
    BuildingObjectInfo createBuildingObjectInfo(const std::string& objectName) const;

private:
    std::map<std::string, BuildingObjectInfo> _table;
};

}   // namespace building
