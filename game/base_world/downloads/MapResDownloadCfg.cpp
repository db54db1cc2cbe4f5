/*
 * Fills a table of areas and archives from a protobuf file once, in the parser's constructor, and
 * answers lookups by name from it.
 */
#include "game/base_world/downloads/MapResDownloadCfg.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "game/proto/MapResDownload.pb.h"

namespace bworld {

namespace {

constexpr const char* kTableFile = "map_res_download_config.pb";

}   // namespace

const _AreaDownloadInfo* MapResDownloadCfg::getAreaDownloadInfo(const std::string& name) const {
    const auto found = _areas.find(name);
    // The pointer leads into the table itself, so it must not be kept longer than the table; an
    // unknown name gives null.
    return found == _areas.end() ? nullptr : &found->second;
}

const _ZipDownloadInfo* MapResDownloadCfg::getZipDownloadInfo(const std::string& name) const {
    const auto found = _zips.find(name);
    return found == _zips.end() ? nullptr : &found->second;
}

MapResDownloadCfgParser::MapResDownloadCfgParser() {
    // A missing file leaves the table empty without a log line, while a damaged one is logged.
    // Entries are copied only after the whole file has been parsed, so a damaged one adds none.
    if (!engine::files().exists(kTableFile)) return;
    const engine::Bytes bytes = engine::files().bytes(kTableFile);
    map_res_download_proto::MapResDownloadConfig config;
    if (!config.ParseFromArray(bytes.data(), int(bytes.size()))) {
        engine::log("map downloads: %s is damaged", kTableFile);
        return;
    }
    for (const auto& [name, area] : config.area_infos())
        _table._areas[name] = {name, area.vers(), {area.zips().begin(), area.zips().end()}};
    for (const auto& [name, zip] : config.zip_infos()) _table._zips[name] = {name, zip.url(), zip.zip_md5()};
}

}   // namespace bworld
