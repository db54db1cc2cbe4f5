#pragma once

#include "engine/base/Life.h"
#include "game/texture_merge/areas/AreaDat.h"
#include "game/texture_merge/areas/Atlas.h"
#include "game/texture_merge/areas/AtlasFrames.h"
#include "game/texture_merge/packer/PackCfg.h"

#include <functional>
#include <map>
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
    // In place of the atlases so far, whose files go; it takes a few frames. Nothing changes when a texture can't be
    // made.
    void install(const std::vector<Atlas>& atlases, const std::function<void(bool installed)>& done);

    // --- The atlases of an earlier run ---
    bool hasOwnAtlases() const;   // it didn't come with them
    // `done` is told false when one of them is missing or damaged. A merge that ends first makes it needless.
    void preloadPlistAsync(std::function<void(bool loaded)> done);
    // Waits for the preload under way, if there is one.
    void finishPreload();

    // Open scenes change to the atlases, a few in each frame. Then those of the textures go that nobody shows any more.
    void refreshScenes(const NameSet& oldTextures);

private:
    std::string getSaveFileNamePrefix() const { return "merge_area" + _id; }
    void dropTextures();
    void removeFilesOf(const std::string& plist) const;
    void onPartPreloaded();
    void addPreloadedFrames();
    void refreshSomeScenes();
    void removeSomeTextures();

    std::string _id;
    AreaDat _record;
    AtlasFrames _frames;
    bool _plistsLoaded = false;

    std::function<void(bool)> _onPreloaded;   // set while a preload is under way
    size_t _missingParts = 0;
    std::map<std::string, engine::Dict> _preloadedSheets;

    std::vector<std::string> _staleScenes;
    NameSet _oldTextures;
    engine::Life _life;
};

}   // namespace tp
