#include "game/base_world/BaseWorldSys.h"

#include "game/base_world/DefineVar.h"
#include "game/base_world/areas/MapAreaResManager.h"
#include "game/base_world/downloads/MapResDownloadManager.h"
#include "game/base_world/map/BlockLayer.h"
#include "game/base_world/objects/ObjectSys.h"

#include <algorithm>

namespace bworld {

void BaseWorldSys::loadConfigFileDataAsync() {
    ObjectSys::getInstance()->loadConfigFileDataAsync();
}

void BaseWorldSys::parseConfig() {
    ObjectSys::getInstance()->parseFile();
    parseTaskChain();
}

void BaseWorldSys::setMergeTextureEnable(bool enable) {
    DefineVar::UseMergeTextureFeature = enable;
}

// --- The files of the map's areas ---

void BaseWorldSys::downloadCurTaskRes() {
    MapAreaResManager::getInstance()->downloadCurChapterRes();
}

void BaseWorldSys::checkResDownload() {
    MapAreaResManager* areas = MapAreaResManager::getInstance();
    areas->downloadCurChapterRes();
    areas->downloadNextChapterRes();
    areas->checkMapResUpdate();
}

bool BaseWorldSys::isReadyForStoryRes(const std::string& story) const {
    return _delegate && std::ranges::all_of(_delegate->getObjectList(story), [](const std::string& object) {
               return MapResDownloadManager::getInstance()->isReadyForAreaRes(
                   ObjectSys::getInstance()->getObjectArea(object));
           });
}

void BaseWorldSys::onSubTaskEnd(const TaskSubItem*, bool) {
    MapAreaResManager::getInstance()->downloadNextChapterRes();
}

// --- Objects ---

void BaseWorldSys::sendEventToObject(const std::string& object, const std::string& event, const Params& params,
                                     const std::function<void(bool)>& done) {
    ObjectSys::getInstance()->sendEventToObject(object, event, params, done);
}

void BaseWorldSys::sendEventToObjectByNoAnim(const std::string& object, const std::string& event) {
    ObjectSys::getInstance()->handleFSMEvent4Dbg(object, event);
    ObjectSys::getInstance()->saveObjectsUserData(object);
}

void BaseWorldSys::setAgentData(const std::string& object, const Params& data) {
    ObjectSys::getInstance()->setAgentData(object, data);
}

void BaseWorldSys::fireEvent(const std::string& object, const std::string& event) {
    ObjectSys::getInstance()->fireEvent(object, event);
}

void BaseWorldSys::fireEvent(const std::string& object, const std::string& event, const std::string& p1,
                             const std::string& p2, const std::string& p3) {
    ObjectSys::getInstance()->fireEvent(object, event, p1, p2, p3);
}

void BaseWorldSys::saveUserData() {
    ObjectSys::getInstance()->saveObjectsUserData();
}

void BaseWorldSys::removeObjectArchive(const std::string& object) {
    ObjectSys::getInstance()->forceToInitState(object,
                                               [object] { ObjectSys::getInstance()->saveObjectsUserData(object); });
}

std::vector<std::string> BaseWorldSys::getAllObjectNames() const {
    return ObjectSys::getInstance()->getAllObjectNames();
}

std::unordered_map<std::string, std::string> BaseWorldSys::getObjectDescMap() const {
    return ObjectSys::getInstance()->getObjectDescMap();
}

engine::Vec2 BaseWorldSys::getObjectPosition(const std::string& object) const {
    return ObjectSys::getInstance()->getObjectPosition(object);
}

engine::Dict BaseWorldSys::getCustomProperties(const std::string& object) const {
    return ObjectSys::getInstance()->getCustomProperties(object);
}

std::string BaseWorldSys::getStateMachineName(const std::string& object) const {
    return ObjectSys::getInstance()->getStateMachineName(object);
}

std::vector<std::string> BaseWorldSys::getRunningStateNames(const std::string& object) const {
    return ObjectSys::getInstance()->getRunningStateNames(object);
}

// --- The map ---

bool BaseWorldSys::mapRunAction(engine::Action* action) {
    BlockLayer* map = BlockLayer::getInstance();
    if (map) map->run(action);
    return map != nullptr;
}

}   // namespace bworld
