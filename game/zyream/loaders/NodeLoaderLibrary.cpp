/*
 * Hands out the loader for a class name, first from the library that is asked, then from the
 * shared one below it, if it was made over that. A default library is filled from the plugged
 * loaders and then from the built-in table; since a taken name keeps its first loader, this order
 * lets a plugged loader replace a built-in one. Plugging records the loader and drops the shared
 * library, so it reaches libraries made later but not those already in use.
 */
#include "game/zyream/loaders/NodeLoaderLibrary.h"

#include "engine/base/Single.h"
#include "game/zyream/loaders/ControlLoaders.h"
#include "game/zyream/loaders/LabelLoaders.h"
#include "game/zyream/loaders/LayerLoaders.h"
#include "game/zyream/loaders/ParticleLoaders.h"
#include "game/zyream/loaders/SkeletonAnimationLoader.h"
#include "game/zyream/loaders/SpriteLoaders.h"
#include "game/zyream/loaders/ViewLoaders.h"
#include "game/zyream/loaders/WidgetLoaders.h"
#include "game/zyream/loaders/ZYRFileLoader.h"

namespace zyream {

namespace {

// A pointer to this function fits `Make`, so the table below holds no loader objects. The caller
// owns the new loader.
template <class Loader> NodeLoader* make() {
    return new Loader;
}

struct DefaultLoader {
    const char* className;
    NodeLoaderLibrary::Make make;
};

constexpr DefaultLoader kDefaultLoaders[] = {
    {"QxNode", make<NodeLoader>},
    {"QxLayer", make<LayerLoader>},
    {"QxLayerColor", make<LayerColorLoader>},
    {"QxLayerGradient", make<LayerGradientLoader>},
    {"QxSprite", make<SpriteLoader>},
    {"QxLabelBMFont", make<LabelBMFontLoader>},
    {"QxLabelTTF", make<LabelTTFLoader>},
    {"QxScale9Sprite", make<Scale9SpriteLoader>},
    {"QxScrollView", make<ScrollViewLoader>},
    {"ZYRFile", make<ZYRFileLoader>},
    {"QxMenu", make<MenuLoader>},
    {"QxMenuItemImage", make<MenuItemImageLoader>},
    {"QxControlButton", make<ControlButtonLoader>},
    {"QxParticleSystemQuad", make<ParticleSystemQuadLoader>},
    {"SkeletonAnimation", make<SkeletonAnimationLoader>},
    {"ZGFrameActionSprite", make<ZGFrameActionSpriteLoader>},
    {"QPLParticleSystem", make<QPLCCParticleSystemQuadLoader>},
    {"ZYRNodeButton", make<ZYRNodeButtonLoader>},
    {"QxProgressTimer", make<ProgressTimerLoader>},
    {"UICheckBox", make<CheckBoxLoader>},
    {"UISlider", make<SliderLoader>},
    {"UIEditBox", make<EditBoxLoader>},
    {"QxTableView", make<TableViewLoader>},
    {"QxBlockTouchLayer", make<BlockTouchLayerLoader>},
    {"TiledPolygonSprite", make<TiledPolygonSpriteLoader>},
};

// Made on the first call, so other files can plug loaders while their globals are still being set
// up. Destroying the shared library leaves the list as it is.
std::map<std::string, NodeLoaderLibrary::Make>& pluggedLoaders() {
    static std::map<std::string, NodeLoaderLibrary::Make> loaders;
    return loaders;
}

// The reference held here keeps the autoreleased library alive between calls of `getInstance()`.
struct SharedLibrary {
    engine::RefPtr<NodeLoaderLibrary> library = NodeLoaderLibrary::newDefaultNodeLoaderLibrary();
};

}   // namespace

NodeLoaderLibrary* NodeLoaderLibrary::getInstance() {
    return engine::Single<SharedLibrary>::get()->library;
}

void NodeLoaderLibrary::destroyInstance() {
    engine::Single<SharedLibrary>::end();
}

NodeLoaderLibrary* NodeLoaderLibrary::newDefaultNodeLoaderLibrary() {
    auto* library = new NodeLoaderLibrary;
    library->autorelease();
    library->registerDefaultNodeLoaders();
    return library;
}

NodeLoaderLibrary* NodeLoaderLibrary::createOverShared() {
    auto* library = new NodeLoaderLibrary;
    library->autorelease();
    // Holds on to the library that is shared now. After `destroyInstance()` this one still asks
    // the old library, so it doesn't see loaders that are plugged later.
    library->_below = getInstance();
    return library;
}

void NodeLoaderLibrary::plugDefaultNodeLoader(const std::string& className, Make make) {
    pluggedLoaders()[className] = make;
    destroyInstance();   // the next one has it
}

void NodeLoaderLibrary::registerDefaultNodeLoaders() {
    for (const auto& [className, make] : pluggedLoaders())
        registerNodeLoader(className, engine::RefPtr<NodeLoader>::adopt(make()));
    // A built-in loader is made even when its name is taken; the library then doesn't keep it.
    for (const DefaultLoader& loader : kDefaultLoaders)
        registerNodeLoader(loader.className, engine::RefPtr<NodeLoader>::adopt(loader.make()));
}

void NodeLoaderLibrary::registerNodeLoader(const std::string& className, NodeLoader* loader) {
    if (!_loaders.contains(className)) _loaders.set(className, loader);
}

// An own loader hides the one below with the same name. Unregistering it here brings the one below
// back into view.
NodeLoader* NodeLoaderLibrary::getNodeLoader(const std::string& className) const {
    NodeLoader* own = _loaders.find(className);
    return own || !_below ? own : _below->getNodeLoader(className);
}

}   // namespace zyream
