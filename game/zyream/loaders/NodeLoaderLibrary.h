#pragma once

#include "engine/base/Containers.h"
#include "game/zyream/loaders/NodeLoader.h"

#include <string>

namespace zyream {

// Knows the loader for each class name that scene files use.
//
// A screen with node classes of its own makes a library over the shared one, adds its loaders and reads its file with
// that.
class NodeLoaderLibrary : public engine::Ref {
public:
    static NodeLoaderLibrary* getInstance();   // shared, with the default loaders
    static void destroyInstance();
    static NodeLoaderLibrary* newDefaultNodeLoaderLibrary();   // autoreleased
    // Autoreleased, and cheap: it has no loaders yet, and asks the shared library for what it lacks.
    static NodeLoaderLibrary* createOverShared();

    // For node classes that are built on top of this library: all default libraries made from now on have the loader,
    // in place of a built-in one of that name.
    using Make = NodeLoader* (*)();
    static void plugDefaultNodeLoader(const std::string& className, Make make);
    template <class Loader> static void plugDefaultNodeLoader(const std::string& className) {
        plugDefaultNodeLoader(className, []() -> NodeLoader* { return new Loader; });
    }

    void registerDefaultNodeLoaders();
    // A name that is taken keeps its first loader.
    void registerNodeLoader(const std::string& className, NodeLoader* loader);
    void unregisterNodeLoader(const std::string& className) { _loaders.erase(className); }
    NodeLoader* getNodeLoader(const std::string& className) const;   // or null
    void purge() { _loaders.clear(); }

private:
    engine::RefMap<std::string, NodeLoader> _loaders;
    engine::RefPtr<NodeLoaderLibrary> _below;
};

}   // namespace zyream
