/*
 * Owns the objects and keeps three views of them: _objects holds the references by index,
 * _objectsByName finds them, and _changed lists those waiting for a save or a rollback. Adding and
 * removing must keep these in step. Loops that call into objects run over a copy from liveObjects,
 * so that a call may add or remove objects meanwhile.
 */
#include "game/base_world/objects/ObjectSys.h"

#include "engine/base/Single.h"
#include "game/base_world/DefineVar.h"
#include "game/base_world/areas/ObjectAreaMgr.h"
#include "game/base_world/map/BlockNodeDisplayMgr.h"
#include "game/base_world/objects/Ask.h"
#include "game/base_world/tables/AssetParser.h"
#include "game/base_world/tables/ObjectParser.h"

#include <algorithm>

namespace bworld {

using engine::RefPtr;
using zyrutils::call;

// Both are defined here because unique_ptr needs the complete parser types to delete them, and the
// header only declares those.
ObjectSys::ObjectSys() = default;
ObjectSys::~ObjectSys() = default;

// --- The list ---

void ObjectSys::loadConfigFileDataAsync() {
    _assetParser = std::make_unique<AssetParser>();
    _objectParser = std::make_unique<ObjectParser>();
    _assetParser->loadConfigFileDataAsync();
    _objectParser->loadConfigFileDataAsync();
}

void ObjectSys::parseFile() {
    // Going through removeObject makes the area and display managers forget the old objects too.
    for (const std::string& name : getAllObjectNames()) removeObject(name);
    // Drops the empty slots that removal left, so indices start at 0 again.
    _objects.clear();
    _preloadImages.clear();

    if (!_assetParser) loadConfigFileDataAsync();
    // Each parser leaves its field before it runs and is freed after it, so a later parseFile
    // begins a new load.
    std::exchange(_assetParser, nullptr)->parseFile();
    std::exchange(_objectParser, nullptr)->parseFile();

    if (DefineVar::UseMergeTextureFeature) return;
    for (const BaseObject* object : liveObjects()) _preloadImages.merge(object->getPreloadImages());
}

bool ObjectSys::addObject(BaseObject* object) {
    // A refused object is not retained and leaves the list untouched; the earlier owner keeps the
    // name.
    if (!object || !_objectsByName.try_emplace(object->getObjectName(), object).second) return false;
    _objects.emplace_back(object);
    return true;
}

void ObjectSys::removeObject(const std::string& name) {
    BaseObject* object = getObject(name);
    if (!object) return;
    // It lives to the end of the frame: its own tree or machine may be what removes it.
    object->retain();
    object->autorelease();
    // The slot is emptied, not erased, to keep later indices valid: with three objects, removing
    // index 1 leaves index 2 in place, and the next one added gets 3.
    _objectsByName.erase(object->getObjectName());
    *std::ranges::find(_objects, object, &RefPtr<BaseObject>::get) = nullptr;
    // The list holds plain pointers, so a removed object must not stay in it.
    std::erase(_changed, object);
    ObjectAreaMgr::getInstance()->removeBaseObject(object);
    BlockNodeDisplayMgr::getInstance()->forgetObject(object);
    // Comes last: the name is gone by now, so markChanged would turn the object away if it
    // reported a change while leaving.
    object->invalidOnBlockLayerExit();
}

BaseObject* ObjectSys::getObject(const std::string& name) const {
    const auto found = _objectsByName.find(name);
    return found == _objectsByName.end() ? nullptr : found->second;
}

BaseObject* ObjectSys::getObject(int index) const {
    // Also null for the slot of a removed object.
    return index >= 0 && index < getMaxObjectIdx() ? _objects[size_t(index)].get() : nullptr;
}

std::vector<RefPtr<BaseObject>> ObjectSys::liveObjects() const {
    // The copied references keep each object alive until the loop ends, even if it is removed on
    // the way.
    std::vector<RefPtr<BaseObject>> objects = _objects;
    std::erase_if(objects, [](const BaseObject* object) { return !object; });
    return objects;
}

std::vector<std::string> ObjectSys::getAllObjectNames() const {
    std::vector<std::string> names;
    for (const BaseObject* object : liveObjects()) names.push_back(object->getObjectName());
    return names;
}

std::unordered_map<std::string, std::string> ObjectSys::getObjectDescMap() const {
    std::unordered_map<std::string, std::string> descriptions;
    for (const auto& [name, object] : _objectsByName) descriptions[name] = object->getObjectInfo()->getObjectDesc();
    return descriptions;
}

// --- The map comes and goes ---

void ObjectSys::activateAllObjectOnBlockLayerEnter() {
    for (BaseObject* object : liveObjects()) object->activateOnBlockLayerEnter();
}

void ObjectSys::invalidAllObjectOnBlockLayerExit() {
    if (auto* display = engine::Single<BlockNodeDisplayMgr>::peek()) display->clearDataOnBlockLayerExit();
    for (BaseObject* object : liveObjects()) object->invalidOnBlockLayerExit();
    // Cleared after the loop, so marks set while leaving go as well, without a save or rollback
    // here.
    _changed.clear();
}

void ObjectSys::activateObjectOnBlockLayerEnter(const std::string& name) {
    ask(getObject(name), &BaseObject::activateOnBlockLayerEnter);
}

void ObjectSys::invalidObjectOnBlockLayerExit(const std::string& name) {
    ask(getObject(name), &BaseObject::invalidOnBlockLayerExit);
}

void ObjectSys::loadWhatHasCome(const std::string& area) {
    for (BaseObject* object : liveObjects())
        if (object->getAreaName() == area) object->loadWhatHasCome();
}

// --- Keeping and taking back ---

void ObjectSys::markChanged(BaseObject* object) {
    // Compares the pointer, not just the name: an object that was refused or removed may share its
    // name with a listed one.
    const bool isOurs = getObject(object->getObjectName()) == object;
    if (isOurs && std::ranges::find(_changed, object) == _changed.end()) _changed.push_back(object);
}

void ObjectSys::saveObjectsUserData() {
    // Emptied first, so objects marked during the save wait for the next one and don't disturb the
    // loop.
    const std::vector<BaseObject*> changed = std::exchange(_changed, {});
    if (changed.empty()) return;
    // All states are saved before the areas are updated from them.
    for (BaseObject* object : changed) object->saveObjectState();
    ObjectAreaMgr::getInstance()->updateAreaWithChangedObjects(changed);
}

void ObjectSys::rollbackObjectsUserData() {
    for (BaseObject* object : std::exchange(_changed, {})) object->rollbackObjectState();
}

void ObjectSys::saveObjectsUserData(const std::string& name) {
    // Doesn't touch _changed: a marked object stays marked, and the areas aren't updated here.
    ask(getObject(name), &BaseObject::saveObjectState);
}

// --- States and events ---

void ObjectSys::sendEventToObject(const std::string& name, const std::string& event, const Params& params,
                                  const std::function<void(bool)>& done) {
    // The object takes over `done`; it is called here only when there is no such object.
    if (BaseObject* object = getObject(name)) return object->handleEvent(event, params, done);
    if (done) done(false);
}

void ObjectSys::setAgentData(const std::string& name, const Params& data) {
    ask(getObject(name), &BaseObject::setAgentData, data);
}

void ObjectSys::fireEvent(const std::string& name, const std::string& event) {
    if (BaseObject* object = getObject(name)) object->fireEvent(event);
}

void ObjectSys::fireEvent(const std::string& name, const std::string& event, const std::string& p1,
                          const std::string& p2, const std::string& p3) {
    if (BaseObject* object = getObject(name)) object->fireEvent(event, p1, p2, p3);
}

void ObjectSys::handleFSMEvent(const std::string& name, const std::string& event, const Done& done) {
    if (BaseObject* object = getObject(name)) return object->handleFSMEvent(event, done);
    call(done);
}

void ObjectSys::handleFSMEvent4Dbg(const std::string& name, const std::string& event) {
    ask(getObject(name), &BaseObject::handleFSMEvent4Dbg, event);
}

bool ObjectSys::canResponseFSMEvent(int index, const std::string& event) const {
    return ask(getObject(index), &BaseObject::canResponseFSMEvent, event);
}

void ObjectSys::forceToStateNames(const std::string& name, const StatePath& states, const Done& done) {
    if (BaseObject* object = getObject(name)) return object->forceToStateNames(states, done);
    call(done);
}

void ObjectSys::forceToInitState(const std::string& name, const Done& done) {
    if (BaseObject* object = getObject(name)) return object->forceToInitState(done);
    call(done);
}

std::string ObjectSys::getStateMachineName(const std::string& name) const {
    const BaseObject* object = getObject(name);
    return object ? object->getObjectInfo()->getStateMachineName() : std::string();
}

ObjectSys::StatePath ObjectSys::getInitStateNames(const std::string& name) const {
    return ask(getObject(name), &BaseObject::getInitStateNames);
}

ObjectSys::StatePath ObjectSys::getRunningStateNames(const std::string& name) const {
    return ask(getObject(name), &BaseObject::getRunningStateNames);
}

ObjectSys::StatePath ObjectSys::getRunningStateNames(int index) const {
    return ask(getObject(index), &BaseObject::getRunningStateNames);
}

}   // namespace bworld
