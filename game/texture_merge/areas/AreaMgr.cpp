/*
 * Decides whether an area's atlases can be loaded or must be merged anew, and stores the records.
 * checkArea() leads to load(), to a merge or, after an update of the app, first to
 * compareSources() on a worker; a failed load falls back to a merge. Loads and finished merges are
 * reported through _onReady. A record is saved as pending before its merge starts and stays so
 * until onMerged(), so a run that stops halfway merges again at the next check.
 */
#include "game/texture_merge/areas/AreaMgr.h"

#include "engine/base/Log.h"
#include "engine/files/Settings.h"
#include "engine/schedule/Scheduler.h"
#include "engine/threads/Tasks.h"
#include "game/texture_merge/areas/SourceStamp.h"

#include <memory>

using engine::Json;

namespace tp {

namespace {
constexpr const char* kStoreKey = "area_manager_dat_v0";
constexpr const char* kAreasKey = "a0";
constexpr float kSaveDelay = 0.1f;   // the frames right after a merge have enough to do
}   // namespace

AreaMgr::AreaMgr(Ready onReady) :
    _onReady(std::move(onReady)), _store(kStoreKey, [this] { saveData(); }),
    _mergeCenter([this](Area& area) { onMerged(area); }) {
    // Built in place, as areas can't be copied. The map keeps their addresses stable, which the
    // merge queue and the callbacks rely on.
    for (const auto& [id, record] : _store.get(kAreasKey).toObject())
        _areas.try_emplace(id, id, AreaDat::fromJson(record));
}

AreaMgr::~AreaMgr() {
    engine::scheduler().cancelAll(this);
}

Area* AreaMgr::getArea(const std::string& areaId) {
    const auto found = _areas.find(areaId);
    return found == _areas.end() ? nullptr : &found->second;
}

bool AreaMgr::needNewZyrrmMpInfo(const std::string& areaId, int appVersion) {
    const Area* area = getArea(areaId);
    if (!area) return true;
    const AreaDat& record = area->record();
    return record.appVersion != appVersion || !record.hasFrames() || record.isPending || record.mergedPlists.empty();
}

void AreaMgr::checkArea(const std::string& areaId, const NameSet& defaultPlists, SceneFrames frames, int appVersion) {
    Area& area = _areas.try_emplace(areaId, areaId, AreaDat()).first->second;
    AreaDat& record = area.record();
    if (record.mergedPlists.empty()) record.mergedPlists = defaultPlists;

    // Asked after the defaults are filled in, so an area that came with atlases isn't merged for
    // lack of them.
    bool needsMerge = record.isPending || record.mergedPlists.empty();
    if (!frames.empty()) {
        // Before its first merge an area may have come with atlases of its own.
        const bool isFirst = !record.hasFrames();
        // On the first check there are no earlier frames to compare with, so it counts whether the
        // area came with atlases.
        if (isFirst ? defaultPlists.empty() : record.isOutdatedBy(frames, appVersion)) needsMerge = true;
        // With a record of version 5 and an app of version 6, atlases that were merged here wait
        // for the comparison, and the record stays as it is until then.
        if (!needsMerge && appVersion > record.appVersion && area.hasOwnAtlases())
            return compareSources(area, appVersion);
        record.appVersion = std::max(record.appVersion, appVersion);
        // Without a merge the record keeps the frames it has, for they tell what the atlases hold.
        if (needsMerge || isFirst) record.zyreamFrames = std::move(frames);
        if (!needsMerge) saveData();
    }

    if (needsMerge)
        mergeAtCurrentScale(area);
    else
        load(area);
}

void AreaMgr::updateArea(const std::string& areaId, SceneFrames frames) {
    Area* area = getArea(areaId);
    if (!area) return;
    AreaDat& record = area->record();
    const PlistFrames known = getPlistFrames(record.zyreamFrames);
    // Must come before the new frames replace the old ones, or no sheet would look new.
    for (const auto& [plist, names] : getPlistFrames(frames))
        if (!known.contains(plist)) record.unmergedPlists.insert(plist);
    record.zyreamFrames = std::move(frames);
    merge(*area);
}

void AreaMgr::replaceZyreams(const std::string& areaId, const NameSet& sceneFiles, const SceneFrames& frames) {
    Area* area = getArea(areaId);
    if (!area) return;
    SceneFrames& known = area->record().zyreamFrames;
    // Erased from the record itself and not just from the copy: updateArea() then counts sheets
    // that the remaining scenes don't use as added.
    for (const std::string& file : sceneFiles) known.erase(file);
    SceneFrames shown = known;
    unite(shown, frames);
    updateArea(areaId, std::move(shown));
}

// Until it is known that an update has left the sheets as they were, the record keeps its version and the atlases rest.
void AreaMgr::compareSources(Area& area, int appVersion) {
    const auto areSame = std::make_shared<bool>();
    const auto decide = [this, &area, appVersion, areSame] {
        area.record().appVersion = appVersion;
        if (!*areSame) return mergeAtCurrentScale(area);
        saveData();
        // A merge asked for during the comparison has made the record pending and will report by
        // itself, so the old atlases needn't be loaded.
        if (!area.record().isPending) load(area);
    };
    engine::tasks().add(
        engine::Queue::other, [areSame, cfg = area.makePackCfg()] { *areSame = matchesSourceStamp(cfg); },
        _life.guard(decide));
}

void AreaMgr::load(Area& area) {
    if (area.arePlistsLoaded()) return _onReady(area, false);
    area.preloadPlistAsync([this, &area](bool loaded) {
        if (loaded) return _onReady(area, false);
        engine::log("Atlases: those of area %s are damaged, and are made anew", area.getAreaId().c_str());
        mergeAtCurrentScale(area);
    });
}

void AreaMgr::mergeAtCurrentScale(Area& area) {
    area.record().mergeScale = _mergeScale;
    merge(area);
}

void AreaMgr::merge(Area& area) {
    // Without frames there is nothing to pack, and the record isn't marked as pending.
    if (!area.record().hasFrames()) return;
    area.record().isPending = true;
    saveData();
    // Not even a power cut may leave new atlases with the record of the old ones.
    if (area.hasOwnAtlases()) engine::settings().flush();
    _mergeCenter.startMerge(area);
}

void AreaMgr::onMerged(Area& area) {
    // The timer is set first, but the records are read when it fires, so the changes below are
    // stored too.
    engine::scheduler().once(this, "saveData", kSaveDelay, [this](float) { saveData(); });
    if (_mergeCenter.isWaiting(area)) return;   // its scenes show newer things already, which lie in no atlas yet
    area.record().isPending = false;
    area.record().unmergedPlists.clear();
    _onReady(area, true);
}

void AreaMgr::saveData() {
    Json::Object records;
    for (const auto& [id, area] : _areas) records[id] = area.record().toJson();
    _store.set(kAreasKey, std::move(records));
}

}   // namespace tp
