#pragma once

#include "engine/base/Containers.h"
#include "game/zyream/loaders/NodeLoader.h"

#include <string>

namespace zyream {

// Knows the loader for each class name that scene files use.
//
// A screen with node classes of its own makes a new default library, adds its loaders and reads its file with that.
class NodeLoaderLibrary : public engine::Ref {
public:
    static NodeLoaderLibrary* getInstance();   // shared, with the default loaders
    static void destroyInstance();
    static NodeLoaderLibrary* newDefaultNodeLoaderLibrary();   // autoreleased

    void registerDefaultNodeLoaders();
    // A name that is taken keeps its first loader.
    void registerNodeLoader(const std::string& className, NodeLoader* loader);
    void unregisterNodeLoader(const std::string& className) { _loaders.erase(className); }
    NodeLoader* getNodeLoader(const std::string& className) const { return _loaders.find(className); }   // or null
    void purge() { _loaders.clear(); }

private:
    engine::RefMap<std::string, NodeLoader> _loaders;
};

}   // namespace zyream
