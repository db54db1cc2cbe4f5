#include "game/base_world/areas/ObjectAreaMgr.h"

#include "engine/base/Single.h"
#include "game/base_world/blocks/Block.h"
#include "game/base_world/objects/BaseObject.h"
#include "game/base_world/objects/BaseObjectExt.h"

#include <optional>

namespace bworld {

ObjectAreaMgr* ObjectAreaMgr::getInstance() {
    return engine::Single<ObjectAreaMgr>::get();
}

void ObjectAreaMgr::addBaseObjectToArea(const std::string& area, BaseObject* object) {
    const auto found = _areas.find(area);
    if (found == _areas.end()) return;
    found->second.objects.try_emplace(object->getObjectName(), object);
    object->setObjectArea(&found->second);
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

void ObjectAreaMgr::loadBaseObject3StyleRes(BaseObject*, const std::string&, const std::string& plist) {
    if (!plist.empty()) engine::spriteFrames().addSheet(plist);
}

}   // namespace bworld
