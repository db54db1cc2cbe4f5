/*
 * Keeps creator functions by name and calls the one asked for.
 */
#include "game/zyr_utils/agents/ZUBehaviacTreeFactory.h"

namespace zyrutils {

void ZUBehaviacTreeFactory::registerBehaviacTreeCreator(const std::string& name, Creator creator) {
    _creators.emplace(name, std::move(creator));
}

ZUBehaviacTree* ZUBehaviacTreeFactory::createBehaviacTree(const std::string& name) const {
    const auto found = _creators.find(name);
    // An empty name or an empty function gives null, like an unknown name.
    return name.empty() || found == _creators.end() || !found->second ? nullptr : found->second();
}

}   // namespace zyrutils
