#include "game/app/delegates/BuildingDelegateImpl.h"
#include "game/app/modules/Module.h"
#include "game/building/BuildingBtLoader.h"
#include "game/building/BuildingSys.h"

namespace {

void startHome() {
    behaviac::BuildingBtLoader::addMetaToZyrLader();
    building::BuildingSys::getInstance()->init();
    building::BuildingSys::getInstance()->setBuildingDelegate(BuildingDelegateImpl::getInstance());
}

void createMap(engine::Node* map) {
    building::BuildingSys::getInstance()->createBuildMapLayer(map);
}

}   // namespace

Module modules::home() {
    return {
        .start = startHome,
        .sheets = {"bi-taskboard.webp"},
        .steps = {{LoadStep::map, createMap}},
    };
}
