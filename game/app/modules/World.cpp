#include "engine/textures/Textures.h"
#include "game/app/delegates/BaseWorldDelegateImpl.h"
#include "game/app/delegates/MultiLinkNodeDelegateImpl.h"
#include "game/app/delegates/TaskPlayerDelegateImpl.h"
#include "game/app/launch/People.h"
#include "game/app/modules/Module.h"
#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/behaviors/BaseWorldBtLoader.h"
#include "game/base_world/downloads/MapResDownloadManager.h"
#include "game/base_world/triggers/TriggerModule.h"
#include "game/skeletal_bake/ZyrSpineBakeManage.h"

namespace {

void startWorld() {
    behaviac::BaseWorldBtLoader::addMetaToZyrLader();
    bworld::BaseWorldSys* world = bworld::BaseWorldSys::getInstance();
    world->init();
    world->setBaseWorldDelegate(BaseWorldDelegateImpl::getInstance());
    world->setTaskPlayerDelegate(TaskPlayerDelegateImpl::getInstance());
    bworld::TaskSys::getInstance()->registerMultiLinkNodeDelegate(MultiLinkNodeDelegateImpl::getInstance());
    bworld::MapResDownloadManager::getInstance()->initMapResDownloadFolder();   // machines and trees may lie there
    world->loadConfigFileDataAsync();
}

void loadPeople(engine::Node*) {
    for (const char* name : kPeople) engine::textures().addImageAsync(std::string("character_") + name + ".webp");
    for (const char* build : {"男模版", "女模版"})
        ZyrSpineBakeManage::getInstance()->loadAnimationFileAsync(build, "", true);
}

void readTables(engine::Node*) {
    trigger::TriggerModule::getInstance()->parseFile("triiger_config.pb");
    bworld::BaseWorldSys::getInstance()->parseConfig();
}

}   // namespace

Module modules::world() {
    return {
        .start = startWorld,
        .steps = {{LoadStep::people, loadPeople}, {LoadStep::tables, readTables}},
    };
}
