/*
 * Builds the packing request from an area's record, swaps newly packed atlases in for the old
 * ones, and brings back the atlases of an earlier run. Both install() and a preload hand their
 * sheets to _frames, which reports back later; _onPreloaded marks a preload that hasn't ended.
 * refreshScenes() moves open scenes over and then lets old textures go, in small steps on two
 * timers, the second set once no scene is left.
 */
#include "game/texture_merge/areas/Area.h"

#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/schedule/Scheduler.h"
#include "engine/textures/Textures.h"
#include "engine/threads/Tasks.h"
#include "game/texture_merge/SheetFiles.h"
#include "game/zyream/reader/ZYRBatchNode.h"

#include <algorithm>
#include <memory>
#include <utility>

using namespace engine;

namespace tp {

namespace {

constexpr const char* kRefreshTimer = "refreshScenes";
constexpr const char* kRemovalTimer = "removeUnusedTexturesDely";
constexpr size_t kScenesPerFrame = 8;
constexpr size_t kTexturesPerFrame = 4;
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
        .isReadMeanwhile = false,
    };
    // The record lists frames by scene; here they are regrouped by sheet. Those under an empty
    // sheet name are single pictures.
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
void Area::install(const std::vector<Atlas>& atlases, const std::function<void(bool)>& done) {
    // All textures are made before anything else is touched, so a failure can return with the old
    // atlases still in place.
    AtlasFrames::Sheets sheets;
    for (const Atlas& atlas : atlases) {
        Texture* texture = Texture::fromImage(atlas.image);
        if (!texture) return done(false);
        sheets[std::string(paths::fileOf(atlas.plistPath))] = {atlas.plistData, texture};
    }

    // A preload still under way ends here without its callback: parts that arrive later find
    // _onPreloaded empty and add no frames.
    _onPreloaded = {};
    _preloadedSheets.clear();
    // Must come before the record's names are replaced, since it finds the old pictures by them.
    dropTextures();
    // A name that is used again keeps its files, which belong to the new atlases now. With a and b
    // before and b and c now, the files of a go.
    for (const std::string& plist : std::exchange(_record.mergedPlists, {}))
        if (!sheets.contains(plist)) removeFilesOf(plist);
    for (const auto& [plist, sheet] : sheets) _record.mergedPlists.insert(plist);
    _frames.replaceBy(sheets, [this, done] {
        _plistsLoaded = true;
        done(true);
    });
}

void Area::dropTextures() {
    for (const std::string& plist : _record.mergedPlists) textures().remove(getExistTextureFullPathOfPlistName(plist));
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

bool Area::hasOwnAtlases() const {
    return std::ranges::any_of(_record.mergedPlists,
                               [this](const std::string& plist) { return plist.starts_with(getSaveFileNamePrefix()); });
}

void Area::preloadPlistAsync(std::function<void(bool)> done) {
    // A second call during a preload replaces the callback and queues nothing, so the first caller
    // isn't told.
    if (std::exchange(_onPreloaded, std::move(done))) return;
    // Three sheets give 6 parts. The record must name at least one sheet, for with none no part
    // arrives to end the preload.
    _missingParts = 2 * _record.mergedPlists.size();   // a sheet and a picture for each
    for (const std::string& plist : NameSet(_record.mergedPlists)) {
        const auto sheet = std::make_shared<Dict>();
        const auto onSheet = [this, plist, sheet] {
            if (_onPreloaded) _preloadedSheets[plist] = std::move(*sheet);
            onPartPreloaded();
        };
        tasks().add(
            Queue::files, [plist, sheet] { *sheet = plist::read(plist); }, _life.guard(onSheet));
        // The texture isn't looked at here: addPreloadedFrames() asks for it again and notices one
        // that is missing.
        textures().addImageAsync(getExistTextureFullPathOfPlistName(plist),
                                 _life.guard([this](Texture*) { onPartPreloaded(); }));
    }
}

void Area::onPartPreloaded() {
    if (--_missingParts == 0) addPreloadedFrames();
}

void Area::finishPreload() {
    // If the frames are being added already, this does nothing and finishNow() applies the rest.
    // Otherwise it starts the replacement that finishNow() then completes at once.
    addPreloadedFrames();
    if (_onPreloaded) _frames.finishNow();
}

// What the workers haven't brought yet is read or waited for here.
void Area::addPreloadedFrames() {
    if (!_onPreloaded || _frames.isReplacing()) return;
    auto preloaded = std::exchange(_preloadedSheets, {});
    AtlasFrames::Sheets sheets;
    for (const std::string& plist : _record.mergedPlists) {
        const std::string picture = getExistTextureFullPathOfPlistName(plist);
        Texture* texture = picture.empty() ? nullptr : textures().addImage(picture);
        Dict data = preloaded.contains(plist) ? std::move(preloaded[plist]) : plist::read(plist);
        // One sheet without its picture or its frames fails the whole preload. The callback is
        // taken out before it runs, so it may start another preload.
        if (!texture || data["frames"].toDict().empty()) {
            dropTextures();
            return std::exchange(_onPreloaded, {})(false);
        }
        sheets[plist] = {std::move(data), texture};
    }
    _frames.replaceBy(sheets, [this] {
        _plistsLoaded = true;
        std::exchange(_onPreloaded, {})(true);
    });
}

// --- Open scenes ---

void Area::refreshScenes(const NameSet& oldTextures) {
    unite(_oldTextures, oldTextures);
    _staleScenes.clear();
    for (const auto& [scene, frames] : _record.zyreamFrames)   // as the scene reader completes their names
        _staleScenes.push_back(scene.find('.') == std::string::npos ? scene + ".zyream" : scene);
    // The old textures must wait again, since scenes of this round may still show them.
    scheduler().cancel(this, kRemovalTimer);
    scheduler().every(this, kRefreshTimer, 0, [this](float) { refreshSomeScenes(); });
}

void Area::refreshSomeScenes() {
    // With 20 scenes, three calls take 8, 8 and 4; the third finds the list empty and sets the
    // removal timer.
    for (size_t i = 0; i < kScenesPerFrame && !_staleScenes.empty(); ++i) {
        zyream::ZYRBatchNodeManager::getInstance()->dispatchEvent(_staleScenes.back(), _record.mergedPlists);
        _staleScenes.pop_back();
    }
    if (!_staleScenes.empty()) return;
    scheduler().cancel(this, kRefreshTimer);
    scheduler().once(this, kRemovalTimer, kRemovalDelay, [this](float) { removeSomeTextures(); });
}

void Area::removeSomeTextures() {
    // Ten names go in calls of 4, 4 and 2. A name leaves the list whether or not its texture was
    // still in use.
    for (size_t i = 0; i < kTexturesPerFrame && !_oldTextures.empty(); ++i)
        textures().removeUnused({_oldTextures.extract(_oldTextures.begin()).value()});
    if (!_oldTextures.empty()) scheduler().once(this, kRemovalTimer, 0, [this](float) { removeSomeTextures(); });
}

}   // namespace tp
