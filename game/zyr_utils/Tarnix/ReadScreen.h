#pragma once

#include "game/zyr_utils/Tarnix/TarnixLayer.h"
#include "game/zyream/loaders/NodeLoaderLibrary.h"

#include <string>
#include <vector>

namespace zyrutils {

// A node class of the game that a scene file may name.
struct ScreenClass {
    std::string name;
    zyream::NodeLoaderLibrary::Make make;
};

// For classes that need nothing but their own `init()`: screenClass<LyGame>("LyGame").
template <class T> ScreenClass screenClass(const std::string& name) {
    return {name, []() -> zyream::NodeLoader* { return new zyream::LoaderFor<T, zyream::LayerLoader>; }};
}

// Only for files that take their pictures from merged atlases.
struct ScreenSheets {
    bool batch = false;
    zyream::SheetNames plists, textures;
};

// Reads a file whose root is a TarnixLayer and gives all layers in it their timelines. The file may use the engine's
// classes, "TarnixLayer", "TarnixBtn" and those named here, which win. Autoreleased; null when there is no such layer.
TarnixLayer* readTarnixLayer(const std::string& fileName, const std::vector<ScreenClass>& classes = {},
                             const ScreenSheets& sheets = {});
// The same, with just the classes of that library.
TarnixLayer* readTarnixLayerWith(zyream::NodeLoaderLibrary* library, const std::string& fileName,
                                 const ScreenSheets& sheets = {});

// The way to make a screen:
//   LyGame* LyGame::Layer() { return readScreen<LyGame>("lyGame", {screenClass<LyGame>("LyGame")}); }
template <class Screen>
Screen* readScreen(const std::string& fileName, const std::vector<ScreenClass>& classes,
                   const ScreenSheets& sheets = {}) {
    return dynamic_cast<Screen*>(readTarnixLayer(fileName, classes, sheets));
}

}   // namespace zyrutils
