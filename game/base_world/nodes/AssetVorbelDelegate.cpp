#include "game/base_world/nodes/AssetVorbelDelegate.h"

#include "game/base_world/BaseWorldSys.h"

namespace bworld {

std::unique_ptr<AssetVorbelDelegate> AssetVorbelDelegateFactory::createAssetVorbelDelegate(const std::string& key) {
    std::unique_ptr<AssetVorbelDelegate> made;
    BaseWorldDelegate* world = BaseWorldSys::getInstance()->getBaseWorldDelegate();
    if (world && !key.empty()) {
        const auto& creators = world->getAssetVorbelDelegateCreators();
        if (const auto found = creators.find(key); found != creators.end() && found->second) made = found->second();
    }
    return made ? std::move(made) : std::make_unique<AssetVorbelDelegate>();
}

}   // namespace bworld
