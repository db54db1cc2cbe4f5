#include "game/zyr_utils/agents/ZUBehaviacTreeFactory.h"

#include "engine/base/Single.h"

namespace zyrutils {

ZUBehaviacTreeFactory* ZUBehaviacTreeFactory::getInstance() {
    return engine::Single<ZUBehaviacTreeFactory>::get();
}

void ZUBehaviacTreeFactory::registerBehaviacTreeCreator(const std::string& name, Creator creator) {
    _creators.emplace(name, std::move(creator));
}

ZUBehaviacTree* ZUBehaviacTreeFactory::createBehaviacTree(const std::string& name) const {
    const auto found = _creators.find(name);
    return name.empty() || found == _creators.end() || !found->second ? nullptr : found->second();
}

}   // namespace zyrutils
