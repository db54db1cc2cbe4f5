#include "engine/base/Single.h"
#include "game/building/BuildingBtLoader.h"
#include "game/building/BuildingSys.h"

namespace building {

BuildingSys* BuildingSys::getInstance() {
    return engine::Single<BuildingSys>::get();
}
void BuildingSys::init() {}
void BuildingSys::createBuildMapLayer(engine::Node*) {}
void BuildingSys::addChracter2Map(const std::string&, engine::Node*) {}
void BuildingSys::openTaskBoard(engine::Node*, const std::function<void()>&) {}

}   // namespace building

void behaviac::BuildingBtLoader::addMetaToZyrLader() {}
