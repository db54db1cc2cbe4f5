#pragma once

#include "engine/base/Life.h"
#include "game/texture_merge/areas/AreaDat.h"
#include "game/texture_merge/areas/AtlasUpload.h"
#include "game/texture_merge/packer/PackCfg.h"

#include <functional>
#include <string>
#include <vector>

namespace tp {

// One area of the map as the merger sees it: its record, and its atlases among the engine's frames.
class Area {
public:
    Area(std::string id, AreaDat record) : _id(std::move(id)), _record(std::move(record)) {}
    Area(const Area&) = delete;
    Area& operator=(const Area&) = delete;
    ~Area();

    const std::string& getAreaId() const { return _id; }
    AreaDat& record() { return _record; }
    const AreaDat& record() const { return _record; }
    bool arePlistsLoaded() const { return _plistsLoaded; }

    // --- A new merge ---
    pkr::PackCfg makePackCfg() const;   // for what the record says now
    // In place of the atlases so far, whose files go.
    void install(const std::vector<Atlas>& atlases);

    // --- The atlases of an earlier run ---
    // `done` is told false when one of them is missing or damaged. A merge that ends first makes it needless.
    void preloadPlistAsync(std::function<void(bool loaded)> done);
    // Waits for the preload under way, if there is one.
    void finishPreload();

    // Open scenes change to the atlases, a few in each frame. Then those of the textures go that nobody shows any more.
    void refreshScenes(const NameSet& oldTextures);

private:
    std::string getSaveFileNamePrefix() const { return "merge_area" + _id; }
    void dropPlists();
    void removeFilesOf(const std::string& plist) const;
    bool addPreloadedFrames();
    void refreshSomeScenes();

    std::string _id;
    AreaDat _record;
    bool _plistsLoaded = false;

    std::function<void(bool)> _onPreloaded;   // set while a preload is under way
    size_t _missingPictures = 0;

    std::vector<std::string> _staleScenes;
    NameSet _oldTextures;
    engine::Life _life;
};

}   // namespace tp
