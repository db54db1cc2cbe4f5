#pragma once

#include "engine/base/Single.h"

#include <functional>
#include <map>
#include <string>

namespace zyrutils {

class ZUBehaviacTree;

// Makes agents by name, for trees that open another tree.
class ZUBehaviacTreeFactory : public engine::Singleton<ZUBehaviacTreeFactory> {
public:
    // The first creator of a name stays.
    using Creator = std::function<ZUBehaviacTree*()>;
    void registerBehaviacTreeCreator(const std::string& name, Creator creator);

    // Null without a creator.
    ZUBehaviacTree* createBehaviacTree(const std::string& name) const;

private:
    std::map<std::string, Creator> _creators;
};

}   // namespace zyrutils
