#pragma once

#include "engine/base/Single.h"

#include <map>
#include <string>
#include <vector>

namespace bworld {

struct _AreaDownloadInfo {
    std::string name;
    std::string vers;   // any other text than the recorded one means: fetch it again
    std::vector<std::string> zips;
};

struct _ZipDownloadInfo {
    std::string name;
    std::string url;
    std::string md5;   // also its version
};

// Which areas of the map come from the server, and in which archives. An area that isn't listed came with the game.
class MapResDownloadCfg {
public:
    // Null when the table doesn't list it; else valid as long as the table.
    const _AreaDownloadInfo* getAreaDownloadInfo(const std::string& name) const;
    const _ZipDownloadInfo* getZipDownloadInfo(const std::string& name) const;

private:
    friend class MapResDownloadCfgParser;

    std::map<std::string, _AreaDownloadInfo> _areas;
    std::map<std::string, _ZipDownloadInfo> _zips;
};

// Reads "map_res_download_config.pb", once. Without that file, or with a damaged one, the table is empty.
class MapResDownloadCfgParser : public engine::Singleton<MapResDownloadCfgParser> {
public:
    MapResDownloadCfgParser();

    const MapResDownloadCfg* getMapResDownloadCfg() const { return &_table; }

private:
    MapResDownloadCfg _table;
};

}   // namespace bworld
