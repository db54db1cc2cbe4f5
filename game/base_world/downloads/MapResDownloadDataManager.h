#pragma once

#include "engine/base/Single.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace bworld {

// Remembers which version of each area and of each archive lies whole on this device.
class MapResDownloadDataManager : public engine::Singleton<MapResDownloadDataManager> {
public:
    MapResDownloadDataManager();
    ~MapResDownloadDataManager();

    // "" for what never came.
    std::string getAreaResVers(const std::string& area) const;
    std::string getZipVers(const std::string& zip) const;
    std::vector<std::string> getDownloadedAreas() const;   // in any version; by name

    // Record the version that the table names; nothing for what it doesn't list.
    void updateAreaResVers(const std::string& area);
    void updateZipVers(const std::string& zip);

    // Earlier versions of the game fetched object by object, and wrote that into the same file.
    struct OldRecord {
        std::map<std::string, std::string> areaVersions, objectVersions;
    };
    OldRecord takeOldRecord();   // afterwards nothing is recorded

private:
    struct Save;
    std::unique_ptr<Save> _save;
};

}   // namespace bworld
