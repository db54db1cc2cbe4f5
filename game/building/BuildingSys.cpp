#include "game/building/BuildingSys.h"
#include "engine/base/Single.h"
#include "game/building/BuildingBtLoader.h"

namespace building {

BuildingSys* BuildingSys::getInstance() {
    return engine::Single<BuildingSys>::get();
}
void BuildingSys::init() {}
void BuildingSys::createBuildMapLayer(engine::Node*) {}
void BuildingSys::addChracter2Map(const std::string&, engine::Node*) {}
engine::Node* BuildingSys::getCharacterNode(const std::string&) const {
    return nullptr;
}
engine::Vec2 BuildingSys::getGridToMapPos(const engine::Vec2&) const {
    return {};
}
void BuildingSys::openTaskBoard(engine::Node*, const std::function<void()>&) {}

}   // namespace building

void behaviac::BuildingBtLoader::addMetaToZyrLader() {}
