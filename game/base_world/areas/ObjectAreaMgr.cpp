#include "game/base_world/areas/ObjectAreaMgr.h"

#include "engine/app/EngineConfig.h"
#include "engine/schedule/Scheduler.h"
#include "game/base_world/DefineVar.h"
#include "game/base_world/blocks/Block.h"
#include "game/base_world/downloads/MapResDownloadManager.h"
#include "game/base_world/objects/BaseObject.h"
#include "game/base_world/objects/BaseObjectExt.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/texture_merge/SheetFiles.h"

#include <algorithm>
#include <optional>
#include <set>

using engine::Json;
using engine::scheduler;

namespace bworld {

namespace {

using MergeState = ObjectArea::MergeState;

constexpr const char* kStoreKey = "bw_area_object_mergeinf";
constexpr const char* kAreasKey = "a0";
constexpr const char* kMergeCountKey = "a0";
constexpr const char* kObjectsKey = "a1";
constexpr float kRenewalDelay = 0.5f;

tp::MergeHelper& merger() {
    return *tp::MergeHelper::getInstance();
}

bool isInFirstView(const ObjectArea& area) {
    return std::ranges::any_of(area.objects,
                               [](const auto& entry) { return !entry.second->getPreloadImages().empty(); });
}

}   // namespace

ObjectAreaMgr::ObjectAreaMgr() : _store(kStoreKey, [this] { saveMergeAreaObjectData(); }) {
    merger().addDataSource(this);
    merger().addDelegate(this);
}

ObjectAreaMgr::~ObjectAreaMgr() {
    scheduler().cancelAll(this);
}

// --- Areas and their objects ---

ObjectArea* ObjectAreaMgr::findArea(const std::string& name) {
    const auto found = _areas.find(name);
    return found == _areas.end() ? nullptr : &found->second;
}

void ObjectAreaMgr::addBaseObjectToArea(const std::string& area, BaseObject* object) {
    ObjectArea* found = findArea(area);
    if (!found) return;
    found->objects.try_emplace(object->getObjectName(), object);
    object->setObjectArea(found);
}

void ObjectAreaMgr::removeBaseObject(BaseObject* object) {
    if (ObjectArea* area = object->getObjectArea()) area->objects.erase(object->getObjectName());
    object->setObjectArea(nullptr);
}

void ObjectAreaMgr::calculateAllAreaRect() {
    for (auto& [name, area] : _areas) {
        std::optional<engine::Rect> all;
        for (const auto& [objectName, object] : area.objects) {
            for (const Block* block : object->getExt()->idleStateBlocks()) {
                for (const engine::Vec2 cell : block->getOccupiedGrids()) {
                    const engine::Rect one(cell, {1, 1});
                    all = all ? all->united(one) : one;
                }
            }
        }
        area.rect = all.value_or(engine::Rect());
    }
}

// --- The records of earlier runs ---

void ObjectAreaMgr::readMergeAreaObjectData() {
    if (!DefineVar::UseMergeTextureFeature) return;
    for (auto& [name, area] : _areas) {
        const Json& record = _store.get(kAreasKey)[name];
        area.mergeCount = unsigned(std::max(record[kMergeCountKey].toInt(), 0));
        for (const auto& [objectName, object] : area.objects)
            object->getExt()->setSaveZyreamPlist(record[kObjectsKey][objectName]);
    }
    for (auto& [name, area] : _areas) {
        if (area.mergeCount > 0 && isInFirstView(area) && MapResDownloadManager::getInstance()->hasAreaRes(name))
            checkAreaAndMergeIfNeedByArea(&area, true);
    }
}

void ObjectAreaMgr::saveMergeAreaObjectData() {
    if (!DefineVar::UseMergeTextureFeature || _areas.empty()) return;   // empty: the tables weren't read yet
    Json::Object records;
    for (const auto& [name, area] : _areas) {
        Json::Object objects;
        for (const auto& [objectName, object] : area.objects)
            objects[objectName] = object->getExt()->getSaveZyreamPlist();
        records[name] = Json::Object{{kMergeCountKey, area.mergeCount}, {kObjectsKey, std::move(objects)}};
    }
    _store.set(kAreasKey, std::move(records));
}

// --- Getting an area's atlases ---

bool ObjectAreaMgr::checkAreaAndMergeIfNeedByArea(ObjectArea* area, bool force) {
    if (!area || area->objects.empty()) return false;
    if (area->mergeState == MergeState::unexamined) {
        area->mergeState = MergeState::requested;
        merger().setMergeScale(engine::EngineConfig::getMergeScale());
        merger().checkAndMergeIfNeed(area->name, CorvanePlatform::getInstance()->getAppVersion(), force);
    }
    return area->mergeState == MergeState::ready;
}

bool ObjectAreaMgr::checkAreaAndMergeIfNeedByAreaName(const std::string& area, bool force) {
    return checkAreaAndMergeIfNeedByArea(findArea(area), force);
}

void ObjectAreaMgr::checkAndMergingAllArea(float) {
    if (!DefineVar::UseMergeTextureFeature) return;
    for (auto& [name, area] : _areas) checkAreaAndMergeIfNeedByArea(&area, false);
}

bool ObjectAreaMgr::checkAreaAndMergingIfNeedSomeObject(BaseObject* object, bool force) {
    ObjectArea* area = object->getObjectArea();
    if (!area) return false;
    if (!checkAreaAndMergeIfNeedByArea(area, force)) merger().finishPreload(area->name);
    return area->mergeState == MergeState::ready;
}

bool ObjectAreaMgr::IsMergedInArea(BaseObject* object, const std::string& plist) const {
    const ObjectArea* area = object->getObjectArea();
    return area && merger().IsMergedInArea(area->name, "", plist);
}

bool ObjectAreaMgr::isMergedInArea(BaseObject* object, const std::string& frame) const {
    const ObjectArea* area = object->getObjectArea();
    return DefineVar::UseMergeTextureFeature && area && merger().IsMergedInArea(area->name, frame);
}

void ObjectAreaMgr::loadBaseObject3StyleRes(BaseObject* object, const std::string& plist) {
    const std::string picture = tp::getExistTextureFullPathOfPlistName(plist);
    if (picture.empty() || !engine::spriteFrames().addSheet(plist, picture)) return;
    if (ObjectArea* area = object ? object->getObjectArea() : nullptr) {
        area->needClearPlists.insert(plist);
        area->needClearTexturePaths.insert(picture);
    }
}

// --- When an area shows other things ---

void ObjectAreaMgr::updateAreaWithChangedObjects(const std::vector<BaseObject*>& objects) {
    if (!DefineVar::UseMergeTextureFeature) return;
    std::set<std::string> outdated;
    for (const BaseObject* object : objects)
        if (object->getObjectArea() && object->getExt()->HasNewPlist()) outdated.insert(object->getObjectArea()->name);
    for (const std::string& name : outdated) renewMerge(name);
}

void ObjectAreaMgr::updateAreaWithChangedObject(BaseObject* object) {
    if (const ObjectArea* area = object->getObjectArea())
        renewMergeSoon("ObjectAreaMgr_updateAreaWithChangedObject_dalay_0_1", area->name);
}

void ObjectAreaMgr::updateAreaWithAreaName(const std::string& area) {
    renewMergeSoon("ObjectAreaMgr_updateAreaWithAreaName_dalay_0_1", area);
}

void ObjectAreaMgr::renewMergeSoon(const char* reason, const std::string& name) {
    if (!DefineVar::UseMergeTextureFeature) return;
    scheduler().once(this, reason + name, kRenewalDelay, [this, name](float) { renewMerge(name); });
}

// An area that nobody has looked at yet finds out what has changed at its first check.
void ObjectAreaMgr::renewMerge(const std::string& name) {
    ObjectArea* area = findArea(name);
    if (!area || area->mergeState == MergeState::unexamined) return;
    area->mergeState = MergeState::requested;
    merger().willReplaceSomeZyream(name);
}

// --- What the merger asks and tells ---

// What is handed out here counts as merged. A look that changes after it is new, even while the merge still runs.
tp::SceneFrames ObjectAreaMgr::mergeDataInfoById(const std::string& name) {
    tp::SceneFrames scenes;
    const ObjectArea* area = findArea(name);
    if (!area) return scenes;
    tp::PlistFrames& extraFrames = scenes[""];
    for (const auto& [objectName, object] : area->objects) {
        for (const auto& [scene, plists] : object->getExt()->handOverIdlePlists())
            for (const std::string& plist : plists) scenes[scene].try_emplace(plist);
        tp::unite(extraFrames, object->getExt()->getExtFrames());
    }
    return scenes;
}

tp::NameSet ObjectAreaMgr::needClearPlist(const std::string& name) {
    return loadedOnlyFor(name, &ObjectArea::needClearPlists);
}

tp::NameSet ObjectAreaMgr::needClearTexturePath(const std::string& name) {
    return loadedOnlyFor(name, &ObjectArea::needClearTexturePaths);
}

// What another area has loaded too stays until that one has its atlases.
tp::NameSet ObjectAreaMgr::loadedOnlyFor(const std::string& name, ObjectArea::Names ObjectArea::*list) {
    const ObjectArea* area = findArea(name);
    tp::NameSet files = area ? area->*list : tp::NameSet();
    for (const auto& [otherName, other] : _areas) {
        if (otherName == name) continue;
        for (const std::string& file : other.*list) files.erase(file);
    }
    return files;
}

void ObjectAreaMgr::finishMergeTexture(const std::string& name, const tp::NameSet& plists, bool merged) {
    ObjectArea* area = findArea(name);
    if (!area) return;
    if (merged) ++area->mergeCount;
    area->mergeState = MergeState::ready;
    area->loadedMergePlists = plists;
    area->needClearPlists.clear();
    area->needClearTexturePaths.clear();
    scheduler().once(this, "finishMergeTexture", 0, [this](float) { saveMergeAreaObjectData(); });
}

}   // namespace bworld
