#include "game/base_world/downloads/MapResDownloadDataManager.h"

#include "game/base_world/downloads/MapResDownloadCfg.h"
#include "game/proto/MapResDownload.pb.h"
#include "game/zyr_utils/tools/SaveFiles.h"

#include <algorithm>

namespace bworld {

namespace {

constexpr const char* kSaveFile = "map_res_download_data.dat";

const MapResDownloadCfg& table() {
    return *MapResDownloadCfgParser::getInstance()->getMapResDownloadCfg();
}

std::string versionOf(const google::protobuf::Map<std::string, std::string>& versions, const std::string& name) {
    const auto found = versions.find(name);
    return found == versions.end() ? "" : found->second;
}

}   // namespace

struct MapResDownloadDataManager::Save {
    zyrutils::SaveFile<map_res_download_proto::MapResDownloadData> data{kSaveFile};
};

MapResDownloadDataManager::MapResDownloadDataManager() : _save(std::make_unique<Save>()) {}

MapResDownloadDataManager::~MapResDownloadDataManager() = default;

std::string MapResDownloadDataManager::getAreaResVers(const std::string& area) const {
    return versionOf(_save->data->area_vers_map(), area);
}

std::string MapResDownloadDataManager::getZipVers(const std::string& zip) const {
    return versionOf(_save->data->zip_vers_map(), zip);
}

std::vector<std::string> MapResDownloadDataManager::getDownloadedAreas() const {
    std::vector<std::string> areas;
    for (const auto& [area, version] : _save->data->area_vers_map()) areas.push_back(area);
    std::ranges::sort(areas);
    return areas;
}

void MapResDownloadDataManager::updateAreaResVers(const std::string& area) {
    const _AreaDownloadInfo* info = table().getAreaDownloadInfo(area);
    if (!info) return;
    (*_save->data.edit().mutable_area_vers_map())[area] = info->vers;
}

void MapResDownloadDataManager::updateZipVers(const std::string& zip) {
    const _ZipDownloadInfo* info = table().getZipDownloadInfo(zip);
    if (!info) return;
    (*_save->data.edit().mutable_zip_vers_map())[zip] = info->md5;
}

MapResDownloadDataManager::OldRecord MapResDownloadDataManager::takeOldRecord() {
    const auto& areas = _save->data->area_vers_map();
    const auto& objects = _save->data->object_vers_map();
    OldRecord record{{areas.begin(), areas.end()}, {objects.begin(), objects.end()}};
    _save->data.edit().Clear();
    return record;
}

}   // namespace bworld
