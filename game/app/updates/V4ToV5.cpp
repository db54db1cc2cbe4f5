// What the player has downloaded thing by thing, and is still up to date, isn't fetched again.

#include "engine/base/Json.h"
#include "engine/files/Files.h"
#include "game/app/updates/UserDataUpdater.h"
#include "game/base_world/downloads/MapResDownloadDataManager.h"

#include <set>

using engine::Json;

void updates::fromV4ToV5() {
    bworld::MapResDownloadDataManager* record = bworld::MapResDownloadDataManager::getInstance();
    const auto old = record->takeOldRecord();
    const Json table = Json::parse(engine::files().text("V4ToV5DownloadTrans.conf"));
    std::set<std::string> currentZips, outdatedZips;   // several things may share one
    for (const auto& [area, things] : table.toObject()) {
        if (!old.areaVersions.contains(area)) continue;
        bool isWhole = true;
        for (const auto& [name, thing] : things.toObject()) {
            const auto version = old.objectVersions.find(name);
            if (version == old.objectVersions.end()) continue;
            const bool isCurrent = version->second == thing["md5"].toText();
            (isCurrent ? currentZips : outdatedZips).insert(thing["classId"].toText());
            isWhole = isWhole && isCurrent;
        }
        if (isWhole) record->updateAreaResVers(area);
    }
    for (const std::string& zip : currentZips)
        if (!outdatedZips.contains(zip)) record->updateZipVers(zip);
}
