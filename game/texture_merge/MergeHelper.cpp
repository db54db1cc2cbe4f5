#include "game/texture_merge/MergeHelper.h"

#include "engine/files/Files.h"
#include "game/texture_merge/SheetFiles.h"
#include "game/texture_merge/areas/AreaMgr.h"

#include <algorithm>

using namespace engine;

namespace tp {

MergeHelper::MergeHelper() :
    _areaMgr(std::make_unique<AreaMgr>([this](Area& area, bool merged) { onAreaReady(area, merged); })) {
    // Atlases are known by their bare names. Added again, the folder would lose its place.
    const std::string folder = files().getWritablePath();
    if (std::ranges::count(files().getSearchPaths(), folder) == 0) files().addSearchPath(folder);
}

MergeHelper::~MergeHelper() = default;

void MergeHelper::setMergeScale(float scale) {
    _areaMgr->setMergeScale(scale);
}

void MergeHelper::checkAndMergeIfNeed(const std::string& areaId, int appVersion, bool force) {
    if (!force && !_areaMgr->needNewZyrrmMpInfo(areaId, appVersion))
        return _areaMgr->checkArea(areaId, {}, {}, appVersion);
    _areaMgr->checkArea(areaId, gather(&MergeDataSource::defaultInitPlist, areaId),
                        gather(&MergeDataSource::mergeDataInfoById, areaId), appVersion);
}

void MergeHelper::finishPreload(const std::string& areaId) {
    if (Area* area = _areaMgr->getArea(areaId)) area->finishPreload();
}

void MergeHelper::willReplaceSomeZyream(const std::string& areaId) {
    _areaMgr->updateArea(areaId, gather(&MergeDataSource::mergeDataInfoById, areaId));
}

void MergeHelper::replaceZyreams(const std::string& areaId, const NameSet& sceneFiles, const SceneFrames& frames) {
    _areaMgr->replaceZyreams(areaId, sceneFiles, frames);
}

void MergeHelper::whenIdle(std::function<void()> f) {
    _areaMgr->whenIdle(std::move(f));
}

bool MergeHelper::IsMergedInArea(const std::string& areaId, const std::string&, const std::string& plist) const {
    return std::ranges::any_of(framesOf(areaId), [&](const auto& scene) { return scene.second.contains(plist); });
}

bool MergeHelper::IsMergedInArea(const std::string& areaId, const std::string& frameName) const {
    return std::ranges::any_of(getPlistFrames(framesOf(areaId)), [&](const auto& sheet) {
        const auto& [plist, frames] = sheet;
        return (frames.empty() ? getSpriteFramesNamesFromPlistFile(plist) : frames).contains(frameName);
    });
}

template <class Names>
Names MergeHelper::gather(Names (MergeDataSource::*ask)(const std::string&), const std::string& areaId) const {
    Names all;
    for (MergeDataSource* source : _dataSources) {
        Names some = (source->*ask)(areaId);
        all.merge(some);
        unite(all, some);   // what both have
    }
    return all;
}

const SceneFrames& MergeHelper::framesOf(const std::string& areaId) const {
    static const SceneFrames none;
    const Area* area = _areaMgr->getArea(areaId);
    return area ? area->record().zyreamFrames : none;
}

void MergeHelper::onAreaReady(Area& area, bool merged) {
    const std::string& id = area.getAreaId();
    for (const std::string& plist : gather(&MergeDataSource::needClearPlist, id)) spriteFrames().removeSheet(plist);
    area.refreshScenes(gather(&MergeDataSource::needClearTexturePath, id));
    for (MergeDelegate* delegate : _delegates) delegate->finishMergeTexture(id, area.record().mergedPlists, merged);
}

}   // namespace tp
