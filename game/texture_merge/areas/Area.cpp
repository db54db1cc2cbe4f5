#include "game/texture_merge/areas/Area.h"

#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/schedule/Scheduler.h"
#include "engine/textures/Textures.h"
#include "game/texture_merge/SheetFiles.h"
#include "game/zyream/reader/ZYRBatchNode.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace tp {

namespace {

constexpr const char* kRefreshTimer = "refreshScenes";
constexpr const char* kRemovalTimer = "removeUnusedTexturesDely";
constexpr size_t kScenesPerFrame = 16;
constexpr float kRemovalDelay = 0.1f;   // until frames that were let go have gone

}   // namespace

Area::~Area() {
    scheduler().cancelAll(this);
}

// --- A new merge ---

pkr::PackCfg Area::makePackCfg() const {
    pkr::PackCfg cfg{
        .maxWidth = pkr::kLargestPage,
        .maxHeight = pkr::kLargestPage,
        .sizeIsMaximum = true,
        .scale = _record.mergeScale,
        .outputName = getSaveFileNamePrefix(),
    };
    for (const auto& [plist, frames] : getPlistFrames(_record.zyreamFrames)) {
        std::vector<std::string> names(frames.begin(), frames.end());
        if (plist.empty())
            cfg.images = std::move(names);
        else
            cfg.plists.push_back({plist, std::move(names)});
    }
    return cfg;
}

// The frames keep the new textures, which so go with the last scene that shows them.
void Area::install(const std::vector<Atlas>& atlases) {
    _onPreloaded = {};
    dropPlists();
    const NameSet oldPlists = std::exchange(_record.mergedPlists, {});
    for (const Atlas& atlas : atlases) {
        spriteFrames().addFrames(atlas.plistData, atlas.texture);
        _record.mergedPlists.insert(paths::fileOf(atlas.plistPath));
    }
    _plistsLoaded = true;
    for (const std::string& plist : oldPlists)
        if (!_record.mergedPlists.contains(plist)) removeFilesOf(plist);
}

void Area::dropPlists() {
    for (const std::string& plist : _record.mergedPlists) {
        spriteFrames().removeSheet(plist);
        textures().remove(getExistTextureFullPathOfPlistName(plist));
    }
    _plistsLoaded = false;
}

// Only the area's own, whatever a record says.
void Area::removeFilesOf(const std::string& plist) const {
    if (!plist.starts_with(getSaveFileNamePrefix()) || plist != paths::fileOf(plist)) return;
    for (const char* ending : {".plist", ".webp"}) {
        const std::string path = files().getWritablePath() + paths::withoutEnding(plist) + ending;
        if (files().exists(path)) files().removeFile(path);
    }
}

// --- The atlases of an earlier run ---

void Area::preloadPlistAsync(std::function<void(bool)> done) {
    if (std::exchange(_onPreloaded, std::move(done))) return;
    _missingPictures = _record.mergedPlists.size();
    const auto onPicture = _life.guard([this](Texture*) {
        if (--_missingPictures == 0) finishPreload();
    });
    for (const std::string& plist : NameSet(_record.mergedPlists))
        textures().addImageAsync(getExistTextureFullPathOfPlistName(plist), onPicture);
}

void Area::finishPreload() {
    const auto done = std::exchange(_onPreloaded, {});
    if (!done) return;
    _plistsLoaded = addPreloadedFrames();
    if (!_plistsLoaded) dropPlists();
    done(_plistsLoaded);
}

bool Area::addPreloadedFrames() {
    return std::ranges::all_of(_record.mergedPlists, [](const std::string& plist) {
        const std::string picture = getExistTextureFullPathOfPlistName(plist);
        return !picture.empty() && spriteFrames().addSheet(plist, picture);
    });
}

// --- Open scenes ---

void Area::refreshScenes(const NameSet& oldTextures) {
    unite(_oldTextures, oldTextures);
    _staleScenes.clear();
    for (const auto& [scene, frames] : _record.zyreamFrames)   // as the scene reader completes their names
        _staleScenes.push_back(scene.find('.') == std::string::npos ? scene + ".zyream" : scene);
    scheduler().cancel(this, kRemovalTimer);
    scheduler().every(this, kRefreshTimer, 0, [this](float) { refreshSomeScenes(); });
}

void Area::refreshSomeScenes() {
    for (size_t i = 0; i < kScenesPerFrame && !_staleScenes.empty(); ++i) {
        zyream::ZYRBatchNodeManager::getInstance()->dispatchEvent(_staleScenes.back(), _record.mergedPlists);
        _staleScenes.pop_back();
    }
    if (!_staleScenes.empty()) return;
    scheduler().cancel(this, kRefreshTimer);
    scheduler().once(this, kRemovalTimer, kRemovalDelay, [this](float) {
        textures().removeUnused({_oldTextures.begin(), _oldTextures.end()});
        _oldTextures.clear();
    });
}

}   // namespace tp
